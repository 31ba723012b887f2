#include "app_core/ui_core/KeyboardLift.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/HeldTiles.h"
#include "engine/widgets/TextField.h"

namespace {

constexpr float heightWhileEditing = 0.75f;
// The node moves back this long after the keyboard has closed, and not before the player has lifted the finger from its
// buttons.
constexpr float secondsBeforeLowering = 0.2f;
constexpr const char* timer = "keyboard_lift";

} // namespace

void KeyboardLift::setNode(engine::Node* node) {
    moved = node;
    if (moved)
        restingY = moved->position().y;
}

void KeyboardLift::raise(const engine::TextField* field, bool mayComeDown) {
    if (!moved || !field || !engine::TextField::keyboardTakesRoom())
        return;
    moved->cancel(timer);
    const engine::Size size = field->size();
    const float middle = field->toWorld({size.width / 2, size.height / 2}).y;
    const float lift = heightWhileEditing * AppConfig::Ins().screenSize.height - middle;
    if (lift > 0 || mayComeDown)
        moved->setPositionY(moved->position().y + lift);
}

void KeyboardLift::lower() {
    if (!moved)
        return;
    moved->every(secondsBeforeLowering, timer, [node = moved, y = restingY](float) {
        if (isHeld(node))
            return;
        node->setPositionY(y);
        node->cancel(timer);
    });
}
