#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

class GameServer;
class HostedServer;
enum class EGameId : int32_t;

namespace desktop {

// The servers that online tables go to, which stand elsewhere for a phone: one for each remote address in the packaged
// settings.
class RemoteServers {
public:
    // The listener hears how each tournament ended, on the servers' threads, which wait for it and may live longer.
    using Listener = std::function<void(const std::string& report)>;
    explicit RemoteServers(Listener onTournamentOver = [](const std::string&) {});
    ~RemoteServers();

    // Null when the game has no online tables.
    GameServer* find(EGameId game) const;

private:
    std::vector<std::unique_ptr<HostedServer>> servers;
};

} // namespace desktop
