#pragma once

#include "app_core/ui_core/Hold.h"
#include "app_core/ui_core/SlideInPopup.h"
#include "zvui/PopupButton.h"

namespace engine {
class Text;
}

namespace zvui {

// The texts of a message or a question, by name.
struct PopupTexts {
    std::string title;
    std::string text;
    // Without a right text the popup has one button in the middle, with the left text.
    std::string left = "OK";
    std::string right;
    // Beside the text, for moments that deserve one; a file of csd_resources/ui/moments/.
    std::string picture;
    // Below the text, in smaller letters: what it costs, or what would help.
    std::string note;
};

// The popup that tells or asks something: a title, a text, and two buttons or one. The buttons have the tags of
// PopupButton. Also the base of popups that bring their own scene file and add to it.
class GenericTwoButtonPopupV2 : public SlideInPopup {
public:
    enum class MODE : int32_t { MODE_TWO_BUTTONS = 0, MODE_CENTER_BUTTON = 1, MODE_TEXT_ONLY = 2 };
    using ButtonFn = std::function<void(engine::Widget* button)>;

    // The one to use: the others differ in the order of equal types.
    static engine::RefPtr<GenericTwoButtonPopupV2> show(const PopupTexts& texts, ButtonFn onButton = nullptr);

    static engine::RefPtr<GenericTwoButtonPopupV2> show(const std::string& title, const std::string& text,
                                                        const std::string& left, const std::string& right);
    static engine::RefPtr<GenericTwoButtonPopupV2> show(int nodeTag, const std::string& title, const std::string& text,
                                                        const std::string& left, const std::string& right);
    static engine::RefPtr<GenericTwoButtonPopupV2> create(const std::string& text, const std::string& title,
                                                          const std::string& left, const std::string& right);
    static engine::RefPtr<GenericTwoButtonPopupV2> show(const std::string& csbPath, const std::string& text,
                                                        const std::string& title, const std::string& left,
                                                        const std::string& right, PopupID popupId);
    // Five texts: the scene file comes first.
    static engine::RefPtr<GenericTwoButtonPopupV2> show(const std::string& csbPath, const std::string& text,
                                                        const std::string& title, const std::string& left,
                                                        const std::string& right);
    static engine::RefPtr<GenericTwoButtonPopupV2> createTextOnlyPopup(const std::string& csbPath);
    static engine::RefPtr<GenericTwoButtonPopupV2> showTextOnlyPopup(const std::string& csbPath, PopupID popupId);

    void setPopupMode(MODE mode);
    void showPicture(const std::string& name);
    void showNote(const std::string& text);
    // These two show with the next refreshUIAndTranslations.
    void setTitleLabelText(const std::string& text) { titleText = text; }
    void setCenterLabelText(const std::string& text) { centerText = text; }
    void setLeftButtonText(const std::string& text);
    void setRightButtonText(const std::string& text);
    void setCenterButtonText(const std::string& text);
    // The node "text<number>" of popups that only show texts.
    void setText(const std::string& text, int number);
    void setButtonZoomScale(float zoom);
    // Counted from the initialisation.
    void enableAutoClose(float seconds);
    void setCloseOnButtonClick(bool closes) { closeOnButtonClick = closes; }
    void hideCloseButton();
    // Called with the clicked widget; the close button too, the back key not.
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
    // As the scene file has them: a text that was shrunk may be followed by a shorter one.
    struct Box {
        engine::Size size;
        float fontSize = 0;
    };
    Box titleBox;
    Box centerBox;
    Box noteBox;
    std::string noteText;
    float leastTextHeight = 0;
    // Of the room for text and note, as the scene file has it.
    float textMiddle = 0;
    // By how much the title stands lower than in the scene file.
    float lowered = 0;
};

} // namespace zvui
