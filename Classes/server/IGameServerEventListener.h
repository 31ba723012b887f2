#pragma once

// Is notified of a game server's events.
class IGameServerEventListener {
public:
    virtual ~IGameServerEventListener() = default;
    // Called once for each time the server stops, on the thread that stopped it.
    virtual void onGameServerStopped() = 0;
};
