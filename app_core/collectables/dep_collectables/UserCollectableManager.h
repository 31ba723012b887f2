#pragma once

#include "app_core/collectables/dep_collectables/Collectable.h"
#include "app_core/collectables/dep_collectables/CollectableLink.h"
#include "app_core/collectables/dep_collectables/ECollectable.h"
#include "app_core/collectables/dep_collectables/ECollectableType.h"
#include "app_core/collectables/dep_collectables/UserCollectable.h"
#include "app_core/events/Signal.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/wallet/ECurrencySource.h"

#include <functional>
#include <map>
#include <vector>

namespace dep_collectables {

// First-generation collectables, identified by strings: album pictures of the world tour, and prizes. The server's
// lists apply, apart from changes that it hasn't accepted yet. Main thread only.
class UserCollectableManager {
public:
    using Collectables = std::vector<std::shared_ptr<Collectable>>;
    using UserCollectables = std::vector<std::shared_ptr<UserCollectable>>;

    static UserCollectableManager& getInstance();

    // Fetches the catalogue if it is old. Entries are added and updated, but never removed.
    void refreshCollectablesIfNeeded();
    void fetchCollectables();
    void OnCollectablesFromServer(const rapidjson::Document& document, bool success);
    RestAPIDataState getCollectableDataState() const;
    void invalidateAllCollectables();
    std::shared_ptr<Collectables> getCollectables() const;
    // The type ALL doesn't match every entry, only those whose own type is ALL.
    Collectables getCollectablesOfType(ECollectableType type) const;
    std::shared_ptr<Collectable> getCollectableById(const std::string& id) const;
    void addOrUpdateCollectableInVector(const std::shared_ptr<Collectable>& collectable);
    void addOrUpdateCollectableLink(const std::shared_ptr<CollectableLink>& link);

    // Fetches the list of collectables that the player owns, if it is old. The response replaces the list. Changes that
    // the server hasn't accepted yet are then applied to it again. The list is null if nothing is known.
    void refreshUserCollectablesIfNeeded(int64_t userId);
    void fetchUserCollectables(int64_t userId);
    void OnUserCollectablesFromServer(const rapidjson::Document& document, bool success, int64_t userId);
    void clearUserCollectables(int64_t userId);
    std::shared_ptr<UserCollectables> getUserCollectables(int64_t userId) const;
    UserCollectables getUserCollectablesOfType(int64_t userId, ECollectableType type) const;
    std::shared_ptr<UserCollectable> getUserCollectableById(int64_t userId, const std::string& collectableId) const;

    // These return a copy of the state that tracks when the player's collectables were fetched.
    // makeDSForUserCollectables() resets it first. To store a changed copy, call updateDSForUserCollectbles().
    RestAPIDataState makeDSForUserCollectables(int64_t userId);
    RestAPIDataState getDSForUserCollectables(int64_t userId);
    // Returns a copy of the state that tracks when the player's collectables were fetched. If there is none yet,
    // returns a default one without storing it.
    RestAPIDataState getUserCollectableDataState(int64_t userId) const;
    void updateDSForUserCollectbles(int64_t userId, const RestAPIDataState& state);
    void invalidateUserCollectables(int64_t userId);

    // These change only the data on the device. If the player already has the collectable, they get one more, and the
    // count in the given record is ignored.
    void addUserCollectable(int64_t userId, ECollectable collectable);
    void addUserCollectable(int64_t userId, const std::string& collectableId);
    void addUserCollectable(int64_t userId, const std::shared_ptr<UserCollectable>& record);
    // Gives the local player one, and reports it to the server until it has accepted it.
    void addUserCollectableToServer(const std::string& collectableId, ECurrencySource source);
    void OnCollectableAddedToServer(const rapidjson::Document& document, bool success);

private:
    UserCollectableManager();

    RestAPIDataState& stateOf(int64_t userId);
    void applyMarks(int64_t userId);
    void tell(const std::string& collectableId, const std::string& note, const std::function<void(bool heard)>& answer);

    std::shared_ptr<Collectables> catalogue;
    std::vector<std::shared_ptr<CollectableLink>> links;
    std::map<int64_t, std::shared_ptr<UserCollectables>> owned;
    RestAPIDataState catalogueState;
    std::map<int64_t, RestAPIDataState> ownedStates;
    ScopedConnection restorations;
};

// A place for developers to try things out. Empty.
class Test_UserCollectables {
public:
    static void test1() {}
};

} // namespace dep_collectables
