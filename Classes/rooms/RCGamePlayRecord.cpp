/*
 * Collects the events of a poker hand and turns them into JSON text. The add methods append to one
 * list for each kind of entry, and a shared counter numbers the events, so their order can be
 * followed across lists. For output, jsonText() creates a document and calls getJsonObject() on an
 * entry or on the whole record, which in turn calls it on its entries. All values of one output
 * use that document's allocator and are valid only as long as it exists.
 */
#include "Classes/rooms/RCGamePlayRecord.h"

namespace {

using Allocator = rapidjson::Document::AllocatorType;

// Passing the allocator makes RapidJSON copy the text. Without a copy, the value would point into
// strings that may be temporary, such as a card's text.
rapidjson::Value textValue(const std::string& text, Allocator& allocator) {
    return rapidjson::Value(text, allocator);
}

rapidjson::Value cardTexts(const VADHandClass::CardSet& cards, Allocator& allocator) {
    rapidjson::Value texts(rapidjson::kArrayType);
    for (const auto& card : cards)
        texts.PushBack(textValue(card->getStringRepresentation(), allocator), allocator);
    return texts;
}

template <typename List>
rapidjson::Value entryObjects(const List& entries, Allocator& allocator) {
    rapidjson::Value objects(rapidjson::kArrayType);
    for (const auto& entry : entries) {
        // PushBack() moves the value out and leaves it null, so each entry needs a new object.
        rapidjson::Value object(rapidjson::kObjectType);
        entry->getJsonObject(object, allocator);
        objects.PushBack(object, allocator);
    }
    return objects;
}

// Serves the entries and the record alike: a Document is also a Value, so it fits both forms of
// getJsonObject(). It starts as an object because AddMember() works on nothing else.
template <typename Entry>
std::string jsonText(const Entry& entry) {
    rapidjson::Document document(rapidjson::kObjectType);
    entry.getJsonObject(document, document.GetAllocator());
    rapidjson::StringBuffer buffer;
    rapidjson::Writer<rapidjson::StringBuffer> writer(buffer);
    document.Accept(writer);
    return {buffer.GetString(), buffer.GetSize()};
}

// Returns the list's end if the player has no entry. The iterator must not be used after the list
// has changed.
template <typename List>
auto firstOfPlayer(const List& entries, int64_t playerId) {
    return std::ranges::find_if(entries, [playerId](const auto& entry) { return entry->getPlayerid() == playerId; });
}

} // namespace

void RCGameInfo::getJsonObject(rapidjson::Value& object, Allocator& allocator) const {
    object.AddMember("gameId", textValue(gameId, allocator), allocator);
    object.AddMember("dealerButtonSeatNumber", dealerButtonSeatNumber, allocator);
}

void RCPlayerInfo::getJsonObject(rapidjson::Value& object, Allocator& allocator) const {
    // Only players' entries write their event number. Game, bet and win entries leave it out of
    // the JSON.
    object.AddMember("eventId", eventId, allocator);
    object.AddMember("position", position, allocator);
    object.AddMember("name", textValue(name, allocator), allocator);
    object.AddMember("bankroll", bankroll, allocator);
    object.AddMember("playerID", playerID, allocator);
    object.AddMember("cards", cardTexts(*cards, allocator), allocator);
}

void RCBetInfo::getJsonObject(rapidjson::Value& object, Allocator& allocator) const {
    // The action is written as text, so readers of the JSON don't depend on the enum's numbers.
    object.AddMember("betAction", textValue(VadBetActionClass::getStringForActionType(betAction), allocator),
                     allocator);
    object.AddMember("playerID", playerID, allocator);
    object.AddMember("betAmount", betAmount, allocator);
}

void RCWinInfo::getJsonObject(rapidjson::Value& object, Allocator& allocator) const {
    // The key is `playerId` here but `playerID` for players and bets, so readers must keep the two
    // spellings apart.
    object.AddMember("playerId", playerId, allocator);
    object.AddMember("amount", amount, allocator);
}

std::string RCGameInfo::getJsonString() const {
    return jsonText(*this);
}
std::string RCPlayerInfo::getJsonString() const {
    return jsonText(*this);
}
std::string RCBetInfo::getJsonString() const {
    return jsonText(*this);
}
std::string RCWinInfo::getJsonString() const {
    return jsonText(*this);
}
std::string RCGamePlayRecord::getJsonString() const {
    return jsonText(*this);
}

void RCGamePlayRecord::addGameInfo(const std::string& gameId, int32_t dealerSeat) {
    gameInfo = std::make_shared<RCGameInfo>(gameId, dealerSeat);
    gameInfo->eventId = nextEventId++;
}

// There is no check for duplicates. A second entry with the same id is stored, but
// getPlayerInfoForID() keeps finding the first.
void RCGamePlayRecord::addPlayerInfo(int32_t position, const std::string& name, int64_t bankroll, int64_t playerId) {
    playerInfoVector->push_back(std::make_shared<RCPlayerInfo>(position, name, bankroll, playerId));
    playerInfoVector->back()->eventId = nextEventId++;
}

void RCGamePlayRecord::addCardToPlayerHand(int64_t playerId, int32_t cardId) {
    const auto player = getPlayerInfoForID(playerId);
    if (!player)
        return;
    player->addCard(cardId);
    // The entry's number moves on with each card: a player added as event 2 who gets a card as
    // event 5 then has number 5.
    player->eventId = nextEventId++;
}

// Table cards take no event number, so the record doesn't show when they were dealt in relation to
// the bets.
void RCGamePlayRecord::addCardToTable(int32_t cardId) {
    tableCards->push_back(std::make_shared<VadCardClass>(cardId));
}

// Empties the list in place, so whoever holds the shared list sees it empty too.
void RCGamePlayRecord::clearTableCards() {
    tableCards->clear();
}

void RCGamePlayRecord::addBetInfo(int64_t playerId, ActionType action, int64_t amount) {
    betInfoVector->push_back(std::make_shared<RCBetInfo>(playerId, action, amount));
    betInfoVector->back()->eventId = nextEventId++;
}

void RCGamePlayRecord::addWinInfo(int64_t playerId, int64_t amount) {
    // One hand can bring a player several payments, such as a share and then the rest of the pot.
    // Wins of 300 and 50 become one entry of 350.
    const auto known = firstOfPlayer(*winInfoVector, playerId);
    if (known != winInfoVector->end()) {
        (*known)->setAmount((*known)->getAmount() + amount);
        return;
    }
    winInfoVector->push_back(std::make_shared<RCWinInfo>(playerId, amount));
    winInfoVector->back()->eventId = nextEventId++;
}

std::shared_ptr<RCPlayerInfo> RCGamePlayRecord::getPlayerInfoForID(int64_t playerId) const {
    const auto found = firstOfPlayer(*playerInfoVector, playerId);
    return found == playerInfoVector->end() ? nullptr : *found;
}

// Calling this repeatedly gives a player's bets in the order they were made, until it returns
// null. Other players' bets keep their order.
std::shared_ptr<RCBetInfo> RCGamePlayRecord::popFirstBetInfoForPlayer(int64_t playerId) {
    const auto found = firstOfPlayer(*betInfoVector, playerId);
    if (found == betInfoVector->end())
        return nullptr;
    // The pointer is copied first, since erasing makes the iterator invalid and drops the list's
    // hold on the entry.
    auto bet = *found;
    betInfoVector->erase(found);
    return bet;
}

void RCGamePlayRecord::removePlayerInfo(int64_t playerId) {
    // Removes every entry with this id, not just the first.
    std::erase_if(*playerInfoVector, [playerId](const auto& player) { return player->getPlayerid() == playerId; });
}

void RCGamePlayRecord::getJsonObject(rapidjson::Document& document, Allocator& allocator) const {
    document.AddMember("playerInfoVector", entryObjects(*playerInfoVector, allocator), allocator);
    rapidjson::Value game(rapidjson::kObjectType);
    // Without game info, an empty object is written, so the `gameInfo` key is present in any case.
    if (gameInfo)
        gameInfo->getJsonObject(game, allocator);
    document.AddMember("gameInfo", game, allocator);
    document.AddMember("betInfoVector", entryObjects(*betInfoVector, allocator), allocator);
    document.AddMember("winInfoVector", entryObjects(*winInfoVector, allocator), allocator);
    document.AddMember("tableCards", cardTexts(*tableCards, allocator), allocator);
}
