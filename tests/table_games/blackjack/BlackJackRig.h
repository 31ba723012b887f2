/*
 * Turns a short description of a Blackjack round into a complete game state, and shows it on a
 * table whose server the test controls. A test fills in a BlackJackMoment with cards as text, bets
 * and results. From these, state() builds the players' hands, their score hands, the dealer and
 * the deck, and BlackJackRig::show() passes the result to the table. The static helpers then read
 * from the card layer what has become visible.
 */
#pragma once

#include "Classes/cards/CardGroups.h"
#include "Classes/rooms/BlackJackGameState.h"
#include "Classes/rooms/BlackJackHand.h"
#include "Classes/rooms/Phases.h"
#include "Classes/table/BlackJackGameManager.h"
#include "Classes/table_games/blackjack/BlackJackCardLayer.h"
#include "Classes/table_games/blackjack/BlackJackHUDLayer.h"
#include "engine/widgets/Text.h"
#include "tests/table_games/GameTableRig.h"

// The state of a Blackjack table at one moment, as a test describes it. By default players are betting.
struct BlackJackMoment {
    using ActionType = VadBetActionClass::ActionType;
    using StatusText = VADHandClass::StatusText;

    struct Set {
        std::string cards = "";
        int64_t bet = 0;
        ActionType action = ActionType::NONE;
        // Set once the results are known.
        StatusText result = StatusText::NONE;
        int64_t paid = 0;
    };
    struct Player {
        int64_t id;
        int64_t chips = 10'000;
        // There must be at least one set, since state() reads the first one to see if the round is
        // over.
        std::vector<Set> sets{{}};
        EInsuranceStatus insurance = EInsuranceStatus::NONE;
    };

    int32_t phase = BlackJackPhase::betting;
    // The player, then their neighbours on the left and on the right.
    std::vector<Player> players;
    int64_t turn = -1;
    int set = 0;
    std::string dealer = "";
    // Whether the dealer's second card is open.
    bool open = false;
    ActionType dealerAction = ActionType::NONE;

    std::shared_ptr<BlackJackGameState> state() const {
        auto result = std::make_shared<BlackJackGameState>(3, 100, 1'000, 20'000, 15'000);
        result->phase = phase;
        result->turnHandId = turn;
        result->turnSetIndex = set;
        int64_t seat = 3;
        for (const Player& player : players) {
            const auto hand = std::static_pointer_cast<BlackJackHand>(result->addHand(player.id, false));
            hand->tableIndex = seat-- % 3;
            // The seats are 3 % 3 = 0, 2 % 3 = 2 and 1 % 3 = 1. A fourth player would get seat 0
            // again, so there can be three at most.
            hand->balance = player.chips;
            if (player.insurance != EInsuranceStatus::NONE)
                hand->setInsuranceStatus(player.insurance, 0);
            hand->setNumberOfCardSets(static_cast<int>(player.sets.size()));
            // The first set decides for all of them: without a result there, no score hand is
            // added and the results of later sets are ignored.
            const bool isOver = player.sets.front().result != StatusText::NONE;
            const auto score = isOver ? result->addScoreHand(player.id) : nullptr;
            if (score)
                score->setNumberOfCardSets(static_cast<int>(player.sets.size()));
            for (size_t i = 0; i < player.sets.size(); ++i) {
                const Set& one = player.sets[i];
                hand->cardSets[i] = faceUp(one.cards);
                hand->betAmounts[i] = one.bet;
                hand->betStates[i] = one.action;
                if (!score)
                    continue;
                // A score hand keeps the result in the place of the action, hence the cast. It has
                // only one status text, where the last set's result remains.
                score->betStates[i] = static_cast<ActionType>(one.result);
                score->betAmounts[i] = one.paid;
                score->statusText = one.result;
            }
        }
        const auto house = result->addHand(VADHandClass::dealerId, false);
        house->cardSets[0] = faceUp(dealer);
        house->betStates[0] = dealerAction;
        // faceUp() has opened all cards, so the second of two must be closed again unless the
        // moment says otherwise.
        if (house->cardSets[0].size() == 2)
            house->cardSets[0][1]->setFaceUpPublic(open);
        // All other cards are in the deck.
        const auto deck = result->addHand(VADHandClass::deckId, false);
        // This must come after all hands have their cards, or the deck would also get cards that
        // are dealt later.
        for (int id = 1; id <= 52; ++id)
            if (!result->getHandHavingCard(id))
                deck->addCard(id, 0)->setFaceUpOwner(false);
        return result;
    }

private:
    static VADHandClass::CardSet faceUp(const std::string& text) {
        auto cards = cardsFromText(text);
        for (const auto& card : cards)
            card->setFaceUpPublic(true);
        return cards;
    }
};

// A Blackjack table as the player sees it, with a server that the test controls.
class BlackJackRig : public GameTableRig {
public:
    explicit BlackJackRig(Options options = {}) : GameTableRig(std::move(options)) {
        use<BlackJackCardLayer, BlackJackHUDLayer, BlackJackGameManager>(EGameId::BLACKJACK);
        join(EGameId::BLACKJACK);
    }

    using GameTableRig::show;
    // Without the using declaration above, this overload would hide the one for a finished state,
    // which it calls.
    void show(const BlackJackMoment& moment) { show(moment.state()); }

    static BlackJackCardLayer& cards() { return *static_cast<BlackJackCardLayer*>(scenes().getCardLayer()); }
    static BlackJackHUDLayer& hud() { return *static_cast<BlackJackHUDLayer*>(scenes().getGameHUDLayer()); }

    std::string menu() const {
        return shown({"betting_chip_container", "button_clear", "button_deal", "button_hit", "button_stand",
                      "button_split", "button_double", "yes_button", "no_button"});
    }
    // Returns the texts of all visible nodes with that name, in alphabetical order.
    static std::vector<std::string> texts(const std::string& name) {
        std::vector<std::string> all;
        cards().find("//" + name, [&all](engine::Node* node) {
            bool shows = true;
            // A visible node is still hidden if one of its ancestors is, so the whole chain up to
            // the root counts.
            for (const engine::Node* at = node; at; at = at->parent())
                shows &= at->visible();
            if (const auto* text = dynamic_cast<const engine::Text*>(node); text && shows)
                all.push_back(text->string());
            return false;
        });
        std::ranges::sort(all);
        return all;
    }
    // Unlike texts(), this also counts hidden nodes.
    static int count(const std::string& name) {
        int found = 0;
        cards().find("//" + name, [&found](engine::Node*) {
            ++found;
            return false;
        });
        return found;
    }
};
