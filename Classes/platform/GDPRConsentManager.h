#pragma once

#include <map>
#include <memory>
#include <string>

class FutureEvent;

// The player's consent to the use of their data. It's stored on the device in a single record. Main thread only.
class GDPRConsentManager {
public:
    // Whether the player has accepted each use of their data. The keys are the device's names: "analytics_storage",
    // "ad_storage", "ad_personalization", "ad_user_data".
    using Choices = std::map<std::string, bool>;
    // Key under which the record stores the version of the consent form that the player has answered.
    static constexpr const char* formVersion = "form_version";

    static GDPRConsentManager& getInstance();

    // Store the player's consent in a new record, which replaces the old one. Uses of data that are missing in
    // `choices` count as refused.
    void createFutureEventForGDPRUser(const Choices& choices);
    void createFutureEventForNonGDPRUserWithFullConsent();
    bool getConsentstatus(const std::string& name) const;
    // Passes the consent on to the device, if there is a record.
    void takeActionBasedOnUserConsent();

    // Returns null if the player hasn't answered yet.
    std::shared_ptr<FutureEvent> getRecord() const;
};
