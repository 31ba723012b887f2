#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/meta_game/MetaGameSystemUIHelper.h"
#include "Classes/meta_game/MiniGamePopups.h"
#include "Classes/meta_game/MiniGameTexts.h"
#include "Classes/meta_game/best_five_cards/BestFiveCardsFiles.h"
#include "Classes/meta_game/best_five_cards/BestFiveCardsMiniGameManager.h"
#include "Classes/meta_game/best_five_cards/BestFiveCardsMiniGamePopup.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/EGameId.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrencySource.h"
#include "engine/widgets/Button.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using namespace BestFiveCardsFiles;

namespace {

MetaGameSystemManager& event() {
    return MetaGameSystemManager::getInstance();
}

MiniGamePopups::PopupPtr showHowTo(const std::function<void()>& onRead) {
    auto popup = MiniGamePopups::show(howToFile, "Got It!", onRead);
    if (!popup)
        return nullptr;
    ZvUI::setSpriteTextureRecursive(popup, "trophy_points", event().getTrophyPointIconImagePath());
    GameSoundManager::getInstance().playEffect("sounds/popup_appearing.mp3");
    ZvUI::setuiTextRecursive(
        popup, "text_1_main",
        MiniGameTexts::sentence("Earn %s based on the hand strength.", {event().getTrophyPointsPluralLabel()}));
    ZvUI::translateAndFit(popup);
    return popup;
}

} // namespace

void BestFiveCardsMiniGamePopup::checkAndStartGame() {
    if (!isFirstTimeUser())
        return showBestFiveCardsMiniGamePopup();
    showHowTo([] {
        if (!MiniGamePopups::canBegin(EGameId::bestFiveCardsMiniGame))
            return MetaGameSystemUIHelper::getInstance().leaveGame(nullptr, {});
        increaseNumOfTimesPopupSeen();
        showBestFiveCardsMiniGamePopup();
    });
}

bool BestFiveCardsMiniGamePopup::isFirstTimeUser() {
    return event().isNewInEvent(FutureEventTypes::bestFiveCardsSeen);
}

void BestFiveCardsMiniGamePopup::increaseNumOfTimesPopupSeen() {
    event().markSeenInEvent(FutureEventTypes::bestFiveCardsSeen);
}

void BestFiveCardsMiniGamePopup::showBestFiveCardsMiniGamePopup() {
    SignalManager::analytics_logPopupOpen("MINI_GAME_BEST_FIVE_CARDS_MAIN_POPOP", "");
    if (const auto popup = create())
        PopupManager::open(popup, PopupIDs::MINI_GAME_BEST_FIVE_CARDS_MAIN_POPOP);
}

void BestFiveCardsMiniGamePopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED)
        return;
    if (sender == startButton)
        startPlaying();
    else if (sender == infoButton)
        showInfoPopup();
    else if (sender == closeButton)
        showQuitPoup();
}

// Called when a popup that covered the game closes. Shows the result if the time has run out.
void BestFiveCardsMiniGamePopup::endIfOver() {
    overlayOpen = false;
    if (secondsLeft() >= 1)
        return;
    stopTicking();
    showGameOverPopup();
}

void BestFiveCardsMiniGamePopup::showInfoPopup() {
    if (!overlayOpen)
        overlayOpen = showHowTo([this] { endIfOver(); }) != nullptr;
}

void BestFiveCardsMiniGamePopup::showQuitPoup() {
    if (overlayOpen)
        return;
    const auto popup = MiniGamePopups::askToQuit(
        quitFile, [this] { endIfOver(); },
        [this] {
            stopTicking();
            MetaGameSystemUIHelper::getInstance().leaveGame(this, {});
        });
    if (!popup)
        return;
    overlayOpen = true;
    // Show what the player would lose by quitting.
    const int64_t points = BestFiveCardsMiniGameManager::getInstance().trophyPoints;
    ZvUI::findAndSetNodeVisible(popup, "panel_with_progress", points > 0);
    ZvUI::findAndSetNodeVisible(popup, "panel_without_progress", points == 0);
    ZvUI::setuiTextRecursive(popup, "points", std::to_string(points));
    ZvUI::setSpriteTextureRecursive(popup, "tp_icon", event().getTrophyPointIconImagePath());
}

void BestFiveCardsMiniGamePopup::showGameOverPopup() {
    if (markedToClose() || std::exchange(overlayOpen, true))
        return;
    BestFiveCardsMiniGameManager& game = BestFiveCardsMiniGameManager::getInstance();
    const bool isEventOn = game.sanityCheck();
    const int64_t earned = isEventOn ? game.trophyPoints : 0;
    game.clearUserProgress();
    const TrophyPoints points = event().creditGame(earned, {}, ECurrencySource::UNKOWN);
    const auto leave = [this, points] { MetaGameSystemUIHelper::getInstance().leaveGame(this, points); };
    const auto popup = MiniGamePopups::show(gameOverFile, earned > 0 ? "Claim Rewards" : "Continue..", leave);
    if (!popup)
        return leave();
    ZvUI::setSpriteTextureRecursive(popup, "trophy_icon", event().getTrophyPointIconImagePath());
    ZvUI::findAndSetNodeVisible(popup, "win_panel", earned > 0);
    ZvUI::findAndSetNodeVisible(popup, "loose_panel", earned < 1);
    ZvUI::setuiTextRecursive(popup, "trophy_points_label", shortAmount(earned));
    if (!isEventOn)
        MiniGamePopups::tellOfEventsEnd(popup);
    GameSoundManager::getInstance().playEffect("sounds/popup_appearing_1.mp3");
}
