/*
 * Runs the rounds of a Teen Patti table as a state machine: periodicCheck passes the time since
 * the last stamp() to takeStep, which runs the current phase's function once its delay is over. A
 * round goes from dealing through the boot and the betting to the show, the settling and the
 * result, then starts again. A side show is a detour from the betting and back. The phase, the
 * turn and the stake live in the shared game state, which player actions also change through
 * onBetActionFromClient. Settling scores the hands first, then sorts them, and only then pays,
 * because payWinners expects the best hand in front.
 */
#include "Classes/rooms/TeenPattiGameRoom.h"

#include "Classes/cards/AK47GameState.h"
#include "Classes/cards/TJQKAGameState.h"
#include "Classes/cards/TPTJokerGameState.h"
#include "Classes/cards/TableTime.h"
#include "Classes/cards/TeenPattiScoreCalculator.h"
#include "Classes/rooms/ResultTime.h"
#include "Classes/rooms/Stakes.h"
#include "Classes/rooms/TeenPattiBot.h"
#include "Classes/server/RoomStats.h"
#include "Classes/server/ServerConfig.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"

namespace {

// How long the phases last, in milliseconds.
constexpr double beforeDealing = 3000;
constexpr double beforeBoot = 3000;
constexpr double beforeBetting = 1000;
// Only the steps taken by takeStep wait for this. A player's own action goes straight to
// onBetActionFromClient and isn't held back.
constexpr double betweenTurns = 1000;
constexpr double beforeComparing = 2000;
constexpr double afterSideShow = 3000;
constexpr double beforeShow = 2000;
constexpr double beforeSettling = 3000;
// Additional milliseconds for the first player of a round.
constexpr int64_t extraForFirstTurn = 1000;

// The buy-ins that separate tables with different stakes.
constexpr int64_t buyInLimits[] = {
    100'000,
    300'000,
    500'000,
    800'000,
    1'500'000,
    5'000'000,
    25'000'000,
    150'000'000,
    500'000'000,
    2'500'000'000,
    12'500'000'000,
    50'000'000'000,
    500'000'000'000,
    5'000'000'000'000,
    50'000'000'000'000,
    500'000'000'000'000,
    std::numeric_limits<int64_t>::max(),
};
constexpr int64_t smallestMaxBuyIn = buyInLimits[0];
constexpr int64_t secondMaxBuyIn = buyInLimits[1];
// At tables whose minimum buy-in is below this, the boot (the stake that everybody pays before a round) is fixed. At
// others it's a fraction of the minimum.
constexpr int64_t noMinimum = 500;
// From this minimum buy-in on, the limit of the pot is twice the minimum.
constexpr int64_t highBuyIn = 5'000'000;

constexpr int64_t bootsInBuyIn = 500;
constexpr int64_t blindLimit = 4;
constexpr int64_t chaalLimitInBoots = 64;

// How strictly the bots play at tables with at most this minimum buy-in. They use the first mode in `tenthsOfFirst` out
// of ten rounds, and otherwise the second.
struct StrictModes {
    // The largest minimum buy-in that the row covers, itself included.
    int64_t minBuyIn;
    int32_t tenthsOfFirst;
    int32_t first;
    int32_t second;
};
// Keep the rows in ascending order, because setStrictModeForBots takes the first one that fits.
// The last row fits every table, so the search always finds one.
constexpr StrictModes strictModes[] = {
    {99'999, 8, 4, 0},     {300'000, 10, 4, 4},    {700'000, 6, 7, 4},
    {1'000'000, 10, 7, 7}, {10'000'000, 6, 7, 10}, {std::numeric_limits<int64_t>::max(), 10, 10, 10},
};

// How often a bot that is almost out of chips buys in again, in percent.
constexpr int32_t botBuysIn = 70;
// The buy-in of a bot that was almost out of chips, as a fraction of the largest buy-in.
constexpr float botBuyInShare = 0.6f;

int64_t scoreOf(const std::shared_ptr<VADHandClass>& hand) {
    return hand->scores[0];
}

} // namespace

TeenPattiGameRoom::TeenPattiGameRoom(int32_t roomId, bool joinExistingRoom, int64_t minimumBuyIn, int64_t maximumBuyIn,
                                     const ServerConfig& serverConfig, EGameVariation variation)
    : GameRoom(roomId, joinExistingRoom, minimumBuyIn, maximumBuyIn, serverConfig, variation) {
    gameId = EGameId::TEENPATTI;
}

std::pair<int64_t, int64_t> TeenPattiGameRoom::getBuyInLimits(int64_t buyIn) {
    return buyInBand(buyInLimits, buyIn);
}

void TeenPattiGameRoom::testLimits() {
    for (const int64_t limit : buyInLimits)
        engine::log("%s", Utils::getShortStringFromInt64(limit, 5, ENumericSystem{0}).c_str());
}

std::shared_ptr<Bot> TeenPattiGameRoom::createNewBot(int64_t botId, int64_t userId, const std::string& name) {
    const auto tenths = static_cast<float>(engine::random31() % 9 + 1);
    // The bot brings between one and nine tenths of the way from the smallest to the largest
    // buy-in. At a table from 100,000 to 300,000, five tenths give 200,000 chips.
    const auto chips =
        static_cast<int64_t>(static_cast<float>(minBuyIn) + static_cast<float>(maxBuyIn - minBuyIn) * tenths / 10);
    return std::make_shared<TeenPattiBot>(botId, userId, name, chips);
}

// The order of the checks matters. A table from 0 to 300,000 is caught by the check for no minimum
// and gets 150,000, while one from 100,000 to 300,000 gets the full 300,000. A table from 300,000
// to 500,000 reaches the last case and gets 450,000.
int64_t TeenPattiGameRoom::getLimitOfPot() const {
    if (minBuyIn >= highBuyIn)
        return 2 * minBuyIn;
    if (maxBuyIn == smallestMaxBuyIn)
        return maxBuyIn;
    if (std::abs(minBuyIn) < noMinimum)
        return (minBuyIn + maxBuyIn) / 2;
    return maxBuyIn == secondMaxBuyIn ? maxBuyIn : minBuyIn * 3 / 2;
}

void TeenPattiGameRoom::createGameStateOnGameStart() {
    // For example, a minimum of 100,000 with a maximum of 300,000 gives a boot of 200, and so a
    // chaal limit of 64 * 200 = 12,800.
    const int64_t boot = maxBuyIn == smallestMaxBuyIn     ? 100
                         : std::abs(minBuyIn) < noMinimum ? 50
                                                          : minBuyIn / bootsInBuyIn;
    // The std::type_identity argument only carries the type of the state to create, so no state
    // has to be built just to choose one.
    const auto makeState = [&]<typename State>(std::type_identity<State>) {
        gameState = std::make_shared<State>(config.max_players_in_room, config.bet_timout, boot, minBuyIn, maxBuyIn,
                                            blindLimit, chaalLimitInBoots * boot, getLimitOfPot());
    };
    switch (gameVariation) {
    case EGameVariation::TPT_JOKER:
        makeState(std::type_identity<TPTJokerGameState>());
        break;
    case EGameVariation::TPT_TJQKA:
        makeState(std::type_identity<TJQKAGameState>());
        break;
    case EGameVariation::TPT_AK47:
        makeState(std::type_identity<AK47GameState>());
        break;
    default:
        makeState(std::type_identity<TeenPattiGameState>());
        // The variations without a case above share one class, so the state has to be told which
        // one is played. applyAction reads it, for instance, to keep the cards hidden in
        // TPT_TOTALBLIND.
        gameState->gameVariation = gameVariation;
    }
    gameState->phase = TeenPattiPhase::created;
    // The pot is the balance of a hand of its own. Betting and payWinners look it up by potId and
    // rely on finding it, so it has to exist before the first round.
    gameState->addHand(VADHandClass::boardId, false);
    gameState->addHand(VADHandClass::potId, false);
}

bool TeenPattiGameRoom::isInStateSuitableForUserSwitching() {
    return gameState && gameState->phase == TeenPattiPhase::betweenRounds;
}

void TeenPattiGameRoom::setStrictModeForBots() {
    const auto* modes = std::ranges::find_if(
        strictModes, [this](const StrictModes& row) { return gameState->minBuyIn <= row.minBuyIn; });
    // At a minimum buy-in of 500,000 the row for 700,000 applies: draws from 0 to 5 give mode 7,
    // and 6 to 9 give mode 4. One draw serves all bots of the table.
    const int32_t mode = engine::random31() % 10 < modes->tenthsOfFirst ? modes->first : modes->second;
    for (const auto& bot : bots)
        static_cast<TeenPattiBot&>(*bot).setStrictMode(mode);
}

bool TeenPattiGameRoom::periodicCheck() {
    if (!gameState || !takeStep(elapsed()))
        return false;
    // The next phase is timed from here. A step that returns false leaves the timer running, so
    // the waiting time adds up over many calls.
    stamp();
    return true;
}

// Each delay is tested before the step is called, so a step function never runs early. Returning
// false means that nothing happened and the same phase is tried again in the next call.
bool TeenPattiGameRoom::takeStep(double passed) {
    switch (gameState->phase) {
    case TeenPattiPhase::created:
        gameState->phase = TeenPattiPhase::betweenRounds;
        return true;
    case TeenPattiPhase::betweenRounds:
        return passed > beforeDealing && startRound();
    case TeenPattiPhase::dealt:
        return passed > beforeBoot && collectBoot();
    case TeenPattiPhase::bootCollected:
        return passed > beforeBetting && startBetting();
    case TeenPattiPhase::betting:
        return passed > betweenTurns && checkTurn();
    case TeenPattiPhase::sideShowAsked:
        return passed > betweenTurns && checkSideShow();
    case TeenPattiPhase::sideShowAccepted:
        return passed > beforeComparing && compareSideShow();
    case TeenPattiPhase::sideShowDecided:
        return passed > afterSideShow && resumeBetting();
    case TeenPattiPhase::show:
        return passed > beforeShow && showCards();
    case TeenPattiPhase::settling:
        return passed > beforeSettling && settle();
    case TeenPattiPhase::result:
        return passed > waitTime && cleanUp();
    default:
        return false;
    }
}

bool TeenPattiGameRoom::startRound() {
    setStrictModeForBots();
    // The new round's turn isn't set until collectBoot, so this is the hand that an earlier round
    // left with the turn. If its bot buys in, the phase stays the same and dealing is tried again
    // after another full delay.
    const auto lastHolder = state().getHandById(state().turnHandId);
    if (const auto bot = lastHolder ? getBotThatIsReady(*lastHolder, 2 * elapsed()) : nullptr) {
        if (buyInForBot(*lastHolder))
            return true;
        bot->setNextRandomDelay(gameState);
    }

    state().resetOnGameStart();
    addRemoveHandsOnStart();
    // Deal only if there are at least two players.
    if (letAwaySitOut(ActionType::PACK) >= 2) {
        state().distribute3Each();
        state().phase = TeenPattiPhase::dealt;
    }
    // This is also true if there were too few players. The phase is then still betweenRounds, and
    // the restarted timer makes the next attempt wait for beforeDealing instead of following in
    // the next frame.
    return true;
}

bool TeenPattiGameRoom::collectBoot() {
    // Fold the hands of players who have lost their connection since the deal. Players who were away during the deal
    // have no cards, so they stay out even if they are back.
    for (const HandPtr& hand : state().getPlayerHandList()) {
        if (isAway(hand->id))
            hand->betStates[0] = ActionType::PACK;
    }
    // Nobody has paid yet at this point, so the round can be dropped by just taking the cards
    // back.
    if (state().getNumberOfNonFoldedHands() < 2) {
        state().collectAllToDeckAndFlush();
        state().phase = TeenPattiPhase::betweenRounds;
        return true;
    }
    state().setNextDealer();
    state().placeInitialBetsAndSetTurn();
    syncHandMoneyToClienfoForAll();
    state().phase = TeenPattiPhase::bootCollected;
    roomStats->onGameStarted(*this, gameState);
    return true;
}

bool TeenPattiGameRoom::startBetting() {
    state().phase = TeenPattiPhase::betting;
    // A start time in the future lengthens the first turn. With a betTimeout of 15,000, checkTurn
    // packs the hand only after more than 16,000 ms.
    if (const auto first = state().getHandById(state().turnHandId))
        first->turnStartTime = tableMillis() + extraForFirstTurn;
    return true;
}

bool TeenPattiGameRoom::buyInForBot(const VADHandClass& hand) {
    // With a stake of 200, a bot with 400 chips never buys in, while one with 399 does so in 70 of
    // 100 cases. At a largest buy-in of 300,000 it then asks for about 180,000.
    if (hand.balance >= 2 * state().currentBet || engine::random31() % 100 >= botBuysIn)
        return false;
    onBuyInFromUser(hand.id, static_cast<int64_t>(static_cast<float>(maxBuyIn) * botBuyInShare));
    return true;
}

bool TeenPattiGameRoom::checkTurn() {
    const auto hand = state().getHandById(state().turnHandId);
    if (!hand)
        return false;
    // In its turn, a bot waits only half of its random delay.
    if (const auto bot = getBotThatIsReady(*hand, 2 * elapsed())) {
        // Buying in uses up this step. The bot makes its bet in a later call, when it has the new
        // chips.
        if (buyInForBot(*hand))
            return true;
        const auto turn = bot->playTurnAndReturnAction(gameState);
        // Passing true for `fromServer` leaves the hand's timeoutCount as it is.
        if (onBetActionFromClient(hand->id, 0, turn.amount, turn.action, true))
            return true;
        // If the action was refused, the turn stays with the bot. It tries again after a new
        // delay, until the time limit below packs its hand.
        bot->setNextRandomDelay(gameState);
    }

    // Measured from turnStartTime because elapsed() starts again with each stamp(), for example
    // after a bot has bought in, and would extend the turn.
    if (tableMillis() - hand->turnStartTime <= state().betTimeout)
        return false;
    hand->betStates[0] = ActionType::PACK;
    ++hand->timeoutCount;
    // The missed turn has to be counted before kickOutIdle. The turn is also passed on first, so
    // that the player normally no longer holds it if they are removed.
    endTurn();
    kickOutIdle();
    return true;
}

bool TeenPattiGameRoom::checkSideShow() {
    const auto asked = state().getHandById(state().sideShowHandId);
    if (!asked)
        return false;
    // Here a bot waits for its whole delay, not for half of it as in checkTurn.
    if (const auto bot = getBotThatIsReady(*asked, elapsed())) {
        const auto answer = bot->playTurnAndReturnAction(gameState);
        if (onBetActionFromClient(asked->id, 0, answer.amount, answer.action, false))
            return true;
    }
    // A player who doesn't answer accepts the side show.
    const int64_t answerTime = state().betTimeout / 2;
    // The phase was stamped when the side show was asked for, so elapsed() is the time the player
    // has had. With a betTimeout of 15,000, the side show is accepted after more than 7,500 ms.
    return elapsed() > static_cast<double>(answerTime) &&
           onBetActionFromClient(asked->id, 0, 0, ActionType::SIDE_SHOW_ACCEPT, false);
}

bool TeenPattiGameRoom::compareSideShow() {
    // The asking player still holds the turn, because asking doesn't pass it on. Both hands are
    // present, since doCleanUpAndRemoveHand ends the side show if either player leaves.
    declareWinnerOfSideShow(state().getHandById(state().turnHandId), state().getHandById(state().sideShowHandId));
    state().phase = TeenPattiPhase::sideShowDecided;
    return true;
}

void TeenPattiGameRoom::declareWinnerOfSideShow(const HandPtr& asking, const HandPtr& asked) {
    const int64_t first = scoreCards(*asking)->getScore(0);
    const int64_t second = scoreCards(*asked)->getScore(0);
    // A hand is packed only if the other one beats it. Asking in both directions leaves neither
    // packed on a tie.
    asking->betStates[0] = state().beats(second, first) ? ActionType::SIDESHOW_PACK : ActionType::SIDESHOW_WON;
    asked->betStates[0] = state().beats(first, second) ? ActionType::SIDESHOW_PACK : ActionType::SIDESHOW_WON;
}

std::shared_ptr<VADHandClass> TeenPattiGameRoom::scoreCards(const VADHandClass& hand) const {
    return TeenPattiScoreCalculator::getScoreForCardList(hand.cardSets[0],
                                                         std::static_pointer_cast<TeenPattiGameState>(gameState));
}

bool TeenPattiGameRoom::resumeBetting() {
    // The side show may have left a single player. In that case the check has already set the next
    // phase, which must not be overwritten with betting.
    if (!checkAndMakeBettingRoundComplete()) {
        state().rotateTurn(false);
        state().phase = TeenPattiPhase::betting;
    }
    return true;
}

bool TeenPattiGameRoom::showCards() {
    state().showAllNonFoldedCards();
    state().phase = TeenPattiPhase::settling;
    return true;
}

bool TeenPattiGameRoom::settle() {
    roomStats->onRoundOver();

    std::vector<HandPtr> ranked;
    // The list of hands also contains the board and the pot, whose ids are below 1.
    std::ranges::copy_if(state().hands, std::back_inserter(ranked),
                         [](const HandPtr& hand) { return hand->id >= 1 && !hand->hasFolded(); });
    for (const HandPtr& hand : ranked) {
        const auto result = scoreCards(*hand);
        const auto scoreHand = state().addScoreHand(hand->id);
        scoreHand->scores[0] = result->scores[0];
        scoreHand->cardSets[0] = std::move(result->cardSets[0]);
        // A winner whom nobody challenged doesn't have to show what they had.
        if (ranked.size() >= 2)
            scoreHand->statusText = result->statusText;
        // sortHandsWRTScore and payWinners read the score from the player's hand, not from the
        // score hand.
        hand->scores[0] = result->scores[0];
    }
    sortHandsWRTScore(ranked);
    payWinners(ranked);
    waitTime = getResultTime(state());
    roomStats->onMoneyDistributionComplete(*this, gameState);

    // Bets are cleared only now, so that the division of the pot and roomStats still see the
    // round's amounts. Packed hands aren't in this list and keep their state until cleanUp.
    for (const HandPtr& hand : ranked) {
        hand->betStates[0] = ActionType::NONE;
        hand->betAmounts[0] = 0;
    }
    for (const HandPtr& hand : state().hands)
        hand->totalBet = 0;
    state().phase = TeenPattiPhase::result;
    return true;
}

void TeenPattiGameRoom::sortHandsWRTScore(std::vector<HandPtr>& hands) const {
    // A stable sort keeps hands with equal scores in their order at the table.
    std::ranges::stable_sort(
        hands, [this](int64_t score, int64_t other) { return state().beats(score, other); }, scoreOf);
}

void TeenPattiGameRoom::payWinners(const std::vector<HandPtr>& ranked) {
    // If there are no players, the pot is kept for the next round.
    if (ranked.empty())
        return;
    // The hands are sorted, so the winners are those at the front that share the best score.
    // Scores of 90, 90 and 70 give two winners.
    const auto firstLoser = std::ranges::find_if(
        ranked, [best = scoreOf(ranked[0])](const HandPtr& hand) { return scoreOf(hand) != best; });
    const std::vector<HandPtr> winners(ranked.begin(), firstLoser);
    // All shares are worked out and kept in the score hands before the pot is emptied or anyone is
    // paid, so no payment can influence another winner's share.
    for (const HandPtr& winner : winners)
        state().getscoreHand(winner->id)->balance = state().getShareOfPot(*winner, winners);
    state().getHandById(VADHandClass::potId)->balance = 0;
    for (const HandPtr& winner : winners)
        applyDeltaToHandAndClientInfo(winner->id, state().getscoreHand(winner->id)->balance);
}

bool TeenPattiGameRoom::cleanUp() {
    state().clearScoreHands();
    state().collectAllToDeckAndFlush();
    state().phase = TeenPattiPhase::betweenRounds;
    for (const HandPtr& hand : state().hands) {
        if (hand->id < 1)
            continue;
        hand->betStates[0] = ActionType::NONE;
        hand->betAmounts[0] = 0;
    }
    // This can change the list of hands, so it has to wait until the loop over them has ended.
    addRemoveHandsOnStart();
    return true;
}
