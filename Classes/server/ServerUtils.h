#pragma once

class ClientInfo;
class ServerConfig;

class ServerUtils {
public:
    // Whether the client's app is new enough to come back to its seat.
    static bool clientAllowedReconnect(const ClientInfo* client, const ServerConfig* config);
};
