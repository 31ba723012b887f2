#include "Classes/table_games/poker/PokerCardLayer.h"

#include "Classes/cards/TableTime.h"
#include "Classes/rooms/PokerBot.h"
#include "Classes/rooms/PokerGameState.h"
#include "Classes/table/ChipLabel.h"
#include "Classes/table/GameManager.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvLabelWithBackground.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/ImageView.h"

namespace {

using ActionType = VadBetActionClass::ActionType;
using StatusText = VADHandClass::StatusText;

// The seats as the player sees them, clockwise from their own.
struct Seat {
    // The seat's position, as fractions of the screen.
    engine::Vec2 place;
    // Offset from the seat to the point where folded cards start.
    engine::Vec2 fold;
    // Offsets from the seat to the dealer's badge and to the bet, in widths of the player's picture.
    engine::Vec2 badge;
    engine::Vec2 bet;
};
constexpr Seat seats[] = {
    {{0.5f, 0.25f}, {0, 25}, {0.9f, 0.8f}, {0, 1.1f}},      {{0.2f, 0.25f}, {50, 50}, {0.9f, 0.8f}, {1, 1.2f}},
    {{0.09f, 0.5f}, {50, 0}, {1.05f, -0.75f}, {2, 0.1f}},   {{0.23f, 0.78f}, {50, -50}, {-0.45f, -1.2f}, {1, -1.15f}},
    {{0.77f, 0.78f}, {-50, -50}, {0, -1.2f}, {-1, -1.15f}}, {{0.9f, 0.5f}, {-50, 0}, {-1.3f, -0.5f}, {-1.8f, 0.1f}},
    {{0.8f, 0.25f}, {-50, 50}, {-0.9f, 0.8f}, {-1, 1.2f}},
};

// Returns the seat at this position, or null if poker tables don't have it.
const Seat* seatAt(int index) {
    return index >= 0 && index < static_cast<int>(std::size(seats)) ? &seats[index] : nullptr;
}

constexpr engine::Vec2 dealerTipPlace{0.5f, 0.78f};

constexpr float pictureWidth = 133;
constexpr float ownPictureScale = 0.75f;
constexpr float pictureScale = 0.6f;
// The width that an opponent's chips can have before their cards touch them, in units of the screen.
constexpr float roomForChips = 60;
// The edges of the area for the player's own chat lines, as distances from two pictures: that of the player, and that
// of their neighbour on the left. Between these, a line covers neither chips nor, if it has only two rows, cards.
constexpr float besidePicture = 82;
constexpr float besideNeighbour = 42;
constexpr float belowCards = 56;
// Distance between the bet labels of one player.
constexpr float betLabelStep = 50;

constexpr const char* badgeImage = "score_board_layer/dealer_icon_v2.png";
constexpr float badgeScale = 0.2f;
constexpr float badgeMoveSeconds = 0.5f;

// The ring that shows the time left for a turn closes this many milliseconds before the server's timeout.
constexpr int64_t turnReserveMs = 1000;

constexpr const char* droppingChips = "ingame_anim_call";
// Seconds until the first chip has landed on the bet.
constexpr float dropSeconds = 0.17f;

// If several players go all-in within this time, the sound is played only once.
constexpr int64_t allInSilenceSeconds = 5;

// How many cards make up each hand. The rest of the five are kickers.
constexpr std::pair<StatusText, size_t> cardsOfCategory[] = {
    {StatusText::RoyalFlush, 5}, {StatusText::fourOfAKind, 4},  {StatusText::FullHouse, 5}, {StatusText::Flush, 5},
    {StatusText::Straight, 5},   {StatusText::ThreeOfAKind, 3}, {StatusText::TwoPairs, 4},  {StatusText::Pair, 2},
};

engine::Vec2 onScreen(engine::Vec2 share) {
    const engine::Size screen = AppConfig::Ins().screenSize;
    return {share.x * screen.width, share.y * screen.height};
}

} // namespace

// Positions

engine::Vec2 PokerCardLayer::getPositionForDealerTipBution() {
    return onScreen(dealerTipPlace);
}

engine::Vec2 PokerCardLayer::getpositionForTableIndex(int, int relativeSeat) {
    const Seat* seat = seatAt(relativeSeat);
    return seat ? onScreen(seat->place) : engine::Vec2{};
}

engine::Vec2 PokerCardLayer::getFoldAnimationPositionForTableIndex(int, int relativeSeat) {
    const Seat* seat = seatAt(relativeSeat);
    return seat ? onScreen(seat->place) + seat->fold : engine::Vec2{};
}

float PokerCardLayer::getProfileScaleForTableIndex(int relativeSeat) const {
    return relativeSeat == 0 ? ownPictureScale : pictureScale;
}

float PokerCardLayer::getProfilePicScaleForHand(const HandPtr& hand) {
    return getProfileScaleForTableIndex(getRelativeTablePosIndex(gameManager, currentState(), hand));
}

engine::Rect PokerCardLayer::getChatArea(const HandPtr& hand) {
    if (hand->id != getOwnHandId())
        return {};
    const engine::Vec2 own = onScreen(seats[0].place);
    const engine::Vec2 neighbour = onScreen(seats[1].place);
    const float left = neighbour.x + besideNeighbour;
    return {left, 0, own.x - besidePicture - left, neighbour.y - belowCards};
}

engine::Vec2 PokerCardLayer::getPositionForPlayerHandScoreText(int, int relativeSeat) {
    const Seat* seat = seatAt(relativeSeat);
    if (!seat || !currentState())
        return {};
    return onScreen(seat->place) + seat->badge * (pictureWidth * getProfileScaleForTableIndex(relativeSeat));
}

engine::Vec2 PokerCardLayer::getPositionForDealerBadge(const HandPtr& hand) {
    const StatePtr state = currentState();
    if (!state)
        return {};
    return getPositionForPlayerHandScoreText(state->numberOfSeats, getRelativeTablePosIndex(gameManager, state, hand));
}

engine::Vec2 PokerCardLayer::getPositionForBetLabel(const ManagerPtr& manager, const StatePtr& state,
                                                    const HandPtr& hand, int index) {
    const int relativeSeat = getRelativeTablePosIndex(manager, state, hand);
    const Seat* seat = seatAt(relativeSeat);
    if (!seat)
        return {};
    return onScreen(seat->place) + seat->bet * (pictureWidth * getProfileScaleForTableIndex(relativeSeat)) +
           engine::Vec2{0, betLabelStep * static_cast<float>(index)};
}

engine::Vec2 PokerCardLayer::getPositionForBetChipsAnimation(const ManagerPtr&, const StatePtr&, const HandPtr& hand,
                                                             int index) {
    const ZvLabelWithBackground* label = getBetLabelFromMap(hand->id, index);
    return label ? getTopOfStack(*label) : engine::Vec2{};
}

// Players

void PokerCardLayer::updatePlayersUI() {
    if (!currentState())
        return;
    CardLayer::updatePlayersUI();
    updateDealerBadge();
}

void PokerCardLayer::updateDealerBadge() {
    const StatePtr state = currentState();
    const int tableIndex = static_cast<uint16_t>(state->dealerTableIndex);
    const HandPtr dealer = state->getHandAtTableIndex(tableIndex);
    const int seat = dealer ? getRelativeTablePosIndex(gameManager, state, dealer) : lastDealerSeat;
    if (tableIndex == lastDealerTableIndex && seat == lastDealerSeat)
        return;
    lastDealerTableIndex = tableIndex;
    lastDealerSeat = seat;
    if (!dealer)
        return;

    if (!dealerBadge) {
        const auto badge = engine::ImageView::create(badgeImage);
        badge->setPosition(onScreen({0.5f, 0.5f}));
        badge->setScale(badgeScale);
        badge->setName("dealer_badge");
        addChild(badge, betLabelZ);
        dealerBadge = badge;
    }
    dealerBadge->stopAll();
    dealerBadge->run(engine::moveTo(badgeMoveSeconds, getPositionForDealerBadge(dealer)));
}

ProfilePicSprite* PokerCardLayer::updateProfilePicAndUserName(const HandPtr& hand) {
    ProfilePicSprite* seat = CardLayer::updateProfilePicAndUserName(hand);
    if (!seat)
        return nullptr;
    if (seat->isOverlayEnabled() != hand->hasFolded())
        seat->setEnableOverlay(hand->hasFolded());
    if (hand->id != getOwnHandId())
        seat->widestAmount = roomForChips;
    return seat;
}

void PokerCardLayer::checkAndStartTimer(ProfilePicSprite* seat, const HandPtr& hand) {
    const StatePtr state = currentState();
    if (!state || !seat)
        return;
    if (state->phase != PokerPhase::betting || state->turnHandId != hand->id) {
        if (seat->isTimerRunning)
            seat->stopTimer();
        return;
    }
    if (tableSeats->startTurnTimer(*seat, state->betTimeout - turnReserveMs))
        showTurnAnimation(seat);
}

std::optional<CardLayer::OwnTurn> PokerCardLayer::getOwnTurn() const {
    auto own = getOwnTurnIn(PokerPhase::betting);
    if (own)
        own->sound = "sounds/your_turn2.mp3";
    return own;
}

void PokerCardLayer::checkAndShowRateApp() {
    // In other phases, the player has only got back a bet that nobody matched. That isn't a win.
    if (currentState()->phase == PokerPhase::result)
        GameUserPreferences::Inst().incrementIntegerForKey(GameUserPreferencesKeys::NUM_TIMES_POKER_WIN, 1);
}

// Cards

void PokerCardLayer::highlightCards() {
    const auto ids = getCardIdsToHighlightForUser();
    if (ids.empty() || tableCards->doCardsLieOpen())
        highlightConstantCardsWithIDs(ids);
}

std::vector<int16_t> PokerCardLayer::getCardIdsToHighlightForUser() const {
    const StatePtr state = currentState();
    if (!state || state->phase >= PokerPhase::showdown)
        return {};
    const HandPtr best = PokerBot::getScoreHandForHandID(state, getOwnHandId());
    if (!best)
        return {};
    const auto category = std::find_if(std::begin(cardsOfCategory), std::end(cardsOfCategory),
                                       [&best](const auto& row) { return row.first == best->statusText; });
    const auto cards = best->getCardList(0);
    std::vector<int16_t> ids;
    if (category == std::end(cardsOfCategory) || cards.size() < category->second)
        return ids;
    for (size_t i = 0; i < category->second; ++i)
        ids.push_back(cards[i]->id);
    return ids;
}

// Bets

void PokerCardLayer::showChipsStackAnimationForBetting() {
    const StatePtr state = currentState();
    const StatePtr before = previousState();
    if (!state || !before)
        return;
    for (const HandPtr& hand : state->getPlayerHandList()) {
        const HandPtr earlier = before->getHandById(hand->id);
        ZvLabelWithBackground* label = getBetLabelFromMap(hand->id, 0);
        if (!earlier || !label || hand->getBetAmount(0) <= earlier->getBetAmount(0))
            continue;
        if (engine::Node* old = label->child(droppingChips))
            old->removeFromParent();
        const auto chips = ZvUI::getAnimatedNodeFromTessel("csd_resources/ingame_anim_call.csb", "updown");
        if (!chips)
            continue;
        chips->setName(droppingChips);
        chips->setPosition(getPositionForBetChipsAnimation(gameManager, state, hand, 0));
        label->addChild(chips, flyingZ);
        // An existing label keeps the old amount until the chips have landed. The label of a new bet appears together
        // with its chips, so it needn't wait.
        const int64_t was = earlier->getBetAmount(0);
        if (was == 0)
            continue;
        const auto flight = tableChips->addFlight(hand->getBetAmount(0) - was, {ChipPlace::STACK, hand->id},
                                                  {ChipPlace::BET, hand->id});
        flight->state = ChipFlight::FLIES;
        chips->run(engine::sequence(engine::delay(dropSeconds),
                                    engine::call([flight] { flight->state = ChipFlight::HAS_LANDED; })));
    }
}

void PokerCardLayer::playSoundsBasedOnPreviousGameState() {
    const StatePtr state = currentState();
    const StatePtr before = previousState();
    if (!state || !before)
        return;

    for (const HandPtr& hand : state->getHands()) {
        const HandPtr earlier = before->getHandById(hand->id);
        if (!earlier)
            continue;
        const int64_t was = earlier->getBetAmount(0);
        const int64_t is = hand->getBetAmount(0);
        const ActionType action = hand->getBetState(0);
        if (is > was) {
            playSoundForBet(*hand, state->currentBet > before->currentBet);
        } else if (is < was) {
            collectBet(*hand, *earlier);
            GameSoundManager::getInstance().playEffect("sounds/aj_33557317_chip_transfer_drag.mp3");
        } else if (action != earlier->getBetState(0)) {
            if (action == ActionType::FOLD)
                showFoldAnimation(getFoldAnimationPositionForTableIndex(
                    state->numberOfSeats, getRelativeTablePosIndex(gameManager, state, hand)));
            if (action == ActionType::CHECK)
                GameSoundManager::getInstance().playEffect("sounds/double_check.mp3");
        }
    }
}

// Moves the player's bet into the pot. The part that nobody has matched is returned.
void PokerCardLayer::collectBet(const VADHandClass& hand, const VADHandClass& earlier) {
    const int64_t bet = earlier.getBetAmount(0) - hand.getBetAmount(0);
    const HandPtr result = currentState()->getscoreHand(hand.id);
    const int64_t won = result ? result->balance : 0;
    const int64_t returned = std::clamp<int64_t>(hand.balance - earlier.balance - won, 0, bet);
    tableChips->moveChips(bet - returned, {ChipPlace::BET, hand.id}, {ChipPlace::POT});
    tableChips->moveChips(returned, {ChipPlace::BET, hand.id}, {ChipPlace::STACK, hand.id});
}

void PokerCardLayer::playSoundForBet(const VADHandClass& hand, bool betLevelRose) {
    GameSoundManager& sounds = GameSoundManager::getInstance();
    if (hand.getBetState(0) != ActionType::ALLIN) {
        sounds.playEffect(betLevelRose ? "sounds/call2.mp3" : "sounds/call.mp3");
        return;
    }
    const int64_t now = tableSecs();
    if (now - lastAllInSoundTime <= allInSilenceSeconds)
        return;
    lastAllInSoundTime = now;
    sounds.playEffect("sounds/all_in.mp3");
}
