#include "tests/table_games/RecordedRound.h"

namespace {

// Returns the looks of the table at this second, and shortly before and after it.
std::vector<std::string> looksAround(const std::string& looks, double second) {
    std::vector<std::string> found;
    for (size_t from = 0, end; (end = looks.find("\n\n", from)) != std::string::npos; from = end + 2) {
        const size_t line = looks.find('\n', from);
        std::istringstream heading(looks.substr(from, line - from));
        std::string word;
        double time = 0;
        heading >> word >> time;
        if (std::abs(time - second) < 0.15)
            found.push_back(looks.substr(line + 1, end - line - 1));
    }
    return found;
}

// Lets a player leave the table at different moments of the round. One second after their return, it must look as if
// they had stayed.
void expectSameLookAfterAbsence(const Round& round, EGameId game) {
    const std::string stayed = watchOnAnotherDevice(round, game, &Sent::ownCards);
    const double length = round.states.back().seconds - round.states.front().seconds;
    for (double from = 1; from < length - 4; from += 3) {
        const double to = std::min(from + 7, length - 2);
        const auto expected = looksAround(stayed, to + 1);
        const auto now = looksAround(watchOnAnotherDevice(round, game, &Sent::ownCards, {from, to}), to + 1).at(1);
        EXPECT_NE(std::ranges::count(expected, now), 0) << "away from second " << from << " to " << to << "\n"
                                                        << now << "\n\ninstead of\n"
                                                        << expected.at(1);
    }
}

std::set<std::string> linesOf(const std::string& text) {
    std::set<std::string> lines;
    std::istringstream stream(text);
    for (std::string line; std::getline(stream, line);)
        lines.insert(line);
    return lines;
}

// After a frozen app or a lost connection, the player may have missed something, but must see nothing that the others
// don't see.
void expectNothingOldAfterLateStates(const Round& round, EGameId game, std::initializer_list<Absence> absences) {
    const std::string stayed = watchOnAnotherDevice(round, game, &Sent::ownCards);
    for (Absence absence : absences)
        for (const auto reason : {Absence::FROZEN_APP, Absence::LOST_CONNECTION}) {
            absence.reason = reason;
            const std::string looks = watchOnAnotherDevice(round, game, &Sent::ownCards, absence);
            std::set<std::string> expected;
            for (const std::string& look : looksAround(stayed, absence.to + 1))
                expected.merge(linesOf(look));
            for (const std::string& line : linesOf(looksAround(looks, absence.to + 1).at(1)))
                EXPECT_TRUE(expected.contains(line)) << line << " after an absence until second " << absence.to;
        }
}

} // namespace

TEST(Absence, LeavesNoTraceInATournament) {
    expectSameLookAfterAbsence(record<PokerTable>(std::vector<int64_t>(3, 1500), "As Kd Qh Qd 7c 2d 8s 8c 3c 4h 9s",
                                                  "c c k k k k k k k k k k"),
                               EGameId::SITNGO);
}

TEST(Absence, LeavesNoTraceAtThePokerTable) {
    expectSameLookAfterAbsence(record<PokerTable>(std::vector<int64_t>(4, 5000),
                                                  "As Kd Qh Qd 7c 2d 8s 8c 3c 4h 9s Jd Jc",
                                                  "c f c k k k k k k k k k k"),
                               EGameId::POKER);
}

TEST(Absence, LeavesNoTraceAtTheTeenPattiTable) {
    expectSameLookAfterAbsence(record<TeenPattiTable>(std::vector<int64_t>(3, 90'000), "As Kd 2c Qh Qd 7c 5s 6d 9h",
                                                      "see chaal see sideshow yes blind show"),
                               EGameId::TEENPATTI);
}

TEST(Absence, LeavesNoTraceAtTheBlackjackTable) {
    expectSameLookAfterAbsence(record<BlackJackTable>(std::vector<int64_t>{5000}, "Ts 9d 8h Kc", "bet stand"),
                               EGameId::BLACKJACK);
}

TEST(Absence, LeavesNoTraceAtTheChaadarTable) {
    expectSameLookAfterAbsence(
        record<ChaadarTable>(4, "As 2s 3s 4s Ah 2h 3h 4h Ac 2c 3c 4c Ad 2d 3d 4d Kd Qd Jd", "0 1 2 3 4 5 6 7"),
        EGameId::CHAADAR);
}

// Nobody knows when late states were sent. These absences end when the result is over, and at the beginning of the next
// round, when cards are shuffled or bets are open.
TEST(Absence, ShowsNothingOldAfterLateStates) {
    expectNothingOldAfterLateStates(record<BlackJackTable>(std::vector<int64_t>{5000}, "Ts 9d 8h Kc", "bet stand"),
                                    EGameId::BLACKJACK, {{7, 14}, {9, 15.2}});
    expectNothingOldAfterLateStates(record<PokerTable>(std::vector<int64_t>(4, 5000),
                                                       "As Kd Qh Qd 7c 2d 8s 8c 3c 4h 9s Jd Jc",
                                                       "c f c k k k k k k k k k k"),
                                    EGameId::POKER, {{10, 17}, {13, 17.5}});
}
