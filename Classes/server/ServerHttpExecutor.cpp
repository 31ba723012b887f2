#include "Classes/server/ServerHttpExecutor.h"

#include "Classes/server/ServerConfig.h"
#include "Classes/server/StatisticsReport.h"
#include "Classes/server/ZvHttpRequest.h"

ServerHttpExecutor& ServerHttpExecutor::getInstance() {
    static ServerHttpExecutor instance;
    return instance;
}

void sendStatistics(const ServerConfig& config, int32_t requestType, const std::string& path,
                    const std::string& parameter, const std::string& text) {
    const auto request = std::make_shared<ZvHttpRequest>();
    request->requestType = requestType;
    request->url = config.stats_server_base_url + path;
    request->params[parameter] = text;
    ServerHttpExecutor::getInstance().send(request);
}
