/*
 * Finds or creates a room for a joining client, and later moves clients between rooms to balance
 * them. A join tries the requested room, then the friend's room, then a search of all rooms, and
 * creates a new room if none fits. checkAndSwitchUsers() splits overflowed rooms and then offers
 * rich clients other tables. Both paths share the helpers below, which treat bots as placeholders
 * that give up their seat to a player. The rooms are held in roomIdRoomMap, while a moved client's
 * roomId is updated here to match.
 */
#include "Classes/server/RoomManager.h"

#include "Classes/server/Bot.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/GameRoom.h"
#include "Classes/server/GameServer.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/server/UserServerHistory.h"
#include "Classes/server/UserServerHistoryManager.h"
#include "app_core/http/ServerLog.h"

#include <algorithm>

namespace {

// A room is only split if it has at least this many seated and waiting players.
constexpr size_t minUsersToSplit = 4;

// Returns the number of bots in a new room. They leave a seat for the player for whom the room is created.
int32_t startingBots(const ServerConfig& config) {
    // With 5 starting bots and 5 seats, this gives 4.
    return std::min(config.starting_room_bots, config.max_players_in_room - 1);
}

// If the room is full, removes a bot. Returns whether there is a free seat now.
bool relieve(GameRoom& room) {
    // This changes the room, so callers with other conditions check those first. Otherwise a room
    // could lose a bot to a client who can't join it.
    if (room.isFull(true, true, true))
        room.removeOneBotAndItsHand();
    return !room.isFull(true, true, true);
}

void seat(GameRoom& room, const std::shared_ptr<ClientInfo>& client, const std::shared_ptr<ClientInfo>& friendClient) {
    // The first player sits down at once. Later ones go to the waiting players, and only there is
    // the friend passed on.
    if (room.players.empty())
        room.addPlayer(client);
    else
        room.addWaitingPlayer(client, friendClient);
}

// Returns whether the client brings the right amount for the room. In a tournament, all participants start with the
// same chips, so it must be the entry fee. Other rooms accept any amount here.
bool paysEntry(GameRoom& room, const ClientInfo& client) {
    return !room.isTournamentMode() || (room.getMinBuyIn() <= client.money && client.money <= room.getMaxBuyIn());
}

bool isEligible(GameRoom& room, const ClientInfo& client, EGameVariation variation) {
    const ServerConfig& config = room.getServerConfig();
    // Both ends of the buy-in range are included. Clients marked as hackers and other clients only
    // match rooms of their own kind. Empty ids and names skip the duplicate checks, since they
    // don't identify anyone.
    return !room.isLocked() && room.getGameVariation() == variation && room.getMinBuyIn() <= client.money &&
           client.money <= room.getMaxBuyIn() && room.isHackerRoom == client.isHacker &&
           !(config.deny_duplicate_facebookIds_in_a_room && !client.fbId.empty() &&
             room.hasUserWithFBId(client.fbId)) &&
           !(config.deny_duplicate_names_a_room && !client.name.empty() && room.hasUserWithUserName(client.name));
}

} // namespace

void RoomManager::removeEmptyRooms() {
    for (auto it = roomIdRoomMap.begin(); it != roomIdRoomMap.end();) {
        // This copy keeps the room alive until the end of the iteration, even after it was erased
        // from the map.
        const auto room = it->second;
        // Bots alone don't keep a room open, but bankrupt players do.
        if (room->players.empty() && room->waitingPlayers.empty() && room->bankruptPlayers.empty()) {
            room->beforeDestroy();
            it = roomIdRoomMap.erase(it);
        } else {
            ++it;
        }
    }
}

// Joining

std::shared_ptr<GameRoom> RoomManager::findFreeRoomAndAddPlayer(int64_t preferredRoomId, bool joinExistingRoom,
                                                                const std::shared_ptr<ClientInfo>& client,
                                                                std::shared_ptr<ClientInfo> friendClient,
                                                                GameServer& server, EGameVariation variation,
                                                                UserServerHistoryManager& history) {
    const ServerConfig& config = server.getConfig();
    std::shared_ptr<GameRoom> room;
    // Without this flag, the requested room and the friend are ignored and the client gets a new
    // room.
    if (joinExistingRoom) {
        room = findRequestedRoom(preferredRoomId, *client, variation);
        if (friendClient && client->isHacker != friendClient->isHacker) {
            ServerLog::log(LOGLEVEL::INFO, "Hackers got isolated userIds :" + std::to_string(client->userId) + " ," +
                                               std::to_string(friendClient->userId) + "names = " + client->name + ", " +
                                               friendClient->name);
            // Without the friend, the client can't follow them into their room and is placed by
            // the normal search.
            friendClient = nullptr;
        }
        if (!room && friendClient) {
            // A friend's room accepts the player even if it's full, as long as fewer players are waiting than there are
            // seats. But the friend may have moved to a table whose stakes are too high for the player's chips.
            room = getRoomWithId(friendClient->roomId);
            if (room && !room->isLocked() && room->getGameVariation() == variation && paysEntry(*room, *client) &&
                room->getMinBuyIn() <= client->money &&
                room->waitingPlayers.size() < static_cast<size_t>(room->getNumberOfSeats())) {
                // The result doesn't matter here: if no bot could make room, the player waits for
                // a seat.
                relieve(*room);
            } else {
                room = nullptr;
                // The friend is dropped as well, because the search may choose a room where they
                // aren't.
                friendClient = nullptr;
            }
        }
        if (!room)
            room = searchRoom(*client, variation, history, config);
    }

    // Must be determined before a new room is assigned below, since the history is told whether
    // the room was new.
    const bool isNew = !room;
    if (room) {
        seat(*room, client, friendClient);
    } else {
        // A limit below 1 means that there is none. Existing rooms were tried first, so the limit
        // only prevents the creation of a room.
        if (config.max_buy_in_hard_limit >= 1 && client->money > config.max_buy_in_hard_limit)
            return nullptr;
        room = server.createNewRoom(client->gameId, getIncrementedRoomId(), startingBots(config), joinExistingRoom,
                                    client->money, config, variation);
        if (!room)
            return nullptr;
        room->addPlayer(client);
        // From here on, other joins can find the room. Its hacker flag comes from the first client
        // and decides through isEligible() who may follow.
        addNewRoom(room);
        room->isHackerRoom = client->isHacker;
        room->startGame();
    }
    // Clients with an id below 1 get no entry in the history.
    if (client->userId >= 1)
        history.onUserJoiningRoom(client->userId, room->getId(), isNew);
    return room;
}

std::shared_ptr<GameRoom> RoomManager::findRoomForBoth(const ClientInfo& client, int64_t botUserId,
                                                       EGameVariation variation) const {
    // The first suitable room without the bot. It is only used if the bot isn't in any suitable
    // room.
    std::shared_ptr<GameRoom> other;
    for (const auto& [id, room] : roomIdRoomMap) {
        // Other bots don't count, since they leave if their seat is needed.
        if (!isEligible(*room, client, variation) || room->numberOfOverflowedUsers() > -2)
            continue;
        if (std::ranges::any_of(room->bots, [&](const auto& bot) { return bot->userId == botUserId; }))
            return room;
        if (!other)
            other = room;
    }
    return other;
}

std::shared_ptr<GameRoom> RoomManager::findRequestedRoom(int64_t preferredRoomId, const ClientInfo& client,
                                                         EGameVariation variation) const {
    const auto room = preferredRoomId == -1 ? nullptr : getRoomWithId(preferredRoomId);
    // relieve() comes last because it may remove a bot, which must only happen if the client
    // really gets this room.
    const bool fits = room && !room->isLocked() && room->getGameId() == client.gameId &&
                      room->getGameVariation() == variation && paysEntry(*room, client) && relieve(*room);
    return fits ? room : nullptr;
}

std::shared_ptr<GameRoom> RoomManager::searchRoom(const ClientInfo& client, EGameVariation variation,
                                                  UserServerHistoryManager& history, const ServerConfig& config) const {
    RoomList candidates;
    for (const auto& [id, room] : roomIdRoomMap) {
        if (!isEligible(*room, client, variation))
            continue;
        // Version 0 takes the first eligible room that has or can free a seat. Other versions only
        // collect candidates here and leave the choice to getPreferredFreeRoom(), so no bot is
        // removed from a room that isn't chosen.
        if (config.room_joining_algorithm_version != 0) {
            if (!room->isFull(true, true, true) || !room->bots.empty())
                candidates.push_back(room);
        } else if (!(config.deny_duplicate_user_id_in_a_room && room->hasUserWithUserId(client.userId)) &&
                   relieve(*room)) {
            return room;
        }
    }
    // With version 0 the list is empty at this point, so the result is null and the caller creates
    // a room.
    const auto room = getPreferredFreeRoom(client.userId, candidates, history);
    if (room && !relieve(*room)) {
        ServerLog::log(LOGLEVEL::ERROR,
                       "ERROR : RoomManager : selected preferred room is not free! There's some logic issue!");
        return nullptr;
    }
    return room;
}

std::shared_ptr<GameRoom> getPreferredFreeRoom(int64_t userId, const std::vector<std::shared_ptr<GameRoom>>& candidates,
                                               UserServerHistoryManager& history) {
    const auto user = history.getOrCreateUserHistory(userId);
    // Only the first entries of recentRooms are avoided, as many as there were joins since the
    // last new room. With recent rooms 7, 8, 9 and two such joins, 7 and 8 are avoided, so
    // candidates 8 and 9 give 9. The minimum also keeps the index below within the list.
    const int avoided = std::min<int>(user->recentRooms.size(), user->joinsSinceNewRoom);
    for (const auto& room : candidates) {
        bool wasThere = false;
        for (int i = 0; i < avoided; ++i)
            wasThere = wasThere || user->recentRooms[static_cast<size_t>(i)] == room->getId();
        if (!wasThere)
            return room;
    }
    // If all candidates were visited recently, null makes the caller open a new room, so the
    // client doesn't return to the same tables.
    return nullptr;
}

// Moving players

void RoomManager::checkAndSwitchUsers(GameServer& server) {
    // Ignore tournaments and locked rooms.
    RoomList suitable;
    // Rooms and clients are collected first and moved after the loop, because a split adds a room
    // to the map that the loop is walking through.
    std::vector<std::shared_ptr<ClientInfo>> richClients;
    RoomList overflowed;
    for (const auto& [id, room] : roomIdRoomMap) {
        if (room->isTournamentMode() || room->isLocked() || !room->isInStateSuitableForUserSwitching())
            continue;
        suitable.push_back(room);
        const auto rich = room->getUsersWithExtraMoneyAndZeroFriends();
        richClients.insert(richClients.end(), rich.begin(), rich.end());
        if (room->isOverFlowedWithUsers())
            overflowed.push_back(room);
    }
    for (const auto& room : overflowed)
        splitRoom(*room, server);
    // This runs after the splits. A client who was moved by one already has the new roomId, so
    // moveRichClient() removes them from the right room.
    if (server.getConfig().switch_users_basedon_money)
        for (const auto& client : richClients)
            moveRichClient(client, suitable);
}

void RoomManager::splitRoom(GameRoom& room, GameServer& server) {
    const ServerConfig& config = server.getConfig();
    if (room.players.size() + room.waitingPlayers.size() < minUsersToSplit)
        return;
    // Waiting players come first in the list, so they are moved before anyone has to leave a seat.
    auto movable = room.getClientsOfId(room.waitingPlayers);
    const auto seated = room.getClientsOfId(room.players);
    movable.insert(movable.end(), seated.begin(), seated.end());
    // Players with a friend in the room stay, so that a split doesn't separate them.
    std::erase_if(movable, [&](const auto& client) { return room.hasAnyFriendInRoom(client->userId); });
    if (movable.empty())
        return;
    // Move half of the players, but not more than fit into the new room.
    const int32_t moved = std::min(room.getTotalParticipants(true, false, true) / 2, config.max_players_in_room);
    // With 9 participants, at most 4 move. The size is never increased, which would add null
    // clients.
    movable.resize(std::min(movable.size(), static_cast<size_t>(moved)));
    // The moved players replace bots, except for one, whose seat startingBots() has already left
    // free. With 3 starting bots and 2 moved players, 2 bots remain. With 5 moved players the
    // result would be negative, so it becomes 0.
    const int32_t botCount = std::max(startingBots(config) - static_cast<int32_t>(movable.size()) + 1, 0);

    // There is no single client whose money could set the stakes, so an amount just above the old
    // room's minimum is passed instead.
    const auto newRoom = server.createNewRoom(movable.front()->gameId, getIncrementedRoomId(), botCount, true,
                                              room.getMinBuyIn() + 1, config, room.getGameVariation());
    // Nobody has been moved yet, so the old room is unchanged if the creation fails.
    if (!newRoom)
        return;
    for (const auto& client : movable) {
        // The client leaves the old room before entering the new one, so they are never in both.
        room.removeUserFromRoom(client->sid);
        newRoom->addPlayer(client);
        client->roomId = newRoom->getId();
        client->roomSwitched = true;
    }
    addNewRoom(newRoom);
    newRoom->startGame();
    newRoom->setGSBroadCastPending(true);
    newRoom->setClListBroadcastPending(true);
}

void RoomManager::moveRichClient(const std::shared_ptr<ClientInfo>& client, const RoomList& suitableRooms) {
    for (const auto& room : suitableRooms) {
        // Unlike in isEligible(), the maximum is excluded. For a range of 100 to 1000, a client
        // with 999 fits, but one with 1000 doesn't.
        if (room->getMinBuyIn() > client->money || client->money >= room->getMaxBuyIn())
            continue;
        relieve(*room);
        if (room->isFull(true, false, true))
            continue;
        // The old room is looked up through roomId, so this must happen before roomId is
        // overwritten. It may be gone already.
        if (const auto oldRoom = getRoomWithId(client->roomId))
            oldRoom->removeUserFromRoom(client->sid);
        // No friend is passed, because the candidates were chosen for having none.
        seat(*room, client, nullptr);
        client->roomId = room->getId();
        client->roomSwitched = true;
        room->setClListBroadcastPending(true);
    }
}
