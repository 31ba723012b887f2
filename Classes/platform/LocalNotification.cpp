/*
 * Forwards reminders to AppActivity on the Java side. The signatures must match its methods:
 * "(Ljava/lang/String;II)V" takes the text, then the delay and id as ints.
 */
#include "Classes/platform/LocalNotification.h"

#include "engine/device/Java.h"

namespace {

constexpr const char* javaClass = "AppActivity";

} // namespace

void LocalNotification::show(const std::string& text, int delaySeconds, int id) {
    engine::java::callVoid(javaClass, "showLocalNotification", "(Ljava/lang/String;II)V", text, delaySeconds, id);
}

void LocalNotification::cancel(int id) {
    engine::java::callVoid(javaClass, "cancelLocalNotification", "(I)V", id);
}
