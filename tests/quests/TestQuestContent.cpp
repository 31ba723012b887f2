/*
 * Checks the quest files of editions 6 to 9 in two passes. The first parses them and compares ids,
 * conditions, texts, pictures and prices with what the code can handle. The second loads them as
 * offers, walks through the batches and lets QuestPlayer finish the quests by sending signals,
 * without a real table. A quest passes there once its status in the player's data is no longer
 * RUNNING. Both passes work on global singletons, so balances, files and the signal handler have
 * to be set up before the first quest starts.
 */
#include "Classes/quests/EQuestTileIconType.h"
#include "Classes/quests/QuestTaskSignalHandler.h"
#include "Classes/rooms/Phases.h"
#include "Classes/rooms/PokerGameState.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/events/GameClock.h"
#include "app_core/text/Utils.h"
#include "backend/Content.h"
#include "cmake/Places.h"
#include "tests/ScreenRig.h"
#include "tests/app_core/account/AccountTest.h"
#include "tests/quests/QuestTest.h"

using enum EQuestDurationType;

namespace {

// All members that the code reads from a quest's conditions. A misspelt one would be ignored.
const std::set<std::string> taskNames = {"currencyType",
                                         "currencySource",
                                         "gameID",
                                         "minBuyIn",
                                         "maxBuyIn",
                                         "minAmount",
                                         "maxAmount",
                                         "EConnectionMode",
                                         "sagamapLocationID",
                                         "sagamapLocationType",
                                         "statusTextId",
                                         "playerCardCombinationType",
                                         "minTableCards",
                                         "maxTableCards",
                                         "betActionType",
                                         "raiseAmountDifference",
                                         "minScore",
                                         "maxScore",
                                         "rank",
                                         "collectableType",
                                         "collectableId",
                                         "giftId",
                                         "emojiId"};
// Conditions on the player rather than on a task. The first test compares them with
// questEligibilityCriterionMap, and the task conditions above with taskEligibilityCriterionMap, so
// a name in the wrong map fails as well.
const std::set<std::string> playerNames = {
    "minXP", "maxXP", "minCoins", "maxCoins", "minAppVersion", "maxAppVersion", "clearDataRequirement"};
// A quest of another type fails the first test, so a new type has to be added here too.
const std::set<int32_t> typesWithEvents = {1,  2,  4,  6,  11, 12,  15,  31,  50,  51, 52,
                                           61, 71, 72, 73, 76, 100, 101, 201, 202, 203};
// A quest may lead elsewhere only if it has a questInfo text. 7 and 9 are accepted here, but
// QuestPlayer::go has no case for them, so a quest that uses one would fail the second test until
// a case is added.
const std::set<int32_t> destinations = {0, 1, 2, 3, 4, 5, 7, 8, 9, 13};

template <typename Map>
void expectKnown(const Map& map, const std::set<std::string>& names) {
    // EXPECT rather than ASSERT, so that one run reports all unknown names of a quest.
    for (const auto& [name, value] : map)
        EXPECT_TRUE(names.contains(name)) << name;
}

// Simulates a player with a limited number of chips, who follows the button of a quest and does everything possible
// there. They are as lucky as the quest requires, for instance with their cards. Sends the same signals as the game.
class QuestPlayer {
public:
    // The balances are global, so a new player replaces those of the player before. The chips are
    // a fixed limit: neither winnings nor purchases change them, so a table that is too expensive
    // stays out of reach however many rounds are won.
    QuestPlayer(backend::Content& fromServer, int64_t ownChips) : content(fromServer), chips(ownChips) {
        quests::setBalance(ECurrency::XP, 60);
        quests::setBalance(ECurrency::COIN, chips);
    }

    // Returns true if the quest stops running within mostVisits visits. Nothing is counted here:
    // go() sends signals, and the code under test changes the status in response.
    bool finish(const Quest& quest) {
        // Avoids writing to the disk, which doesn't matter here.
        const GameUserPreferences::OneWrite unwritten;
        UserQuestsDataManager& player = quests::player();
        // Repeated quests come here several times. Adding the quest again as RUNNING starts it
        // afresh, with an hour left on the game's clock.
        player.addUserQuest(quest.questID, EUserQuestStatus::RUNNING, GameClock::now() + 3600);
        // Looks the quest up by its id on each call, so that it sees the status as the signals
        // have left it.
        const auto isRunning = [&] { return player.getUserQuest(quest.questID)->status == EUserQuestStatus::RUNNING; };
        // Must be set before go(), because required() reads the conditions of this quest.
        running = &quest;
        // The limit makes a quest that can't be finished fail the test instead of hanging it.
        for (int visits = 0; isRunning() && visits < mostVisits; ++visits)
            go(quest.questGoButtonDestination);
        return !isRunning();
    }

private:
    using Action = VadBetActionClass::ActionType;
    // The id of the player's own hand in the states below, and the user id in the signals.
    static constexpr int64_t me = 11;
    static constexpr int mostVisits = 300;
    // The chips won in each round, or more if the quest requires it.
    static constexpr int64_t pot = 2000;

    // Returns what the running quest demands, or the usual value if it has no such condition. With
    // minAmount 5000, required("minAmount", 0) is 5000; without it, 0.
    int32_t required(const char* condition, int32_t usual) const {
        return static_cast<int32_t>(running->getTaskEligiblityCriterion(condition, usual));
    }

    // Makes one visit to the place that the go button opens. A visit that the player can't afford
    // does nothing, so the quest keeps running and finish() returns false after the last visit.
    // The test thus fails if a quest is offered to somebody too poor for it.
    void go(int destination) {
        using enum VadBetActionClass::ActionType;
        constexpr int64_t smallestTournament = 100'000;
        constexpr int64_t smallestChaadar = 10'000;
        switch (destination) {
        case 0:
            return play(EGameId::POKER, EConnectionMode::ONLINE, {CHECK, CALL, RAISE, ALLIN});
        case 1:
            return play(EGameId::POKER, EConnectionMode::OFFLINE, {CHECK, CALL, RAISE, ALLIN});
        case 2:
            return play(EGameId::BLACKJACK, EConnectionMode::ONLINE_OR_LOCAL, {HIT, STAND});
        case 13:
            return play(EGameId::TEENPATTI, EConnectionMode::ONLINE, {BLIND, SEE, CHAAL, CHAAL_DOUBLE});
        case 3:
            // Both branches have to be of type void, hence the void() for doing nothing.
            return chips >= smallestChaadar ? playChaadar() : void();
        case 4:
            if (chips < smallestTournament)
                return;
            play(EGameId::SITNGO, EConnectionMode::OFFLINE, {CHECK, CALL, RAISE, ALLIN});
            // The rank is reported separately after the round, since the states sent by play()
            // don't contain it. A quest without a rank condition gets rank 4.
            return QuestTaskSignalHandler::getInstance().checkForGameOverQuests(EGameId::SITNGO, smallestTournament,
                                                                                required("rank", 4));
        case 5:
            // The location is set before the signal, so that it is in place while the signal is
            // handled, and reset afterwards so that it doesn't carry over to the next visit.
            SagaMapManager::getInstance().currentLocationId = 1;
            SignalManager::showTravelPointGainAnimSignal(pot, 0, 2, 1);
            SagaMapManager::getInstance().currentLocationId = -1;
            return;
        case 8:
            return buyAnything();
        case -1:
            // The quest has no destination. Its text explains what to do.
            SignalManager::onFriendRequestSubmittedToRestServer(5, true);
            return SignalManager::onInGameGiftSent(required("giftId", 3));
        // This only records a failure and goes on, so one such quest reports it once per visit.
        default:
            ADD_FAILURE() << "the simulated player can't play at destination " << destination;
        }
    }

    // Builds a fresh state on each call, so that two states can be compared without sharing hands.
    // The player holds card 1 and the board has the five cards 2 to 6, as at the end of a poker
    // round.
    static std::shared_ptr<PokerGameState> state(EGameId game, int32_t phase) {
        auto made = std::make_shared<PokerGameState>(9, 50, 1000, 20000, 15000);
        made->gameId = game;
        made->phase = phase;
        made->addHand(me, false)->addCard(1, 0);
        const auto board = made->addHand(VADHandClass::boardId, false);
        for (int card = 2; card < 7; ++card)
            board->addCard(card, 0);
        return made;
    }
    static void see(const std::shared_ptr<VADGameStateClass>& now, const std::shared_ptr<VADGameStateClass>& before) {
        // The last argument is true if the server has answered the player's action. Calls and raises count only then.
        // At a Teen Patti table, quests count the player's taps instead, which have no answer yet.
        SignalManager::onGameStateUpdate(now, before, me, now->gameId != EGameId::TEENPATTI);
        // Besides the signal, the handler is told directly about the booked state. Both need the
        // same pair of states, the new one first.
        QuestTaskSignalHandler::getInstance().onStateBooked(now, before, me);
    }

    // Plays a round with each of the actions, sends a message and an emoji, and wins.
    void play(EGameId game, EConnectionMode mode, const std::vector<Action>& actions) const {
        // Game, mode and buy-in come from the scene manager and not from the states, so they are
        // set before the first state is sent.
        BaseSceneManager::getInst()->setCurrentGameId(game);
        BaseSceneManager::getInst()->setCurrentConnectionMode(mode);
        // Pays the minimum that the quest asks for, but no more than the player has: with a
        // minimum of 20,000 and 15,000 chips, the buy-in is 15,000 and remains too low for the
        // quest.
        BaseSceneManager::getInst()->setBuyInAmount(std::min<int64_t>(chips, required("minBuyIn", 0)));
        auto before = state(game, 0);
        // Each action gets a state of its own, with a bet 100 higher than in the state before.
        // Moving `before` along keeps that difference at 100 and lets each state show just one new
        // action.
        for (const Action action : actions) {
            const auto now = state(game, 0);
            now->getHandById(me)->betStates = {action};
            now->getHandById(me)->betAmounts = {before->getHandById(me)->getBetAmount(0) + 100};
            see(now, before);
            before = now;
        }
        const auto result = state(game, game == EGameId::BLACKJACK   ? BlackJackPhase::clearing
                                        : game == EGameId::TEENPATTI ? TeenPattiPhase::result
                                                                     : PokerPhase::result);
        // Kind 1 gives rank 14. Kinds from 2 to 99 count down from 14, so 3 gives 13, and those
        // from 100 do the same again, so 101 gives 13 as well.
        if (const int32_t kind = required("playerCardCombinationType", 0); kind > 0) {
            // Two cards of this rank match the kind, see CardCombinationMatchingHelper.
            const int rank = kind == 1 ? 14 : kind < 100 ? 16 - kind : 114 - kind;
            // Removes the card that state() dealt, so that the hand consists of the pair alone.
            result->getHandById(me)->cardSets.at(0).clear();
            // Cards of the same rank are 13 apart: rank 13 becomes the cards 13 and 26.
            for (const int card : {rank, rank + 13})
                result->getHandById(me)->addCard(card, 0);
        }
        // A copy, made after the cards were chosen. It has the winning cards, while its balance
        // and status text don't alter the hand in the state itself.
        const auto won = std::make_shared<VADHandClass>(*result->getHandById(me));
        // Wins 2000 chips, or the quest's minAmount if that is higher: 5000 for a minimum of 5000.
        won->balance = std::max<int64_t>(pot, required("minAmount", 0));
        won->statusText = VADHandClass::StatusText{required("statusTextId", 0)};
        result->scoreHands = {won};
        see(result, before);
        // The message and the emoji are sent while the game is still set, because they count as
        // sent at this table. It is reset only at the end.
        SignalManager::onChatSentInGame("Hello");
        SignalManager::onEmojiSentInGame(required("emojiId", 3));
        // One point of XP per round, for quests that count XP.
        quests::setBalance(ECurrency::XP, quests::balance(ECurrency::XP) + 1);
        BaseSceneManager::getInst()->setCurrentGameId(EGameId::INVALID);
    }

    // Sends a single change between two states of the same phase. It is the player's turn in the
    // earlier one, and only the later one has a score line.
    void playChaadar() const {
        constexpr int32_t scores = 4025;
        const auto before = state(EGameId::CHAADAR, scores);
        before->turnHandId = me;
        const auto now = state(EGameId::CHAADAR, scores);
        const auto line = std::make_shared<VADHandClass>(*now->getHandById(me));
        // Scores 20, or the quest's minScore if that is higher.
        line->scores = {std::max(20, required("minScore", 0))};
        line->statusText = VADHandClass::StatusText{required("statusTextId", 0)};
        now->scoreHands = {line};
        see(now, before);
    }

    // Buys the next item that the player doesn't own and can pay in chips. Gems cost real money.
    void buyAnything() {
        rapidjson::Document shop;
        shop.Parse(content.json("configs/shop_item_config/shop_item_config.json").value_or(""));
        for (const auto& item : shop["shopItems"].GetArray()) {
            const auto& price = item["prices"][0];
            const int32_t id = item["rewards"][0]["prizeID"].GetInt();
            // The insertion comes last in the condition, so an item is marked as owned only if it
            // is also affordable and sold for chips. Once nothing is left to buy, a visit has no
            // effect.
            if (ECurrency{price["prizeID"].GetInt()} == ECurrency::COIN && price["amount"].GetInt64() <= chips &&
                owned.insert(id).second)
                return SignalManager::onUserCollectableAddedV2(me, 1, id, 1);
        }
    }

    // Only referenced, so it must outlive the player.
    backend::Content& content;
    int64_t chips;
    // Kept across quests, so that a later quest buys something new. It starts empty for each
    // QuestPlayer.
    std::set<int32_t> owned;
    // Belongs to the caller of finish() and is meant to be read only during that call.
    const Quest* running = nullptr;
};

} // namespace

class LocalQuests : public AccountTest {};

TEST_F(LocalQuests, CanBePlayedInEveryEdition) {
    // The pictures of the tiles are looked up below, which needs the built assets.
    engine::files::addSearchPath(inBuild("/assets"));
    quests::start();
    // The repeated quests are counted at the end for this player: 50 XP and no coins, so quests
    // that demand more don't count.
    quests::setBalance(ECurrency::XP, 50);
    quests::setBalance(ECurrency::COIN, 0);
    backend::Content content(inSource("/backend/content"), [] { return std::string("http://here"); });
    for (const int32_t edition : {6, 7, 8, 9}) {
        content.setEdition(edition);
        // Shared by the daily and the weekly file, since quests are found by id alone. Another
        // edition may use the same ids again.
        std::set<int32_t> ids;
        for (const EQuestDurationType duration : {DAILY, WEEKLY}) {
            const std::string name = Utils::toLowerCase(EQuestDurationType_toString(duration));
            SCOPED_TRACE(name + " " + std::to_string(edition));
            rapidjson::Document document;
            document.Parse(content.json("configs/quest_config/quest_config_" + name + ".json").value_or(""));
            const auto config = QuestsConfig::createFromJsonObject(document, quests::offers().prizeValidator);
            ASSERT_TRUE(config);
            for (const auto& json : document["quests"].GetArray()) {
                Quest quest;
                // Parsed again from the raw JSON, so that the result can be compared with what the
                // file says.
                EXPECT_TRUE(quest.populateFromJson(json, quests::offers().prizeValidator));
                SCOPED_TRACE(quest.questID);
                EXPECT_TRUE(ids.insert(quest.questID).second) << "the id is used twice";
                EXPECT_EQ(quest.durationType, duration);
                EXPECT_GT(quest.rewards.size(), 0U);
                // The sizes differ if a reward was dropped while parsing.
                EXPECT_EQ(quest.rewards.size(), json["rewards"].Size());
                EXPECT_TRUE(typesWithEvents.contains(static_cast<int32_t>(quest.questType)));
                expectKnown(quest.taskEligibilityCriterionMap, taskNames);
                expectKnown(quest.questEligibilityCriterionMap, playerNames);
                EXPECT_FALSE(quest.getText("title").empty() || quest.getText("description").empty());
                EXPECT_TRUE(destinations.contains(quest.questGoButtonDestination) ||
                            !quest.getText("questInfo").empty());
                EXPECT_TRUE(engine::files::exists(
                    "csd_resources/feature_quest/images/tile_icon_" +
                    Utils::toLowerCase(EQuestTileIconType_toString(EQuestTileIconType{quest.questTileIconType})) +
                    ".png"));
            }

            // Count the quests that are repeated once the others are done. There must be enough for a whole day, since
            // a quest that came twice in a day would never end.
            int64_t loop = 0;
            // Starts behind the quests that come only once: with 12 quests of which 6 are linear,
            // it looks at indices 6 to 11. Each match adds 1.
            for (size_t i = static_cast<size_t>(config->numInitialLinearQuests); i < config->quests.size(); ++i)
                loop += QuestEligibilityHelper::getInstance().doAllCriteriaMatch(config->quests[i]);
            EXPECT_GE(loop, config->numOfTotalQuestsAvailableInOneDuration);
            EXPECT_LE(config->skipPricesForQuest.size(), 1U);
            EXPECT_LE(config->purchasePricesForQuest.size(), 1U);
            // Checks both directions: the first daily quest needs exactly one task, and the first
            // weekly quest doesn't.
            EXPECT_EQ(config->quests.front()->numTasksForQuestCompletion == 1, duration == DAILY);
        }
    }
}

TEST(LocalQuestsInPlay, CanAllBeFinished) {
    ScreenRig rig;
    PlayerAtScreen::setServerTime(1'700'000'000);
    quests::start();
    // Called for its effect: the handler has to exist before the player sends the first signal.
    QuestTaskSignalHandler::getInstance();
    backend::Content content(inSource("/backend/content"), [] { return std::string("http://here"); });
    rapidjson::Document catalogue;
    catalogue.Parse(content.json("configs/collectablev2_config/collectablev2_config.json").value_or(""));
    // Registers the collectables before a purchase can refer to one by its id. Entries without an
    // integer id and type are passed over.
    for (const auto& item : catalogue["collectables"].GetArray())
        if (item["collectableId"].IsInt() && item["type"].IsInt())
            UserCollectableManagerV2::getInstance().addOrUpdateCollectableInVector(
                CollectableV2::create(item["collectableId"].GetInt(), ECollectableTypeV2{item["type"].GetInt()}, "", "",
                                      -1, 1, "", 0, "", 0, 1));

    for (const int32_t edition : {6, 7, 8, 9}) {
        content.setEdition(edition);
        // Both files are written before the announcement, so that the offers change to the new
        // edition together.
        for (const char* duration : {"daily", "weekly"})
            quests::write(
                duration,
                content.json(std::string("configs/quest_config/quest_config_") + duration + ".json").value_or(""));
        quests::announce();
        // The first two amounts are enough for Chaadar but not for a tournament, the third is
        // enough for both.
        for (const int64_t chips : {15'000, 25'000, 500'000}) {
            QuestPlayer player(content, chips);
            for (const EQuestDurationType duration : {DAILY, WEEKLY}) {
                // Long enough to get each repeated quest three times.
                const auto config = quests::offers().getQuestConfig(duration);
                ASSERT_TRUE(config);
                // The position counts places in the endless sequence of quests, not indices, so it
                // may exceed the number of quests. The loop ends only if each batch returns or
                // skips something, which requires repeated quests behind the linear ones.
                for (int64_t position = 0; position < 3 * std::ssize(config->quests);) {
                    const auto batch =
                        quests::offers().getNextBatchOfQuests(duration, position, config->numOfQuestsInOneBatch);
                    // Skipped quests take up places too: three ids and one skipped quest move the
                    // position on by 4.
                    position += batch.numSkippedQuests + std::ssize(batch.questIDs);
                    for (const int32_t id : batch.questIDs)
                        EXPECT_TRUE(player.finish(*quests::offers().getQuestByID(id)))
                            << "quest " << id << " at place " << position << ", edition " << edition << ", with "
                            << chips << " chips";
                }
            }
        }
    }
}
