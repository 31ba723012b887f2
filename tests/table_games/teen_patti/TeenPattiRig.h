#pragma once

#include "Classes/cards/CardGroups.h"
#include "Classes/cards/TeenPattiGameState.h"
#include "Classes/cards/TeenPattiHand.h"
#include "Classes/cards/TeenPattiScoreCalculator.h"
#include "Classes/table/TeenPattiGameManager.h"
#include "Classes/table_games/teen_patti/TeenPattiCardLayer.h"
#include "Classes/table_games/teen_patti/TeenPattiHUDLayer.h"
#include "app_core/ui_core/PopupManager.h"
#include "tests/table_games/GameTableRig.h"

// The state of a Teen Patti table at one moment, as a test describes it. By default it's the middle of a round.
struct TeenPattiMoment {
    using ActionType = VadBetActionClass::ActionType;

    struct Player {
        int64_t id;
        int64_t chips = 10'000;
        bool seen = false;
        ActionType action = ActionType::NONE;
        int64_t bet = 0;
        std::string cards = "";
        int32_t blinds = 0;
        // Chips won at the end of a round. Negative for a player without a result.
        int64_t won = -1;
    };

    int32_t phase = TeenPattiPhase::betting;
    // In the order of their turns.
    std::vector<Player> players;
    int64_t turn = -1;
    int64_t stake = 100;
    int64_t pot = 0;
    int64_t sideShow = -1;
    EGameVariation variation = EGameVariation::NONE;
    // Whether the pot was won because the others had packed.
    bool uncontested = false;
    std::vector<int16_t> jokers;

    std::shared_ptr<TeenPattiGameState> state() const {
        auto result = std::make_shared<TeenPattiGameState>(5, 15'000, 100, 1'000, 100'000, 4, chaalLimit, potLimit);
        result->phase = phase;
        result->turnHandId = turn;
        result->currentBet = stake;
        result->sideShowHandId = sideShow;
        result->gameVariation = variation;
        result->jokerCardIds = jokers;
        int64_t seat = 5;
        for (const Player& player : players) {
            const auto hand = std::static_pointer_cast<TeenPattiHand>(result->addHand(player.id, false));
            hand->tableIndex = --seat;
            hand->balance = player.chips;
            hand->cardsSeen = player.seen;
            hand->blindCount = player.blinds;
            hand->betStates = {player.action};
            hand->betAmounts = {player.bet};
            hand->cardSets[0] = cardsFromText(player.cards);
            for (const auto& card : hand->cardSets[0])
                card->setFaceUpOwner(player.seen);
            if (player.won < 0)
                continue;
            const auto best = TeenPattiScoreCalculator::getScoreForCardListBasic(hand->cardSets[0]);
            const auto score = result->addScoreHand(player.id);
            score->balance = player.won;
            score->scores = hand->scores = best->scores;
            score->statusText = uncontested ? VADHandClass::StatusText::NONE : best->statusText;
            score->cardSets = best->cardSets;
        }
        result->addHand(VADHandClass::boardId, false);
        result->addHand(VADHandClass::potId, false)->balance = pot;
        result->addHand(VADHandClass::deckId, false);
        return result;
    }

    static constexpr int64_t chaalLimit = 6'400;
    static constexpr int64_t potLimit = 100'000;
};

// A Teen Patti table as the player sees it, with a server that the test controls.
class TeenPattiRig : public GameTableRig {
public:
    explicit TeenPattiRig(Options options = {}) : GameTableRig(std::move(options)) {
        use<TeenPattiCardLayer, TeenPattiHUDLayer, TeenPattiGameManager>(EGameId::TEENPATTI);
        join(EGameId::TEENPATTI);
    }

    using GameTableRig::show;
    void show(const TeenPattiMoment& moment) { show(moment.state()); }
    // Shows the first states of a visit, and closes the popups that open automatically.
    void settleIn(const TeenPattiMoment& moment) {
        show(moment);
        show(moment);
        advance(1);
        PopupManager::getInstance()->removeAll();
        popupLayer()->removeAllChildren();
    }

    // Returns the texts of the toasts that are visible now.
    static std::vector<std::string> calledOut() {
        std::vector<std::string> all;
        for (const auto& toast : scenes().getToastLayer()->children())
            if (toast->opacity() > 0)
                std::ranges::copy(textsOn(toast), std::back_inserter(all));
        return all;
    }

    static TeenPattiHUDLayer& hud() { return *static_cast<TeenPattiHUDLayer*>(scenes().getGameHUDLayer()); }
    static TeenPattiCardLayer& cards() { return *static_cast<TeenPattiCardLayer*>(scenes().getCardLayer()); }
};
