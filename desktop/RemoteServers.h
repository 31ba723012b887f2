#pragma once

#include "app_core/events/Signal.h"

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
// settings. They know who sits where, and let a friend who was made up sit where the player joins him.
class RemoteServers {
public:
    // The listener hears how each tournament ended, on the servers' threads, which wait for it and may live longer.
    using Listener = std::function<void(const std::string& report)>;
    explicit RemoteServers(Listener onTournamentOver = [](const std::string&) {});
    ~RemoteServers();

    // Null when the game has no online tables.
    GameServer* find(EGameId game) const;
    // Answers the backend: a line of the question has a user id and the chips for which he plays, 0 when he is at a
    // table only if the servers know him there. The answer is an array of UserConnectionStatus; none while there are no
    // servers. Any thread.
    static std::string placesOf(const std::string& question);

private:
    void seatFriendFirst() const;

    std::vector<std::unique_ptr<HostedServer>> servers;
    ScopedConnection sceneChanges;
};

} // namespace desktop
