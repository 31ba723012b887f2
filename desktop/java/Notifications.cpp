#include "app_core/text/Utils.h"
#include "desktop/java/Answers.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"
#include "engine/store/Store.h"

namespace desktop {

namespace {

using engine::java::Arguments;
using engine::java::Value;

constexpr const char* className = "AppActivity";
constexpr const char* permissionKey = "phone_may_notify";

std::atomic<bool> grantedFromStart{true};

bool mayNotify() {
    return grantedFromStart || engine::store().getBool(permissionKey);
}

// The file with the reminders. A phone would show each one at its time, but on the desktop, testers read them here.
// Each line has an id, a time and a text.
std::string remindersFile() {
    return engine::files::writablePath() + "reminders.txt";
}

// Replaces the reminder, or only removes it if the text is empty. The game changes many at once, so the file is written
// after the last one.
void replaceReminder(int32_t id, const std::string& text) {
    static std::optional<std::string> unwritten;
    const std::string before = unwritten ? *unwritten : engine::files::readText(remindersFile());
    std::string all;
    for (const std::string& line : Utils::split(before, '\n'))
        if (!line.empty() && !line.starts_with(std::to_string(id) + " "))
            all += line + "\n";
    if (!text.empty())
        all += std::to_string(id) + " " + text + "\n";
    if (all != before && !std::exchange(unwritten, all))
        engine::onMainThread([] { engine::files::writeUnsynced(remindersFile(), *std::exchange(unwritten, {})); });
}

std::string timeIn(int32_t seconds) {
    const auto when = static_cast<time_t>(engine::clock().wallMicros() / 1'000'000 + seconds);
    tm local{};
    localtime_r(&when, &local);
    std::array<char, 20> text{};
    std::strftime(text.data(), text.size(), "%Y-%m-%d %H:%M", &local);
    return text.data();
}

constexpr Answer permission[] = {
    {"hasNotificationPermission", [](const Arguments&) -> Value { return mayNotify(); }},
    {"askForNotificationPermission",
     [](const Arguments&) -> Value {
         engine::store().setBool(permissionKey, true);
         engine::store().flush();
         return {};
     }},
};

constexpr Answer reminders[] = {
    {"showLocalNotification",
     [](const Arguments& given) -> Value {
         if (!mayNotify())
             return {};
         std::string text = std::get<std::string>(given.at(0));
         std::ranges::replace(text, '\n', ' ');
         replaceReminder(std::get<int32_t>(given.at(2)), timeIn(std::get<int32_t>(given.at(1))) + " " + text);
         return {};
     }},
    {"cancelLocalNotification",
     [](const Arguments& given) -> Value {
         replaceReminder(std::get<int32_t>(given.at(0)), "");
         return {};
     }},
};

} // namespace

void answerForNotifications(bool granted) {
    grantedFromStart = granted;
    answerAll(platformUtilities, permission);
    answerAll(className, reminders);
}

} // namespace desktop
