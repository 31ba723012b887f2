#pragma once

#include "Classes/cards/CardGroups.h"
#include "Classes/cards/ScoreCalculator.h"
#include "Classes/rooms/PokerGameState.h"
#include "Classes/rooms/PokerHand.h"

// The state of a poker table at one moment, as a test describes it. By default it's the start of a hand.
struct PokerMoment {
    using ActionType = VadBetActionClass::ActionType;

    struct Player {
        int64_t id;
        int64_t chips = 10'000;
        int64_t bet = 0;
        ActionType action = ActionType::NONE;
        std::string cards = "";
        // Chips won at the end of a hand. Negative for a player without a result.
        int64_t won = -1;
        int64_t totalBet = 0;
    };

    int32_t phase = PokerPhase::betting;
    // In the order of their seats, from seat 0.
    std::vector<Player> players;
    int64_t turn = -1;
    int64_t currentBet = 0;
    int64_t pot = 0;
    std::string board = "";
    int64_t smallBlind = 50;
    int dealer = 0;
    // Whether the pot was won because the others had folded.
    bool uncontested = false;

    std::shared_ptr<PokerGameState> state() const {
        auto result = std::make_shared<PokerGameState>(7, smallBlind, 2'000, 20'000, 15'000);
        result->phase = phase;
        result->turnHandId = turn;
        result->currentBet = currentBet;
        result->dealerTableIndex = dealer;
        const auto boardCards = cardsFromText(board);
        int64_t seat = 0;
        for (const Player& player : players) {
            const auto hand = result->addHand(player.id, false);
            hand->tableIndex = seat++;
            hand->balance = player.chips;
            hand->betAmounts = {player.bet};
            hand->betStates = {player.action};
            hand->totalBet = player.totalBet;
            hand->cardSets[0] = cardsFromText(player.cards);
            for (const auto& card : hand->cardSets[0])
                card->setFaceUpPublic(phase >= PokerPhase::runOut && player.action != ActionType::FOLD && !uncontested);
            if (player.won < 0)
                continue;
            auto all = hand->cardSets[0];
            all.insert(all.end(), boardCards.begin(), boardCards.end());
            const auto best = ScoreCalculator::getScoreForCardList(all);
            const auto score = result->addScoreHand(player.id);
            score->balance = player.won;
            score->scores = hand->scores = best->scores;
            score->statusText = uncontested ? VADHandClass::StatusText::POKER_REMAINING : best->statusText;
            score->cardSets = best->cardSets;
        }
        result->addHand(VADHandClass::boardId, false)->cardSets[0] = boardCards;
        for (const auto& card : boardCards)
            card->setFaceUpPublic(true);
        result->addHand(VADHandClass::potId, false)->balance = pot;
        result->addHand(VADHandClass::deckId, false);
        return result;
    }
};
