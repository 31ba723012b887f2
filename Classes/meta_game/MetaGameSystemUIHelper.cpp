#include "Classes/meta_game/MetaGameSystemUIHelper.h"

#include "Classes/meta_game/MetaGameSystemConfig.h"
#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/meta_game/MiniGamePopups.h"
#include "Classes/meta_game/MiniGameSteps.h"
#include "Classes/meta_game/MiniGameTexts.h"
#include "Classes/meta_game/best_five_cards/BestFiveCardsMiniGamePopup.h"
#include "Classes/meta_game/match_cards/MatchCardsMiniGamePopup.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzUIHelper.h"
#include "Classes/ring_feature/SitNGoAndChaadarUIHelper.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/wallet/ECurrency.h"

#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

#define FOLDER "csd_resources/feature_mini_games/common/csd/"
constexpr const char* buyInFile = FOLDER "mini_game_buyin_popup_0.csb";
constexpr const char* firstStepsFile = FOLDER "mini_game_buyin_fue.csb";
constexpr const char* keyWidget = FOLDER "mini_game_single_key_progress.csb";
constexpr const char* trophyToolTip = FOLDER "trophy_icon_progress_tool_tip.csb";
constexpr const char* infoToolTip = FOLDER "info_tool_tip.csb";
#undef FOLDER

// Seconds from the end of a game until its trophy points are added to the bar.
constexpr float secondsBeforePoints = 3;
// Seconds after a game for which the buttons are disabled.
constexpr float secondsWithoutButtons = 5;
// Seconds that it takes to fill the bar.
constexpr float fillSeconds = 2;
constexpr int waitTag = 510;

constexpr float handSeconds = 0.2f;
constexpr engine::Vec2 besideTable{-100, -10};
constexpr float tableHandScale = 1.3f;
constexpr float toastSeconds = 3;
// Distance of the tool tip from the middle of its button.
constexpr engine::Vec2 toolTipOffset{50, 0};

constexpr EGameId games[] = {EGameId::pokerBlitz, EGameId::matchCardsMiniGame, EGameId::bestFiveCardsMiniGame};
constexpr const char* buttonsThatWait[] = {"play_game_button", "buy_key_button", "k_p_table_button", "close_button"};

using Event = MetaGameSystemManager;
using BuyInPopup = zvui::GenericTwoButtonPopupV2;

void enableButtons(engine::Node* popup, bool enabled) {
    for (const char* name : buttonsThatWait)
        if (auto* button = ZvUI::find<engine::Button>(popup, name))
            button->setEnabled(enabled);
}

// Disables the buttons for a fixed time, so that they are enabled again even if no points arrive.
void holdButtons(engine::Node* popup) {
    enableButtons(popup, false);
    popup->stopByTag(waitTag);
    const auto wait =
        engine::sequence(engine::delay(secondsWithoutButtons), engine::call([popup] { enableButtons(popup, true); }));
    wait->setTag(waitTag);
    popup->run(wait);
}

void showPictures(engine::Node* popup) {
    const Event& event = Event::getInstance();
    ZvUI::setuiImageTextureRecursive(popup, "bg2", event.getBuyInBgAImagePath());
    ZvUI::setuiImageTextureRecursive(popup, "bg3", event.getBuyInBgBImagePath());
    ZvUI::setuiImageTextureRecursive(popup, "bg4", event.getMainHolderBlurrImagePath());
    ZvUI::setuiImageTextureRecursive(popup, "bg5", event.getMainHolderImagePath());
    ZvUI::setSpriteTextureRecursive(popup, "podium", event.getPodiumImagePath());
    ZvUI::setSpriteTextureRecursive(popup, "glow_round_trophy_image", event.getTrophyGlowImagePath());
    ZvUI::setuiImageTextureRecursive(popup, "game_name_image", event.getGameNameImagePath());
    ZvUI::setuiImageTextureRecursive(popup, "close_btn_image", event.getCloseBtnImagePath());
    ZvUI::setSpriteTextureRecursive(popup, "key_point_holder", event.getKeyHolderImagePath(), true);
    ZvUI::setuiImageTextureRecursive(popup, "key_image", event.getKeyIconImagePath(), true);
    ZvUI::setuiImageTextureRecursive(popup, "tp_points_icon", event.getTrophyPointIconImagePath());
}

void showTexts(engine::Node* popup, const MetaGameSystemConfig& config) {
    const Event& event = Event::getInstance();
    if (const auto trophy = UserCollectableManagerV2::getInstance().getCollectableById(config.collectableID);
        trophy && !trophy->name.empty())
        ZvUI::setuiTextRecursive(popup, "trophy_name", trophy->name);
    // Each game has its own title and subtitle in the scene file.
    for (const EGameId game : games) {
        const std::string name = EGameId_toString(game);
        ZvUI::findAndSetNodeVisible(popup, "event_name_" + name, game == config.activeGameId);
        ZvUI::findAndSetNodeVisible(popup, "sub_title_" + name, game == config.activeGameId);
    }
    // Hide this text if the event has a picture of the game's name.
    ZvUI::findAndSetNodeVisible(popup, "game_name", !engine::files::exists(event.getGameNameImagePath()));
    ZvUI::setuiTextRecursive(popup, "game_name", event.getActiveMiniGameName());
    const std::string active = EGameId_toString(config.activeGameId);
    ZvUI::setuiTextRecursive(popup, "event_name_" + active, event.getEventTitle());
    ZvUI::setuiTextRecursive(popup, "sub_title_" + active, event.getEventSubTitle());
    ZvUI::setuiTextRecursive(popup, "trophy_points_txt",
                             MiniGameTexts::sentence("Earn %s", {event.getTrophyPointsPluralLabel()}));
    ZvUI::translateAndFit(popup);
}

void showRightButton(engine::Node* popup, int64_t keys) {
    ZvUI::findAndSetNodeVisible(popup, "play_game_button", keys > 0);
    ZvUI::findAndSetNodeVisible(popup, "buy_key_button", keys < 1);
}

// Fills the bar from the points before the game to the new total.
void onTrophyPoints(engine::Node* popup, const TrophyPoints& points) {
    engine::Node* panel = ZvUI::findNodeWithName(popup, "panel_trophy");
    if (!panel || points.perTrophy < 1)
        return;
    // Points beyond the trophy are lost, so don't show them.
    const int64_t added = std::min(points.earned, points.perTrophy - points.before);
    MetaGameSystemUIHelper& screens = MetaGameSystemUIHelper::getInstance();
    screens.updateTrophyProgress(panel, points.before, 0, points.perTrophy, fillSeconds, false);
    panel->run(engine::sequence(engine::delay(secondsBeforePoints), engine::call([=, &screens] {
                                    screens.updateTrophyProgress(panel, points.before, added, points.perTrophy,
                                                                 fillSeconds, true);
                                })));
    holdButtons(popup);
}

// Returns true until the points of the last game have filled the bar.
bool isAddingPoints(engine::Node* popup) {
    engine::Node* panel = ZvUI::findNodeWithName(popup, "panel_trophy");
    const engine::Node* bar = ZvUI::findNodeWithName(panel, "progress_bar");
    return bar && panel->runningActions() + bar->runningActions() > 0;
}

std::string addedText(const MetaGameKeyPurchaseOffer& offer) {
    const std::pair<const char*, int64_t> parts[] = {
        {"%s KEYS", offer.numOfKeys},
        {"%s CHIPS", MiniGameTexts::chips(offer.prizes)},
        {"%s GEMS", GenericPrize::getCurrencyPrizeFromVector(offer.prizes, static_cast<int32_t>(ECurrency::GEMS))},
    };
    std::vector<std::string> texts;
    for (const auto& [phrase, amount] : parts)
        if (amount > 0)
            texts.push_back(MiniGameTexts::sentence(phrase, {shortAmount(amount)}));
    return MiniGameTexts::sentence("%s ADDED!", {Utils::join(texts, ", ")});
}

// Shows what was bought. MetaGameSystemManager has already credited it.
void onPurchase(engine::Node* popup, const MetaGameSystemConfig& config, const std::string& productId) {
    const InAppItemV2* item = InAppItemsManagerV2::getInstance().getItemWithId(productId);
    const auto offer = config.getKeyPurchaseOffer(productId);
    if (!item || item->getType() != EInAppType::META_GAME_KEY_PURCHASE || !offer ||
        !Event::getInstance().canTakeBoughtKeys())
        return;
    BaseSceneManager::getInst()->showToastMessage(addedText(*offer), toastSeconds, 0, EToastStyle::NOTICE, true, {}, {},
                                                  EToastAnimType::FLOAT_UP);
    engine::Node* panel = ZvUI::findNodeWithName(popup, "key_progress_panel");
    ZvUI::runRepeatOrNonRepeatAnim(panel, keyWidget, true, false, "multiple_key_add_anim", "");
    const int64_t keys = Event::getInstance().getNumOfUserKeys();
    ZvUI::setuiTextRecursive(panel, "key_number_after_label", std::to_string(keys));
    ZvUI::setuiTextRecursive(panel, "delta_amount", "+" + shortAmount(offer->numOfKeys));
    showRightButton(popup, offer->numOfKeys);
}

void play(BuyInPopup* popup) {
    if (!MiniGamePopups::isEventOn())
        return;
    popup->slideOut();
    MetaGameSystemUIHelper::getInstance().clickOnPlayGameButton();
}

void showKeyPoints(engine::Node* popup) {
    MetaGameSystemUIHelper& screens = MetaGameSystemUIHelper::getInstance();
    screens.showHandPointerOnNodeWithDelay(ZvUI::findNodeWithName(popup, "play_game_button"), handSeconds);
    screens.removeHandPointerOnNode(ZvUI::findNodeWithName(popup, "k_p_table_button"));
    screens.showKPTablePopup();
}

void showToolTip(const engine::Widget* button) {
    const Event& event = Event::getInstance();
    const std::string game = event.getActiveMiniGameName();
    const std::string points = event.getTrophyPointsPluralLabel();
    std::string text;
    if (button->name() == "trophy_progress_button")
        text = game;
    else if (button->name() == "key_tool_tip_button")
        text = "Play Poker & Collect Keys!";
    else if (button->name() == "trophy_points_tool_tip_button")
        text = MiniGameTexts::sentence("Play %s & Earn %s!", {game, points});
    else
        text = MiniGameTexts::sentence("Collect %s & Win the Trophy!", {points});
    const engine::Vec2 middle{button->size().width / 2, button->size().height / 2};
    MetaGameSystemUIHelper::getInstance().showToolTipTypePopupV2(
        button->name() == "trophy_progress_button" ? trophyToolTip : infoToolTip,
        button->toWorld(middle + toolTipOffset), text);
}

void onButton(BuyInPopup* popup, const engine::Widget* button) {
    const std::string& name = button->name();
    if (name == "play_game_button") {
        play(popup);
    } else if (name == "buy_key_button") {
        MetaGameSystemUIHelper::getInstance().clickOnGetKeysButton();
    } else if (name == "k_p_table_button") {
        showKeyPoints(popup);
    } else if (name == "close_button") {
        BaseSceneManager::getInst()->checkAndPlayBGMusic(true);
    } else {
        showToolTip(button);
    }
}

void addHands(engine::Node* popup) {
    MetaGameSystemUIHelper& screens = MetaGameSystemUIHelper::getInstance();
    const auto middleOf = [](const engine::Node* node) {
        return node ? engine::Vec2{node->size().width / 2, node->size().height / 2} : engine::Vec2{};
    };
    engine::Node* playButton = ZvUI::findNodeWithName(popup, "play_game_button");
    engine::Node* tableButton = ZvUI::findNodeWithName(popup, "k_p_table_button");
    screens.addHandPointerOnNode(playButton, middleOf(playButton), 1);
    // Move the hand away from the middle of the button, because another button is close to it.
    screens.addHandPointerOnNode(tableButton, middleOf(tableButton) + besideTable, tableHandScale);
}

} // namespace

MetaGameSystemUIHelper& MetaGameSystemUIHelper::getInstance() {
    static MetaGameSystemUIHelper instance;
    return instance;
}

MetaGameSystemUIHelper::MetaGameSystemUIHelper() {
    initSignalConnections();
}

void MetaGameSystemUIHelper::initSignalConnections() {
    keyProgressConnection = SignalManager::onSingleKeyProgress.connect(
        [this](int64_t before, int64_t added, int64_t perKey) { onKeyPoints(before, added, perKey); });
}

void MetaGameSystemUIHelper::showMiniGameBuyInPopup(bool trophyPointsEarned) {
    const Event& event = Event::getInstance();
    // Keep using this configuration until the popup closes, even if a new one is downloaded meanwhile.
    const std::shared_ptr<MetaGameSystemConfig> config = event.config;
    if (!config)
        return;
    SignalManager::analytics_logPopupOpen("MINI_GAME_BUY_IN_POPUP", "");
    const auto shown = BuyInPopup::showSceneFile(buyInFile, "", PopupIDs::MINI_GAME_BUY_IN_POPUP);
    if (!shown)
        return;
    BuyInPopup* popup = shown.get();
    popup->closeOnBack = false;
    MiniGamePopups::moveButtonsToCorner(popup);
    // If the next event begins while points are being added, wait for them, since they may win a trophy.
    popup->closeWhenOutdated(
        [popup, config] { return (isAddingPoints(popup) ? config : Event::getInstance().config)->getEndTime(); },
        [this] { returnToEvent(false); });
    showPictures(popup);
    updateTrophyImage(popup, "trophy_image", config->collectableID);
    updateTrophyProgressPanel(ZvUI::findNodeWithName(popup, "panel_trophy"), config->collectableID, trophyPointsEarned);
    updateKeyProgressPanel(ZvUI::findNodeWithName(popup, "key_progress_panel"));
    SitNGoAndChaadarUIHelper::getInstance().updateEventTimer(ZvUI::find<engine::Text>(popup, "timer_label"),
                                                             GameClock::secondsUntil(config->getEndTime()),
                                                             ZvTimerControllerNode::TWO_ELEMENTS);
    showTexts(popup, *config);
    showRightButton(popup, event.getNumOfUserKeys());

    for (const char* name : {"play_game_button", "buy_key_button", "k_p_table_button", "trophy_progress_button",
                             "key_tool_tip_button", "trophy_points_tool_tip_button", "trophy_tool_tip_button"})
        popup->attachButton(name);
    popup->setClaimCallbackType2([popup](engine::Widget* button) { onButton(popup, button); });
    if (trophyPointsEarned)
        holdButtons(popup);
    ZvSignalConnectionControllerNode::listen(popup, SignalManager::onTrophyPointsProgress,
                                             [popup](int64_t before, int64_t earned, int64_t perTrophy) {
                                                 onTrophyPoints(popup, {before, earned, perTrophy});
                                             });
    ZvSignalConnectionControllerNode::listen(
        popup, SignalManager::onPurchaseSuccess,
        [popup, config](const std::string& productId) { onPurchase(popup, *config, productId); });

    const bool isNew = event.isNewInEvent(FutureEventTypes::miniGameBuyInSeen);
    ZvUI::findAndSetNodeVisible(popup, "FileNode_fue_1", isNew);
    if (!isNew)
        return;
    addHands(popup);
    engine::Node* sample = ZvUI::findNodeWithName(popup, "fue_panel");
    updateTrophyProgressPanel(sample, config->collectableID, false);
    updateKeyProgressPanel(sample);
    popup->slidInCallback = [this, popup] { checkAndShowFUEOnBuyInPopup(popup); };
}

void MetaGameSystemUIHelper::checkAndShowFUEOnBuyInPopup(engine::Node* popup) {
    engine::Node* steps = ZvUI::findNodeWithName(popup, "FileNode_fue_1");
    if (!steps)
        return;
    const Event& event = Event::getInstance();
    ZvUI::setuiTextRecursive(steps, "notif_0_text",
                             MiniGameTexts::sentence("Use keys to play %s!", {event.getActiveMiniGameName()}));
    ZvUI::setuiTextRecursive(steps, "notif_3_text",
                             MiniGameTexts::sentence("Win %s to claim Trophy!", {event.getTrophyPointsPluralLabel()}));
    ZvUI::translateAndFit(steps);
    const auto afterLast = [this, popup, steps] {
        steps->setVisible(false);
        showHandPointerOnNodeWithDelay(ZvUI::findNodeWithName(popup, "k_p_table_button"), handSeconds);
    };
    MiniGameSteps::begin(steps, firstStepsFile, afterLast);
}

bool MetaGameSystemUIHelper::clickOnPlayGameButton() {
    Event& event = Event::getInstance();
    if (!event.canPlayActiveGame())
        return false;
    event.markSeenInEvent(FutureEventTypes::miniGameBuyInSeen);
    event.takeKeyForGame();
    switch (event.config->activeGameId) {
    case EGameId::pokerBlitz:
        PokerBlitzUIHelper::getInstance().checkAndShowPokerBlitzPopup();
        return true;
    case EGameId::matchCardsMiniGame:
        MatchCardsMiniGamePopup::startGame();
        return true;
    case EGameId::bestFiveCardsMiniGame:
        BestFiveCardsMiniGamePopup::checkAndStartGame();
        return true;
    default:
        return false;
    }
}

void MetaGameSystemUIHelper::leaveGame(SlideInPopup* game, const TrophyPoints& points) {
    if (game)
        game->slideOut();
    Event::getInstance().spendKey();
    // Show the points only if they belong to the current event. The next one may have begun while the result was open.
    const auto& config = Event::getInstance().config;
    const bool hasPoints = points.earned > 0 && config && config->getEndTime() == points.eventEnd;
    returnToEvent(hasPoints);
    if (hasPoints && points.perTrophy > 0)
        SignalManager::onTrophyPointsProgress(points.before, points.earned, points.perTrophy);
    // The event's popup shows a won trophy after the points. If it can't show the points, show the trophy now.
    const bool hasWonTrophy =
        points.earned > 0 && points.perTrophy > 0 && points.before + points.earned >= points.perTrophy;
    if (hasWonTrophy && !(hasPoints && Event::getInstance().sanityCheck()))
        showTrophyRewardPopup(config->collectableID);
}

void MetaGameSystemUIHelper::returnToEvent(bool trophyPointsEarned) {
    if (Event::getInstance().sanityCheck())
        showMiniGameBuyInPopup(trophyPointsEarned);
    else
        BaseSceneManager::getInst()->checkAndPlayBGMusic(true);
}
