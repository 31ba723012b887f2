#pragma once

#include "app_core/ui_core/Hold.h"
#include "app_core/ui_core/SlideInPopup.h"
#include "zvui/PopupButton.h"

namespace engine {
class Text;
}

namespace zvui {

// What a message or question shows.
struct PopupTexts {
    std::string title;
    std::string text;
    // If `right` is empty, the popup has a single button in the middle, with the text of `left`.
    std::string left = "OK";
    std::string right;
    // A picture next to the text, for special moments. A file in csd_resources/ui/moments/.
    std::string picture;
    // A note in smaller letters below the text, such as a price or a hint.
    std::string note;
    // The popup's own scene file, or empty for the usual one. Its nodes have the same names as in the usual one, but
    // some may be missing.
    std::string sceneFile;
    PopupID id = PopupIDs::UNKNOWN;
};

// A popup for messages and questions, with a title, a text, and one or two buttons. PopupButton has the buttons' tags.
// Also the base class of popups with their own scene file.
class GenericTwoButtonPopupV2 : public SlideInPopup {
public:
    enum class MODE : int32_t { MODE_TWO_BUTTONS = 0, MODE_CENTER_BUTTON = 1, MODE_TEXT_ONLY = 2 };
    using ButtonFn = std::function<void(engine::Widget* button)>;

    // Returns null if the scene file can't be loaded.
    static engine::RefPtr<GenericTwoButtonPopupV2> show(const PopupTexts& texts, ButtonFn onButton = nullptr);
    // Opens a popup whose scene file has all its texts, except the one of its button. If `button` isn't empty, the
    // popup has a single button in the middle, with that text.
    static engine::RefPtr<GenericTwoButtonPopupV2>
    showSceneFile(const std::string& csbPath, const std::string& button = "", PopupID id = PopupIDs::UNKNOWN);
    static engine::RefPtr<GenericTwoButtonPopupV2> showTextOnlyPopup(const std::string& csbPath, PopupID popupId);

    void setPopupMode(MODE mode);
    void showPicture(const std::string& name);
    void showNote(const std::string& text);
    // setTitleLabelText() and setCenterLabelText() take effect at the next refreshUIAndTranslations().
    void setTitleLabelText(const std::string& text) { titleText = text; }
    void setCenterLabelText(const std::string& text) { centerText = text; }
    void setLeftButtonText(const std::string& text);
    void setRightButtonText(const std::string& text);
    void setCenterButtonText(const std::string& text);
    // Sets the text of the node "text<number>". For popups that only show texts.
    void setText(const std::string& text, int number);
    void setButtonZoomScale(float zoom);
    // Closes the popup automatically this many seconds after its initialisation.
    void enableAutoClose(float seconds);
    void setCloseOnButtonClick(bool closes) { closeOnButtonClick = closes; }
    void hideCloseButton();
    // Sets the callback for clicks, which gets the clicked widget. It's also called for the close button, but not for
    // the back key.
    template <typename T, typename M>
    void setButtonCallback(T* target, M member) {
        buttonCallback = hold(target, member);
    }
    void setClaimCallbackType2(ButtonFn fn) { buttonCallback = std::move(fn); }

    virtual bool initWithText(const std::string& text, const std::string& title, const std::string& left,
                              const std::string& right);
    virtual bool initWithCSBAndText(const std::string& csbPath, const std::string& text, const std::string& title,
                                    const std::string& left, const std::string& right);
    virtual void checkAndAutoClose();

    void update(float dt) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    std::string getCSBFilePath() override { return csbPath; }
    void extractElementsFromCSB() override;
    void refreshUIAndTranslations() override;
    void setInAndOutPositions() override;
    AnimationCSBSpecs getSlideInOutAnimPaths() override { return specs; }

protected:
    void dropCallbacks() override;

    engine::Text* titleNode = nullptr;
    engine::Text* centerLabel = nullptr;
    engine::Button* leftButton = nullptr;
    engine::Button* rightButton = nullptr;
    engine::Button* centerButton = nullptr;
    ButtonFn buttonCallback;
    std::string titleText;
    std::string centerText;
    std::string leftText;
    std::string rightText;
    std::string centerButtonText;
    bool closeOnButtonClick = true;
    MODE mode = MODE::MODE_TWO_BUTTONS;
    std::string csbPath;
    AnimationCSBSpecs specs;

private:
    void fitHeight();
    float noteHeight() const;

    engine::Text* noteLabel = nullptr;
    engine::Text* leftLabel = nullptr;
    engine::Text* rightLabel = nullptr;
    engine::Text* centerButtonLabel = nullptr;
    bool autoClose = false;
    float autoCloseDelay = 0;
    float elapsed = 0;
    // Original sizes from the scene file, to which each new text is fitted.
    struct Box {
        engine::Size size;
        float fontSize = 0;
    };
    Box titleBox;
    Box centerBox;
    Box noteBox;
    std::string noteText;
    float leastTextHeight = 0;
    // The vertical middle of the space for text and note in the scene file.
    float textMiddle = 0;
    // How much lower the title is than in the scene file.
    float lowered = 0;
};

} // namespace zvui
