/*
 * Runs the poker scoring and the kicker search on fixed hands. Cards are written as text in two
 * tables, and cardsFromText() converts them just before each call. The first run prints its scores
 * for someone to read, the second discards its results, and neither compares anything with an
 * expected value.
 */
#include "Classes/cards/CardGroups.h"
#include "Classes/cards/ScoreCalculator.h"

#include <iostream>

namespace {

struct ScoredList {
    // Printed as it stands, and its beginning also decides whether a separator comes first.
    const char* label;
    const char* cards;
};

// Neighbouring entries are often meant to be compared. In the first two, four sevens score
// 0x1020017E with the ace as kicker and 0x1020017C with the queen, so player1 wins. No list may be
// empty, because test() uses the resulting hand without a null check.
constexpr ScoredList scoredLists[] = {
    {"score for 4 of a kind player1 =", "Ah Qs 7s 7h 7d 7c 9h"},
    {"score for 4 of a kind player2 =", "Qd 3s 7s 7h 7d 7c 9h"},
    {"score for 4 of a kind player1 =", "3h 3s 8s 8h 8d Ac 8c"},
    {"score for 4 of a kind player2 =", "6d 9s 8s 8h 8d Ac 8c"},
    {"score for royalflush =", "Ac 2c 3c 4c 5c 6c"},
    {"score for royalflush =", "Ac 2c 3c 4c 5c 6c"},
    {"score for royalflush =", "Ac 2c 3c 4c 5c 6c 7c"},
    {"score for 4ofakind =", "Ac Ad Ah As Kc"},
    {"score for 4ofakind =", "Ac Ad Ah As Kd"},
    {"score for 4ofakind =", "Ac Ad Ah As 2c 2d Kd"},
    {"score for 4ofakind =", "Ac Ad Ah As 2c 2d 3c"},
    {"score for 4ofakind =", "Ac Ad Ah As 2c 2d 2h"},
    {"score for full house =", "Ac Ad Ah Kc Kd"},
    {"score for full house =", "Ac Ad Ah Kc Kd Qc Qd"},
    {"score for full house =", "Ac Ad Ah Kc Kd Qd Jc"},
    {"score for full house =", "Ac Ad Ah 2c 2d Qd Jc"},
    {"score for flush (1c,5c,7c,8c,11c,2h,9h) =", "Ac 5c 7c 8c Jc 2h 9h"},
    {"score for flush(9h,5c,7c,8c,11c,12c,2h) = ", "9h 5c 7c 8c Jc Qc 2h"},
    {"score for flush(9h,1c,5c,7c,8c,11c,2h) = ", "9h 2c 5c 7c 8c Jc 2h"},
    {"score for flush =", "Kc Ad 2d 3d 4d 4h"},
    {"score for straight (8,6,AKQJ10) =", "8h 6h Ac Kc Qd Jh Ts"},
    {"score for straight (8,6,KQJ109) =", "8h 6h Kc Qd Jh Ts 9s"},
    {"score for straight (7,6,KQJ109) =", "7h 6h Kc Qd Jh Ts 9s"},
    {"score for straight (8,6,1,2,3,4,5) =", "8h 6h 5d 4d 3d 2d Ac"},
    {"score for straight (2,3,4,5,6) =", "2c 3d 4d 5d 6d"},
    {"score for straight (8,9,1,2,3,4,5) =", "8h 9h 5d 4d 3d 2d Ac"},
    {"score for straight (1,2,3,4,5) =", "Ac 2d 3d 4d 5d"},
    {"score for straight (5,9,1,2,3,4,5) =", "5h 9h 5d 4d 3d 2d Ac"},
    {"score for straight (6,2,3,4,5) =", "6d 2c 3d 4d 5d"},
    {"score for 3ofakind =", "2c 2d 2s 4c 5c"},
    {"score for 2-pair =", "Ac Ad 2c 2d 3c"},
    {"score for pair =", "Ac Ad 2c 3c 4c"},
    {"score for high card =", "Ac 2c 3c 9d Ks Qs 5d"},
    {"score for three of a kind with only 5 cards =", "Ac Ad Ah 2c 2d"},
};

struct Deal {
    // Two cards for each player in turn, so four cards are two players. An empty text means a deal
    // without players.
    const char* holeCards;
    const char* board;
};

// In the deal "Ts 2h 2d 9c" both players hold a pair of twos with the jack next. They first differ
// at the fourth card, so their kickers are Ts and 9c. A single player has no other hand to differ
// from and gets an empty list.
constexpr Deal deals[] = {
    {"", ""},
    {"Ts 2h", ""},
    {"Ts Th", ""},
    {"Ts 2h", ""},
    {"", "2s 3h 4d Jc 6h"},
    {"Ts 2h 2d 9c", "2s 3h 4d Jc 6h"},
    {"9s 2h 2d 8c", "2s 3h Qd Jc Th"},
    {"9s 2h 3d 8c", "2s 3h Qd Jc Th"},
    {"9s 4h Kd 8c", "2s 3h Qd Jc Th"},
    {"9s 4h Kd 8c", ""},
    {"9s 4h Kd 8c", "2s 3h 4d"},
    {"9s 2c 2d Kc", "2s 2h 4d"},
    {"9s 2c 2d Kc 3d 5c 9d Tc Qd Kc", "2s 2h 4d 7h 8d"},
    {"9s 2c 2d 8c", "2s 2h 3d Qs Kd"},
    {"4s Kc 4c Qh 3d 5c 9d Tc Qd Kd", "2s 2h 4d 7h 8d"},
    {"4s Kc 4c Qh 3d 5c 9d Tc Qd Kd", "2s 2h 4d 7h Ad"},
    {"As 2c 4c Qh", "2s 2h Ad 7h 3d"},
    {"4s 2c 2d Kc 3d 5c 9d Tc Qd Kc", "2s 2h 4d 7h 8d"},
};

} // namespace

void ScoreCalculator::test() {
    for (const ScoredList& list : scoredLists) {
        const std::string_view label = list.label;
        // The separator ends without a line break, so the label follows its last dashes on the
        // same line.
        if (label.starts_with("score for flush") || label.starts_with("score for straight"))
            std::cout << "----\n---";
        std::cout << label << getScoreForCardList(cardsFromText(list.cards))->getScore(0) << std::endl;
    }
}

void ScoreCalculator::testKickerCards() {
    for (const Deal& deal : deals)
        calculateKickers(cardsFromText(deal.holeCards), cardsFromText(deal.board));
}
