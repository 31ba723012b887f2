#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <vector>

// Lets the table catch up with what the player hasn't seen. While they use another app, what the table would show waits
// here. When they return, the scene lives through the missed time, as if it had been on the screen. So animations
// needn't care about that. The table also catches up if the network has held messages back. Main thread only.
class TableCatchUp {
public:
    // Advances the table by `dt` seconds.
    using Update = std::function<void(float dt)>;

    // The player has switched to another app.
    void onBackground();
    // The player has returned. Shows everything that has waited, each at the time when it arrived. Then calls
    // `beforeNow`, advances the scene to the present, and runs the tasks of afterCatchUp().
    void onForeground(const Update& update, const std::function<void()>& beforeNow);
    // Drops everything that still waits to be shown.
    void forget() { missed.clear(); }

    // Calls `show` now or, if the player uses another app, when they return.
    void showWhenBack(std::function<void()> show);
    // Runs the task now or, if the table is catching up, right after that. For news that the player must not miss.
    void afterCatchUp(std::function<void()> task);
    // Advances the scene by so much time that everything it announces now is over. The player sees and hears nothing of
    // it. Then runs the tasks of afterCatchUp().
    void passOverNews(const Update& update);

    bool isInBackground() const { return isAway; }
    bool isRunning() const { return catchUps > 0; }
    // Returns whether what is being shown may be old. That's so when the player has just returned, since the system may
    // have frozen the app meanwhile. It then receives its messages only when it continues.
    bool mayBeLate() const;

private:
    void runTasksAfterCatchUp();

    bool isAway = false;
    // When the player last left the app, and when they returned, as times of Clock::bootMicros.
    int64_t leftMicros = 0;
    int64_t returnMicros = 0;
    // What has arrived in the background and still has to be shown.
    struct Missed {
        int64_t arrivalMicros;
        std::function<void()> show;
    };
    std::deque<Missed> missed;

    int catchUps = 0;
    // True while the catch-up shows a message that may be much older than the moment at which it's shown.
    bool isLate = false;
    std::vector<std::function<void()>> news;
};
