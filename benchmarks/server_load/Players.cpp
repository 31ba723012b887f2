/*
 * Simulates 500 poker players in a single thread, to load a server and measure how fast it
 * responds. playWithManyClients() connects them in small groups, while play() polls their sockets,
 * hands arriving data to receive() and lets every player act(). Each player first exchanges
 * version, handshake, challenge and identity with the server, then answers the request about a
 * room. It counts as seated once a game state contains its hand, and from then on it sends a ping
 * and a bet every second. Bets are matched with later game states by their amount, and the times
 * between them become the printed figures.
 */
#include "benchmarks/server_load/Players.h"

#include "Classes/server/ClientInfo.h"
#include "Classes/server/EncryptionContext.h"
#include "Classes/server/HandShakeMsg.h"
#include "Classes/server/Handshake.h"
#include "Classes/server/schemas/Messages_generated.h"
#include "Classes/server/schemas/PokerGameState_generated.h"
#include "benchmarks/server_load/Figures.h"
#include "engine/core/Core.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>

namespace {

constexpr int clientCount = 500;
// How many clients connect at the same time.
constexpr int clientsAtOnce = 25;
constexpr double playSeconds = 30;
constexpr int64_t messagePeriodMicros = 1000000;

constexpr double seatedLimitSeconds = 5;
constexpr double betLimitMillis = 70;

int64_t now() {
    return engine::clock().awakeMicros();
}

// A player without a thread. Call receive() if there is something to read, and act() regularly.
class Player {
public:
    Player(int port, int number) : isHost(number % 2 == 0), userId(1000 + number) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(static_cast<uint16_t>(port));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        isOpen = ::connect(descriptor, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0;
        // Without this option, the system may hold back small messages to join them, which would
        // distort the measured times.
        const int on = 1;
        ::setsockopt(descriptor, IPPROTO_TCP, TCP_NODELAY, &on, sizeof(on));
    }
    // The destructor closes the descriptor, so a copy would close it a second time.
    Player(const Player&) = delete;
    Player& operator=(const Player&) = delete;
    ~Player() { ::close(descriptor); }

    void receive() {
        // Reads one buffer at most. If more is waiting, the next poll() reports it again.
        uint8_t bytes[16384];
        const ssize_t count = ::recv(descriptor, bytes, sizeof(bytes), MSG_DONTWAIT);
        if (count <= 0) {
            // EAGAIN only means that nothing has arrived yet. A count of 0 means that the server
            // closed the connection. Once false, isOpen stays false.
            isOpen = isOpen && count < 0 && errno == EAGAIN;
            return;
        }
        // Each byte is deciphered once, on arrival, so an incomplete message left in received must
        // not be deciphered again.
        if (isEnciphered)
            cipher.XOREncryptBuffInPlaceOnReceive(bytes, static_cast<size_t>(count));
        received.insert(received.end(), bytes, bytes + count);
        size_t used = 0;
        // One read may bring several messages or only part of one. The span points into received,
        // so no handler may change that vector before the erase below.
        while (const size_t length = handleNext(Bytes(received).subspan(used)))
            used += length;
        received.erase(received.begin(), received.begin() + static_cast<ptrdiff_t>(used));
    }

    void act() {
        if (!isSeated || !isOpen)
            return;
        if (now() >= nextPing) {
            // Adding to the planned time, not to now(), keeps the average rate when a call comes
            // late.
            nextPing += messagePeriodMicros;
            send(makeMessage(MsgType::vadPing));
        }
        if (now() >= nextBet) {
            nextBet += messagePeriodMicros;
            // A bet still open when the next one is due counts as unanswered. The new amount
            // replaces it, so a late response is no longer measured. The amounts run from 2 to 50,
            // then start again at 1. They skip 0, which means that no bet is open.
            unanswered += betAmount != 0;
            // Each amount differs from the last one, so that the response can be recognised.
            betAmount = 1 + ++betCount % 50;
            betTime = now();
            flatbuffers::FlatBufferBuilder builder;
            builder.Finish(CreateFBSBetAction(builder, 4, 0, betAmount));
            send(makeMessage(MsgType::vadBetAction, finishedBody(builder)));
        }
    }

    const int descriptor = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    bool isOpen = false;
    bool isSeated = false;
    int unanswered = 0;
    std::vector<double> answerMillis;

private:
    void send(Bytes bytes) {
        const std::vector<uint8_t> enciphered =
            isEnciphered ? cipher.XOREncryptMallocToSend(bytes) : std::vector<uint8_t>();
        const Bytes out = isEnciphered ? Bytes(enciphered) : bytes;
        // MSG_NOSIGNAL turns writing to a closed connection into an error, where a signal would
        // end the process. An incomplete write also marks the player as closed.
        isOpen = isOpen && ::send(descriptor, out.data(), out.size(), MSG_NOSIGNAL) == static_cast<ssize_t>(out.size());
    }
    void sendHandshake() {
        flatbuffers::FlatBufferBuilder builder;
        HandShakeMsg::create(cipher.getA())->serializeToFlatBuffer(builder);
        send(makeMessage(MsgType::vadHandshake, finishedBody(builder)));
    }

    // Returns the number of bytes that were handled, or 0 if more must arrive first.
    size_t handleNext(Bytes bytes) {
        // The server speaks first, with 12 bytes that have no header. Only after this exchange do
        // messages with headers follow.
        if (!hasVersion) {
            constexpr size_t versionLength = 12;
            if (bytes.size() < versionLength)
                return 0;
            hasVersion = true;
            const std::string version = handshake::versionLine(1, 2);
            send(Bytes(reinterpret_cast<const uint8_t*>(version.data()), version.size()));
            cipher.init();
            sendHandshake();
            return versionLength;
        }
        vadClientToServerMsg header;
        if (bytes.size() < sizeof(header))
            return 0;
        std::memcpy(&header, bytes.data(), sizeof(header));
        // The length in the header doesn't include the header itself. The sum is never 0, so it
        // can't be mistaken for a request for more bytes.
        const size_t length = sizeof(header) + header.length;
        if (bytes.size() < length)
            return 0;
        // Copy the body, since FlatBuffers needs aligned memory.
        const std::vector<uint8_t> body(bytes.begin() + sizeof(header), bytes.begin() + static_cast<ptrdiff_t>(length));
        handleMessage(header.type, body);
        return length;
    }

    void handleMessage(MsgType type, const std::vector<uint8_t>& body) {
        if (type == MsgType::vadHandshake) {
            const auto& answer = readBody<FBSHandshakeMsg>(body.data());
            // This must be sent before isEnciphered is set, so that it leaves as plain bytes. The
            // challenge and the identity below are enciphered if the server enabled it.
            sendHandshake();
            cipher.setB(answer.publicValue());
            cipher.calculateSecret();
            isEnciphered = answer.encryptionEnabled();
            send(Bytes(reinterpret_cast<const uint8_t*>(handshake::challenge.data()), handshake::challenge.size()));
            introduce();
        } else if (type == MsgType::rfbclientidentity) {
            sid = readBody<FBSClientInfo>(body.data()).sid();
            flatbuffers::FlatBufferBuilder builder;
            // The last value is the only thing that hosts and other players do differently.
            builder.Finish(CreateFBSJoinRoomRequstReply(builder, -1, 2, !isHost));
            send(makeMessage(MsgType::vadJoinRoomRequestReply, finishedBody(builder)));
        } else if (type == MsgType::vadGameState) {
            lookForAnswer(readBody<FBSPokerGameState>(body.data()));
        }
    }

    void introduce() {
        ClientInfo info;
        info.userId = userId;
        info.name = "Player" + std::to_string(userId);
        info.money = 5000000;
        info.gameId = EGameId::POKER;
        info.appVersion = 400;
        flatbuffers::FlatBufferBuilder builder;
        builder.Finish(info.serializeToFlatBuffer(builder, true));
        send(makeMessage(MsgType::rfbclientidentity, finishedBody(builder)));
    }

    void lookForAnswer(const FBSPokerGameState& state) {
        for (const FBSPokerHand* hand : *state.hands()) {
            if (hand->id() != sid)
                continue;
            if (!isSeated) {
                isSeated = true;
                // Start at random times, so that the players don't all act at the same moment.
                nextBet = now() + engine::random31() % messagePeriodMicros;
                nextPing = now() + engine::random31() % messagePeriodMicros;
            }
            // Setting betAmount to 0 keeps later states with the same amount from being counted as
            // further answers.
            if (betAmount != 0 && hand->betAmounts()->Get(0) == betAmount) {
                answerMillis.push_back(static_cast<double>(now() - betTime) / 1000);
                betAmount = 0;
            }
        }
    }

    const bool isHost;
    const int64_t userId;
    // Set from the server's identity message. It tells the player which hand in a game state is
    // its own.
    int64_t sid = -1;
    EncryptionContext cipher;
    bool hasVersion = false;
    bool isEnciphered = false;
    std::vector<uint8_t> received;
    int64_t nextPing = 0;
    int64_t nextBet = 0;
    int64_t betTime = 0;
    // The latest bet, or 0 once the server has responded to it.
    int64_t betAmount = 0;
    int64_t betCount = 0;
};

using Players = std::vector<std::unique_ptr<Player>>;

// Lets everybody play until the end time, or until isOver returns true.
void play(Players& players, int64_t end, const std::function<bool()>& isOver) {
    // Entry i belongs to players[i]. The list is built anew in each call, because players are
    // added between the calls.
    std::vector<pollfd> polled;
    for (const auto& player : players)
        polled.push_back({player->descriptor, POLLIN, 0});
    while (now() < end && !isOver()) {
        ::poll(polled.data(), polled.size(), 1);
        for (size_t i = 0; i < players.size(); ++i) {
            if (polled[i].revents) {
                players[i]->receive();
                // Stop polling a closed connection, since it would wake the loop forever.
                polled[i].fd = players[i]->isOpen ? players[i]->descriptor : -1;
            }
            // Every player gets a turn in each pass, and poll() waits for a millisecond at most,
            // so pings and bets leave close to their planned times.
            players[i]->act();
        }
    }
}

} // namespace

bool playWithManyClients(int port) {
    Players players;
    const int64_t start = now();
    const auto areSeated = [&] {
        return std::all_of(players.begin(), players.end(), [](const auto& player) { return player->isSeated; });
    };
    // The hosts connect first, so that there are tables to join.
    for (const int half : {0, 1}) {
        // Even numbers are hosts, so the first pass adds players 0, 2 and so on to 498, and the
        // second adds 1, 3 and so on to 499.
        for (int i = half; i < clientCount; i += 2) {
            players.push_back(std::make_unique<Player>(port, i));
            // After every 25 new players, all play for 10 milliseconds, so that their handshakes
            // can advance before more connect.
            if (players.size() % clientsAtOnce == 0)
                play(players, now() + 10000, [] { return false; });
        }
        // Ends early once all players so far are seated. Both passes share one deadline, ten
        // seconds after the start, so a player without a seat can't block the run.
        play(players, start + 10000000, areSeated);
    }
    const double seatedSeconds = static_cast<double>(now() - start) / 1e6;
    const auto seated =
        std::count_if(players.begin(), players.end(), [](const auto& player) { return player->isSeated; });

    play(players, now() + static_cast<int64_t>(playSeconds * 1e6), [] { return false; });

    std::vector<double> answers;
    int unanswered = 0;
    for (const auto& player : players) {
        answers.insert(answers.end(), player->answerMillis.begin(), player->answerMillis.end());
        unanswered += player->unanswered;
    }
    const auto open = std::count_if(players.begin(), players.end(), [](const auto& player) { return player->isOpen; });
    bool kept = printFigure("clients seated", static_cast<double>(seated), ">=", clientCount);
    kept &= printFigure("seconds until all were seated", seatedSeconds, "<=", seatedLimitSeconds);
    kept &= printFigure("clients connected at the end", static_cast<double>(open), ">=", clientCount);
    // With one bet a second, 500 players make 15000 bets in 30 seconds, of which 13500 must be
    // answered.
    kept &= printFigure("bets answered", static_cast<double>(answers.size()), ">=", clientCount * playSeconds * 0.9);
    kept &= printFigure("bets without an answer", unanswered, "<=", 0);
    kept &= printFigure("milliseconds from bet to state, 99 %", percentile(answers, 0.99), "<=", betLimitMillis);
    return kept;
}
