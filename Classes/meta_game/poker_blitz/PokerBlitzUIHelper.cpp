#include "Classes/meta_game/poker_blitz/PokerBlitzUIHelper.h"

#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/meta_game/MetaGameSystemUIHelper.h"
#include "Classes/meta_game/MiniGamePopups.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzFiles.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzMainPopup.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzMiniGameManager.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/settings/EGameId.h"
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
        showInfoPopup([this] {
            if (!MiniGamePopups::canBegin(EGameId::pokerBlitz))
                return MetaGameSystemUIHelper::getInstance().leaveGame(nullptr, {});
            MetaGameSystemManager::getInstance().markSeenInEvent(FutureEventTypes::pokerBlitzSeen);
            showPokerBlitzMainPopup();
        });
    else
        showPokerBlitzMainPopup();
}

bool PokerBlitzUIHelper::isFirstTimeUser() const {
    return MetaGameSystemManager::getInstance().isNewInEvent(FutureEventTypes::pokerBlitzSeen);
}

bool PokerBlitzUIHelper::showInfoPopup(const std::function<void()>& onRead) {
    const auto popup = MiniGamePopups::show(howToFile, "Got It!", onRead);
    if (!popup)
        return false;
    GameSoundManager::getInstance().playEffect("sounds/popup_appearing.mp3");
    popup->setPopupCloseSound("sounds/tap.mp3");
    ZvUI::setSpriteTextureRecursive(popup, "trophy_points",
                                    MetaGameSystemManager::getInstance().getTrophyPointIconImagePath());
    ZvUI::setuiTextRecursive(popup, "time", std::to_string(PokerBlitzMiniGameManager::getInstance().getGameTime()));
    return true;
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
