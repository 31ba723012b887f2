#pragma once

#include <cstdint>
#include <memory>
#include <vector>

class GameServer;
class HostedServer;
enum class EGameId : int32_t;

namespace desktop {

// The servers that online tables go to, which stand elsewhere for a phone: one for each remote address in the packaged
// settings.
class RemoteServers {
public:
    RemoteServers();
    ~RemoteServers();

    // Null when the game has no online tables.
    GameServer* find(EGameId game) const;

private:
    std::vector<std::unique_ptr<HostedServer>> servers;
};

} // namespace desktop
