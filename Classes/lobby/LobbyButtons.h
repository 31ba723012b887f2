#pragma once

#include "engine/widgets/Widget.h"

#include <functional>
#include <unordered_map>

namespace engine {
class Button;
}

// An icon in one of the lobby's bars: a node from a scene file with a button in it. If one of them is missing there,
// its pointer is null, and functions that need it do nothing.
struct LobbyIcon {
    engine::Node* node = nullptr;
    engine::Button* button = nullptr;

    bool shows() const;
    // Shows or hides the sign that there is something new.
    void setNotification(bool shown) const;
    // Repeats an animation of a node's scene file.
    static void loop(engine::Node* node, const char* sceneFile, const char* animation);
    // Starts or stops an animation that draws attention to a node, by repeatedly enlarging and rotating it. If it's
    // already running, it isn't restarted.
    static void drawAttention(engine::Node* node, bool wanted, float scale);
};

// The buttons in the lobby's bars, and what they open. A tap counts only when the last finger is lifted, so that two
// fingers don't open two popups.
class LobbyButtons {
public:
    using Action = std::function<void()>;

    // Find a button or an icon below `parent`. A tap on it calls `open`.
    engine::Button* attach(engine::Node* parent, const char* name, Action open);
    LobbyIcon attachIcon(engine::Node* parent, const char* name, Action open);
    // Like attach(), but for the button behind an amount, such as the player's chips. It doesn't zoom when it's
    // pressed.
    void attachPlate(engine::Node* parent, const char* name, Action open);
    void attach(engine::Button* button, Action open);
    // Disconnects a button. Call it before the button is removed, since the release of a finger on it won't be reported
    // any more.
    void forget(const engine::Button* button);

    void click(const engine::Widget* sender, engine::ETouchPhase phase);
    // Opens a popup that explains why a button can't open anything now.
    static void showError(const std::string& text);

private:
    engine::Widget::TouchFn dispatcher();

    std::unordered_map<const engine::Widget*, Action> actions;
    // Number of fingers that are on the buttons.
    int touchCounter = 0;
};
