/*
 * Keeps track of who is at a table and in which role, and derives free seats, bots' comings and
 * goings, ranks and prizes from that. `clients` holds the records of people, while separate lists
 * of ids hold their roles, so taking an id off a list leaves the record in place;
 * removeUserFromRoom() clears both. Changes that apps must see set the broadcast flags instead of
 * sending anything here. The constructor leaves gameState null, and the functions at the end need
 * it to be set.
 */
#include "Classes/server/GameRoom.h"

#include "Classes/cards/TableTime.h"
#include "Classes/cards/VADGameStateClass.h"
#include "Classes/server/Bot.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/RoomStats.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/server/UserConnectionStatusUpdater.h"
#include "app_core/http/ServerLog.h"

#include <algorithm>
#include <limits>

namespace {

// Milliseconds after the ping timeout for which a full table still waits for unresponsive players.
constexpr int64_t extraTimeToLock = 5000;

bool contains(const std::vector<int64_t>& ids, int64_t id) {
    return std::find(ids.begin(), ids.end(), id) != ids.end();
}

// Removes the first occurrence. Returns false if there is none.
bool removeFrom(std::vector<int64_t>& ids, int64_t id) {
    const auto found = std::find(ids.begin(), ids.end(), id);
    if (found == ids.end())
        return false;
    // Keeps the order of the remaining ids, since `players` is sorted by when they sat down.
    ids.erase(found);
    return true;
}

} // namespace

// A negative maximum, such as -1, becomes the largest int64_t, so comparisons need no special
// case. The statistics can use minBuyIn and maxBuyIn because these members are declared before
// roomStats. `config` is declared after it, so game_id is read from the parameter. The room only
// keeps a reference to the configuration, which must outlive it.
GameRoom::GameRoom(int32_t roomId, bool, int64_t minimumBuyIn, int64_t maximumBuyIn, const ServerConfig& serverConfig,
                   EGameVariation variation)
    : id(roomId), gameVariation(variation), creationTime(tableSecs()), minBuyIn(minimumBuyIn),
      maxBuyIn(maximumBuyIn < 0 ? std::numeric_limits<int64_t>::max() : maximumBuyIn),
      roomStats(std::make_shared<RoomStats>(serverConfig.game_id, roomId, minBuyIn, maxBuyIn)), config(serverConfig) {}

GameRoom::~GameRoom() = default;

// Adding and removing participants

std::shared_ptr<ClientInfo> GameRoom::getClientOfId(int64_t participantId) const {
    const auto found = clients.find(participantId);
    return found == clients.end() ? nullptr : found->second;
}

bool GameRoom::addPlayer(const std::shared_ptr<ClientInfo>& client) {
    clients[client->sid] = client;
    players.push_back(client->sid);
    // Bots aren't in `players`, so this is also true for the first person at a table of bots. The
    // time is set again when the table has had no players in between. shouldAddBot() measures the
    // wait from it.
    if (players.size() == 1)
        firstPlayerJoinTime = tableSecs();
    roomStats->onUserJoined(client);
    if (client->userId > 0)
        UserConnectionStatusUpdater::getInstance().updateConnectionForUser(client->userId, true, *this, config);
    ++playersJoinedCount;
    return true;
}

bool GameRoom::addWaitingPlayer(const std::shared_ptr<ClientInfo>& client,
                                const std::shared_ptr<ClientInfo>& friendClient) {
    lastWaitingJoinTime = tableSecs();
    clients[client->sid] = client;
    // A second entry would make getTotalParticipants() count the player twice, and so take up
    // another seat.
    if (contains(waitingPlayers, client->sid)) {
        ServerLog::log(LOGLEVEL::ERROR,
                       "GameRoom::addWaitingPlayer() : duplicate _waitingUsersSIDs SID:" + std::to_string(client->sid));
    } else {
        waitingPlayers.push_back(client->sid);
    }
    if (client->userId > 0) {
        if (friendClient && friendClient->userId > 0)
            friendSets.addUserIdsToFriendSet(client->userId, friendClient->userId);
        UserConnectionStatusUpdater::getInstance().updateConnectionForUser(client->userId, true, *this, config);
    }
    return true;
}

bool GameRoom::addSpectator(const std::shared_ptr<ClientInfo>& client) {
    clients[client->sid] = client;
    spectators.push_back(client->sid);
    return true;
}

// Works for players and bots, because the steps that don't apply find nothing. addBot() creates no
// record in `clients`, so a bot's exit is reported by removeBot() instead. For a player,
// removeBot() finds no bot.
void GameRoom::removePlayer(int64_t participantId) {
    if (const auto client = getClientOfId(participantId))
        roomStats->onUserExit(client, ERoomExitMethod::GRACEFUL_DISCONNECTION);
    removeFrom(players, participantId);
    removeBot(participantId);
}

void GameRoom::removePlayer(const std::shared_ptr<ClientInfo>& client) {
    removePlayer(client->sid);
}

bool GameRoom::removeWaitingClient(const std::shared_ptr<ClientInfo>& client) {
    return removeFrom(waitingPlayers, client->sid);
}

// Unlike the overload that takes a client, this one also requests both broadcasts.
void GameRoom::removeWaitingClient(int64_t participantId) {
    removeFrom(waitingPlayers, participantId);
    gameStateBroadcastPending = true;
    clientListBroadcastPending = true;
}

void GameRoom::removeSpectator(const std::shared_ptr<ClientInfo>& client) {
    removeFrom(spectators, client->sid);
}

void GameRoom::removeBankruptClient(const std::shared_ptr<ClientInfo>& client) {
    removeFrom(bankruptPlayers, client->sid);
}

void GameRoom::removeUserFromRoom(int64_t participantId) {
    // This shared pointer keeps the record alive after it's erased from `clients` below, where its
    // ids are still needed.
    const auto client = getClientOfId(participantId);
    if (!client)
        return;
    // Remove the hand first, since that adds the chips that the player is owed to their record.
    doCleanUpAndRemoveHand(participantId);
    clients.erase(participantId);
    removePlayer(client->sid);
    // removeFrom() ignores lists without the id, so the player's role needn't be known.
    for (std::vector<int64_t>* list : {&waitingPlayers, &spectators, &bankruptPlayers})
        removeFrom(*list, client->sid);
    seatsOfBroke.erase(client->sid);
    gameStateBroadcastPending = true;
    clientListBroadcastPending = true;
    friendSets.removeUserId(client->userId);
    if (client->userId >= 1)
        UserConnectionStatusUpdater::getInstance().updateConnectionForUser(client->userId, false, *this, config);
}

// Bots

void GameRoom::addBot(int64_t botId, const std::string& name) {
    const auto bot = createNewBot(botId, 0, name);
    roomStats->onBotJoined(bot);
    bots.push_back(bot);
    ++botsJoinedCount;
}

// Reports the exit while the bot is still in `bots`, then erases it. Returns false if no bot has
// this id, as for a player.
bool GameRoom::removeBot(int64_t botId) {
    const auto isLeaving = [botId](const auto& bot) { return bot->botId == botId; };
    for (const auto& bot : bots)
        if (isLeaving(bot))
            roomStats->onBotExit(bot, ERoomExitMethod::GRACEFUL_DISCONNECTION);
    return std::erase_if(bots, isLeaving) > 0;
}

void GameRoom::removeOneBotAndItsHand() {
    // Takes the bot at the back, which is why keepBot() moves a bot to the front.
    if (!bots.empty())
        removePlayerAndHand(bots.back()->botId);
}

// Only notes the ids. Until the bots are really removed, they stay in `bots` and count as
// participants.
void GameRoom::replaceLookalike(int64_t picture, int64_t keptUserId) {
    for (const auto& bot : bots)
        if (bot->userId != keptUserId && bot->getProfilePicId() == picture)
            leavingBots.push_back(bot->botId);
}

bool GameRoom::keepBot(int64_t userId) {
    const auto kept = std::ranges::find_if(bots, [userId](const auto& bot) { return bot->userId == userId; });
    if (kept == bots.end())
        return false;
    // Moves the bot to the front without changing the order of the others. For example, keeping C
    // turns A, B, C into C, A, B, and then B is removed first.
    std::rotate(bots.begin(), kept, kept + 1);
    return true;
}

void GameRoom::removePlayerAndHand(int64_t participantId) {
    doCleanUpAndRemoveHand(participantId);
    removePlayer(participantId);
}

std::vector<int64_t> GameRoom::getBotIds() const {
    std::vector<int64_t> ids;
    for (const auto& bot : bots)
        ids.push_back(bot->botId);
    return ids;
}

std::shared_ptr<Bot> GameRoom::getBotWithId(int64_t botId) const {
    const auto found = std::find_if(bots.begin(), bots.end(), [botId](const auto& bot) { return bot->botId == botId; });
    return found == bots.end() ? nullptr : *found;
}

std::shared_ptr<Bot> GameRoom::getBotThatIsReady(const VADHandClass& hand, double milliseconds) const {
    const auto bot = hand.isBot ? getBotWithId(hand.id) : nullptr;
    // The bot's delay must be exceeded: with a delay of 1500, it isn't ready at 1500 ms but is at
    // 1501 ms.
    return bot && milliseconds > static_cast<double>(bot->randomDelayMs) ? bot : nullptr;
}

bool GameRoom::shouldAddBot() {
    // Bankrupt players count when checking for a free seat, but not towards the minimum number of
    // participants. So a table whose players are mostly bankrupt can still get a bot if a seat is
    // left.
    return !isFull(true, true, true) && getTotalParticipants(true, true, false) < config.min_players_to_add_bot &&
           tableSecs() - firstPlayerJoinTime > config.max_wait_time_for_opponent;
}

bool GameRoom::isTournamentBotDue(int64_t& lastJoinTime, int32_t fillingPhase) const {
    const int64_t now = tableMillis();
    if (!gameState || gameState->phase != fillingPhase || isFull(true, true, true) ||
        now - lastJoinTime <= config.sitngo_players_add_duration_millis)
        return false;
    // Only set when a bot may join, so failed attempts don't prolong the wait. With an interval of
    // 2000 ms and a last join at 10000, the next bot may join from 12001.
    lastJoinTime = now;
    return true;
}

bool GameRoom::takeOutWhoseLineIsLost() {
    // Collected first, because removeUserFromRoom() erases from `clients`, which would invalidate
    // the iterator of the loop over it. Clients without a socket are left alone.
    std::vector<std::shared_ptr<ClientInfo>> lost;
    for (const auto& [sid, client] : clients)
        if (client->socket && !client->socket->isConnected)
            lost.push_back(client);
    for (const auto& client : lost) {
        removeUserFromRoom(client->sid);
        // Prevent the player from reconnecting to this room.
        client->roomId = -1;
        client->allowReconnect = false;
    }
    return !lost.empty();
}

bool GameRoom::isSomebodySilent(int64_t since) const {
    return config.ping_enabled && std::ranges::any_of(clients, [since](const auto& client) {
               const auto& socket = client.second->socket;
               return socket && socket->sendsPings() && socket->lastPingTime < since;
           });
}

bool GameRoom::isLockOverdue() {
    const int64_t now = tableMillis();
    // Later calls keep this first time, so a table that loses a player and fills up again doesn't
    // start a new wait. With a ping_timeout of 10000, the result is true once more than 15000 ms
    // have passed.
    if (firstFullTime == 0)
        firstFullTime = now;
    return now - firstFullTime > config.ping_timeout + extraTimeToLock;
}

bool GameRoom::shouldRemoveBotPreemptively() {
    return !bots.empty() && getTotalParticipants(true, true, true) >= config.max_players_to_remove_bot_preemptively;
}

// Counting seats and participants

int32_t GameRoom::getNumberOfSeats() const {
    // The configuration only counts while there is no game state. After that, the state's own
    // number applies.
    return gameState ? gameState->numberOfSeats : config.max_players_in_room;
}

int32_t GameRoom::getTotalParticipants(bool withWaiting, bool withBots, bool withBankrupt) const {
    return static_cast<int32_t>(players.size() + (withWaiting ? waitingPlayers.size() : 0) +
                                (withBots ? bots.size() : 0) + (withBankrupt ? bankruptPlayers.size() : 0));
}

bool GameRoom::isFull(bool withWaiting, bool withBots, bool withBankrupt) const {
    return getTotalParticipants(withWaiting, withBots, withBankrupt) >= getNumberOfSeats();
}

// Leaves out bots, since they can make room for players. With 5 seats, 4 seated players and 2
// waiting ones, the result is 1, no matter how many bots there are.
int32_t GameRoom::numberOfOverflowedUsers() const {
    return getTotalParticipants(true, false, true) - getNumberOfSeats();
}

// Lookups and ranks

std::vector<std::shared_ptr<ClientInfo>> GameRoom::getClientsOfId(const std::vector<int64_t>& ids) const {
    // Ids without a record are skipped, so the result can be shorter than `ids`.
    std::vector<std::shared_ptr<ClientInfo>> found;
    for (const int64_t participantId : ids)
        if (const auto client = getClientOfId(participantId))
            found.push_back(client);
    return found;
}

bool GameRoom::hasUserWith(const std::function<bool(const ClientInfo&)>& fits) const {
    // Includes players kicked for being idle, who are still found here until they are off the list
    // or their record is gone. Bots aren't searched.
    for (const std::vector<int64_t>* list :
         {&players, &spectators, &waitingPlayers, &bankruptPlayers, &kickedIdlePlayers}) {
        for (const auto& client : getClientsOfId(*list))
            if (fits(*client))
                return true;
    }
    return false;
}

bool GameRoom::hasUserWithFBId(const std::string& fbId) const {
    return hasUserWith([&](const ClientInfo& client) { return client.fbId == fbId; });
}

bool GameRoom::hasUserWithUserName(const std::string& name) const {
    return hasUserWith([&](const ClientInfo& client) { return client.name == name; });
}

bool GameRoom::hasUserWithUserId(int64_t userId) const {
    return hasUserWith([&](const ClientInfo& client) { return client.userId == userId; });
}

std::vector<std::shared_ptr<ClientInfo>> GameRoom::getUsersWithExtraMoneyAndZeroFriends() {
    std::vector<std::shared_ptr<ClientInfo>> rich;
    // The limit is virtual, so a derived game can set its own. Players with exactly this amount
    // aren't included.
    const int64_t limit = getMoneyLimitForUserSwitch();
    for (const auto& [sid, client] : clients)
        if (client->money > limit && !hasAnyFriendInRoom(client->userId))
            rich.push_back(client);
    return rich;
}

float GameRoom::getAverageXPLevelOfUsers() const {
    // Avoids dividing by zero. The average covers all records in `clients`, so spectators and
    // waiting players count too.
    if (clients.empty())
        return -1;
    float sum = 0;
    for (const auto& [sid, client] : clients)
        sum += static_cast<float>(client->level);
    return sum / static_cast<float>(clients.size());
}

// Finds the worst rank at the table, then places those who are only in the old table behind it.
// For example, with old ranks A 1, B 2, C 3, B leaves and the new ranks are A 1, C 2. B then gets
// max(2 + 1, 2) = 3. Players who left with the same old rank keep sharing one.
void GameRoom::setRanks(std::map<int64_t, int32_t> ranks) {
    int32_t rank = 0;
    for (const auto& [participantId, place] : ranks)
        rank = std::max(rank, place);
    // The old rank comes first in the pair, so that sorting goes by it. The id only orders ties.
    std::vector<std::pair<int32_t, int64_t>> gone;
    for (const auto& [participantId, oldRank] : roomStats->rankTable)
        if (!ranks.contains(participantId))
            gone.emplace_back(oldRank, participantId);
    std::sort(gone.begin(), gone.end());
    for (size_t i = 0; i < gone.size(); ++i) {
        // A player who has left never gets a better rank than the one they were notified of. Without this, they would
        // move up if the others tie, since ranks have no gaps.
        if (i == 0 || gone[i].first > gone[i - 1].first)
            rank = std::max(rank + 1, gone[i].first);
        ranks[gone[i].second] = rank;
    }
    // Replaced last, because the loop above still needs the old ranks.
    roomStats->rankTable = std::move(ranks);
}

int64_t GameRoom::getShareOfPrizes(int64_t participantId,
                                   const std::function<int64_t(int32_t place)>& prizeOfPlace) const {
    const auto own = roomStats->rankTable.find(participantId);
    if (own == roomStats->rankTable.end())
        return 0;
    const auto countIf = [&](const auto& fits) {
        return static_cast<int32_t>(std::count_if(roomStats->rankTable.begin(), roomStats->rankTable.end(),
                                                  [&](const auto& entry) { return fits(entry.second); }));
    };
    // Places are counted from the participants ahead, not taken from the rank, since ranks have no
    // gaps. With ranks 1, 1, 2 and prizes 100, 50, 20, both winners get (100 + 50) / 2 = 75. The
    // third has two ahead, and so gets the 20 of place 3 despite having rank 2.
    const int32_t before = countIf([&](int32_t rank) { return rank < own->second; });
    const int32_t sharing = countIf([&](int32_t rank) { return rank == own->second; });
    int64_t sum = 0;
    for (int32_t place = before + 1; place <= before + sharing; ++place)
        sum += prizeOfPlace(place);
    // `sharing` is at least 1, because the participant's own entry is counted.
    return sum / sharing;
}

std::shared_ptr<UsersRoomStats> GameRoom::getUsersRoomStats(int64_t sid) const {
    return roomStats->getUsersRoomStats(sid);
}

// The phase and the hands

double GameRoom::elapsed() const {
    // While lastStateChangeTime is still 0, this is the whole time since 1970, so call stamp()
    // when a phase begins.
    return static_cast<double>(tableMillis() - lastStateChangeTime);
}

void GameRoom::stamp() {
    lastStateChangeTime = tableMillis();
}

bool GameRoom::isUpToDate(int64_t newestTurn, bool isForTurn) const {
    // In all games, the dealer's turn begins with the round.
    const auto hand = gameState->getHandById(isForTurn ? gameState->turnHandId : VADHandClass::dealerId);
    // A turn that began at 5000 is known to a player whose newest turn is 5000, but not to one who
    // had only seen 4000. If there is no such hand, nothing can be outdated, and the message
    // counts.
    return newestTurn == 0 || !hand || hand->turnStartTime <= newestTurn;
}

void GameRoom::initializeDeck() {
    gameState->initializeDeck();
}

void GameRoom::setPositionIndexes() {
    gameState->setPositionIndexes();
}

int64_t GameRoom::getBankruptcyAmount() {
    return gameState->smallBlindOrBoot;
}

int64_t GameRoom::getMoneyLimitForUserSwitch() {
    // This is the limit in the game state, not the room's own maxBuyIn.
    return gameState->maxBuyIn;
}
