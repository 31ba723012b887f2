#pragma once

#include "app_core/events/Signal.h"
#include "app_core/wallet/ECurrency.h"
#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <functional>
#include <map>
#include <string>

// The calls to the backend that the app's core needs itself; each feature has its own beside it. Nothing waits for an
// answer: it arrives later and goes where it belongs. Main thread only.
class ServerRestAPI {
public:
    static ServerRestAPI& getInstance();

    // Configuration, age policy and sales.
    void getDataFromServerOnAppStart();
    // The same again, at most every half hour once the server's time is known, and not while calls wait.
    void checkAndFetchConfigData();
    void getAppConfigDataFromServer();
    void getPlayAgeSignalPolicyConfigFromServer();
    void getSaleDataFromServer();
    void getCDNInfoForProfilePic(const std::string& pictureId);

    // Finds the player by id1, a device's identifier, or makes one.
    void createOrUpdateUser(const std::string& id1, const std::string& id2, const std::string& email,
                            const std::string& facebookId, const std::string& name, int32_t profilePicId,
                            bool useFacebookIdInProfilePic);
    void saveUserCurrencyOnServer(ECurrency currency, int64_t balance, int64_t delta, const std::string& source,
                                  const std::map<std::string, std::string>& extraParameters,
                                  const std::function<void(bool heard)>& onAnswer = {});
    void sendPurchaseEventOnServer(int64_t balance, int64_t delta, int64_t timeInSecs, const std::string& receipt,
                                   const std::function<void(bool heard)>& onAnswer = {});
    void sendPreferenceSecurityStatus(const std::string& status);
    void reportAbuse(int64_t userId, int32_t abuseType, int64_t weight);
    void admin_clearUserFromRankings(int64_t userId);
    void getAllRankingsData();
    // Tells whether the server has it.
    void submitPlayAgeSignalStatus(int32_t errorCode, int32_t actionTaken, std::function<void(bool)> onDone);

    std::string getPrivacyPolicyURL() const;

    // Answers for features that lie above. A listener may throw on a malformed document.
    Signal<void(const rapidjson::Document& document)> onSaleList;
    Signal<void(const rapidjson::Document& document, bool success)> onRankings;
    // The server knew of more coins than the device.
    Signal<void()> onCoinsAdopted;

private:
    ServerRestAPI() = default;

    // Id and balances are those of the moment when the server was asked.
    void onUserCreated(const rapidjson::Document& document, int64_t oldId,
                       const std::map<ECurrency, int64_t>& oldBalances);

    int64_t lastConfigFetchSecs = 0;
};
