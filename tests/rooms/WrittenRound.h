#pragma once

#include "tests/rooms/BlackJackTable.h"
#include "tests/rooms/ChaadarTable.h"
#include "tests/rooms/PokerTable.h"
#include "tests/rooms/TeenPattiTable.h"

// Plays a round of any game from two strings: the cards, and the players' actions with one word for each. Each game has
// its own act(), and stack() prepares the cards.

// Every act() performs the action if the table is waiting for one. Otherwise it returns false.
inline bool act(PokerTable& table, const std::string& word) {
    return table.state().phase == PokerPhase::betting && table.act(word);
}

inline bool act(TeenPattiTable& table, const std::string& word) {
    const int32_t phase = table.state().phase;
    if (word == "yes")
        return phase == TeenPattiPhase::sideShowAsked &&
               table.room->onBetActionFromClient(table.state().sideShowHandId, 0, 0,
                                                 VadBetActionClass::ActionType::SIDE_SHOW_ACCEPT, false);
    return phase == TeenPattiPhase::betting && table.play(word);
}

inline bool act(BlackJackTable& table, const std::string& word) {
    const int32_t phase = table.state().phase;
    return word == "bet" ? phase == BlackJackPhase::betting && table.act(0, BlackJackTable::ActionType::DEAL, 100)
                         : phase == BlackJackPhase::turn && table.act(0, BlackJackTable::ActionType::STAND);
}

// `word` is the number of the cell on which the player places their first card.
inline bool act(ChaadarTable& table, const std::string& word) {
    const auto state = table.state();
    if (state->phase != ChaadarPhase::turn)
        return false;
    const int64_t id = state->turnHandId;
    const int16_t card = state->getHandById(id)->getCardList(0)[0]->id;
    table.room->onCardMoveActionFromClient(id, {CardMoveAction::MoveType::PLACE,
                                                {card},
                                                {},
                                                id,
                                                VADHandClass::boardId,
                                                {},
                                                {static_cast<int8_t>(std::stoi(word))}});
    return true;
}

template <typename Table>
void stack(Table& table, const std::string& cards) {
    RoomRig::stackDeck(table.state(), cards);
}

// In Chaadar, the players already have their cards, so stack() replaces them.
inline void stack(ChaadarTable& table, const std::string& cards) {
    for (const auto& hand : table.state()->hands) {
        hand->removeAllCardsInSet(0);
        static_cast<ChaadarHand&>(*hand).positions.clear();
    }
    RoomRig::stackDeck(*table.state(), cards);
    const auto deck = table.state()->getHandById(VADHandClass::deckId);
    for (size_t player = 0; player < table.players.size(); ++player) {
        for (int8_t place = 0; place < 4; ++place)
            table.hand(player).addCardAtPosition(deck->removeTopCard(0)->id, 0, place);
    }
}

// Puts `cards` on top of the deck and plays the actions. Then runs the table for another 15 seconds, so that the next
// round can begin. Stops early if the table enters `lastPhase`. Calls `onState` before the cards are dealt and after
// each change.
template <typename Table>
void playRound(Table& table, const std::string& cards, const std::string& actions, const std::function<void()>& onState,
               int32_t lastPhase = -1) {
    stack(table, cards);
    onState();
    std::istringstream words(actions);
    std::string word;
    words >> word;
    for (int frames = 300; frames > 0 && table.room->gameState->phase != lastPhase; --frames) {
        if (!word.empty() && act(table, word)) {
            onState();
            word.clear();
            words >> word;
            frames = 300;
        }
        if (table.rig.frame(*table.room))
            onState();
    }
    EXPECT_EQ(word, "") << "the table never waited for this action";
}
