/*
 * Shows a popup whose scene file is chosen by the caller, so that one class serves all variations.
 * The path and the animation choice are stored first, and the overrides that the base class asks
 * for its scene and animations read them. The setters then fill in nodes by name, using the amount
 * writer of TeenPattiInfoPopup.
 */
#include "Classes/table/TeenPattiInfoPopup2.h"

#include "Classes/table/TeenPattiInfoPopup.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"

namespace {

// How far to the right the popup is while it's hidden.
constexpr float outside = 1000;

} // namespace

engine::RefPtr<TeenPattiInfoPopup2> TeenPattiInfoPopup2::show(const std::string& layout, bool firstAnimation,
                                                              const std::string& sound) {
    const auto popup = engine::make<TeenPattiInfoPopup2>();
    // A popup that can't be initialised is dropped here, before the manager gets to know it.
    if (!popup->init(layout, firstAnimation))
        return nullptr;
    popup->setPopupOpenSound(sound);
    if (PopupManager* manager = PopupManager::getInstance())
        manager->addPopup(popup);
    return popup;
}

bool TeenPattiInfoPopup2::init(const std::string& layout, bool firstAnimation) {
    // Set both fields before the base class's init, so that any override called from there already
    // sees them.
    layoutPath = layout;
    isFirstAnimation = firstAnimation;
    if (!SlideInPopup::init())
        return false;
    closeOnBackgroundTouch = true;
    return true;
}

void TeenPattiInfoPopup2::extractElementsFromCSB() {
    ZvUI::findAndSetNodeVisible(bgNode, "table_info_title", false);
}

SlideInPopup::AnimationCSBSpecs TeenPattiInfoPopup2::getSlideInOutAnimPaths() {
    AnimationCSBSpecs specs(layoutPath, "pop_in", "center_pop_out");
    // Both variants share the slide animations; only the animation that runs once differs.
    specs.nonRepeatAnim = isFirstAnimation ? "run_anim_nonrepeat1" : "run_anim_nonrepeat2";
    return specs;
}

void TeenPattiInfoPopup2::setInAndOutPositions() {
    const engine::Size screen = AppConfig::Ins().screenSize;
    // The first point is the screen's centre, the second lies 1000 to the right of it. On a screen
    // of 1280 x 720 that gives (640, 360) and (1640, 360).
    setInOutPosition({screen.width / 2, screen.height / 2}, {screen.width / 2 + outside, screen.height / 2});
}

void TeenPattiInfoPopup2::setBootAmount(int64_t amount) {
    TeenPattiInfoPopup::writeAmount(bgNode, "boot_amount", amount);
}

void TeenPattiInfoPopup2::setBlindLimit(int64_t turns) {
    TeenPattiInfoPopup::writeAmount(bgNode, "blind_amount", turns);
}

void TeenPattiInfoPopup2::setChaalLimit(int64_t amount) {
    TeenPattiInfoPopup::writeAmount(bgNode, "chaal_limit", amount);
}

void TeenPattiInfoPopup2::setPotLimit(int64_t amount) {
    TeenPattiInfoPopup::writeAmount(bgNode, "pot_limit", amount);
}

void TeenPattiInfoPopup2::setMinBuyIn(int64_t amount) {
    TeenPattiInfoPopup::writeAmount(bgNode, "min_buy_in", amount);
}

void TeenPattiInfoPopup2::setLocationName(const std::string& name) {
    ZvUI::setuiTextRecursive(bgNode, "location_name", name);
}

// Hiding the amount also swaps the titles: the buy-in title goes, and the general title, which
// extractElementsFromCSB hid at the start, appears.
void TeenPattiInfoPopup2::setMinBuyInVisible(bool visible) {
    ZvUI::findAndSetNodeVisible(bgNode, "min_buy_in", visible);
    ZvUI::findAndSetNodeVisible(bgNode, "min_buy_in_title", false);
    ZvUI::findAndSetNodeVisible(bgNode, "table_info_title", true);
}
