/*
 * Brings the signs on the table into line with the current state each time the update methods are
 * called. These don't depend on each other: each one fetches the state again and keeps its own
 * record of what is shown. Insurance stamps and card counters are kept as nodes by key, and those
 * not confirmed during a pass are removed. Blackjack stamps, hand pointers and the betting banner
 * only remember what was last shown, so that an animation starts on a change and not with every
 * state. Callouts have no record and depend on the difference from the previous state.
 */
#include "Classes/rooms/BlackJackGameState.h"
#include "Classes/rooms/BlackJackHand.h"
#include "Classes/rooms/Phases.h"
#include "Classes/table/GameManager.h"
#include "Classes/table_games/blackjack/BlackJackCardLayer.h"
#include "Classes/table_games/blackjack/BlackJackCardLayerTesselUtils.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvTextControllerNode.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/core/Core.h"
#include "engine/drawing/Sprite.h"
#include "engine/widgets/Text.h"

#include <set>

// The signs that show how a Blackjack round stands: totals, insurance, blackjacks, whose turn it is and what was
// decided. Each sign is created once and removed when the state no longer requires it.

namespace {

constexpr int pointerZ = 16008;
constexpr int counterZ = 16009;

constexpr const char* stampImage = "score_board_layer/insurance_stamp.png";
constexpr engine::Vec2 stampOffset{-40, 60};
constexpr float stampFrom = 1;
constexpr float stampTo = 0.4f;

constexpr float blackjackOffset = -100;
constexpr float blackjackScale = 0.7f;
constexpr float blackjackDelay = 0.5f;
// The dealer's key in `blackjackStampKeys`. The dealer has no seat, so getKey() can't return one.
constexpr int dealerKey = -1;

constexpr const char* counterText = "counter_text1";
// The order matters to setTextOnCardCounter(): index 0 is for a single total, 1 for two totals
// such as "7/17", and 2 for 21.
constexpr const char* counterPanels[] = {"Panel_Counter_Normal", "Panel_Counter_Big", "Panel_Counter_Special"};
// Offset of the label with the cards' total from the middle of the last card, before it's scaled like the cards.
constexpr engine::Vec2 counterOffset{20, 25};
constexpr float counterScale = 0.7f;
// Seconds until a new total is shown. By then, the card that changes it has landed.
constexpr float counterDelay = 0.7f;

constexpr engine::Vec2 calloutOffset{20, -50};
constexpr float calloutScale = 0.7f;
constexpr float splitSoundDelay = 1;

// The cast isn't checked. The pointer must not be null, and every hand passed here must really be
// a BlackJackHand.
const BlackJackHand& asBlackJack(const std::shared_ptr<VADHandClass>& hand) {
    return static_cast<const BlackJackHand&>(*hand);
}

const BlackJackCardLayerTesselUtils& files() {
    return BlackJackCardLayerTesselUtils::getInstance();
}

// Returns whether the dealer has turned over the second card, or has drawn more.
bool hasTurnedHoleCard(const VADHandClass& dealer) {
    // With fewer than two cards this is false. Until it's true, the callers leave out the dealer's
    // total and blackjack, which would give away the hidden card.
    const auto cards = dealer.getCardList(0);
    return cards.size() > 2 || (cards.size() == 2 && cards[1]->getFaceUpPublic());
}

} // namespace

// Can be called as often as needed: a stamp that exists already is only moved, without its
// animation or sound.
void BlackJackCardLayer::updateInsuranceStamps() {
    const StatePtr state = currentState();
    if (!state)
        return;
    // Start with the keys of all stamps and take out each one that is still insured. If there are
    // stamps for the keys 3 and 4 and only 3 is found again, 4 remains and is removed at the end.
    std::set<int> stale;
    for (const auto& entry : insuranceStampNodes)
        stale.insert(entry.first);
    for (const HandPtr& hand : state->hands) {
        // The check of the id is part of the loop condition, so the dealer's sets are never
        // entered.
        for (int set = 0; hand->id >= 1 && set < static_cast<int>(hand->cardSets.size()); ++set) {
            if (asBlackJack(hand).getInsuranceStatus(set) != EInsuranceStatus::INSURED)
                continue;
            const int key = getKey(hand, set);
            stale.erase(key);
            const engine::Vec2 target = getPointAtCards(hand, set, stampOffset);
            if (const auto known = insuranceStampNodes.find(key); known != insuranceStampNodes.end()) {
                // The cards move if the hand is split.
                known->second->setPosition(target);
                continue;
            }
            const auto stamp = engine::Sprite::create();
            stamp->setImageOrBox(stampImage);
            stamp->setPosition(target);
            ZvAnimationUtils::addStampAnimation(stamp, stampFrom, stampTo);
            addChild(stamp, betLabelZ);
            insuranceStampNodes[key] = stamp;
            // Opponents' stamps appear silently.
            if (hand->id == getOwnHandId())
                GameSoundManager::getInstance().playEffect("sounds/blackjack/stamp.mp3");
        }
    }
    // Take the node off the layer before its entry is erased, since the entry is what leads to it.
    // The loop runs over a separate set, so erasing from the map doesn't disturb it.
    for (const int key : stale) {
        insuranceStampNodes[key]->removeFromParent();
        insuranceStampNodes.erase(key);
    }
}

// Starts the animation when a blackjack is first found. Only the keys are remembered here, not the
// nodes, so nothing is removed by this method.
void BlackJackCardLayer::updateBlackjackStamps() {
    const StatePtr state = currentState();
    // Show nothing while the cards are being dealt.
    if (!state || state->phase == BlackJackPhase::dealt)
        return;
    // Only the presence of a key counts. The value is always true.
    std::map<int, bool> found;
    for (const HandPtr& hand : state->hands) {
        const bool isDealer = hand->id == VADHandClass::dealerId;
        // Other hands with an id below 1 are skipped, and the dealer's too until the second card
        // is turned over.
        if (hand->id < 1 && !(isDealer && hasTurnedHoleCard(*hand)))
            continue;
        if (!asBlackJack(hand).isBlackjackAtSetIndex(0))
            continue;
        const int key = isDealer ? dealerKey : getKey(hand, 0);
        found[key] = true;
        if (blackjackStampKeys.contains(key))
            continue;
        const engine::Vec2 cards = getPositionForHand(gameManager, state, hand, 0, 0, 2);
        files().addBlackjackAnimation(this, {cards.x + blackjackOffset, cards.y}, blackjackScale, effectZ,
                                      blackjackDelay, hand->id == getOwnHandId());
    }
    // Replacing the whole record forgets blackjacks that are gone, so the same seat can get a
    // stamp again in a later round. The early return during the deal leaves the record as it was.
    blackjackStampKeys = std::move(found);
}

// Keeps one label for each set that has cards. Creation, rotation and removal happen here, while a
// change of the total goes through setTextOnCardCounter(), which can delay it.
void BlackJackCardLayer::updateCardCounterOnHands() {
    const StatePtr state = currentState();
    if (!state)
        return;
    const StatePtr before = previousState();
    std::set<std::string> stale;
    for (const auto& entry : cardCounters)
        stale.insert(entry.first);
    for (const HandPtr& hand : state->hands) {
        if (hand->id < 1 && !(hand->id == VADHandClass::dealerId && hasTurnedHoleCard(*hand)))
            continue;
        for (int set = 0; set < static_cast<int>(hand->cardSets.size()); ++set) {
            // A set without cards keeps its key in `stale`, so a label left from the last round is
            // removed below.
            const int hardTotal = hand->getSumA1(set);
            if (hardTotal == 0)
                continue;
            // Hand 12 with set 1 gives "120_1".
            const std::string key = Utils::int64ToString(hand->id * 10) + "_" + Utils::int64ToString(set);
            stale.erase(key);
            // This inserts an empty entry if the key is new, which is how a missing label is
            // recognized.
            CardCounter& counter = cardCounters[key];
            const bool isNew = !counter.node;
            if (isNew) {
                const auto fresh =
                    ZvUI::getAnimatedNodeFromTessel(files().getPathCSBForCardCounter(), "animation_Intro");
                if (!fresh) {
                    // Without this, the entry would stay with a null node, and the loop at the end
                    // would dereference it. The next update tries again.
                    cardCounters.erase(key);
                    continue;
                }
                for (const char* panel : counterPanels)
                    ZvUI::findAndSetNodeVisible(fresh, panel, panel == counterPanels[0]);
                fresh->setScale(counterScale);
                addChild(fresh, counterZ);
                counter.node = fresh;
            }

            const int last = hand->getNumCards(set) - 1;
            // The label is placed at the last card, so it moves along as the hand grows. For cards
            // scaled to 0.5, the offset is {10, 12.5}.
            const engine::Vec2 target = getPositionForHand(gameManager, state, hand, set, last, last + 1) +
                                        counterOffset * getScaleForHand(hand->id);
            const HandPtr earlier = before ? before->getHandById(hand->id) : nullptr;
            // Only a new label or a split moves at once. After an ordinary card, the old total
            // stays where it is until the delayed change.
            if (isNew || (earlier && earlier->cardSets.size() != hand->cardSets.size()))
                counter.node->setPosition(target);
            counter.node->setRotation(getRotationForHand(hand, 1, set));
            // -1 means that there is no second total. Sums of 7 and 17 are passed as 7 and 17 and
            // shown as "7/17", but 16 and 16 as 16 and -1, shown as "16".
            const int best = asBlackJack(hand).getBestSum(set);
            setTextOnCardCounter(counter, hardTotal, best == hardTotal ? -1 : best,
                                 asBlackJack(hand).isBlackjackAtSetIndex(set), target, isNew);
        }
    }
    for (const std::string& key : stale) {
        cardCounters[key].node->removeFromParent();
        cardCounters.erase(key);
    }
    // During the deal the labels are updated but hidden, so they are ready as soon as the phase
    // changes.
    for (const auto& entry : cardCounters)
        entry.second.node->setVisible(state->phase != BlackJackPhase::dealt);
}

// Records the wanted text and place at once, but lets the node follow later. `target` is compared
// with the last requested place, not with where the node is now.
void BlackJackCardLayer::setTextOnCardCounter(CardCounter& counter, int hardTotal, int softTotal, bool isBlackjack,
                                              engine::Vec2 target, bool isNew) {
    // One total of 21 is enough: 11 and 21 are shown as "21", not as "11/21".
    const bool is21 = hardTotal == 21 || softTotal == 21;
    const std::string text = is21            ? "21"
                             : softTotal < 1 ? std::to_string(hardTotal)
                                             : std::to_string(hardTotal) + "/" + std::to_string(softTotal);
    // The cards can move although the total stays the same, for instance if a soft 21 gets a ten.
    const bool isSameText = std::exchange(counter.text, text) == text;
    // The exchange must stay on the left of &&. On the right it would be skipped whenever the text
    // differs, and the old target would be kept.
    if (std::exchange(counter.target, target) == target && isSameText)
        return;
    // This points to an element of `counterPanels`, so the callback can compare pointers instead
    // of texts.
    const char* wanted = counterPanels[is21 ? 2 : softTotal < 1 ? 0 : 1];
    // The callback captures the node and not `counter`, whose entry in the map may be erased
    // before the delay is over.
    engine::Node* node = counter.node;
    // If the player has missed how the card was dealt, it's at its place already.
    const float delay = isNew || !previousState() ? 0 : counterDelay;
    ZvTextControllerNode::changeTextWithDelay(node, counterText, text, delay,
                                              [node, wanted, target, isBlackjack](ZvTextControllerNode*) {
                                                  // Place, panel and sparks change together with the
                                                  // text. If they changed earlier, they would reveal
                                                  // the new total before the card has landed.
                                                  node->setPosition(target);
                                                  for (const char* panel : counterPanels)
                                                      ZvUI::findAndSetNodeVisible(node, panel, panel == wanted);
                                                  for (const char* sparks : {"Particle_3", "Particle_31"})
                                                      ZvUI::findAndSetNodeVisible(node, sparks, isBlackjack);
                                              });
    // A new label has a new controller for its text. Name it, so that the next change finds it and replaces a text that
    // is still pending.
    if (isNew && !node->children().empty())
        node->children().back()->setName("text_controller");
}

// Called with each state, but restarts the animation and the countdown only when the banner
// appears or a new betting time begins.
void BlackJackCardLayer::updatePlaceYourBetUI(bool hide) {
    const StatePtr state = currentState();
    engine::Node* banner = ZvUI::findNodeWithName(sceneRoot, "FileNode_Layer_PlaceYourBet");
    auto* clock = ZvUI::find<engine::Text>(sceneRoot, "timer_counter_text");
    if (!state || !banner || !clock)
        return;
    // Created once and then reused. The initial 12 seconds are replaced below whenever the banner
    // is shown.
    if (!placeYourBetTimer) {
        constexpr int64_t usualTime = 12;
        const auto timer = ZvTimerControllerNode::create(usualTime, nullptr, false);
        timer->setName("timer_controller");
        timer->showPlainSeconds = true;
        clock->addChild(timer);
        placeYourBetTimer = timer;
    }
    const bool shows = !hide && state->phase == BlackJackPhase::betting;
    // Read this before setVisible() overwrites it.
    const bool wasShown = banner->visible();
    banner->setVisible(shows);
    // The start time is stored even if the banner is hidden, so that the comparison is always with
    // the last state seen here.
    const bool isSameRound = std::exchange(placeYourBetStart, state->turnHeardMicros) == state->turnHeardMicros;
    if (!shows || (wasShown && isSameRound))
        return;
    ZvUI::runRepeatOrNonRepeatAnim(banner, files().getPathCSBForPlaceYourBets(), true, false, "animation_Intro", "",
                                   nullptr, nullptr, true);
    // If the player comes from another app, the betting may have begun some time ago.
    const int64_t elapsed = (engine::clock().bootMicros() - state->turnHeardMicros) / 1000;
    // Milliseconds, rounded to the nearest second. With a timeout of 12000 and 2300 elapsed, 9700
    // remain, and (9700 + 500) / 1000 gives 10.
    placeYourBetTimer->setRemainingTime((state->betTimeout - elapsed + 500) / 1000, true);
}

// First decides which seat should have a pointer, at most one, and then animates just the seats
// where that differs from what is shown.
void BlackJackCardLayer::updateHandPointers() {
    const StatePtr state = currentState();
    if (!state || !gameManager->previousGameState || !sceneRoot)
        return;
    struct Pointer {
        bool shows = false;
        engine::Vec2 target;
    };
    std::array<Pointer, 3> wanted;
    constexpr int32_t phases[] = {BlackJackPhase::turn, BlackJackPhase::action, BlackJackPhase::bust,
                                  BlackJackPhase::afterBust};
    // If it's nobody's turn, all entries of `wanted` stay false and a visible pointer gets its
    // outro.
    const HandPtr acting = state->turnHandId >= 1 ? state->getHandById(state->turnHandId) : nullptr;
    if (acting && std::ranges::count(phases, state->phase) && acting->getBetState(0) != ActionType::SIT_OUT &&
        acting->getBetState(0) != ActionType::SPLIT)
        if (const auto seat = static_cast<size_t>(getSeat(acting)); seat < wanted.size())
            wanted[seat] = {true, getPositionForHandPointer(gameManager, state, acting, state->turnSetIndex)};

    for (size_t seat = 0; seat < wanted.size(); ++seat) {
        // The turn can pass to the other set of the same hand. The seat's pointer is then shown
        // already, but must move and play its intro again.
        const bool isElsewhere = !handPointerShown[seat] || handPointerSetIndex[seat] != state->turnSetIndex;
        // Skip a seat whose pointer is wanted and in place, or neither wanted nor shown.
        if (wanted[seat].shows ? !isElsewhere : !handPointerShown[seat])
            continue;
        const int relativeSeat = static_cast<int>(seat);
        engine::Node* pointer = ZvUI::findNodeWithName(sceneRoot, files().getNodeNameForHandPointer(relativeSeat));
        // The flags stay unchanged here, so the next update tries again.
        if (!pointer)
            continue;
        pointer->setVisible(true);
        pointer->setZ(pointerZ);
        // Stop an intro that is still running before the outro starts, and the other way round, so
        // that they don't both move the node.
        pointer->stopAll();
        const char* animation = "animation_outro";
        if (wanted[seat].shows) {
            const engine::Size size = pointer->size();
            // The target is converted to the coordinates of the pointer's parent. Subtracting half
            // the size centers the pointer: one of 80 by 60 is shifted by {40, 30}.
            pointer->setPosition(pointer->parent()->toLocal(wanted[seat].target) -
                                 engine::Vec2{size.width, size.height} * 0.5f);
            handPointerSetIndex[seat] = state->turnSetIndex;
            animation = "animation_Intro";
        }
        handPointerShown[seat] = wanted[seat].shows;
        ZvUI::runRepeatOrNonRepeatAnim(pointer, files().getPathCSBForHandPointer(relativeSeat), true, false, animation,
                                       "");
    }
}

// Announces each action that has changed since the previous state. Calling it twice for the same
// two states would show the callouts twice.
void BlackJackCardLayer::updateCallouts(bool ownOnly) {
    const StatePtr state = currentState();
    const StatePtr before = previousState();
    if (!state || !before)
        return;
    for (const HandPtr& hand : state->hands) {
        const HandPtr earlier = hand->id >= 1 ? before->getHandById(hand->id) : nullptr;
        if (!earlier || (ownOnly && hand->id != getOwnHandId()))
            continue;
        // Compare only sets that exist in both states. When one set becomes two, the second has no
        // earlier action to compare with, so it isn't announced.
        const size_t sets = std::min(hand->cardSets.size(), earlier->cardSets.size());
        for (int set = 0; set < static_cast<int>(sets); ++set)
            if (const ActionType action = hand->getBetState(set); action != earlier->getBetState(set))
                showCallout(hand, action);
    }
}

void BlackJackCardLayer::showCallout(const HandPtr& hand, ActionType action) {
    const std::string animation = files().getAnimationNameForBetAction(action);
    // An empty name means that the action has no callout, and then it has no sound either.
    if (animation.empty())
        return;
    GameSoundManager& sounds = GameSoundManager::getInstance();
    switch (action) {
    case ActionType::STAND:
        sounds.playEffectAfterDelay("sounds/blackjack/stand.mp3", this, 0);
        break;
    case ActionType::HIT:
        sounds.playEffect("sounds/blackjack/hit.mp3");
        break;
    case ActionType::SPLIT:
        sounds.playEffectAfterDelay("sounds/blackjack/split.mp3", this, splitSoundDelay);
        break;
    default:
        sounds.playEffect("sounds/chat.mp3");
        break;
    }

    const auto callout = ZvUI::getAnimatedNodeFromTessel(files().getPathCSBForCallouts(), animation, false, true);
    if (!callout)
        return;
    callout->setPosition(getPositionForHand(gameManager, currentState(), hand, 0, -1, 1) + calloutOffset);
    callout->setScale(calloutScale);
    ZvUI::setuiImageTextureRecursive(callout, "Image_1", files().getImagePathForCallout(action), true);
    const std::string text = "callout_text_" + VadBetActionClass::getStringForActionType(action);
    // Returning false lets the search go on to the next match, so all other texts are hidden and
    // only the one for this action remains.
    callout->find("//callout_text_.*", [&text](engine::Node* node) {
        node->setVisible(node->name() == text);
        return false;
    });
    ZvUI::translateAndFit(callout);
    addChild(callout, effectZ);
}
