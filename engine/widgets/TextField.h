#pragma once

#include "engine/drawing/Label.h"
#include "engine/widgets/Widget.h"

namespace engine {

class TextField;

// Decides whether the keyboard may open or close: onKeyboardUp is called before it opens, and onKeyboardDown before it
// closes. They return true to prevent this.
class TextFieldDelegate {
public:
    virtual ~TextFieldDelegate() = default;
    virtual bool onKeyboardUp(TextField*) { return false; }
    virtual bool onKeyboardDown(TextField*) { return false; }
    // Called before the back key closes the keyboard, which means that the player doesn't want what they typed.
    virtual void onTypingCancelled(TextField*) {}
};

// Line of text that the player can edit. A tap opens the keyboard. Unlike other widgets, it also notifies its delegate
// and callback if code opens or closes the keyboard, before the call returns.
class TextField : public Widget {
public:
    enum EEvent : int { ATTACHED = 0, DETACHED = 1, INSERTED = 2, DELETED = 3 };

    static RefPtr<TextField> create(const std::string& placeholder = "", const std::string& font = "",
                                    float fontSize = 20);
    bool init() override;

    const std::string& string() const { return text; }
    void setString(const std::string& text);
    const std::string& placeholder() const { return hint; }
    void setPlaceholder(const std::string& placeholder);
    Color placeholderColor() const { return hintColor; }
    void setPlaceholderColor(Color color);
    const std::string& font() const;
    void setFont(const std::string& path);
    float fontSize() const;
    void setFontSize(float size);
    EAlign align() const;
    void setAlign(EAlign align);
    // In characters; 0 = no limit.
    int maxLength() const { return longest; }
    void setMaxLength(int length) { longest = length; }
    bool masked() const { return hides; }
    void setMasked(bool masked);

    void openKeyboard();
    void closeKeyboard();
    bool isKeyboardOpen() const;
    // The field whose keyboard is open, or null.
    static TextField* active();
    // Returns whether the device's keyboard covers a part of the screen, so that a field below it has to move up.
    static bool keyboardTakesRoom();
    // For tests: sets what keyboardTakesRoom() returns.
    static void setKeyboardTakesRoom(bool takesRoom);
    void setDelegate(TextFieldDelegate* delegate) { asked = delegate; }

    // Appends typed text. Called for input from the keyboard.
    virtual void insert(std::string_view typed);
    virtual void eraseLast();
    virtual void returnPressed();
    virtual void backPressed();

    void setSize(Size size) override;
    void copyProperties(const Widget& from) override;
    void update(float dt) override;
    void onExit() override;

    TextField();

protected:
    ~TextField() override;
    RefPtr<Widget> createEmpty() const override;
    void onTapped() override;
    void onMissed() override;
    void draw() override;
    // Called when the keyboard has opened (true) or closed, after the delegate has agreed and before the onEvent
    // callback.
    virtual void onEditing(bool) {}

private:
    void refresh();
    void show(bool open);

    std::string text;
    std::string hint;
    RefPtr<Label> drawn;
    Color hintColor{160, 160, 160, 255};
    TextFieldDelegate* asked = nullptr;
    int longest = 0;
    bool hides = false;
    bool fitsText = true;
    float cursorTime = 0;
};

} // namespace engine
