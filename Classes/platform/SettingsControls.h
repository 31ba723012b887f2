#pragma once

#include "app_core/text/ELanguage.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace engine {
class Button;
class CheckBox;
class Node;
class Widget;
} // namespace engine

// The controls that both settings screens share: a checkbox for each language, switches, and the buttons of the social
// login. Every choice is applied and saved immediately. Must be a member of the screen, since it points to the screen's
// nodes.
class SettingsControls {
public:
    struct Switch {
        const char* box;
        std::function<bool()> isOn;
        std::function<void(bool on)> set;
    };

    // Connects the checkboxes of the languages and the switches in the panel. Ignores switches whose checkbox is
    // missing.
    void attach(engine::Node* panel, std::vector<Switch> shown, std::function<void()> onLanguageChosen);
    // Sets the buttons of the social login. Both may be null.
    void attachLogin(engine::Button* login, engine::Button* logout);
    void refresh();
    void showLogin(bool canLogIn, bool canLogOut) const;
    // Logs the player in or out if `sender` is a button of the social login. Otherwise returns false.
    bool click(engine::Widget* sender);

    static const Switch sound;
    static const Switch music;
    static const Switch vibration;

private:
    void onLanguage(ELanguage language, int event);

    std::map<ELanguage, engine::CheckBox*> languages;
    std::vector<std::pair<engine::CheckBox*, Switch>> switches;
    std::function<void()> languageChosen;
    engine::Button* loginButton = nullptr;
    engine::Button* logoutButton = nullptr;
};
