#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/meta_game/MetaGameSystemUIHelper.h"
#include "Classes/meta_game/MiniGamePopups.h"
#include "Classes/meta_game/MiniGameTexts.h"
#include "Classes/meta_game/match_cards/MatchCardsFiles.h"
#include "Classes/meta_game/match_cards/MatchCardsMiniGameManager.h"
#include "Classes/meta_game/match_cards/MatchCardsMiniGamePopup.h"
#include "Classes/shaders/ShaderTesting.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrencySource.h"
#include "engine/widgets/Button.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using namespace MatchCardsFiles;

namespace {

// Maximum number of trophy icons in the result.
constexpr int64_t mostIcons = 3;
constexpr const char* pointSound = "sounds/totem_add_to_holder.mp3";
// Seconds until each trophy icon lands in the result.
constexpr float iconSeconds[] = {2, 2.6f, 3.1f};

GameSoundManager& sounds() {
    return GameSoundManager::getInstance();
}

std::string trophyPointIcon() {
    return MetaGameSystemManager::getInstance().getTrophyPointIconImagePath();
}

} // namespace

void MatchCardsMiniGamePopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED)
        return;
    if (sender == closeButton) {
        showQuitPoup();
    } else if (sender == startButton) {
        startPlaying();
    } else if (sender == infoButton) {
        showInfoPopup();
        MetaGameSystemUIHelper::getInstance().removeHandPointerOnNode(infoButton);
        MetaGameSystemUIHelper::getInstance().showHandPointerOnNodeWithDelay(startButton, 0.2f);
    }
}

void MatchCardsMiniGamePopup::onSlideOutComplete() {
    SlideInPopup::onSlideOutComplete();
    stopAll();
}

void MatchCardsMiniGamePopup::onExit() {
    stopAlarm();
    SlideInPopup::onExit();
}

// Called when a popup that covered the game closes. Shows the result if the game is over.
void MatchCardsMiniGamePopup::endIfOver() {
    if (!gameTimer)
        return;
    if (areAllPairsMatched())
        showGameOverPopup(gameTimer->getTimeRemainingInSeconds());
    else if (gameTimer->getTimeRemainingInSeconds() < 1)
        showGameOverPopup(-1);
}

void MatchCardsMiniGamePopup::showGameOverPopup(int64_t secondsLeft) {
    if (markedToClose() || std::exchange(overlayOpen, true))
        return;
    // Check this before the prizes are paid. The event may be limited to players with few chips, and the prizes may
    // lift the player above this limit.
    const bool isEventOn = MatchCardsMiniGameManager::getInstance().sanityCheck();
    const int64_t points = MatchCardsMiniGameManager::getInstance().getTrophyPointsBasedOnTime(secondsLeft);
    const TrophyPoints credited = MetaGameSystemManager::getInstance().creditGame(
        points, points == 0 ? GenericPrize::Prizes{} : wonPrizes, ECurrencySource::MATCH_CARDS_MINI_GAME);
    const auto leave = [this, credited] { MetaGameSystemUIHelper::getInstance().leaveGame(this, credited); };
    const auto popup = MiniGamePopups::show(gameOverFile, "Continue..", leave);
    if (!popup)
        return leave();
    showResult(popup, points, secondsLeft == -1);
    if (!isEventOn)
        MiniGamePopups::tellOfEventsEnd(popup);
}

void MatchCardsMiniGamePopup::showResult(engine::Node* node, int64_t points, bool isTimeUp) const {
    const engine::RefPtr<zvui::GenericTwoButtonPopupV2> popup = dynamic_cast<zvui::GenericTwoButtonPopupV2*>(node);
    const MetaGameSystemManager& event = MetaGameSystemManager::getInstance();
    ZvUI::findAndSetNodeVisible(popup, "win_panel", points != 0);
    ZvUI::findAndSetNodeVisible(popup, "loose_panel", points == 0);
    ZvUI::setuiTextRecursive(
        popup, "reward_text",
        MiniGameTexts::sentence("You've earned %s %s",
                                {std::to_string(points), points == 1 ? event.getTrophyPointsSingularLabel()
                                                                     : event.getTrophyPointsPluralLabel()}));
    ZvUI::setuiTextRecursive(popup, "chip_label", shortAmount(MiniGameTexts::chips(wonPrizes)));
    if (isTimeUp)
        ZvUI::setuiTextRecursive(popup, "title_text", "Time's UP!");
    for (int64_t i = 1; i <= mostIcons; ++i) {
        const std::string icon = "trophy_icon_" + std::to_string(i);
        ZvUI::findAndSetNodeVisible(popup, icon, i <= points);
        ZvUI::setSpriteTextureRecursive(popup, icon, trophyPointIcon());
        if (i <= points)
            sounds().playEffectAfterDelay(pointSound, popup, iconSeconds[i - 1]);
    }
    ZvUI::setSpriteTextureRecursive(popup, "fade_trophy_icon", trophyPointIcon(), true);
    ShaderTesting::getInstance().applyShaderToImages(popup, "fade_trophy_icon", ShaderTesting::EShader::GREY_SCALE,
                                                     true);
    ZvUI::translateAndFit(popup);
    sounds().playEffect(points > 0 ? "sounds/aj_positive7_2.mp3" : "sounds/popup_appearing_1.mp3");

    // Let the player see their points land before they can continue.
    auto* button = ZvUI::find<engine::Button>(popup, "center_button");
    if (!button || points < 1)
        return;
    button->setEnabled(false);
    popup->slidInCallback = [shown = popup.get(), button] {
        const auto enable = [button] { button->setEnabled(true); };
        if (!ZvUI::runRepeatOrNonRepeatAnim(shown, gameOverFile, true, false, "trophy_add_anim", "", enable))
            enable();
    };
}

void MatchCardsMiniGamePopup::showInfoPopup() {
    const auto rows = MatchCardsMiniGameManager::getInstance().getTimeRangeAndRewrdVec();
    if (rows.size() < 3 || overlayOpen)
        return;
    const auto popup = MiniGamePopups::show(howToFile, "Got It!", [this] {
        overlayOpen = false;
        endIfOver();
    });
    if (!popup)
        return;
    overlayOpen = true;
    sounds().playEffect("sounds/popup_appearing.mp3");
    std::string heading = MiniGameTexts::sentence(
        "%s reward based on time:", {Utils::capitalizeFirstCharactersOffAllWords(
                                        MetaGameSystemManager::getInstance().getTrophyPointsPluralLabel())});
    // In some languages, the label's translation begins with a small letter.
    heading.replace(0, 1, Utils::toUpperCase(heading.substr(0, 1)));
    ZvUI::setuiTextRecursive(popup, "reward_text", heading);
    for (size_t i = 0; i < rows.size(); ++i) {
        engine::Node* panel = ZvUI::findOptional(popup, "reward_panel_" + std::to_string(i));
        if (!panel)
            continue;
        ZvUI::setuiTextRecursive(panel, "time_text",
                                 MiniGameTexts::sentence("%s - %s Sec", {std::to_string(rows[i]->maxTime),
                                                                         std::to_string(rows[i]->minTime)}));
        for (const char* icon : {"tp_1", "tp_2", "tp_3"})
            ZvUI::setuiImageTextureRecursive(panel, icon, trophyPointIcon(), true);
    }
    ZvUI::translateAndFit(popup);
}

void MatchCardsMiniGamePopup::showQuitPoup() {
    if (overlayOpen)
        return;
    const auto keepPlaying = [this] {
        overlayOpen = false;
        endIfOver();
    };
    const auto quit = [this] { MetaGameSystemUIHelper::getInstance().leaveGame(this, {}); };
    overlayOpen = MiniGamePopups::askToQuit(quitFile, keepPlaying, quit) != nullptr;
}
