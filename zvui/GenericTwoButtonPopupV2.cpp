#include "zvui/GenericTwoButtonPopupV2.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"
#include "zvui/PopupButton.h"

namespace zvui {

namespace {

constexpr const char* defaultCsb = "csd_resources/GenericTwoButtonPopup.csb";

// If a text leaves less than leastRoom free in its button, the button is widened until newRoom is free.
constexpr float leastRoom = 25;
constexpr float newRoom = 50;

// Heights, and the width of a picture. aroundText is the space above and below a text together. leastAlone is the
// smallest height for a text without a picture, and leastBesidePicture for a text next to one.
constexpr float aroundText = 20;
constexpr float leastAlone = 76;
constexpr float leastBesidePicture = 150;
constexpr float pictureWidth = 180;
constexpr float aboveNote = 10;

engine::RefPtr<GenericTwoButtonPopupV2> add(const engine::RefPtr<GenericTwoButtonPopupV2>& popup) {
    if (PopupManager* manager = PopupManager::getInstance())
        manager->addPopup(popup);
    return popup;
}

void write(engine::Text* label, const std::string& text) {
    if (label)
        label->setString(text);
}

void widenForText(engine::Button* button, engine::Text* label) {
    if (!button || !label)
        return;
    ZvUI::scaleToFitUITextUsingComExtension(label, true);
    const float text = label->size().width * label->scaleX();
    if (button->size().width - text >= leastRoom)
        return;
    button->setSize({text + newRoom, button->size().height});
    // Centre the text in the wider button, so that it's level with the text of the button next to it.
    if (!label->hasNormalizedPosition())
        label->setNormalizedPosition({0.5f, 0.5f});
}

} // namespace

engine::RefPtr<GenericTwoButtonPopupV2> GenericTwoButtonPopupV2::show(const PopupTexts& texts, ButtonFn onButton) {
    const auto popup = engine::make<GenericTwoButtonPopupV2>();
    const std::string path = texts.sceneFile.empty() ? defaultCsb : texts.sceneFile;
    if (!popup->initWithCSBAndText(path, texts.text, texts.title, texts.left, texts.right))
        return nullptr;
    popup->popupId = texts.id;
    if (texts.right.empty()) {
        popup->centerButtonText = texts.left;
        popup->setPopupMode(MODE::MODE_CENTER_BUTTON);
    }
    if (!texts.picture.empty())
        popup->showPicture(texts.picture);
    if (!texts.note.empty())
        popup->showNote(texts.note);
    popup->buttonCallback = std::move(onButton);
    return add(popup);
}

engine::RefPtr<GenericTwoButtonPopupV2> GenericTwoButtonPopupV2::showSceneFile(const std::string& path,
                                                                               const std::string& button, PopupID id) {
    const auto popup = show({.left = button, .sceneFile = path, .id = id});
    if (popup && button.empty())
        popup->setPopupMode(MODE::MODE_TWO_BUTTONS);
    return popup;
}

engine::RefPtr<GenericTwoButtonPopupV2> GenericTwoButtonPopupV2::showTextOnlyPopup(const std::string& path,
                                                                                   PopupID id) {
    const auto popup = engine::make<GenericTwoButtonPopupV2>();
    if (!popup->initWithCSBAndText(path, "", "", "", ""))
        return nullptr;
    popup->setPopupMode(MODE::MODE_TEXT_ONLY);
    popup->popupId = id;
    popup->setPopupOpenSound("");
    popup->setPopupCloseSound("");
    return add(popup);
}

bool GenericTwoButtonPopupV2::initWithText(const std::string& text, const std::string& title, const std::string& left,
                                           const std::string& right) {
    return initWithCSBAndText(defaultCsb, text, title, left, right);
}

bool GenericTwoButtonPopupV2::initWithCSBAndText(const std::string& path, const std::string& text,
                                                 const std::string& title, const std::string& left,
                                                 const std::string& right) {
    csbPath = path;
    specs = {path, "center_pop_in", "center_pop_out"};
    specs.repeatAnim = "animation0";
    mode = MODE::MODE_TWO_BUTTONS;
    buttonCallback = nullptr;
    titleText = title;
    centerText = text;
    leftText = left;
    rightText = right;
    autoClose = false;
    autoCloseDelay = 0;
    elapsed = 0;
    leastTextHeight = leastAlone;
    lowered = 0;
    noteText.clear();
    closeOnButtonClick = true;
    return SlideInPopup::init();
}

void GenericTwoButtonPopupV2::extractElementsFromCSB() {
    const auto findLabel = [this](const char* label, Box& box) {
        auto* found = ZvUI::findOptional<engine::Text>(bgNode, label, false);
        if (found)
            box = {found->size(), found->fontSize()};
        return found;
    };
    titleNode = findLabel("title_label", titleBox);
    centerLabel = findLabel("center_label", centerBox);
    noteLabel = findLabel("note_label", noteBox);
    textMiddle = centerLabel ? centerLabel->position().y : 0;

    const auto findButton = [this](const char* buttonName, int buttonTag, engine::Text*& label) {
        auto* found = ZvUI::findOptional<engine::Button>(bgNode, buttonName, false);
        if (!found)
            return found;
        ZvUI::attachTesselButton(
            found, [this](engine::Widget* sender, engine::ETouchPhase phase) { clickBase(sender, phase); });
        found->setTag(buttonTag);
        label = ZvUI::findOptional<engine::Text>(found, "text", false);
        return found;
    };
    leftButton = findButton("left_button", PopupButton::LEFT, leftLabel);
    rightButton = findButton("right_button", PopupButton::RIGHT, rightLabel);
    centerButton = findButton("center_button", PopupButton::CENTER, centerButtonLabel);
}

void GenericTwoButtonPopupV2::refreshUIAndTranslations() {
    const bool two = mode == MODE::MODE_TWO_BUTTONS;
    for (engine::Button* button : {leftButton, rightButton})
        if (button)
            button->setVisible(two);
    if (centerButton)
        centerButton->setVisible(!two);
    write(leftLabel, leftText);
    write(rightLabel, rightText);
    write(centerButtonLabel, centerButtonText);
    write(titleNode, titleText);
    write(centerLabel, centerText);
    write(noteLabel, noteText);
    if (noteLabel)
        noteLabel->setVisible(!noteText.empty());
    SlideInPopup::refreshUIAndTranslations();

    // Fit the buttons and texts after the translation, since the space they need depends on it.
    widenForText(centerButton, centerButtonLabel);
    widenForText(leftButton, leftLabel);
    widenForText(rightButton, rightLabel);
    const auto fit = [](engine::Text* label, const Box& box) {
        if (!label)
            return;
        label->setFontSize(box.fontSize);
        ZvAnimationUtils::changeFontSizeToFitRecursive(label, box.size);
    };
    fit(titleNode, titleBox);
    fit(noteLabel, noteBox);
    fit(centerLabel, {{centerBox.size.width, centerBox.size.height - noteHeight()}, centerBox.fontSize});
    fitHeight();
}

// Reduces the popup's height to what its text needs, and moves the title down by as much. Popups with their own scene
// file keep their height.
void GenericTwoButtonPopupV2::fitHeight() {
    if (csbPath != defaultCsb || !centerLabel || !titleNode || !closeButton)
        return;
    const float note = noteHeight();
    const float text = centerLabel->renderedSize().height;
    const float needed = std::max(leastTextHeight, text + note + aroundText);
    const float free = std::max(0.0f, centerBox.size.height - needed);
    const float change = free - lowered;
    lowered = free;
    bgNode->setSize({bgNode->size().width, bgNode->size().height - change});
    for (engine::Node* node : {static_cast<engine::Node*>(titleNode), static_cast<engine::Node*>(closeButton)})
        node->setPositionY(node->position().y - change);
    const float middle = textMiddle - free / 2;
    centerLabel->setPositionY(middle + note / 2);
    if (noteLabel)
        noteLabel->setPositionY(middle - (text + aboveNote) / 2);
    if (engine::Node* picture = bgNode->child("picture"))
        picture->setPositionY(middle);
}

// Returns the height of the note with the gap above it, or 0 if there is no note.
float GenericTwoButtonPopupV2::noteHeight() const {
    return noteLabel && !noteText.empty() ? noteLabel->renderedSize().height + aboveNote : 0;
}

void GenericTwoButtonPopupV2::showPicture(const std::string& name) {
    auto* picture = ZvUI::findOptional<engine::ImageView>(bgNode, "picture", false);
    if (!picture || !centerLabel || picture->visible())
        return;
    picture->setImage("csd_resources/ui/moments/" + name);
    picture->setVisible(true);
    centerLabel->setPositionX(centerLabel->position().x + pictureWidth / 2);
    centerBox.size.width -= pictureWidth;
    if (noteLabel) {
        noteLabel->setPositionX(centerLabel->position().x);
        noteBox.size.width = centerBox.size.width;
    }
    leastTextHeight = leastBesidePicture;
    refreshUIAndTranslations();
}

void GenericTwoButtonPopupV2::showNote(const std::string& text) {
    noteText = text;
    refreshUIAndTranslations();
}

// The popup doesn't slide in. Its animations open it in the middle of the screen.
void GenericTwoButtonPopupV2::setInAndOutPositions() {
    inPosition = {AppConfig::Ins().screenSize.width / 2, bgNode->position().y};
    outPosition = inPosition;
}

void GenericTwoButtonPopupV2::setPopupMode(MODE newMode) {
    mode = newMode;
    refreshUIAndTranslations();
}

void GenericTwoButtonPopupV2::setLeftButtonText(const std::string& text) {
    leftText = text;
    refreshUIAndTranslations();
}

void GenericTwoButtonPopupV2::setRightButtonText(const std::string& text) {
    rightText = text;
    refreshUIAndTranslations();
}

void GenericTwoButtonPopupV2::setCenterButtonText(const std::string& text) {
    centerButtonText = text;
    refreshUIAndTranslations();
}

void GenericTwoButtonPopupV2::setText(const std::string& text, int number) {
    write(ZvUI::findOptional<engine::Text>(bgNode, "text" + std::to_string(number), false), text);
}

void GenericTwoButtonPopupV2::setButtonZoomScale(float zoom) {
    for (engine::Button* button : {leftButton, rightButton, centerButton})
        if (button)
            button->setPressZoom(zoom);
}

void GenericTwoButtonPopupV2::enableAutoClose(float seconds) {
    autoCloseDelay = seconds;
    autoClose = true;
}

void GenericTwoButtonPopupV2::hideCloseButton() {
    if (closeButton)
        closeButton->setVisible(false);
}

void GenericTwoButtonPopupV2::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED)
        return;
    if (const ButtonFn callback = buttonCallback)
        callback(sender);
    if (closeOnButtonClick && sender && sender->tag() >= PopupButton::LEFT && sender->tag() <= PopupButton::CENTER)
        slideOut();
    SlideInPopup::click(sender, phase);
}

void GenericTwoButtonPopupV2::update(float dt) {
    elapsed += dt;
    checkAndAutoClose();
    SlideInPopup::update(dt);
}

void GenericTwoButtonPopupV2::checkAndAutoClose() {
    if (autoClose && elapsed > autoCloseDelay)
        slideOut();
}

void GenericTwoButtonPopupV2::dropCallbacks() {
    SlideInPopup::dropCallbacks();
    buttonCallback = nullptr;
}

} // namespace zvui
