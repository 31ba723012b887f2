/*
 * Edits a line of text with the keyboard and draws it with a cursor. At most one field is open at
 * a time, held in the file-wide pointer open. openKeyboard() and closeKeyboard() ask the delegate,
 * and show() then switches SDL's text input and notifies the subclass and the callback. Typed text
 * passes through insert(), which cleans and shortens it, and refresh() puts the text, the dots or
 * the placeholder into the label. The text is kept as valid UTF-8, which the unchecked utf8 calls
 * rely on.
 */
#include "engine/widgets/TextField.h"

#include "engine/app/App.h"
#include "engine/app/Window.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/SoftShapes.h"
#include "engine/widgets/EmptyWidget.h"

#include <SDL.h>
#include <utf8.h>

namespace engine {

namespace {

constexpr const char* maskSign = "\xe2\x80\xa2"; // a dot for each hidden character

// Period of the blinking cursor, which is visible for the first half.
constexpr float blinkSeconds = 1;
constexpr float cursorWidth = 2;

// The field whose keyboard is open. The pointer doesn't own it, so the destructor has to clear it.
TextField* open = nullptr;
// Empty until setKeyboardTakesRoom() is called. Until then, the answer comes from SDL.
std::optional<bool> setToTakeRoom;

void setOpen(TextField* field) {
    open = field;
    // Without a view, the field still counts as open or closed, but SDL's text input is left
    // alone.
    if (!hasView())
        return;
    if (!open) {
        SDL_StopTextInput();
        return;
    }
    window::placeInputMethod(open->toWorld({0, 0}));
    SDL_StartTextInput();
}

// Counts code points, not bytes: "é" as one code point is 1, though it takes two bytes. The text
// must be valid UTF-8, since the unchecked functions don't test it.
size_t lengthOf(const std::string& text) {
    return static_cast<size_t>(utf8::unchecked::distance(text.begin(), text.end()));
}

std::string validUtf8(std::string_view text) {
    std::string result;
    // Each invalid sequence becomes the replacement character U+FFFD, so the rest of the text
    // survives.
    utf8::replace_invalid(text.begin(), text.end(), std::back_inserter(result));
    return result;
}

} // namespace

TextField::TextField() : drawn(Label::create()) {
    drawn->setAnchor({0, 0});
    drawn->setVerticalAlign(EVerticalAlign::CENTER);
}

TextField::~TextField() {
    // Close the keyboard here too, since onExit isn't called for a field outside of the running scene.
    if (open == this)
        setOpen(nullptr);
}

RefPtr<TextField> TextField::create(const std::string& placeholder, const std::string& font, float fontSize) {
    auto field = makeAndInit<TextField>();
    field->drawn->setFont(font);
    field->drawn->setFontSize(fontSize);
    field->setPlaceholder(placeholder);
    return field;
}

bool TextField::init() {
    setTouchEnabled(true);
    // update() moves the cursor's time on and notices a hidden keyboard.
    startUpdates();
    refresh();
    return Widget::init();
}

void TextField::setString(const std::string& string) {
    // Text set by code is neither cut to the maximum length nor reported as an event, unlike text
    // from insert().
    text = validUtf8(string);
    refresh();
}
void TextField::setPlaceholder(const std::string& placeholder) {
    hint = placeholder;
    refresh();
}
void TextField::setPlaceholderColor(Color color) {
    hintColor = color;
}
const std::string& TextField::font() const {
    return drawn->font();
}
void TextField::setFont(const std::string& path) {
    drawn->setFont(path);
    refresh();
}
float TextField::fontSize() const {
    return drawn->fontSize();
}
void TextField::setFontSize(float size) {
    drawn->setFontSize(size);
    refresh();
}
EAlign TextField::align() const {
    return drawn->align();
}
void TextField::setAlign(EAlign align) {
    drawn->setAlign(align);
}
void TextField::setMasked(bool masked) {
    hides = masked;
    refresh();
}

void TextField::refresh() {
    if (text.empty()) {
        drawn->setString(hint);
    } else if (hides) {
        std::string dots;
        for (size_t i = lengthOf(text); i > 0; --i)
            dots += maskSign;
        drawn->setString(dots);
    } else {
        drawn->setString(text);
    }
    if (fitsText)
        Widget::setSize(drawn->renderedSize());
}

void TextField::setSize(Size size) {
    fitsText = false;
    Widget::setSize(size);
}

// The keyboard

bool TextField::keyboardTakesRoom() {
    // With Wayland, SDL reports a screen keyboard on every desktop.
    return setToTakeRoom.value_or(SDL_HasScreenKeyboardSupport() &&
                                  std::string_view(SDL_GetCurrentVideoDriver()) != "wayland");
}

void TextField::setKeyboardTakesRoom(bool takesRoom) {
    setToTakeRoom = takesRoom;
}

TextField* TextField::active() {
    return open;
}

bool TextField::isKeyboardOpen() const {
    return open == this;
}

void TextField::openKeyboard() {
    // The delegate and the callbacks may drop the last other reference to this field, so hold one
    // until the end.
    const RefPtr<TextField> self(this);
    if (open == this)
        return;
    if (open)
        open->closeKeyboard();
    // The other field's delegate may have refused to close it. Then open is still set, and this
    // field stays closed.
    if (open || (asked && asked->onKeyboardUp(this)))
        return;
    show(true);
}

void TextField::closeKeyboard() {
    const RefPtr<TextField> self(this);
    if (open != this || (asked && asked->onKeyboardDown(this)))
        return;
    show(false);
}

void TextField::show(bool opens) {
    // Change the state before notifying, so that isKeyboardOpen() already gives the new answer in
    // onEditing() and in the callback.
    setOpen(opens ? this : nullptr);
    cursorTime = 0;
    onEditing(opens);
    sendEvent(opens ? ATTACHED : DETACHED);
}

void TextField::insert(std::string_view typed) {
    std::string added = validUtf8(typed);
    // Drops control characters such as line breaks and tabs. The cast matters where char is
    // signed: the bytes of "é" would be negative and be dropped too.
    std::erase_if(added, [](char c) { return static_cast<unsigned char>(c) < ' '; });
    if (longest > 0) {
        // With a limit of 10 and 8 characters present, room is 2, so "abcd" is cut to "ab". The
        // min() keeps the unsigned difference at 0 if setString() has set a text longer than the
        // limit.
        const size_t room = static_cast<size_t>(longest) - std::min(static_cast<size_t>(longest), lengthOf(text));
        auto end = added.begin();
        for (size_t i = 0; i < room && end != added.end(); ++i)
            utf8::unchecked::next(end);
        added.erase(end, added.end());
    }
    if (added.empty())
        return;
    text += added;
    cursorTime = 0;
    refresh();
    sendEvent(INSERTED);
}

void TextField::eraseLast() {
    if (text.empty())
        return;
    auto last = text.end();
    // Steps back over a whole code point, so that a character of several bytes doesn't leave a
    // broken rest.
    utf8::unchecked::prior(last);
    text.erase(last, text.end());
    cursorTime = 0;
    refresh();
    sendEvent(DELETED);
}

void TextField::returnPressed() {
    closeKeyboard();
}

void TextField::backPressed() {
    const RefPtr<TextField> self(this);
    // The delegate hears of the cancelling while the field is still open, and can still refuse the
    // closing through onKeyboardDown().
    if (asked)
        asked->onTypingCancelled(this);
    closeKeyboard();
}

void TextField::onTapped() {
    openKeyboard();
}

void TextField::onMissed() {
    if (open == this)
        closeKeyboard();
}

void TextField::onExit() {
    // Close the keyboard without asking the delegate, since the field is leaving the scene.
    if (open == this)
        show(false);
    Widget::onExit();
}

// Drawing

void TextField::update(float dt) {
    Widget::update(dt);
    cursorTime += dt;
    // The player can hide a phone's keyboard with the back key, which only SDL receives.
    if (open == this && hasView() && !SDL_IsTextInputActive())
        backPressed();
}

void TextField::draw() {
    Renderer& renderer = Renderer::instance();
    const Size natural = drawn->renderedSize();
    const float room = size().width - natural.width - cursorWidth;
    // Keep the end of a long text visible while the player types.
    const float left = room < 0                    ? (open == this ? room : 0)
                       : align() == EAlign::LEFT   ? 0
                       : align() == EAlign::CENTER ? room / 2
                                                   : room;
    drawn->setPosition(left, (size().height - natural.height) / 2);

    const bool clip = room < 0;
    if (clip)
        renderer.pushClipInNode({0, 0, size().width, size().height});
    if (!text.empty()) {
        drawn->setColor(Color::white);
        renderer.drawPart(drawn);
    } else {
        // The placeholder's colour doesn't depend on the text's.
        const Color own = renderer.tint;
        // Keep the alpha, so that the placeholder fades with the field. The old tint is put back
        // afterwards, since the renderer is shared.
        renderer.tint = {255, 255, 255, own.a};
        drawn->setColor(hintColor);
        renderer.drawPart(drawn);
        renderer.tint = own;
    }
    if (open == this && std::fmod(cursorTime, blinkSeconds) < blinkSeconds / 2) {
        // In an empty field, the cursor stands 4 to the left of the placeholder, but not left of
        // the field's edge.
        const float at = text.empty() ? std::max(0.f, left - 2 * cursorWidth) : left + natural.width;
        drawPill({at, (size().height - fontSize()) / 2, cursorWidth, fontSize()}, Color::white);
    }
    if (clip)
        renderer.popClip();
}

RefPtr<Widget> TextField::createEmpty() const {
    return emptyWidget<TextField>("TextField");
}

void TextField::copyProperties(const Widget& from) {
    const auto* other = as<const TextField>(&from);
    if (other) {
        drawn->setFont(other->font());
        drawn->setFontSize(other->fontSize());
        setAlign(other->align());
        hint = other->hint;
        hintColor = other->hintColor;
        longest = other->longest;
        hides = other->hides;
        setString(other->text);
    }
    Widget::copyProperties(from);
    // Comes last, so that the flag is right even if the base class's copying calls setSize(),
    // which clears it.
    if (other)
        fitsText = other->fitsText;
}

} // namespace engine
