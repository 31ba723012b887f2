/*
 * Passes one statistics text to up to two destinations, which the caller switches independently:
 * an HTTP request that is handed to the shared executor, and the Kafka log. With both off, nothing
 * happens.
 */
#include "Classes/server/StatisticsReport.h"

#include "Classes/server/KafkaLogger.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/server/ServerHttpExecutor.h"
#include "Classes/server/ZvHttpRequest.h"

void StatisticsReport::write(const ServerConfig& config, bool toServer, bool toFile, const std::string& text) const {
    if (toServer) {
        const auto request = std::make_shared<ZvHttpRequest>();
        request->requestType = requestType;
        request->url = config.stats_server_base_url + path;
        request->params[parameter] = text;
        ServerHttpExecutor::getInstance().send(request);
    }
    if (toFile)
        KafkaLogger::getInstance().logToKafkaFile(logType, text);
}
