#pragma once

#include "app_core/wallet/GenericPrize.h"
#include "app_core/wallet/InsufficientBalanceError.h"

#include <functional>
#include <map>
#include <optional>

enum class ECurrencySource : int32_t;

// What a reward brings along.
struct ClaimDetails {
    using OfBox = std::map<std::string, std::string>;

    // The part of the chips that comes from percentages of league and battle pass.
    int64_t extraBonus = 0;
    // For who hears that a treasure box was opened.
    OfBox ofBox{};
    // Goes to the server with each balance.
    std::map<std::string, std::string> forServer{};
};

// Gives the player what a prize promises, and takes what something costs. A prize may be null. Main thread only.
class GenericPrizeClaimHelper {
public:
    // Sets the mark that a reward was taken, in the preferences; false when it was set before.
    using Mark = std::function<bool()>;
    // Gives what is in the box, and shows it.
    using BoxOpener = std::function<void(int32_t boxId, ECurrencySource source, const ClaimDetails::OfBox& details)>;

    // The way to pay a reward: the mark and all prizes are one write, so it comes once, wherever the app is killed.
    // Nothing when the mark was set, else what was paid.
    static std::optional<GenericPrize::Prizes> claimOnce(const Mark& mark, const GenericPrize::Prizes& prizes,
                                                         ECurrencySource source, const ClaimDetails& details = {});
    // A flag that stands in the preferences.
    static Mark flag(std::string_view key);

    // For what needs no mark.
    static void claimPrize(const std::shared_ptr<GenericPrize>& prize, ECurrencySource source);
    // As one write.
    static void claimPrizeMultiple(const GenericPrize::Prizes& prizes, ECurrencySource source,
                                   const ClaimDetails& details = {});
    // Without one, boxes give nothing.
    static void setBoxOpener(BoxOpener opener);

    // The first currency of which the player has too little, and how much is missing. Only currencies are a cost; those
    // of one kind add up.
    static InsufficientBalanceError checkSufficientBalance(const std::shared_ptr<GenericPrize>& prize);
    static InsufficientBalanceError checkSufficientBalanceMultiple(const GenericPrize::Prizes& prizes);
    // Takes all of it, or, with an error, nothing.
    static InsufficientBalanceError deductCost(const std::shared_ptr<GenericPrize>& prize);
    static InsufficientBalanceError deductCostMultiple(const GenericPrize::Prizes& prizes);
};
