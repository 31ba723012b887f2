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

// The servers of the online tables, one for each remote address in the packaged settings. They know where users sit. If
// a player joins a simulated friend, they seat that friend at the table. (A phone connects to servers on the internet
// instead.)
class RemoteServers {
public:
    // Receives the report of each finished tournament, on a server thread, which continues when the function returns.
    // That thread may outlive this object.
    using Listener = std::function<void(const std::string& report)>;
    explicit RemoteServers(Listener onTournamentOver = [](const std::string&) {});
    ~RemoteServers();

    // Returns null if the game has no online tables.
    GameServer* find(EGameId game) const;
    // Tells the backend where users sit. Each line of `question` has a user id, the chips that a simulated user is
    // playing for, otherwise 0, and the User as JSON. Returns a JSON array of UserConnectionStatus, or an empty string
    // if no servers run. Thread-safe.
    static std::string placesOf(const std::string& question);

private:
    std::vector<std::unique_ptr<HostedServer>> servers;
};

} // namespace desktop
