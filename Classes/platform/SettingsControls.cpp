/*
 * Connects the checkboxes and login buttons of a settings screen to the stored settings, so that a
 * tap saves its choice at once. attach() finds the checkboxes and installs their handlers, and
 * refresh() goes the other way and copies the stored values back to them. Switches carry their own
 * getter and setter, while languages go through onLanguage(), which also loads the new texts and
 * then tells the screen. The screen passes its taps to click(), which handles just the two buttons
 * given to attachLogin().
 */
#include "Classes/platform/SettingsControls.h"

#include "Classes/platform/FacebookHelper.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/settings/Editions.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"

namespace {

constexpr const char* tapSound = "sounds/tap3.mp3";
constexpr float toastSeconds = 3;

using Box = std::pair<const char*, ELanguage>;
// The names must match the checkboxes in the scene file. A language whose checkbox isn't found is
// left out.
const std::vector<Box> teenPattiLanguages{{"hindi_check_box", ELanguage::HINDI},
                                          {"english_check_box", ELanguage::ENGLISH}};
const std::vector<Box> otherLanguages{{"portuguese_check_box", ELanguage::PORTUGUESE},
                                      {"english_check_box", ELanguage::ENGLISH},
                                      {"german_check_box", ELanguage::GERMAN},
                                      {"italian_check_box", ELanguage::ITALIAN},
                                      {"spanish_check_box", ELanguage::SPANISH}};

AppSettings& settings() {
    return AppSettings::getInstance();
}

} // namespace

const SettingsControls::Switch SettingsControls::sound{"game_sound_check_box",
                                                       [] { return settings().isGameSoundOn(); },
                                                       [](bool on) {
                                                           settings().setGameSoundOn(on);
                                                           GameSoundManager::getInstance().stopAllEffects();
                                                       }};
const SettingsControls::Switch SettingsControls::music{"background_music_check_box_0",
                                                       [] { return settings().isBGMusicOn(); },
                                                       [](bool on) {
                                                           settings().setBGMusicOn(on);
                                                           BaseSceneManager::getInst()->checkAndPlayBGMusic(false);
                                                       }};
const SettingsControls::Switch SettingsControls::vibration{
    "vibration_check_box", [] { return settings().isVibrationOn(); }, [](bool on) { settings().setVibrationOn(on); }};

void SettingsControls::attach(engine::Node* panel, std::vector<Switch> shown, std::function<void()> onLanguageChosen) {
    // onLanguage() calls this without checking it, so the screen must pass a real function. An
    // empty one would throw at the first choice of a language.
    languageChosen = std::move(onLanguageChosen);
    for (const auto& [name, language] : isTeenPattiEdition() ? teenPattiLanguages : otherLanguages)
        if (auto* box = ZvUI::find<engine::CheckBox>(panel, name)) {
            languages[language] = box;
            // The handler keeps a pointer to this object, which must therefore stay at the same
            // address as long as the checkbox can send events.
            box->onEvent([this, language = language](engine::Widget*, int event) { onLanguage(language, event); });
        }
    for (Switch& each : shown)
        if (auto* box = ZvUI::findOptional<engine::CheckBox>(panel, each.box)) {
            // The handler gets its own copy of the setter, because the switch itself is moved into
            // the list below. Moving it first would leave nothing to copy.
            box->onEvent([set = each.set](engine::Widget*, int event) {
                GameSoundManager::getInstance().playEffect(tapSound, false);
                set(event == engine::CheckBox::SELECTED);
            });
            switches.emplace_back(box, std::move(each));
        }
}

void SettingsControls::attachLogin(engine::Button* login, engine::Button* logout) {
    loginButton = login;
    logoutButton = logout;
}

// Selects the checkbox of the stored language and clears the others. If German is stored but the
// screen offers just Hindi and English, both stay clear.
void SettingsControls::refresh() {
    for (const auto& [language, box] : languages)
        box->setSelected(language == settings().getPreferedLanguage());
    for (const auto& [box, shown] : switches)
        box->setSelected(shown.isOn());
}

void SettingsControls::showLogin(bool canLogIn, bool canLogOut) const {
    if (loginButton)
        loginButton->setVisible(canLogIn);
    if (logoutButton)
        logoutButton->setVisible(canLogOut);
}

void SettingsControls::onLanguage(ELanguage language, int event) {
    GameSoundManager::getInstance().playEffect(tapSound, false);
    // A tap on the selected language would deselect it, but there must always be one, so select it again.
    if (event != engine::CheckBox::SELECTED) {
        // The entry exists, since attach() stores the checkbox before it installs the handler that
        // leads here.
        languages[language]->setSelected(true);
        return;
    }
    settings().setPreferedLanguage(language);
    // The texts must be loaded before the callback, which may redraw the screen with them. The
    // previous language's checkbox stays selected until the screen calls refresh().
    LocalizationManager::getInstance().setCurrentLanguageAndLoadData(language);
    languageChosen();
}

bool SettingsControls::click(engine::Widget* sender) {
    // The check for null comes first because the buttons may be null too. Without it, a null
    // sender would equal a missing login button and start a login.
    if (!sender || (sender != loginButton && sender != logoutButton))
        return false;
    if (sender == loginButton) {
        FacebookHelper::Ins().doLoginAndFetchUserInfo();
    } else {
        FacebookHelper::Ins().logout();
        BaseSceneManager::getInst()->showToastMessage(translated("You are logged out from facebook"), toastSeconds, 0,
                                                      EToastStyle{0}, true);
    }
    return true;
}
