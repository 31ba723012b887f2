#pragma once

#include "engine/drawing/Label.h"
#include "engine/widgets/Widget.h"

namespace engine {

class TextField;

// Asked first when the keyboard opens or closes; true = refuse.
class TextFieldDelegate {
public:
    virtual ~TextFieldDelegate() = default;
    virtual bool onKeyboardUp(TextField*) { return false; }
    virtual bool onKeyboardDown(TextField*) { return false; }
    // The back key is about to close the keyboard: the player does not want what he typed.
    virtual void onTypingCancelled(TextField*) {}
};

// A line that the player types into; a tap opens the keyboard. Opening and closing it from code tells delegate and
// callback too, before the call returns.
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
    // In characters; 0 = free.
    int maxLength() const { return longest; }
    void setMaxLength(int length) { longest = length; }
    bool masked() const { return hides; }
    void setMasked(bool masked);

    void openKeyboard();
    void closeKeyboard();
    bool isKeyboardOpen() const;
    // The field whose keyboard is open, or null.
    static TextField* active();
    // Whether the device's keyboard lies on the screen, so that a field has to move up from under it.
    static bool keyboardTakesRoom();
    // For tests: as on a device that has one, or none.
    static void setKeyboardTakesRoom(bool takesRoom);
    void setDelegate(TextFieldDelegate* delegate) { asked = delegate; }

    // What the keyboard sends.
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
    // The keyboard opened or closed, after the delegate agreed and before the event.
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
