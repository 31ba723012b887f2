#pragma once

#include "zvui/GenericTwoButtonPopupV2.h"

namespace desktop {

// The one popup in which the phone speaks, not the game: its store, its permissions, its accounts. It looks unlike the
// game's own and says so.
class PhonePopup : public zvui::GenericTwoButtonPopupV2 {
public:
    // Gets the text of the button that was tapped, or none when the popup went in any other way. It is called once, on
    // the main thread, after the popup has gone.
    using AnswerFn = std::function<void(const std::string& button)>;

    // With up to three buttons; the last one agrees. Main thread only.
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
