#include "Classes/lobby/AccountData.h"

#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"
#include "Classes/social/ClientRankingsManagerV2.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/account/ReferralDataManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserFullProfileDataManager.h"
#include "app_core/account/UserSelectionDataManager.h"
#include "app_core/collectables/LocalCollectableDefinitions.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/collectables/dep_collectables/UserCollectableManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/http/ServerReports.h"
#include "app_core/http/ServerRestAPI.h"

AccountData& AccountData::getInstance() {
    static AccountData instance;
    return instance;
}

AccountData::AccountData()
    : needs{
          // Purchases may be waiting for the list of the store's items.
          {[] { return InAppItemsManagerV2::getInstance().getDSForItemList().hasCome(); },
           [] { ServerRestAPI::getInstance().getSaleDataFromServer(); }},
          // The player's collectables and profile decorations.
          {[this] { return hasCome(); }, [this] { refresh(); }},
          // The player's name, picture and login.
          {[] { return UserDetailManager::inst()->isKnownToServer(); },
           [] { UserDetailManager::inst()->createOrUpdateUserInfoOnRestServer(); }},
          {[] { return !ServerReports::getInstance().isAnyLeft(); }, [] { ServerReports::getInstance().tellAll(); }},
          {[] { return ReferralDataManager::getInstance().hasCome(); },
           [] { ReferralDataManager::getInstance().refresh(); }},
          {[] { return !ClientRankingsManagerV2::getInstance().hasFailed(); },
           [] { ClientRankingsManagerV2::getInstance().refreshFailed(); }},
          {[] { return !UserFullProfileDataManager::getInstance().hasFailed(); },
           [] { UserFullProfileDataManager::getInstance().refreshFailed(); }},
      },
      registrations(SignalManager::onUserCreateOnServer.connect([this](int64_t, int64_t, bool) {
          endPauses();
          refresh();
      })),
      connectivity(SignalManager::OnInternetConnectionStateChanged.connect([this](bool) { endPauses(); })),
      // Try again immediately when the app returns to the foreground. The player may have opened the login page of a
      // public Wi-Fi.
      returns(SignalManager::applicationWillEnterForeground.connect([this] { endPauses(); })),
      outages(GameHttpHelper::onOutageOver.connect([this] { endPauses(); })) {}

void AccountData::refresh() {
    const int64_t player = UserDetailManager::localUserId();
    if (player < 1)
        return;
    LocalCollectableDefinitions::intializeAllCollectables();
    // Create this manager now, so that it's notified when the trophies arrive.
    SitNGoAndChaadarCollectableDataManager::getInstance();
    auto& pictures = dep_collectables::UserCollectableManager::getInstance();
    UserCollectableManagerV2& collectables = UserCollectableManagerV2::getInstance();
    pictures.refreshCollectablesIfNeeded();
    collectables.refreshCollectablesIfNeeded();
    UserSelectionDataManager::getInstance().refreshUserSelectionsIfNeeded(player);
    SagaMapManager::getInstance().checkAndGetUserDataFromServer();
    pictures.refreshUserCollectablesIfNeeded(player);
    collectables.refreshUserCollectablesIfNeeded(player);
}

bool AccountData::hasCome() const {
    const int64_t player = UserDetailManager::localUserId();
    return UserCollectableManagerV2::getInstance().getDSForUserCollectables(player).hasCome() &&
           UserSelectionDataManager::getInstance().getDSForUserSelections(player).hasCome() &&
           dep_collectables::UserCollectableManager::getInstance().getDSForUserCollectables(player).hasCome();
}

void AccountData::refreshMissing() {
    if (UserDetailManager::localUserId() < 1 || !GameHttpHelper::inst().isIdle())
        return;
    for (Need& need : needs) {
        if (need.isThere()) {
            need.pause.end();
        } else if (need.pause.isOver()) {
            need.pause.beginLonger();
            need.fetch();
        }
    }
}

void AccountData::endPauses() {
    for (Need& need : needs)
        need.pause.end();
}
