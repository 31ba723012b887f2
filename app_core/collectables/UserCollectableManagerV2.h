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

// All collectables of the game and who owns how many of them. What the local player wins is his at once, and the server
// is told until it has it. Main thread only.
class UserCollectableManagerV2 {
public:
    using Collectables = std::vector<std::shared_ptr<CollectableV2>>;
    using UserCollectables = std::vector<std::shared_ptr<UserCollectableV2>>;

    static UserCollectableManagerV2& getInstance();
    void initSignalsAndCallbacks();

    // The catalogue. It grows and changes, but never loses an entry.
    void parseCDNConfigJsonFile();
    void refreshCollectablesIfNeeded();
    void fetchCollectables();
    void OnCollectablesFromServer(const rapidjson::Document& document, bool success);
    // The list itself: later changes show through it.
    std::shared_ptr<Collectables> getCollectables() const;
    // ALL is a type like any other.
    Collectables getCollectablesOfType(ECollectableTypeV2 type) const;
    // Null when the catalogue lacks it.
    std::shared_ptr<CollectableV2> getCollectableById(int32_t id) const;
    RestAPIDataState& getCollectableDataState();
    void invalidateAllCollectables();
    void addOrUpdateCollectableInVector(const std::shared_ptr<CollectableV2>& collectable);
    void addOrUpdateCollectableLink(const std::shared_ptr<CollectableLinkV2>& link);

    // What players own. Null when nothing is known.
    std::shared_ptr<UserCollectables> getUserCollectables(int64_t userId) const;
    std::shared_ptr<UserCollectableV2> getUserCollectableById(int64_t userId, int32_t collectableId) const;
    // Not known until the list came once, unless he won it here.
    EKnown owns(int64_t userId, int32_t collectableId) const;
    UserCollectables getUserCollectablesOfType(int64_t userId, ECollectableTypeV2 type) const;
    // Does nothing when the player has that collectable already.
    void addUserCollectable(int64_t userId, const std::shared_ptr<UserCollectableV2>& record);
    RestAPIDataState& getDSForUserCollectables(int64_t userId);
    RestAPIDataState makeDSForUserCollectables(int64_t userId);
    void invalidateUserCollectables(int64_t userId);
    void clearUserCollectables(int64_t userId);
    // Only the local player's list is ever fetched.
    void refreshUserCollectablesIfNeeded(int64_t userId);
    void fetchUserCollectables(int64_t userId);
    void OnUserCollectablesFromServer(const rapidjson::Document& document, bool success, int64_t userId);

    // One more for the local player. Without the first flag nothing happens when he has it already.
    void addMyUserCollectable(int32_t collectableId, bool addWhenOwned, bool isThisASyncRetry);
    // Sets the number that he has. Pass an int64_t: a plain int fits both forms and does not compile.
    void addMyUserCollectable(int32_t collectableId, int64_t count, bool isThisASyncRetry);
    // A count below 0 means one more.
    void addUserCollectable(int64_t userId, int32_t collectableId, bool addWhenOwned, int64_t count,
                            bool isThisASyncRetry);
    void addUserCollectableToServer(int32_t collectableId, int64_t finalCount, ECurrencySource source,
                                    bool isThisASyncRetry);
    void OnUserCollectableAddedToServer(const rapidjson::Document& document, bool success);

    // New items that the player has not been shown yet.
    void addCollectableIDToPendingAnimation(int32_t collectableId);
    std::vector<int32_t> getCollectableIdsForAnimaton() const;
    void deleteCollectableIDFromPendingAnimation(int32_t collectableId);

private:
    UserCollectableManagerV2();

    // What is marked for the server, for each collectable: how many he has, or how many more there are while this run
    // doesn't know how many the server has.
    struct Unheard;

    bool isListKnown(int64_t userId) const;
    static void takeMarksOfOldVersions();
    static void mark(int32_t collectableId, const Unheard& unheard);
    static void markAddition(int32_t collectableId, bool addWhenOwned);
    // What is marked counts, and what was won before the list came is added to what it says.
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
    // The account that came here may have more of something than is marked.
    bool isRestored = false;
};
