#include "Classes/server/MessageBody.h"
#include "Classes/server/StateForClient.h"
#include "tests/rooms/WrittenRound.h"

namespace {

// Everything that one client received in a round.
struct Record {
    // The cards of all players after each change. A question mark is a closed card.
    std::vector<std::string> cards;
    std::vector<std::string> messages;
};

std::string nameCards(const VADHandClass* hand) {
    std::string text;
    for (const auto& card : hand ? hand->getCardList(0) : VADHandClass::CardSet())
        text += VadCardClass::isStandIn(card->id) ? "?" : card->getStringRepresentation();
    return text.empty() ? "-" : text;
}

// Adds the state that a player receives to their record. `letter` is the player, A for the first one, or - for somebody
// who only watches.
template <typename Table>
void read(const Table& table, char letter, Record& record) {
    const int64_t first = table.players[0]->sid;
    const auto state = getStateForClient(*table.room->gameState, letter == '-' ? first - 1 : first + letter - 'A');
    std::string cards;
    for (const auto& player : table.players)
        cards += nameCards(state->getHandById(player->sid).get()) + " ";
    cards += nameCards(state->getHandById(VADHandClass::dealerId).get());
    if (record.cards.empty() || record.cards.back() != cards)
        record.cards.push_back(cards);

    // Replace the players' ids by their numbers, since ids differ even between tables that are otherwise the same.
    const auto placeOf = [first](int64_t id) { return id > 0 ? id - first + 1 : id; };
    for (auto* list : {&state->hands, &state->scoreHands}) {
        for (auto& hand : *list) {
            hand = hand->clone();
            hand->id = placeOf(hand->id);
        }
    }
    state->turnHandId = placeOf(state->turnHandId);
    if (auto* teenPatti = dynamic_cast<TeenPattiGameState*>(state.get()))
        teenPatti->sideShowHandId = placeOf(teenPatti->sideShowHandId);
    flatbuffers::FlatBufferBuilder builder;
    state->serializeToFlatBufferFinal(builder);
    const Bytes body = finishedBody(builder);
    EXPECT_LE(body.size(), maxBodyLength);
    record.messages.emplace_back(body.begin(), body.end());
}

template <typename Table, typename Seats>
std::map<char, Record> play(const Seats& seats, const std::string& cards, const std::string& actions,
                            const std::string& readers, int32_t lastPhase = -1) {
    Table table(seats);
    std::map<char, Record> records;
    const auto readAll = [&] {
        for (const char reader : readers)
            read(table, reader, records[reader]);
    };
    playRound(table, cards, actions, readAll, lastPhase);
    return records;
}

// Plays the same round twice, first with `cards`, then with `others`. They differ only in cards that the readers can't
// see, so the readers must receive exactly the same messages. `readers` are the players' letters.
template <typename Table, typename Seats>
void expectNoHint(const Seats& seats, const std::string& cards, const std::string& others, const std::string& actions,
                  const std::string& readers, int32_t lastPhase = -1) {
    const auto first = play<Table>(seats, cards, actions, readers, lastPhase);
    const auto second = play<Table>(seats, others, actions, readers, lastPhase);
    for (const char reader : readers) {
        EXPECT_GT(first.at(reader).messages.size(), 3U);
        EXPECT_EQ(first.at(reader).cards, second.at(reader).cards) << reader;
        EXPECT_TRUE(first.at(reader).messages == second.at(reader).messages) << reader << " of " << cards;
    }
}

using Cards = std::vector<std::string>;

} // namespace

TEST(ClosedCards, StayHiddenAtPokerTables) {
    const std::vector<int64_t> seats(3, 5000);
    const std::string board = " 3c 4h 9s Jd Jc";
    const std::string toTheEnd = "f c k k k k k k k";
    const auto records =
        play<PokerTable>(seats, "As Kd Qh Qd 7c 2d" + board, toTheEnd, "ABC-", PokerPhase::betweenHands);
    EXPECT_EQ(records.at('A').cards, (Cards{"- - - -", "AsKd ?? ?? -", "AsKd QhQd 7c2d -", "- - - -"}));
    EXPECT_EQ(records.at('B').cards, (Cards{"- - - -", "?? QhQd ?? -", "?? QhQd 7c2d -", "- - - -"}));
    EXPECT_EQ(records.at('C').cards, (Cards{"- - - -", "?? ?? 7c2d -", "?? QhQd 7c2d -", "- - - -"}));
    EXPECT_EQ(records.at('-').cards, (Cards{"- - - -", "?? ?? ?? -", "?? QhQd 7c2d -", "- - - -"}));

    expectNoHint<PokerTable>(seats, "As Kd Qh Qd 7c 2d" + board, "5s 3d Qh Qd 7c 2d" + board, toTheEnd, "BC-");
    // If nobody calls, the winner's cards stay closed. Their score mustn't reveal them in the next hand either.
    expectNoHint<PokerTable>(seats, "As Kd Qh Qd 7c 2d" + board, "As Kd Qh Qd Jh Js" + board, "c c k r300 f f", "AB-");
}

// Opponents must not see what a player has chosen in advance. If they knew that it's "call any", they would raise.
TEST(ClosedCards, ActionsChosenInAdvanceStayHidden) {
    for (const int32_t code : {1, 5, 12}) {
        PokerTable table({5000, 5000, 5000});
        table.deal("As Kd Qh Qd 7c 2d");
        const int64_t chooser = table.players[1]->sid;
        ASSERT_TRUE(table.room->onForwardBetActionFromClient(chooser, code, 0, table.state().currentBet, true));
        for (const auto& reader : table.players) {
            const auto choice = getStateForClient(table.state(), reader->sid)->getHandById(chooser)->forwardBetAction;
            EXPECT_EQ(static_cast<int32_t>(choice), reader->sid == chooser ? code : 0);
        }
        EXPECT_EQ(static_cast<int32_t>(table.hand(1).forwardBetAction), code)
            << "the room must keep the player's choice";
    }
}

TEST(ClosedCards, StayHiddenAtTeenPattiTables) {
    const std::vector<int64_t> seats(3, 90'000);
    const std::string cards = "As Kd 2c Qh Qd 7c 5s 6d 9h";
    const auto records =
        play<TeenPattiTable>(seats, cards, "see chaal see sideshow yes blind show", "ABC-", TeenPattiPhase::result);
    // A loses a side show against B. C never looks at their cards.
    EXPECT_EQ(records.at('A').cards, (Cards{"- - - -", "??? ??? ??? -", "AsKd2c ??? ??? -", "AsKd2c QhQd7c ??? -",
                                            "AsKd2c ??? ??? -", "AsKd2c QhQd7c 5s6d9h -"}));
    EXPECT_EQ(records.at('B').cards, (Cards{"- - - -", "??? ??? ??? -", "??? QhQd7c ??? -", "AsKd2c QhQd7c ??? -",
                                            "??? QhQd7c ??? -", "??? QhQd7c 5s6d9h -"}));
    EXPECT_EQ(records.at('C').cards, (Cards{"- - - -", "??? ??? ??? -", "??? QhQd7c 5s6d9h -"}));
    EXPECT_EQ(records.at('-').cards, records.at('C').cards);

    expectNoHint<TeenPattiTable>(seats, cards, "As Ah 2c 3h 4d 7c 5s 6d 9h", "see pack see pack", "C-");
    expectNoHint<TeenPattiTable>(seats, cards, "As Kd 2c Qh Qd 7c 5s 5d 5h", "pack pack", "AB-");
}

TEST(ClosedCards, StayHiddenAtBlackjackTables) {
    const std::vector<int64_t> seats{5000};
    const auto records = play<BlackJackTable>(seats, "Ts 9d 8h Kc", "bet stand", "A-", BlackJackPhase::clearing);
    EXPECT_EQ(records.at('A').cards, (Cards{"- -", "Ts9d 8h?", "Ts9d 8hKc"}));
    EXPECT_EQ(records.at('-').cards, records.at('A').cards);
    // The order of the deck must stay secret, too.
    expectNoHint<BlackJackTable>(seats, "Ts 9d 8h Kc 2c 4d", "Ts 9d 8h 5c Ac 3s", "bet stand", "A-",
                                 BlackJackPhase::dealerPlays);
}

// The cards of a player who leaves must not stay on the table until the round ends. In the deck that clients get, a gap
// would reveal the dealer's closed card.
TEST(ClosedCards, ReturnToTheDeckIfABlackjackPlayerLeaves) {
    BlackJackTable table({5000, 5000});
    table.deal({"Ts 9d", "8h 7c"}, "6c 5s", "2c 3c 4c");
    table.room->removeUserFromRoom(table.players[1]->sid);
    const auto state = getStateForClient(table.state(), table.players[0]->sid);
    std::vector<int> deck;
    for (const auto& card : state->getHandById(VADHandClass::deckId)->getCardList(0))
        deck.push_back(card->id);
    EXPECT_TRUE(std::ranges::is_sorted(deck));
    EXPECT_EQ(std::ranges::count_if(deck, [](int id) { return id <= 52; }), 52 - 3);
    EXPECT_EQ(nameCards(state->getHandById(VADHandClass::dealerId).get()), "6c?");
}

TEST(ClosedCards, StayHiddenAtChaadarTables) {
    const std::string cards = "As 2s 3s 4s Ah 2h 3h 4h Ac 2c 3c 4c ";
    const auto records = play<ChaadarTable>(3, cards + "Kd Qd Jd", "0 1 2", "AB-");
    EXPECT_EQ(records.at('A').cards, (Cards{"As2s3s4s ???? ???? -", "2s3s4sKd ???? ???? -"}));
    EXPECT_EQ(records.at('B').cards, (Cards{"???? Ah2h3h4h ???? -", "???? 2h3h4hQd ???? -"}));
    EXPECT_EQ(records.at('-').cards, (Cards{"???? ???? ???? -"}));
    expectNoHint<ChaadarTable>(3, cards + "Kd Qd Jd", "As 2s 3s 4s Ah 5h 3d 4c Ac 2d 9c 4h Kd Qc Jc", "0 1 2", "A");
}
