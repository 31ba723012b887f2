/*
 * Keeps the player's consent as an event in FutureEventsManager and turns it into the four choices
 * for the device. Creating a record only stores it; takeActionBasedOnUserConsent() must be called
 * afterwards to send it through GDPRConsentHelper.
 */
#include "Classes/platform/GDPRConsentManager.h"

#include "Classes/platform/GDPRConsentHelper.h"
#include "Classes/platform/GDPRHelper.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"

namespace {

constexpr const char* allChoices[] = {"analytics_storage", "ad_storage", "ad_personalization", "ad_user_data"};

} // namespace

GDPRConsentManager& GDPRConsentManager::getInstance() {
    static GDPRConsentManager instance;
    return instance;
}

std::shared_ptr<FutureEvent> GDPRConsentManager::getRecord() const {
    const auto records = FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::privacyConsent);
    return records.empty() ? nullptr : records.front();
}

void GDPRConsentManager::createFutureEventForGDPRUser(const Choices& choices) {
    FutureEventsManager& store = FutureEventsManager::getInstance();
    // Old records are removed first, because getRecord() takes the front one and could otherwise
    // return an outdated answer.
    store.clearAllFutureEventsByType(FutureEventTypes::privacyConsent);
    const auto record = store.createFutureEvent(FutureEventTypes::privacyConsent);
    record->expiryTime = -1;
    // GDPRHelper::isANewGDPRConsentForm() compares this with the current version to decide whether
    // the player has to answer again.
    record->addIntegerToMap(formVersion, GDPRHelper::getCurrentVersionOfGDPRForm());
    for (const auto& [name, granted] : choices)
        record->addIntegerToMap(name, granted);
    store.addFutureEvent(record);
    store.saveToFile();
}

void GDPRConsentManager::createFutureEventForNonGDPRUserWithFullConsent() {
    Choices all;
    for (const char* name : allChoices)
        all[name] = true;
    createFutureEventForGDPRUser(all);
}

bool GDPRConsentManager::getConsentstatus(const std::string& name) const {
    const auto record = getRecord();
    // Without a record, or without this name in it, the use counts as refused.
    return record && record->getIntegerFromMap(name, 0) != 0;
}

void GDPRConsentManager::takeActionBasedOnUserConsent() {
    if (!getRecord())
        return;
    Choices choices;
    // All four names are sent: a record with only analytics_storage = 1 gives true for that one
    // and false for the other three.
    for (const char* name : allChoices)
        choices[name] = getConsentstatus(name);
    GDPRConsentHelper::getInstance().updateGoogleConsentModeV2(choices);
}
