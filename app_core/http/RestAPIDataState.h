#pragma once

#include <cstdint>
#include <map>
#include <string>

// The answer to a question about the server's data. NOT_YET doesn't mean NO: don't sell, pay or replace anything
// because of it.
enum class EKnown : int32_t {
    NOT_YET,
    NO,
    YES,
};

// Tracks how fresh a piece of fetched data is. A feature stores one next to its data, asks it whether to fetch, and
// reports the outcome to it. Each outcome is announced by SignalManager::onRestServerDataChange, with a copy of the
// state.
class RestAPIDataState {
public:
    // The kind of data, so that listeners can ignore the others. A few kinds have the same number, so their listeners
    // may be notified of the wrong one.
    enum EDATATYPE : int32_t {
        NONE = 0,
        FRIENDS = 1,
        ADMIN_SERVER_STATUS = 1,
        FRIEND_REQUESTS = 2,
        USER_SELECTIONS = 2,
        USER_COLLECTABLES_V1 = 2,
        FOLLOWERS = 3,
        FOLLOWED_USERS = 4,
        SEARCHED_USER = 5,
        CONNECTION_STATUS = 6,
        USER_PUBLIC_STATS = 7,
        REFERRAL_INFO = 8,
        REFERRAL_CODE_ENTER = 9,
        REFERRAL_REWARDS = 10,
        REFERRAL_CLAIM_ALL = 11,
        REFERRAL_CLAIM = 12,
        RANKINGS = 15,
        COLLECTABLES = 17,
        USER_COLLECTABLES = 18,
        SAGA_MAP = 23,
        USER_FULL_PROFILE = 24,
        CONNECTED_ACCOUNTS = 25,
        USER_RESTORE = 26,
        USER_DATA_DELETION = 27,
        // A configuration file from the CDN. The sub-type is its ECDNConfigType.
        CDN_CONFIG = 28,
        SALES = 29,
    };

    RestAPIDataState() = default;
    explicit RestAPIDataState(int32_t type, int64_t refreshMs = 1000, int64_t subtype = -1)
        : dataType(type), refreshIntervalMs(refreshMs), subType(subtype) {}

    bool refreshNeeded() const;
    bool didErrorOccur() const { return hasError; }
    bool isDataReady() const;
    // Returns true once the data has arrived, however old it is. A failed refresh doesn't change that.
    bool hasCome() const { return lastFetchTimeMs != 0; }
    // Returns YES if something was found in the data. Otherwise returns NO, or NOT_YET if the data has never arrived.
    EKnown answer(bool found) const { return found ? EKnown::YES : hasCome() ? EKnown::NO : EKnown::NOT_YET; }

    void onDataFetchStart();
    void successFullyFetched();
    void errorOccurred();
    // Call this after changing the data on the device. It then counts as fresh, and listeners are notified.
    void updateTimeStampOnDataChange();
    // Makes refreshNeeded() return true until the next fetch.
    void markInvalid() { isInvalid = true; }

    // Compares only the time of the last fetch, the error and the validity.
    bool isEquel(const RestAPIDataState& other) const;

    // These store and return any text that the feature needs with this state, such as the id of the player whose data
    // it is. An absent key returns an empty string.
    void setUserData(const std::string& key, const std::string& value) { userData[key] = value; }
    std::string getUserData(const std::string& key) const;

    int32_t dataType = NONE;
    int64_t refreshIntervalMs = 1000;
    // Time of the last success in milliseconds, by TimeUtils::steadyNow(), or 0 if there was none.
    int64_t lastFetchTimeMs = 0;
    // Time of the last request in milliseconds, by TimeUtils::steadyNow().
    int64_t lastTryTimeMs = 0;
    bool isFetching = false;
    bool hasError = false;
    bool isInvalid = false;
    int64_t subType = -1;
    std::map<std::string, std::string> userData;

private:
    void announce() const;
};
