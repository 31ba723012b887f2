/*
 * Drives the engine's main loop one step at a time and checks scene changes, the order of work in
 * a frame, background and quit handling, the window's size, touches and typed text. Input goes
 * through SDL's own event queue, so a pushed event has no effect until a later step() or a running
 * runApp() handles it. The engine's scene, scheduler, clock and store are shared by the whole
 * process. That is why the tests begin with startTest(), directly or through showTextField(),
 * except the one that lets runApp() do the whole run.
 */
#include "engine/app/App.h"

#include "engine/actions/Actions.h"
#include "engine/actions/Scheduler.h"
#include "engine/app/Scene.h"
#include "engine/app/Window.h"
#include "engine/device/Device.h"
#include "engine/drawing/ColorLayer.h"
#include "engine/drawing/Pixels.h"
#include "engine/drawing/Textures.h"
#include "engine/store/Store.h"
#include "engine/testing/Testing.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <numeric>

using namespace engine;
using namespace engine::testing;

namespace {

// Writes "x+ " before the base class enters and "x- " after it has left, so that the two marks
// enclose everything that Scene itself does in between. It keeps a reference to the string, which
// must therefore outlive the scene.
class Watched : public Scene {
public:
    Watched(char name, std::string& lines) : letter(name), record(lines) { init(); }
    void onEnter() override {
        record += letter + std::string("+ ");
        Scene::onEnter();
    }
    void onExit() override {
        Scene::onExit();
        record += letter + std::string("- ");
    }

private:
    char letter;
    std::string& record;
};

// Logs the calls that the engine makes to an app, each as a word with a space behind it, so that a
// test can compare their order with one string. Setting ready to false makes the app refuse to
// quit.
struct Recorded : App {
    bool onLaunch() override {
        record += "launch ";
        return true;
    }
    void onEnterBackground() override { record += "background "; }
    void onEnterForeground() override { record += "foreground "; }
    bool canQuit() override { return ready; }

    std::string record;
    bool ready = true;
};

// SDL copies a pushed event into its queue, so the local variable may go out of scope. The second
// argument matters only for SDL_WINDOWEVENT; other types, such as SDL_QUIT, leave it at its
// default.
void sendToWindow(uint32_t type, SDL_WindowEventID what = SDL_WINDOWEVENT_NONE) {
    SDL_Event event{.type = type};
    event.window.event = static_cast<Uint8>(what);
    SDL_PushEvent(&event);
}

// Sends a text as if an input method or a phone's keyboard had typed it.
void sendText(const char* text) {
    SDL_Event event{.type = SDL_TEXTINPUT};
    // SDL's array holds 32 bytes including the final zero, so a caller must split a longer text
    // into several calls.
    std::strcpy(event.text.text, text);
    SDL_PushEvent(&event);
}

// Starts a test with a scene that consists of a text field.
RefPtr<TextField> showTextField() {
    startTest();
    // ASSERT_TRUE can't stand here, because it returns without a value and this function has to
    // return the field.
    EXPECT_TRUE(createView("test", {0, 0, 100, 100}));
    const auto scene = Scene::create();
    const auto field = TextField::create();
    scene->addChild(field);
    showScene(scene);
    // The requested scene starts to run only in this step. Without it, the field would not yet
    // belong to a running scene when the test types into it.
    step();
    return field;
}

} // namespace

TEST(App, ShowsTheLastRequestedSceneInTheNextFrame) {
    startTest();
    std::string lines;
    const auto first = make<Watched>('1', lines);
    showScene(first);
    EXPECT_EQ(runningScene(), nullptr);
    step();
    EXPECT_EQ(runningScene(), first);

    const auto child = Node::create();
    first->addChild(child);
    child->run(delay(1));
    showScene(make<Watched>('2', lines));
    // This request replaces the previous one before a frame has taken it up. Scene 2 is thus never
    // entered, and the record goes from "1- " straight to "3+ ".
    showScene(make<Watched>('3', lines));
    // The scene changes in the next frame. Until then, the old one can still be used.
    EXPECT_TRUE(child->isRunning());
    step();
    EXPECT_FALSE(child->isRunning());
    EXPECT_EQ(child->runningActions(), 0);
    EXPECT_EQ(lines, "1+ 1- 3+ ");
}

TEST(App, NothingMovesInASceneThatWasLeft) {
    bool hasLeft = false;
    const auto leave = [&] {
        hasLeft = true;
        showScene(Scene::create());
    };
    // Each way calls leave() from another part of a frame: a posted task, an action or a timer.
    // Whichever part it is, the rest of the same frame must not move the old scene any more.
    const std::pair<const char*, std::function<void(Node*)>> ways[] = {
        {"a finger", [&](Node*) { onMainThread(leave); }},
        {"an action", [&](Node* first) { first->run(call(leave)); }},
        {"a timer", [&](Node* first) { first->once(0, "leave", [&](float) { leave(); }); }},
    };
    for (const auto& [what, prepare] : ways) {
        startTest();
        const auto old = Scene::create();
        showScene(old);
        step();
        const auto first = Node::create();
        const auto second = Node::create();
        old->addChild(first);
        old->addChild(second);
        int moves = 0;
        hasLeft = false;
        prepare(first);
        // Adding hasLeft counts 0 for calls before the change and 1 for calls after it. The action
        // and the timer may therefore run as often as they like until then, and moves still has to
        // end at 0.
        second->run(forever(call([&] { moves += hasLeft; })));
        second->every(0, "move", [&](float) { moves += hasLeft; });
        step();
        step();
        EXPECT_EQ(moves, 0) << what;
        EXPECT_FALSE(old->isRunning());
    }
}

TEST(App, RunsTasksThenActionsThenUpdatesInAFrame) {
    startTest();
    const auto scene = Scene::create();
    std::string order;
    int owner = 0;
    // The address of owner serves as the key under which the update is registered and later
    // removed. Its value is never used.
    scheduler().add(&owner, [&](float) { order += "update "; });
    scene->run(call([&] { order += "action "; }));
    // A task that is posted by a running task waits for the next frame. That is why "later " is
    // missing after the first step and precedes "update " after the second one.
    onMainThread([&] {
        order += "task ";
        onMainThread([&] { order += "later "; });
    });
    showScene(scene);
    step();
    EXPECT_EQ(order, "task action update ");
    step();
    EXPECT_EQ(order, "task action update later update ");
    scheduler().remove(&owner);

    // In the background only posted tasks run.
    order.clear();
    // This action is started before the loop stops and has to survive the pause: it is absent
    // after the step in the background and runs in the first one after startLoop().
    scene->run(call([&] { order += "action "; }));
    onMainThread([&] { order += "task "; });
    stopLoop();
    step();
    EXPECT_EQ(order, "task ");
    startLoop();
    step();
    EXPECT_EQ(order, "task action ");
}

TEST(App, ReportsWhenItEntersAndLeavesTheBackground) {
    startTest();
    Recorded app;
    launch(app);
    // The app's own method is called before the listeners, hence "background left" and "foreground
    // back". After removeAppEvent() the last change to the background adds only the app's own
    // word.
    const int left = onAppEvent(eventBackground, [&] { app.record += "left "; });
    onAppEvent(eventForeground, [&] { app.record += "back "; });
    toBackground();
    toForeground();
    removeAppEvent(left);
    toBackground();
    EXPECT_EQ(app.record, "launch background left foreground back background ");
}

TEST(App, DropsUnusedTexturesIfMemoryIsLowAndInTheBackground) {
    startTest();
    ASSERT_TRUE(createView("test", {0, 0, 100, 100}));
    Recorded app;
    launch(app);
    const std::function<void()> events[] = {[] {
                                                sendToWindow(SDL_APP_LOWMEMORY);
                                                step();
                                            },
                                            [] { toBackground(); }};
    for (const auto& event : events) {
        const Pixels pixel{.width = 1, .height = 1, .data = {0, 0, 0, 0}};
        // The RefPtr is what makes this texture count as used. The result of the next call is
        // dropped, so nothing in the test holds on to the other texture.
        const RefPtr<Texture> used = textures().add("used", pixel);
        textures().add("unused", pixel);
        event();
        EXPECT_TRUE(textures().find("used"));
        EXPECT_FALSE(textures().find("unused"));
    }
}

// Java loads the library on another thread.
TEST(App, BelongsToTheThreadThatLaunchesIt) {
    startTest();
    // join() makes sure that the launch is over before the original thread checks that it is no
    // longer the main one.
    std::thread([] {
        Recorded app;
        launch(app);
        EXPECT_TRUE(isMainThread());
    }).join();
    EXPECT_FALSE(isMainThread());
}

TEST(App, KeepsTheScreenOnOnlyInTheForeground) {
    startTest();
    ASSERT_TRUE(createView("test", {0, 0, 100, 100}));
    Recorded app;
    launch(app);
    // The second round shows that the wish can be withdrawn. In the background SDL's screen saver
    // has to be enabled in both rounds, whatever was wanted.
    for (const bool wanted : {true, false}) {
        keepScreenOn(wanted);
        toBackground();
        EXPECT_TRUE(SDL_IsScreenSaverEnabled());
        toForeground();
        EXPECT_EQ(SDL_IsScreenSaverEnabled(), wanted ? SDL_FALSE : SDL_TRUE);
    }
}

TEST(App, QuitsOnceTheAppIsReady) {
    Recorded app;
    app.ready = false;
    std::string lines;
    // With fast time, the 30 seconds of the delay pass on the engine's clock without the test
    // having to wait that long.
    setFastTime(true);
    auto scene = make<Watched>('s', lines);
    showScene(scene);
    scene->run(sequence(delay(30), call([&] {
                            // quit() is called while ready is still false, since the task that
                            // sets it has only been posted. The loop must therefore go on after
                            // quit() until canQuit() agrees, or the task would never run.
                            onMainThread([&] { app.ready = true; });
                            quit();
                        })));
    // Gives up the test's reference, so that the scene has to be kept alive by the request to show
    // it.
    scene = nullptr;
    const int64_t start = engine::clock().awakeMicros();
    EXPECT_EQ(runApp(app), 0);
    EXPECT_TRUE(app.ready);
    // Quitting counts as going to the background, so an app that saves its state there also does
    // so at the end.
    EXPECT_EQ(app.record, "launch background ");
    EXPECT_EQ(lines, "s+ s- ");
    EXPECT_NEAR(static_cast<double>(engine::clock().awakeMicros() - start) / 1e6, 30, 0.5);
    setFastTime(false);
}

TEST(App, CanAskBeforeItsWindowIsClosed) {
    struct Asking : Recorded {
        void onCloseWindow() override { record += "asks "; }
    } app;
    startTest();
    ASSERT_TRUE(createView("test", {0, 0, 100, 100}));
    launch(app);
    sendToWindow(SDL_WINDOWEVENT, SDL_WINDOWEVENT_CLOSE);
    step();
    EXPECT_FALSE(isQuitting());
    EXPECT_EQ(app.record, "launch asks ");
    // With the loop stopped, no frame could show a question. The same event that only called
    // onCloseWindow() before now has to quit the app.
    stopLoop();
    sendToWindow(SDL_WINDOWEVENT, SDL_WINDOWEVENT_CLOSE);
    runWithoutFrame();
    EXPECT_TRUE(isQuitting()) << "a minimised window can't ask";
    startLoop();
}

// If a phone closes an app in the background, SDL reports that it comes back, so that it can quit.
TEST(App, DoesNotComeBackToQuit) {
    startTest();
    ASSERT_TRUE(createView("test", {0, 0, 100, 100}));
    Recorded app;
    launch(app);
    toBackground();
    // Both events are queued before the step, in the order in which SDL sends them. When the
    // second is handled, the app already knows that it is quitting and must not call
    // onEnterForeground().
    sendToWindow(SDL_QUIT);
    sendToWindow(SDL_WINDOWEVENT, SDL_WINDOWEVENT_RESTORED);
    step();
    EXPECT_TRUE(isQuitting());
    EXPECT_EQ(app.record, "launch background ");
}

TEST(App, FirstFrameAfterAPauseHasTheUsualLength) {
    // Stops the loop in the background and starts it again afterwards, so that runApp() really has
    // to wait for the event that restores the window.
    struct Sleeper : Recorded {
        void onEnterBackground() override { stopLoop(); }
        void onEnterForeground() override { startLoop(); }
    } app;
    startTest();
    ASSERT_TRUE(createView("test", {0, 0, 100, 100}));
    std::vector<float> frames;
    std::jthread player;
    int owner = 0;
    scheduler().add(&owner, [&](float dt) {
        frames.push_back(dt);
        // Every frame is slow, as if it built something large. The player leaves the app during the second one.
        moveClocks(0.5);
        if (frames.size() == 2) {
            sendToWindow(SDL_WINDOWEVENT, SDL_WINDOWEVENT_MINIMIZED);
            // The main thread is inside runApp(), so another one has to bring the player back.
            // SDL_PushEvent() may be called from any thread, and the jthread is joined when the
            // test ends.
            player = std::jthread([&] {
                std::this_thread::sleep_for(std::chrono::milliseconds(100));
                sendToWindow(SDL_WINDOWEVENT, SDL_WINDOWEVENT_RESTORED);
            });
        }
        if (frames.size() == 6)
            quit();
    });
    EXPECT_EQ(runApp(app), 0);
    scheduler().remove(&owner);
    const float usual = 1.f / 60;
    // The pattern of three repeats: after the start and again after the pause, two frames have the
    // usual length, and the next one shows the 0.5 seconds of a slow frame. Animations thus don't
    // jump ahead by the time that the player was away.
    EXPECT_EQ(frames, (std::vector<float>{usual, usual, 0.5f, usual, usual, 0.5f}));
}

TEST(App, UpdatesLessOftenWhileNothingChanges) {
    startTest();
    ASSERT_TRUE(createView("test", {0, 0, 100, 100}));
    window::setSeen(true);
    showScene(Scene::create());
    std::vector<float> frames;
    int owner = 0;
    scheduler().add(&owner, [&](float dt) { frames.push_back(dt); });
    constexpr double turn = 0.01;
    setFrameInterval(turn);
    const auto takeTurn = [] {
        moveClocks(turn);
        runTurn();
    };
    // 100 turns of 0.01 seconds make one second. Fewer than 35 updates in it means that most turns
    // are skipped, while the sum near 1 shows that no time gets lost.
    for (int i = 0; i < 100; ++i)
        takeTurn();
    EXPECT_LT(frames.size(), 35U);
    EXPECT_NEAR(std::accumulate(frames.begin(), frames.end(), 0.0), 1, 0.05)
        << "the frames must add up to the elapsed time";

    // Takes turns until one has just updated, so that the next two fall into the gap before the
    // following update. The task is thus posted at a moment when the loop is idle.
    for (const size_t before = frames.size(); frames.size() == before;)
        takeTurn();
    takeTurn();
    takeTurn();
    bool ran = false;
    onMainThread([&] { ran = true; });
    takeTurn();
    EXPECT_TRUE(ran) << "a posted task must run in the next turn";
    // About 0.03 seconds have passed since the update that ended the loop above. The last update
    // must nevertheless get only the 0.01 of its own turn, or a new animation would skip its first
    // part.
    EXPECT_FLOAT_EQ(frames.back(), turn) << "animations that it starts must be shown from their beginning";
    scheduler().remove(&owner);
}

TEST(App, DecorationsMoveLessOftenInSoftwareWhileNobodyPlays) {
    startTest();
    ASSERT_TRUE(createView("test", {0, 0, 100, 100}));
    if (!window::isDrawnInSoftware())
        GTEST_SKIP() << "a graphics card draws the frames";
    window::setSeen(true);
    const auto scene = Scene::create();
    const auto add = [&] {
        // One turn takes a second, which is 6 degrees in a frame of 1/60 second. The wheel that
        // add() returns counts as ordinary until setDecorative() is called for it.
        const auto node = ColorLayer::create({255, 0, 0, 255}, {10, 10});
        node->run(forever(rotateBy(1, 360)));
        scene->addChild(node);
        return node;
    };
    const auto wheel = add();
    Scheduler::setDecorative(wheel.get());
    // Texts at rest are aligned with whole pixels. This one must not be while it only waits for its next step.
    const auto title = Text::create("LOG IN");
    title->run(scaleTo(100, 20));
    Scheduler::setDecorative(title.get());
    scene->addChild(title);
    showScene(scene);
    // Counts the frames that were really shown during the given number of steps. The two differ as
    // soon as the engine leaves frames out.
    const auto shownIn = [](int frames) {
        const int64_t before = window::shownFrames();
        for (int i = 0; i < frames; ++i)
            step();
        return window::shownFrames() - before;
    };
    // Moving the mouse is enough to count as playing, and then decorations are shown in each frame
    // too.
    SDL_Event touch{};
    touch.type = SDL_MOUSEMOTION;
    SDL_PushEvent(&touch);
    step();
    step();
    EXPECT_EQ(shownIn(20), 20);

    // Five seconds without input end the playing. From here on, only every second of the 20 steps
    // shows a frame.
    moveClocks(5);
    const float before = wheel->rotation();
    EXPECT_EQ(shownIn(20), 10);
    // 20 steps of 1/60 second at 360 degrees a second make 120 degrees. The tolerance is just
    // above the 6 degrees of one step, as the last one may not have been applied yet.
    EXPECT_NEAR(wheel->rotation() - before, 120, 6.1) << "the wheel must keep its speed";

    const auto popup = add();
    step();
    EXPECT_EQ(shownIn(20), 20) << "anything else must move in each frame";
    popup->removeFromParent();
    step();
    // The popup is gone, so it is the new input alone that brings back all 20 frames.
    SDL_PushEvent(&touch);
    step();
    EXPECT_EQ(shownIn(20), 20);
}

TEST(App, StretchesTheDesignOverTheScreen) {
    startTest();
    EXPECT_EQ(frameSize(), (Size{1266, 585}));
    ASSERT_TRUE(createView("test", {0, 0, 200, 100}));
    // The design is half as wide as the window but equally high, so a unit is 2 pixels wide and 1
    // pixel high. The layer of 10 x 10 units at the lower left then covers x from 0 to 19 and y
    // from 90 to 99.
    setDesignSize({100, 100});
    EXPECT_EQ(visibleSize(), (Size{100, 100}));
    const auto scene = Scene::create();
    scene->addChild(ColorLayer::create({255, 0, 0, 255}, {10, 10}));
    showScene(scene);
    step();
    const Pixels picture = readPixels();
    ASSERT_EQ(picture.width, 200);
    // Returns whether the pixel is red. y is counted from the top.
    const auto red = [&](int x, int y) { return picture.data[static_cast<size_t>((y * 200 + x) * 4)] == 255; };
    EXPECT_TRUE(red(1, 98) && red(18, 91));
    EXPECT_FALSE(red(22, 98) || red(1, 88));
}

TEST(App, KeepsTheAspectRatioInAResizedWindow) {
    startTest();
    ASSERT_TRUE(createView("test", {0, 0, 200, 100}));
    setDesignSize({100, 100});
    const auto scene = Scene::create();
    const auto button = Button::create();
    button->setSize({10, 10});
    button->setPosition({95, 95});
    int clicks = 0;
    button->onClick([&](Widget*) { ++clicks; });
    scene->addChild(button);
    showScene(scene);
    step();
    // Takes window coordinates, with y counted from the top as in SDL. Pressing and releasing are
    // handled in the same step.
    const auto click = [](int x, int y) {
        for (const uint32_t type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
            SDL_Event event{};
            event.type = type;
            event.button.button = SDL_BUTTON_LEFT;
            event.button.x = x;
            event.button.y = y;
            SDL_PushEvent(&event);
        }
        step();
    };
    // x is 190 / 2 = 95, and y is 100 - 5 = 95 because the design counts from the bottom. This is
    // the button's position.
    click(190, 5);
    EXPECT_EQ(clicks, 1);

    // The picture is 400 x 200 now, with borders of 100 pixels above and below.
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 400, 400);
    step();
    EXPECT_EQ(frameSize(), (Size{400, 200}));
    EXPECT_EQ(visibleSize(), (Size{100, 100}));
    // This point lies in the upper border, outside the picture, and must not reach the button.
    click(380, 10);
    EXPECT_EQ(clicks, 1);
    // Without the border, y is 110 - 100 = 10 pixels from the top. At 2 pixels a unit that is 5,
    // hence 95 from the bottom, and x is 380 / 4 = 95.
    click(380, 110);
    EXPECT_EQ(clicks, 2);
}

TEST(App, APhoneThatIsHeldUprightDoesNotDistortThePicture) {
    startTest();
    ASSERT_TRUE(createView("test", {0, 0, 100, 200}));
    // The picture keeps the shape that it has when the phone is turned, 200 x 100. At a width of
    // 100 this leaves a height of 50.
    EXPECT_EQ(frameSize(), (Size{100, 50}));
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 200, 100);
    step();
    EXPECT_EQ(frameSize(), (Size{200, 100}));
}

// The player swipes from the lower edge, to leave the game, and the finger begins on a button.
TEST(App, ATouchThatAPhoneCancelsPressesNothing) {
    startTest();
    ASSERT_TRUE(createView("test", {0, 0, 100, 100}));
    const auto scene = Scene::create();
    const auto button = Button::create();
    button->setSize({200, 200});
    int clicks = 0;
    button->onClick([&](Widget*) { ++clicks; });
    scene->addChild(button);
    showScene(scene);
    step();
    // A negative pressure on SDL_FINGERUP marks a cancelled touch, while 0 is a finger that was
    // lifted normally. The second round proves that the button would have reacted.
    for (const float pressure : {-1.f, 0.f}) {
        for (const uint32_t type : {SDL_FINGERDOWN, SDL_FINGERUP}) {
            SDL_Event event{.type = type};
            event.tfinger.pressure = type == SDL_FINGERUP ? pressure : 1;
            SDL_PushEvent(&event);
        }
        step();
        EXPECT_EQ(clicks, pressure < 0 ? 0 : 1);
    }
}

// On phones, SDL reports each click also as a touch. On a map, two fingers would zoom.
TEST(App, AClickOnAPhoneIsOneTouch) {
    struct Map : Layer {
        // Adding up the touches reveals a doubled click whether both arrive in one call or in two.
        void onTouchesBegan(const std::vector<Touch*>& touches, TouchEvent*) override { fingers += touches.size(); }
        size_t fingers = 0;
    };
    startTest();
    ASSERT_TRUE(createView("test", {0, 0, 100, 100}));
    const auto scene = Scene::create();
    const auto map = makeAndInit<Map>();
    map->setTouchMode(ETouchMode::MULTI);
    scene->addChild(map);
    showScene(scene);
    step();
    SDL_Event event{.type = SDL_FINGERDOWN};
    // SDL uses this id for touches that it makes from the mouse, which tells them apart from real
    // fingers.
    event.tfinger.touchId = SDL_MOUSE_TOUCHID;
    SDL_PushEvent(&event);
    event = {.type = SDL_MOUSEBUTTONDOWN};
    event.button.button = SDL_BUTTON_LEFT;
    SDL_PushEvent(&event);
    step();
    EXPECT_EQ(map->fingers, 1U);
}

TEST(App, CtrlVPastesWithAnyKeyboardLayout) {
    const auto field = showTextField();
    SDL_SetClipboardText("code");
    // Ctrl+V is recognised by the letter or, if the layout has no Latin letters, by the place of
    // the key. The text that arrives with a Ctrl shortcut is dropped. AltGr is reported as Ctrl
    // with the right Alt key and must still type its character.
    struct {
        const char* what;
        SDL_Keycode key;
        SDL_Scancode place;
        int modifiers;
        const char* text;
        const char* result;
    } const cases[] = {
        {"V", 'v', SDL_SCANCODE_V, KMOD_LCTRL, "", "code"},
        {"V of a Dvorak layout", 'v', SDL_SCANCODE_PERIOD, KMOD_LCTRL, "", "code"},
        {"V of a Hindi layout", 0x928, SDL_SCANCODE_V, KMOD_LCTRL, "न", "code"},
        {"another letter", 0x94b, SDL_SCANCODE_A, KMOD_LCTRL, "ो", ""},
        {"a letter without Ctrl", 0x928, SDL_SCANCODE_V, KMOD_NONE, "न", "न"},
        {"AltGr", 'e', SDL_SCANCODE_E, KMOD_LCTRL | KMOD_RALT, "€", "€"},
    };
    for (const auto& c : cases) {
        field->setString("");
        field->openKeyboard();
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        // The place comes before the key, as in SDL_Keysym, which is not the order of the table.
        event.key.keysym = {c.place, c.key, static_cast<Uint16>(c.modifiers), 0};
        SDL_PushEvent(&event);
        if (*c.text)
            sendText(c.text);
        step();
        EXPECT_EQ(field->string(), c.result) << c.what;
    }
}

// Otherwise, a copied line break would send a chat message at once, and without its other lines.
TEST(App, PastesSeveralLinesAsOne) {
    const auto field = showTextField();
    field->openKeyboard();
    // Line breaks at both ends disappear, and the four characters between the words become one
    // space.
    SDL_SetClipboardText("\nGood\r\n\r\nluck\r\n");
    SDL_Event event{.type = SDL_KEYDOWN};
    event.key.keysym = {SDL_SCANCODE_V, SDLK_v, KMOD_LCTRL, 0};
    SDL_PushEvent(&event);
    step();
    EXPECT_EQ(field->string(), "Good luck");
    EXPECT_TRUE(field->isKeyboardOpen());
}

TEST(App, TextOfAnInputMethodPrecedesTheKeyThatCompletesIt) {
    const auto field = showTextField();
    // The key arrives first, then its own text, then the two parts of the word that it completes.
    // The field must still insert the word first: the space ends up behind it, and Backspace
    // removes its last sign, which turns "नमस्ते" into "नमस्त".
    struct {
        SDL_Keycode key;
        const char* own;
        const char* result;
    } const cases[] = {
        {SDLK_SPACE, " ", "नमस्ते "}, {SDLK_BACKSPACE, "", "नमस्त"}, {SDLK_LSHIFT, "", "नमस्ते"}, {SDLK_RETURN, "", "नमस्ते"}};
    for (const auto& c : cases) {
        field->setString("नम");
        field->openKeyboard();
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = c.key;
        SDL_PushEvent(&event);
        if (*c.own)
            sendText(c.own);
        // SDL splits long texts.
        sendText("स्");
        sendText("ते");
        step();
        EXPECT_EQ(field->string(), c.result);
    }
    // Return was the last case. It closes the keyboard, but only after the word has been added.
    EXPECT_FALSE(field->isKeyboardOpen());
}

// SDL passes on Java's own UTF-8, which writes these characters as two halves. It splits long texts after 31 bytes.
TEST(App, TheKeyboardOfAPhoneTypesEmoji) {
    const auto field = showTextField();
    field->openKeyboard();
    // The first emoji comes as two halves of three bytes each in one text. The halves of the
    // second are spread over two texts and have to be joined. The last half is followed by "?"
    // instead of its partner and becomes U+FFFD.
    for (const char* part : {"Zoë \xED\xA0\xBD\xED\xB8\x80 \xED\xA0\xBC", "\xED\xBE\x89!", "\xED\xA0\xBD", "?"})
        sendText(part);
    step();
    EXPECT_EQ(field->string(), "Zoë 😀 🎉!\uFFFD?");
}

// A phone's keyboard replaces a word by erasing it, typing the keys of the new one, and then sending that as a text.
TEST(App, TheKeyboardOfAPhoneCorrectsAWord) {
    const auto field = showTextField();
    TextField::setKeyboardTakesRoom(true);
    field->setString("teh");
    field->openKeyboard();
    // Two Backspaces leave "t". The keys H and E must not type anything themselves, because the
    // text "he " follows, and "t" + "he " + "cards" is the result. Here erasing has to come before
    // the text, unlike with the input method above.
    for (const SDL_Keycode key : {SDLK_BACKSPACE, SDLK_BACKSPACE, SDLK_h, SDLK_e})
        for (const uint32_t type : {SDL_KEYDOWN, SDL_KEYUP}) {
            SDL_Event event{.type = type};
            event.key.keysym.sym = key;
            SDL_PushEvent(&event);
        }
    for (const char* part : {"he ", "cards"})
        sendText(part);
    step();
    EXPECT_EQ(field->string(), "the cards");
}

TEST(App, TheKeyboardOfAPhoneOpensAgainAfterThePlayerHasHiddenIt) {
    const auto field = showTextField();
    field->openKeyboard();
    step();
    ASSERT_TRUE(field->isKeyboardOpen());
    // SDL does this if the player hides the keyboard with the back key.
    SDL_StopTextInput();
    step();
    EXPECT_FALSE(field->isKeyboardOpen());
    field->openKeyboard();
    // There is no step before this check: openKeyboard() has to start SDL's text input again at
    // once.
    EXPECT_TRUE(SDL_IsTextInputActive());
}

TEST(App, OpensTheWindowInTheSizeInWhichItWasClosed) {
    startTest();
    Recorded app;
    launch(app);
    store().setInt("window_width", 900);
    store().setInt("window_height", 900);
    // Has to precede createView(), which then prefers the stored size to the one it is given.
    window::rememberSize();
    ASSERT_TRUE(createView("test", {0, 0, 200, 100}));
    EXPECT_EQ(frameSize(), (Size{900, 506})) << "the picture must not be distorted";
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 800, 400);
    toBackground();
    // Makes the next call of store() start afresh, so that the values must have been saved when
    // the app went to the background.
    dropStore();
    EXPECT_EQ(store().getInt("window_width"), 800);
    EXPECT_EQ(store().getInt("window_height"), 400);

    toForeground();
    SDL_Rect screen{};
    SDL_GetDisplayUsableBounds(0, &screen);
    // A window that fills the usable screen counts as maximised, even if SDL doesn't say so. Its
    // size is not stored, so the 800 from before remain.
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), screen.w, screen.h);
    toBackground();
    EXPECT_TRUE(store().getBool("window_maximised")) << "SDL may have forgotten it";
    EXPECT_EQ(store().getInt("window_width"), 800) << "needed when the window is reduced again";
}

TEST(App, IgnoresADamagedWindowSize) {
    startTest();
    store().setInt("window_width", 900);
    // One impossible value makes both useless: the window gets the requested 200 x 100, not a
    // width of 900.
    store().setInt("window_height", 0);
    window::rememberSize();
    ASSERT_TRUE(createView("test", {0, 0, 200, 100}));
    EXPECT_EQ(frameSize(), (Size{200, 100}));
}
