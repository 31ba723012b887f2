#include "Classes/table/TableCatchUp.h"

#include "Classes/table/TableToast.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/ZvLayer.h"
#include "engine/app/App.h"
#include "engine/app/CatchUp.h"
#include "engine/core/Core.h"

namespace {

// Messages that arrive within this time after the player's return to the app count as old, since they may have waited
// in the device.
constexpr int64_t returnTakesMicros = 500'000;

// If the player was away for longer than this (in microseconds), the table only catches up with the last part of that
// time. It's long enough for all earlier animations to end.
constexpr int64_t longestCatchUp = 30'000'000;

// Everything that a table announces is over after this many seconds.
constexpr double longestNews = 12;

// Returns the popups, and the toasts that aren't about the table. They stand still while the table catches up.
std::vector<engine::Node*> getUnseenMessages() {
    std::vector<engine::Node*> unseen;
    if (engine::Node* popups = BaseSceneManager::getInst()->getPopupLayer())
        for (const auto& popup : popups->children())
            unseen.push_back(popup);
    if (const engine::Node* toasts = BaseSceneManager::getInst()->getToastLayer())
        for (const auto& toast : toasts->children())
            if (!isTableToast(*toast))
                unseen.push_back(toast);
    return unseen;
}

} // namespace

void TableCatchUp::onBackground() {
    isAway = true;
    leftMicros = engine::clock().bootMicros();
}

void TableCatchUp::onForeground(const Update& update, const std::function<void()>& beforeNow) {
    const int64_t now = engine::clock().bootMicros();
    isAway = false;
    {
        engine::CatchUp scene(getUnseenMessages());
        ++catchUps;
        int64_t shownUntil = std::max(leftMicros, now - longestCatchUp);
        const auto liveUntil = [&](int64_t moment) {
            scene.liveThrough(static_cast<double>(moment - shownUntil) / 1e6, update);
            shownUntil = std::max(shownUntil, moment);
        };
        while (!missed.empty()) {
            const Missed message = std::move(missed.front());
            missed.pop_front();
            liveUntil(message.arrivalMicros);
            // A message that arrived just before the player's return may have been sent long before. If the table was
            // opened in the background, its scene hasn't begun and can't catch up, so all its messages count as late.
            isLate = message.arrivalMicros < shownUntil || now - message.arrivalMicros < returnTakesMicros ||
                     engine::isSceneLeft();
            message.show();
        }
        beforeNow();
        liveUntil(now);
        isLate = false;
        --catchUps;
    }
    runTasksAfterCatchUp();
    returnMicros = engine::clock().bootMicros();
}

void TableCatchUp::showWhenBack(std::function<void()> show) {
    if (isAway)
        missed.push_back({engine::clock().bootMicros(), std::move(show)});
    else
        show();
}

void TableCatchUp::afterCatchUp(std::function<void()> task) {
    if (isRunning())
        news.push_back(std::move(task));
    else
        task();
}

void TableCatchUp::passOverNews(const Update& update) {
    {
        engine::CatchUp scene(getUnseenMessages());
        ++catchUps;
        scene.liveThrough(longestNews, update);
        --catchUps;
    }
    runTasksAfterCatchUp();
}

void TableCatchUp::runTasksAfterCatchUp() {
    // One catch-up can be part of another.
    if (isRunning())
        return;
    for (const auto& task : std::exchange(news, {}))
        task();
}

bool TableCatchUp::mayBeLate() const {
    return isLate || engine::clock().bootMicros() - returnMicros < returnTakesMicros;
}
