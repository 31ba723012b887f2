#include "Classes/cards/GameText.h"
#include "Classes/cards/TeenPattiGameState.h"
#include "Classes/cards/TeenPattiHand.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/TableToast.h"
#include "Classes/table_games/teen_patti/TeenPattiCardLayer.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/account/UserNameUtil.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvUI.h"

// The sounds, callouts and chips of a round, and its winners.

namespace {

using ActionType = VadBetActionClass::ActionType;
using StatusText = VADHandClass::StatusText;

constexpr const char* chipSound = "sounds/chip_transfer_drag.ogg";
constexpr const char* swordSound = "sounds/sword-clash-03.mp3";

// How many seconds a bet stays in front of its player before it moves into the pot.
constexpr float betRest = 0.5f;
constexpr float toastSeconds = 2;

constexpr float winnerToastSeconds = 3;
constexpr float winnerGlowScale = 2.3f;

constexpr const char* fourTimesFile = "csd_resources/TPT_4xBlind_activated_node.csb";
constexpr engine::Vec2 fourTimesPlace{1.4f, 1};
constexpr float fourTimesScale = 1.2f;

constexpr ActionType paidTurns[] = {ActionType::BLIND,        ActionType::BLIND_DOUBLE, ActionType::CHAAL,
                                    ActionType::CHAAL_DOUBLE, ActionType::SIDE_SHOW,    ActionType::SHOW};
constexpr ActionType paidQuestions[] = {ActionType::SIDE_SHOW, ActionType::SHOW};

void callOut(const std::string& text, EToastStyle style = EToastStyle::WHITE_RIBBON) {
    showTableToast(text, toastSeconds, 0, style);
}

// Returns the bet that a player has paid since the earlier state for one of these actions, or 0 if they haven't. They
// must be at the table in both states.
template <size_t Size>
int64_t getNewBet(const VADGameStateClass& state, const VADGameStateClass& before, int64_t handId,
                  const ActionType (&actions)[Size]) {
    const auto hand = state.getHandById(handId);
    const auto earlier = before.getHandById(handId);
    const bool hasPaid = hand && earlier && hand->balance != earlier->balance &&
                         std::ranges::find(actions, hand->getBetState(0)) != std::end(actions);
    return hasPaid ? hand->getBetAmount(0) : 0;
}

} // namespace

// Chips and sounds

void TeenPattiCardLayer::payIntoPot(const HandPtr& hand, int64_t amount) {
    tableChips->moveChips(amount, {ChipPlace::BET, hand->id}, {ChipPlace::POT}, betRest);
    GameSoundManager::getInstance().playEffect(chipSound);
}

void TeenPattiCardLayer::playSoundsBasedOnPreviousGameState() {
    const TeenPattiStatePtr state = getState();
    const TeenPattiStatePtr before = getEarlierState();
    if (!state || !before)
        return;
    const bool turnPassed = before->turnHandId != state->turnHandId;
    if (state->phase == TeenPattiPhase::bootCollected)
        collectBoot(*before);

    // Players normally pay at the end of their turn. Those who ask for a show or a side show pay immediately and keep
    // the turn.
    if (turnPassed) {
        if (const int64_t bet = getNewBet(*state, *before, before->turnHandId, paidTurns); bet > 0)
            payIntoPot(state->getHandById(before->turnHandId), bet);
    }
    if (state->phase == TeenPattiPhase::sideShowAsked || state->phase == TeenPattiPhase::show) {
        if (const int64_t bet = getNewBet(*state, *before, state->turnHandId, paidQuestions); bet > 0)
            payIntoPot(state->getHandById(state->turnHandId), bet);
    }
}

void TeenPattiCardLayer::collectBoot(const TeenPattiGameState& before) {
    for (const HandPtr& hand : currentState()->getPlayerHandList())
        if (const HandPtr earlier = before.getHandById(hand->id); earlier && earlier->balance > hand->balance)
            payIntoPot(hand, earlier->balance - hand->balance);
}

// Callouts

void TeenPattiCardLayer::showGameStateRelatedToastMessages() {
    const TeenPattiStatePtr state = getState();
    const TeenPattiStatePtr before = getEarlierState();
    if (!state || !before)
        return;
    if (state->phase == TeenPattiPhase::bootCollected && before->phase != TeenPattiPhase::bootCollected)
        callOut(translated("Collecting Boot Amount"), EToastStyle::MID_TOP_BAR);
    if (state->hasPotLimitReached() && !before->hasPotLimitReached())
        callOut(translated("Pot Limit Reached!"));
    if (state->currentBet >= state->chaalLimit && before->currentBet < state->chaalLimit)
        callOut(translated("Chaal Limit Reached!"));
    tellSideShow(*state, *before);

    const auto own = std::dynamic_pointer_cast<TeenPattiHand>(getOwnHand());
    const auto earlier = std::dynamic_pointer_cast<TeenPattiHand>(before->getHandById(getOwnHandId()));
    if (state->phase == TeenPattiPhase::betting && own && state->turnHandId == own->id && own->cardsSeen && earlier &&
        !earlier->cardsSeen && own->blindCount == state->blindLimit)
        callOut(translated("Blind Limit Reached!"));
}

void TeenPattiCardLayer::tellSideShow(const TeenPattiGameState& state, const TeenPattiGameState& before) {
    const auto comesFrom = [&](int32_t phase) { return before.phase == phase && state.phase != phase; };
    const bool isNew = state.phase != before.phase;
    // Announce the request to everybody except the player who is asked. They see a popup instead.
    if (isNew && state.phase == TeenPattiPhase::sideShowAsked && state.sideShowHandId != getOwnHandId()) {
        const std::string asker =
            UserNameUtil::shorten(gameManager->getClientList()->getNameForClientId(state.turnHandId), true);
        callOut(asker + translated(" requested for Side-Show"));
    }
    if (isNew && state.phase == TeenPattiPhase::sideShowAccepted)
        callOut(translated("Side Show Accepted!"));
    // A side show also ends if one of the two players leaves, which doesn't mean that it was declined.
    if (comesFrom(TeenPattiPhase::sideShowAsked) && state.phase != TeenPattiPhase::sideShowAccepted &&
        state.getHandById(before.turnHandId) && state.getHandById(before.sideShowHandId))
        callOut(translated("Side Show Declined!"));
    if (comesFrom(TeenPattiPhase::sideShowAccepted))
        nameSideShowWinner(state, before);
}

void TeenPattiCardLayer::nameSideShowWinner(const TeenPattiGameState& state, const TeenPattiGameState& before) {
    const HandPtr asking = state.getHandById(before.turnHandId);
    const HandPtr asked = state.getHandById(before.sideShowHandId);
    // If both players of the side show are still in the round, their cards were equal, and nobody has won.
    if (!asking || !asked || asking->hasFolded() == asked->hasFolded())
        return;
    const int64_t winner = (asking->hasFolded() ? asked : asking)->id;
    callOut(winner == getOwnHandId()
                ? translated("You have won the side-show!")
                : gameManager->getClientList()->getNameForClientId(winner) + translated(" has won the side-show"));
    if (ProfilePicSprite* seat = getProfilePicWithHandId(winner))
        ZvAnimationUtils::addSideShowWinParticle(seat, {0.5f, 0.5f});
}

// The badge for paying four times the stake

void TeenPattiCardLayer::show4xBlindActivatedAnimation() {
    const TeenPattiStatePtr state = getState();
    if (!state || !getEarlierState() || state->gameVariation != EGameVariation::TPT_4xBLIND)
        return;
    constexpr auto tag = ProfilePicSprite::ELEMENT_TAG::BLIND_BADGE;
    const bool isPlayed = state->phase == TeenPattiPhase::betting || (state->phase >= TeenPattiPhase::sideShowAsked &&
                                                                      state->phase <= TeenPattiPhase::sideShowDecided);
    for (const HandPtr& hand : state->hands) {
        ProfilePicSprite* seat = getProfilePicWithHandId(hand->id);
        const auto player = std::dynamic_pointer_cast<TeenPattiHand>(hand);
        if (!seat || !player)
            continue;
        engine::Node* mark = seat->childByTag(static_cast<int>(tag));
        if (mark && !player->cardsSeen)
            mark->removeFromParent();
        if (mark || !player->cardsSeen || player->hasFolded() || !isPlayed)
            continue;
        const auto fresh = ZvUI::getAnimatedNodeFromTessel(fourTimesFile, "anim0");
        if (!fresh)
            continue;
        fresh->setScale(fourTimesScale);
        fresh->setNormalizedPosition(fourTimesPlace);
        GameSoundManager::getInstance().playEffect(swordSound);
        seat->addExtraNode(fresh, tag, ProfilePicSprite::EZOrder::BLIND_BADGE);
    }
}

// Winners

void TeenPattiCardLayer::showWinnerAnimations() {
    show4xBlindActivatedAnimation();
    const TeenPattiStatePtr state = getState();
    if (!state || state->phase != TeenPattiPhase::result || !isPhaseNew())
        return;
    tableResult->remove();
    auto results = state->scoreHands;
    std::ranges::stable_sort(results, std::ranges::greater(), [](const HandPtr& hand) { return hand->getScore(0); });
    std::erase_if(results, [this](const HandPtr& result) {
        return result->balance <= 0 || !getProfilePicWithHandId(result->id);
    });
    for (size_t i = 0; i < results.size(); ++i)
        showWinner(*results[i], results, static_cast<int>(i));
}

void TeenPattiCardLayer::showWinner(const VADHandClass& result, const std::vector<HandPtr>& winners, int index) {
    const float delay = static_cast<float>(index) * TableResult::getWinnerStep(winners.size());
    showMoneyMoveAnimationV2(result.balance, winners, index, getProfilePicWithHandId(result.id),
                             tableChips->keepShareInPot(result.balance, result.id));
    if (result.statusText != StatusText::NONE && result.statusText != StatusText::POKER_REMAINING) {
        std::vector<uint16_t> cards;
        for (const auto& card : result.getCardList(0))
            cards.push_back(static_cast<uint16_t>(card->id));
        tableResult->nameHand(translated(GameText::getTextForScore(result.statusText)), winnerToastSeconds, delay,
                              cards);
    }
    tableResult->showWinnerLater(result.id, winnerGlowScale, delay, "sounds/blackjack/win.mp3");
}
