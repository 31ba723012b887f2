#include "Classes/server/ServerUtils.h"

#include "Classes/server/ClientInfo.h"
#include "Classes/server/ServerConfig.h"

bool ServerUtils::clientAllowedReconnect(const ClientInfo* client, const ServerConfig* config) {
    return client && config && client->appVersion >= config->min_app_version_to_reconnect;
}
