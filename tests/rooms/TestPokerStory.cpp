#include "Classes/server/Bot.h"
#include "tests/rooms/PokerTable.h"

#include <gtest/gtest.h>

using ActionType = VadBetActionClass::ActionType;

namespace {

// Thousands of hands at one table, with bots and with clients who do whatever a client can do, at any moment. Another
// story is told with STORY_SEED=number in the environment.
class Story {
public:
    explicit Story(uint32_t seed)
        : rig("poker", "max_timeout_after_bankrupt=20000\n", seed),
          room(std::make_shared<PokerGameRoom>(1, false, 2500, 25000, rig.config, EGameVariation::NONE)) {
        join();
        for (int64_t bot = 66100; bot < 66104; ++bot)
            room->addBot(bot, "");
        room->startGame();
        countChips();
    }

    void tell(int hands) {
        while (room->roundCounter < hands && !testing::Test::HasFailure()) {
            rig.advance(chance(20) ? 1000 : 50 + draw(300));
            const int32_t phase = state().phase;
            step([&] { room->periodicCheck(); });
            if (state().phase != phase)
                checkPhase();
            checkTurn();
            if (chance(15))
                clientsAct();
            if (chance(3))
                clientsComeAndGo();
        }
    }

private:
    PokerGameState& state() const { return static_cast<PokerGameState&>(*room->gameState); }
    int draw(int count) { return rig.random.random31() % count; }
    bool chance(int percent) { return draw(100) < percent; }

    // Runs anything that may change the table, and follows the chips: hands that appear bring theirs, hands that vanish
    // take theirs along.
    void step(const std::function<void()>& change) {
        std::map<int64_t, int64_t> before;
        for (const auto& hand : state().getPlayerHandList())
            before[hand->id] = hand->balance;
        change();
        for (const auto& hand : state().getPlayerHandList()) {
            if (before.erase(hand->id) == 0)
                chips += hand->balance + hand->betAmounts[0];
        }
        for (const auto& [id, balance] : before)
            chips -= balance;
        countChips();
    }

    void countChips() {
        int64_t found = state().getHandById(VADHandClass::potId)->balance;
        found += std::accumulate(state().abandonedBets.begin(), state().abandonedBets.end(), int64_t{0});
        for (const auto& hand : state().getPlayerHandList()) {
            found += hand->balance + hand->betAmounts[0];
            const auto client = room->getClientOfId(hand->id);
            ASSERT_TRUE(!client || client->money == hand->balance) << "phase " << state().phase;
        }
        if (chips < 0)
            chips = found;
        ASSERT_EQ(found, chips) << "hand " << room->roundCounter << ", phase " << state().phase;
    }

    void checkPhase() {
        // No card twice; between two hands all lie in the deck.
        std::set<int16_t> seen;
        for (const auto& hand : state().hands) {
            for (const auto& card : hand->cardSets[0])
                ASSERT_TRUE(seen.insert(card->id).second) << "card " << card->id << ", phase " << state().phase;
        }
        if (state().phase == PokerPhase::betweenHands) {
            ASSERT_EQ(state().getHandById(VADHandClass::deckId)->getNumCards(0), 52);
            handStart = engine::clock().wallMicros();
        }
        ASSERT_LT(engine::clock().wallMicros() - handStart, 1'800'000'000)
            << "the hand hangs in phase " << state().phase;
    }

    void checkTurn() {
        if (state().phase != PokerPhase::betting)
            return;
        const auto holder = state().getHandById(state().turnHandId);
        ASSERT_TRUE(holder);
        const int64_t waited = engine::clock().wallMicros() / 1000 - holder->turnStartTime;
        ASSERT_LT(waited, state().betTimeout + 2000) << "the turn outlasts its time";
        for (const auto& hand : state().hands)
            ASSERT_FALSE(hand->isBot && hand->timeoutCount > 0) << "the room refused a bot's action";
    }

    std::shared_ptr<ClientInfo> anyClient() {
        if (room->clients.empty())
            return nullptr;
        return std::next(room->clients.begin(), draw(static_cast<int>(room->clients.size())))->second;
    }

    void clientsAct() {
        const auto holder = room->getClientOfId(state().turnHandId);
        const auto hand = state().getHandById(state().turnHandId);
        // Most play by the rules; some fall silent.
        if (holder && hand && holder->sid % 5 != 0 && chance(85)) {
            const int64_t missing = state().currentBet - hand->betAmounts[0];
            const std::pair<ActionType, int64_t> moves[] = {
                {ActionType::FOLD, 0},
                {missing > 0 ? ActionType::CALL : ActionType::CHECK, missing},
                {missing > 0 ? ActionType::CALL : ActionType::CHECK, missing},
                {ActionType::RAISE, missing + 100 * (1 + draw(8))},
                {chance(20) ? ActionType::ALLIN : ActionType::CHECK, chance(20) ? hand->balance : 0},
            };
            const auto [action, amount] = moves[draw(std::size(moves))];
            step([&] { room->onBetActionFromClient(holder->sid, 0, amount, action); });
            return;
        }
        // Anything from anybody.
        const auto client = anyClient();
        if (!client)
            return;
        const int64_t amounts[] = {0, 1, 100, 777, -5, client->money, std::numeric_limits<int64_t>::max()};
        const int64_t amount = amounts[draw(std::size(amounts))];
        const auto board = state().getHandById(VADHandClass::boardId)->getNumCards(0);
        step([&] {
            if (chance(50))
                room->onForwardBetActionFromClient(client->sid, draw(14), board, state().currentBet, chance(80));
            else
                room->onBetActionFromClient(client->sid, draw(3), amount, static_cast<ActionType>(draw(8)));
        });
    }

    void clientsComeAndGo() {
        const auto client = anyClient();
        if (chance(40) || !client) {
            join();
        } else if (chance(50)) {
            step([&] { room->removeUserFromRoom(client->sid); });
        } else if (room->getBuyInMoneyRejectReason(client->sid, 10000).empty()) {
            step([&] { room->onBuyInFromUser(client->sid, 10000); });
        } else if (state().getHandById(client->sid) && chance(20)) {
            // A server that only logs doubtful buy-ins lets this pass.
            chips += 500;
            step([&] { room->onBuyInFromUser(client->sid, 500); });
        }
    }

    // As the room manager does it: a bot makes room.
    void join() {
        if (room->isFull(true, false, true))
            return;
        const auto client = RoomRig::player(chance(10) ? draw(60) : 100 + draw(30000));
        if (!room->gameState) {
            room->addPlayer(client);
            return;
        }
        step([&] {
            if (room->isFull(true, true, true))
                room->removeOneBotAndItsHand();
            room->addWaitingPlayer(client, nullptr);
        });
        if (room->bots.size() < 2) {
            const int64_t bot = BotDetails::getIns().getRandomBotId(room->getBotIds(), rig.config);
            step([&] { room->addBot(bot, ""); });
        }
    }

    RoomRig rig;
    std::shared_ptr<PokerGameRoom> room;
    // What must be at the table; -1 before the first count.
    int64_t chips = -1;
    int64_t handStart = engine::clock().wallMicros();
};

} // namespace

TEST(PokerStory, noChipIsLostAndNoHandHangs) {
    const char* given = std::getenv("STORY_SEED");
    const auto seed = static_cast<uint32_t>(given ? std::stoul(given) : 1);
    SCOPED_TRACE("STORY_SEED=" + std::to_string(seed));
    std::printf("STORY_SEED=%u\n", seed);
    Story(seed).tell(3000);
}
