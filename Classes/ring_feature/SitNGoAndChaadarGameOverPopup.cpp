/*
 * Shows the result of a finished tournament, then leads the player into another game or back to
 * the main menu. show() records the result in the session and init() copies the data manager's
 * last rewards, so the rewards must be granted before the popup opens. The scene file and its
 * animation are chosen from that copy, the chips won and the rank. updateUI() fills in the texts
 * at first and again when the coin or gem balance changes. Frame events of the scene's animation
 * later move the crown bar, reveal the replay button and open the trophy popup.
 */
#include "Classes/ring_feature/SitNGoAndChaadarGameOverPopup.h"

#include "Classes/buy_in/WayToTable.h"
#include "Classes/ring_feature/SitNGoAndChaadarSelectionPopupHelper.h"
#include "Classes/ring_feature/SitNGoAndChaadarUIHelper.h"
#include "Classes/ring_feature/SitNGoEventConfig.h"
#include "Classes/ring_feature/SitNGoEventDataManager.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/store/AdaptivePurchasePopupHelper.h"
#include "Classes/store/ShopMainPopup.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameSpecificAppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/ui_core/ZvMilestoneProgressBarController.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Core.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/ToastUtils.h"

namespace {

constexpr const char* winnerFile = "csd_resources/SitngoChaadarGameOverWinPopup.csb";
constexpr const char* loserFile = "csd_resources/SitngoChaadarGameOverLosePopup.csb";
constexpr const char* eventFile = "csd_resources/SitngoChaadarEventGameOverWinPopup2.csb";
constexpr const char* winnerSound = "sounds/positive5.mp3";

// A tournament whose config has one of these event types gets the event scene, the event texts and
// the check of the event's end time.
constexpr int32_t eventTypes[] = {1, 3, 5};
constexpr uint8_t opaque = 255;
constexpr int pointDigits = 4;
constexpr float barSeconds = 1;
// So short that the bar takes its place without visible movement. Used when the bar is only set
// up, not animated.
constexpr float atOnce = 0.00001f;

// The gem price of another Chaadar game comes from the app config, not from the tournament that
// has just ended.
int64_t gemsOfChaadar() {
    return GameSpecificAppConfig::Ins().chaadarReplayGems;
}

int64_t balance(ECurrency currency) {
    return UserCurrencyManager::getInstance().getUserBalance(currency);
}

// Offers exactly the missing amount, or opens the shop if there is no such offer.
void offer(ECurrency currency, int64_t missing, ShopMainPopup::EShopMainPopupTab tab) {
    // `missing` must be positive. playAgain() ensures this by calling only after it has found the
    // balance too low.
    const auto need =
        std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY, static_cast<int32_t>(currency), missing);
    if (!AdaptivePurchasePopupHelper::getInstance().showAdaptivePurchasePopup(
            need, AdaptivePurchasePopupHelper::EAdaptivePurchasePopupSource::TOURNAMENT_OVER))
        ShopMainPopup::showTab(tab);
}

// Hides messages about the last hand, which would cover the result.
void hideToasts() {
    // Hides the single toasts rather than their layer, so that toasts added later can still
    // appear.
    if (const engine::Node* toasts = BaseSceneManager::getInst()->getToastLayer())
        for (const auto& toast : toasts->children())
            toast->setVisible(false);
}

// Plays through a first place as a real result would: the rewards are granted first, because the
// popup reads them from the data manager when it is created. Does nothing without a tournament.
void testWith(const std::shared_ptr<SitNGoConfig>& tournament) {
    const auto store = SitNGoConfigManager::getInstance();
    if (!store || !tournament)
        return;
    store->currentConfig = tournament;
    // Without a prize list the prize is 0, and the popup then shows the losing side in spite of
    // the first place.
    const int64_t prize = tournament->prizeAmounts.empty() ? 0 : tournament->prizeAmounts.front();
    SitNGoAndChaadarCollectableDataManager::getInstance().grantGameOverRewards(tournament->gameId,
                                                                               tournament->buyInAmount, 1, prize);
    SitNGoAndChaadarGameOverPopup::show(tournament->gameId, tournament->buyInAmount, 1, prize,
                                        tournament->gemsBuyInAmount);
}

void testWithAnyOf(EGameId game) {
    const auto store = SitNGoConfigManager::getInstance();
    const auto tournaments = store ? store->getAllConfigs(game, 0) : SitNGoConfigManager::ConfigList{};
    // The check for an empty list also prevents a division by zero in the modulo. With 3
    // tournaments, a random 7 picks index 7 % 3 = 1.
    if (!tournaments.empty())
        testWith(tournaments[static_cast<size_t>(engine::random31()) % tournaments.size()]);
}

} // namespace

// The session is updated before the popup is created, so the rank is recorded even if this returns
// null.
engine::RefPtr<SitNGoAndChaadarGameOverPopup> SitNGoAndChaadarGameOverPopup::show(EGameId game, int64_t buyIn, int rank,
                                                                                  int64_t chipsWon, int64_t gemsWon) {
    SessionVariables& session = SessionVariables::getInstance();
    session.tournamentOverShown = true;
    session.lastTournamentRank = rank;
    const auto popup = create(game, buyIn, rank, chipsWon, gemsWon);
    PopupManager* manager = PopupManager::getInstance();
    if (!popup || !manager)
        return nullptr;
    hideToasts();
    manager->addPopup(popup);
    return popup;
}

// Construction has two steps, since init() can fail. A popup that fails is released here and the
// caller gets null.
engine::RefPtr<SitNGoAndChaadarGameOverPopup>
SitNGoAndChaadarGameOverPopup::create(EGameId game, int64_t buyIn, int rank, int64_t chipsWon, int64_t gemsWon) {
    const auto popup = engine::make<SitNGoAndChaadarGameOverPopup>();
    return popup->init(game, buyIn, rank, chipsWon, gemsWon) ? popup : nullptr;
}

// Without a running event, testWith() receives null and nothing opens.
void SitNGoAndChaadarGameOverPopup::testSitngoEvent() {
    const auto event = SitNGoEventDataManager::getInstance().eventConfig;
    testWith(event ? event->getOneSitngoConfig() : nullptr);
}

void SitNGoAndChaadarGameOverPopup::testSitngo() {
    testWithAnyOf(EGameId::SITNGO);
}

void SitNGoAndChaadarGameOverPopup::testChaadar() {
    testWithAnyOf(EGameId::CHAADAR);
}

// Stores the result before calling the base class, because the choice of scene file and animation
// depends on `isWinner`, `isEventGame`, `game` and `rank`. Fails if the last rewards name no
// tournament, so the other methods can use rewards.tournament without a check.
bool SitNGoAndChaadarGameOverPopup::init(EGameId tournamentGame, int64_t entry, int finalRank, int64_t chips,
                                         int64_t gems) {
    game = tournamentGame;
    buyIn = entry;
    rank = finalRank;
    chipsWon = chips;
    gemsWon = gems;
    // Winning means being paid, not being first: a second place with a prize counts as a win too.
    isWinner = chipsWon > 0;
    // This is a copy, so the popup keeps showing its own tournament even if the manager's last
    // rewards change while it is open.
    rewards = SitNGoAndChaadarCollectableDataManager::getInstance().getLastGameOverRewards();
    if (!rewards.tournament)
        return false;
    isEventGame = std::ranges::find(eventTypes, rewards.tournament->eventType) != std::end(eventTypes);
    if (isWinner)
        GameSoundManager::getInstance().playEffect(winnerSound);
    if (!SlideInPopup::init())
        return false;

    // The back key closes the popup only in builds with the QA interface. Other players leave
    // through the buttons.
    closeOnBack = AppConfig::Ins().qaInterfaceEnabled();
    setBGLayerOpacity(opaque);
    // The player may buy chips or gems while the popup is open, so the low money warning has to
    // follow the balance. The callback holds a plain `this`, which is why dropCallbacks()
    // disconnects it.
    balanceConnection = SignalManager::currencyBalanceChangedSignal.connect(
        [this](ECurrency currency, int64_t, int64_t, int, int, ECurrencySource, int64_t) {
            if (currency == ECurrency::COIN || currency == ECurrency::GEMS)
                updateUI();
        });
    return true;
}

// An event uses one scene for both outcomes, and updateEventUI() picks the winning or losing part
// in it. Other tournaments have a scene for each outcome.
std::string SitNGoAndChaadarGameOverPopup::getCSBFilePath() {
    return isEventGame ? eventFile : isWinner ? winnerFile : loserFile;
}

// The opening animation depends on the event first and then on the rank. A second place in a
// SITNGO game outside events plays "center_pop_in_1", while a first or third place plays
// "center_pop_in_0".
SlideInPopup::AnimationCSBSpecs SitNGoAndChaadarGameOverPopup::getSlideInOutAnimPaths() {
    const bool isSecond = game == EGameId::SITNGO && rank == 2;
    AnimationCSBSpecs specs{getCSBFilePath(),
                            isEventGame ? "center_pop_in"
                            : isSecond  ? "center_pop_in_1"
                                        : "center_pop_in_0",
                            "center_pop_out"};
    specs.repeatAnim = "animation0";
    return specs;
}

// Both positions are the same point, so the popup doesn't slide: its movement comes from the
// animations in the scene. Only x is centred, and y stays as the scene set it.
void SitNGoAndChaadarGameOverPopup::setInAndOutPositions() {
    const engine::Vec2 middle{AppConfig::Ins().screenSize.width / 2, bgNode->position().y};
    setInOutPosition(middle, middle);
}

void SitNGoAndChaadarGameOverPopup::extractElementsFromCSB() {
    SitNGoAndChaadarUIHelper::getInstance().updateTrophyImage(game, rootNode, "trophy_image",
                                                              rewards.tournament->collectableID);
    playAgainButton = attachButton("play_again");
    // A loser can play again immediately. For a winner the button stays hidden until the crown bar
    // starts to move, see onEventFrameInAnimation().
    if (playAgainButton)
        playAgainButton->setVisible(!isWinner);

    // Exactly one of the two nodes is visible. Despite its name, the second one serves every
    // result that leaves the crowns unanimated, not just rank 2.
    const bool animates = shouldAnimateCrownChange();
    ZvUI::findAndSetNodeVisible(rootNode, "node_crown_add_anim_rank_1", animates);
    ZvUI::findAndSetNodeVisible(rootNode, "node_crown_add_anim_rank_2", !animates);
    const auto hide = [this](const char* name) {
        if (engine::Node* node = ZvUI::findOptional(rootNode, name))
            node->setVisible(false);
    };
    if (game == EGameId::SITNGO)
        for (const char* name : {"gems_image_node", "gems_amount_node"})
            hide(name);
    // The icon and its amount are separate nodes, so both must be hidden together.
    if (game == EGameId::CHAADAR || rewards.battlePassPoints <= 0)
        for (const char* name : {"bpp_image_node", "bpp_amount_node"})
            hide(name);
    if (rewards.famePoints <= 0)
        for (const char* name : {"fame_image_node", "fame_amount_node"})
            hide(name);
    updateUI();
}

// A first place always adds a crown. In a streak event a worse place can take crowns away, for
// example from 3 to 0, and this change is animated too.
bool SitNGoAndChaadarGameOverPopup::shouldAnimateCrownChange() const {
    return rank == 1 ||
           (rewards.tournament->eventType == SitNGoConfig::streakEvent && rewards.crownsBefore != rewards.crownsAfter);
}

// Can run many times while the popup is open, so it only sets values and adds nothing twice. The
// bar's controller is created once and then reused.
void SitNGoAndChaadarGameOverPopup::updateUI() {
    // The scenes differ in the labels they contain, so a missing label is skipped.
    const auto write = [this](const char* name, const std::string& text) {
        if (ZvUI::findOptional(rootNode, name))
            ZvUI::setuiTextRecursive(rootNode, name, text);
    };
    write("rank_label", LocalizationManager::getInstance().getOrdinal(rank));
    write("gem_label", std::to_string(gemsWon));
    write("chip_label", Utils::int64ToCommaFormattedV2(chipsWon, AppConfig::Ins().numericSystem));
    write("bpp_label", shortAmount(rewards.battlePassPoints, pointDigits));
    write("fame_points_label", shortAmount(rewards.famePoints, pointDigits));
    if (game == EGameId::CHAADAR)
        write("next_try", "Only the first place is paid. Try again!");
    if (isEventGame)
        updateEventUI();
    updateCollectableUI();
    updateLowMoneyWarningText();
    ZvUI::translateAndFit(rootNode);
}

// Shows the parts of the shared event scene that fit this result, then the data of the current
// event. If the event's config is gone, the result is still shown, but without timer and titles.
void SitNGoAndChaadarGameOverPopup::updateEventUI() {
    const bool hasPassPoints = rewards.battlePassPoints > 0;
    const bool isStreak = rewards.tournament->eventType == SitNGoConfig::streakEvent;
    const std::pair<const char*, bool> parts[] = {
        {"winner_node", isWinner},
        {"looser_node", !isWinner},
        {"win_panel_with_bpp", hasPassPoints},
        {"win_panel_without_bpp", !hasPassPoints},
        {"you_won_text_for_streak", isStreak},
        {"streak_reset_info_text", isStreak},
    };
    for (const auto& [name, shows] : parts)
        ZvUI::findAndSetNodeVisible(rootNode, name, shows);

    // Say what happened to the player's streak.
    const auto write = [this](const char* name, const std::string& text) {
        ZvUI::setuiTextRecursive(rootNode, name, text);
    };
    // The winning and losing halves of the scene each have their own outcome label. A paid second
    // place writes to "you_won_text", an unpaid one to "you_won_text_lose".
    const char* outcome = isWinner ? "you_won_text" : "you_won_text_lose";
    if (isStreak && rank == 2)
        write(outcome, "You Retained Your Progress!");
    // The loss is announced only if there was something to lose. Going from 2 crowns to 0 shows
    // this text, while 0 to 0 keeps the scene's own text.
    if (isStreak && rank >= 3 && rewards.crownsAfter < rewards.crownsBefore)
        write(outcome, "You Lost Your Progress!");

    const auto event = SitNGoEventDataManager::getInstance().eventConfig;
    if (!event)
        return;
    SitNGoAndChaadarUIHelper& widgets = SitNGoAndChaadarUIHelper::getInstance();
    const int64_t secondsLeft = GameClock::secondsUntil(event->getEndTime());
    // Once the end has passed the button is disabled here, and playAgain() checks the time again
    // at the tap.
    if (playAgainButton && secondsLeft < 0)
        playAgainButton->setEnabled(false);
    widgets.updateEventTimer(ZvUI::find<engine::Text>(rootNode, "timer_label"), secondsLeft, 1);
    write("event_name", event->eventName);
    write("event_title", event->eventTitle);
    if (!event->eventLeftSubTitle.empty())
        write("event_type_label", event->eventLeftSubTitle);
    ZvUI::setuiImageTextureRecursive(rootNode, "event_bg_view", widgets.getPathForEventBuyInBg(), true);
}

void SitNGoAndChaadarGameOverPopup::updateCollectableUI() {
    // A first place counts up from the old number instead of using `crownsAfter`. With 4 crowns
    // before and 5 required, the labels read 4, 5 and "/5", whatever `crownsAfter` holds.
    const int64_t after = rank == 1 ? rewards.crownsBefore + 1 : rewards.crownsAfter;
    const auto writeAll = [this](const char* name, const std::string& text) {
        ZvUI::setuiTextRecursive(rootNode, name, text, false, true);
    };
    writeAll("points_label_old", std::to_string(rewards.crownsBefore));
    writeAll("points_label_new", std::to_string(after));
    writeAll("required_points_label", "/" + std::to_string(rewards.winsRequired));
    writeAll("wins_text", after == 1 ? "WIN" : "WINS");
    const auto arrange = [this](const char* holder, const std::vector<float>& gaps) {
        ZvUI::arrangeItemsHorizontallyWithPadding(ZvUI::findNodeWithName(rootNode, holder), gaps);
    };
    // Must follow the writing of the texts, because the widths of the labels depend on their
    // digits.
    arrange("points_holder_for_arrange", {0, 0, 5});
    arrange("points_holder_for_arrange2", {0, 0, 5});
    updateProgressBar(false);
}

// Sets the bar to the old crowns, or moves it from there to the new number if `animated` is true.
// Without a required number of wins there is no scale, so nothing is done.
void SitNGoAndChaadarGameOverPopup::updateProgressBar(bool animated) {
    auto* bar = ZvUI::find<engine::LoadingBar>(rootNode, "progress_bar");
    if (!bar || rewards.winsRequired < 1)
        return;
    auto* progress = dynamic_cast<ZvMilestoneProgressBarController*>(
        bar->child(ZvMilestoneProgressBarController::CONTROLLER_NODE_NAME));
    // The first call builds the controller, and later calls find it by name under the bar. Each
    // crown is a milestone at an equal distance: with 5 required, the percentages are 20, 40, 60,
    // 80 and 100.
    if (!progress) {
        const auto created = ZvMilestoneProgressBarController::create();
        created->milestoneValues.clear();
        created->milestonePercentages.clear();
        for (int64_t crowns = 1; crowns <= rewards.winsRequired; ++crowns) {
            created->milestoneValues.push_back(crowns);
            created->milestonePercentages.push_back(static_cast<float>(crowns * 100) /
                                                    static_cast<float>(rewards.winsRequired));
        }
        bar->addChild(created);
        progress = created.get();
    }
    const bool losesStreak = rank >= 3 && rewards.tournament->eventType == SitNGoConfig::streakEvent;
    // Starting with 2 crowns, a first place moves the bar to 3, and a third place in a streak
    // event empties it. In other cases the target equals the start and the bar stays still.
    progress->targetValue = !animated     ? rewards.crownsBefore
                            : rank == 1   ? rewards.crownsBefore + 1
                            : losesStreak ? 0
                                          : rewards.crownsBefore;
    progress->animationDuration = animated ? barSeconds : atOnce;
    progress->startProgressAnimation(rewards.crownsBefore);
}

// A balance equal to the buy-in is enough.
bool SitNGoAndChaadarGameOverPopup::coinPurchaseRequired() const {
    return balance(ECurrency::COIN) < buyIn;
}

bool SitNGoAndChaadarGameOverPopup::gemsPurchaseRequired() const {
    return game == EGameId::CHAADAR && balance(ECurrency::GEMS) < gemsOfChaadar();
}

// If both currencies are short, the text names the gems. It is also written while the warning is
// hidden, which does no harm.
void SitNGoAndChaadarGameOverPopup::updateLowMoneyWarningText() {
    ZvUI::findAndSetNodeVisible(rootNode, "low_money_warning", coinPurchaseRequired() || gemsPurchaseRequired());
    ZvUI::setuiTextRecursive(rootNode, "low_money_warning",
                             gemsPurchaseRequired() ? "Not enough gems!" : "Not enough chips!");
}

// The names are markers in the scene's animation, so the bar and the trophy popup start in step
// with the picture. Unknown markers are ignored.
void SitNGoAndChaadarGameOverPopup::onEventFrameInAnimation(const std::string& event) {
    if (event == "update_progress_bar") {
        updateProgressBar(true);
        // If the player has won a trophy, its popup opens next, so this button isn't needed.
        if (playAgainButton && !rewards.hasWonTrophy)
            playAgainButton->setVisible(true);
    }
    if (event == "show_trophy_reward_popup" && rewards.hasWonTrophy)
        SitNGoAndChaadarUIHelper::getInstance().showTrophyRewardPopup(game, rewards.tournament->collectableID,
                                                                      isEventGame);
}

// Reacts when the finger is lifted, and no longer once the popup is marked to close.
void SitNGoAndChaadarGameOverPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED || markedToClose())
        return;
    if (sender == playAgainButton)
        playAgain();
    else if (sender == closeButton)
        goToLobby();
    Popup::click(sender, phase);
}

void SitNGoAndChaadarGameOverPopup::playAgain() {
    // If the event has ended while the result was open, another game would cost the buy-in but not count.
    const auto event = isEventGame ? SitNGoEventDataManager::getInstance().eventConfig : nullptr;
    if (event && GameClock::isOver(event->getEndTime())) {
        zvui::ToastUtils::show(translated("Event time is over!"));
        return;
    }
    // The offer covers just the gap: with a buy-in of 1000 and a balance of 400 it is for 600. The
    // method returns after an offer, so the player has to tap again after buying.
    if (coinPurchaseRequired()) {
        offer(ECurrency::COIN, buyIn - balance(ECurrency::COIN), ShopMainPopup::EShopMainPopupTab::CHIPS);
        return;
    }
    if (gemsPurchaseRequired()) {
        offer(ECurrency::GEMS, gemsOfChaadar() - balance(ECurrency::GEMS), ShopMainPopup::EShopMainPopupTab::GEMS);
        return;
    }
    // Chaadar takes its gem price from the app config, the same amount that was checked above.
    // Other games use the price in the tournament's config.
    WayToTable::sitDown(buyIn, game == EGameId::CHAADAR ? gemsOfChaadar() : rewards.tournament->gemsBuyInAmount);
}

void SitNGoAndChaadarGameOverPopup::goToLobby() {
    // Copy the popup's members first, since changing the scene destroys this popup.
    const EGameId played = game;
    // After an ordinary tournament the player is taken to the choice of tournaments for the same
    // game. After an event they stay in the main menu.
    const bool leadsToChoice = !isEventGame;
    BaseSceneManager* scenes = BaseSceneManager::getInst();
    scenes->disconnectBeforeSceneChage();
    scenes->changeScene(SceneEnum::MAIN_MENU);
    if (leadsToChoice)
        SitNGoAndChaadarSelectionPopupHelper::showSelectionPopup(played);
}

void SitNGoAndChaadarGameOverPopup::dropCallbacks() {
    SlideInPopup::dropCallbacks();
    // The balance callback would otherwise still call updateUI() on a popup that is going away.
    balanceConnection.disconnect();
}
