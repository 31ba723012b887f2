/*
 * Asks whether the player likes the game, with a row of stars in one edition. init() chooses the
 * layout and attaches the buttons, and click() receives their touches. A star only changes the
 * choice and enables "Yes", while the other buttons close the popup, "Yes" after onYes() has
 * handled the answer.
 */
#include "Classes/platform/RateAppPromptPopup.h"

#include "Classes/platform/RateAppPopup.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"

namespace {

constexpr uint8_t dimmerOpacity = 200;
constexpr uint8_t disabledOpacity = 200;
constexpr engine::Color grey{128, 128, 128, 255};

// Players who choose fewer than four stars aren't sent to the store. This is the index of the fourth star.
constexpr int firstStarForStore = 3;
constexpr float thanksSeconds = 2;

} // namespace

engine::RefPtr<RateAppPromptPopup> RateAppPromptPopup::show() {
    const auto popup = open(create());
    // The pause until the next question starts now, whatever the player answers, since
    // RateAppInternalPopup measures it from this time.
    GameUserPreferences::Inst().setLastRatingPromptTime();
    return popup;
}

bool RateAppPromptPopup::init() {
    hasStars = isTeenPattiEdition();
    if (!build(hasStars ? "csd_resources/RateAppPromptPopup_v3.csb" : "csd_resources/RateAppPromptPopup.csb"))
        return false;
    setBGLayerOpacity(dimmerOpacity);
    closeButton = attach("close_button");
    yesButton = attach("yes_button");
    attach("later_button");
    // "Yes" must be attached by now, because extractStarButtons() disables it until a star is
    // chosen. Without stars it stays enabled from the start.
    if (hasStars)
        extractStarButtons();
    addPopAnimation(bgNode);
    return true;
}

void RateAppPromptPopup::extractStarButtons() {
    engine::Node* buttons = ZvUI::findNodeWithName(bgNode, "star_buttons");
    engine::Node* fills = ZvUI::findNodeWithName(bgNode, "star_fill");
    for (size_t i = 0; i < starButtons.size(); ++i) {
        // The scene file counts the stars from 1, the arrays from 0: the node "4" has index 3,
        // which is `firstStarForStore`.
        const std::string name = std::to_string(i + 1);
        starButtons[i] = ZvUI::findAndAttachTesselButtonV2(
            buttons, name, [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
        starFills[i] = ZvUI::findNodeWithName(fills, name);
    }
    unfillAllStars();
    disableYesButton();
}

void RateAppPromptPopup::fillStarsForButton(int star) {
    // An index of 2 fills the first three stars, and -1 fills none. The cast keeps the comparison
    // signed; as an unsigned number, -1 would be huge and fill them all.
    for (size_t i = 0; i < starFills.size(); ++i)
        if (starFills[i])
            starFills[i]->setVisible(static_cast<int>(i) <= star);
}

void RateAppPromptPopup::enableYesButton() {
    yesEnabled = true;
    yesButton->setOpacity(255);
    yesButton->setColor(engine::Color::white);
}

void RateAppPromptPopup::disableYesButton() {
    // The button is only drawn as disabled and still receives touches. This flag is what makes
    // click() ignore them and keep the popup open.
    yesEnabled = false;
    yesButton->setOpacity(disabledOpacity);
    yesButton->setColor(grey);
}

void RateAppPromptPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // While the popup is closing, touches go only to the base class, so a second tap can't handle
    // the answer twice.
    if (sender && !markedToClose()) {
        const auto star = std::ranges::find(starButtons, sender);
        if (star != starButtons.end()) {
            // Stars react when the finger goes down, and the player may change the choice until
            // "Yes" is tapped.
            if (phase == engine::ETouchPhase::BEGAN) {
                chosenStar = static_cast<int>(star - starButtons.begin());
                fillStarsForButton(chosenStar);
                enableYesButton();
            }
        } else if (phase == engine::ETouchPhase::ENDED && (sender != yesButton || yesEnabled)) {
            if (sender == yesButton)
                onYes();
            close(true);
        }
    }
    ScenePopup::click(sender, phase);
}

void RateAppPromptPopup::onYes() {
    // The fourth star (index 3) leads to the store, the third (index 2) only to the thanks below.
    // Without stars the index stays -1, so `hasStars` has to be tested as well.
    if (!hasStars || chosenStar >= firstStarForStore)
        return RateAppPopup::goToStore();
    // A low rating also counts as done, so that the player isn't asked again.
    GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::KEY_PLAYSTORE_RATING_DONE, 1);
    BaseSceneManager::getInst()->showToastMessage(translated("Thank you for your feedback!"), thanksSeconds, 0,
                                                  EToastStyle::MID_TOP_BAR);
}
