#pragma once

#include "app_core/ui_core/ZvBaseControllerNode.h"

namespace engine {
class CheckBox;
}

// Keeps one of several check boxes selected; each stands for a number and a text. The feature's own tap handler says
// which.
class ZvSelectOneCheckboxController : public ZvBaseControllerNode {
public:
    static const std::string CONTROLLER_NODE_NAME;

    static engine::RefPtr<ZvSelectOneCheckboxController> create();

    void addCheckbox(engine::CheckBox* box, int32_t number, const std::string& text);
    // Before a list makes its tiles anew. What was selected stays so.
    void forgetCheckboxes() { choices.clear(); }
    // What is selected to begin with: no tap is heard.
    void startWith(int32_t number);
    void selectCheckboxWithAssociatedInt(int32_t number);
    // Shows only while the selected number is -1.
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
