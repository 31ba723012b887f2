/*
 * Builds one tile of the lobby's scroll view around a given image, keeps its icons and event panel
 * up to date, and opens the tile's destination when it's tapped. create makes the tile and
 * initWithImage finds the parts in the image, after which refreshUI can be called as often as
 * needed. Tiles for a tournament event or a mini-game get an extra panel, which is filled once,
 * when it's added. A tap goes through click, which checks the player's chips and then the XP lock
 * before it opens anything.
 */
#include "Classes/lobby/MainMenuScrollTile.h"

#include "Classes/meta_game/MetaGameSystemConfig.h"
#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/meta_game/MetaGameSystemUIHelper.h"
#include "Classes/ring_feature/SitNGoAndChaadarUIHelper.h"
#include "Classes/ring_feature/SitNGoEventConfig.h"
#include "Classes/ring_feature/SitNGoEventDataManager.h"
#include "Classes/rooms/SitNGoConfig.h"
#include "Classes/ui/Destinations.h"
#include "Classes/ui/popups/GenericTextPopup.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/SagaMapUIUtils.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/FeatureLockManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/LocalizedPicture.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/Decoration.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/InsufficientBalanceError.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using Tile = EMainMenuCenterButtonType;

namespace {

// The button has the same picture whether pressed or not, so this colour is what shows the touch.
constexpr engine::Color pressedTint{127, 127, 127, 255};
constexpr const char* tournamentPanel = "csd_resources/MainMenuScrollViewTile_sitngo_event.csb";
constexpr const char* tournamentWave = "csd_resources/MainMenuScrollViewTile_sitngo_event_wave_anim.csb";
constexpr const char* miniGamePanel = "csd_resources/MainMenuScrollViewTile_mini_game.csb";
constexpr const char* miniGameWave = "csd_resources/MainMenuScrollViewTile_mini_game_wave_anim.csb";
constexpr float miniGamePanelScale = 1.3f;
// Format of a short timer: days and hours, or hours and minutes.
constexpr int shortTimer = 1;

void showNeedForXP(EGameFeature feature) {
    // The text is translated with its placeholder still in it, because the English sentence is the
    // key. The number is filled in afterwards: a requirement of 500 gives "You need atleast 500
    // XP".
    const std::string text =
        translated("You need atleast %s XP to play this mode. Play other modes to gain XP and come back!");
    GenericTextPopup::show(
        translated("Need more XP"),
        Utils::fillPlaceholders(text, {std::to_string(FeatureLockManager::getInstance().getRequiredXP(feature))}));
}

// `endSeconds` is a moment on GameClock's scale, not a duration. The time left is worked out at
// the call.
void showTimeLeft(engine::Node* panel, int64_t endSeconds) {
    SitNGoAndChaadarUIHelper::getInstance().updateEventTimer(ZvUI::find<engine::Text>(panel, "timer_label"),
                                                             GameClock::secondsUntil(endSeconds), shortTimer);
}

void loop(engine::Node* node, const char* sceneFile, const std::string& animation) {
    ZvUI::runRepeatOrNonRepeatAnim(node, sceneFile, false, true, "", animation);
    Decoration::mark(node);
}

} // namespace

engine::RefPtr<MainMenuScrollTile> MainMenuScrollTile::create(const engine::RefPtr<engine::ImageView>& image,
                                                              Type type) {
    const auto tile = engine::make<MainMenuScrollTile>();
    // A tile that fails to initialise is released here, so callers get either a usable tile or
    // null.
    return tile->initWithImage(image, type) ? tile : nullptr;
}

bool MainMenuScrollTile::initWithImage(const engine::RefPtr<engine::ImageView>& image, Type type) {
    // The image is required, and so is a "play_button" inside it. The icons looked up later are
    // optional.
    if (!engine::Widget::init() || !image)
        return false;
    tileType = type;
    setName(Tile::getString(type));
    // The tile takes its size from the image. This has to come before the image is placed, because
    // its position is half of that size: an image of 200 x 300 goes to (100, 150).
    setSize(image->size());
    setAnchor({0.5f, 0.5f});
    image->setPosition(size().width / 2, size().height / 2);
    addChild(image);

    // Must be set before showPicture, which uses the button without a test.
    button = ZvUI::find<engine::Button>(image, "play_button", false);
    if (!button)
        return false;
    showPicture(Tile::getTexture(type));
    button->setPressedColor(pressedTint);
    button->onTouch([this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });

    // Tiles differ in which of these icons their image has. A missing one is null, and the refresh
    // functions test for that.
    lockIcon = ZvUI::findNodeWithName(image, "lock", false);
    notifIcon = ZvUI::findNodeWithName(image, "notif_icon", false);
    newEventIcon = ZvUI::findNodeWithName(image, "new_event_icon", false);
    // Done here and not in refreshUI, because the shift starts from the current position and would
    // add up with each refresh.
    if (notifIcon && isTeenPattiEdition())
        notifIcon->setPositionX(notifIcon->position().x + 3);
    refreshUI();
    // The signal updates just the notification icon. The lock and the event panels change when
    // refreshUI is called.
    ZvSignalConnectionControllerNode::listen(this, SignalManager::onUserSagaMapLocationInfoChanged,
                                             [this] { checkAndShowNotifIcon(); });
    return true;
}

void MainMenuScrollTile::showPicture(const std::string& path) {
    const std::string picture = getLocalizedPicture(path);
    button->setImage(picture);
    button->setPressedImage(picture);
}

void MainMenuScrollTile::takeTheLead() {
    std::string path = Tile::getTexture(tileType);
    // Puts the prefix before the file name: "tiles/poker.png" becomes "tiles/leading_poker.png".
    // Without a slash, rfind returns npos, and adding 1 wraps round to 0, so the prefix goes to
    // the front.
    path.insert(path.rfind('/') + 1, "leading_");
    // If there is no such picture, the tile keeps its normal one.
    if (engine::files::exists(path))
        showPicture(path);
}

void MainMenuScrollTile::refreshUI() {
    if (lockIcon)
        lockIcon->setVisible(FeatureLockManager::getInstance().isLocked(Tile::getGameFeature(tileType)));
    checkAndShowNotifIcon();
    checkAndUpdateSagaMapUI();
    checkAndUpdateSitNGoEventUI();
    checkAndUpdateMiniGameEventUI();
}

void MainMenuScrollTile::checkAndShowNotifIcon() {
    // The icon is hidden on tiles other than the world tour's, whatever state their image came
    // with.
    if (notifIcon)
        notifIcon->setVisible(tileType == Tile::SAGAMAP && SagaMapManager::getInstance().isDashboardTileNotifVisible());
}

void MainMenuScrollTile::checkAndUpdateSagaMapUI() {
    if (tileType == Tile::SAGAMAP && SagaMapManager::getInstance().shouldShowEventTileOnDashboard())
        SagaMapUIUtils::updateUIOnDashboardTile(this);
    if (newEventIcon)
        newEventIcon->setVisible(false);
}

// Returns null if the panel is already there, which tells the callers that nothing is left to
// fill. The name isn't set here, so `panelName` must be a name used in the scene file; otherwise
// each refresh would add another panel.
engine::RefPtr<engine::Node> MainMenuScrollTile::addEventPanel(const char* panelName, const char* sceneFile) {
    if (ZvUI::findOptional(this, panelName))
        return nullptr;
    const auto panel = ZvUI::createNodeFromTessel(sceneFile);
    addChild(panel);
    return panel;
}

void MainMenuScrollTile::checkAndUpdateSitNGoEventUI() {
    const auto config = SitNGoEventDataManager::getInstance().eventConfig;
    const auto tournament = config ? config->getOneSitngoConfig() : nullptr;
    // A tournament can come only from an existing config, so this test also covers the uses of
    // `config` below.
    if (tileType != Tile::SITNGO_EVENT_TILE || !tournament)
        return;
    const auto panel = addEventPanel("sitngo_event_tile_ui", tournamentPanel);
    if (!panel)
        return;
    SitNGoAndChaadarUIHelper& pictures = SitNGoAndChaadarUIHelper::getInstance();
    ZvUI::setuiImageTextureRecursive(panel, "tile_bg", pictures.getPathForEventDashBoardTileBg());
    pictures.updateTrophyImage(tournament->gameId, panel, "trophy_image", tournament->collectableID);
    ZvUI::setuiTextRecursive(panel, "event_name", config->eventName, false, true);
    loop(panel, tournamentPanel, "trophy_animation");

    const std::string& wave = config->nameOfAnimOnTile;
    for (engine::Node* node : ZvUI::findAllNodesWithName(panel, "FileNode_wave_anim")) {
        // An event without an animation name hides the wave nodes, so that they don't stand still
        // on the tile.
        node->setVisible(!wave.empty());
        if (!wave.empty())
            loop(node, tournamentWave, wave);
    }
    showTimeLeft(panel, config->getEndTime());
    // Comes last, when the event's name and the timer are already in the panel.
    ZvUI::translateAndFit(panel);
}

void MainMenuScrollTile::checkAndUpdateMiniGameEventUI() {
    MetaGameSystemManager& games = MetaGameSystemManager::getInstance();
    if (tileType != Tile::MINI_GAME || !games.config)
        return;
    const auto panel = addEventPanel("mini_game_tile_ui", miniGamePanel);
    if (!panel)
        return;
    MetaGameSystemUIHelper& screens = MetaGameSystemUIHelper::getInstance();
    ZvUI::setuiImageTextureRecursive(panel, "tile_bg", games.getTileImagePath());
    screens.updateTrophyImage(panel, "trophy_image", games.config->collectableID);
    ZvUI::setuiTextRecursive(panel, "event_name", games.getActiveMiniGameName());
    engine::Node* trophy = ZvUI::findNodeWithName(panel, "FileNode_trophy_progress_panel");
    ZvUI::findAndSetNodeVisible(trophy, "amount_holder", false);
    screens.updateTrophyProgress(trophy, games.getUserProgressForTrophy(games.config->collectableID), 0,
                                 games.config->trophyPointsForTrophy, 2, false);
    if (engine::Node* amount = ZvUI::findNodeWithName(trophy, "main_amount_panel"))
        amount->setScale(miniGamePanelScale);
    showTimeLeft(panel, games.config->getEndTime());

    // Read when the panel is built. Later refreshes stop at addEventPanel, so a change in the
    // number of keys doesn't start or stop the wave here.
    const bool hasKeys = games.getNumOfUserKeys() > 0;
    if (engine::Node* wave = ZvUI::findNodeWithName(panel, "FileNode_wave_anim")) {
        wave->setVisible(hasKeys);
        if (hasKeys)
            loop(wave, miniGameWave, "wave_anim_1");
    }
    ZvUI::translateAndFit(panel);
}

void MainMenuScrollTile::click(engine::Widget*, engine::ETouchPhase phase) {
    // A touch reports several phases. Acting on the last one alone opens the destination once for
    // a tap.
    if (phase != engine::ETouchPhase::ENDED)
        return;
    const AppConfig& config = AppConfig::Ins();
    // These tiles open even if the player has no chips: mini-games cost keys, and on the world tour a reward may be
    // waiting.
    const bool isFree = tileType == Tile::MINI_GAME ||
                        (tileType == Tile::SAGAMAP && SagaMapManager::getInstance().isDashboardTileNotifVisible());
    // A balance equal to the limit isn't enough: with a limit of 0, a player with 0 chips is
    // stopped and one with 1 chip goes on.
    if (!isFree && UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN) <= config.minCoinBalanceToPlay) {
        showLowMoneyPopup(
            {EInsufficientBalanceErrorType::INSUFFICIENT_BALANCE, ECurrency::COIN, config.minCoinBalanceToPlay});
        return;
    }
    // The lock applies to the free tiles too. It's tested after the balance, so a player who lacks
    // both chips and XP is told about the chips.
    const EGameFeature feature = Tile::getGameFeature(tileType);
    if (FeatureLockManager::getInstance().isLocked(feature)) {
        showNeedForXP(feature);
        return;
    }
    GameUserPreferences::Inst().setBoolForKey(GameUserPreferencesKeys::KEY_IS_SINGLE_PLAYER, false);
    // Reached only when the tile really opens, so a tap stopped by the balance or the lock leaves
    // the pointer in place.
    followPointer();
    Destinations::open(Tile::getDestination(tileType));
}

// Hides the hand that guides new players if this tile is the edition's main game. Called when the player taps the tile.
void MainMenuScrollTile::followPointer() {
    if (tileType != Tile::getMainGame())
        return;
    // Set before the signal is sent, so that whatever redraws the pointer in response already
    // finds the new value.
    SessionVariables::getInstance().pokerOnlineTapped = true;
    SignalManager::refreshFUEPointer();
}
