#pragma once

#include "Classes/server/BaseGameServer.h"
#include "Classes/server/MessageBody.h"
#include "Classes/server/ServerLock.h"

class ClientInfo;
class GameRoom;
class HttpManager;
class RoomManager;
class ServerClientInfoManager;
class UserServerHistoryManager;
struct FBSClientInfo;

// Manages the clients of a game server and runs its game loop. Each frame disconnects the clients that have to leave,
// advances the rooms, and handles the clients' messages. All that happens under the server's lock, so clients, rooms
// and bots have no locks of their own. Unless a comment says otherwise, callers must hold that lock.
class BaseGameServer2 : public BaseGameServer {
public:
    explicit BaseGameServer2(ServerConfig& serverConfig);
    ~BaseGameServer2() override;

    int startServer() override;
    void stopServer() override;
    void readThreadLoop() override;
    void onHandShakeComplete(const std::shared_ptr<EncryptedSocket>& socket) override;

    // Stops the server for good before the program exits. Notifies all clients, so that players get back the bets that
    // aren't decided yet.
    void closeDown();

    // These functions take the server's lock themselves, so callers must not hold it.
    bool sendChatToSID(const std::string& text, int64_t fromSid, int64_t toSid) override;
    bool kickUserWithSID(int64_t sid) override;
    void reloadBotDetails_http() override;
    void reloadConfig() override;

    virtual void broadCastBufferInRoom(GameRoom& room, Bytes bytes) = 0;
    // Handles a client's message. The room is null if the client isn't in one. The server keeps it alive during the
    // call. The message's format was checked, but its values weren't.
    virtual void onMessageFromClient(const std::shared_ptr<ClientInfo>& client, const std::shared_ptr<GameRoom>& room,
                                     const std::shared_ptr<EncryptedSocket>& socket, const vadClientToServerMsg& header,
                                     Bytes body);
    virtual void periodicCheck() = 0;
    // Removes a client that can't reconnect any more, also from its room.
    virtual void actionOnSocketClose(const std::shared_ptr<ClientInfo>& client) = 0;
    virtual void broadCastGameStateInRoom(GameRoom& room) = 0;
    virtual void broadCastClientListInRoom(GameRoom& room) = 0;
    virtual void broadCastBankRutpcyNotice(GameRoom& room) = 0;

    // Queues the bytes for sending and returns their number, or 0 if there is no such client or its connection is
    // closed.
    int sendToClientId(int64_t sid, Bytes bytes);
    void PingAll();
    void sendRoomRankToClient(int64_t sid, int32_t rank, int64_t prizeAmount, int32_t rewardPoints);
    void sendRoomSwitchMessages();
    std::string getAllChatHistory() const { return ""; }

    const std::shared_ptr<RoomManager>& getRoomManager() const { return roomManager; }
    const std::shared_ptr<ServerClientInfoManager>& getClientTable() const { return clientTable; }
    ServerLock& getLock() { return serverMutex; }

    // Runs one frame of the game loop, without the pause between two frames. Takes the lock. Tests can call it instead
    // of running the loop.
    virtual void runFrame();

protected:
    ServerLock serverMutex;
    std::shared_ptr<RoomManager> roomManager;
    std::shared_ptr<ServerClientInfoManager> clientTable;
    std::shared_ptr<UserServerHistoryManager> userServerHistory;
    // When all clients were last sent a ping, in milliseconds since 1970.
    int64_t lastPingAllTime = 0;
    double lastPeriodicCheckTime = 0;

private:
    void sleepForFPS();
    bool isEmpty();
    // Returns a copy, for loops in which clients may be added or removed.
    std::vector<std::shared_ptr<ClientInfo>> getClients() const;
    void disconnectIfDue(ClientInfo& client);
    void endReconnectionWindowIfDue(ClientInfo& client);
    void readMessagesOf(const std::shared_ptr<ClientInfo>& client);

    void handleClientInfo(const std::shared_ptr<ClientInfo>& client, const FBSClientInfo& table);
    // Returns why the client may not play, or an empty string if it may.
    std::string getRefusal(const ClientInfo& client, bool isReconnecting) const;
    // Returns the record to use for the connection from now on: its own, or the player's earlier one if they return to
    // their seat.
    std::shared_ptr<ClientInfo> handleReconnection(const std::shared_ptr<ClientInfo>& client, bool isReconnecting,
                                                   int64_t earlierSid);
    std::shared_ptr<ClientInfo> continueEarlierRecord(const std::shared_ptr<ClientInfo>& client,
                                                      const std::shared_ptr<ClientInfo>& earlier);
    // Discards a record of a client that continues with another one.
    void destroyCLInfoOnReconn(ClientInfo& client);
    void handleBuyIn(const ClientInfo& client, GameRoom& room, int64_t amount);
    void handleChat(ClientInfo& client, GameRoom& room, const vadClientToServerMsg& header, Bytes body);
    void handleReportAbuse(ClientInfo& client, GameRoom& room, const vadClientToServerMsg& header, Bytes body);
    void relayToRoom(GameRoom& room, const vadClientToServerMsg& header, Bytes body);

    // When the current frame began, in microseconds (see Clock::awakeMicros()).
    int64_t lastFrameTime = 0;
    std::mutex httpMutex;
    std::unique_ptr<HttpManager> httpManager;
};
