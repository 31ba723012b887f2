#pragma once

#include "app_core/ui_core/ZvBaseControllerNode.h"

namespace engine {
class CheckBox;
}

// Keeps exactly one of several check boxes selected. Each box has a number and a text. The screen with the boxes must
// handle the taps and call one of the select functions.
class ZvSelectOneCheckboxController : public ZvBaseControllerNode {
public:
    static const std::string CONTROLLER_NODE_NAME;

    static engine::RefPtr<ZvSelectOneCheckboxController> create();

    void addCheckbox(engine::CheckBox* box, int32_t number, const std::string& text);
    // Call it before a list recreates its tiles. The selection is kept.
    void forgetCheckboxes() { choices.clear(); }
    // Sets the initial selection without playing the tap sound.
    void startWith(int32_t number);
    void selectCheckboxWithAssociatedInt(int32_t number);
    // Selects the box with this text. A selected number takes precedence, so call startWith(-1) first if there is one.
    void selectCheckboxWithAssociatedString(const std::string& text);

    void initUIElements() override;
    void refreshUI() override;
    std::string getControllerName() const override { return CONTROLLER_NODE_NAME; }

private:
    struct Choice {
        engine::RefPtr<engine::CheckBox> box;
        int32_t number;
        std::string text;
    };
    std::vector<Choice> choices;
    int32_t selectedNumber = -1;
    std::string selectedText;
};
