#pragma once

// Hears what happens to a game server.
class IGameServerEventListener {
public:
    virtual ~IGameServerEventListener() = default;
    // Once for each start, on the thread that stopped the server.
    virtual void onGameServerStopped() = 0;
};
