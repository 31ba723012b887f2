#include "Classes/table/PokerInfoPopup.h"

#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

engine::RefPtr<PokerInfoPopup> PokerInfoPopup::show() {
    const auto popup = create();
    if (PopupManager* manager = PopupManager::getInstance())
        manager->addPopup(popup);
    return popup;
}

bool PokerInfoPopup::init() {
    if (!SlideInPopup::init())
        return false;
    closeOnBackgroundTouch = true;
    return true;
}

std::string PokerInfoPopup::getCSBFilePath() {
    return "csd_resources/PokerInfoPopup.csb";
}

void PokerInfoPopup::extractElementsFromCSB() {
    stakesScrollView = ZvUI::find<engine::ScrollView>(bgNode, "scroll_view", false);
    smallBlindLabel = ZvUI::find<engine::Text>(stakesScrollView, "small_blind_label", false);
    bigBlindLabel = ZvUI::find<engine::Text>(stakesScrollView, "big_blind_label", false);
}

void PokerInfoPopup::setSmallBlind(int64_t amount) {
    if (smallBlindLabel)
        smallBlindLabel->setString(shortAmount(amount));
}

void PokerInfoPopup::setBigBlind(int64_t amount) {
    if (bigBlindLabel)
        bigBlindLabel->setString(shortAmount(amount));
}
