#pragma once

#include "Classes/table/PokerGameManager.h"

// An automatic player for the online poker tables, to put load on their server. He connects as every player does, on a
// thread of his own, and lets a bot decide; half of his turns he thinks for so long that they run out.
class Test_GameManager : public PokerGameManager {
public:
    // Main thread. They sit down half a second later, one after the other.
    static void startTestClients(int count);
    // Ends them all, also those who think. Main thread; later ones can be started again.
    static void endTestClients();

    Test_GameManager();

    // One round of play: acts when it is his turn. On his own thread, which may wait in here.
    void periodicCheck();

private:
    static void testClientThread(const std::shared_ptr<Test_GameManager>& client);

    // By the process's clock. False when he was ended meanwhile.
    bool wait(int64_t milliseconds);
    void end();

    // Also what his own thread goes by; those of his connection go by the player.
    std::atomic<bool> isEnded{false};
};
