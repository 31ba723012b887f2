#pragma once

#include "app_core/events/Signal.h"
#include "app_core/wallet/ECurrency.h"
#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <functional>
#include <map>
#include <string>

// The backend calls of the app's core. Other features make their own calls. All functions return immediately, and
// responses are handled when they arrive. Main thread only.
class ServerRestAPI {
public:
    static ServerRestAPI& getInstance();

    // Fetches the configuration, the age policy and the sales.
    void getDataFromServerOnAppStart();
    // Returns true if these must be fetched again: every half hour, or as long as the server's time is unknown.
    bool isConfigOld() const;
    // Fetches them again if they are old and no other calls are waiting.
    void checkAndFetchConfigData();
    void getAppConfigDataFromServer();
    void getPlayAgeSignalPolicyConfigFromServer();
    void getSaleDataFromServer();
    void getCDNInfoForProfilePic(const std::string& pictureId);

    // Updates the player with id1, the device's identifier, or creates one. onEnd receives whether the server has
    // responded.
    void createOrUpdateUser(const std::string& id1, const std::string& id2, const std::string& email,
                            const std::string& facebookId, const std::string& name, int32_t profilePicId,
                            bool useFacebookIdInProfilePic, const std::function<void(bool isAnswered)>& onEnd = {});
    void saveUserCurrencyOnServer(ECurrency currency, int64_t balance, int64_t delta, const std::string& source,
                                  const std::map<std::string, std::string>& extraParameters,
                                  const std::function<void(bool heard)>& onAnswer = {});
    void sendPurchaseEventOnServer(int64_t balance, int64_t delta, int64_t timeInSecs, const std::string& receipt,
                                   const std::function<void(bool heard)>& onAnswer = {});
    void sendPreferenceSecurityStatus(const std::string& status);
    void reportAbuse(int64_t userId, int32_t abuseType, int64_t weight);
    void admin_clearUserFromRankings(int64_t userId);
    void getAllRankingsData();
    // onDone receives true if the server has accepted the status.
    void submitPlayAgeSignalStatus(int32_t errorCode, int32_t actionTaken, std::function<void(bool)> onDone);

    std::string getPrivacyPolicyURL() const;

    // These pass the server's responses on to features that this class can't call, since they are in folders above this
    // one. A listener may throw if the document is malformed.
    Signal<void(const rapidjson::Document& document)> onSaleList;
    Signal<void(const rapidjson::Document& document, bool success)> onRankings;
    // Emitted when the server knew of more coins than the device, and its balance was adopted.
    Signal<void()> onCoinsAdopted;

private:
    ServerRestAPI() = default;

    // Handles the response to createOrUpdateUser(). The old id and balances are those at the time of the request.
    void onUserCreated(const rapidjson::Document& document, int64_t oldId,
                       const std::map<ECurrency, int64_t>& oldBalances);

    int64_t lastConfigFetchSecs = 0;
};
