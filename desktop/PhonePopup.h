#pragma once

#include "zvui/GenericTwoButtonPopupV2.h"

namespace desktop {

// Simulates a popup of the phone itself, for its store, permissions and accounts. It looks different from the game's
// popups, so that players can tell them apart.
class PhonePopup : public zvui::GenericTwoButtonPopupV2 {
public:
    // Receives the text of the tapped button, or an empty string if the popup was closed in another way. Called once,
    // on the main thread, after the popup is destroyed.
    using AnswerFn = std::function<void(const std::string& button)>;

    // Opens the popup with up to three buttons. The last one is for agreeing, such as "Buy". Main thread only.
    static void ask(const std::string& title, const std::string& text, const std::vector<std::string>& buttons,
                    AnswerFn answer);

    void refreshUIAndTranslations() override;

protected:
    ~PhonePopup() override;

private:
    bool hasThree = false;
    AnswerFn answer;
    std::string tapped;
};

} // namespace desktop
