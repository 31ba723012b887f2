#include "engine/app/Window.h"

#include "engine/app/App.h"
#include "engine/app/SoftwareFrames.h"
#include "engine/core/Core.h"
#include "engine/drawing/Pixels.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Textures.h"
#include "engine/input/KeyEvent.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/store/Store.h"
#include "engine/widgets/TextField.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <SDL.h>
#include <malloc.h>
#include <utf8.h>

namespace engine {

namespace {

// Lets all threads share one heap, which must be decided before they start. Pictures are decoded on other threads, and
// the driver then copies them on the main thread. With one heap, each copy reuses the memory of earlier pictures. The
// first access to new memory is slow. The C library of phones has no such setting.
#ifdef M_ARENA_MAX
[[maybe_unused]] const int sharedHeap = mallopt(M_ARENA_MAX, 1);
#endif

// The mouse counts as finger 0. Real fingers get the numbers above it.
constexpr int mouseFinger = 0;

// Aspect ratios of phones' screens, for which the game's screens are made.
constexpr float widePhone = 20.f / 9;
constexpr float usualPhone = 16.f / 9;

// Height of a usual title bar, in pixels.
constexpr float titleBar = 40;

constexpr const char* widthKey = "window_width";
constexpr const char* heightKey = "window_height";
constexpr const char* maximisedKey = "window_maximised";

struct View {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::string icon;
    bool remembersSize = false;
    bool seen = false;
    // Whether no graphics card draws the frames (see SoftwareFrames.h).
    bool inSoftware = false;
    int64_t shownFrames = 0;
    // The size of the picture, in pixels.
    Size frame{1266, 585};
    // A size with the picture's aspect ratio, which is kept if the window is resized.
    Size shape = frame;
    // The size of the whole window, in pixels.
    Size outer = frame;
    Size design;
    // The system's ids of the fingers that are down. Null marks a free place.
    std::vector<std::optional<SDL_FingerID>> fingers;
    // The first half of a character whose second half is in the next text event (see type()).
    std::string halfCharacter;
    // Whether Ctrl is down, so that a letter is a command. Not for AltGr, which some remote desktops send as Ctrl+Alt.
    bool command = false;
};

// Never destroyed. The system closes the window when the process ends.
View& view() {
    static auto& one = *new View;
    return one;
}

bool isOffscreen() {
    return std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen";
}

// Converts a position in the window, from (0, 0) at the top left to (1, 1), to scene coordinates.
Vec2 toScene(float x, float y) {
    const View& v = view();
    const Size visible = visibleSize();
    const Vec2 origin = window::pictureOrigin();
    return {(x * v.outer.width - origin.x) / v.frame.width * visible.width,
            ((1 - y) * v.outer.height - origin.y) / v.frame.height * visible.height};
}

// Adds borders instead of distorting the picture.
void fitPicture(Size window) {
    View& v = view();
    if (window.width <= 0 || window.height <= 0)
        return;
    const float scale = std::min(window.width / v.shape.width, window.height / v.shape.height);
    v.outer = window;
    v.frame = {std::round(v.shape.width * scale), std::round(v.shape.height * scale)};
}

Vec2 mouseToScene(int x, int y) {
    int width = 1;
    int height = 1;
    SDL_GetWindowSize(view().window, &width, &height);
    return toScene(static_cast<float>(x) / static_cast<float>(std::max(width, 1)),
                   static_cast<float>(y) / static_cast<float>(std::max(height, 1)));
}

// Returns a small number that the finger keeps while it's down.
int fingerNumber(SDL_FingerID id) {
    auto& fingers = view().fingers;
    auto found = std::find(fingers.begin(), fingers.end(), id);
    if (found == fingers.end())
        found = std::find(fingers.begin(), fingers.end(), std::nullopt);
    if (found == fingers.end())
        found = fingers.insert(found, id);
    *found = id;
    return mouseFinger + 1 + static_cast<int>(found - fingers.begin());
}

void readFinger(const SDL_TouchFingerEvent& event) {
    // On phones, SDL also reports the mouse as a finger.
    if (event.touchId == SDL_MOUSE_TOUCHID)
        return;
    auto& touches = TouchDispatcher::instance();
    const Vec2 where = toScene(event.x, event.y);
    const int finger = fingerNumber(event.fingerId);
    if (event.type == SDL_FINGERDOWN)
        touches.began(finger, where);
    else if (event.type == SDL_FINGERMOTION)
        touches.moved(finger, where);
    else {
        view().fingers[static_cast<size_t>(finger - mouseFinger - 1)].reset();
        // SDL reports cancelled touches as lifted fingers. A phone's activity marks them with a negative pressure.
        if (event.pressure < 0)
            touches.cancelled(finger);
        else
            touches.ended(finger, where);
    }
}

// Types a text from SDL. On a phone, that is in Java's own UTF-8, which writes characters above U+FFFF, such as emoji,
// as two halves of three bytes each. SDL splits a long text into several events, sometimes between such halves.
void type(const char* part) {
    const std::string text = std::exchange(view().halfCharacter, "") + part;
    const auto byte = [&](size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0U; };
    const auto isHalf = [&](size_t i, unsigned kind) { return byte(i) == 0xED && (byte(i + 1) & 0xF0) == kind; };
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        if (isHalf(i, 0xA0) && i + 3 == text.size()) {
            view().halfCharacter = text.substr(i);
            break;
        }
        if (isHalf(i, 0xA0) && isHalf(i + 3, 0xB0)) {
            const unsigned bits = (byte(i + 1) & 0xF) << 16 | (byte(i + 2) & 0x3F) << 10 | (byte(i + 4) & 0xF) << 6 |
                                  (byte(i + 5) & 0x3F);
            utf8::unchecked::append(0x10000 + bits, std::back_inserter(result));
            i += 5;
        } else {
            result += text[i];
        }
    }
    TouchDispatcher::instance().typed(result);
}

// Joins the lines of a copied text, since a line break would close the text field.
std::string joinLines(const char* text) {
    std::string joined;
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        std::erase(line, '\r');
        joined += (joined.empty() || line.empty() ? "" : " ") + line;
    }
    return joined;
}

void readKey(const SDL_KeyboardEvent& event) {
    auto& touches = TouchDispatcher::instance();
    const SDL_Keycode key = event.keysym.sym;
    // Keyboards for other scripts have no V, but a letter of their own in its place.
    const bool isV = key == SDLK_v || (key > 0x7f && event.keysym.scancode == SDL_SCANCODE_V);
    view().command = (event.keysym.mod & KMOD_CTRL) && !(event.keysym.mod & (KMOD_ALT | KMOD_MODE));
    if (event.type == SDL_KEYUP) {
        if (key == SDLK_ESCAPE || key == SDLK_AC_BACK)
            touches.keyReleased(backKey);
        else if (key == SDLK_RETURN || key == SDLK_KP_ENTER)
            touches.keyReleased(enterKey);
    } else if (key == SDLK_BACKSPACE) {
        touches.erased();
    } else if (key == SDLK_RETURN || key == SDLK_KP_ENTER) {
        touches.typed("\n");
    } else if (isV && view().command) {
        char* text = SDL_GetClipboardText();
        type(joinLines(text).c_str());
        SDL_free(text);
    }
}

// Returns whether the event is a key whose own text may be the next event. Other text comes from an input method, which
// completes it if the player presses Return, Backspace or Space. SDL reports that key first, so the text must be moved
// before it. Phones always report both in the right order.
bool canType(const SDL_Event& event) {
    const SDL_Keycode key = event.key.keysym.sym;
    return event.type == SDL_KEYDOWN && key != SDLK_RETURN && key != SDLK_KP_ENTER && key != SDLK_BACKSPACE &&
           key != SDLK_LSHIFT && key != SDLK_RSHIFT;
}

// Inserts the text that isn't complete yet. Called before a tap, which may close the text field or send its text. Not
// needed on a phone, where SDL passes on each letter immediately. There, it would hide the keyboard and show it again.
void completeText() {
    if (!SDL_IsTextInputActive() || TextField::keyboardTakesRoom())
        return;
    SDL_StopTextInput();
    SDL_StartTextInput();
    // The input method is another program. It responds within a few milliseconds, but only if there is such text.
    for (int tries = 4; tries > 0 && !SDL_HasEvent(SDL_TEXTINPUT); --tries) {
        SDL_Delay(5);
        SDL_PumpEvents();
    }
    for (SDL_Event event; SDL_PeepEvents(&event, 1, SDL_GETEVENT, SDL_TEXTINPUT, SDL_TEXTINPUT) > 0;)
        type(event.text.text);
}

void readWheel(const SDL_MouseWheelEvent& event) {
    if (event.which == SDL_TOUCH_MOUSEID)
        return;
    int x = 0;
    int y = 0;
    SDL_GetMouseState(&x, &y);
    TouchDispatcher::instance().wheelTurned(mouseToScene(x, y), {event.preciseX, event.preciseY});
}

void readWindow(const SDL_WindowEvent& event) {
    // The window may have been uncovered, resized or restored, so the next frame must be drawn completely.
    Renderer::instance().forgetFrame();
    if (event.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
        int width = 0;
        int height = 0;
        SDL_GL_GetDrawableSize(view().window, &width, &height);
        fitPicture({static_cast<float>(width), static_cast<float>(height)});
        if (view().inSoftware)
            softwareFrames::resize(view().window);
    } else if (event.event == SDL_WINDOWEVENT_FOCUS_LOST) {
        TouchDispatcher::instance().cancelAll();
    } else if (event.event == SDL_WINDOWEVENT_MINIMIZED) {
        enterBackground();
    } else if (event.event == SDL_WINDOWEVENT_RESTORED && !isQuitting()) {
        // If a phone closes the app in the background, SDL sends this after SDL_QUIT, but without a graphics context.
        enterForeground();
    } else if (event.event == SDL_WINDOWEVENT_CLOSE) {
        closeWindow();
        // If the game asks first, the player must see it, also if another window covers this one.
        if (!isQuitting())
            SDL_RaiseWindow(view().window);
    }
}

void read(const SDL_Event& event) {
    auto& touches = TouchDispatcher::instance();
    switch (event.type) {
    case SDL_QUIT:
        quit();
        break;
    case SDL_WINDOWEVENT:
        readWindow(event.window);
        break;
    case SDL_APP_LOWMEMORY:
        // In the background, phones take away the graphics context, without which textures can't be deleted.
        if (!isLoopStopped())
            purgeUnusedTextures();
        break;
    case SDL_RENDER_DEVICE_RESET:
        // Phones can take the graphics context from an app in the background.
        Renderer::instance().contextReplaced();
        break;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        readKey(event.key);
        break;
    case SDL_TEXTINPUT:
        if (!view().command)
            type(event.text.text);
        break;
    case SDL_FINGERDOWN:
        completeText();
        readFinger(event.tfinger);
        break;
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        readFinger(event.tfinger);
        break;
    case SDL_MOUSEBUTTONDOWN:
        completeText();
        if (event.button.button == SDL_BUTTON_LEFT && event.button.which != SDL_TOUCH_MOUSEID)
            touches.began(mouseFinger, mouseToScene(event.button.x, event.button.y));
        break;
    case SDL_MOUSEMOTION:
        if ((event.motion.state & SDL_BUTTON_LMASK) && event.motion.which != SDL_TOUCH_MOUSEID)
            touches.moved(mouseFinger, mouseToScene(event.motion.x, event.motion.y));
        break;
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT && event.button.which != SDL_TOUCH_MOUSEID)
            touches.ended(mouseFinger, mouseToScene(event.button.x, event.button.y));
        break;
    case SDL_MOUSEWHEEL:
        readWheel(event.wheel);
        break;
    default:
        break;
    }
}

// SDL forgets that a window is maximised when that was minimised in between, and never knows that the window manager
// shows it in full screen.
bool fillsScreen() {
    SDL_Window* window = view().window;
    SDL_Rect screen{};
    if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &screen) != 0)
        return false;
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(window, &width, &height);
    int top = 0;
    int left = 0;
    int bottom = 0;
    int right = 0;
    SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
    return left + width + right >= screen.w && top + height + bottom >= screen.h;
}

// Also called for a minimised window, which keeps the size that it will have again.
void saveSize() {
    const bool maximised = (SDL_GetWindowFlags(view().window) & SDL_WINDOW_MAXIMIZED) || fillsScreen();
    store().setBool(maximisedKey, maximised);
    // A maximised window keeps its earlier size, for the player who reduces it again.
    if (!maximised) {
        int width = 0;
        int height = 0;
        SDL_GetWindowSize(view().window, &width, &height);
        store().setInt(widthKey, width);
        store().setInt(heightKey, height);
    }
    store().flush();
}

// Returns the wanted size, reduced to fit the screen if necessary. Keeps the aspect ratio.
Size windowSize(Size wanted) {
    SDL_Rect screen{};
    if (isOffscreen() || SDL_GetDisplayUsableBounds(0, &screen) != 0 || screen.w <= 0 || screen.h <= 0)
        return wanted;
    const Size room{static_cast<float>(screen.w), static_cast<float>(screen.h)};
    if (wanted.width <= room.width && wanted.height <= room.height)
        return wanted;
    const float scale = std::min(room.width / wanted.width, (room.height - titleBar) / wanted.height);
    return {std::floor(wanted.width * scale), std::floor(wanted.height * scale)};
}

// Waits until the window has another size, half a second at most.
void awaitOtherSize(Size old) {
    int width = 0;
    int height = 0;
    for (int tries = 50; tries > 0; --tries) {
        SDL_PumpEvents();
        SDL_GetWindowSize(view().window, &width, &height);
        if (width != static_cast<int>(old.width) || height != static_cast<int>(old.height))
            return;
        SDL_Delay(10);
    }
}

void showIcon() {
    View& v = view();
    Pixels picture = v.icon.empty() ? Pixels() : Pixels::load(v.icon);
    if (picture.empty() || picture.format != Pixels::EFormat::RGBA)
        return;
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(picture.data.data(), picture.width, picture.height, 32,
                                                           picture.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(v.window, icon);
    SDL_FreeSurface(icon);
}

// Restarts SDL's video subsystem, which only then reads the hint.
bool startVideo(bool withEGL) {
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, withEGL ? "1" : "0");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0)
        return true;
    log("view: cannot initialise the video driver: %s", SDL_GetError());
    return false;
}

bool has24BitsPerPixel() {
    SDL_DisplayMode screen{};
    return SDL_GetDesktopDisplayMode(0, &screen) == 0 && SDL_BITSPERPIXEL(screen.format) == 24;
}

bool openWindow(const std::string& title, Size wanted) {
    View& v = view();
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
#ifdef __ANDROID__
    // Hide the system's bars, which would cover the edges of the picture.
    flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
#endif
    if (v.remembersSize) {
        const int width = store().getInt(widthKey);
        const int height = store().getInt(heightKey);
        // Ignore damaged values. The player couldn't find a tiny window.
        if (width >= 320 && width <= 7680 && height >= 200 && height <= 4320)
            wanted = {static_cast<float>(width), static_cast<float>(height)};
        if (store().getBool(maximisedKey))
            flags |= SDL_WINDOW_MAXIMIZED;
    }
    const Size size = windowSize(wanted);
    v.window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                static_cast<int>(size.width), static_cast<int>(size.height), flags);
    v.context = v.window ? SDL_GL_CreateContext(v.window) : nullptr;
    if (v.context) {
        // Some window managers maximise a window only after it has opened. The picture's shape depends on its size.
        if (flags & SDL_WINDOW_MAXIMIZED)
            awaitOtherSize(size);
        return true;
    }
    log("view: cannot create the window or its OpenGL context: %s", SDL_GetError());
    if (v.window)
        SDL_DestroyWindow(std::exchange(v.window, nullptr));
    return false;
}

} // namespace

bool createView(const std::string& title, const Rect& rect) {
    View& v = view();
    if (v.window)
        return true;
    // Don't let SDL block the program in the background, since posted tasks must run there too.
    SDL_SetHint(SDL_HINT_ANDROID_BLOCK_ON_PAUSE, "0");
    // Don't ignore the click with which the player comes from another window. It may be a move in a short turn.
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    // Let the input method show the text that isn't complete yet, since text fields don't.
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");
    // Let the game ask before its window is closed. SDL_QUIT then only comes from the system.
    SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
    // Desktops show this name as the program that keeps the screen on.
    SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());
    // Prefer EGL, since it can report the age of a buffer. Some displays support only GLX, and with EGL the colours are
    // wrong on screens with 16 or 30 bits per pixel.
    const auto open = [&] { return openWindow(title, {rect.width, rect.height}); };
    const bool opened = (startVideo(true) && has24BitsPerPixel() && open()) || (startVideo(false) && open()) ||
                        (startVideo(true) && open());
    if (!opened)
        return false;
    showIcon();
    // No input method until a text field opens the keyboard.
    SDL_StopTextInput();
    v.seen = v.seen || !isOffscreen();
    SDL_GL_SetSwapInterval(1);
    v.inSoftware = softwareFrames::areUsed(v.window);
    // Receive the size that the window manager has chosen.
    if (v.remembersSize)
        SDL_PumpEvents();
    int width = 0;
    int height = 0;
    SDL_GL_GetDrawableSize(v.window, &width, &height);
    const Size size{static_cast<float>(width), static_cast<float>(height)};
    setFrameSize(size);
    if (v.remembersSize) {
        v.shape = {std::clamp(size.width / size.height, usualPhone, widePhone), 1};
        fitPicture(size);
        onAppEvent(eventBackground, saveSize);
    } else if (height > width) {
        // A phone or tablet that is held upright shows the picture with borders until it's turned.
        v.shape = {size.height, size.width};
        fitPicture(size);
    }
    if (v.seen)
        Renderer::instance().prepare();
    return true;
}

bool hasView() {
    return view().context != nullptr;
}

Size frameSize() {
    return view().frame;
}

void setFrameSize(Size pixels) {
    if (pixels.width > 0 && pixels.height > 0)
        view().frame = view().shape = view().outer = pixels;
}

void setDesignSize(Size size) {
    view().design = size;
}

Size visibleSize() {
    const View& v = view();
    return v.design.width > 0 && v.design.height > 0 ? v.design : v.frame;
}

bool window::readInput() {
    if (!hasView())
        return false;
    bool any = false;
    std::vector<SDL_Event> events;
    for (SDL_Event event; SDL_PollEvent(&event);) {
        any = true;
        if (event.type == SDL_TEXTINPUT && !TextField::keyboardTakesRoom() &&
            (events.empty() || !canType(events.back())))
            type(event.text.text);
        else
            events.push_back(event);
    }
    for (const SDL_Event& event : events)
        read(event);
    return any;
}

bool window::hasInput() {
    if (!hasView())
        return false;
    SDL_PumpEvents();
    return SDL_HasEvents(SDL_FIRSTEVENT, SDL_LASTEVENT) == SDL_TRUE;
}

void window::present(const std::vector<Rect>& changed) {
    if (!isSeen())
        return;
    View& v = view();
    if (v.inSoftware)
        softwareFrames::show(v.window, changed);
    else
        SDL_GL_SwapWindow(v.window);
    ++v.shownFrames;
}

bool window::isDrawnInSoftware() {
    return view().inSoftware;
}

int window::bufferAge() {
    // There is only one buffer if there is no display or no graphics card.
    if (isOffscreen() || view().inSoftware)
        return 1;
    const EGLDisplay display = eglGetCurrentDisplay();
    const EGLSurface surface = eglGetCurrentSurface(EGL_DRAW);
    if (!display || !surface)
        return 0;
    EGLint age = 0;
    if (std::strstr(eglQueryString(display, EGL_EXTENSIONS), "EGL_EXT_buffer_age"))
        eglQuerySurface(display, surface, EGL_BUFFER_AGE_EXT, &age);
    // Some drivers don't report the age, but can keep the buffer's content. Then it's always the last frame.
    else if (eglSurfaceAttrib(display, surface, EGL_SWAP_BEHAVIOR, EGL_BUFFER_PRESERVED))
        age = 1;
    return age;
}

bool window::isSeen() {
    return view().seen && hasView();
}

void window::setSeen(bool seen) {
    view().seen = seen;
}

void window::setIcon(const std::string& picture) {
    view().icon = picture;
}

void window::rememberSize() {
    view().remembersSize = true;
}

void window::placeInputMethod(Vec2 point) {
    const View& v = view();
    const Size visible = visibleSize();
    const Vec2 origin = pictureOrigin();
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(v.window, &width, &height);
    const float x = (point.x / visible.width * v.frame.width + origin.x) / v.outer.width * static_cast<float>(width);
    const float y =
        (point.y / visible.height * v.frame.height + origin.y) / v.outer.height * static_cast<float>(height);
    const SDL_Rect rect{static_cast<int>(x), height - static_cast<int>(y), 1, 1};
    SDL_SetTextInputRect(&rect);
}

int64_t window::shownFrames() {
    return view().shownFrames;
}

Vec2 window::pictureOrigin() {
    const View& v = view();
    return {std::floor((v.outer.width - v.frame.width) / 2), std::floor((v.outer.height - v.frame.height) / 2)};
}

} // namespace engine
