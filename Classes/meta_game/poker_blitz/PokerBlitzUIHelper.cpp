#include "Classes/meta_game/poker_blitz/PokerBlitzUIHelper.h"

#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/meta_game/MiniGamePopups.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzFiles.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzMainPopup.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzMiniGameManager.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using namespace PokerBlitzFiles;

namespace {

constexpr const char* startFile = "csd_resources/poker_blitz_game_start_popup.csb";
constexpr const char* endFile = "csd_resources/poker_blitz_game_over_popup.csb";

} // namespace

PokerBlitzUIHelper& PokerBlitzUIHelper::getInstance() {
    static PokerBlitzUIHelper instance;
    return instance;
}

void PokerBlitzUIHelper::checkAndShowPokerBlitzPopup() {
    if (isFirstTimeUser())
        showHowTo(true);
    else
        showPokerBlitzMainPopup();
}

bool PokerBlitzUIHelper::isFirstTimeUser() const {
    return MetaGameSystemManager::getInstance().isNewInEvent(FutureEventTypes::pokerBlitzSeen);
}

void PokerBlitzUIHelper::showInfoPopup() {
    showHowTo(false);
}

void PokerBlitzUIHelper::showHowTo(bool startsGame) {
    const auto popup = MiniGamePopups::show(howToFile, "Got It!", [this, startsGame] {
        MetaGameSystemManager& event = MetaGameSystemManager::getInstance();
        if (!startsGame || !event.config)
            return;
        event.markSeenInEvent(FutureEventTypes::pokerBlitzSeen);
        showPokerBlitzMainPopup();
    });
    if (!popup)
        return;
    GameSoundManager::getInstance().playEffect("sounds/popup_appearing.mp3");
    popup->setPopupCloseSound("sounds/tap.mp3");
    ZvUI::setSpriteTextureRecursive(popup, "trophy_points",
                                    MetaGameSystemManager::getInstance().getTrophyPointIconImagePath());
    ZvUI::setuiTextRecursive(popup, "time", std::to_string(PokerBlitzMiniGameManager::getInstance().getGameTime()));
}

void PokerBlitzUIHelper::showPokerBlitzMainPopup() {
    if (const auto popup = PokerBlitzMainPopup::showTextOnlyPopup(gameFile))
        popup->setPopupOpenSound("");
}

void PokerBlitzUIHelper::showPokerBlitzEntryPopup() {
    MiniGamePopups::show(startFile, "Start", [this] { showPokerBlitzMainPopup(); });
}

void PokerBlitzUIHelper::showPokerBlitzExitPopup(const std::shared_ptr<GenericPrize>& prize) {
    const auto popup = MiniGamePopups::show(endFile, "Continue", nullptr);
    if (prize)
        ZvUI::setuiTextRecursive(popup, "reward_label", Utils::int64ToCommaFormatted(prize->amount));
}
