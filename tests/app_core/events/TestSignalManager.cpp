/*
 * Sends a signal to slots that change the list of connections while it's being sent. A slot
 * disconnected during a round is skipped at once, while one connected during a round is first
 * called in the next.
 */
#include "app_core/events/SignalManager.h"

#include <gtest/gtest.h>

// Popups and layers can be created and destroyed while a signal is being sent to them.
TEST(SignalManager, SlotsCanConnectAndDisconnectWhileASignalIsSent) {
    auto& signal = SignalManager::showToast;
    signal("nobody listens");

    // Declared before the connections and so destroyed after them, because the slots write to it.
    std::string heard;
    ScopedConnection once;
    ScopedConnection later;
    ScopedConnection joined;
    once = signal.connect([&](const std::string&) {
        heard += "once ";
        once.disconnect();
    });
    const ScopedConnection closer = signal.connect([&](const std::string& text) {
        heard += text + " ";
        later.disconnect();
        if (!joined.connected())
            joined = signal.connect([&](std::string) { heard += "joined "; });
    });
    later = signal.connect([&](const std::string&) { heard += "gone "; });
    const ScopedConnection last = signal.connect([&](const std::string&) { heard += "last "; });

    signal("first");
    EXPECT_EQ(heard, "once first last ");
    heard.clear();
    signal("second");
    EXPECT_EQ(heard, "second last joined ");
}
