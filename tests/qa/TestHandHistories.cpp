/*
 * The tests write poker hands in two text formats to files, parse them and compare the resulting
 * records with the text. Full hand histories go through PokerHQDataParser, which drops hands that
 * can't be replayed; the tests vary one good hand and count what is left. The short format, with
 * one file for the hands and one for each player, goes through IRCDataParser, which stores both
 * kinds of data by timestamp. Amounts in the hand histories become whole cents.
 */
#include "Classes/qa/IRCDataParser.h"
#include "Classes/qa/PokerHQDataParser.h"
#include "Classes/qa/PokerHQUtils.h"
#include "Classes/rooms/RCGamePlayRecord.h"
#include "app_core/text/Utils.h"
#include "engine/files/Files.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

namespace {

// p1 sits out, and p10 and others play. A parser that finds "p1" in "p10" would deal p1 in.
const std::string hand = "#Game No : 77\r\n"
                         "***** Hand History for Game 77 *****\r\n"
                         "$5/$10 Blinds No Limit Hold'em\r\n"
                         "Seat 4 is the button\r\n"
                         "Seat 1: p1 ( $500 USD )\r\n"
                         "Seat 2: p10 ( $1,040.50 USD )\r\n"
                         "Seat 4: asha ( $955 USD )\r\n"
                         "Seat 7: leo ( $300 USD )\r\n"
                         "p1 is sitting out\r\n"
                         "leo posts small blind [$5 USD].\r\n"
                         "p10 posts big blind [$10 USD].\r\n"
                         "** Dealing down cards **\r\n"
                         "asha raises [$30 USD]\r\n"
                         "leo folds\r\n"
                         "p10 calls [$20 USD]\r\n"
                         "** Dealing Flop ** [ 2c, Td, Kh ]\r\n"
                         "p10 checks\r\n"
                         "asha bets [$20 USD]\r\n"
                         "p10 calls [$20 USD]\r\n"
                         "** Dealing Turn ** [ As ]\r\n"
                         "p10 checks\r\n"
                         "asha is all-In  [$905 USD]\r\n"
                         "p10 calls [$905 USD]\r\n"
                         "** Dealing River ** [ 9x ]\r\n"
                         "p10 shows [ Qh, Jh ] a straight\r\n"
                         "asha doesn't show [ Ac, Ad ] three aces\r\n"
                         "p10 wins $1,915 USD from the main pot\r\n";

// Only the first match is replaced, and there has to be one: without a match, replace gets the
// position npos and throws std::out_of_range. Changing "77" to "78" in the hand therefore alters
// the line with the game number, while the title below it keeps 77.
std::string with(std::string text, const std::string& from, const std::string& to) {
    return text.replace(text.find(from), from.size(), to);
}

// The file is overwritten and a new parser is used for each call, so the result counts the hands
// of this text alone.
size_t usable(const std::string& text) {
    engine::files::writeText("hands.txt", text);
    PokerHQDataParser parser;
    parser.parseData(engine::files::writablePath() + "hands.txt");
    return parser.gamePlayRecords->size();
}

} // namespace

TEST(HandHistories, AreReadIntoRecords) {
    engine::testing::startTest();
    // The second hand has no currency after the amounts.
    engine::files::writeText("hands.txt",
                             hand + "\r\n\r\n" + Utils::replaceSubstring(with(hand, "77", "78"), " USD", ""));
    PokerHQDataParser parser;
    EXPECT_EQ(parser.parseData(engine::files::writablePath() + "hands.txt"), 2u);
    ASSERT_EQ(parser.gamePlayRecords->size(), 2u);

    const RCGamePlayRecord& record = *parser.gamePlayRecords->front();
    EXPECT_EQ(record.getGameinfo()->getGameid(), "77");
    EXPECT_EQ(record.getGameinfo()->getDealerbuttonseatnumber(), 4);
    std::string players;
    for (const auto& player : *record.getPlayerinfovector()) {
        players += player->getName() + " " + std::to_string(player->getBankroll());
        for (const auto& card : *player->getCards())
            players += " " + std::to_string(card->id);
        players += "; ";
    }
    // The player who sits out is missing although he has a seat. Card ids run through 13 ranks for
    // each suit, with the ace as 1: Ac is 1, Ad is 13 + 1 = 14, and Qh is 26 + 12 = 38. Cards are
    // read from the "doesn't show" line as well, but leo folded without such a line and has none.
    EXPECT_EQ(players, "p10 104050 38 37; asha 95500 1 14; leo 30000; ");

    // The fifth card on the table can't be read, so it's left out. After the nine recorded bets, the parser adds five
    // rounds in which all players check.
    EXPECT_EQ(record.getTablecards()->size(), 4u);
    const auto& bets = *record.getBetinfovector();
    // The nine bets begin with asha's raise, so the blinds aren't among them. Five added rounds
    // with three players make the other 15. Index 7 is asha's all-in on the turn, just before the
    // last call.
    ASSERT_EQ(bets.size(), 9u + 15u);
    EXPECT_EQ(bets[0]->getBetaction(), VadBetActionClass::ActionType::RAISE);
    EXPECT_EQ(bets[0]->getBetamount(), 3000);
    EXPECT_EQ(bets[7]->getBetaction(), VadBetActionClass::ActionType::ALLIN);
    EXPECT_EQ(bets[7]->getBetamount(), 90500);
    ASSERT_EQ(record.getWininfovector()->size(), 1u);
    // This equals the money put into the pot: 30 + 30 + 5 dollars before the flop, 20 + 20 on the
    // flop and 905 + 905 on the turn, which is 1,915 dollars.
    EXPECT_EQ(record.getWininfovector()->front()->getAmount(), 191500);

    // The same players keep their ids in the next hand.
    const RCGamePlayRecord& next = *parser.gamePlayRecords->back();
    EXPECT_EQ(next.getPlayerinfovector()->front()->getPlayerid(), record.getPlayerinfovector()->front()->getPlayerid());
    // The amounts in this hand have no currency behind them, so equal values show that the parser
    // doesn't depend on it.
    ASSERT_EQ(next.getBetinfovector()->size(), bets.size());
    EXPECT_EQ(next.getBetinfovector()->at(7)->getBetamount(), 90500);
    EXPECT_EQ(next.getWininfovector()->front()->getAmount(), 191500);
}

TEST(HandHistories, DropHandsThatCannotBeReplayed) {
    engine::testing::startTest();
    // The first row is the unchanged hand. It shows that the text is usable as it stands, so a 0
    // in a later row comes from the lines changed there.
    const std::tuple<std::string, size_t> rows[] = {
        {hand, 1},
        {with(hand, "leo folds", "asha posts big blind [$10 USD]."), 0},
        {with(hand, "leo folds", "asha could not respond in time."), 0},
        // Only two players are left, and one of them hides their cards, so the hand is dropped. With three players it's
        // kept.
        {with(hand, "asha doesn't show [ Ac, Ad ]", "asha mucks"), 0},
        {with(with(hand, "asha doesn't show [ Ac, Ad ]", "asha mucks"), "leo folds", "leo checks"), 1},
        {"", 0},
    };
    for (const auto& [text, count] : rows)
        EXPECT_EQ(usable(text), count) << text;
}

// Commas are ignored, and an amount without a point is multiplied by 100, so "1,000" gives 100000.
// Empty text and text that isn't a number give 0.
TEST(HandHistories, DollarAmountsAreConvertedToCents) {
    const std::pair<const char*, int64_t> rows[] = {{"1,040.50", 104050}, {"5", 500}, {"1,000", 100000},
                                                    {"1.5", 15},          {"", 0},    {"x", 0}};
    for (const auto& [text, cents] : rows)
        EXPECT_EQ(PokerHQUtils::stringToMoneyMultipliedBy100(text), cents) << text;
}

TEST(HandDatabase, FindsThePlayersOfEachHand) {
    engine::testing::startTest();
    engine::files::makeDirectory(engine::files::writablePath() + "irc/pdb");
    // The fields with a slash hold the number of players and the pot for each round: 5/300 means
    // five players and a pot of 300. The second hand ends after one such field and the last line
    // is empty, and neither may produce an entry.
    engine::files::writeText("irc/hdb", "766303976   1   455  8  5/300    3/600    2/900    2/1300   3s Jc Qd 5c Ah\n"
                                        "766303977   1   456  2  1/30\n\n");
    engine::files::writeText("irc/pdb/leo", "leo 766303976 8 2 Bc - kf - 1000 100 0\n");
    // The second line is too short to be a hand. It must be skipped without losing the good line
    // above it.
    engine::files::writeText("irc/pdb/asha", "asha 766303976 8 1 Br kc b k 1000 650 1300 Qc Qs\n766 1\n");
    IRCDataParser parser;
    const std::string folder = engine::files::writablePath() + "irc/";
    parser.parseHDBFile(folder);
    parser.parsePDBFiles(folder);

    ASSERT_EQ(parser.hdbDataByTimestamp.size(), 1u);
    const IRCHDBData& found = *parser.hdbDataByTimestamp.begin()->second;
    EXPECT_EQ(found.roundPlayerCounts, (std::vector<int64_t>{5, 3, 2, 2}));
    EXPECT_EQ(found.roundPotSizes, (std::vector<int64_t>{300, 600, 900, 1300}));
    EXPECT_EQ(found.boardCards.size(), 5u);

    const auto& players = parser.pdbDataByTimestamp[766303976];
    // The number of players is asserted before they are accessed by index, since a shorter list
    // would be read past its end.
    ASSERT_EQ(players.size(), 2u);
    EXPECT_EQ(players[0]->playerName, "asha");
    EXPECT_EQ(players[0]->holeCards.size(), 2u);
    EXPECT_EQ(players[0]->winnings, 1300);
    // The letters of a field become one number each: "Bc" is read as 6 and 3, and "-" as a single
    // 0. leo's line has these two fields for the rounds before and on the flop.
    EXPECT_EQ(players[1]->preflopActions, (std::vector<int32_t>{6, 3}));
    EXPECT_EQ(players[1]->flopActions, (std::vector<int32_t>{0}));
}
