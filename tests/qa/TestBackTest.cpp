#include "Classes/qa/BackTestingPokerGameRoom.h"
#include "Classes/qa/BackTestingPokerGameServer.h"
#include "Classes/qa/PokerHQDataParser.h"
#include "Classes/qa/RecordedHands.h"
#include "Classes/rooms/RCGamePlayRecord.h"
#include "cmake/Places.h"
#include "engine/files/Files.h"
#include "tests/rooms/RoomRig.h"

namespace {

const std::string sample = inSource("/tests/qa/samples/hands.txt");

// Replays the recorded hands in this file. Returns the program's exit code and what it printed.
std::pair<int, std::string> backTest(const std::string& file) {
    testing::internal::CaptureStdout();
    const int exitCode = RecordedHands::backTest(file);
    return {exitCode, testing::internal::GetCapturedStdout()};
}

void expectNoCardTwice(const VADGameStateClass& state, const std::string& gameId) {
    std::set<int> seen;
    for (const auto& hand : state.getHands())
        for (const auto& card : hand->getCardList(0))
            EXPECT_TRUE(seen.insert(card->id).second) << "card " << card->id << " in game " << gameId;
}

// Plays the hands of the sample file on a server for recorded hands, each at its own table.
struct Replay {
    explicit Replay(const std::string& settings = "") : rig("poker", settings), server(rig.config) {
        PokerHQDataParser::getInstance().parseData(sample);
        testing::internal::CaptureStdout();
    }
    ~Replay() { testing::internal::GetCapturedStdout(); }

    void run(int frames) {
        for (int i = 0; i < frames; ++i) {
            RoomRig::advance(1000);
            server.runFrame();
        }
    }
    std::shared_ptr<BackTestingPokerGameRoom> roomOf(const std::string& gameId) const {
        for (const auto& room : server.getBackTestingRooms())
            if (room->getReplayRecord()->getGameinfo()->getGameid() == gameId)
                return room;
        ADD_FAILURE() << "no room plays " << gameId;
        return nullptr;
    }

    RoomRig rig;
    BackTestingPokerGameServer server;
};

} // namespace

TEST(BackTest, ReplayedWinsEqualTheRecordedOnes) {
    engine::testing::startTest();
    const auto [exitCode, text] = backTest(sample);
    EXPECT_EQ(exitCode, 0) << text;
    for (const char* line :
         {"room not valid because of mucks gameId:1009\n", "Hands in the file: 12, usable: 9, replayed: 9",
          "Winners with the recorded amount: 11", "own uncalled last raise: 1", "Winners with a different amount: 0",
          "ten minutes of game time: 0",
          // The program prints such a line for each winner. Game 1003 has two winners, since it has a side pot.
          "GameId:1003, amountDiff: 0Total Successful:"})
        EXPECT_NE(text.find(line), std::string::npos) << line << "\n" << text;
    // Such lines are printed only for games with at least three players.
    EXPECT_EQ(text.find("GameId:1002, "), std::string::npos);
}

TEST(BackTest, ReportsWinsThatDifferFromTheRecord) {
    engine::testing::startTest();
    std::string hands = engine::files::readText(sample);
    hands.replace(hands.find("wins $54 USD"), 12, "wins $50 USD");
    engine::files::writeText("changed.txt", hands);
    engine::files::writeText("changed.txt.skip", "1001\n1003\n");
    const auto [exitCode, text] = backTest(engine::files::writablePath() + "changed.txt");
    EXPECT_EQ(exitCode, 1);
    EXPECT_NE(text.find("game 1006: leo won $54.00 instead of the recorded $50.00"), std::string::npos) << text;
    EXPECT_NE(text.find("usable: 9, replayed: 7"), std::string::npos) << text;

    // The program also fails if it skips all hands, since nothing was compared.
    std::string all;
    for (int gameId = 1000; gameId < 1020; ++gameId)
        all += std::to_string(gameId) + "\n";
    engine::files::writeText("changed.txt.skip", all);
    const auto [nothing, summary] = backTest(engine::files::writablePath() + "changed.txt");
    EXPECT_EQ(nothing, 1) << summary;
    EXPECT_NE(summary.find("replayed: 0"), std::string::npos) << summary;
    EXPECT_EQ(backTest(engine::files::writablePath() + "none.txt").first, 1);
}

TEST(BackTest, SeatsOnlyRecordedPlayersAndDealsNoCardTwice) {
    Replay replay;
    std::map<std::string, int> players;
    for (int frame = 0; frame < 60; ++frame) {
        replay.run(1);
        for (const auto& room : replay.server.getBackTestingRooms()) {
            const std::string gameId = room->getReplayRecord()->getGameinfo()->getGameid();
            expectNoCardTwice(*room->gameState, gameId);
            players[gameId] = room->gameState->getNumberOfPlayerHands();
        }
    }
    // Game 1002 has only two players. Game 1006 has nine, one of them with three dollars.
    EXPECT_EQ(players["1002"], 2);
    EXPECT_EQ(players["1006"], 9);
    EXPECT_EQ(players["1008"], 3);
}

TEST(BackTest, FindsTheDealerIfTheButtonsSeatIsEmpty) {
    Replay replay;
    replay.run(2);
    // The dealer button is at the empty seat 4, between players at seats 2 and 5. Seat 5 posts the small blind.
    const auto room = replay.roomOf("1005");
    ASSERT_TRUE(room);
    EXPECT_EQ(room->gameState->dealerTableIndex, 18);
    const auto small = room->gameState->getHandAtTableIndex(15);
    ASSERT_TRUE(small);
    EXPECT_EQ(small->getBetAmount(0), 500);
}

TEST(BackTest, GuestsCanPlayInRecordedHands) {
    Replay replay;
    replay.run(1);
    const auto room = replay.roomOf("1004");
    ASSERT_TRUE(room);
    // The guest joins before the cards are dealt.
    const auto guest = RoomRig::player(50'000);
    room->addWaitingPlayer(guest, nullptr);
    replay.run(30);
    const auto hand = room->gameState->getHandById(guest->sid);
    ASSERT_TRUE(hand);
    EXPECT_EQ(hand->getNumCards(0), 2);
    expectNoCardTwice(*room->gameState, "1004");
    EXPECT_EQ(room->gameState->turnHandId, guest->sid);
    EXPECT_FALSE(room->isBackTestCompleted());
}
