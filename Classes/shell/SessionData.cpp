#include "Classes/shell/SessionData.h"

#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"
#include "Classes/shell/SceneManager.h"
#include "Classes/social/ClientRankingsManagerV2.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/account/ReferralDataManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserFullProfileDataManager.h"
#include "app_core/account/UserSelectionDataManager.h"
#include "app_core/collectables/LocalCollectableDefinitions.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/collectables/dep_collectables/UserCollectableManager.h"
#include "app_core/content/AssetDownloadQueueV2.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/http/ServerReports.h"
#include "app_core/http/ServerRestAPI.h"
#include "app_core/ui_core/SceneEnum.h"
#include "engine/actions/Scheduler.h"

namespace {

constexpr float secondsBetweenChecks = 10;

bool isNeededNow() {
    const int screen = SceneManager::getInst()->getCurrentScene();
    return screen == SceneEnum::MAIN_MENU || (screen == SceneEnum::IN_GAME && !GameClock::isServerTimeKnown());
}

} // namespace

SessionData& SessionData::getInstance() {
    static SessionData instance;
    return instance;
}

SessionData::SessionData()
    : needs{
          // The server's time and settings, the age policy and the store's items, again every half hour. This row comes
          // first, since it sends nothing if other requests are waiting.
          {[] { return !ServerRestAPI::getInstance().isConfigOld(); },
           [] { ServerRestAPI::getInstance().checkAndFetchConfigData(); }},
          // Purchases may be waiting for the list of the store's items. The row above fetches it, too.
          {[] {
               return ServerRestAPI::getInstance().isConfigOld() ||
                      InAppItemsManagerV2::getInstance().getDSForItemList().hasCome();
           },
           [] { ServerRestAPI::getInstance().getSaleDataFromServer(); }},
          // The player's collectables and profile decorations.
          {[this] { return hasAccountCome(); }, [this] { refreshAccount(); }},
          // The player's name, picture and login. New players are registered by the first call that needs their id.
          {[] { return UserDetailManager::localUserId() < 1 || UserDetailManager::inst()->isKnownToServer(); },
           [] { UserDetailManager::inst()->createOrUpdateUserInfoOnRestServer(); }},
          {[] { return !ServerReports::getInstance().isAnyLeft(); }, [] { ServerReports::getInstance().tellAll(); }},
          {[] { return ReferralDataManager::getInstance().hasCome(); },
           [] { ReferralDataManager::getInstance().refresh(); }},
          {[] { return !ClientRankingsManagerV2::getInstance().hasFailed(); },
           [] { ClientRankingsManagerV2::getInstance().refreshFailed(); }},
          {[] { return !UserFullProfileDataManager::getInstance().hasFailed(); },
           [] { UserFullProfileDataManager::getInstance().refreshFailed(); }},
          {[] { return !GenericFeatureConfigManager::getInstance().isAnyConfigOld(); },
           [] { GenericFeatureConfigManager::getInstance().checkAndFetchAllFeatureConfigs(); }},
          // The player's progress on the world tour.
          {[] { return !UserSagaMapLocationManager::getInstance().isRefreshNeeded(); },
           [] { UserSagaMapLocationManager::getInstance().refreshUserSagaMapLocationsFromServerIfNeeded(); }},
      },
      registrations(SignalManager::onUserCreateOnServer.connect([this](int64_t, int64_t, bool) {
          endPauses();
          refreshAccount();
      })),
      connectivity(SignalManager::OnInternetConnectionStateChanged.connect([this](bool) { endPauses(); })),
      // Try again immediately when the app returns to the foreground. The player may have opened the login page of a
      // public Wi-Fi.
      returns(SignalManager::applicationWillEnterForeground.connect([this] { endPauses(); })),
      outages(GameHttpHelper::onOutageOver.connect([this] { endPauses(); })),
      configUpdates(SignalManager::onConfigUpdateFromServer.connect([this] { endPauses(); })) {
    engine::scheduler().add(this, [this](float dt) { update(dt); });
}

void SessionData::refreshAccount() {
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

bool SessionData::hasAccountCome() const {
    const int64_t player = UserDetailManager::localUserId();
    return UserCollectableManagerV2::getInstance().getDSForUserCollectables(player).hasCome() &&
           UserSelectionDataManager::getInstance().getDSForUserSelections(player).hasCome() &&
           dep_collectables::UserCollectableManager::getInstance().getDSForUserCollectables(player).hasCome();
}

void SessionData::update(float dt) {
    untilCheck -= dt;
    // Don't send more calls to a slow server, or the wallet's reports would have to wait for them.
    if (untilCheck > 0 || !isNeededNow() || !GameHttpHelper::inst().isIdle())
        return;
    untilCheck = secondsBetweenChecks;
    for (Need& need : needs) {
        if (need.isThere()) {
            need.pause.end();
        } else if (need.pause.isOver()) {
            need.pause.beginLonger();
            need.fetch();
        }
    }
    // The first row shows soon that an unreachable server is back, so its pause doesn't grow.
    needs.front().pause.end();
    // Each package has a pause of its own.
    AssetDownloadQueueV2::inst().retryUnanswered();
}

void SessionData::endPauses() {
    for (Need& need : needs)
        need.pause.end();
}
