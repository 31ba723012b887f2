#include "Classes/table/TableChips.h"

#include "Classes/cards/Chips.h"
#include "Classes/cards/VADGameStateClass.h"
#include "Classes/rooms/Phases.h"
#include "Classes/table/ChipLabel.h"
#include "Classes/table/TableResult.h"
#include "Classes/table/TableSeats.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/SagaMapUIUtils.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvComExtensionData.h"
#include "app_core/ui_core/ZvLabelWithBackground.h"
#include "app_core/ui_core/ZvLayer.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrency.h"
#include "engine/actions/Actions.h"

#include <set>

namespace {

constexpr const char* potHolderFile = "csd_resources/layer_chip_value_holder.csb";
constexpr const char* chipStackFile = "csd_resources/game_room_animation2/ingame_chips_stack.csb";
constexpr const char* allInFile = "csd_resources/game_room_animation2/layer_all_in_chips_fast.csb";
constexpr const char* chipAmount = "chip_amount_value_text";
constexpr const char* travelPointAmount = "travel_point_value_text";
constexpr const char* allInSound = "sounds/fold.mp3";
constexpr const char* wonPotSound = "sounds/chip_credit_sound.mp3";

// Position of the heap of chips, relative to the amount.
constexpr engine::Vec2 heapPlace{-100, 0};
// Position of the pot before the first state, as a fraction of the screen.
constexpr engine::Vec2 firstPotPlace{0.9f, 0.13f};
// Horizontal distance from the pot's centre to where chips land. Chips from the right land on the right of the amount,
// all others on the heap at its left.
constexpr float leftOfPot = -110;
constexpr float rightOfPot = 125;
constexpr float allInDelay = 0.1f;

// The next part of the pot starts to fly after this fraction of the time between two winners, a little before its
// winner is announced.
constexpr float flightShare = 0.89f;
// A winner's part of the pot flies to their seat. On the way, it shrinks to this scale, the size of a bet.
constexpr float paidScale = 0.7f;
// If a winner's part of the pot ends to the right of their seat, it's moved further right by this fraction of the
// screen's width. Otherwise it would cover the cards.
constexpr float besideCards = 0.045f;
// Exponent of the easing with which a winner's part of the pot fades out. It keeps the amount readable until near the
// end.
constexpr float lateFade = 4;

// Returns whether players bet or show their cards in this phase, until the pot is paid out.
bool isPotOpen(int32_t phase) {
    return (phase >= PokerPhase::betting && phase < PokerPhase::result) ||
           (phase >= TeenPattiPhase::betting && phase < TeenPattiPhase::result);
}

bool isPotEmpty(int32_t phase) {
    return phase == PokerPhase::betweenHands || phase == TeenPattiPhase::betweenRounds ||
           phase == TeenPattiPhase::result;
}

int64_t worldTourLocation() {
    return SagaMapManager::getInstance().currentLocationId;
}

engine::ActionPtr tell(const ChipFlightPtr& chips, ChipFlight::EState state) {
    return engine::call([chips, state] {
        if (chips)
            chips->state = state;
    });
}

} // namespace

TableChips::TableChips(ZvLayer& tableLayer, TableView& tableView, TableSeats& seats)
    : layer(tableLayer), view(tableView), tableSeats(seats) {}

void TableChips::update() {
    if (!flights.takeNews() || !view.currentState())
        return;
    for (ProfilePicSprite* seat : tableSeats.getProfilePics())
        updateStack(*seat);
    updatePot();
    updateBetLabels();
}

void TableChips::updateStack(ProfilePicSprite& seat) {
    seat.setMoneyUnderway(seat.moneyInHand - flights.count({ChipPlace::STACK, seat.handId}, seat.moneyInHand));
}

// The pot

void TableChips::addPotHolder() {
    const auto holder = createPotHolder(0, worldTourLocation() >= 0);
    if (!holder)
        return;
    holder->setVisible(false);
    layer.addChild(holder);
    potHolder = holder;
    potChipsStack = addChipHeap(*holder);
    const engine::Size screen = AppConfig::Ins().screenSize;
    holder->setPosition(firstPotPlace.x * screen.width, firstPotPlace.y * screen.height);
}

engine::RefPtr<engine::Node> TableChips::createPotHolder(int64_t amount, bool showTravelPoints) {
    const auto holder = ZvUI::getAnimatedNodeFromTessel(potHolderFile, "");
    if (!holder)
        return nullptr;
    holder->setScale(0.8f);
    ZvUI::setuiTextRecursive(holder, chipAmount, shortAmount(amount), false, true);
    ZvUI::findAndSetNodeVisible(holder, "travel_point_holder", showTravelPoints);
    if (showTravelPoints) {
        ZvUI::setuiTextRecursive(holder, travelPointAmount, shortAmount(0), false, true);
        if (worldTourLocation() > 0)
            SagaMapUIUtils::replaceTravelPointIconRecursive(holder, worldTourLocation());
    }
    ZvUI::scaleToFitUITextRecursiveUsingComExtension(holder, true);
    return holder;
}

engine::Node* TableChips::addChipHeap(engine::Node& holder) {
    const auto heap = ZvUI::createNodeFromTessel(chipStackFile);
    if (!heap)
        return nullptr;
    if (ZvComExtensionData* data = ZvComExtensionData::of(heap))
        data->visualStateEnabled = true;
    heap->setPosition(heapPlace);
    heap->setScale(0.3f);
    holder.addChild(heap);
    ZvUI::changeVisualStateWithAnimation(heap, chipStackFile, 1);
    return heap;
}

void TableChips::updateChipHeap(engine::Node* heap, int64_t amount) {
    if (!heap)
        return;
    heap->setVisible(amount != 0);
    if (amount == 0)
        return;
    const StatePtr state = view.currentState();
    const int64_t buyIn = std::max(state->minBuyIn, state->maxBuyIn);
    // From each of these amounts on, the heap is one step higher.
    const int64_t steps[] = {buyIn / 10, buyIn / 5, buyIn / 2, buyIn, addChips(buyIn, buyIn)};
    const auto height = std::ranges::count_if(steps, [&](int64_t step) { return amount >= step; });
    ZvUI::changeVisualStateWithAnimation(heap, chipStackFile, static_cast<int>(height));
}

void TableChips::updatePot() {
    const StatePtr state = view.currentState();
    const HandPtr pot = state ? state->getHandById(VADHandClass::potId) : nullptr;
    if (!potHolder || !pot)
        return;
    const int64_t amount = flights.count({ChipPlace::POT}, pot->balance);
    potHolder->setPosition(view.getSeatPoint(pot));
    ZvUI::setuiTextRecursive(potHolder, chipAmount, Ecurrency_amountToShortString(amount, ECurrency::COIN, true), false,
                             true);
    if (worldTourLocation() >= 0)
        ZvUI::setuiTextRecursive(potHolder, travelPointAmount,
                                 shortAmount(SagaMapManager::getInstance().getPointsForPotWin(amount)), false, true);
    // The heap would cover the first digit of a long amount.
    ZvUI::scaleToFitUITextRecursiveUsingComExtension(potHolder, true);
    updateChipHeap(potChipsStack, amount);
}

void TableChips::checkAndSetPotVisible() {
    const int32_t phase = view.currentState()->phase;
    if (isPotOpen(phase) || isPotEmpty(phase))
        setPotVisible(isPotOpen(phase));
}

void TableChips::setPotVisible(bool visible) {
    if (potHolder)
        potHolder->setVisible(visible);
}

// Bets

int TableChips::getBetLabelKey(int64_t handId, int index) const {
    const StatePtr state = view.currentState();
    const HandPtr hand = state ? state->getHandById(handId) : nullptr;
    return hand ? index + 100 * TableView::getRelativeTablePosIndex(view.getGameManager(), state, hand) : -1;
}

ZvLabelWithBackground* TableChips::getBetLabelFromMap(int64_t handId, int index) const {
    const auto found = betLabels.find(getBetLabelKey(handId, index));
    return found == betLabels.end() ? nullptr : found->second;
}

void TableChips::updateBetLabels() {
    const StatePtr state = view.currentState();
    if (!state)
        return;
    std::set<int> stale;
    for (const auto& entry : betLabels)
        stale.insert(entry.first);
    for (const auto& hand : state->hands) {
        if (hand->id <= 0)
            continue;
        // All card sets of a hand show the bet of its first set.
        const int64_t amount = flights.count({ChipPlace::BET, hand->id}, view.getBetOnTable(*hand));
        const std::string text = amount == 0 ? "" : shortAmount(amount);
        for (int set = 0; set < static_cast<int>(hand->cardSets.size()); ++set) {
            const int key = getBetLabelKey(hand->id, set);
            stale.erase(key);
            ZvLabelWithBackground*& label = betLabels[key];
            if (!label) {
                const auto fresh = createBetLabel();
                layer.addChild(fresh, TableView::betLabelZ);
                label = fresh;
            }
            label->setPosition(view.getPositionForBetLabel(view.getGameManager(), state, hand, set));
            label->setRotation(view.getRotationForBetLabel(view.getGameManager(), state, hand, set));
            label->setScale(view.getScaleForBetLabel(view.getGameManager(), state, hand, set));
            if (label->getString() != text) {
                label->setString(text);
                layHeapBeside(*label, amount, state->smallBlindOrBoot);
            }
            label->setVisible(amount != 0);
        }
    }
    for (const int key : stale) {
        betLabels[key]->removeFromParent();
        betLabels.erase(key);
    }
}

// Flying chips

engine::Vec2 TableChips::getChipPoint(ChipPlace where) {
    if (where.kind == ChipPlace::POT)
        return view.getReferencePoint(VADHandClass::potId);
    if (const ProfilePicSprite* seat = tableSeats.getProfilePicWithHandId(where.handId);
        seat && where.kind == ChipPlace::STACK)
        return seat->position() - engine::Vec2{0, seat->boundingBox().height / 2};
    const StatePtr state = view.currentState();
    const HandPtr hand = state->getHandById(where.handId);
    return hand ? view.getPositionForBetLabel(view.getGameManager(), state, hand, 0) : engine::Vec2{};
}

void TableChips::moveChips(int64_t amount, ChipPlace from, ChipPlace to, float delay) {
    if (amount <= 0)
        return;
    const engine::Vec2 start = getChipPoint(from);
    engine::Vec2 end = getChipPoint(to);
    if (to.kind == ChipPlace::POT)
        end.x += start.x > end.x + rightOfPot / 2 ? rightOfPot : leftOfPot;
    showMoneyMoveAnimation(amount, start, end, delay, engine::Color::white, 0, flights.add(amount, from, to));
}

void TableChips::showMoneyMoveAnimation(int64_t amount, engine::Vec2 from, engine::Vec2 to, float delay,
                                        engine::Color color, float hold, const ChipFlightPtr& chips) {
    const auto label = createFlyingChipLabel();
    label->setLabelColor(color);
    label->setString(shortAmount(amount));
    if (const StatePtr state = view.currentState())
        layHeapBeside(*label, amount, state->smallBlindOrBoot);
    label->setName("flying_chips");
    label->setPosition(from);
    label->setCascadeOpacity(true);
    layer.addChild(label, TableView::flyingZ);
    label->setOpacity(0);
    // Bets don't fade in, since they were already visible where they start. They disappear faster, since several can
    // land at the same place, where they would be unreadable.
    label->run(engine::sequence(engine::delay(delay), tell(chips, ChipFlight::FLIES), engine::fadeIn(chips ? 0 : 0.1f),
                                engine::moveTo(1, to), tell(chips, ChipFlight::HAS_LANDED), engine::delay(hold),
                                engine::fadeOut(chips ? 0.3f : 0.7f), engine::removeSelf()));
}

ChipFlightPtr TableChips::keepShareInPot(int64_t amount, int64_t winnerId) {
    return flights.add(amount, {ChipPlace::POT}, {ChipPlace::STACK, winnerId});
}

engine::Node* TableChips::showMoneyMoveAnimationV2(int64_t amount, const std::vector<HandPtr>& winners, int index,
                                                   const ProfilePicSprite* winnerSeat, const ChipFlightPtr& chips) {
    const StatePtr state = view.currentState();
    if (!state || !winnerSeat || winners.empty())
        return nullptr;
    const auto holder = createPotHolder(amount, false);
    if (!holder)
        return nullptr;
    updateChipHeap(addChipHeap(*holder), amount);
    const engine::Vec2 pot = view.getReferencePoint(VADHandClass::potId);
    const float width = holder->size().width;
    const auto fromMiddle = static_cast<float>(index) - static_cast<float>(winners.size() - 1) / 2;
    const float firstWait = winners.size() > 1 ? 0.3f : 0;
    const float step = flightShare * TableResult::getWinnerStep(winners.size());
    // The part of the pot lands in front of the winner, where their bets were. On the winner's picture, it would cover
    // the winning cards.
    const HandPtr winner = state->getHandById(winnerSeat->handId);
    engine::Vec2 end =
        winner ? view.getPositionForBetLabel(view.getGameManager(), state, winner, 0) : winnerSeat->position();
    if (end.x > winnerSeat->position().x + 1)
        end.x += besideCards * AppConfig::Ins().screenSize.width;
    holder->setName("pot_share");
    holder->setPosition(pot);
    layer.addChild(holder, TableView::flyingZ);
    if (chips)
        chips->state = ChipFlight::FLIES;
    holder->run(engine::sequence(engine::moveTo(0.3f, {pot.x + width * fromMiddle, pot.y}),
                                 engine::delay(index == 0 ? firstWait : static_cast<float>(index) * step),
                                 engine::call([] { GameSoundManager::getInstance().playEffect(wonPotSound); }),
                                 engine::together(engine::moveTo(1, end), engine::scaleTo(1, paidScale)),
                                 tell(chips, ChipFlight::HAS_LANDED), engine::easeIn(engine::fadeOut(1), lateFade),
                                 engine::removeSelf()));
    return holder;
}

void TableChips::doShowAllInAnimation(engine::Vec2 at) {
    GameSoundManager::getInstance().playEffect(allInSound);
    const StatePtr state = view.currentState();
    if (!state || !state->getHandById(VADHandClass::deckId) || !state->getHandById(VADHandClass::boardId))
        return;
    layer.run(engine::sequence(engine::delay(allInDelay), engine::call([this, at] {
                                   const auto chips =
                                       ZvUI::getAnimatedNodeFromTessel(allInFile, "animation0", false, true);
                                   if (!chips)
                                       return;
                                   chips->setPosition(at);
                                   layer.addChild(chips, TableView::effectZ);
                               })));
}
