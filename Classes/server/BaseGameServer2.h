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

// The clients of a game server, and the loop that serves them: in every frame it drops who must go, lets the rooms play
// on, and handles the clients' messages. All that happens under the server's lock, so clients, rooms and bots have no
// locks of their own. Operations without a word about the lock expect the caller to hold it.
class BaseGameServer2 : public BaseGameServer {
public:
    explicit BaseGameServer2(ServerConfig& serverConfig);
    ~BaseGameServer2() override;

    int startServer() override;
    void stopServer() override;
    void readThreadLoop() override;
    void onHandShakeComplete(const std::shared_ptr<EncryptedSocket>& socket) override;

    // For a program that ends in good order. Stops for good, and tells each client, who takes back what he has bet.
    void closeDown();

    // These take the lock themselves.
    bool sendChatToSID(const std::string& text, int64_t fromSid, int64_t toSid) override;
    bool kickUserWithSID(int64_t sid) override;
    void reloadBotDetails_http() override;
    void reloadConfig() override;

    virtual void broadCastBufferInRoom(GameRoom& room, Bytes bytes) = 0;
    // The client's room may be null; the server holds it while this runs. The message was validated, its values were
    // not.
    virtual void onMessageFromClient(const std::shared_ptr<ClientInfo>& client, const std::shared_ptr<GameRoom>& room,
                                     const std::shared_ptr<EncryptedSocket>& socket, const vadClientToServerMsg& header,
                                     Bytes body);
    virtual void periodicCheck() = 0;
    // The client's connection is gone for good.
    virtual void actionOnSocketClose(const std::shared_ptr<ClientInfo>& client) = 0;
    virtual void broadCastGameStateInRoom(GameRoom& room) = 0;
    virtual void broadCastClientListInRoom(GameRoom& room) = 0;
    virtual void broadCastBankRutpcyNotice(GameRoom& room) = 0;

    // The number of bytes, or 0 when there is no such client.
    int sendToClientId(int64_t sid, Bytes bytes);
    void PingAll();
    void sendRoomRankToClient(int64_t sid, int32_t rank, int64_t prizeAmount, int32_t rewardPoints);
    void sendRoomSwitchMessages();
    std::string getAllChatHistory() const { return ""; }

    const std::shared_ptr<RoomManager>& getRoomManager() const { return roomManager; }
    const std::shared_ptr<ServerClientInfoManager>& getClientTable() const { return clientTable; }
    ServerLock& getLock() { return serverMutex; }

    // One frame without its pause; takes the lock. The game loop's, and that of tests without one.
    virtual void runFrame();

protected:
    ServerLock serverMutex;
    std::shared_ptr<RoomManager> roomManager;
    std::shared_ptr<ServerClientInfoManager> clientTable;
    std::shared_ptr<UserServerHistoryManager> userServerHistory;
    // Milliseconds since 1970.
    int64_t lastPingAllTime = 0;
    double lastPeriodicCheckTime = 0;

private:
    void sleepForFPS();
    bool isEmpty();
    // For walks during which the table may change.
    std::vector<std::shared_ptr<ClientInfo>> getClients() const;
    void disconnectIfDue(ClientInfo& client);
    void endReconnectionWindowIfDue(ClientInfo& client);
    void readMessagesOf(const std::shared_ptr<ClientInfo>& client);

    void handleClientInfo(const std::shared_ptr<ClientInfo>& client, const FBSClientInfo& table);
    // Why the client may not play; empty when he may.
    std::string getRefusal(const ClientInfo& client, bool isReconnecting) const;
    // The record with which the connection goes on: its own, or an earlier one whose place it takes again.
    std::shared_ptr<ClientInfo> handleReconnection(const std::shared_ptr<ClientInfo>& client, bool isReconnecting,
                                                   int64_t earlierSid);
    std::shared_ptr<ClientInfo> continueEarlierRecord(const std::shared_ptr<ClientInfo>& client,
                                                      const std::shared_ptr<ClientInfo>& earlier);
    // Lets a record go whose connection went on with another one.
    void destroyCLInfoOnReconn(ClientInfo& client);
    void handleBuyIn(const ClientInfo& client, GameRoom& room, int64_t amount);
    void handleChat(ClientInfo& client, GameRoom& room, const vadClientToServerMsg& header, Bytes body);
    void handleReportAbuse(ClientInfo& client, GameRoom& room, const vadClientToServerMsg& header, Bytes body);
    void relayToRoom(GameRoom& room, const vadClientToServerMsg& header, Bytes body);

    // Clock::awakeMicros.
    int64_t lastFrameTime = 0;
    std::mutex httpMutex;
    std::unique_ptr<HttpManager> httpManager;
};
