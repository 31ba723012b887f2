#pragma once

#include <map>
#include <memory>
#include <string>

class FutureEvent;

// What the player allows to be recorded about him: one record, kept over restarts, and told to the device. Main thread
// only.
class GDPRConsentManager {
public:
    // By the device's names: "analytics_storage", "ad_storage", "ad_personalization", "ad_user_data".
    using Choices = std::map<std::string, bool>;
    // The number of the form that he answered, in the record.
    static constexpr const char* formVersion = "form_version";

    static GDPRConsentManager& getInstance();

    // Each replaces the record. What the choices leave out is refused.
    void createFutureEventForGDPRUser(const Choices& choices);
    void createFutureEventForNonGDPRUserWithFullConsent();
    bool getConsentstatus(const std::string& name) const;
    // Tells the device, when there is a record.
    void takeActionBasedOnUserConsent();

    // Null before he was asked.
    std::shared_ptr<FutureEvent> getRecord() const;
};
