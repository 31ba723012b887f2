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

// What both settings screens have in common: a box for each language, switches, and the buttons of the social login.
// Every choice acts at once and is kept. The screen owns it and outlives none of its nodes.
class SettingsControls {
public:
    struct Switch {
        const char* box;
        std::function<bool()> isOn;
        std::function<void(bool on)> set;
    };

    // Switches whose box is missing are left out.
    void attach(engine::Node* panel, std::vector<Switch> shown, std::function<void()> onLanguageChosen);
    // In the panel that shows, which may lack them.
    void attachLogin(engine::Button* login, engine::Button* logout);
    void refresh();
    void showLogin(bool canLogIn, bool canLogOut) const;
    // False when it is none of the social login's.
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
