#include "tests/table_games/RecordedRound.h"

namespace {

void expectSameLook(const Round& round, EGameId game) {
    const std::string before = watchOnAnotherDevice(round, game, &Sent::allCards);
    const std::string now = watchOnAnotherDevice(round, game, &Sent::ownCards);
    EXPECT_GT(before.size(), 10'000U);
    if (before == now)
        return;
    // Report only the first difference, since all others follow from it.
    const auto difference = static_cast<size_t>(std::ranges::mismatch(before, now).in1 - before.begin());
    const size_t from = before.rfind("second", difference);
    const auto lookIn = [from](const std::string& looks) {
        return looks.substr(from, looks.find("\n\n", from) - from);
    };
    ADD_FAILURE() << lookIn(before) << "\n\nand now\n" << lookIn(now);
}

} // namespace

TEST(ClosedCards, DoNotInfluenceThePokerTable) {
    const std::vector<int64_t> seats(4, 5000);
    const std::string cards = "As Kd Qh Qd 7c 2d 8s 8c 3c 4h 9s Jd Jc";
    expectSameLook(record<PokerTable>(seats, cards, "c f c k k k k k k k k k k"), EGameId::POKER);
    // Two players go all in, and in another hand nobody calls the winner.
    expectSameLook(record<PokerTable>(seats, cards, "f f a a"), EGameId::POKER);
    expectSameLook(record<PokerTable>(seats, cards, "c f r400 f f"), EGameId::POKER);
}

TEST(ClosedCards, DoNotInfluenceTheTeenPattiTable) {
    const std::vector<int64_t> seats(3, 90'000);
    const std::string cards = "As Kd 2c Qh Qd 7c 5s 6d 9h";
    expectSameLook(record<TeenPattiTable>(seats, cards, "see chaal see sideshow yes blind show"), EGameId::TEENPATTI);
    expectSameLook(record<TeenPattiTable>(seats, cards, "blind see chaal pack see pack"), EGameId::TEENPATTI);
}

TEST(ClosedCards, DoNotInfluenceTheBlackjackTable) {
    expectSameLook(record<BlackJackTable>(std::vector<int64_t>{5000}, "Ts 9d 8h Kc", "bet stand"), EGameId::BLACKJACK);
}

TEST(ClosedCards, DoNotInfluenceTheChaadarTable) {
    expectSameLook(
        record<ChaadarTable>(4, "As 2s 3s 4s Ah 2h 3h 4h Ac 2c 3c 4c Ad 2d 3d 4d Kd Qd Jd", "0 1 2 3 4 5 6 7"),
        EGameId::CHAADAR);
}
