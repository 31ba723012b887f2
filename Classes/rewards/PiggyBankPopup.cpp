/*
 * Fills the sales popup with the bank's state and handles its two buttons.
 * extractElementsFromCSB() reads the saved amount once, so the number on display stays as it was
 * on opening. A tap on the right button starts the payment but leaves the popup open. It slides
 * out later, when the listener connected during initialization hears that the balance rose with
 * the source that PiggyBankUIHelper passes when it pays the bank's chips.
 */
#include "Classes/rewards/PiggyBankPopup.h"

#include "Classes/rewards/PiggyBankDataManager.h"
#include "Classes/rewards/PiggyBankUIHelper.h"
#include "Classes/store/InAppItemV2.h"
#include "Classes/store/PurchaseHelper.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrize.h"
#include "engine/widgets/Text.h"
#include "zvui/PopupButton.h"

namespace {

constexpr float toastSeconds = 3;

} // namespace

void showPiggyBankChips(engine::Node* popup, int64_t chips) {
    ZvUI::setuiTextRecursive(popup, "chips_amount",
                             Utils::int64ToCommaFormattedV2(chips, AppConfig::Ins().numericSystem));
    auto* amount = ZvUI::find<engine::Text>(popup, "chips_amount");
    auto* words = ZvUI::find<engine::Text>(popup, "chips_text");
    // A long amount is made smaller. Do it now, since the words follow its end.
    ZvUI::scaleToFitUITextUsingComExtension(amount, true);
    // The end of the amount is its x plus half of its scaled width, which holds for a label
    // anchored in its middle. At x 300, with a width of 200 and a scale of 0.5, the words are
    // placed at x 350. Both labels need the same parent, since no coordinates are converted.
    if (amount && words)
        words->setPositionX(amount->position().x + amount->size().width * amount->scaleX() / 2);
}

engine::RefPtr<PiggyBankPopup> PiggyBankPopup::create(const std::string& csbPath) {
    const auto popup = engine::make<PiggyBankPopup>();
    return popup->initWithCSBAndText(csbPath, "", "", "", "") ? popup : nullptr;
}

engine::RefPtr<PiggyBankPopup> PiggyBankPopup::showTextOnlyPopup(const std::string& csbPath) {
    return PopupManager::open(create(csbPath), PopupIDs::PIGGY_BANK);
}

bool PiggyBankPopup::initWithCSBAndText(const std::string& path, const std::string& text, const std::string& title,
                                        const std::string& left, const std::string& right) {
    if (!GenericTwoButtonPopupV2::initWithCSBAndText(path, text, title, left, right))
        return false;
    balanceChanged = SignalManager::currencyBalanceChangedSignal.connect(
        [this](ECurrency, int64_t before, int64_t after, int, int, ECurrencySource source, int64_t) {
            // The source is compared because other chips can arrive while the popup is open, and
            // those must not close it.
            if (after > before && source == ECurrencySource::PIGGYBANK_PURCHASE)
                slideOut();
        });
    refreshUIAndTranslations();
    closeOnBack = false;
    closeOnButtonClick = false;
    return true;
}

void PiggyBankPopup::extractElementsFromCSB() {
    GenericTwoButtonPopupV2::extractElementsFromCSB();
    const PiggyBankDataManager& bank = PiggyBankDataManager::getInstance();
    const bool full = bank.isPiggyBankFull();
    ZvUI::findAndSetNodeVisible(rootNode, "node_piggy_normal", !full);
    ZvUI::findAndSetNodeVisible(rootNode, "node_piggy_full", full);
    ZvUI::runInnerLoopActionAnimationOnFileNodeChildren(rootNode, getCSBFilePath(), "animation0");

    const int64_t saved = bank.getSavedAmountInPiggyBank();
    showPiggyBankChips(rootNode, saved);
    leftText = "How it works";
    rightText = "Buy";
    // Without a pack, the right button keeps the text "Buy", and the percentage and the XP stay as
    // the layout has them.
    if (const InAppItemV2* pack = bank.getInAppItemForCurrentPiggyLevel())
        showPack(*pack, saved);
    // The callback keeps the amount that is on display, so a later change of the bank doesn't
    // alter what onButton() takes for an empty one.
    setClaimCallbackType2([this, saved](engine::Widget* button) { onButton(button, saved); });
}

void PiggyBankPopup::showPack(const InAppItemV2& pack, int64_t saved) {
    rightText = pack.getPriceStr();
    const int64_t usual = pack.getCurrency1Amount();
    // Tells how much more the bank holds than the pack's own amount: 150 saved against 100 gives
    // 50, while 80 gives -20, which hides the node. The multiplication comes first because the
    // integer division would otherwise drop the fraction. A pack amount of 0 counts as 0 percent,
    // as it can't be a divisor.
    const int64_t percent = usual == 0 ? 0 : (saved - usual) * 100 / usual;
    ZvUI::findAndSetNodeVisible(rootNode, "percentage_node", percent > 0);
    ZvUI::setuiTextRecursive(rootNode, "percentage_text", std::to_string(percent) + "%");

    const auto xp =
        pack.getSpecificRewardFromExtraRewards(GenericPrize::EType::CURRENCY, static_cast<int32_t>(ECurrency::XP));
    // A pack without an XP reward counts as 0, which hides the label.
    const int64_t amount = xp ? xp->amount : 0;
    ZvUI::findAndSetNodeVisible(rootNode, "xp_amount", amount > 0);
    if (amount > 0)
        ZvUI::setuiTextRecursive(rootNode, "xp_amount", std::to_string(amount));
}

void PiggyBankPopup::onButton(const engine::Widget* button, int64_t saved) const {
    if (!button)
        return;
    if (button->tag() == zvui::PopupButton::LEFT)
        PiggyBankUIHelper::getInstance().showPiggyBankInfoPopup();
    if (button->tag() != zvui::PopupButton::RIGHT)
        return;
    // The pack is looked up at the tap, so no pointer to it is kept while the popup is open. An
    // empty bank brings the toast even if there is no pack. With chips but no pack, the tap does
    // nothing.
    const InAppItemV2* pack = PiggyBankDataManager::getInstance().getInAppItemForCurrentPiggyLevel();
    if (saved == 0)
        BaseSceneManager::getInst()->showToastMessage(translated("Piggy Bank is Empty, Play Games and fill the Piggy."),
                                                      toastSeconds, 0, EToastStyle::WHITE_RIBBON, true, {}, {},
                                                      EToastAnimType::FLOAT_UP);
    else if (pack)
        PurchaseHelper::getInstance().payForProductId(pack->getProductId(), pack->getValidatedByServer());
}

void PiggyBankPopup::onExit() {
    // Disconnected before the base class handles the exit, so that a later payment can't call
    // slideOut() on a popup that has left the scene.
    balanceChanged.disconnect();
    GenericTwoButtonPopupV2::onExit();
}
