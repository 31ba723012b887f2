/*
 * Turns the states of a table into chip flights, result tags and sounds. A payout starts in
 * showWinnerAnimations() or showMoneyMoveAnimationForBust(), goes through moveChips(), which looks
 * up the places at the table, and ends in showMoneyMoveAnimationsBlackjack(), which fits a
 * prepared scene animation to them. Tags are added separately by showResultTag(), so they don't
 * depend on the chips. Busts and raised bets are found by comparing the current state with the
 * previous one, whereas payouts depend on the phase. The only field assigned here is
 * allInAnimationShown, so the other methods can't tell by themselves that they have already
 * handled a state.
 */
#include "Classes/rooms/BlackJackGameState.h"
#include "Classes/rooms/Phases.h"
#include "Classes/table/GameManager.h"
#include "Classes/table_games/blackjack/BlackJackCardLayer.h"
#include "Classes/table_games/blackjack/BlackJackCardLayerTesselUtils.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvLabelWithBackground.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/scenefile/Timeline.h"

// Animations of the chips that fly at a Blackjack table, and of what was won or lost. They change no balance: the
// ledger has already recorded everything.

namespace {

constexpr const char* chipMoveFile = "csd_resources/ui/blackjack_v2/Layer_ChipMoveOnRoundEnd.csb";
constexpr const char* flyingChip = "ui/chip_0_flyanim.png";

// Added to the position of the dealer's cards wherever chips leave or reach the dealer, so that
// both kinds of chip flight use the same point.
constexpr float dealerRise = 100;
constexpr engine::Vec2 winTagOffset{12, 70};
constexpr engine::Vec2 tagOffset{0, 100};
constexpr float smallTagScale = 0.7f;
// The sets of a split opponent are above each other. Above the lower one, a tag would seem to belong to the upper one.
constexpr engine::Vec2 splitTagOffset{12, -15};
// Towards the middle of the table, above the bet.
constexpr engine::Vec2 allInOffset{135, 45};
// Where the effect for a busted dealer is shown, as fractions of the screen.
constexpr engine::Vec2 dealerBustPlace{0.5f, 0.7f};
constexpr float winVibration = 1;

// The look and sound of one direction of chip movement. `sound` starts at once, while the sound of
// the chips themselves waits for `chipDelay`.
struct Way {
    const char* animation;
    const char* sound;
    // Seconds until the chips start to move and their sound is played.
    float chipDelay;
};
// Indexed by ChipMove::way without a check, so the order must match the values of TO_WINNER,
// TO_DEALER and BACK.
constexpr Way ways[] = {
    {"win_animation", "sounds/blackjack/win.mp3", 3.5f},
    {"lose_animation", "sounds/blackjack/lose.mp3", 0.2f},
    {"push_animation", "sounds/blackjack/push.mp3", 0.2f},
};

const BlackJackCardLayerTesselUtils& effects() {
    return BlackJackCardLayerTesselUtils::getInstance();
}

// The delay is passed on for the coins alone. The sound is requested immediately.
void flyCoins(engine::Node* layer, engine::Vec2 from, engine::Vec2 to, float delay) {
    ZvAnimationUtils::moveCoinsTowardsAnimationStraightLine(layer, flyingChip, from, to, 0.5f, delay, 1.1f, 0.05f, 10,
                                                            CardLayer::effectZ);
    GameSoundManager::getInstance().playEffect("sounds/chip_transfer_drag.mp3");
}

} // namespace

// Adds a scene to the layer that removes itself when its animation ends. The sounds are started
// before the scene is loaded, so they are heard even if that fails.
void BlackJackCardLayer::showMoneyMoveAnimationsBlackjack(engine::Vec2 dealer, engine::Vec2 bet, float rotation,
                                                          engine::Vec2 seat, const ChipMove& move) {
    const Way& way = ways[move.way];
    GameSoundManager& sounds = GameSoundManager::getInstance();
    sounds.playEffect(way.sound);
    sounds.playEffectAfterDelay("sounds/blackjack/chip_move_sound.mp3", this, way.chipDelay);
    // This runs once for each set, so a split hand of the player that wins twice asks for the
    // claps and the vibration twice.
    if (move.way == TO_WINNER && move.isOwn) {
        sounds.playEffect("sounds/claps.mp3");
        sounds.vibrateDevice(winVibration);
    }

    const auto chips = ZvUI::createNodeFromTessel(chipMoveFile);
    if (!chips)
        return;
    addChild(chips, effectZ);
    // The label starts with the stake and changes to the total during the animation. With a stake
    // of 100 and a payout of 250 for a single set, it shows 100, "+250" appears, and the event
    // below turns the label into 250.
    setAmountOnBetLabel(move.stake, chips);
    // The green text shows what this set gains, but the red one the total. If a split hand loses
    // stakes of 100 and 150, the red text is "-250" at both sets.
    ZvUI::setuiTextRecursive(chips, "toss_up_amount_label", move.total == 0 ? "" : "+" + shortAmount(move.gain, 3));
    ZvUI::setuiTextRecursive(chips, "toss_up_amount_label_red", "-" + shortAmount(move.total, 3));
    ZvUI::findAndSetNodeVisible(chips, "travel_point_holder", false);
    engine::Node* label = ZvUI::findNodeWithName(chips, "FileNode_layer_chip_value_holder");
    if (label) {
        label->setRotation(rotation);
        label->setPosition(bet);
    }

    const auto timeline = engine::Timeline::create(chipMoveFile);
    if (!timeline || !timeline->has(way.animation))
        return;
    timeline->play(way.animation);
    chips->run(timeline);
    // The scene file defines at which frames the chips move. Replace the positions in it with those at this table.
    const struct {
        // A single key has the same first and last frame. The keys of "chip" form three groups: up
        // to frame 290 it goes from the dealer to the bet and on to the seat, from 500 to 600 from
        // the bet to the dealer, and from 700 to 769 from the bet to the seat. If the frames in
        // the scene file change, this table must follow.
        int first;
        int last;
        const char* nodes;
        engine::Vec2 place;
    } keys[] = {
        {0, 60, "chip", dealer},     {120, 150, "chip", bet},     {220, 225, "chip", bet}, {245, 290, "chip", seat},
        {253, 253, "Panel_9", seat}, {293, 293, "Panel_9", seat}, {500, 560, "chip", bet}, {590, 600, "chip", dealer},
        {700, 710, "chip", bet},     {730, 769, "chip", seat},
    };
    for (const auto& key : keys)
        ZvUI::setPositionInTimeline(timeline, key.first, key.last, key.place, key.nodes);
    // The event fires after this method has returned, when the reference `move` may be dangling.
    // Therefore the total is copied into the callback.
    timeline->onEvent([label, total = move.total](const engine::TimelineKey& key, const engine::TimelineTrack&) {
        if (key.text == "change_amount_to_total")
            setAmountOnBetLabel(total, label);
    });
    // The callback belongs to a timeline that runs on `chips`. It captures a plain pointer,
    // because an owning one could keep the node alive through a cycle.
    timeline->onEnd(way.animation, [node = chips.get()] { node->removeFromParent(); });
}

// Requires a current state, which the callers have checked. Without a dealer or a profile picture
// no chips move, but the callers still show their tag.
void BlackJackCardLayer::moveChips(const HandPtr& hand, int set, const ChipMove& move) {
    const StatePtr state = currentState();
    const HandPtr dealer = state->getHandById(VADHandClass::dealerId);
    const ProfilePicSprite* seat = getProfilePicWithHandId(hand->id);
    if (!dealer || !seat)
        return;
    showMoneyMoveAnimationsBlackjack(getPositionForHand(gameManager, state, dealer, 0, -1, 0) +
                                         engine::Vec2{0, dealerRise},
                                     getPositionForBetLabel(gameManager, state, hand, set),
                                     getRotationForBetLabel(gameManager, state, hand, set), seat->position(), move);
}

// A lost single hand gets its tag at {0, 100} in full size, a won one at {12, 70} scaled to 0.7. A
// split opponent's tags are at {12, -15} whatever the result. The player's own split hand, at seat
// 0, uses the normal offsets but the small scale, as two tags must fit.
void BlackJackCardLayer::showResultTag(const HandPtr& hand, int set, int tag) {
    const bool isSplit = hand->cardSets.size() == 2;
    const bool isSplitOpponent = isSplit && getSeat(hand) != 0;
    const bool isWon = tag == BlackJackCardLayerTesselUtils::WIN;
    const engine::Vec2 offset = isSplitOpponent ? splitTagOffset : isWon ? winTagOffset : tagOffset;
    effects().addWinLoseTagAnimation(tag, this, getPointAtCards(hand, set, offset),
                                     isSplit || isWon ? smallTagScale : 1, effectZ, 0);
}

// Each of the three phases shows only its own kind of result, so a split hand that wins one set
// and loses the other is animated in two phases. The check of isPhaseNew() keeps later states of
// the same phase from starting everything again.
void BlackJackCardLayer::showWinnerAnimations() {
    const StatePtr state = currentState();
    if (!state || !isPhaseNew())
        return;
    const bool paysWinners = state->phase == BlackJackPhase::winners;
    const bool paysPushes = state->phase == BlackJackPhase::pushes;
    if (!paysWinners && !paysPushes && state->phase != BlackJackPhase::losers)
        return;

    for (const HandPtr& hand : state->hands) {
        // The score hand supplies the results and payouts, and the hand itself the stakes. Ids
        // below 1, such as the dealer's, have nothing to be paid.
        const HandPtr scoreHand = hand->id >= 1 ? state->getscoreHand(hand->id) : nullptr;
        if (!scoreHand || !getProfilePicWithHandId(hand->id))
            continue;
        const bool isOwn = hand->id == getOwnHandId();
        // Both hands are read with the same index, so stop at the shorter one.
        const int sets = static_cast<int>(std::min(scoreHand->cardSets.size(), hand->cardSets.size()));
        // If both sets of a split hand have won, each shows the sum of both wins.
        int wins = 0;
        int losses = 0;
        // These sums include sets with other results. That does no harm, because `won` is used
        // only if all sets have won, and `staked` only if all have lost.
        int64_t won = 0;
        int64_t staked = 0;
        for (int set = 0; set < sets; ++set) {
            const StatusText result = getResult(scoreHand, set);
            wins += isWin(result);
            losses += result == StatusText::BJ_LOSE;
            won += scoreHand->getBetAmount(set);
            staked += hand->getBetAmount(set);
        }

        for (int set = 0; set < sets; ++set) {
            const int64_t stake = hand->getBetAmount(set);
            const StatusText result = getResult(scoreHand, set);
            // This also skips busted sets whose stake the room has already removed. Their chips
            // have moved in showMoneyMoveAnimationForBust().
            if (stake < 1)
                continue;
            if (paysWinners && isWin(result)) {
                const int64_t paid = scoreHand->getBetAmount(set);
                // Payouts of 200 and 300 for a split hand give gains of 200 and 300, and a total
                // of 500 at both sets. If only the first set wins, its total is 200.
                moveChips(hand, set, {stake, paid, wins == sets ? won : paid, TO_WINNER, isOwn});
                showResultTag(hand, set, BlackJackCardLayerTesselUtils::WIN);
            } else if (paysPushes && (result == StatusText::BJ_PUSH || result == StatusText::BJ_INSURANCE_RETURNED)) {
                // A returned insurance moves the chips back like a push, but gets no tag.
                moveChips(hand, set, {stake, stake, stake, BACK, isOwn});
                if (result == StatusText::BJ_PUSH)
                    showResultTag(hand, set, BlackJackCardLayerTesselUtils::PUSH);
            } else if (state->phase == BlackJackPhase::losers && result == StatusText::BJ_LOSE) {
                moveChips(hand, set, {stake, stake, losses == sets ? staked : stake, TO_DEALER, isOwn});
                showResultTag(hand, set, BlackJackCardLayerTesselUtils::LOSE);
            }
        }
    }
}

// Reacts to the change to BUST between two states. Nothing records that a bust was shown, so a
// second call for the same two states would play it again.
void BlackJackCardLayer::showMoneyMoveAnimationForBust() {
    const StatePtr state = currentState();
    const StatePtr before = previousState();
    if (!state || !before)
        return;
    for (const HandPtr& hand : state->hands) {
        const HandPtr earlier = hand->id >= 1 ? before->getHandById(hand->id) : nullptr;
        if (!earlier || !getProfilePicWithHandId(hand->id))
            continue;
        for (int set = 0; set < static_cast<int>(hand->cardSets.size()); ++set) {
            if (hand->getBetState(set) != ActionType::BUST || earlier->getBetState(set) == ActionType::BUST)
                continue;
            // Take the stake from the earlier state, since the room has already removed it from the new one.
            const int64_t stake = earlier->getBetAmount(set);
            // Without a known stake there are no chips to move, but the tag and the sound still
            // tell of the bust.
            if (stake > 0)
                moveChips(hand, set, {stake, stake, stake, TO_DEALER, hand->id == getOwnHandId()});
            showResultTag(hand, set, BlackJackCardLayerTesselUtils::BUST);
            GameSoundManager::getInstance().playEffectAfterDelay("sounds/blackjack/bust.mp3", this, 0);
        }
    }
}

// The phase must be afterDealerBust and the dealer must have become BUST in this very update. A
// player who joins later, with a previous state that already contains the bust, doesn't see the
// effect.
void BlackJackCardLayer::showDealerBustAnim() {
    const StatePtr state = currentState();
    const StatePtr before = previousState();
    if (!state || !before || state->phase != BlackJackPhase::afterDealerBust)
        return;
    const HandPtr dealer = state->getHandById(VADHandClass::dealerId);
    const HandPtr earlier = before->getHandById(VADHandClass::dealerId);
    if (!dealer || !earlier || dealer->getBetState(0) != ActionType::BUST ||
        earlier->getBetState(0) == ActionType::BUST)
        return;
    // On a screen of 1000 by 2000, the effect is at {500, 1400}.
    const engine::Size screen = AppConfig::Ins().screenSize;
    effects().addDealerBustAnimation(this, {dealerBustPlace.x * screen.width, dealerBustPlace.y * screen.height}, 1,
                                     effectZ);
}

void BlackJackCardLayer::showChipAnimationInCaseOfBetIncrease(bool ownOnly) {
    const StatePtr state = currentState();
    const StatePtr before = previousState();
    if (!state || !before)
        return;
    for (const HandPtr& hand : state->hands) {
        // A hand that wasn't in the previous state is skipped, since its whole bet would look like
        // an increase.
        const HandPtr earlier = hand->id >= 1 ? before->getHandById(hand->id) : nullptr;
        if (!earlier || (ownOnly && hand->id != getOwnHandId()))
            continue;
        for (int set = 0; set < static_cast<int>(hand->cardSets.size()); ++set) {
            // A split doubles the bet shortly before the cards are separated. Don't show that as an increase.
            const bool isSplitting = set > 0 && state->phase == BlackJackPhase::action;
            // Set 0 is compared in the action phase too, so a bet there that goes from 100 to 200
            // shows the chips.
            if (!isSplitting && hand->getBetAmount(set) > earlier->getBetAmount(set))
                effects().addChipAddOnBetIncreaseAnimation(
                    this, getPositionForBetIncreaseAnim(gameManager, state, hand, set), 1, effectZ);
        }
    }
}

// Shows the effect once for each seat and betting phase. It must also be called for states without
// an all-in, because those reset the memory.
void BlackJackCardLayer::showAllInAnims() {
    const StatePtr state = currentState();
    if (!state)
        return;
    std::array<bool, 3> found{};
    for (const HandPtr& hand : state->hands) {
        // The phase is tested here rather than with an early return, so that outside the betting
        // `found` stays empty and the assignment at the end clears the flags for the next round.
        if (state->phase != BlackJackPhase::betting || hand->id < 1 || hand->balance != 0 || hand->getBetAmount(0) <= 0)
            continue;
        // A negative seat becomes a huge number in the conversion, so this one comparison rejects
        // it as well.
        const auto seat = static_cast<size_t>(getSeat(hand));
        if (seat >= found.size())
            continue;
        // Mark the seat before checking whether the effect was shown. Otherwise the flag would be
        // lost with the next state and the effect would play again with every second one.
        found[seat] = true;
        if (allInAnimationShown[seat])
            continue;
        // Seat 2 is mirrored: its effect is 135 to the left instead of to the right.
        const float side = seat == 2 ? -1 : 1;
        effects().addAllInAnimation(this, getSeatPoint(hand) + engine::Vec2{side * allInOffset.x, allInOffset.y}, 1,
                                    effectZ);
        GameSoundManager::getInstance().playEffect("sounds/blackjack/allin.mp3");
    }
    allInAnimationShown = found;
}

void BlackJackCardLayer::addLabelForWinLooseOrPush(engine::Vec2 at, const std::string& text, engine::Color color) {
    const auto label = ZvLabelWithBackground::create("score_board_layer/win_loose_status_bg.png", {18, 18, 64, 4}, 22);
    if (!label)
        return;
    // The fading is applied to the label as a whole, so its text and background must take over its
    // opacity.
    label->setCascadeOpacity(true);
    label->setString(text);
    label->setPosition(at);
    label->setMargin({20, 10});
    label->setFontSize(AppConfig::Ins().getAbsoluteFontSize(25));
    label->setLabelColor(color);
    label->setOpacity(0);
    addChild(label, effectZ);
    // Starting from opacity 0, the label fades in and out four times, half a second each way. It's
    // removed after four seconds.
    label->run(engine::sequence(engine::repeat(engine::sequence(engine::fadeIn(0.5f), engine::fadeOut(0.5f)), 4),
                                engine::call([node = label.get()] { node->removeFromParent(); })));
}

// The destination comes first here, but flyCoins() expects the origin first.
void BlackJackCardLayer::showMoneyMoveAnimationForPush(engine::Vec2 to, engine::Vec2 from) {
    flyCoins(this, from, to, 0.5f);
}

// `towardHand` only swaps the two ends of the flight. Without a state or a dealer there is no
// second end, so nothing is shown.
void BlackJackCardLayer::showCoinFlyAnimTowardHand(const HandPtr& hand, int set, bool towardHand, float delay) {
    const StatePtr state = currentState();
    const HandPtr dealer = state ? state->getHandById(VADHandClass::dealerId) : nullptr;
    if (!dealer)
        return;
    const engine::Vec2 house = getPositionForHand(gameManager, state, dealer, 0, -1, 0) + engine::Vec2{0, dealerRise};
    const engine::Vec2 player = getPositionForHand(gameManager, state, hand, set, -1, 2);
    flyCoins(this, towardHand ? house : player, towardHand ? player : house, delay);
}
