#include "engine/device/Analytics.h"

#include "engine/testing/Records.h"

namespace engine::analytics {

void start() {}

void event(const std::string& name, const std::vector<Parameter>& parameters) {
    testing::records::add(testing::AnalyticsEvent{name, parameters});
}

void userProperty(const std::string&, const std::string&) {}

} // namespace engine::analytics
