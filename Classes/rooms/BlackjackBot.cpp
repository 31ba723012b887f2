/*
 * Picks one action for the current phase of the table and sets the bot's next delay to match. The
 * action starts out with the bot's id and the set whose turn it is, and the phase fills in the
 * rest. It goes back without a choice if the bot has no hand or the phase asks nothing of it.
 */
#include "Classes/rooms/BlackjackBot.h"

#include "Classes/rooms/BlackJackGameState.h"
#include "Classes/rooms/BlackJackHand.h"
#include "Classes/rooms/Stakes.h"

namespace {

constexpr int standsFrom = 17;

} // namespace

BlackjackBot::BlackjackBot(int64_t id, int64_t botUserId, const std::string& botName, int64_t chips)
    : Bot(id, botUserId, botName, "", chips) {}

ParticipantAction BlackjackBot::playTurnAndReturnAction(const std::shared_ptr<VADGameStateClass>& state) {
    ParticipantAction turn{botId, state->turnSetIndex};
    const auto hand = std::static_pointer_cast<BlackJackHand>(state->getHandById(botId));
    if (!hand)
        return turn;
    switch (state->phase) {
    case BlackJackPhase::betting:
        turn.action = ActionType::DEAL;
        turn.amount = getRandomBetAmount(state);
        setNextRandomDelay(3, 3);
        break;
    case BlackJackPhase::turn: {
        const int sum = hand->getBestSum(turn.cardSetIndex);
        // Standing is checked before splitting, so two tens (20) stay together, while two eights
        // (16) that can be split are split or hit with equal chance.
        if (sum >= standsFrom && sum <= 21) {
            turn.action = ActionType::STAND;
            setNextRandomDelay(2, 3);
        } else if (!hand->canSplit(turn.cardSetIndex) || engine::random31() % 2 == 1) {
            turn.action = ActionType::HIT;
            setNextRandomDelay(2, 2);
        } else {
            turn.action = ActionType::SPLIT;
            setNextRandomDelay(2, 3);
        }
        break;
    }
    case BlackJackPhase::insurance:
        turn.action = ActionType::DONT_INSURE;
        setNextRandomDelay(2, 3);
        break;
    default:
        break;
    }
    return turn;
}

// Needs a hand for the bot in `state`, which playTurnAndReturnAction has checked before it calls
// this.
int64_t BlackjackBot::getRandomBetAmount(const std::shared_ptr<VADGameStateClass>& state) const {
    return randomStake(state->smallBlindOrBoot, state->getHandById(botId)->balance);
}
