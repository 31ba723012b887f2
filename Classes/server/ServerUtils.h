#pragma once

class ClientInfo;
class ServerConfig;

class ServerUtils {
public:
    // Returns whether the client's app is new enough to reconnect to its seat.
    static bool clientAllowedReconnect(const ClientInfo* client, const ServerConfig* config);
};
