#include "Classes/table_games/teen_patti/TeenPattiCardLayer.h"

#include "Classes/cards/TeenPattiGameState.h"
#include "Classes/cards/TeenPattiHand.h"
#include "Classes/table/GameManager.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/GameSoundManager.h"

namespace {

// The seats as the player sees them, clockwise from their own.
struct Seat {
    // The seat's position, as fractions of the screen.
    engine::Vec2 place;
    // Offset from the seat to the bet, in widths of the player's picture.
    engine::Vec2 bet;
};
constexpr Seat seats[] = {
    {{0.5f, 0.2f}, {0, 1.1f}},        {{0.12f, 0.33f}, {2, 0.5f}},       {{0.2f, 0.73f}, {0.7f, -1.15f}},
    {{0.8f, 0.73f}, {-0.6f, -1.15f}}, {{0.86f, 0.33f}, {-1.45f, 0.75f}},
};

// Returns the seat at this position, or null if Teen Patti tables don't have it.
const Seat* seatAt(int index) {
    return index >= 0 && index < static_cast<int>(std::size(seats)) ? &seats[index] : nullptr;
}

constexpr float pictureWidth = 133;
constexpr float ownPictureScale = 0.75f;
constexpr float pictureScale = 0.6f;
// Scale of all players' pictures until the first state arrives, since it isn't known before which is the player's own.
constexpr float strangePictureScale = 0.5f;
// Distance between the bet labels of one player.
constexpr float betLabelStep = 50;

constexpr float ownCardScale = 0.7f;
constexpr float cardScale = 0.4f;
constexpr float tableCardScale = 0.6f;
constexpr float ownCardRise = 20;
// The width that an opponent's chips can have before their cards cover them, in units of the screen.
constexpr float roomForChips = 57;

constexpr engine::Color jokerTint{125, 255, 125, 255};

// Seconds between two dealt cards.
constexpr float dealPause = 0.07f;
// The ring that shows the time left for a turn closes this many milliseconds before the server's timeout.
constexpr int64_t turnReserveMs = 1000;

} // namespace

TeenPattiCardLayer::TeenPattiStatePtr TeenPattiCardLayer::getState() const {
    return std::dynamic_pointer_cast<TeenPattiGameState>(currentState());
}

TeenPattiCardLayer::TeenPattiStatePtr TeenPattiCardLayer::getEarlierState() const {
    return std::dynamic_pointer_cast<TeenPattiGameState>(previousState());
}

// Positions

engine::Vec2 TeenPattiCardLayer::getpositionForTableIndex(int, int relativeSeat) {
    const Seat* seat = seatAt(relativeSeat);
    const engine::Size screen = AppConfig::Ins().screenSize;
    return seat ? engine::Vec2{seat->place.x * screen.width, seat->place.y * screen.height} : engine::Vec2{};
}

float TeenPattiCardLayer::getProfilePicScaleForHand(const HandPtr& hand) {
    const StatePtr state = currentState();
    if (!state)
        return strangePictureScale;
    return getRelativeTablePosIndex(gameManager, state, hand) == 0 ? ownPictureScale : pictureScale;
}

engine::Vec2 TeenPattiCardLayer::getPositionForBetLabel(const ManagerPtr& manager, const StatePtr& state,
                                                        const HandPtr& hand, int index) {
    const int relativeSeat = getRelativeTablePosIndex(manager, state, hand);
    const Seat* seat = seatAt(relativeSeat);
    if (!seat)
        return {};
    return getpositionForTableIndex(state->numberOfSeats, relativeSeat) +
           seat->bet * (pictureWidth * getProfilePicScaleForHand(hand)) +
           engine::Vec2{0, betLabelStep * static_cast<float>(index)};
}

engine::Vec2 TeenPattiCardLayer::getPositionForHand(const ManagerPtr& manager, const StatePtr& state,
                                                    const HandPtr& hand, int set, int index, int count) {
    const engine::Vec2 usual = CardLayer::getPositionForHand(manager, state, hand, set, index, count);
    const bool isRaised = index >= 0 && hand->id >= 1 && getRelativeTablePosIndex(manager, state, hand) == 0;
    return isRaised ? usual + engine::Vec2{0, ownCardRise} : usual;
}

float TeenPattiCardLayer::getScaleForHand(int64_t handId) {
    switch (handId) {
    case VADHandClass::dealerId:
    case VADHandClass::boardId:
        return tableCardScale;
    case VADHandClass::deckId:
        return 0;
    default:
        return gameManager && handId == getOwnHandId() ? ownCardScale : cardScale;
    }
}

float TeenPattiCardLayer::getAnimationDelayForEachCard() {
    return dealPause;
}

// Cards

engine::Color TeenPattiCardLayer::getColorForCard(const StatePtr& state, const std::shared_ptr<VadCardClass>& card,
                                                  bool faceUp) {
    const auto table = std::dynamic_pointer_cast<TeenPattiGameState>(state);
    const bool isJoker = table && std::ranges::count(table->jokerCardIds, card->id) > 0;
    return isJoker && faceUp ? jokerTint : engine::Color::white;
}

// Players

ProfilePicSprite* TeenPattiCardLayer::updateProfilePicAndUserName(const HandPtr& hand) {
    ProfilePicSprite* seat = CardLayer::updateProfilePicAndUserName(hand);
    if (!seat)
        return nullptr;
    if (seat->isOverlayEnabled() != hand->hasFolded())
        seat->setEnableOverlay(hand->hasFolded());
    seat->setMoneyInHandVisible(true);
    if (hand->id != getOwnHandId())
        seat->widestAmount = roomForChips;
    if (const auto player = std::dynamic_pointer_cast<TeenPattiHand>(hand))
        seat->setSeen(player->cardsSeen && player->getNumCards(0) > 0);
    return seat;
}

void TeenPattiCardLayer::checkAndStartTimer(ProfilePicSprite* seat, const HandPtr& hand) {
    const TeenPattiStatePtr state = getState();
    if (!state || !seat)
        return;
    // Players who are asked for a side show have half the time to answer.
    const bool isAsked = state->phase == TeenPattiPhase::sideShowAsked && state->sideShowHandId == hand->id;
    const bool hasTurn = isAsked || (state->phase == TeenPattiPhase::betting && state->turnHandId == hand->id);
    if (hasTurn) {
        const int64_t time = isAsked ? state->betTimeout / 2 : state->betTimeout;
        tableSeats->startTurnTimer(*seat, time - turnReserveMs);
    } else if (seat->isTimerRunning) {
        GameSoundManager::getInstance().playEffect("sounds/check.mp3");
        seat->stopTimer();
    }

    // During a side show, the cards of these two players are compared. Both get a spinner.
    if (state->phase == TeenPattiPhase::sideShowAccepted &&
        (hand->id == state->turnHandId || hand->id == state->sideShowHandId))
        seat->showSpinnerAnimation();
    else
        seat->hideSpinnerAnimation();
}

std::optional<CardLayer::OwnTurn> TeenPattiCardLayer::getOwnTurn() const {
    const TeenPattiStatePtr state = getState();
    if (!state || state->phase != TeenPattiPhase::sideShowAsked || state->sideShowHandId != getOwnHandId())
        return getOwnTurnIn(TeenPattiPhase::betting);
    // Another player, who holds the turn, waits for the answer.
    const HandPtr asking = state->getHandById(state->turnHandId);
    return OwnTurn{asking ? asking->turnStartTime : 0};
}

void TeenPattiCardLayer::checkAndShowRateApp() {
    GameUserPreferences::Inst().incrementIntegerForKey(GameUserPreferencesKeys::NUM_TIMES_TEENPATTI_WIN, 1);
}
