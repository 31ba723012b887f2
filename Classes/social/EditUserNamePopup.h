#pragma once

#include "app_core/ui_core/Popup.h"
#include "engine/widgets/EditBox.h"

#include <functional>

// A simple form in which players enter their name.
class EditUserNamePopup : public Popup, public engine::EditBoxDelegate {
public:
    static engine::RefPtr<EditUserNamePopup> create();
    static engine::RefPtr<EditUserNamePopup> show();
    // The callback receives the OK button, whose tag is 1.
    void setButtonCallback(std::function<void(engine::Widget*)> callback) { okCallback = std::move(callback); }

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    engine::Vec2 getPopUpPosition() override;
    bool canAdsBeShown() override { return false; }
    // Saves the text immediately.
    void editBoxTextChanged(engine::EditBox* box, const std::string& text) override;

protected:
    void dropCallbacks() override;

private:
    engine::Widget* okButton = nullptr;
    std::function<void(engine::Widget*)> okCallback;
};
