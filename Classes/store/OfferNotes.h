#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

// Saves what an offer promised when the player tapped "Buy", because the store may deliver the order days later. A
// product can have several notes, each a list of numbers with its own preference key. Main thread only.
class OfferNotes {
public:
    static OfferNotes& getInstance();

    // Called before a payment starts. Replaces the product's earlier note with this key.
    void write(const std::string& productId, const std::string& key, const std::vector<int64_t>& note);
    // Called when a payment was cancelled or has failed. Restores the notes that were replaced before the payment,
    // since an earlier order may still be delivered. If there were none, the new notes stay, since stores sometimes
    // report an error and deliver anyway. After a cancellation, however, the next offer replaces them for good.
    void undo(const std::string& productId, bool isCancelled);
    // Called when an order is delivered. The product's replaced notes aren't needed any more, so it deletes them.
    void settle(const std::string& productId) { replaced.erase(productId); }

private:
    // Replaced notes by product and key, the latest last. They are kept until the result of the payment is known. A
    // note is empty if there was none to replace.
    std::map<std::string, std::map<std::string, std::vector<std::vector<int64_t>>>> replaced;
};
