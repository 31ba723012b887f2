/*
 * Declares a popup whose two buttons share a single callback. The callback gets the pressed button
 * and can tell left from right by its tag. It can be set once create or show has returned the
 * popup, and dropCallbacks clears it.
 */
#pragma once

#include "app_core/ui_core/Hold.h"
#include "app_core/ui_core/Popup.h"

// A message popup that is built in code, with two buttons, which have the tags 1 and 2. Nothing opens it; the game uses
// GenericTwoButtonPopupV2.
class GenericTwoButtonPopup : public Popup {
public:
    static constexpr const char* defaultButtonImage = "csd_resources/ui/popup/button.png";

    static engine::RefPtr<GenericTwoButtonPopup> create(const std::string& text, const std::string& title,
                                                        const std::string& left, const std::string& right,
                                                        const std::string& image = defaultButtonImage);
    static engine::RefPtr<GenericTwoButtonPopup> show(const std::string& title, const std::string& text,
                                                      const std::string& left, const std::string& right,
                                                      const std::string& image = defaultButtonImage);
    // The tag is given to the popup itself, not to a button. This overload always uses the default
    // button image.
    static engine::RefPtr<GenericTwoButtonPopup> show(int nodeTag, const std::string& title, const std::string& text,
                                                      const std::string& left, const std::string& right);

    // The shorter overload forwards to this one, so an override of this one serves both.
    virtual bool initWithText(const std::string& text, const std::string& title, const std::string& left,
                              const std::string& right, const std::string& image);
    virtual bool initWithText(const std::string& text, const std::string& title, const std::string& left,
                              const std::string& right);
    // Replaces any earlier callback. With an empty one, a tap on either button just closes the
    // popup.
    void setButtonCallback(std::function<void(engine::Widget*)> callback) { buttonCallback = std::move(callback); }
    // Calls the member function on the target with the pressed button.
    template <typename T, typename M>
    void setButtonCallback(T* target, M member) {
        buttonCallback = hold(target, member);
    }

    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

protected:
    void dropCallbacks() override;

private:
    std::function<void(engine::Widget*)> buttonCallback;
};
