/*
 * Marks the boxes that match the current choice, which is a number or a text. Each way to choose
 * stores its value and ends in refreshUI(), which compares it with all registered boxes, so boxes
 * may be added before or after the choice.
 */
#include "app_core/ui_core/ZvSelectOneCheckboxController.h"

#include "app_core/ui_core/GameSoundManager.h"
#include "engine/widgets/CheckBox.h"

const std::string ZvSelectOneCheckboxController::CONTROLLER_NODE_NAME = "sample_node_controller";

engine::RefPtr<ZvSelectOneCheckboxController> ZvSelectOneCheckboxController::create() {
    return engine::makeAndInit<ZvSelectOneCheckboxController>();
}

void ZvSelectOneCheckboxController::initUIElements() {
    if (!parent())
        choices.clear();
}

void ZvSelectOneCheckboxController::addCheckbox(engine::CheckBox* box, int32_t number, const std::string& text) {
    if (!box)
        return;
    // A box that is added again replaces its old entry, so that only its newest number and text
    // count.
    std::erase_if(choices, [box](const Choice& choice) { return choice.box == box; });
    choices.push_back({box, number, text});
    refreshUI();
}

void ZvSelectOneCheckboxController::selectCheckboxWithAssociatedInt(int32_t number) {
    if (number != selectedNumber)
        GameSoundManager::getInstance().playEffect("sounds/tap3.mp3", false);
    startWith(number);
}

void ZvSelectOneCheckboxController::startWith(int32_t number) {
    selectedNumber = number;
    refreshUI();
}

void ZvSelectOneCheckboxController::selectCheckboxWithAssociatedString(const std::string& text) {
    selectedText = text;
    refreshUI();
}

void ZvSelectOneCheckboxController::refreshUI() {
    // -1 stands for no number, and only then does the text count. With neither set, the boxes keep
    // their state.
    const bool byText = selectedNumber == -1;
    if (byText && selectedText.empty())
        return;
    for (const Choice& choice : choices)
        choice.box->setSelected(byText ? choice.text == selectedText : choice.number == selectedNumber);
}
