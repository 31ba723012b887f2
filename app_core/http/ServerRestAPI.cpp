#include "app_core/http/ServerRestAPI.h"

#include "app_core/account/UserDetailManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/events/TimeUtils.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/http/RestAPIAuthHandler.h"
#include "app_core/http/RestCall.h"
#include "app_core/http/ServerReports.h"
#include "app_core/http/URLUtils.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/JsonText.h"
#include "app_core/text/Utils.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Core.h"
#include "engine/core/Json.h"
#include "engine/device/Device.h"

using Request = engine::RefPtr<ZvTxHttpRequest>;

namespace {

constexpr int64_t configFetchIntervalSecs = 1801;

// A balance in the server's response to a registration. It lets players who reinstall the app get their balances back.
// It replaces the local balance if it is higher, and also higher than mustExceed. If evenIfEqual is set, it may also be
// equal to the local balance.
struct ServerBalance {
    const char* member;
    ECurrency currency;
    int64_t mustExceed;
    bool evenIfEqual;
};

constexpr int64_t anything = std::numeric_limits<int64_t>::min();
constexpr const char* coinMember = "userCoinBalance";
constexpr ServerBalance serverBalances[] = {
    // A new player starts with 30,000 coins.
    {coinMember, ECurrency::COIN, 30000, false},
    {"userGemBalance", ECurrency::GEMS, anything, true},
    {"userXPBalance", ECurrency::XP, anything, false},
    {"userBattlePassPointsBalance", ECurrency::BATTLE_PASS_POINTS, anything, false},
    {"userFamePointsBalance", ECurrency::FAMEPOINTS, anything, false},
};

// Players with at least experiencedXP don't start the fame leagues with 0 points but with experiencedFame.
constexpr int64_t experiencedXP = 10000;
constexpr int64_t experiencedFame = 6000;

Request makeRequest(int method, const std::string& path, const URLParams& query = {}) {
    auto request = engine::make<ZvTxHttpRequest>(EHttpRequestType::REST);
    request->setMethod(method);
    request->baseUrl = URLUtils::constructURL(AppConfig::Ins().rest_server_base_url, path, query);
    return request;
}

Request makeUserRequest(int method, const std::string& path, const URLParams& query) {
    return makeRequest(method, "/user/" + Utils::int64ToString(UserDetailManager::localUserId()) + path, query);
}

URLParams makeParams(std::initializer_list<std::pair<const char*, std::string>> values) {
    URLParams params;
    for (const auto& [name, value] : values)
        params.addParam(name, value);
    return params;
}

std::string shownAppVersion() {
    return Utils::intToString(Utils::appVersionToInt(engine::appVersion()));
}

ZvTxHttpRequest::DocumentFn print(const std::string& line) {
    return [line](const rapidjson::Document&, engine::HttpResponse*) { engine::log("%s", line.c_str()); };
}

// Sends a call that only reports something to the server.
void submitReport(const Request& request, const std::string& name,
                  const std::function<void(bool heard)>& onAnswer = {}) {
    const auto end = [name, onAnswer](bool heard) {
        const std::string line = heard ? "success!!! " + name + "::" : name + " error!!! request failed block ";
        engine::log("%s", line.c_str());
        if (onAnswer)
            onAnswer(heard);
    };
    RestAPIAuthHandler::getInstance().submitRequest(
        request,
        [end](const rapidjson::Document&, engine::HttpResponse* response) { end(!isLoginPage(response->body())); },
        [end](const rapidjson::Document&, engine::HttpResponse*) { end(false); });
}

// Applies all settings, or none if one is malformed, because they belong together.
void applyConfig(const rapidjson::Document& document, engine::HttpResponse*) {
    if (!document.IsObject()) {
        engine::log("server response couldn't be parsed!");
        return;
    }
    std::map<std::string, std::string> values;
    for (const auto& [name, value] : document.GetObject()) {
        if (!value.IsString()) {
            engine::log("error!!! failed to connect to remote-server");
            return;
        }
        values[name.GetString()] = value.GetString();
    }
    AppConfig::Ins().onConfigFromServer(values);
}

void applyAgePolicy(const rapidjson::Document& document, engine::HttpResponse*) {
    const auto hasList = [&](const char* name) { return document.HasMember(name) && document[name].IsArray(); };
    if (!document.IsObject() || !hasList("error_policy") || !hasList("user_status_policy")) {
        engine::log("play age signal policy response couldn't be parsed!");
        return;
    }
    try {
        SignalManager::onPlayAgeSignalPolicyConfigFromServer(toJsonText(document));
    } catch (const std::exception&) {
        engine::log("error!!! failed to parse play age signal policy config");
    }
}

std::map<ECurrency, int64_t> currentBalances() {
    std::map<ECurrency, int64_t> balances;
    for (const ServerBalance& row : serverBalances)
        balances[row.currency] = UserCurrencyManager::getInstance().getUserBalance(row.currency);
    return balances;
}

void adoptBalances(const rapidjson::Document& document, const std::map<ECurrency, int64_t>& whenAsked,
                   const Signal<void()>& onCoinsAdopted) {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    for (const auto& [member, currency, mustExceed, evenIfEqual] : serverBalances) {
        const int64_t bought = wallet.takeBoughtBeforeRegistration(currency);
        // If the local balance hasn't been reported yet, for example because the app was killed, it is newer than the
        // server's.
        if (wallet.isReportPending(currency) || !document.HasMember(member))
            continue;
        const int64_t told = document[member].GetInt64();
        const int64_t local = wallet.getUserBalance(currency);
        // Keep the local balance if the player has spent something since the request was sent. But don't keep it if the
        // server's balance is higher than the local one was at that time, since the server then knows of something that
        // this device doesn't.
        if (local < whenAsked.at(currency) && told <= whenAsked.at(currency))
            continue;
        const int64_t value = told + bought;
        if (told > mustExceed && (value > local || (evenIfEqual && value == local))) {
            wallet.setUserBalance(currency, value, ECurrencySource::RETRIEVED_FROM_SERVER_ON_CREATE);
            if (currency == ECurrency::COIN)
                onCoinsAdopted();
        } else if (currency == ECurrency::FAMEPOINTS && local <= 0) {
            const bool experienced = wallet.getUserBalance(ECurrency::XP) >= experiencedXP;
            wallet.setUserBalance(currency, experienced ? experiencedFame : 0, ECurrencySource::INIT_USER_BALANCE);
        }
    }
}

} // namespace

ServerRestAPI& ServerRestAPI::getInstance() {
    static auto& instance = *new ServerRestAPI;
    return instance;
}

void ServerRestAPI::getDataFromServerOnAppStart() {
    getAppConfigDataFromServer();
    getPlayAgeSignalPolicyConfigFromServer();
    getSaleDataFromServer();
}

bool ServerRestAPI::isConfigOld() const {
    return !GameClock::isServerTimeKnown() || TimeUtils::steadySecs() - lastConfigFetchSecs >= configFetchIntervalSecs;
}

void ServerRestAPI::checkAndFetchConfigData() {
    if (!isConfigOld() || !GameHttpHelper::inst().isIdle())
        return;
    lastConfigFetchSecs = TimeUtils::steadySecs();
    getDataFromServerOnAppStart();
}

void ServerRestAPI::getAppConfigDataFromServer() {
    RestAPIAuthHandler::getInstance().submitRequestWithoutAuth(makeRequest(ZvTxHttpRequest::GET, "/appconfig/getall"),
                                                               applyConfig,
                                                               print("\n error!!! failed to connect to remote-server"));
}

void ServerRestAPI::getPlayAgeSignalPolicyConfigFromServer() {
    RestAPIAuthHandler::getInstance().submitRequestWithoutAuth(
        makeRequest(ZvTxHttpRequest::GET, "/appconfig/getplayagesignalpolicy"), applyAgePolicy,
        print("\n error!!! failed to connect to remote-server for play age signal policy"));
}

void ServerRestAPI::getSaleDataFromServer() {
    RestAPIAuthHandler::getInstance().submitRequest(
        makeRequest(ZvTxHttpRequest::GET, "/appconfig/getactivesalesV2"),
        [this](const rapidjson::Document& document, engine::HttpResponse*) {
            try {
                onSaleList(document);
            } catch (const std::exception&) {
                engine::log("error!!! getSaleDataFromServer:: callback catch block");
            }
        },
        print("\n error!!! request failed block "));
}

void ServerRestAPI::getCDNInfoForProfilePic(const std::string& pictureId) {
    const Request request = makeRequest(ZvTxHttpRequest::GET, "/cdn/getCDNInfoForProfilePic/");
    request->addParam("picCDNID", pictureId);
    RestAPIAuthHandler::getInstance().submitRequest(request, applyConfig,
                                                    print("\n error!!! failed to connect to remote-server"));
}

void ServerRestAPI::createOrUpdateUser(const std::string& id1, const std::string& id2, const std::string& email,
                                       const std::string& facebookId, const std::string& name, int32_t profilePicId,
                                       bool useFacebookIdInProfilePic,
                                       const std::function<void(bool isAnswered)>& onEnd) {
    const Request request = makeRequest(ZvTxHttpRequest::GET, "/user/createOrUpdateV2");
    request->urlParams = makeParams({{"id1", id1},
                                     {"id2", id2},
                                     {"email", email},
                                     {"facebookId", facebookId},
                                     {"name", name},
                                     {"profilePicId", "3"},
                                     {"profilePicId2", Utils::intToString(profilePicId)},
                                     {"osType", Utils::intToString(AppConfig::Ins().getOSType())},
                                     {"useFacebookIdInProfilePic", useFacebookIdInProfilePic ? "1" : "0"}});
    const auto end = [onEnd](bool isAnswered) {
        if (onEnd)
            onEnd(isAnswered);
    };
    request->on401 = [end](engine::HttpResponse*) { end(false); };
    RestAPIAuthHandler::getInstance().submitRequestWithoutAuth(
        request,
        [this, end, oldId = UserDetailManager::localUserId(),
         balances = currentBalances()](const rapidjson::Document& document, engine::HttpResponse*) {
            end(document.IsObject());
            // If a member of the response is malformed, the values that were adopted before it are kept.
            try {
                onUserCreated(document, oldId, balances);
            } catch (const std::exception&) {
                engine::log("Error: ServerRestAPI: userCreateOrUpdate() catch block");
            }
        },
        [end](const rapidjson::Document&, engine::HttpResponse*) {
            end(false);
            engine::log("Error: ServerRestAPI: userCreateOrUpdate() failed block");
        });
}

void ServerRestAPI::onUserCreated(const rapidjson::Document& document, int64_t oldId,
                                  const std::map<ECurrency, int64_t>& oldBalances) {
    if (!document.IsObject() || !document.HasMember("userId"))
        return;
    const int64_t newId = document["userId"].GetInt64();
    // An existing account without chips comes from a first registration whose response was lost, so the player counts
    // as new.
    const bool existingUser =
        document.HasMember("existingUser") && document["existingUser"].GetBool() && document.HasMember(coinMember);
    {
        // Players who reinstalled the app get their balances back, but not the gifts for beginners. Save everything
        // atomically, so that they never get both.
        const GameUserPreferences::OneWrite together;
        GameUserPreferences& preferences = GameUserPreferences::Inst();
        const bool isFirst = oldId < 1 && UserDetailManager::localUserId() < 1;
        if (existingUser && isFirst)
            preferences.checkAndSetClearDataFlag(true);
        preferences.setInt64ForKey(GameUserPreferencesKeys::KEY_USER_ID_V2, newId);
        adoptBalances(document, oldBalances, onCoinsAdopted);
        ServerReports::getInstance().giveToNewPlayer(newId);
    }
    SignalManager::onUserCreateOnServer(oldId, newId, existingUser);
}

void ServerRestAPI::saveUserCurrencyOnServer(ECurrency currency, int64_t balance, int64_t delta,
                                             const std::string& source,
                                             const std::map<std::string, std::string>& extraParameters,
                                             const std::function<void(bool heard)>& onAnswer) {
    if (UserDetailManager::localUserId() < 1) {
        if (onAnswer)
            onAnswer(false);
        return;
    }
    URLParams params = makeParams(
        {{"balance", Utils::int64ToString(balance)}, {"delta", Utils::int64ToString(delta)}, {"source", source}});
    for (const auto& [name, value] : extraParameters)
        params.addParam(name, value);
    submitReport(makeUserRequest(ZvTxHttpRequest::POST, "/userCurrency/" + ECurrency_toString(currency), params),
                 "saveUserCurrencyOnServer", onAnswer);
}

void ServerRestAPI::sendPurchaseEventOnServer(int64_t balance, int64_t delta, int64_t timeInSecs,
                                              const std::string& receipt,
                                              const std::function<void(bool heard)>& onAnswer) {
    submitReport(makeUserRequest(ZvTxHttpRequest::POST, "/submitPurchaseDetails",
                                 makeParams({{"balance", Utils::int64ToString(balance)},
                                             {"appVersion", Utils::int64ToString(timeInSecs)},
                                             {"delta", Utils::int64ToString(delta)},
                                             {"receipt", receipt}})),
                 "sendPurchaseEventOnServer", onAnswer);
}

void ServerRestAPI::sendPreferenceSecurityStatus(const std::string& status) {
    submitReport(makeUserRequest(ZvTxHttpRequest::GET, "/submitPreferenceSecurityStatus",
                                 makeParams({{"preferenceSecurityStatusString", status}})),
                 "sendPreferenceSecurityStatus");
}

void ServerRestAPI::reportAbuse(int64_t userId, int32_t abuseType, int64_t weight) {
    const int64_t ownId = UserDetailManager::localUserId();
    if (userId < 0 || ownId < 1)
        return;
    submitReport(makeRequest(ZvTxHttpRequest::GET, "/reportabuse/reportNewAbuse",
                             makeParams({{"fromUserID", Utils::int64ToString(ownId)},
                                         {"toUserID", Utils::int64ToString(userId)},
                                         {"weight", Utils::int64ToString(weight)},
                                         {"abuseType", Utils::intToString(abuseType)},
                                         {"appVersion", shownAppVersion()}})),
                 "reportAbuse");
}

void ServerRestAPI::admin_clearUserFromRankings(int64_t userId) {
    if (userId < 0 || UserDetailManager::localUserId() < 1)
        return;
    submitReport(
        makeRequest(ZvTxHttpRequest::GET, "/adminQA/clearHackerFromLeaderboardByAdmin",
                    makeParams({{"hackerUserId", Utils::int64ToString(userId)}, {"appVersion", shownAppVersion()}})),
        "admin_clearUserFromRankings");
}

void ServerRestAPI::getAllRankingsData() {
    RestAPIAuthHandler::getInstance().submitRequest(
        makeRequest(ZvTxHttpRequest::GET, "/stats/rankings/getall",
                    makeParams({{"userId", Utils::int64ToString(UserDetailManager::localUserId())}})),
        [this](const rapidjson::Document& document, engine::HttpResponse*) {
            try {
                onRankings(document, true);
            } catch (const std::exception&) {
                onRankings(document, false);
                engine::log("error!!! getAllRankingsData:: callback catch block");
            }
        },
        [this](const rapidjson::Document& document, engine::HttpResponse*) {
            onRankings(document, false);
            engine::log("error!!! getAllRankingsData:: request failed block");
        });
}

void ServerRestAPI::submitPlayAgeSignalStatus(int32_t errorCode, int32_t actionTaken,
                                              std::function<void(bool)> onDone) {
    const auto tell = [onDone = std::move(onDone)](bool success) {
        if (onDone)
            onDone(success);
    };
    if (UserDetailManager::localUserId() < 1)
        return tell(false);
    RestAPIAuthHandler::getInstance().submitRequest(
        makeUserRequest(ZvTxHttpRequest::POST, "/submitPlayAgeSignalStatus",
                        makeParams({{"errorCode", Utils::intToString(errorCode)},
                                    {"actionTaken", Utils::intToString(actionTaken)}})),
        [tell](const rapidjson::Document&, engine::HttpResponse* response) {
            engine::log("success submitPlayAgeSignalStatus");
            tell(!isLoginPage(response->body()));
        },
        [tell](const rapidjson::Document&, engine::HttpResponse*) {
            engine::log("failed submitPlayAgeSignalStatus");
            tell(false);
        });
}

std::string ServerRestAPI::getPrivacyPolicyURL() const {
    return AppConfig::Ins().rest_server_base_url + "/pages/privacypolicy";
}
