#include "tests/days/Player.h"

#include "app_core/http/GameHttpHelper.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/ui_core/Popup.h"
#include "app_core/ui_core/PopupIDConverter.h"
#include "app_core/ui_core/SceneEnum.h"
#include "cmake/Places.h"
#include "desktop/JavaSide.h"
#include "desktop/Ports.h"
#include "desktop/Settings.h"
#include "desktop/Walk.h"
#include "engine/device/Java.h"
#include "engine/files/Files.h"
#include "engine/http/Transfers.h"
#include "tests/EarlierRun.h"

#include <gtest/gtest.h>

namespace {

constexpr int serverPort = 18080;
constexpr int64_t secondsOfDay = 86'400;
// Wide enough for all games in the lobby. It's small, since nobody looks at it.
constexpr engine::Size screen{600, 270};

// In seconds. The lobby is clear if no popup has been open for quietTime, and if the session is longer than
// lastPopupAfter, since some popups open late.
constexpr double quietTime = 5.5;
constexpr int64_t lastPopupAfter = 18;
constexpr double longestClearing = 200;
constexpr int mostBeforeRestoring = 10;
// A node that moves faster is still on its way, and a player wouldn't tap it yet. In units per 0.1 s.
constexpr float slowEnough = 6;
// Buttons that end a popup. If a popup has several, the first in this list is tapped, so that gifts are collected. None
// of them buys anything or signs in.
constexpr const char* endings[] = {"claim_button", "collect_btn",  "center_button/~COLLECT", "center_button/~Collect",
                                   "~Claim",       "close_button", "center_button"};

// The player is signed in if this file exists on the phone.
constexpr const char* signedIn = "test_login";

engine::Vec2 middleOf(const engine::Node* node) {
    return node->toWorld({node->size().width / 2, node->size().height / 2});
}

} // namespace

Visit::Visit(const std::string& directory, int64_t now, int edition)
    : backend(inSource("/backend/content"), directory + "/players.db"), app(screen),
      luckOfDay(static_cast<uint32_t>(now / secondsOfDay)) {
    engine::testing::startTest(directory);
    engine::testing::connectNetwork();
    setNow(now);
    engine::testing::setBootMicros(now * 1'000'000);
    engine::files::addSearchPath(inBuild("/assets"));
    desktop::answerForJava();
    backend.setEdition(edition);
    // The server's clock doesn't depend on the phone's time setting, and runs on while the phone sleeps.
    backend.clock().setMachineMillis([now, start = engine::clock().bootMicros()] {
        return now * 1000 + (engine::clock().bootMicros() - start) / 1000;
    });
    backend.recordCalls();
}

Visit::~Visit() {
    backend.stop();
}

void Visit::start() {
    ASSERT_TRUE(backend.start(desktop::portInPlaceOf(serverPort)));
    desktop::setBackendRunning(true);
    engine::testing::launch(app);
    if (!engine::files::exists(signedIn))
        tap("as_guest", 60);
    // New players are asked for their name.
    if (waitFor("textfield_name", 2))
        tap("close_button");
    EXPECT_TRUE(waitFor("coin_label", 60));
}

void Visit::signIn() {
    engine::files::writeText(signedIn, "");
    engine::java::deliver("FacebookNativeHelperInJava", "nativeOnLogin", true, "");
    advance(2);
}

void Visit::restore() {
    for (int before = 0; before < mostBeforeRestoring && !waitFor("gem_amount_label", quietTime); ++before)
        if (topPopup())
            endPopup();
    tap("left_button");
}

int64_t Visit::now() {
    return engine::clock().wallMicros() / 1'000'000;
}

void Visit::setNow(int64_t seconds) {
    engine::testing::setWallMicros(seconds * 1'000'000);
}

void Visit::step() {
    ++frames;
    if (const auto task = tasks.find(frames); task != tasks.end())
        task->second();
    engine::seedRandom(++luck);
    engine::testing::step();
    waitForAnswers();
    noteNewPopup();
}

// Doesn't wait for responses that are late on purpose. They arrive while the game goes on.
void Visit::waitForAnswers() {
    const auto patience = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (!GameHttpHelper::inst().hasHandedOver() || engine::transfers().countOpen() > backend.lateAnswers()) {
        std::this_thread::sleep_for(std::chrono::microseconds(50));
        if (std::chrono::steady_clock::now() > patience) {
            ADD_FAILURE() << "a response never arrived";
            return;
        }
    }
}

void Visit::noteNewPopup() {
    Popup* popup = topPopup();
    if (popup != lastPopup.get()) {
        lastPopup = engine::RefPtr<Popup>(popup);
        const auto texts = textsOn(popup);
        if (popup && popup->popupId >= 0)
            openings.push_back({PopupIDConverter::getInstance()->convertToString(popup->popupId), frames});
        else if (popup)
            openings.push_back({texts.empty() ? "" : texts.front(), frames});
    }
    if (popup)
        openings.back().to = frames;
}

void Visit::advance(double seconds) {
    for (int left = static_cast<int>(std::lround(seconds * 60)); left > 0; --left)
        step();
}

bool Visit::waitFor(const std::string& name, double seconds) {
    engine::Vec2 last{-1000, -1000};
    for (double waited = 0; waited < seconds; waited += 0.1) {
        if (const engine::Node* found = desktop::findShown(name)) {
            const engine::Vec2 place = middleOf(found);
            const engine::Vec2 moved = place - std::exchange(last, place);
            if (std::hypot(moved.x, moved.y) <= slowEnough)
                return true;
        }
        advance(0.1);
    }
    return false;
}

void Visit::tap(const std::string& name, double seconds) {
    if (tapIfItComes(name, seconds))
        return;
    savePicture("days_failed");
    FAIL() << "\"" << name << "\" never appeared";
}

bool Visit::tapIfItComes(const std::string& name, double seconds) {
    if (!waitFor(name, seconds))
        return false;
    luck = luckOfDay + static_cast<uint32_t>(std::hash<std::string>()(name));
    const engine::Vec2 middle = middleOf(desktop::findShown(name));
    engine::testing::press(0, middle);
    step();
    engine::seedRandom(++luck);
    engine::testing::lift(0, middle);
    advance(0.4);
    return true;
}

void Visit::clear() {
    double quiet = 0;
    for (double waited = 0; waited < longestClearing; waited += 0.4) {
        advance(0.4);
        quiet = topPopup() ? 0 : quiet + 0.4;
        if (quiet > quietTime && SessionVariables::getInstance().getSessionLength() >= lastPopupAfter)
            return;
        if (topPopup())
            endPopup();
    }
    savePicture("days_failed");
    FAIL() << "a popup stays open, or new ones keep opening";
}

void Visit::sleepUntil(int64_t then) {
    engine::testing::toBackground();
    const int64_t micros = then * 1'000'000 - engine::clock().wallMicros();
    engine::testing::setBootMicros(engine::clock().bootMicros() + micros);
    setNow(then);
    engine::testing::toForeground();
}

void Visit::endPopup() {
    for (const char* name : endings)
        if (desktop::findShown(name, topPopup())) {
            if (waitFor(name, 0.3))
                tap(name);
            return;
        }
    back();
}

Player::Player(int appEdition) : edition(appEdition) {
    engine::testing::startTest();
    directory = engine::files::writablePath();
    phone = directory;
    desktop::takeOwnPorts();
    desktop::changeSetting("appconfig.base.ini", "app_id", std::to_string(edition));
}

std::string Player::comes(int64_t now, const std::function<std::string(Visit&)>& story) {
    const std::string told = directory + "/told.txt";
    inEarlierRun([&] {
        Visit visit(phone, now, edition);
        if (beforeStart)
            beforeStart(visit);
        visit.start();
        engine::files::writeText(told, story(visit));
        engine::testing::toBackground();
        visit.advance(1);
    });
    return engine::files::readText(told);
}

void Player::takePhone(const std::string& name) {
    phone = directory + name;
    if (!std::filesystem::create_directory(phone))
        return;
    std::filesystem::create_symlink(directory + "players.db", phone + "/players.db");
    std::string id = name;
    id.resize(32, '-');
    engine::files::writeText(phone + "/device_id", id);
}

void Player::forget() const {
    std::filesystem::remove_all(directory);
}
