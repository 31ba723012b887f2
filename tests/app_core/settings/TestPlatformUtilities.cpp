/*
 * Tests the bridge between the game and its Java class in both directions. Questions return Java's
 * answer, or a fixed default while there is none, and requests are checked by the name of the Java
 * method they call. Events from Java may arrive on another thread, and are held back until the
 * next step of the main thread delivers them to the listeners. The tables pair a Java method with
 * its C++ function, whose name may differ.
 */
#include "app_core/settings/PlatformUtilities.h"

#include "app_core/events/SignalManager.h"
#include "engine/device/Java.h"
#include "engine/store/Store.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* javaClass = "PlatformUtilities";
using engine::java::Value;

// Turns a bool into text, so that questions of all types fit one table and are compared as
// strings.
std::string text(bool value) {
    return value ? "yes" : "no";
}

} // namespace

TEST(PlatformUtilities, AsksJavaAndReturnsADefaultWithoutAnAnswer) {
    using Platform = PlatformUtilities;
    engine::testing::startTest();
    // One row holds the Java method, the value it will give, the expected text with and without
    // that answer, and the function that asks. The lambdas capture nothing, and so convert to a
    // plain function pointer.
    struct Question {
        const char* method;
        Value answer;
        const char* answered;
        const char* missing;
        std::string (*ask)();
    };
    // For isGDPRUser, 0 is a real answer and differs from the -1 for no answer. isConnectionFast()
    // asks a Java method with a slightly different name, isConnectedFast.
    const Question questions[] = {
        {"getDeviceId1", "d1", "d1", "", [] { return Platform::getDeviceId1(); }},
        {"getBillingCountryLocale", "IN", "IN", "", [] { return Platform::getBillingCountryLocale(); }},
        {"getSimCountry", "FR", "FR", "", [] { return Platform::getSimCountry(); }},
        {"getDeviceLocale", "fr_FR", "fr_FR", "", [] { return Platform::getDeviceLocale(); }},
        {"getReferralCodeFromPlaystore", "abc", "abc", "", [] { return Platform::getReferralCodeFromPlaystore(); }},
        {"isGDPRUser", int32_t{0}, "0", "-1", [] { return std::to_string(Platform::isGDPRUser()); }},
        {"isAppInstalled", true, "yes", "no", [] { return text(Platform::isAppInstalled("x")); }},
        {"isConnectedToInternet", true, "yes", "no", [] { return text(Platform::isConnectedToInternet()); }},
        {"isConnectedFast", true, "yes", "no", [] { return text(Platform::isConnectionFast()); }},
        {"isConnectedToWifi", true, "yes", "no", [] { return text(Platform::isConnectedToWifi()); }},
        {"hasNotificationPermission", true, "yes", "no", [] { return text(Platform::hasNotificationPermission()); }},
        {"shouldShowNotificationRequestPermissionRationale", true, "yes", "no",
         [] { return text(Platform::shouldShowNotificationRequestPermissionRationale()); }},
        {"hasPlayAgeSignalDebugOverride", true, "yes", "no",
         [] { return text(Platform::hasPlayAgeSignalDebugOverride()); }},
    };
    for (const Question& question : questions) {
        // Asked before an answer is registered, which must give the default. The same question is
        // repeated after the registration, so the order of these lines matters.
        EXPECT_EQ(question.ask(), question.missing) << question.method;
        engine::java::answer(javaClass, question.method, [&](const auto&) { return question.answer; });
        EXPECT_EQ(question.ask(), question.answered) << question.method;
    }
}

TEST(PlatformUtilities, RequestsCallTheirJavaMethods) {
    using Platform = PlatformUtilities;
    engine::testing::startTest();
    // The left side is the name Java knows. quitGame(), for example, calls sendToBack.
    const std::pair<const char*, void (*)()> requests[] = {
        {"sendToBack", [] { Platform::quitGame(); }},
        {"triggerGooglePlayInAppReview", [] { Platform::showGooglePlayInAppReview(); }},
        {"openGooglePlayStoreReviewPage", [] { Platform::openGooglePlayStoreReviewPage(true); }},
        {"shareTextWithShareIntent", [] { Platform::shareTextWithShareIntent("%s 😀"); }},
        {"askForNotificationPermission", [] { Platform::askForNotificationPermission(); }},
        {"openGalleryForProfilePicSelection", [] { Platform::openGalleryForProfilePicSelection(); }},
        {"fetchPlayAgeSignals", [] { Platform::fetchPlayAgeSignals(); }},
        {"testPlayAgeSignals", [] { Platform::testPlayAgeSignals("child"); }},
    };
    for (const auto& [method, request] : requests) {
        request();
        // Compares only the latest call and only its name, so arguments are not covered here.
        EXPECT_EQ(engine::testing::javaCalls().back().method, method);
    }
    // Java deletes only its own values, and the game those of its store.
    engine::store().setInt("forgotten", 1);
    // Saves the value first, so that clearing has to remove it from the saved data too. Dropping
    // the store afterwards forces a new read; otherwise the 0 could come from memory alone.
    engine::store().flush();
    Platform::clearAllUserPreferences();
    engine::dropStore();
    EXPECT_EQ(engine::store().getInt("forgotten", 0), 0);
}

TEST(PlatformUtilities, EventsFromJavaArriveOnTheMainThread) {
    engine::testing::startTest();
    // Must come before the events are delivered below.
    PlatformUtilities::listenToJava();
    // Declared before the connections, so it is destroyed after them and their lambdas never
    // outlive it.
    std::string heard;
    const std::thread::id mainThread = std::this_thread::get_id();
    const ScopedConnection picture =
        SignalManager::onGalleryImagePathForProfilePic.connect([&](const std::string& path) {
            EXPECT_EQ(std::this_thread::get_id(), mainThread);
            heard += path;
        });
    const ScopedConnection age = SignalManager::onPlayAgeSignalResult.connect(
        [&](int status, int lower, int upper, int64_t approval, const std::string& id, int error, int64_t fetched) {
            std::ostringstream all;
            // Only the id is bracketed, which makes an empty one visible. The values below give "
            // 1234[]56".
            all << " " << status << lower << upper << approval << "[" << id << "]" << error << fetched;
            heard += all.str();
        });
    // Delivers from a second thread and waits for its end. The check that nothing was heard
    // therefore can't pass merely because the thread was slow.
    std::thread([] {
        engine::java::deliver(javaClass, "nativeOnGalleryPicSelection", "/a/b.png");
        // Java sends null, since most players have no install id.
        engine::java::deliverValues(javaClass, "nativeHandlePlayAgeSignalResult",
                                    {1, 2, 3, int64_t{4}, Value(), 5, int64_t{6}});
    }).join();
    EXPECT_EQ(heard, "");
    // Runs the waiting events in the order of their arrival, the picture before the age. The null
    // id arrives as an empty string.
    engine::testing::step();
    EXPECT_EQ(heard, "/a/b.png 1234[]56");
}
