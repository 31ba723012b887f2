/*
 * Builds a popup around an animated box and reports once that the player has taken the chips. The
 * claim button and the back button both end in claimAndClose(), which hands over to the callback
 * and then closes. The amount is used only for the text.
 */
#include "Classes/rewards/unused/GiftPopup.h"

#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/drawing/Particles.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

namespace {

constexpr const char* boxFile = "csd_resources/secret_gift.csb";
constexpr uint8_t dimmerOpacity = 255;
constexpr float soundDelay = 1;
// A negative order draws the box behind the other children of the background, so it can't cover
// the claim button.
constexpr int belowTheButtons = -1;

} // namespace

engine::RefPtr<GiftPopup> GiftPopup::show(const std::string& title, const std::string& text, int64_t chips) {
    return PopupManager::open(create(title, text, chips), PopupIDs::UNKNOWN);
}

engine::RefPtr<GiftPopup> GiftPopup::create(const std::string& title, const std::string& text, int64_t chips) {
    const auto popup = engine::make<GiftPopup>();
    // A failed init() gives null, which show() passes on to the popup manager.
    return popup->init(title, text, chips) ? popup : nullptr;
}

bool GiftPopup::init(const std::string&, const std::string&, int64_t chips) {
    if (!initWithFile("csd_resources/GiftPopup.csb", dimmerOpacity, {"claim_button"}))
        return false;
    // Needs bgNode, so the file must be loaded first.
    ZvUI::findAndSetNodeVisible(bgNode, "close_button", false);
    addBox(chips);
    return true;
}

void GiftPopup::addBox(int64_t chips) {
    const auto box = ZvUI::createNodeFromTessel(boxFile);
    engine::Node* content = ZvUI::findNodeWithName(box, "Node_1");
    // Without this node the popup still opens, but with no box, sound or amount.
    if (!content)
        return;
    box->setPosition(bgNode->size().width / 2, bgNode->size().height / 2);
    bgNode->addChild(box, belowTheButtons);
    if (auto* particles = ZvUI::find<engine::Particles>(content, "Particle_2"))
        particles->stop();
    GameSoundManager::getInstance().playEffectAfterDelay("sounds/positive4.mp3", this, soundDelay);
    ZvUI::runRepeatOrNonRepeatAnim(box, boxFile, true, false, "blast", "");

    LocalizationManager& words = LocalizationManager::getInstance();
    words.setFontAndStringForUIText(
        ZvUI::find<engine::Text>(content, "Text_1"),
        Utils::fillPlaceholders(translated("You are rewarded %s chips"), {shortAmount(chips)}));
}

void GiftPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // One tap arrives in several phases. Acting only on the last, and not while closing, keeps it
    // from claiming repeatedly.
    if (phase != engine::ETouchPhase::ENDED || markedToClose())
        return;
    if (sender && (sender == closeButton || sender->name() == "claim_button")) {
        GameSoundManager::getInstance().playEffect("sounds/positive2.mp3");
        claimAndClose();
    }
    StorePopup::click(sender, phase);
}

void GiftPopup::claimAndClose() {
    // Empties the member before the call, so a second claim, even from inside the callback, finds
    // nothing to run.
    if (const ClaimFn callback = std::exchange(claimCallback, nullptr))
        callback(this, engine::ETouchPhase::ENDED);
    close(true);
}

void GiftPopup::closeOnBackButton() {
    // Leaving with the back button counts as taking the chips, so the callback isn't skipped.
    claimAndClose();
}

void GiftPopup::dropCallbacks() {
    StorePopup::dropCallbacks();
    // Also releases whatever the callback captured. A later claimAndClose() would then only close
    // the popup.
    claimCallback = nullptr;
}
