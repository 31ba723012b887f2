#pragma once

#include "app_core/ui_core/Hold.h"
#include "app_core/ui_core/Popup.h"

// A simple message popup that is built in code: a title, a text and an OK button.
class GenericTextPopup : public Popup {
public:
    static engine::RefPtr<GenericTextPopup> create(const std::string& text, const std::string& title);
    static engine::RefPtr<GenericTextPopup> show(const std::string& title, const std::string& text);
    static engine::RefPtr<GenericTextPopup> show(int nodeTag, const std::string& title, const std::string& text);
    static engine::RefPtr<GenericTextPopup> show(int nodeTag, const std::string& title, const std::string& text,
                                                 std::function<void()> onOk);

    virtual bool initWithText(const std::string& text, const std::string& title);
    // Called when the player taps OK. If it's set, the callback of setOkCallbackFunc() isn't called.
    virtual void setOkCallback(std::function<void(GenericTextPopup*)> callback) { okCallback = std::move(callback); }
    template <typename T, typename M>
    void setOkCallback(T* target, M member) {
        setOkCallback(hold(target, member));
    }
    virtual void setOkCallbackFunc(std::function<void()> callback) { okFunction = std::move(callback); }
    void addParticleEffect(const std::string& file, engine::Vec2 normalizedPosition);

    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

protected:
    void dropCallbacks() override;

private:
    std::function<void()> okFunction;
    engine::Button* okButton = nullptr;
    std::function<void(GenericTextPopup*)> okCallback;
};
