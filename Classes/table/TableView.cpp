#include "Classes/table/TableView.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/table/GameManager.h"
#include "app_core/settings/AppConfig.h"

#include <array>

namespace {

struct SeatPlace {
    // Position of the player's picture, as a fraction of the screen.
    engine::Vec2 point;
    float scale;
    // Position of the stake label, as a fraction of the player's picture.
    engine::Vec2 stakeLabel;
};

// The seats of a table with nine, by relative seat: the player's own at the bottom, then up the left side, across the
// top and down the right side.
constexpr std::array<SeatPlace, 9> seatPlaces{{
    {{0.5f, 0.25f}, 0.9f, {0.5f, 1.1f}},
    {{0.25f, 0.25f}, 0.7f, {0.5f, 1.1f}},
    {{0.1f, 0.38f}, 0.7f, {1.5f, 1}},
    {{0.1f, 0.67f}, 0.7f, {1.5f, 0.1f}},
    {{0.3f, 0.78f}, 0.55f, {0.5f, -0.1f}},
    {{0.7f, 0.78f}, 0.55f, {0.5f, -0.1f}},
    {{0.9f, 0.67f}, 0.7f, {-0.5f, 0.1f}},
    {{0.9f, 0.38f}, 0.7f, {-0.5f, 1}},
    {{0.75f, 0.25f}, 0.7f, {0.5f, 1.1f}},
}};
// Used for seats that don't exist.
constexpr SeatPlace noPlace{{0, 0}, 0.55f, {0, 0}};

// Before the first state, seats are practically invisible.
constexpr float hiddenSeatScale = 0.01f;

constexpr float boardCardWidth = 125;

const SeatPlace& getSeatPlace(int relativeSeat) {
    const bool exists = relativeSeat >= 0 && static_cast<size_t>(relativeSeat) < seatPlaces.size();
    return exists ? seatPlaces[static_cast<size_t>(relativeSeat)] : noPlace;
}

engine::Vec2 onScreen(engine::Vec2 share) {
    const engine::Size screen = AppConfig::Ins().screenSize;
    return {share.x * screen.width, share.y * screen.height};
}

} // namespace

TableView::StatePtr TableView::currentState() const {
    return gameManager ? gameManager->currentGameState : nullptr;
}

TableView::StatePtr TableView::previousState() const {
    return gameManager && !hasMissedStates ? gameManager->previousGameState : nullptr;
}

int64_t TableView::getOwnHandId() const {
    return gameManager->getClientInfo()->sid;
}

TableView::HandPtr TableView::getOwnHand() const {
    const StatePtr state = currentState();
    return state ? state->getHandById(getOwnHandId()) : nullptr;
}

// Players and bets

int TableView::getRelativeTablePosIndex(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand) {
    const int seats = state->numberOfSeats;
    const auto own = state->getHandById(manager->getClientInfo()->sid);
    // Players who wait for new chips keep their view, so that the table doesn't rotate below the cards. Spectators see
    // it from the first free seat.
    const bool isSeatFree = manager->ownSeat >= 0 && !state->getHandAtTableIndex(manager->ownSeat);
    const int ownSeat = own          ? static_cast<int>(own->tableIndex)
                        : isSeatFree ? manager->ownSeat
                                     : std::max(state->getFirstEmptyTableIndex(), 0);
    const int difference = ownSeat + seats - static_cast<int>(hand->tableIndex);
    return seats == 0 ? difference : difference % seats;
}

engine::Vec2 TableView::getPositionForDealerTipBution() {
    return {0.5f, 0.5f};
}

engine::Vec2 TableView::getpositionForTableIndex(int, int relativeSeat) {
    return onScreen(getSeatPlace(relativeSeat).point);
}

engine::Vec2 TableView::getStakeLabelPlace(int relativeSeat) {
    return getSeatPlace(relativeSeat).stakeLabel;
}

engine::Vec2 TableView::getFoldAnimationPositionForTableIndex(int seats, int relativeSeat) {
    return getpositionForTableIndex(seats, relativeSeat);
}

engine::Vec2 TableView::getPositionForPlayerHandScoreText(int seats, int relativeSeat) {
    return getpositionForTableIndex(seats, relativeSeat);
}

float TableView::getRotationForBetLabel(const ManagerPtr&, const StatePtr&, const HandPtr&, int) {
    return 0;
}

float TableView::getScaleForBetLabel(const ManagerPtr&, const StatePtr&, const HandPtr&, int) {
    return 0.7f;
}

int64_t TableView::getBetOnTable(const VADHandClass& hand) const {
    return hand.getBetAmount(0);
}

float TableView::getProfilePicScaleForHand(const HandPtr& hand) {
    const StatePtr state = currentState();
    return state ? getSeatPlace(getRelativeTablePosIndex(gameManager, state, hand)).scale : hiddenSeatScale;
}

// Cards

float TableView::getScaleForHand(int64_t handId) {
    switch (handId) {
    case VADHandClass::dealerId:
        return 0.6f;
    case VADHandClass::deckId:
        return 0;
    case VADHandClass::boardId:
        return 0.5f;
    default:
        return gameManager && handId == getOwnHandId() ? 0.7f : 0.4f;
    }
}

engine::Vec2 TableView::getPositionForHand(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                           int set, int index, int count) {
    const engine::Size screen = AppConfig::Ins().screenSize;
    const float scale = getScaleForHand(hand->id);
    const auto at = static_cast<float>(index);
    const auto middle = static_cast<float>(count) / 2;

    if (hand->id >= 1) {
        const engine::Vec2 seat =
            getpositionForTableIndex(state->numberOfSeats, getRelativeTablePosIndex(manager, state, hand));
        const float rise = static_cast<float>(set) * screen.height / 5;
        if (index == -1)
            return {seat.x, seat.y + rise};
        const float step = screen.width / (hand->id == manager->getClientInfo()->sid ? 30 : 50);
        return {seat.x + screen.width / 100 + at * step + 90 * scale, seat.y + rise - 50 * scale};
    }
    switch (hand->id) {
    case VADHandClass::dealerId:
        return {screen.width / 2 + (at - middle) * screen.width / 20, 0.8f * screen.height};
    case VADHandClass::deckId:
        return {screen.width / 2, 0.7f * screen.height};
    case VADHandClass::potId:
        return {0.55f * screen.width + (at - middle) * screen.width / 20, 0.64f * screen.height};
    case VADHandClass::boardId:
        return {screen.width / 2 + (at + 0.5f - middle) * boardCardWidth * scale, 0.53f * screen.height};
    default:
        return {};
    }
}

float TableView::getRotationForHand(const HandPtr& hand, int cardId, int) {
    switch (hand->id) {
    case VADHandClass::dealerId:
    case VADHandClass::boardId:
        return 360;
    case VADHandClass::deckId:
        return 0;
    default:
        break;
    }
    // Fan out the player's cards.
    const auto index = static_cast<float>(hand->getIndexOfCard(cardId));
    return hand->getNumCards(0) < 3 ? index * 30 - 15 : index * 10 - 10;
}

engine::Color TableView::getColorForCard(const StatePtr&, const std::shared_ptr<VadCardClass>&, bool) {
    return engine::Color::white;
}

uint8_t TableView::getOpacityForCard(const StatePtr&, const std::shared_ptr<VadCardClass>&, bool) {
    return 255;
}

bool TableView::isCardMovableByTouch(const HandPtr&, int) {
    return false;
}

float TableView::getAnimationDelayForRound() {
    const StatePtr state = currentState();
    if (!state)
        return 0.1f;
    int cards = 0;
    for (const auto& hand : state->hands)
        if (hand->id > 0 || hand->id == VADHandClass::dealerId)
            cards += hand->getNumCardsInAllSets();
    return getAnimationDelayForEachCard() * static_cast<float>(cards);
}

engine::Vec2 TableView::getSeatPoint(const HandPtr& hand) {
    return getPositionForHand(gameManager, gameManager->currentGameState, hand, 0, -1, 0);
}

engine::Vec2 TableView::getReferencePoint(int64_t handId) {
    const StatePtr state = currentState();
    const HandPtr hand = state ? state->getHandById(handId) : nullptr;
    return hand ? getSeatPoint(hand) : engine::Vec2{};
}
