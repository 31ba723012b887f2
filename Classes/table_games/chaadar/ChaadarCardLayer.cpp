#include "Classes/table_games/chaadar/ChaadarCardLayer.h"

#include "Classes/cards/ChaadarHand.h"
#include "Classes/cards/GameText.h"
#include "Classes/rooms/ChaadarGameState.h"
#include "Classes/social/unused/SocialUserInfoPopup.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/TableToast.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/drawing/FillSprite.h"
#include "engine/widgets/ImageView.h"

namespace {

constexpr engine::Size designSize{1040, 608};

// The size of the board, which is the same in the states of every room.
constexpr int rowCount = 5;
constexpr int columnCount = 8;
constexpr engine::Size cardSize{116, 159};
constexpr engine::Size cellGap{12, 9};
constexpr float boardCardScale = 0.58f;
constexpr float ownCardScale = 0.55f;
constexpr float pictureScale = 0.5f;
constexpr float pictureWidth = 133 * pictureScale;

// Positions as fractions of the screen. The board is left of the middle, since the player's cards are on its right.
constexpr engine::Vec2 boardPlace{0.46f, 0.5f};
constexpr engine::Vec2 ownCardsPlace{0.9f, 0.15f};
constexpr engine::Vec2 deckPlace{0.5f, 0.9f};
constexpr engine::Vec2 dealerTipPlace{0.5f, 0.78f};
constexpr engine::Vec2 offScreen{0, -1000};

// The seats as the player sees them, clockwise from their own: two on each side of the board.
struct Seat {
    bool isRight;
    // The y position of the seat, as a fraction of the screen's height.
    float height;
    // Offset from the seat to the bet, in widths of the player's picture.
    engine::Vec2 bet;
};
constexpr Seat seats[] = {
    {true, 0.42f, {0, 0.99f}},
    {true, 0.65f, {0.5f, 1.05f}},
    {false, 0.65f, {1.6f, 0}},
    {false, 0.42f, {0, -1.15f}},
};
// Distances from the board's edges to the players' pictures.
constexpr float rightSeatGap = 101.6f;
constexpr float leftSeatGap = 66;
constexpr float betLabelStep = 50;

// The ring that shows the time left for a turn closes this many milliseconds before the server's timeout.
constexpr int64_t turnReserveMs = 2000;
// Turns are twice as long as at other tables, but the clock ticks for the same time.
constexpr float tickThresholdPercent = 75;
constexpr int scoreFontSize = 30;
// The width to which long scores shrink, in units of the screen. There are no cards next to them.
constexpr float roomForScore = 82;

// Seconds for the animation of a move that scores. Its lines are shown one after the other: the cells of a line light
// up while its name and points appear.
constexpr float secondsForLine = 2;
constexpr float nameDelay = 0.5f;
constexpr float fillSeconds = 1;
constexpr float filledSeconds = 0.5f;
constexpr float lineToastSeconds = 3;
// Duration of the message about a line if another line follows.
constexpr float shortToastSeconds = 0.9f;
constexpr float totalToastSeconds = 2;
constexpr float totalToastDelay = 0.5f;
// A message above the board has to fit between the menu's button on the left and the banners of quests in the middle.
constexpr float smallToastScale = 0.65f;
// Distance from the screen's upper edge to the middle of the message.
constexpr float smallToastInset = 28;
constexpr float menuSize = 66;
constexpr float bannerWidth = 530;

// The winner's glow is small, since the next seat is close.
constexpr float winnerGlowScale = 1.4f;

engine::Vec2 onScreen(engine::Vec2 share) {
    const engine::Size screen = AppConfig::Ins().screenSize;
    return {share.x * screen.width, share.y * screen.height};
}

const ChaadarHand* findBoard(const VADGameStateClass& state) {
    return dynamic_cast<const ChaadarHand*>(state.getHandById(VADHandClass::boardId).get());
}

} // namespace

bool ChaadarCardLayer::init() {
    if (!CardLayer::init())
        return false;
    initSignals();
    return true;
}

void ChaadarCardLayer::onExit() {
    cardTouchStartedConnection.disconnect();
    cardMovedConnection.disconnect();
    cardTouchEndedConnection.disconnect();
    CardLayer::onExit();
}

void ChaadarCardLayer::addBG() {
    CardLayer::addBG();
    const engine::Size screen = AppConfig::Ins().screenSize;
    if (const auto room = ZvUI::createNodeFromTessel("csd_resources/match3_bg.csb")) {
        room->setNormalizedPosition({0.5f, 0.5f});
        room->setScale(screen.width / designSize.width, screen.height / designSize.height);
        // Don't stretch the tray, since the cards on it keep their width.
        if (engine::Node* tray = ZvUI::findNodeWithName(room, "hand_tray"))
            tray->setScaleX(1 / room->scaleX());
        addChild(room);
    }
    const auto board = engine::ImageView::create("csd_resources/ui/chaadar/match3_bg.jpg");
    board->setPosition(onScreen(boardPlace));
    addChild(board);
    boardSprite = board;

    for (int cell = 0; cell < rowCount * columnCount; ++cell) {
        const auto frame = engine::Sprite::create();
        frame->setImageOrBox("csd_resources/ui/cards/cardhighlight_thick.png");
        const auto highlight = engine::FillSprite::create(frame);
        highlight->setScale(getScaleForHand(VADHandClass::boardId));
        highlight->setPosition(getCellCenter(cell));
        highlight->setVisible(false);
        addChild(highlight);
        cellHighlights.push_back(highlight);
    }

    const auto mark = engine::Sprite::create();
    mark->setImageOrBox("csd_resources/ui/cards/cardhighlight_thick.png");
    mark->setScale(getScaleForHand(VADHandClass::boardId));
    mark->setName("landing_mark");
    mark->setVisible(false);
    addChild(mark);
    landingMark = mark;
}

// Positions

engine::Vec2 ChaadarCardLayer::getPositionForTableCard(int rows, int columns, int row, int column) {
    const float scale = getScaleForHand(VADHandClass::boardId);
    const auto fromMiddle = [](int count, int index) {
        return static_cast<float>(index) - static_cast<float>(count - 1) / 2;
    };
    return onScreen(boardPlace) + engine::Vec2{(cardSize.width * scale + cellGap.width) * fromMiddle(columns, column),
                                               -(cardSize.height * scale + cellGap.height) * fromMiddle(rows, row)};
}

engine::Vec2 ChaadarCardLayer::getCellCenter(int cell) {
    return getPositionForTableCard(rowCount, columnCount, cell / columnCount, cell % columnCount);
}

int8_t ChaadarCardLayer::getTablePositionContainingPoint(engine::Vec2 point) {
    const auto state = std::dynamic_pointer_cast<ChaadarGameState>(currentState());
    if (!state)
        return -1;
    const engine::Size size = cardSize * getScaleForHand(VADHandClass::boardId);
    for (int cell = 0; cell < state->boardRows * state->boardColumns; ++cell) {
        const engine::Vec2 center = getPositionForTableCard(state->boardRows, state->boardColumns,
                                                            cell / state->boardColumns, cell % state->boardColumns);
        if (engine::Rect{center.x - size.width / 2, center.y - size.height / 2, size.width, size.height}.contains(
                point))
            return static_cast<int8_t>(cell);
    }
    return -1;
}

engine::Vec2 ChaadarCardLayer::getPositionForDealerTipBution() {
    return onScreen(dealerTipPlace);
}

engine::Vec2 ChaadarCardLayer::getpositionForTableIndex(int, int relativeSeat) {
    if (relativeSeat < 0 || relativeSeat >= static_cast<int>(std::size(seats)))
        return {};
    const Seat& seat = seats[relativeSeat];
    const float toEdge = boardSprite->size().width / 2;
    return onScreen({boardPlace.x, seat.height}) +
           engine::Vec2{seat.isRight ? toEdge + rightSeatGap : -toEdge - leftSeatGap, 0};
}

engine::Rect ChaadarCardLayer::getChatArea(const HandPtr& hand) {
    const engine::Size screen = AppConfig::Ins().screenSize;
    const float toEdge = boardSprite->size().width / 2;
    const float boardX = boardPlace.x * screen.width;
    const float height = screen.height - menuSize;
    if (getSeatPoint(hand).x < boardX)
        return {0, 0, boardX - toEdge, height};
    return {boardX + toEdge, 0, screen.width - boardX - toEdge, height};
}

engine::Vec2 ChaadarCardLayer::getPositionForBetLabel(const ManagerPtr& manager, const StatePtr& state,
                                                      const HandPtr& hand, int index) {
    const int relativeSeat = getRelativeTablePosIndex(manager, state, hand);
    if (relativeSeat < 0 || relativeSeat >= static_cast<int>(std::size(seats)))
        return {};
    return getpositionForTableIndex(state->numberOfSeats, relativeSeat) + seats[relativeSeat].bet * pictureWidth +
           engine::Vec2{0, betLabelStep * static_cast<float>(index)};
}

float ChaadarCardLayer::getScaleForHand(int64_t handId) {
    // Show only the cards on the board and the player's own cards. The scale of all others is 0.
    if (handId == VADHandClass::boardId)
        return boardCardScale;
    return gameManager && handId == getOwnHandId() ? ownCardScale : 0;
}

float ChaadarCardLayer::getProfilePicScaleForHand(const HandPtr&) {
    return pictureScale;
}

engine::Vec2 ChaadarCardLayer::getCenterPositionForCards(const HandPtr& hand) {
    if (hand->id == VADHandClass::deckId)
        return onScreen(deckPlace);
    return hand->id == getOwnHandId() ? onScreen(ownCardsPlace) : engine::Vec2{};
}

engine::Vec2 ChaadarCardLayer::getPositionForHand(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                                  int, int index, int) {
    const auto cards = hand->getCardList(0);
    const bool hasCard = index >= 0 && static_cast<size_t>(index) < cards.size();
    const auto* laidOut = dynamic_cast<const ChaadarHand*>(hand.get());
    const int at = hasCard && laidOut ? laidOut->getPositionForCard(cards[static_cast<size_t>(index)]->id) : 0;
    if (hand->id >= 1) {
        if (!hasCard || hand->id != getOwnHandId())
            return getpositionForTableIndex(state->numberOfSeats, getRelativeTablePosIndex(manager, state, hand));
        // The player's own cards form a block of two by two. The first card is at the lower left.
        const engine::Size step = cardSize * getScaleForHand(hand->id);
        const int row = at / 2;
        return getCenterPositionForCards(hand) + engine::Vec2{step.width * (static_cast<float>(at % 2) - 0.5f),
                                                              step.height * (static_cast<float>(row) - 0.5f)};
    }
    if (!hasCard || hand->id == VADHandClass::potId)
        return offScreen;
    return hand->id == VADHandClass::boardId ? getCellCenter(at) : getCenterPositionForCards(hand);
}

// Players and cards

ProfilePicSprite* ChaadarCardLayer::updateProfilePicAndUserName(const HandPtr& hand) {
    ProfilePicSprite* seat = CardLayer::updateProfilePicAndUserName(hand);
    if (!seat)
        return nullptr;
    // Mark the player's own seat, since all seats look alike at this table.
    if (hand->id == getOwnHandId()) {
        seat->setUserNameOrState(translated("You"), hand->getBetState(0));
        seat->setNameStandingOut();
    }
    seat->setBottomLabelMode(ProfilePicSprite::EBottomLabelMode::SCORE_WITH_PREFIX);
    seat->isAmountBesideBadge = true;
    seat->setBottomLabelFontSize(scoreFontSize);
    seat->widestAmount = roomForScore;
    seat->setScore(static_cast<int>(hand->getScore(0)));
    seat->tickThresholdPercent = tickThresholdPercent;
    return seat;
}

void ChaadarCardLayer::checkAndStartTimer(ProfilePicSprite* seat, const HandPtr& hand) {
    const StatePtr state = currentState();
    if (!state || !seat)
        return;
    if (state->phase != ChaadarPhase::turn || state->turnHandId != hand->id) {
        if (seat->isTimerRunning)
            seat->stopTimer();
        return;
    }
    tableSeats->startTurnTimer(*seat, state->betTimeout - turnReserveMs);
}

std::optional<CardLayer::OwnTurn> ChaadarCardLayer::getOwnTurn() const {
    return getOwnTurnIn(ChaadarPhase::turn);
}

// Shows the card that an opponent has just placed. In their hand it was face down and had a substitute id. Find it by
// comparing the hand before and after the move (the first difference is where the card was), and replace its id with
// the real one.
void ChaadarCardLayer::openPlacedCard() {
    const StatePtr state = currentState();
    const StatePtr before = previousState();
    const HandPtr mover = before ? before->getHandById(before->turnHandId) : nullptr;
    const HandPtr board = state ? state->getHandById(VADHandClass::boardId) : nullptr;
    if (!mover || mover->getNumCards(0) == 0 || !board || board->getNumCards(0) == 0)
        return;
    const int placed = board->cardSets[0].back()->id;
    const HandPtr holder = before->getHandHavingCard(placed);
    if (!holder || holder->id != VADHandClass::deckId)
        return;
    const auto held = mover->getCardList(0);
    const HandPtr now = state->getHandById(mover->id);
    const auto left = now ? now->getCardList(0) : VADHandClass::CardSet();
    const auto same = [](const auto& a, const auto& b) { return a->id == b->id; };
    const auto gap = std::ranges::mismatch(held, left, same).in1;
    tableCards->exchangeCards((gap == held.end() ? held.back() : *gap)->id, placed);
}

void ChaadarCardLayer::updateCards() {
    openPlacedCard();
    CardLayer::updateCards();
    const StatePtr state = currentState();
    if (!state)
        return;
    for (CardSprite* card : tableCards->all())
        card->setName(card->touchSignalsEnabled ? "own_card" : "");
    if (isOwnTurn())
        return;
    // Cards in hands and in the deck take their position immediately. Only those on the board are seen moving.
    for (const HandPtr& hand : state->hands) {
        if (hand->id <= 0 && hand->id != VADHandClass::deckId)
            continue;
        for (const auto& set : hand->cardSets)
            for (const auto& card : set)
                if (CardSprite* sprite = tableCards->find(card->id))
                    sprite->moveToFinalTransformInstantly();
    }
}

// While it's the player's turn, highlights their cards to show that they can be moved.
void ChaadarCardLayer::highlightCards() {
    std::vector<int16_t> movable;
    if (isOwnTurn())
        if (const HandPtr own = getOwnHand())
            for (const auto& card : own->getCardList(0))
                movable.push_back(static_cast<int16_t>(card->id));
    highlightConstantCardsWithIDs(movable);
}

void ChaadarCardLayer::updateMoneyInPreferences() {
    tellEntry(AppConfig::Ins().numericSystem);
}

void ChaadarCardLayer::updateSocialUserInfoPopup(SocialUserInfoPopup* popup) {
    popup->hideAllBottomStats();
}

// The score of a move

void ChaadarCardLayer::showWinnerAnimations() {
    const StatePtr state = currentState();
    if (!state)
        return;
    if (state->phase == ChaadarPhase::ending && isPhaseNew())
        showWinners();
    const auto& lines = state->scoreHands;
    const ChaadarHand* board = findBoard(*state);
    if (state->phase != ChaadarPhase::scoring || lines.empty() || !board ||
        std::exchange(announcedCards, board->getNumCards(0)) == board->getNumCards(0))
        return;

    int64_t total = 0;
    float delay = 0;
    for (const HandPtr& line : lines) {
        total += line->getScore(0);
        // If the state is late, the lines would last into the next turn, so only announce their total.
        if (!previousState() && lines.size() > 1)
            continue;
        showLine(*line, delay, lines.size() == 1, line == lines.back());
        delay += secondsForLine;
    }
    if (lines.size() > 1)
        showTableToast(translated("Total") + ": " + Utils::int64ToString(total), totalToastSeconds,
                       delay + totalToastDelay, EToastStyle::TOP_STRIP);
}

void ChaadarCardLayer::showWinners() {
    const auto players = currentState()->getPlayerHandList();
    const auto points = [](const HandPtr& hand) { return hand->getScore(0); };
    if (players.empty())
        return;
    const int64_t most = points(*std::ranges::max_element(players, {}, points));
    for (const HandPtr& hand : players)
        if (points(hand) == most)
            showWinnerAnimationOnProfile(getProfilePicWithHandId(hand->id), winnerGlowScale);
    GameSoundManager::getInstance().playEffect("sounds/positive4.mp3");
}

void ChaadarCardLayer::showLine(const VADHandClass& line, float delay, bool isOnlyOne, bool isLast) {
    const ChaadarHand* board = findBoard(*currentState());
    for (const auto& card : line.getCardList(0))
        if (board)
            highlightCell(board->getPositionForCard(card->id), delay);

    // If the move has completed only one line, the next player's turn comes immediately, and they need to see the whole
    // board. So show the message above it.
    const engine::Size screen = AppConfig::Ins().screenSize;
    const float toastEnd = (screen.width - bannerWidth) / 2;
    const engine::Vec2 toastPlace =
        isOnlyOne ? engine::Vec2{toastEnd, screen.height - smallToastInset} : engine::Vec2{};
    const float toastDelay = delay + nameDelay;
    const engine::RefPtr<engine::Node> toast = showTableToast(
        translated(GameText::getTextForScore(line.statusText)) + " +" + Utils::int64ToString(line.getScore(0)),
        isLast ? lineToastSeconds : shortToastSeconds, toastDelay, EToastStyle::NOTICE, !isOnlyOne, {}, toastPlace,
        EToastAnimType::FLOAT_UP);
    if (!toast)
        return;
    if (isOnlyOne) {
        toast->setAnchor({1, 0.5f});
        toast->setScale(std::min(smallToastScale, (toastEnd - menuSize) / toast->size().width));
    }
    if (line.statusText != VADHandClass::StatusText::CHAADAR_Combo)
        return;
    run(engine::sequence(engine::delay(toastDelay), engine::call([this, toast] {
                             GameSoundManager::getInstance().playEffect("sounds/positive2.mp3");
                             ZvAnimationUtils::addWinParticleEffectWithHearts(this, toast->position());
                         })));
}

void ChaadarCardLayer::highlightCell(int cell, float delay) {
    if (cell < 0 || static_cast<size_t>(cell) >= cellHighlights.size())
        return;
    engine::FillSprite* highlight = cellHighlights[static_cast<size_t>(cell)];
    highlight->setPercent(0);
    highlight->run(engine::sequence(engine::delay(delay), engine::show(), engine::progress(fillSeconds, 0, 100),
                                    engine::delay(filledSeconds), engine::hide()));
}
