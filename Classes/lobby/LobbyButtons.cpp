/*
 * Connects the lobby's buttons to their actions through one shared touch handler. The attach
 * methods store an action under its button's address, and click() looks it up when a touch ends. A
 * counter of open touches, shared by these buttons, makes sure that several fingers open just one
 * thing. LobbyIcon adds the animations and signs of a single icon.
 */
#include "Classes/lobby/LobbyButtons.h"

#include "Classes/qa/AdminEnablingTrick.h"
#include "Classes/qa/AdminPasswordEnterPopup.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/Decoration.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

// The number of taps, in the right order, that opens the admin login.
constexpr uint32_t adminTaps = 12;
constexpr uint8_t errorDimmer = 220;

// Climbs from the tapped node to its ancestors until a name matches, because an icon's own button
// is just called "button"; one inside "wheel_node" gives 2. Without a match, -1 is reported.
void countTowardsAdmin(const engine::Node* node) {
    constexpr std::string_view counted[] = {"buy", "settings_button", "wheel_node"};
    int kind = -1;
    for (; node && kind < 0; node = node->parent())
        if (const auto found = std::ranges::find(counted, node->name()); found != std::end(counted))
            kind = static_cast<int>(found - std::begin(counted));
    AdminEnablingTrick& trick = AdminEnablingTrick::inst();
    trick.onClickingInterface(kind);
    if (trick.counter == adminTaps)
        AdminPasswordEnterPopup::show();
}

} // namespace

bool LobbyIcon::shows() const {
    return node && button && node->visible() && button->visible();
}

void LobbyIcon::setNotification(bool shown) const {
    ZvUI::findAndSetNodeVisible(node, "notif_icon", shown);
}

void LobbyIcon::loop(engine::Node* node, const char* sceneFile, const char* animation) {
    ZvUI::runRepeatOrNonRepeatAnim(node, sceneFile, false, true, "", animation);
    Decoration::mark(node);
}

void LobbyIcon::drawAttention(engine::Node* node, bool wanted, float scale) {
    if (!node)
        return;
    // When attention is no longer wanted, this empties the list of actions, so the code goes on to
    // reset the scale and rotation that a beat may have left halfway.
    if (!wanted)
        node->stopAll();
    // A beat that is already running goes on undisturbed, so this can be called at each update.
    if (node->runningActions() > 0)
        return;
    node->setScale(scale);
    node->setRotation(0);
    if (wanted)
        ZvAnimationUtils::addHeartBeatAndRotateAnimationOnNode(node, true);
    Decoration::mark(node);
}

// The handler captures this object, which must therefore outlive the touches of its buttons.
engine::Widget::TouchFn LobbyButtons::dispatcher() {
    return [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); };
}

void LobbyButtons::attach(engine::Button* button, Action open) {
    if (!button)
        return;
    ZvUI::attachTesselButton(button, dispatcher());
    // Attaching the same button again replaces its action.
    actions[button] = std::move(open);
}

engine::Button* LobbyButtons::attach(engine::Node* parent, const char* name, Action open) {
    auto* button = ZvUI::find<engine::Button>(parent, name);
    attach(button, std::move(open));
    return button;
}

// Either pointer of the result may be null if the scene lacks that part.
LobbyIcon LobbyButtons::attachIcon(engine::Node* parent, const char* name, Action open) {
    engine::Node* node = ZvUI::findNodeWithName(parent, name);
    auto* button = ZvUI::find<engine::Button>(node, "button");
    attach(button, std::move(open));
    return {node, button};
}

void LobbyButtons::attachPlate(engine::Node* parent, const char* name, Action open) {
    auto* button = ZvUI::find<engine::Button>(parent, name);
    if (!button)
        return;
    button->onTouch(dispatcher());
    actions[button] = std::move(open);
}

void LobbyButtons::forget(const engine::Button* button) {
    actions.erase(button);
    // A button that goes away while pressed may never report the end of its touch. The count would
    // then stay above 0 and block later taps.
    touchCounter = 0;
}

void LobbyButtons::click(const engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase == engine::ETouchPhase::BEGAN)
        ++touchCounter;
    else if (phase != engine::ETouchPhase::MOVED)
        touchCounter = std::max(touchCounter - 1, 0);
    // Only the last finger to leave opens something: two touches count to 2, the first release
    // leaves 1 and is ignored, the second reaches 0. The lower limit of 0 absorbs a release whose
    // start wasn't counted.
    if (phase != engine::ETouchPhase::ENDED || touchCounter > 0 || !sender)
        return;
    // Comes before the lookup, so a tap counts even if its button has no action.
    if (AppConfig::Ins().adminModeAllowed)
        countTowardsAdmin(sender);
    const auto found = actions.find(sender);
    if (found == actions.end())
        return;
    // A copy, because the action may change the list.
    const Action open = found->second;
    open();
}

void LobbyButtons::showError(const std::string& text) {
    if (const auto popup = zvui::GenericTwoButtonPopupV2::show({.title = "Error!", .text = text}))
        popup->setBGLayerOpacity(errorDimmer);
}
