#include "Classes/table_games/blackjack/BlackJackCardLayer.h"
#include "Classes/rooms/Phases.h"

#include "Classes/rooms/BlackJackGameState.h"
#include "Classes/rooms/BlackJackHand.h"
#include "Classes/rooms/BlackjackGameStateUtils.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/table/ChipLabel.h"
#include "Classes/table/GameManager.h"
#include "Classes/table_games/blackjack/BlackJackCardLayerTesselUtils.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Text.h"

#include <numbers>
#include <set>

namespace {

constexpr const char* tableFile = "csd_resources/ui/blackjack_v2/Layer_BlackjackV2.csb";
constexpr const char* betLabelFile = "csd_resources/layer_chip_value_holder_blackjack.csb";

// Positions of the players' pictures as fractions of the screen, clockwise from the player's own.
constexpr engine::Vec2 seatPlaces[] = {{0.5f, 0.25f}, {0.18f, 0.3f}, {0.85f, 0.3f}};

// These are relative to the scale that the scene file gives to the place of a row.
constexpr float cardScale = 0.45f;
constexpr float cardStep = 20;
// More cards than these would reach an opponent's picture, so their row grows only towards the middle of the table.
constexpr float centredCards = 4;
constexpr float cardWidth = 52;
constexpr float betLabelDistance = 50;
constexpr float halfCard = 36;
// How far the dealer's second card rises while the dealer looks at it.
constexpr float peekRise = 20;

// The distances from a player's picture within which their chat lines cover no cards and no bets.
constexpr float besideOwnPicture = 62;
constexpr float belowNeighbour = 72;
constexpr float besideCards = 60;
// Height of the upper right corner, where the league's bar would hide them.
constexpr float leagueHeight = 116;

constexpr float seatScale = 0.45f;
constexpr float actingSeatScale = 0.585f;

constexpr engine::Color lostCardTint{100, 100, 100, 255};
constexpr uint8_t lostCardOpacity = 100;

// The ring that shows the time left for a turn closes this many milliseconds before the server's timeout.
constexpr int64_t turnReserveMs = 1000;

using ActionType = VadBetActionClass::ActionType;

bool isActing(int32_t phase) {
    return phase == BlackJackPhase::turn || phase == BlackJackPhase::action || phase == BlackJackPhase::bust ||
           phase == BlackJackPhase::afterBust;
}

// Returns whether the game waits for a decision of this player.
bool isWaitedFor(const VADGameStateClass& state, const BlackJackHand& hand) {
    const ActionType decision = hand.getBetState(0);
    switch (state.phase) {
    case BlackJackPhase::betting:
        return decision != ActionType::SIT_OUT && decision != ActionType::DEAL && decision != ActionType::STAND;
    case BlackJackPhase::insurance:
        return hand.isAskedForInsurance();
    case BlackJackPhase::turn:
        return decision != ActionType::SIT_OUT && state.turnHandId == hand.id;
    default:
        return false;
    }
}

std::shared_ptr<BlackJackGameState> asBlackJack(const std::shared_ptr<VADGameStateClass>& state) {
    return std::dynamic_pointer_cast<BlackJackGameState>(state);
}

float scaleOf(const engine::Node* row) {
    return row ? row->scaleX() : 1;
}

// Returns the scale with which a hand's cards fit their place. Rows with more cards than it has room for are smaller.
float crowdedScale(const VADHandClass& hand, bool isPlaceWide) {
    const auto widthOf = [](size_t cards) { return cardWidth + cardStep * (static_cast<float>(cards) - 1); };
    size_t most = isPlaceWide ? 7 : 5;
    const float room = widthOf(most);
    for (const auto& set : hand.cardSets)
        most = std::max(most, set.size());
    return room / widthOf(most);
}

} // namespace

BlackJackCardLayer::BlackJackCardLayer() = default;
BlackJackCardLayer::~BlackJackCardLayer() = default;

void BlackJackCardLayer::addBG() {
    const auto table = ZvUI::getAnimatedNodeFromTessel(tableFile, "");
    if (!table)
        return;
    sceneRoot = table;
    // Centre the scene, which is wider than most screens. Its height always fits.
    table->setPosition((AppConfig::Ins().screenSize.width - table->size().width) / 2, 0);
    for (size_t seat = 0; seat < handRowNodes.size(); ++seat) {
        const std::string name = "position_node_set_" + std::to_string(seat);
        handRowNodes[seat] = {ZvUI::findNodeWithName(table, name + "_0_0"),
                              ZvUI::findNodeWithName(table, name + "_1_0"),
                              ZvUI::findNodeWithName(table, name + "_1_1")};
    }
    dealerCardNode = ZvUI::findNodeWithName(table, "card_position_node_dealer");
    deckCardNode = ZvUI::findNodeWithName(table, "card_position_node_deck");
    if (engine::Node* guide = ZvUI::findOptional(table, "delete_me"))
        guide->removeFromParent();
    ZvUI::translateAndFit(table);
    addChild(table);
    preloadEffects();
}

void BlackJackCardLayer::preloadEffects() {
    const auto& files = BlackJackCardLayerTesselUtils::getInstance();
    for (const std::string& path :
         {files.getPathCSBForBlackjackAnim(), files.getPathCSBForAllInAnim(), files.getPathCSBForLoseTagAnim(),
          files.getPathCSBForDealerBustAnim(), files.getPathCSBForWinTagAnim(), files.getPathCSBForBustTagAnim(),
          files.getPathCSBForChipIncreaseOnBetAnim(), files.getPathCSBForPushTagAnim(),
          files.getPathCSBForCardCounter(), files.getPathCSBForCallouts(), std::string(betLabelFile)})
        if (const auto effect = ZvUI::createNodeFromTessel(path))
            loadedEffects.push_back(effect);
}

void BlackJackCardLayer::onEnter() {
    initSignalConnections();
    CardLayer::onEnter();
}

void BlackJackCardLayer::initSignalConnections() {
    if (gameManager)
        betActionConnection =
            gameManager->onUserActionSent.connect([this](ActionType action) { onLocalAction(action); });
}

void BlackJackCardLayer::onLocalAction(ActionType action) {
    updateCardCounterOnHands();
    // Only these two actions add chips to the bet.
    if (action == ActionType::CHANGE_BET_AMOUNT || action == ActionType::DOUBLEDOWN)
        showChipAnimationInCaseOfBetIncrease(true);
    updateCallouts(true);
}

void BlackJackCardLayer::update(float dt) {
    if (hasNewGameState && currentState()) {
        updateCardPlaces();
        updateInsuranceStamps();
        updateBlackjackStamps();
        updateCardCounterOnHands();
        showAllInAnims();
        showMoneyMoveAnimationForBust();
        showChipAnimationInCaseOfBetIncrease(false);
        showDealerBustAnim();
        updateHandPointers();
        updateCallouts(false);
    }
    CardLayer::update(dt);
}

int BlackJackCardLayer::getSeat(const HandPtr& hand) const {
    return getRelativeTablePosIndex(gameManager, currentState(), hand);
}

BlackJackCardLayer::StatusText BlackJackCardLayer::getResult(const HandPtr& scoreHand, int set) {
    return scoreHand ? static_cast<StatusText>(scoreHand->getBetState(set)) : StatusText::NONE;
}

bool BlackJackCardLayer::isWin(StatusText result) {
    return BlackJackHand::getPhaseOfOutcome(result) == BlackJackPhase::winners;
}

// Positions

engine::Vec2 BlackJackCardLayer::getpositionForTableIndex(int, int relativeSeat) {
    if (relativeSeat < 0 || relativeSeat >= static_cast<int>(std::size(seatPlaces)))
        return {};
    const engine::Size screen = AppConfig::Ins().screenSize;
    const engine::Vec2 share = seatPlaces[relativeSeat];
    return {share.x * screen.width, share.y * screen.height};
}

engine::Node* BlackJackCardLayer::getRow(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                         int set) const {
    if (hand->id == VADHandClass::dealerId)
        return dealerCardNode;
    if (!manager || !state || hand->id < 1)
        return nullptr;
    const auto seat = static_cast<size_t>(getRelativeTablePosIndex(manager, state, hand));
    if (seat >= handRowNodes.size())
        return nullptr;
    const bool isSplit = hand->cardSets.size() == 2;
    return handRowNodes[seat][isSplit ? (set == 0 ? 1 : 2) : 0];
}

float BlackJackCardLayer::getRowScale(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                      int set) const {
    const engine::Node* row = getRow(manager, state, hand, set);
    if (!row)
        return 1;
    const bool isPlaceWide = row == dealerCardNode || row == handRowNodes[0][0];
    return row->scaleX() * crowdedScale(*hand, isPlaceWide);
}

engine::Vec2 BlackJackCardLayer::getPositionForHand(const ManagerPtr& manager, const StatePtr& state,
                                                    const HandPtr& hand, int set, int index, int count) {
    const auto placeOf = [](const engine::Node* node) {
        return node && node->parent() ? node->parent()->toWorld(node->position()) : engine::Vec2{};
    };
    const auto at = static_cast<float>(index);
    const auto cards = static_cast<float>(count);
    const engine::Node* row = getRow(manager, state, hand, set);
    const float step = cardStep * getRowScale(manager, state, hand, set);
    if (hand->id == VADHandClass::dealerId) {
        const bool isPeeking = index == 1 && state->phase == BlackJackPhase::peek;
        return placeOf(row) + engine::Vec2{step * (at - cards / 2), isPeeking ? peekRise : 0};
    }
    if (hand->id == VADHandClass::deckId)
        return placeOf(deckCardNode);
    if (hand->id < 1)
        return {};

    const int seat = getRelativeTablePosIndex(manager, state, hand);
    if (index == -1)
        return sceneRoot ? BlackJackCardLayerTesselUtils::getInstance().getPositionForProfilePic(sceneRoot, seat)
                         : engine::Vec2{};
    if (!row)
        return {};
    // Don't rotate the row of the player's own cards, even if the scene file rotates its place.
    const float angle = seat == 0 ? 0 : row->rotation() * std::numbers::pi_v<float> / 180;
    const engine::Vec2 direction{std::cos(angle), -std::sin(angle)};
    constexpr float inwards[] = {0, 1, -1};
    const float shift = inwards[static_cast<size_t>(seat)] * std::max(0.0f, cards - centredCards) / 2;
    return placeOf(row) + direction * (step * (at - (cards - 1) / 2 + shift));
}

float BlackJackCardLayer::getRotationForHand(const HandPtr& hand, int, int set) {
    const engine::Node* row = getRow(gameManager, currentState(), hand, set);
    return row ? row->rotation() : 0;
}

float BlackJackCardLayer::getScaleForHand(int64_t handId) {
    if (handId == VADHandClass::deckId || handId == VADHandClass::boardId)
        return 0.4f;
    const StatePtr state = currentState();
    const HandPtr hand = state ? state->getHandById(handId) : nullptr;
    return hand ? cardScale * getRowScale(gameManager, state, hand, 0) : cardScale;
}

engine::Rect BlackJackCardLayer::getChatArea(const HandPtr& hand) {
    const engine::Size screen = AppConfig::Ins().screenSize;
    const engine::Vec2 picture = getSeatPoint(hand);
    switch (getSeat(hand)) {
    case 0:
        return {0, 0, picture.x - besideOwnPicture, picture.y + belowNeighbour};
    case 1:
        return {0, 0, picture.x + besideCards, screen.height};
    default:
        return {picture.x - besideCards, 0, screen.width - picture.x + besideCards, screen.height - leagueHeight};
    }
}

engine::Vec2 BlackJackCardLayer::getPointAtCards(const HandPtr& hand, int set, engine::Vec2 offset) {
    // Larger cards need more room below the point.
    offset.y += halfCard * (scaleOf(getRow(gameManager, currentState(), hand, set)) - 1);
    const float angle = -getRotationForHand(hand, 1, 0) * std::numbers::pi_v<float> / 180;
    return getPositionForHand(gameManager, currentState(), hand, set, 0, 2) +
           engine::Vec2{offset.x * std::cos(angle) - offset.y * std::sin(angle),
                        offset.x * std::sin(angle) + offset.y * std::cos(angle)};
}

engine::Vec2 BlackJackCardLayer::getPositionForBetIncreaseAnim(const ManagerPtr& manager, const StatePtr& state,
                                                               const HandPtr& hand, int set) {
    constexpr float rises[] = {0, 20, -20};
    const auto seat = static_cast<size_t>(getRelativeTablePosIndex(manager, state, hand));
    return getPositionForBetLabel(manager, state, hand, set) +
           engine::Vec2{-20, seat < std::size(rises) ? rises[seat] : 0};
}

engine::Vec2 BlackJackCardLayer::getPositionForHandPointer(const ManagerPtr& manager, const StatePtr& state,
                                                           const HandPtr& hand, int set) {
    constexpr engine::Vec2 offsets[] = {{0, 130}, {130, 130}, {-50, 120}};
    const auto seat = static_cast<size_t>(getRelativeTablePosIndex(manager, state, hand));
    return getPositionForHand(manager, state, hand, set, 0, 1) +
           (seat < std::size(offsets) ? offsets[seat] : engine::Vec2{});
}

// Cards

void BlackJackCardLayer::updateCardPlaces() {
    std::array<bool, 3> isSplit{};
    for (const HandPtr& hand : currentState()->getPlayerHandList())
        if (const auto seat = static_cast<size_t>(getSeat(hand)); seat < isSplit.size())
            isSplit[seat] = hand->cardSets.size() == 2;
    for (size_t seat = 0; seat < isSplit.size(); ++seat)
        for (size_t row = 0; row < handRowNodes[seat].size(); ++row)
            if (engine::Node* frame = handRowNodes[seat][row])
                frame->setVisible(isSplit[seat] == (row > 0));
}

engine::Color BlackJackCardLayer::getColorForCard(const StatePtr& state, const std::shared_ptr<VadCardClass>& card,
                                                  bool) {
    const HandPtr hand = state ? state->getHandHavingCard(card->id) : nullptr;
    const bool isOut =
        hand &&
        (hand->getBetState(hand->getSetIndexOfCard(card->id)) == ActionType::BUST ||
         (state->getscoreHand(hand->id) && BlackjackGameStateUtils::areAllSetsLoseForHand(asBlackJack(state), hand)));
    return isOut ? lostCardTint : engine::Color::white;
}

uint8_t BlackJackCardLayer::getOpacityForCard(const StatePtr& state, const std::shared_ptr<VadCardClass>& card,
                                              bool faceUp) {
    const HandPtr hand = state ? state->getHandHavingCard(card->id) : nullptr;
    const bool isOut =
        hand && (hand->getBetState(0) == ActionType::SIT_OUT || getColorForCard(state, card, faceUp) == lostCardTint);
    return isOut ? lostCardOpacity : 255;
}

// Players

float BlackJackCardLayer::getProfilePicScaleForHand(const HandPtr& hand) {
    const StatePtr state = currentState();
    const bool acts = state && isActing(state->phase) && state->turnHandId == hand->id &&
                      !BlackjackGameStateUtils::areAllSetsBustedForHand(asBlackJack(state), hand);
    return acts ? actingSeatScale : seatScale;
}

void BlackJackCardLayer::updatePlayersUI() {
    CardLayer::updatePlayersUI();
    updatePlaceYourBetUI(false);
}

ProfilePicSprite* BlackJackCardLayer::updateProfilePicAndUserName(const HandPtr& hand) {
    const auto state = asBlackJack(currentState());
    ProfilePicSprite* seat = state ? CardLayer::updateProfilePicAndUserName(hand) : nullptr;
    if (!seat)
        return nullptr;
    const bool isOut = hand->getBetState(0) == ActionType::SIT_OUT ||
                       BlackjackGameStateUtils::areAllSetsBustedForHand(state, hand) ||
                       BlackjackGameStateUtils::areAllSetsLoseForHand(state, hand);
    if (seat->isOverlayEnabled() != isOut)
        seat->setEnableOverlay(isOut);
    seat->isAmountBesideBadge = true;
    seat->setBottomLabelFontSize(35);
    seat->setBottomLabelBGMargin({100, 30});
    return seat;
}

void BlackJackCardLayer::checkAndStartTimer(ProfilePicSprite* seat, const HandPtr& hand) {
    const StatePtr state = currentState();
    if (!seat || !state || !gameManager->previousGameState)
        return;
    if (isWaitedFor(*state, static_cast<const BlackJackHand&>(*hand)))
        tableSeats->startTurnTimer(*seat, state->betTimeout - turnReserveMs);
    else if (seat->isTimerRunning)
        seat->stopTimer();
}

std::optional<CardLayer::OwnTurn> BlackJackCardLayer::getOwnTurn() const {
    const StatePtr state = currentState();
    // The first player to act already holds the turn before the turns begin, so check the phase too.
    if (!getOwnHand() || !isActing(state->phase) || state->turnHandId != getOwnHandId())
        return std::nullopt;
    // Drawing a card restarts the timer, but it doesn't begin a new turn. Players have one turn in each round, so it's
    // identified by when the round's betting began.
    const HandPtr dealer = state->getHandById(VADHandClass::dealerId);
    return OwnTurn{.number = dealer ? dealer->turnStartTime : 0,
                   .vibrationSeconds = 0.5f,
                   .isOpen = state->phase == BlackJackPhase::turn};
}

void BlackJackCardLayer::checkAndShowRateApp() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const int64_t wins = preferences.getIntegerForKey(GameUserPreferencesKeys::NUM_TIMES_BLACKJACK_WIN, 1);
    preferences.setIntegerForKey(GameUserPreferencesKeys::NUM_TIMES_BLACKJACK_WIN, wins + 1);
}

// Bets

engine::RefPtr<engine::Node> BlackJackCardLayer::createBetLabel() {
    return ZvUI::getAnimatedNodeFromTessel(betLabelFile, "");
}

void BlackJackCardLayer::setAmountOnBetLabel(int64_t amount, engine::Node* label) {
    auto* text = ZvUI::find<engine::Text>(label, "chip_amount_value_text");
    if (!text)
        return;
    text->setString(amount == 0 ? "" : shortAmount(amount));
    ZvUI::scaleToFitUITextUsingComExtension(text, true);
}

void BlackJackCardLayer::updateBetLabels() {
    const StatePtr state = currentState();
    if (!state)
        return;
    std::set<int> stale;
    for (const auto& entry : betNodes)
        stale.insert(entry.first);
    for (const HandPtr& hand : state->hands) {
        if (hand->id < 1)
            continue;
        for (int set = 0; set < static_cast<int>(hand->cardSets.size()); ++set) {
            const int key = getKey(hand, set);
            stale.erase(key);
            engine::Node*& label = betNodes[key];
            if (!label) {
                const auto fresh = createBetLabel();
                if (!fresh) {
                    betNodes.erase(key);
                    continue;
                }
                ZvUI::findAndSetNodeVisible(fresh, "travel_point_holder", false);
                addChild(fresh, betLabelZ);
                label = fresh;
            }
            label->setPosition(getPositionForBetLabel(gameManager, state, hand, set));
            label->setRotation(getRotationForBetLabel(gameManager, state, hand, set));
            label->setScale(getScaleForBetLabel(gameManager, state, hand, set));
            const int64_t amount = hand->getBetAmount(set);
            setAmountOnBetLabel(amount, label);
            ZvUI::setSpriteTextureRecursive(label, "coin", getChipStackPicture(amount, state->smallBlindOrBoot));
            label->setVisible(amount != 0 && shouldBetLabelBeVisible(hand->id, set));
        }
    }
    for (const int key : stale) {
        betNodes[key]->removeFromParent();
        betNodes.erase(key);
    }
}

bool BlackJackCardLayer::shouldBetLabelBeVisible(int64_t handId, int set) const {
    const StatePtr state = currentState();
    const HandPtr scoreHand = state ? state->getscoreHand(handId) : nullptr;
    const int32_t payPhase = BlackJackHand::getPhaseOfOutcome(getResult(scoreHand, set));
    return payPhase < 0 || state->phase < payPhase || state->phase > BlackJackPhase::clearing;
}

engine::Vec2 BlackJackCardLayer::getPositionForBetLabel(const ManagerPtr& manager, const StatePtr& state,
                                                        const HandPtr& hand, int set) {
    const float distance = betLabelDistance * scaleOf(getRow(manager, state, hand, set));
    const float angle = getRotationForHand(hand, 1, set) * std::numbers::pi_v<float> / 180;
    return getPositionForHand(manager, state, hand, set, 0, 1) -
           engine::Vec2{std::sin(angle), std::cos(angle)} * distance;
}

float BlackJackCardLayer::getRotationForBetLabel(const ManagerPtr&, const StatePtr&, const HandPtr& hand, int set) {
    return getRotationForHand(hand, 1, set);
}

float BlackJackCardLayer::getScaleForBetLabel(const ManagerPtr&, const StatePtr&, const HandPtr&, int) {
    return 0.8f;
}
