#include "Classes/lobby/AccountData.h"

#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserSelectionDataManager.h"
#include "app_core/collectables/LocalCollectableDefinitions.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/collectables/dep_collectables/UserCollectableManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/http/ServerRestAPI.h"

AccountData& AccountData::getInstance() {
    static AccountData instance;
    return instance;
}

AccountData::AccountData()
    : registrations(SignalManager::onUserCreateOnServer.connect([this](int64_t, int64_t, bool) {
          pause.end();
          refresh();
      })),
      connectivity(SignalManager::OnInternetConnectionStateChanged.connect([this](bool) { pause.end(); })),
      // Try again immediately when the app returns to the foreground. The player may have opened the login page of a
      // public Wi-Fi.
      returns(SignalManager::applicationWillEnterForeground.connect([this] { pause.end(); })),
      outages(GameHttpHelper::onOutageOver.connect([this] { pause.end(); })) {}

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

void AccountData::refreshMissing() {
    const int64_t player = UserDetailManager::localUserId();
    if (player < 1 || !pause.isOver() || !GameHttpHelper::inst().isIdle())
        return;
    const bool hasAccount =
        UserCollectableManagerV2::getInstance().getDSForUserCollectables(player).hasCome() &&
        UserSelectionDataManager::getInstance().getDSForUserSelections(player).hasCome() &&
        dep_collectables::UserCollectableManager::getInstance().getDSForUserCollectables(player).hasCome();
    // Purchases may be waiting for the list of the store's items.
    const bool hasSales = InAppItemsManagerV2::getInstance().getDSForItemList().hasCome();
    if (hasAccount && hasSales)
        return pause.end();
    pause.beginLonger();
    if (!hasSales)
        ServerRestAPI::getInstance().getSaleDataFromServer();
    if (!hasAccount)
        refresh();
}
