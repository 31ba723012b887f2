#pragma once

#include <cstdint>
#include <map>
#include <string>

// What data from the server says about a question. "Not known yet" is not "no": nothing is sold, paid or replaced on
// it.
enum class EKnown : int32_t {
    NOT_YET,
    NO,
    YES,
};

// How fresh a piece of fetched data is. A feature keeps one beside the data, asks it whether to fetch, and tells it how
// the fetch went; every outcome goes out as SignalManager::onRestServerDataChange with a copy of the state.
class RestAPIDataState {
public:
    // What listeners go by. Features choose their own numbers, and a few share one.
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
        // The sub-type is the ECDNConfigType.
        CDN_CONFIG = 28,
        SALES = 29,
    };

    RestAPIDataState() = default;
    explicit RestAPIDataState(int32_t type, int64_t refreshMs = 1000, int64_t subtype = -1)
        : dataType(type), refreshIntervalMs(refreshMs), subType(subtype) {}

    bool refreshNeeded() const;
    bool didErrorOccur() const { return hasError; }
    bool isDataReady() const;
    // The data came once, however old it is. A later refresh that fails changes nothing about it.
    bool hasCome() const { return lastFetchTimeMs != 0; }
    // Whether something is so that was found, or not, in the data.
    EKnown answer(bool found) const { return found ? EKnown::YES : hasCome() ? EKnown::NO : EKnown::NOT_YET; }

    void onDataFetchStart();
    void successFullyFetched();
    void errorOccurred();
    // The data changed on the device.
    void updateTimeStampOnDataChange();
    // Fetch again on the next occasion.
    void markInvalid() { isInvalid = true; }

    // Whether time, error and validity are the same.
    bool isEquel(const RestAPIDataState& other) const;

    // Free notes of the owner, such as the player whose data this is. Empty for an absent key.
    void setUserData(const std::string& key, const std::string& value) { userData[key] = value; }
    std::string getUserData(const std::string& key) const;

    int32_t dataType = NONE;
    int64_t refreshIntervalMs = 1000;
    // Of the last success, by the device's clock; 0 for never.
    int64_t lastFetchTimeMs = 0;
    // When it was last asked for, by the same clock.
    int64_t lastTryTimeMs = 0;
    bool isFetching = false;
    bool hasError = false;
    bool isInvalid = false;
    int64_t subType = -1;
    std::map<std::string, std::string> userData;

private:
    void announce() const;
};
