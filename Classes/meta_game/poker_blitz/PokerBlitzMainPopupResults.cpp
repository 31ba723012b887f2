#include "Classes/meta_game/MetaGameSystemConfig.h"
#include "Classes/meta_game/MetaGameSystemUIHelper.h"
#include "Classes/meta_game/MiniGamePopups.h"
#include "Classes/meta_game/MiniGameTexts.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzFiles.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzMainPopup.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzMiniGameManager.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzUIHelper.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/PurchaseHelper.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvScrollViewControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrencySource.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"

using namespace PokerBlitzFiles;

namespace {

constexpr const char* answersText = "You answered %s questions correctly!";
constexpr float tileInset = 5.5f;
constexpr uint8_t dimGlow = 100;
constexpr float timeSoundDelay = 1;

InAppItemV2* extraTimeItem() {
    const auto items = InAppItemsManagerV2::getInstance().getAllItems(EInAppType::POKER_BLITZ_EXTRA_TIME_PURCHASE);
    return items.empty() ? nullptr : items.front();
}

bool canSellTime() {
    return extraTimeItem() && PokerBlitzMiniGameManager::getInstance().getExtraPurchaseTime() > 0 &&
           !AppConfig::isPurchaseBannedInLocale();
}

std::string amountOfChips(const GenericPrize::Prizes& prizes) {
    return shortAmount(MiniGameTexts::chips(prizes));
}

} // namespace

// The milestones

int64_t PokerBlitzMainPopup::trophyPointsWon() const {
    return PokerBlitzMiniGameManager::getInstance().getAccumulatedTrophyPoints(numOfCorrectAnswers - 1);
}

GenericPrize::Prizes PokerBlitzMainPopup::prizesWon() const {
    return PokerBlitzMiniGameManager::getInstance().getAccumulatedRewards(numOfCorrectAnswers - 1);
}

void PokerBlitzMainPopup::updateUserMileStoneProgress() {
    engine::Node* bulbs = ZvUI::findNodeWithName(this, "user_progress_panel");
    if (engine::Node* bulb = ZvUI::findOptional(bulbs, "bulb_" + std::to_string(numOfCorrectAnswers - 1)))
        ZvUI::findAndSetNodeVisible(bulb, "bulb_on", true);
}

void PokerBlitzMainPopup::updateTotalWinAmountAndScrollView() {
    engine::Node* totals = ZvUI::findNodeWithName(ZvUI::findNodeWithName(this, "total_win_panel"), "all_wins");
    ZvUI::setuiTextRecursive(totals, "chip_amount", amountOfChips(prizesWon()));
    ZvUI::setuiTextRecursive(totals, "trophy_amount", shortAmount(trophyPointsWon()));
    const auto reached = PokerBlitzMiniGameManager::getInstance().getMileStone(numOfCorrectAnswers - 1);
    if (!reached)
        return;
    ZvUI::setuiTextRecursive(this, "chips_delta_amount", "+" + amountOfChips(reached->rewards));
    ZvUI::setuiTextRecursive(this, "tp_delta_amount", "+" + shortAmount(reached->trophyPoints));

    // The first milestone is the lowest tile.
    if (!progressScrollViewController)
        return;
    const int index = static_cast<int>(numOfMileStones) - numOfCorrectAnswers;
    progressScrollViewController->repopulateTile(index);
    if (engine::Node* tile = progressScrollViewController->getTile(index)) {
        const auto glow = [tile] {
            ZvUI::runRepeatOrNonRepeatAnim(tile, rewardTileFile, false, true, "", "tile_outer_anim");
        };
        if (!ZvUI::runRepeatOrNonRepeatAnim(tile, rewardTileFile, true, false, "tile_highlight_anim", "", glow))
            glow();
    }
    if (engine::Node* previous = progressScrollViewController->getTile(index + 1)) {
        previous->stopAll();
        ZvUI::findAndSetNodeVisible(previous, "tile_outer_glow", false);
    }
}

void PokerBlitzMainPopup::addUserProgressScrollView() {
    engine::Node* parent = ZvUI::findNodeWithName(this, "parent_scroll_view");
    if (auto* view = ZvUI::find<engine::ScrollView>(parent, "scroll_view"))
        view->setEnabled(false);
    const auto count = [this] { return static_cast<int>(numOfMileStones); };
    const auto setUp = [&](ZvScrollViewControllerNode* list) {
        list->numberOfTilesCallback = list->numberOfRowsCallback = count;
        list->numberOfColumnsCallback = [] { return 1; };
        list->startXPaddingCallback = [] { return tileInset; };
        list->createTileCallback = [](engine::Widget* sample, int) -> engine::RefPtr<engine::Node> {
            const auto loaded = ZvUI::createNodeFromTessel(rewardTileFile);
            if (!loaded || loaded->children().empty())
                return sample->clone();
            engine::RefPtr<engine::Node> tile = loaded->children().front();
            tile->removeFromParent();
            tile->setAnchor({0.5f, 0.5f});
            ZvUI::setuiImageTextureRecursive(tile, "trophy_icon",
                                             MetaGameSystemManager::getInstance().getTrophyPointIconImagePath(), true);
            return tile;
        };
        list->populateTileCallback = [this](engine::Node* tile, int index) { fillRewardTile(tile, index); };
        list->afterRepopulateCallback = [list] { list->getScrollView()->scrollTo(100); };
    };
    progressScrollViewController = ZvBaseControllerNode::findOrAdd<ZvScrollViewControllerNode>(parent, setUp);
    if (progressScrollViewController)
        progressScrollViewController->repopulateTiles();
}

void PokerBlitzMainPopup::fillRewardTile(engine::Node* tile, int index) const {
    const int32_t position = static_cast<int32_t>(numOfMileStones) - 1 - index;
    const auto mileStone = PokerBlitzMiniGameManager::getInstance().getMileStone(position);
    if (!mileStone)
        return;
    ZvUI::setuiTextRecursive(tile, "chip_amount", amountOfChips(mileStone->rewards));
    ZvUI::setuiTextRecursive(tile, "trophy_amount", shortAmount(mileStone->trophyPoints));
    for (const char* name : {"image_1_active_state", "image_2_active_state"})
        ZvUI::findAndSetNodeVisible(tile, name, position < numOfCorrectAnswers);
}

// Shows the tiles one after the other, from top to bottom.
void PokerBlitzMainPopup::runEntryAnimOnRewardTiles(int index) {
    engine::Node* tile = progressScrollViewController ? progressScrollViewController->getTile(index) : nullptr;
    if (!tile)
        return;
    const auto next = [this, index] { runEntryAnimOnRewardTiles(index + 1); };
    if (!ZvUI::runRepeatOrNonRepeatAnim(tile, rewardTileFile, true, false, "show_tile_anim", "", next))
        next();
}

void PokerBlitzMainPopup::showWinnings(engine::Node* panel) const {
    ZvUI::setuiTextRecursive(panel, "chips_amount", amountOfChips(prizesWon()));
    ZvUI::setuiTextRecursive(panel, "trophy_points", shortAmount(trophyPointsWon()));
    ZvUI::setuiTextRecursive(panel, "correct_ans_text",
                             MiniGameTexts::sentence(answersText, {std::to_string(numOfCorrectAnswers)}));
}

// Buying more time

void PokerBlitzMainPopup::updatePurchasePanel() {
    engine::Node* panel = ZvUI::findNodeWithName(this, "purchase_panel");
    showWinnings(panel);
    const bool hasWon = numOfCorrectAnswers > 0;
    ZvUI::findAndSetNodeVisible(panel, "reward_panel", hasWon);
    ZvUI::findAndSetNodeVisible(panel, "no_reward_panel", !hasWon);
    collectRewardsButton->setVisible(hasWon);
    cancelPurchaseButton->setVisible(!hasWon);
    // The panel slides over the hands. A late answer must not end the game.
    for (engine::Button* button : {purchaseButton, collectRewardsButton, cancelPurchaseButton})
        button->setEnabled(false);
    purchaseButton->setVisible(canSellTime());
    if (!canSellTime())
        for (engine::Button* button : {collectRewardsButton, cancelPurchaseButton})
            button->setPositionX(button->parent()->size().width / 2);
    ZvUI::translateAndFit(panel);
}

void PokerBlitzMainPopup::onPurchasePanelIn() {
    stopClockSound();
    timerPanel->stopAll();
    isPurchasePanelIn = true;
    purchaseButton->setEnabled(canSellTime());
    for (engine::Button* button : {collectRewardsButton, cancelPurchaseButton})
        button->setEnabled(true);
    animationState = EAnimationState::WAIT;
    // The player may have paid while the panel was sliding in.
    if (takeExtraTime())
        leavePurchasePanel();
}

void PokerBlitzMainPopup::leavePurchasePanel() {
    isPurchasePanelIn = false;
    go(EAnimationState::PURCHASE_PANEL_OUT);
}

bool PokerBlitzMainPopup::takeExtraTime() {
    if (!isTimeUp || isSettled || PokerBlitzMiniGameManager::getInstance().getExtraPurchaseTime() <= 0 ||
        !MetaGameSystemManager::getInstance().takeExtraTime())
        return false;
    isTimeUp = false;
    return true;
}

void PokerBlitzMainPopup::addExtraTime() {
    ZvUI::setuiTextRecursive(this, "extra_time",
                             std::to_string(PokerBlitzMiniGameManager::getInstance().getExtraPurchaseTime()));
    timerGlow->setOpacity(dimGlow);
    for (const char* sound : {"sounds/heavy_impact.mp3", "sounds/microwave_timer.mp3"})
        GameSoundManager::getInstance().playEffectAfterDelay(sound, timerGlow, timeSoundDelay);
    // If the last question wasn't answered, continue with it.
    runAnimation(timerPanel, timerFile, "add_extra_time", [this] {
        go(hasAnsweredCurrentQuestion ? EAnimationState::DEAL_QUESTION : EAnimationState::RESUME_QUESTION);
    });
}

void PokerBlitzMainPopup::showPurchasePopup() {
    const InAppItemV2* item = extraTimeItem();
    if (!item || !canSellTime())
        return;
    const auto popup =
        GenericTwoButtonPopupV2::show({.left = item->getPriceStr(), .right = "No Thanks!", .sceneFile = buyTimeFile});
    if (!popup)
        return;
    ZvUI::setuiTextRecursive(
        popup, "extra_time_text",
        MiniGameTexts::sentence("Get %s extra seconds to finish the game!",
                                {std::to_string(PokerBlitzMiniGameManager::getInstance().getExtraPurchaseTime())}));
    ZvUI::translateAndFit(popup);
    popup->setClaimCallbackType2([item](const engine::Widget* button) {
        if (button->tag() == zvui::PopupButton::LEFT && MiniGamePopups::isEventOn())
            PurchaseHelper::getInstance().payForProductId(item->getProductId(), item->getValidatedByServer());
    });
}

// Ending the game

TrophyPoints PokerBlitzMainPopup::credit() {
    if (std::exchange(isSettled, true))
        return {};
    return MetaGameSystemManager::getInstance().creditGame(trophyPointsWon(), prizesWon(), ECurrencySource::UNKOWN);
}

void PokerBlitzMainPopup::collect() {
    // If the event has ended, say that nothing is paid.
    if (!PokerBlitzMiniGameManager::getInstance().sanityCheck())
        return showGameOverPopup(numOfCorrectAnswers);
    if (!isSettled && MetaGameSystemManager::getInstance().config)
        MetaGameSystemUIHelper::getInstance().leaveGame(this, credit());
}

void PokerBlitzMainPopup::showGameOverPopup(int32_t rightAnswers) {
    if (isOverlayOpen || isSettled)
        return;
    // Check this before the prizes are paid. The event may be limited to players with few chips, and the prizes may
    // lift the player above this limit.
    const bool isEventOn = PokerBlitzMiniGameManager::getInstance().sanityCheck();
    const bool hasWon = rightAnswers >= 1 && isEventOn;
    const TrophyPoints points = credit();
    const auto popup = MiniGamePopups::show(gameOverFile, hasWon ? "AWESOME!" : "Continue..", [this, points] {
        MetaGameSystemUIHelper::getInstance().leaveGame(this, points);
    });
    // If the popup can't open, leave the game, or it would never end.
    if (!popup)
        return MetaGameSystemUIHelper::getInstance().leaveGame(this, points);
    popup->setPopupCloseSound("");
    ZvUI::setuiImageTextureRecursive(popup, "trophy_icon",
                                     MetaGameSystemManager::getInstance().getTrophyPointIconImagePath(), true);
    const std::string result = !hasWon ? "loose_panel" : isWon() ? "total_win_panel" : "win_panel";
    for (const char* name : {"total_win_panel", "win_panel", "loose_panel"})
        ZvUI::findAndSetNodeVisible(popup, name, name == result);
    if (hasWon)
        showWinnings(ZvUI::findNodeWithName(popup, result));
    ZvUI::translateAndFit(popup);
    if (!isEventOn)
        MiniGamePopups::tellOfEventsEnd(popup);
    GameSoundManager::getInstance().playEffect(hasWon && isWon() ? "sounds/aj_positive7_2.mp3"
                                                                 : "sounds/popup_appearing_1.mp3");
}

// Called when a popup that covered the game closes. Shows the result if the game was won meanwhile, or if the time is
// up and the event has ended.
void PokerBlitzMainPopup::onOverlayClosed() {
    isOverlayOpen = false;
    const bool isOver = isWon() || (isTimeUp && !PokerBlitzMiniGameManager::getInstance().sanityCheck());
    if (isOver && !isAnswerAnimationRunning)
        showGameOverPopup(numOfCorrectAnswers);
}

void PokerBlitzMainPopup::showHowTo() {
    if (!isGameOver && !isTimeUp && !isOverlayOpen)
        isOverlayOpen = PokerBlitzUIHelper::getInstance().showInfoPopup([this] { onOverlayClosed(); });
}

void PokerBlitzMainPopup::showQuitPoup() {
    const auto keepPlaying = [this] {
        GameSoundManager::getInstance().playEffect("sounds/tap.mp3");
        onOverlayClosed();
    };
    const auto quit = [this] {
        if (markedToClose())
            return;
        isSettled = true;
        stopClockSound();
        MetaGameSystemUIHelper::getInstance().leaveGame(this, {});
    };
    const auto popup = MiniGamePopups::askToQuit(quitFile, keepPlaying, quit);
    if (!popup)
        return;
    isOverlayOpen = true;
    popup->setPopupCloseSound("");
    // Show what the player would lose by quitting.
    const int64_t points = trophyPointsWon();
    ZvUI::findAndSetNodeVisible(popup, "panel_with_progress", points > 0);
    ZvUI::findAndSetNodeVisible(popup, "panel_without_progress", points == 0);
    ZvUI::setuiTextRecursive(popup, "chips_amount", amountOfChips(prizesWon()));
    ZvUI::setuiTextRecursive(popup, "tp_points", shortAmount(points));
    ZvUI::setSpriteTextureRecursive(popup, "tp_icon",
                                    MetaGameSystemManager::getInstance().getTrophyPointIconImagePath());
}
