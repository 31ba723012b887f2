#pragma once

#include "app_core/collectables/CollectableLinkV2.h"
#include "app_core/collectables/CollectableV2.h"
#include "app_core/collectables/UserCollectableV2.h"
#include "app_core/events/Signal.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/wallet/ECurrencySource.h"

#include <functional>
#include <map>
#include <memory>
#include <vector>

// The catalogue of collectables, and how many of them players own. What the local player wins belongs to them
// immediately, and is reported to the server until it has accepted it. Main thread only.
class UserCollectableManagerV2 {
public:
    using Collectables = std::vector<std::shared_ptr<CollectableV2>>;
    using UserCollectables = std::vector<std::shared_ptr<UserCollectableV2>>;

    static UserCollectableManagerV2& getInstance();
    void initSignalsAndCallbacks();

    // Reads the catalogue from its downloaded file. Entries are added and updated, but never removed.
    void parseCDNConfigJsonFile();
    void refreshCollectablesIfNeeded();
    void fetchCollectables();
    void OnCollectablesFromServer(const rapidjson::Document& document, bool success);
    // Returns the list itself, not a copy, so it shows later changes.
    std::shared_ptr<Collectables> getCollectables() const;
    // The type ALL doesn't match every entry, only those whose own type is ALL.
    Collectables getCollectablesOfType(ECollectableTypeV2 type) const;
    // Null if the catalogue doesn't contain it.
    std::shared_ptr<CollectableV2> getCollectableById(int32_t id) const;
    RestAPIDataState& getCollectableDataState();
    void invalidateAllCollectables();
    void addOrUpdateCollectableInVector(const std::shared_ptr<CollectableV2>& collectable);
    void addOrUpdateCollectableLink(const std::shared_ptr<CollectableLinkV2>& link);

    // The collectables that a player owns. Both functions return null if nothing is found.
    std::shared_ptr<UserCollectables> getUserCollectables(int64_t userId) const;
    std::shared_ptr<UserCollectableV2> getUserCollectableById(int64_t userId, int32_t collectableId) const;
    // Returns NOT_YET until the player's list has arrived, unless they won the collectable on this device.
    EKnown owns(int64_t userId, int32_t collectableId) const;
    UserCollectables getUserCollectablesOfType(int64_t userId, ECollectableTypeV2 type) const;
    // Does nothing if the player already has the collectable.
    void addUserCollectable(int64_t userId, const std::shared_ptr<UserCollectableV2>& record);
    RestAPIDataState& getDSForUserCollectables(int64_t userId);
    RestAPIDataState makeDSForUserCollectables(int64_t userId);
    void invalidateUserCollectables(int64_t userId);
    void clearUserCollectables(int64_t userId);
    // Only the local player's list is ever fetched.
    void refreshUserCollectablesIfNeeded(int64_t userId);
    void fetchUserCollectables(int64_t userId);
    void OnUserCollectablesFromServer(const rapidjson::Document& document, bool success, int64_t userId);

    // Gives the local player one more. If addWhenOwned is false, does nothing if they already have it. In all these
    // functions, isThisASyncRetry is only passed on to the server.
    void addMyUserCollectable(int32_t collectableId, bool addWhenOwned, bool isThisASyncRetry);
    // Sets how many the local player has. Pass an int64_t: with an int, the call is ambiguous and doesn't compile.
    void addMyUserCollectable(int32_t collectableId, int64_t count, bool isThisASyncRetry);
    // Sets how many the player has, or adds one if the count is negative. If addWhenOwned is false, does nothing for a
    // collectable that they already have.
    void addUserCollectable(int64_t userId, int32_t collectableId, bool addWhenOwned, int64_t count,
                            bool isThisASyncRetry);
    void addUserCollectableToServer(int32_t collectableId, int64_t finalCount, ECurrencySource source,
                                    bool isThisASyncRetry);
    void OnUserCollectableAddedToServer(const rapidjson::Document& document, bool success);

    // These manage the list of new collectables whose animation the player hasn't seen yet.
    void addCollectableIDToPendingAnimation(int32_t collectableId);
    std::vector<int32_t> getCollectableIdsForAnimaton() const;
    void deleteCollectableIDFromPendingAnimation(int32_t collectableId);

private:
    UserCollectableManagerV2();

    // What must be reported to the server for one collectable: how many the player has or, while it isn't known how
    // many the server has, how many to add.
    struct Unheard;

    bool isListKnown(int64_t userId) const;
    static void takeMarksOfOldVersions();
    static void mark(int32_t collectableId, const Unheard& unheard);
    static void markAddition(int32_t collectableId, bool addWhenOwned);
    // Applies changes that the server hasn't accepted yet (the marks of ServerReports) to its list: known counts
    // replace those in the list, and what was won before the list arrived is added to them.
    void applyMarks(int64_t userId, const std::map<int32_t, int64_t>& listed);
    void send(int32_t collectableId, int64_t finalCount, ECurrencySource source, bool isRetry,
              const std::function<void(bool heard)>& answer);

    std::shared_ptr<Collectables> catalogue;
    std::vector<std::shared_ptr<CollectableLinkV2>> links;
    RestAPIDataState catalogueState;
    std::map<int64_t, std::shared_ptr<UserCollectables>> owned;
    std::map<int64_t, RestAPIDataState> ownedStates;
    std::vector<int32_t> pendingAnimations;
    ScopedConnection configConnection;
    ScopedConnection restoreConnection;
    // Set when an earlier account was restored. The server may then know of more collectables than this device, so the
    // next applyMarks() uses the higher count.
    bool isRestored = false;
};
