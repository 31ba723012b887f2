#include "Classes/rewards/EntryBonusPopupHelper.h"

#include "Classes/rewards/EntryBonusManagerV2.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupIDConverter.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using zvui::GenericTwoButtonPopupV2;

namespace {

// On the first day the popup waits for this many seconds, so that the player sees the lobby first.
constexpr int64_t firstDayDelay = 5;
constexpr float debugToastSeconds = 3;

constexpr int firstHeadline = 2;
constexpr const char* headlines[] = {"Day 3 Bonus!",   "Boost your wallet!", "A daily treat on us!",
                                     "Special Bonus!", "Treat Yourself!",    "Finish your 1st Week Strong!"};

std::string sceneFile(int day) {
    const std::string path = "csd_resources/GenericPopupTextOnly_EntryBonusV2_index_";
    if (day == 0)
        return path + (isTeenPattiEdition() ? "0.csb" : "0_poker.csb");
    return path + (day == 1 ? "1.csb" : "2.csb");
}

} // namespace

bool EntryBonusPopupHelper::shouldShowPopup() {
    EntryBonusManagerV2& bonus = EntryBonusManagerV2::getInstance();
    const int today = bonus.getNextBonusIndex();
    if (today == 0 ? SessionVariables::getInstance().getSessionLength() < firstDayDelay
                   : PopupManager::getInstance()->getNumOfActivePopups() != 0)
        return false;
    return today >= 0 && bonus.getNextBonusAmount() > 0 && bonus.isBonusClaimable(today);
}

bool EntryBonusPopupHelper::mayComeLater() {
    EntryBonusManagerV2& bonus = EntryBonusManagerV2::getInstance();
    return bonus.enabled && (!bonus.sanityCheck() ||
                             (bonus.getNextBonusAmount() > 0 && bonus.isBonusClaimable(bonus.getNextBonusIndex())));
}

engine::RefPtr<GenericTwoButtonPopupV2> EntryBonusPopupHelper::showPopup(int dayIndex) {
    const auto popup = GenericTwoButtonPopupV2::showTextOnlyPopup(sceneFile(dayIndex), PopupIDs::ENTRY_BONUS_POPUP);
    if (!popup)
        return nullptr;
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    popup->centerHorizonallyOnScreen();
    popup->setBGLayerOpacity(255);
    // Don't let the back key close the popup. It opens only once per visit, and tomorrow the bonus is lost.
    popup->closeOnBack = false;
    popup->setButtonZoomScale(ZvUI::buttonZoom);

    const int64_t chips = EntryBonusManagerV2::getInstance().getBonusAmountForIndex(dayIndex);
    popup->setCenterButtonText(Utils::fillPlaceholders(
        translated("Collect %s Chips"), {Utils::int64ToCommaFormattedV2(chips, AppConfig::Ins().numericSystem)}));
    if (dayIndex == 1) {
        const std::string name = UserDetailManager::inst()->getName();
        popup->setCenterLabelText(name);
        if (auto* label = ZvUI::find<engine::Text>(popup, "center_label")) {
            LocalizationManager::getInstance().setFontAndStringForUIText(label, name);
            // Texts with this name aren't translated.
            label->setName("name_label");
        }
    } else if (dayIndex >= firstHeadline) {
        popup->setCenterLabelText(getTextForIndex(dayIndex));
    }
    popup->refreshUIAndTranslations();
    GameSoundManager::getInstance().playEffect("sounds/claps.mp3");
    SignalManager::analytics_logPopupOpen(PopupIDConverter::getInstance()->convertToString(PopupIDs::ENTRY_BONUS_POPUP),
                                          "");
    return popup;
}

std::string EntryBonusPopupHelper::getTextForIndex(int dayIndex) {
    const int row = dayIndex - firstHeadline;
    const bool listed = row >= 0 && row < static_cast<int>(std::size(headlines));
    return translated(listed ? headlines[row] : "");
}

void EntryBonusPopupHelper::showDebugToaster() {
    EntryBonusManagerV2& bonus = EntryBonusManagerV2::getInstance();
    const int today = bonus.getNextBonusIndex();
    BaseSceneManager::getInst()->showToastMessage(
        "Entry Bonus index : " + std::to_string(today) +
            "\nBonus Amount : " + std::to_string(bonus.getNextBonusAmount()) +
            "\nclaimable : " + (bonus.isBonusClaimable(today) ? "YES" : "NO") +
            "\nseconds remaining for next one : " + std::to_string(bonus.getTimeRemainingForNextNextBonus()) +
            "\nnext Bonus : " + std::to_string(bonus.getNextNextBonusAmount()),
        debugToastSeconds, 0, EToastStyle{6}, true, {}, {}, EToastAnimType{1});
}
