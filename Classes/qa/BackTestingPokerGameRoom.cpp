/*
 * Plays a recorded hand again with bots and prints how far the winnings differ from the record.
 * periodicCheck() drives it by phase: it starts the hand, plays one recorded bet per call while
 * betting, and leaves the other phases to the base class until there is a result. The recorded
 * bets are removed as they are played, so a record serves for one replay. Bots, hands and recorded
 * players are matched by id throughout.
 */
#include "Classes/qa/BackTestingPokerGameRoom.h"

#include "Classes/qa/BackTestingPokerGameState.h"
#include "Classes/qa/PokerHQUtils.h"
#include "Classes/rooms/PokerBot.h"
#include "Classes/rooms/PokerHand.h"
#include "Classes/rooms/RCGamePlayRecord.h"
#include "Classes/server/RoomStats.h"
#include "Classes/server/ServerConfig.h"

namespace {

// The small blind in all recorded hands. Amounts are in cents, like in the records.
constexpr int64_t recordedSmallBlind = 500;
constexpr int64_t largestBuyIn = 1'000'000'000;

} // namespace

BackTestingPokerGameRoom::BackTestingPokerGameRoom(int32_t roomId, bool joinExistingRoom,
                                                   const ServerConfig& serverConfig,
                                                   std::shared_ptr<RCGamePlayRecord> record)
    : PokerGameRoom(roomId, joinExistingRoom, 0, largestBuyIn, serverConfig, EGameVariation::NONE),
      replayRecord(std::move(record)) {}

// The bot's chips come from the record, not from the caller. An id that the record doesn't know
// gets 0.
std::shared_ptr<Bot> BackTestingPokerGameRoom::createNewBot(int64_t botId, int64_t, const std::string& name) {
    const auto player = replayRecord->getPlayerInfoForID(botId);
    return std::make_shared<PokerBot>(botId, 0, name, "", player ? player->getBankroll() : 0);
}

void BackTestingPokerGameRoom::createGameStateOnGameStart() {
    // The state shares the record with the room, since the room deals the hole cards and the state
    // deals the board from it.
    installGameState(std::make_shared<BackTestingPokerGameState>(config.max_players_in_room, recordedSmallBlind,
                                                                 minBuyIn, maxBuyIn, config.bet_timout, replayRecord));
}

void BackTestingPokerGameRoom::setPositionIndexes() {
    for (const auto& hand : state().hands) {
        const auto player = replayRecord->getPlayerInfoForID(hand->id);
        // Recorded players sit where they sat in the record. Hands with an id below 1 or without a
        // recorded player get the index that the state chooses.
        hand->tableIndex = player && hand->id >= 1 ? PokerHQUtils::convertSeatNumber(player->getPosition())
                                                   : state().getPositionIndex(hand->id);
    }
    state().sortWithTableIdx();
}

bool BackTestingPokerGameRoom::periodicCheck() {
    // Once the outcome is reported, further calls do nothing, so the winners aren't counted twice.
    if (!gameState || backTestCompleted)
        return false;
    if (state().phase == PokerPhase::created) {
        startHand();
        return true;
    }
    if (state().phase == PokerPhase::betting)
        return playRecordedBet();
    // Compare the bets before the base class handles this phase and collects them.
    if (state().phase == PokerPhase::collecting)
        noteUncalledBet();
    if (!PokerGameRoom::periodicCheck())
        return false;
    // The call above can change the phase, so it is read again here.
    if (state().phase == PokerPhase::result)
        reportOutcome();
    return true;
}

// The order matters: the hands must exist before they get cards and before getDealerIndex() looks
// through them, and the dealer must be known before the initial bets are placed.
void BackTestingPokerGameRoom::startHand() {
    addRemoveHandsOnStart();
    dealHoleCards();
    state().phase = PokerPhase::betting;
    state().dealerTableIndex = getDealerIndex();
    state().placeInitialBetsAndSetTurn();
    syncHandMoneyToClienfoForAll();
    stamp();
    roomStats->onGameStarted(*this, gameState);
    updateRecordOnGameStart();
}

void BackTestingPokerGameRoom::dealHoleCards() {
    const auto deck = state().getHandById(VADHandClass::deckId);
    VADGameStateClass::HandList others;
    // Recorded cards are handed out first and the other players wait. Otherwise a random draw
    // could take a card that the record gives to a later player.
    for (const auto& hand : state().getPlayerHandList()) {
        const auto player = replayRecord->getPlayerInfoForID(hand->id);
        // Anything but exactly two recorded cards counts as unknown, and the player draws both
        // cards.
        if (!player || player->getCards()->size() != 2) {
            others.push_back(hand);
            continue;
        }
        for (const auto& card : *player->getCards()) {
            deck->removeCard(card->id, 0);
            hand->addCard(card->id, 0);
        }
    }

    // Players whose cards aren't recorded draw them from the deck. Remove the cards of the board from the deck first,
    // and put them back at the end.
    std::vector<int> reserved;
    for (const auto& card : *replayRecord->getTablecards()) {
        // A card that is no longer in the deck isn't reserved, or it would be put back below as a
        // duplicate.
        if (deck->getSetIndexOfCard(card->id) == -1)
            continue;
        deck->removeCard(card->id, 0);
        reserved.push_back(card->id);
    }
    for (const auto& hand : others) {
        hand->drawFrom(*deck, 0);
        hand->drawFrom(*deck, 0);
    }
    // BackTestingPokerGameState deals a recorded card only if it finds it in the deck, so the
    // reserved cards must return.
    for (const int card : reserved)
        deck->addCardAtBottom(card, 0);
}

int64_t BackTestingPokerGameRoom::getDealerIndex() const {
    // The dealer button can be at an empty seat. Then the last player before it counts as the dealer. Table indexes go
    // down while seat numbers go up.
    const int64_t button = PokerHQUtils::convertSeatNumber(replayRecord->getGameinfo()->getDealerbuttonseatnumber());
    const auto seated = state().getPlayerHandList();
    // The search runs from the back of the list. With table indexes 7, 4, 2 and the button at 3,
    // it passes 2 and stops at 4. With the button at 8 it finds nobody, and the dealer wraps
    // around to the last entry, 2.
    const auto before =
        std::find_if(seated.rbegin(), seated.rend(), [button](const auto& hand) { return hand->tableIndex >= button; });
    if (seated.empty())
        return button;
    return before == seated.rend() ? seated.back()->tableIndex : (*before)->tableIndex;
}

bool BackTestingPokerGameRoom::playRecordedBet() {
    const auto hand = state().getHandById(state().turnHandId);
    const auto bot = hand && hand->isBot ? getBotWithId(hand->id) : nullptr;
    if (!bot)
        return false;
    // The bet is removed from the record, so the player's next turn gets the following one.
    // PokerHQDataParser adds spare checks to each record, so the fold below applies only when
    // these are used up too.
    const auto bet = replayRecord->popFirstBetInfoForPlayer(hand->id);
    std::printf("Turn player's tableIndex : %lld", static_cast<long long>(hand->tableIndex));
    if (bet)
        onBetActionFromClient(hand->id, 0, bet->getBetamount(), bet->getBetaction());
    else
        onBetActionFromClient(hand->id, 0, 0, ActionType::FOLD);
    bot->setNextRandomDelay(gameState);
    stamp();
    return true;
}

void BackTestingPokerGameRoom::noteUncalledBet() {
    auto seated = state().getPlayerHandList();
    if (seated.size() < 2)
        return;
    // Only the two highest bets are needed. Bets of 500, 2000 and 800 become 2000, 800 and the
    // rest, so 1200 of the highest bet wasn't called. If the two are equal, the values of an
    // earlier round stay.
    std::ranges::partial_sort(seated, seated.begin() + 2, std::ranges::greater(),
                              [](const auto& hand) { return hand->getBetAmount(0); });
    if (const int64_t above = seated[0]->getBetAmount(0) - seated[1]->getBetAmount(0); above > 0) {
        uncalledBet = above;
        uncalledBetOf = seated[0]->id;
    }
}

void BackTestingPokerGameRoom::reportOutcome() {
    backTestCompleted = true;
    if (const auto& played = getGamePlayRecord())
        std::printf("\n------------Game Play Record----------------\n%s\n", played->getJsonString().c_str());

    for (const auto& win : *replayRecord->getWininfovector()) {
        const int64_t winner = win->getPlayerid();
        const auto score = state().getscoreHand(winner);
        const auto player = replayRecord->getPlayerInfoForID(winner);
        // A winner without a score hand gets 0 as winnings, and one without a player entry is
        // listed by id. The uncalled part is filled in only for the player who made that bet.
        outcomes.push_back({player ? player->getName() : std::to_string(winner), score ? score->balance : 0,
                            win->getAmount(), winner == uncalledBetOf ? uncalledBet : 0});
        // Results with fewer than three player hands are kept in the outcomes, but neither printed
        // nor counted.
        if (state().getNumberOfPlayerHands() < 3)
            continue;
        // Positive if the replay paid more than the record: 1500 won against 1300 recorded gives
        // 200.
        const long long difference = outcomes.back().won - outcomes.back().recorded;
        std::printf("\nBackTest Complete For GameId:%s, amountDiff: %lldTotal Successful:%d\n",
                    replayRecord->getGameinfo()->getGameid().c_str(), difference, ++testsSuccessfull);
    }
}
