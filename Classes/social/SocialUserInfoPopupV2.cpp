/*
 * Gathers what is known about one player and fills the strips of trophies. init stores the player
 * and asks the server for data before the base class's init, because the overrides read these
 * fields. Each strip goes through checkDataAndRefreshTrophyScrollView, which chooses between a
 * spinner, an error and tiles; for the tiles, getTrophyIDs supplies the ids and fillTrophy draws
 * them one by one. News from the server sends the strips through the same check, so a strip that
 * waits for data fills itself later. The upper half is left to SocialUserInfoTopPanelController.
 */
#include "Classes/social/SocialUserInfoPopupV2.h"

#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"
#include "Classes/ring_feature/SitNGoAndChaadarUIHelper.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/social/FUEHelper.h"
#include "Classes/social/SocialUserInfoTopPanelController.h"
#include "app_core/account/User.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserFullProfileDataManager.h"
#include "app_core/collectables/CollectableIDHelper.h"
#include "app_core/collectables/CollectableV2.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/ServerRestAPI.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/EGameId.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvScrollViewControllerNode.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"

namespace {

constexpr int teenPattiEdition = 9;
constexpr uint8_t dimmerOpacity = 220;
constexpr float stripInset = 50;
// Vertical offsets of the trophies in their strips. Those of events need another one, since their tiles are higher.
constexpr float stripLift = -15;
constexpr float eventStripLift = -70;
constexpr engine::Color neverWon{200, 200, 200, 255};
constexpr const char* fetching = "Fetching Data From Server...";

// The Teen Patti edition has no Sit-and-Go trophies. Hides their two strips, moves up the others and shortens the list.
void leaveOutSitNGo(engine::ScrollView* strips) {
    engine::Node* first = ZvUI::findNodeWithName(strips, "sitngo_panel");
    engine::Node* chaadar = ZvUI::findNodeWithName(strips, "chaadar_panel");
    const engine::Node* last = ZvUI::findNodeWithName(strips, "mini_game_event_panel");
    if (!first || !chaadar || !last)
        return;
    // The height to remove is the distance between two strips. Example: the strips are at y 900,
    // 600 and 300 in a list 1000 high, so `unused` is 300 and the height becomes 700. The second
    // strip goes to 900 - 300 = 600, which is 100 below the new top, just as the first was below
    // the old one. The last stays at 300 and is now 400 below the top, where the second was.
    const float unused = chaadar->position().y - last->position().y;
    strips->setInnerSize({strips->innerSize().width, strips->innerSize().height - unused});
    chaadar->setPosition(first->position() - engine::Vec2{0, unused});
    first->setVisible(false);
    ZvUI::findAndSetNodeVisible(strips, "sitngo_event_panel", false);
}

} // namespace

engine::RefPtr<SocialUserInfoPopupV2> SocialUserInfoPopupV2::show(EUserProfilePopupType type, int64_t userId,
                                                                  const std::shared_ptr<User>& user,
                                                                  const std::shared_ptr<ClientInfo>& client) {
    const auto popup = engine::make<SocialUserInfoPopupV2>();
    if (!popup->init(type, userId, user, client))
        return nullptr;
    return PopupManager::open(popup, PopupIDs::SOCIAL_USER_INFO_POPUP);
}

bool SocialUserInfoPopupV2::init(EUserProfilePopupType popupType, int64_t playerId,
                                 const std::shared_ptr<User>& playerAsUser,
                                 const std::shared_ptr<ClientInfo>& playerAsClient) {
    type = popupType;
    userId = playerId;
    user = playerAsUser;
    client = playerAsClient;
    // The local player's own collectables are requested too, because getTrophiesOwned adds them to
    // those in the profile. For an opponent the server doesn't know, nothing is requested here.
    if (SocialUserInfoTopPanelController::needToShowSocialStats(userId, type)) {
        UserFullProfileDataManager::getInstance().checkAndRefreshData(userId);
        if (userId == UserDetailManager::localUserId())
            UserCollectableManagerV2::getInstance().refreshUserCollectablesIfNeeded(userId);
    }
    if (!SlideInPopup::init())
        return false;
    setBGLayerOpacity(dimmerOpacity);
    return true;
}

SlideInPopup::AnimationCSBSpecs SocialUserInfoPopupV2::getSlideInOutAnimPaths() {
    return {getCSBFilePath(), "center_pop_in", "center_pop_out"};
}

// A positive id wins. Otherwise the id comes from the local account for SELF, then from `user`,
// then from `client`: with `userId` 0, type FRIEND and a user with id 42, the result is 42. If
// nothing is known, the caller gets the 0 or negative id back.
int64_t SocialUserInfoPopupV2::getUserId() const {
    if (userId > 0)
        return userId;
    if (type == EUserProfilePopupType::SELF)
        return UserDetailManager::localUserId();
    if (user)
        return user->getUserId();
    return client ? client->userId : userId;
}

void SocialUserInfoPopupV2::extractElementsFromCSB() {
    if (engine::Node* panel = ZvUI::findNodeWithName(bgNode, "top_panel"))
        panel->addChild(SocialUserInfoTopPanelController::create(type, userId, user, client));

    auto* strips = ZvUI::find<engine::ScrollView>(bgNode, "scroll_view_all");
    if (strips)
        strips->setScrollBar(false);
    populateTrophyScrollView("chaadar_panel", TrophyType::CHAADAR);
    populateTrophyScrollView("mini_game_event_panel", TrophyType::MINI_GAME_EVENT);
    if (AppConfig::Ins().app_id != teenPattiEdition) {
        populateTrophyScrollView("sitngo_panel", TrophyType::SITNGO);
        populateTrophyScrollView("sitngo_event_panel", TrophyType::SITNGO_EVENT);
    } else if (strips) {
        leaveOutSitNGo(strips);
    }

    const bool forTesters = AppConfig::Ins().qaInterfaceEnabled();
    if (engine::Button* remove =
            ZvUI::findAndAttachTesselButton(bgNode, "admin_remove_from_leaderboard", [this](engine::Widget*) {
                ServerRestAPI::getInstance().admin_clearUserFromRankings(userId);
            }))
        remove->setVisible(forTesters);
}

// The first two kinds return the same list for everyone, won or not, so the strip also shows what
// is still to be won. Events return only trophies that the player has, so their strips can be
// empty.
std::vector<int32_t> SocialUserInfoPopupV2::getTrophyIDs(TrophyType trophies) const {
    const CollectableIDHelper& ids = CollectableIDHelper::getInstance();
    switch (trophies) {
    case TrophyType::SITNGO:
        return ids.sitNGoTrophyIds;
    case TrophyType::CHAADAR:
        return ids.chaadarTrophyIds;
    case TrophyType::SITNGO_EVENT:
        return getTrophiesOwned(ECollectableTypeV2::SITNGO_EVENT_RING);
    case TrophyType::MINI_GAME_EVENT:
        return getTrophiesOwned(ECollectableTypeV2::MINI_GAME_EVENT_TROPHIES);
    }
    // Reached only by a value outside the enum, such as 3, which lies in the gap between its
    // values.
    return {};
}

// For the local player, merges two sources without duplicates. If the profile has 5 and 7, and the
// player owns two of 7, one of 9 and none of 11, the result is 5, 7, 9.
std::vector<int32_t> SocialUserInfoPopupV2::getTrophiesOwned(ECollectableTypeV2 trophies) const {
    std::vector<int32_t> ids = UserFullProfileDataManager::getInstance().getUserCollectableIDs(userId, trophies);
    if (userId != UserDetailManager::localUserId())
        return ids;
    // The player's profile doesn't contain the latest trophies yet.
    for (const auto& owned : UserCollectableManagerV2::getInstance().getUserCollectablesOfType(userId, trophies))
        if (owned->count > 0 && std::ranges::find(ids, owned->collectableId) == ids.end())
            ids.push_back(owned->collectableId);
    return ids;
}

void SocialUserInfoPopupV2::populateTrophyScrollView(const char* stripName, TrophyType trophies) {
    engine::Node* strip = ZvUI::findNodeWithName(bgNode, stripName);
    const bool ofEvents = trophies == TrophyType::SITNGO_EVENT || trophies == TrophyType::MINI_GAME_EVENT;
    auto* list = ZvBaseControllerNode::findOrAdd<ZvScrollViewControllerNode>(strip, [&](auto* fresh) {
        // The callbacks still need the ids after this function has returned, so they share them
        // through a pointer. The ids are read once before the tiles are built, so that the count,
        // the tiles and the check for emptiness agree even if the trophies change meanwhile.
        const auto ids = std::make_shared<std::vector<int32_t>>();
        fresh->beforeRepopulateCallback = [this, trophies, ids] { *ids = getTrophyIDs(trophies); };
        const auto count = [ids] { return static_cast<int>(ids->size()); };
        fresh->numberOfTilesCallback = fresh->numberOfColumnsCallback = count;
        fresh->numberOfRowsCallback = [] { return 1; };
        fresh->startXPaddingCallback = [] { return stripInset; };
        fresh->startYPaddingCallback = [ofEvents] { return ofEvents ? eventStripLift : stripLift; };
        fresh->populateTileCallback = [this, ids](engine::Node* tile, int index) {
            fillTrophy(tile, ids->at(static_cast<size_t>(index)));
        };
        if (ofEvents)
            fresh->afterRepopulateCallback = [this, fresh, ids] { finishEventStrip(fresh, ids->empty()); };
    });
    if (!list)
        return;
    checkDataAndRefreshTrophyScrollView(list);
    // The ids and the numbers won come from different managers, so several kinds of news can
    // change a strip.
    ZvSignalConnectionControllerNode::listen(strip, SignalManager::onRestServerDataChange,
                                             [this, list](const RestAPIDataState& state) {
                                                 if (state.dataType == RestAPIDataState::COLLECTABLES ||
                                                     state.dataType == RestAPIDataState::USER_COLLECTABLES ||
                                                     state.dataType == RestAPIDataState::USER_FULL_PROFILE)
                                                     checkDataAndRefreshTrophyScrollView(list);
                                             });
}

void SocialUserInfoPopupV2::checkDataAndRefreshTrophyScrollView(ZvScrollViewControllerNode* list) const {
    UserFullProfileDataManager& profiles = UserFullProfileDataManager::getInstance();
    const auto state = profiles.getDataState(userId);
    const bool needsNoServer = userId == UserDetailManager::localUserId() ||
                               !SocialUserInfoTopPanelController::needToShowSocialStats(userId, type);
    // The local player and players unknown to the server don't have to wait. For the others, a
    // finished request isn't enough: the profile must be there too, since getTrophiesOwned reads
    // the ids of event trophies from it.
    if (needsNoServer || (state && state->isDataReady() && profiles.getUserFullProfile(userId))) {
        list->hideSpinner();
        list->repopulateTiles();
    } else if (!state) {
        list->showSpinner(fetching);
        // Asks only if there is no state at all. After a failure there is one, so the news of it,
        // which leads back here, shows the error and doesn't start another request.
        profiles.checkAndRefreshData(userId);
    } else if (state->isFetching) {
        list->showSpinner(fetching);
    } else if (state->didErrorOccur()) {
        list->showError("Couldn't Connect To Server...");
    }
}

void SocialUserInfoPopupV2::fillTrophy(engine::Node* tile, int trophyId) const {
    SitNGoAndChaadarUIHelper& rings = SitNGoAndChaadarUIHelper::getInstance();
    rings.updateTrophyImage(EGameId::INVALID, tile, "trophy_image", trophyId);
    rings.updateTrophyImage(EGameId::INVALID, tile, "trophy_image_shadow", trophyId);
    rings.updateTrophyNameText(EGameId::INVALID, tile, "trophy_name_text", trophyId);
    rings.updateNumberOfTrophiesInPanel(EGameId::INVALID, trophyId, tile, userId);

    // Stays 0 for a player unknown to the server, so the trophy is gray and has no number.
    // Trophies of mini game events are counted by another manager than the rest; an id without a
    // known collectable is looked up with the rest.
    int64_t won = 0;
    if (SocialUserInfoTopPanelController::needToShowSocialStats(userId, type)) {
        const auto trophy = UserCollectableManagerV2::getInstance().getCollectableById(trophyId);
        won = trophy && trophy->type == ECollectableTypeV2::MINI_GAME_EVENT_TROPHIES
                  ? MetaGameSystemManager::getInstance().getNumOfTrophiesWon(userId, trophyId)
                  : SitNGoAndChaadarCollectableDataManager::getInstance().getNumOfTrophiesWon(userId, trophyId);
    }
    ZvUI::setuiImageGrayScaleMode(tile, "trophy_image", won <= 0);
    ZvUI::findAndSetNodeVisible(tile, "panel_num_trophies", won > 0);
    tile->setColor(won > 0 ? engine::Color::white : neverWon);
}

// If a strip is empty, shows the reason.
void SocialUserInfoPopupV2::finishEventStrip(ZvScrollViewControllerNode* list, bool isEmpty) {
    list->setScrollBarEnabled(false);
    // Touch is turned on only if there is something to scroll, for instance with tiles 900 wide in
    // a view of 600.
    if (engine::ScrollView* view = list->getScrollView(); view && view->innerSize().width > view->size().width)
        view->setTouchEnabled(true);
    if (!isEmpty)
        return;
    // An empty strip means "no trophies" only once both the server's time and the collectables
    // have arrived. Until then, the message names the connection as the reason.
    const bool isConnected =
        GameClock::isServerTimeKnown() && UserCollectableManagerV2::getInstance().getCollectableDataState().hasCome();
    list->showError(isConnected ? "NO TROPHIES TO SHOW!" : "NOT CONNECTED TO SERVER!");
}

void SocialUserInfoPopupV2::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // The check of `sender` keeps a null sender from matching a missing close button. The base
    // class comes last, as its handling may close the popup.
    if (type == EUserProfilePopupType::SELF && sender && sender == closeButton)
        FUEHelper::getInstance().onMySocialInfoPopupClosed();
    SlideInPopup::click(sender, phase);
}
