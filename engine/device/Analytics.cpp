/*
 * Hands events and user properties straight to the test records. start() does nothing, so the
 * other calls work without it.
 */
#include "engine/device/Analytics.h"

#include "engine/testing/Records.h"

namespace engine::analytics {

void start() {}

void event(const std::string& name, const std::vector<Parameter>& parameters) {
    testing::records::add(testing::AnalyticsEvent{name, parameters});
}

void userProperty(const std::string& key, const std::string& value) {
    testing::records::addUserProperty(key, value);
}

} // namespace engine::analytics
