#pragma once

#include "Classes/cards/VADHandClass.h"
#include "engine/core/Json.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// The record of one poker hand, made while it is played or read from a hand history. Events are numbered in order, and
// each entry has the number of its latest event.
// The lists are shared, so a caller who changes one also changes the record.

class RCGameInfo {
public:
    RCGameInfo(std::string id, int32_t dealerSeat) : gameId(std::move(id)), dealerButtonSeatNumber(dealerSeat) {}

    std::string getGameid() const { return gameId; }
    void setGameid(const std::string& id) { gameId = id; }
    int64_t getDealerbuttonseatnumber() const { return dealerButtonSeatNumber; }
    void setDealerbuttonseatnumber(int64_t seat) { dealerButtonSeatNumber = seat; }

    void getJsonObject(rapidjson::Value& object, rapidjson::Document::AllocatorType& allocator) const;
    std::string getJsonString() const;

    int64_t eventId = 0;

private:
    std::string gameId;
    int64_t dealerButtonSeatNumber;
};

class RCPlayerInfo {
public:
    using CardList = VADHandClass::CardSet;

    RCPlayerInfo(int64_t seat, std::string playerName, int64_t chips, int64_t id)
        : position(seat), name(std::move(playerName)), bankroll(chips), playerID(id) {}

    int64_t getPosition() const { return position; }
    void setPosition(int64_t seat) { position = seat; }
    std::string getName() const { return name; }
    void setName(const std::string& playerName) { name = playerName; }
    int64_t getBankroll() const { return bankroll; }
    void setBankroll(int64_t chips) { bankroll = chips; }
    int64_t getPlayerid() const { return playerID; }
    void setPlayerid(int64_t id) { playerID = id; }
    const std::shared_ptr<CardList>& getCards() const { return cards; }
    void addCard(int cardId) { cards->push_back(std::make_shared<VadCardClass>(cardId)); }

    void getJsonObject(rapidjson::Value& object, rapidjson::Document::AllocatorType& allocator) const;
    std::string getJsonString() const;

    int64_t eventId = 0;

private:
    int64_t position;
    std::string name;
    int64_t bankroll;
    int64_t playerID;
    std::shared_ptr<CardList> cards = std::make_shared<CardList>();
};

class RCBetInfo {
public:
    using ActionType = VadBetActionClass::ActionType;

    RCBetInfo(int64_t id, ActionType action, int64_t amount) : playerID(id), betAction(action), betAmount(amount) {}

    int64_t getPlayerid() const { return playerID; }
    void setPlayerid(int64_t id) { playerID = id; }
    ActionType getBetaction() const { return betAction; }
    void setBetaction(ActionType action) { betAction = action; }
    int64_t getBetamount() const { return betAmount; }
    void setBetamount(int64_t amount) { betAmount = amount; }

    void getJsonObject(rapidjson::Value& object, rapidjson::Document::AllocatorType& allocator) const;
    std::string getJsonString() const;

    int64_t eventId = 0;

private:
    int64_t playerID;
    ActionType betAction;
    int64_t betAmount;
};

class RCWinInfo {
public:
    RCWinInfo(int64_t id, int64_t won) : playerId(id), amount(won) {}

    int64_t getPlayerid() const { return playerId; }
    void setPlayerid(int64_t id) { playerId = id; }
    int64_t getAmount() const { return amount; }
    void setAmount(int64_t won) { amount = won; }

    void getJsonObject(rapidjson::Value& object, rapidjson::Document::AllocatorType& allocator) const;
    std::string getJsonString() const;

    int64_t eventId = 0;

private:
    int64_t playerId;
    int64_t amount;
};

class RCGamePlayRecord {
public:
    using ActionType = VadBetActionClass::ActionType;
    template <typename T>
    using SharedList = std::shared_ptr<std::vector<std::shared_ptr<T>>>;

    // Sets the hand's id and the dealer's seat, in place of any earlier ones.
    void addGameInfo(const std::string& gameId, int32_t dealerSeat);
    void addPlayerInfo(int32_t position, const std::string& name, int64_t bankroll, int64_t playerId);
    // Does nothing if the player isn't in the record.
    void addCardToPlayerHand(int64_t playerId, int32_t cardId);
    void addCardToTable(int32_t cardId);
    void clearTableCards();
    void addBetInfo(int64_t playerId, ActionType action, int64_t amount);
    // Records that the player won chips. A player's wins are added up in one entry.
    void addWinInfo(int64_t playerId, int64_t amount);

    // Returns the first player with this id, or null.
    std::shared_ptr<RCPlayerInfo> getPlayerInfoForID(int64_t playerId) const;
    // Removes the player's first bet and returns it, or null if there is none left.
    std::shared_ptr<RCBetInfo> popFirstBetInfoForPlayer(int64_t playerId);
    // Removes the player's entry, but keeps their bets and wins.
    void removePlayerInfo(int64_t playerId);

    const SharedList<RCPlayerInfo>& getPlayerinfovector() const { return playerInfoVector; }
    const std::shared_ptr<RCGameInfo>& getGameinfo() const { return gameInfo; }
    const SharedList<RCBetInfo>& getBetinfovector() const { return betInfoVector; }
    const SharedList<RCWinInfo>& getWininfovector() const { return winInfoVector; }
    const SharedList<VadCardClass>& getTablecards() const { return tableCards; }

    // Adds the record's members to the document, which must be an object.
    void getJsonObject(rapidjson::Document& document, rapidjson::Document::AllocatorType& allocator) const;
    std::string getJsonString() const;

    int64_t nextEventId = 1;

private:
    template <typename T>
    static SharedList<T> makeList() {
        return std::make_shared<std::vector<std::shared_ptr<T>>>();
    }

    SharedList<RCPlayerInfo> playerInfoVector = makeList<RCPlayerInfo>();
    std::shared_ptr<RCGameInfo> gameInfo;
    SharedList<RCBetInfo> betInfoVector = makeList<RCBetInfo>();
    SharedList<RCWinInfo> winInfoVector = makeList<RCWinInfo>();
    SharedList<VadCardClass> tableCards = makeList<VadCardClass>();
};
