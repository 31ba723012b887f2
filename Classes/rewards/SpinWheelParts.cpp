#include "Classes/rewards/SpinWheelParts.h"

#include "Classes/store/EInAppType.h"
#include "Classes/store/InAppItemV2.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/PurchaseHelper.h"
#include "Classes/store/StoreDiscountSaleManager.h"
#include "Classes/ui/FreeGifts.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"
#include "zvui/ToastUtils.h"

using zvui::GenericTwoButtonPopupV2;

namespace {

constexpr uint8_t offerDimmer = 220;

const InAppItemV2* getGemsPack() {
    const auto packs = InAppItemsManagerV2::getInstance().getAllItems(EInAppType::RAGULAR, ECurrency::GEMS);
    const auto found = std::ranges::find_if(packs, [](const InAppItemV2* pack) {
        return pack->getCurrency1() == ECurrency::GEMS && pack->getCurrency1Amount() > 0;
    });
    return found == packs.end() ? nullptr : *found;
}

} // namespace

SlideInPopup::AnimationCSBSpecs SpinWheelParts::animations(const std::string& sceneFile) {
    SlideInPopup::AnimationCSBSpecs specs{sceneFile, "center_pop_in", "center_pop_out"};
    specs.repeatAnim = "animation0";
    return specs;
}

std::string SpinWheelParts::spinFor(int64_t gems) {
    return translated("SPIN FOR: ") + std::to_string(gems);
}

std::string SpinWheelParts::times(int64_t factor) {
    return std::to_string(factor) + "X";
}

void SpinWheelParts::writeSlices(engine::Node* panel, const std::vector<int64_t>& values, int64_t factor) {
    for (size_t i = 0; i < values.size(); ++i)
        ZvUI::setuiTextRecursive(panel, "text_" + std::to_string(i) + "_0", shortAmount(values[i] * factor));
}

ScopedConnection SpinWheelParts::showGemBalance(engine::Node* popup) {
    const auto write = [popup] {
        const int64_t gems = std::max<int64_t>(UserCurrencyManager::getInstance().getUserBalance(ECurrency::GEMS), 0);
        ZvUI::setuiTextRecursive(popup, "text_gem_balance",
                                 Utils::int64ToCommaFormattedV2(gems, AppConfig::Ins().numericSystem), false, true);
    };
    write();
    return SignalManager::currencyBalanceChangedSignal.connect(
        [write](ECurrency, int64_t, int64_t, int, int, ECurrencySource, int64_t) { write(); });
}

void SpinWheelParts::loopAnimation(engine::Node* node, const std::string& file, const char* animation) {
    if (!node)
        return;
    node->stopAll();
    ZvUI::runRepeatOrNonRepeatAnim(node, file, false, true, "", animation);
}

void SpinWheelParts::runLamps(engine::Node* panel, bool isSuper) {
    loopAnimation(ZvUI::findNodeWithName(panel, "FileNode_spin_wheel_outer_ring_bulb_anim"),
                  "csd_resources/spinwheel_outer_ring.csb", isSuper ? "super_bulb_anim" : "regular_bulb_anim");
    loopAnimation(ZvUI::findNodeWithName(panel, "FileNode_layer_spin_arrow"), "csd_resources/spinwheel_arrow.csb",
                  "animation_arrow");
}

void SpinWheelParts::refuseToQuit() {
    zvui::ToastUtils::show(translated("You cannot quit while the wheel is spinning"));
}

void SpinWheelParts::showWin(int64_t chips, const std::function<void()>& collect) {
    const auto popup = GenericTwoButtonPopupV2::showSceneFile("csd_resources/coin_rewards.csb", "Collect");
    if (!popup || !popup->parent()) {
        collect();
        return;
    }
    popup->centerHorizonallyOnScreen();
    popup->closeOnBack = false;
    ZvUI::setuiTextRecursive(popup, "text_reward", Utils::int64ToCommaFormatted(chips));
    popup->setClaimCallbackType2([collect](engine::Widget*) {
        collect();
        GameSoundManager::getInstance().playEffect("sounds/positive2.mp3");
    });
}

void SpinWheelParts::offerGems(const char* reason) {
    const InAppItemV2* pack = getGemsPack();
    const int64_t gems = pack ? StoreDiscountSaleManager::getInstance().getFinalAmountAfterDiscount(pack, false) : 0;
    if (gems <= 0 || pack->getPriceStr().empty())
        return;
    const std::string question =
        Utils::fillPlaceholders(translated("Do you want to buy %s Gems?"),
                                {Utils::int64ToCommaFormattedV2(gems, AppConfig::Ins().numericSystem)});
    const auto popup = GenericTwoButtonPopupV2::show(
        {.title = "Add Gems",
         .text = translated(reason) + "\n" + question,
         .left = "YES",
         .right = "NO",
         .picture = "no_gems.png",
         .note = FreeGifts::describe(ECurrency::GEMS)},
        [](engine::Widget* button) {
            const InAppItemV2* chosen = getGemsPack();
            if (button && button->tag() == zvui::PopupButton::CENTER && chosen)
                PurchaseHelper::getInstance().payForProductId(chosen->getProductId(), chosen->getValidatedByServer());
        });
    if (!popup)
        return;
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    popup->setCenterButtonText(translated("For") + " " + pack->getPriceStr());
    popup->setButtonZoomScale(ZvUI::buttonZoom);
    popup->setBGLayerOpacity(offerDimmer);
}
