#pragma once

#include "Classes/cards/CardGroups.h"
#include "Classes/cards/ChaadarGameState_generated.h"
#include "Classes/cards/ChaadarHand.h"
#include "Classes/cards/ChaadarScoreCalculator.h"
#include "Classes/rooms/ChaadarGameState.h"
#include "Classes/table/ChaadarGameManager.h"
#include "Classes/table_games/chaadar/ChaadarCardLayer.h"
#include "Classes/table_games/chaadar/ChaadarHUDLayer.h"
#include "app_core/settings/GameUserPreferences.h"
#include "tests/table/TableRig.h"

// The state of a Chaadar table at one moment, as a test describes it.
struct ChaadarMoment {
    int32_t phase = ChaadarPhase::turn;
    // The player who has the turn. After a move, this is already the next player.
    int64_t turn = ScriptedServer::clientSid;
    // The player's own cards.
    std::string cards = "As 5d 9c Kh";
    // The cards on the board, by cell.
    std::map<int8_t, const char*> board{{10, "2h"}, {11, "3h"}, {18, "Jc"}, {19, "Qd"}};
    // The player and the cell of the last move. If they are set, the state contains the lines that the move scored.
    int64_t mover = -1;
    int8_t cell = -1;
    int players = 4;

    std::shared_ptr<ChaadarGameState> state() const {
        auto result = std::make_shared<ChaadarGameState>(4, 100, 10'000, 10'000, 15'000);
        result->phase = phase;
        result->turnHandId = turn;
        for (int i = 0; i < players; ++i) {
            const auto hand = add(*result, ScriptedServer::clientSid + i);
            hand->tableIndex = (4 - i) % 4;
            hand->turnStartTime = 5'000;
            int8_t place = 0;
            if (i == 0)
                for (const auto& card : cardsFromText(cards))
                    hand->addCardAtPosition(card->id, 0, place++);
        }
        const auto table = add(*result, VADHandClass::boardId);
        for (const auto& [at, card] : board)
            table->addCardAtPosition(cardsFromText(card).front()->id, 0, at)->setFaceUpPublic(true);
        for (const int64_t id : {VADHandClass::potId, VADHandClass::deckId})
            add(*result, id);
        if (cell >= 0)
            result->scoreHands = lines(*table);
        return result;
    }

private:
    static std::shared_ptr<ChaadarHand> add(ChaadarGameState& state, int64_t id) {
        return std::static_pointer_cast<ChaadarHand>(state.addHand(id, false));
    }
    std::vector<std::shared_ptr<VADHandClass>> lines(const ChaadarHand& table) const {
        std::vector<std::shared_ptr<VADHandClass>> result;
        const auto copy = std::make_shared<ChaadarHand>(table);
        copy->positions = table.positions;
        for (const auto& line :
             ChaadarScoreCalculator::getScoreForPosition(copy, 5, 8, cell, table.getCardAtPosition(cell))) {
            line->id = mover;
            result.push_back(line);
        }
        return result;
    }
};

// A Chaadar table as the player sees it, with a server that the test controls.
class ChaadarRig : public TableRig {
public:
    static constexpr int64_t me = ScriptedServer::clientSid;
    static constexpr int64_t ann = me + 1;

    explicit ChaadarRig(Options options = {}) : TableRig(std::move(options)) {
        GameUserPreferences::Inst().setInt64ForKey(GameUserPreferencesKeys::NUM_TIMES_CHAADAR_PLAYED, 1);
        join(EGameId::CHAADAR);
        receive(clients(4));
        see(ChaadarMoment{.phase = ChaadarPhase::seating, .cards = "", .board = {}}.state());
        engine::testing::step();
        server.forget();
    }

    // Shows the moment, and waits until every card is in its place.
    void show(const ChaadarMoment& moment) const {
        see(moment.state());
        advance(1);
    }

    static ChaadarCardLayer& cards() { return *static_cast<ChaadarCardLayer*>(scenes().getCardLayer()); }
    static ChaadarGameState& now() { return static_cast<ChaadarGameState&>(*table()->currentGameState); }

    static CardSprite* findCard(const TableRig& rig, int id) {
        CardSprite* found = nullptr;
        rig.scene()->find("//.*", [&](engine::Node* node) {
            auto* sprite = dynamic_cast<CardSprite*>(node);
            if (sprite && sprite->getCardId() == id)
                found = sprite;
            return found != nullptr;
        });
        return found;
    }
    CardSprite* card(const std::string& name) const { return findCard(*this, cardsFromText(name).front()->id); }
    static engine::Vec2 cell(int number) { return cards().getPositionForTableCard(5, 8, number / 8, number % 8); }
    static void drag(const CardSprite& card, engine::Vec2 to) {
        const engine::Vec2 from = card.position();
        engine::testing::press(0, from);
        engine::testing::step();
        engine::testing::move(0, (from + to) * 0.5f);
        engine::testing::step();
        engine::testing::lift(0, to);
        engine::testing::step();
    }
    void drag(const std::string& name, engine::Vec2 to) const { drag(*card(name), to); }
    // Returns the card's cell on the board, or -1 if it's in a hand.
    static int placeOf(const std::string& name) {
        const auto board = std::static_pointer_cast<ChaadarHand>(now().getHandById(VADHandClass::boardId));
        const int id = cardsFromText(name).front()->id;
        return board->getIndexOfCard(id) < 0 ? -1 : board->getPositionForCard(id);
    }
    // Returns the moves that have reached the server since the last call, as "card to cell".
    std::vector<std::string> sent() {
        // Send a marker. When it has reached the server, so has everything before it.
        table()->sendUsersRoomStatsRequest(me);
        const auto isMarker = [](const auto& message) { return message->type == MsgType::vadUsersRoomStatsRequest; };
        EXPECT_TRUE(waitFor([&] { return std::ranges::any_of(server.received(), isMarker); }));
        std::vector<std::string> moves;
        for (const auto* message : server.received()) {
            if (message->type != MsgType::vadCardMoveAction)
                continue;
            const auto& move = message->as<FBSChaadarCardMoveAction>();
            EXPECT_EQ(move.fromHandId(), me);
            EXPECT_EQ(move.toHandId(), VADHandClass::boardId);
            EXPECT_EQ(move.newestTurnMs(), 5'000);
            moves.push_back(std::to_string(move.cards()->Get(0)) + " to " + std::to_string(move.toPositions()->Get(0)));
        }
        server.forget();
        return moves;
    }
    // Returns the texts of the toasts that are visible now.
    std::vector<std::string> toastsNow() const {
        std::vector<std::string> texts;
        for (const auto& toast : scenes().getToastLayer()->children())
            if (toast->opacity() > 100)
                for (const std::string& text : textsOn(toast))
                    texts.push_back(text);
        return texts;
    }
};
