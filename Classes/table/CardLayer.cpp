#include "Classes/table/CardLayer.h"

#include "Classes/cards/Chips.h"
#include "Classes/cards/VADGameStateClass.h"
#include "Classes/platform/AdsHelper.h"
#include "Classes/rooms/Phases.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/table/ChipLabel.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/InGameTableLayer.h"
#include "Classes/table/TableLedger.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "Classes/world_tour/FameSystemController.h"
#include "Classes/world_tour/FameSystemUIHelper.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/SagaMapUIUtils.h"
#include "app_core/content/CDNAssetManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/ZvComExtensionData.h"
#include "app_core/ui_core/ZvLabelWithBackground.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/AnalyticsDataHelper.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/files/Files.h"
#include "engine/scenefile/Timeline.h"
#include "engine/widgets/Button.h"

namespace {

constexpr const char* potHolderFile = "csd_resources/layer_chip_value_holder.csb";
constexpr const char* chipStackFile = "csd_resources/game_room_animation2/ingame_chips_stack.csb";
constexpr const char* chipAmount = "chip_amount_value_text";
constexpr const char* travelPointAmount = "travel_point_value_text";
// Position of the heap of chips, relative to the amount.
constexpr engine::Vec2 heapPlace{-100, 0};

// Position of the pot before the first state, as a fraction of the screen.
constexpr engine::Vec2 firstPotPlace{0.9f, 0.13f};
constexpr int cardsZ = 100;
constexpr int mostCards = 1000;
constexpr int deckSize = 52;

// Size of the plate below a player's picture, which shows their chips.
constexpr engine::Size moneyPlateMinSize{150, 0};
constexpr engine::Size moneyPlateMargin{100, 30};
constexpr float minorBadgeScale = 0.8f;
// Minimum length of an id from the social network. Players with a shorter one have no picture there.
constexpr size_t shortestSocialId = 4;

// Phases in which this layer deals or shuffles cards, or hides or shows the pot. Each list contains the phases of all
// games.
constexpr int32_t dealingPhases[] = {PokerPhase::created,      BlackJackPhase::dealing, BlackJackPhase::dealt,
                                     PokerPhase::betweenHands, PokerPhase::betting,     TeenPattiPhase::dealt};
constexpr int32_t shufflingPhases[] = {PokerPhase::betweenHands, TeenPattiPhase::betweenRounds};
constexpr int32_t emptyPotPhases[] = {PokerPhase::betweenHands, TeenPattiPhase::betweenRounds, TeenPattiPhase::result};
constexpr int32_t fullPotPhases[] = {PokerPhase::betting, TeenPattiPhase::betting};
constexpr int32_t adCountingPhase = BlackJackPhase::dealing;
// Cards that are closer than this to their target count as already dealt.
constexpr float atPlace = 1;

template <size_t Size>
bool contains(const int32_t (&phases)[Size], int32_t phase) {
    return std::ranges::find(phases, phase) != std::end(phases);
}

std::string shortPoints(int64_t points) {
    return Utils::getShortStringFromInt64(points, 5, AppConfig::Ins().numericSystem);
}

int64_t worldTourLocation() {
    return SagaMapManager::getInstance().currentLocationId;
}

} // namespace

CardLayer::CardLayer() = default;
CardLayer::~CardLayer() = default;

bool CardLayer::init() {
    if (!ZvLayer::init())
        return false;
    const auto cards = engine::Node::create();
    addChild(cards, cardsZ);
    cardsNode = cards;
    // Load the deck now, since that would take too long in the frame that shows the first state.
    for (int id = 1; id <= deckSize; ++id)
        freshCards.push_back(makeCard(id));
    addBG();
    addPotHolder();
    updateCards();
    hasNewGameState = false;
    startUpdates();
    return true;
}

void CardLayer::update(float dt) {
    if (gameManager && hasNewGameState)
        refresh();
    if (gameManager && !cardsAreTold && doCardsLieOpen())
        tellWhatCardsShow();
    if (chipFlights.takeNews() && currentState())
        showWhereChipsLie();
    if (gameManager)
        ownTurnReminder.update(getProfilePicWithHandId(getOwnHandId()));
    ZvLayer::update(dt);
    hasNewGameState = false;
}

void CardLayer::refresh() {
    if (tableBackgroundLayer)
        tableBackgroundLayer->updateTeenPattiLocationTableImage(true, gameManager->currentGameState);
    AdsHelper::Ins().checkAndShowAds();
    endResultIfOver();
    showWinnerAnimations();
    showCardShuffleAnimation();
    updatePlayersUI();
    updatePot();
    checkAndSetPotVisible();
    updateCards();
    showChipsStackAnimationForBetting();
    highlightCards();
    updateBetLabels();
    playSoundsBasedOnPreviousGameState();
    showGameStateRelatedToastMessages();
    updateMoneyInPreferences();
    checkAndAddFutureEventForIncompleteSitngoGameInbetweenGame();
    updateUserQuests();
    showDealerChatMessage();
    showAllPlayerHandScoreTextOnEveryAllIn();
    cardsAreTold = false;
}

// The result stays visible when the table is cleared, until new cards are dealt.
void CardLayer::endResultIfOver() {
    if (currentState()->scoreHands.empty() && currentState()->getNumberOfNonFoldedHands() > 0)
        tellResult(nullptr);
}

void CardLayer::tellResult(std::function<void()> show) {
    resultToTell = std::move(show);
    for (const auto& node : std::exchange(resultNodes, {}))
        node->removeFromParent();
}

void CardLayer::keepForResult(engine::Node* node) {
    if (node)
        resultNodes.emplace_back(node);
}

void CardLayer::tellWhatCardsShow() {
    cardsAreTold = true;
    highlightCards();
    showAllPlayerHandScoreTextOnEveryAllIn();
    gameManager->onCardsLieOpen();
    if (const auto show = std::exchange(resultToTell, nullptr))
        show();
}

CardLayer::StatePtr CardLayer::currentState() const {
    return gameManager ? gameManager->currentGameState : nullptr;
}

int64_t CardLayer::getOwnHandId() const {
    return gameManager->getClientInfo()->sid;
}

CardLayer::HandPtr CardLayer::getOwnHand() const {
    const StatePtr state = currentState();
    return state ? state->getHandById(getOwnHandId()) : nullptr;
}

bool CardLayer::isOwnTurnNew(int32_t phase) {
    const HandPtr own = getOwnHand();
    return own && currentState()->phase == phase && currentState()->turnHandId == own->id &&
           std::exchange(lastOwnTurn, own->turnStartTime) != own->turnStartTime;
}

// Seats

ProfilePicSprite* CardLayer::getProfilePicWithHandId(int64_t handId) const {
    const auto found = std::ranges::find(profilePics, handId, &ProfilePicSprite::handId);
    return found == profilePics.end() ? nullptr : *found;
}

void CardLayer::updatePlayersUI() {
    const StatePtr state = currentState();
    if (!state)
        return;
    for (const auto& hand : state->hands) {
        if (hand->id < 1)
            continue;
        ProfilePicSprite* seat = updateProfilePicAndUserName(hand);
        seat->setMoneyInHand(hand->balance);
        showStack(*seat);
        seat->setScale(getProfilePicScaleForHand(hand));
        checkAndStartTimer(seat, hand);
    }
    std::erase_if(profilePics, [&](ProfilePicSprite* seat) {
        const bool left = !state->getHandById(seat->handId);
        if (left)
            seat->removeFromParent();
        return left;
    });
}

ProfilePicSprite* CardLayer::updateProfilePicAndUserName(const HandPtr& hand) {
    if (!currentState())
        return nullptr;
    const auto clients = gameManager->getClientList();
    const auto client = clients->getClient(hand->id);
    ProfilePicSprite* seat = getProfilePicWithHandId(hand->id);
    if (!seat)
        seat = addSeat(hand, client);

    const bool isOwn = hand->id == getOwnHandId();
    updatePicture(*seat, hand, client);
    seat->playTickSound = isOwn;
    seat->setPosition(getSeatPoint(hand));
    seat->setUserNameOrState(clients->getNameForClientId(hand->id),
                             hand->getBetState(gameManager->currentGameState->turnSetIndex));
    if (client && !(isOwn && fameLevelUpRunning))
        updateFameBadge(*seat, *client);
    return seat;
}

ProfilePicSprite* CardLayer::addSeat(const HandPtr& hand, const std::shared_ptr<ClientInfo>& client) {
    const auto seat = ProfilePicSprite::create(1);
    seat->setVIP(client && client->isVIP);
    seat->setScale(0.8f);
    seat->handId = hand->id;
    // Capturing `this` is safe, since the seat can't outlive this layer, its parent.
    seat->addTouchEventListener([this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
    seat->giftButton->setName("gift_button");
    seat->addGiftClickListener([this](engine::Widget* sender) { giftButtonClicked(sender); });
    profilePics.push_back(seat);
    addChild(seat);

    const int relativeSeat = getRelativeTablePosIndex(gameManager, gameManager->currentGameState, hand);
    seat->setNormalizedPostionForOnStakeLabel(getStakeLabelPlace(relativeSeat));
    seat->setBottomLabelBGMinSize(moneyPlateMinSize);
    seat->setBottomLabelBGMargin(moneyPlateMargin);
    seat->setBottomLabelBGVisible(true);
    seat->setBottomLabelNormalizedPosition({0.5f, 0});
    seat->updateBottomLabel();
    return seat;
}

void CardLayer::updatePicture(ProfilePicSprite& seat, const HandPtr& hand, const std::shared_ptr<ClientInfo>& client) {
    if (client && !client->getCDNProfilePicID().empty()) {
        seat.fallbackPicId = ProfilePicSprite::placeholderPicId;
        seat.setCdnProfilePicID(client->getCDNProfilePicID());
    } else if (client && client->fbId.size() >= shortestSocialId) {
        seat.fallbackPicId = ProfilePicSprite::placeholderPicId;
        seat.setFacebookProfilePicID(client->fbId);
    } else if (hand->id == getOwnHandId()) {
        seat.setBundledProfilePicID(
            GameUserPreferences::Inst().getIntegerForKey(GameUserPreferencesKeys::KEY_PROFILE_PIC_ID, 1));
    } else if (client) {
        seat.setBundledProfilePicID(static_cast<int>(client->getFinalProfilePicIdToShow()));
    }
}

void CardLayer::updateFameBadge(ProfilePicSprite& seat, const ClientInfo& client) {
    seat.setFameBadgeVisible(true);
    if (seat.handId == getOwnHandId()) {
        seat.setMinorLevelFameBadgeScale(minorBadgeScale);
        updateMyFamePointsLevel();
        return;
    }
    const int64_t points = FameSystemController::getInstance().getFamePointsToShowForOpponent(
        client.famePoints, static_cast<int>(client.level));
    const auto level = DbCurrencyLevel::getLevelByAmount(ECurrency::FAMEPOINTS, points);
    if (!level)
        return;
    const FameSystemUIHelper& fame = FameSystemUIHelper::getInstance();
    seat.setFameBadgeImagePath(fame.getBadgeImagePathForLevel(level->levelId),
                               fame.getMinorlevelBadgeImagePathForLevel(level->levelId));
    seat.setMinorLevelFameBadgeScale(minorBadgeScale);
}

bool CardLayer::startTurnTimer(ProfilePicSprite& seat, int64_t milliseconds) const {
    const int64_t start = currentState()->turnHeardMicros;
    if (seat.isTimerRunning && seat.timerStartMicros == start)
        return false;
    seat.startTimer(static_cast<float>(milliseconds) / 1000, start);
    return true;
}

void CardLayer::updateMyFamePointsLevel() {
    if (!gameManager || fameLevelUpRunning)
        return;
    if (ProfilePicSprite* seat = getProfilePicWithHandId(getOwnHandId())) {
        const FameSystemUIHelper& fame = FameSystemUIHelper::getInstance();
        seat->setFameBadgeImagePath(fame.getMajorBadgeImagePathForSelf(false),
                                    fame.getMinorBadgeImagePathForSelf(false));
    }
}

void CardLayer::disableTimerForClientHand() {
    if (ProfilePicSprite* seat = gameManager ? getProfilePicWithHandId(getOwnHandId()) : nullptr)
        seat->stopTimer();
}

// Background and pot

void CardLayer::addBG() {
    const auto background = InGameTableLayer::create();
    if (!background)
        return;
    addChild(background);
    tableBackgroundLayer = background;
}

void CardLayer::addPotHolder() {
    const auto holder = createPotHolder(0, 0, worldTourLocation() >= 0);
    if (!holder)
        return;
    holder->setVisible(false);
    addChild(holder);
    potHolder = holder;
    potChipsStack = addChipHeap(*holder);
    const engine::Size screen = AppConfig::Ins().screenSize;
    holder->setPosition(firstPotPlace.x * screen.width, firstPotPlace.y * screen.height);
}

engine::RefPtr<engine::Node> CardLayer::createPotHolder(int64_t amount, int64_t travelPoints, bool showTravelPoints) {
    const auto holder = ZvUI::getAnimatedNodeFromTessel(potHolderFile, "");
    if (!holder)
        return nullptr;
    holder->setScale(0.8f);
    ZvUI::setuiTextRecursive(holder, chipAmount, Ecurrency_amountToShortString(amount, ECurrency::COIN, false), false,
                             true);
    ZvUI::findAndSetNodeVisible(holder, "travel_point_holder", showTravelPoints);
    if (showTravelPoints) {
        ZvUI::setuiTextRecursive(holder, travelPointAmount, shortPoints(travelPoints), false, true);
        if (worldTourLocation() > 0)
            SagaMapUIUtils::replaceTravelPointIconRecursive(holder, worldTourLocation());
    }
    return holder;
}

engine::Node* CardLayer::addChipHeap(engine::Node& holder) {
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

void CardLayer::updatePot() {
    const StatePtr state = currentState();
    const HandPtr pot = state ? state->getHandById(VADHandClass::potId) : nullptr;
    if (!potHolder || !pot)
        return;
    const int64_t amount = chipFlights.count({ChipPlace::POT}, pot->balance);
    potHolder->setPosition(getSeatPoint(pot));
    ZvUI::setuiTextRecursive(potHolder, chipAmount, Ecurrency_amountToShortString(amount, ECurrency::COIN, true), false,
                             true);
    if (worldTourLocation() >= 0)
        ZvUI::setuiTextRecursive(potHolder, travelPointAmount,
                                 shortPoints(SagaMapManager::getInstance().getPointsForPotWin(amount)), false, true);
    updateChipHeap(potChipsStack, amount);
}

void CardLayer::updateChipHeap(engine::Node* heap, int64_t amount) {
    if (!heap)
        return;
    heap->setVisible(amount != 0);
    if (amount == 0)
        return;
    const StatePtr state = currentState();
    const int64_t buyIn = std::max(state->minBuyIn, state->maxBuyIn);
    // From each of these amounts on, the heap is one step higher.
    const int64_t steps[] = {buyIn / 10, buyIn / 5, buyIn / 2, buyIn, addChips(buyIn, buyIn)};
    const auto height = std::ranges::count_if(steps, [&](int64_t step) { return amount >= step; });
    ZvUI::changeVisualStateWithAnimation(heap, chipStackFile, static_cast<int>(height));
}

void CardLayer::checkAndSetPotVisible() {
    const StatePtr state = currentState();
    if (!potHolder || !state)
        return;
    if (contains(emptyPotPhases, state->phase))
        potHolder->setVisible(false);
    else if (contains(fullPotPhases, state->phase))
        potHolder->setVisible(true);
    if (shuffleAnimNode)
        shuffleAnimNode->setVisible(contains(shufflingPhases, state->phase));
}

void CardLayer::setPotVisible(bool visible) {
    if (potHolder)
        potHolder->setVisible(visible);
}

// Cards

engine::RefPtr<CardSprite> CardLayer::makeCard(int cardId) {
    const auto card = CardSprite::create(cardId);
    if (!card)
        return nullptr;
    card->setBackTexture(CDNAssetManager::getInstance().replacePathWithDownloadedPath(cardBackImage));
    card->setTag(cardId);
    return card;
}

CardSprite* CardLayer::addCardWithId(int cardId) {
    const StatePtr state = currentState();
    if (!state)
        return nullptr;
    const auto index = static_cast<size_t>(cardId - 1);
    engine::RefPtr<CardSprite> card = index < freshCards.size() ? std::exchange(freshCards[index], nullptr) : nullptr;
    if (!card)
        card = makeCard(cardId);
    if (!card)
        return nullptr;
    cardsNode->addChild(card);
    if (const HandPtr deck = state->getHandById(VADHandClass::deckId))
        card->setPosition(getPositionForHand(gameManager, state, deck, 0, 0, 1));
    card->setScale(getScaleForHand(VADHandClass::deckId));
    return card;
}

void CardLayer::updateCards() {
    const StatePtr state = currentState();
    if (!state)
        return;
    turnCardsInPlace(*state);
    const float round = getAnimationDelayForRound();
    const bool isDealing = contains(dealingPhases, state->phase);
    float dealt = 0;
    for (const auto& hand : state->hands) {
        const bool isDealtTo = isDealing && (hand->id > 0 || hand->id == VADHandClass::dealerId);
        for (int set = 0; set < static_cast<int>(hand->cardSets.size()); ++set) {
            const auto& cards = hand->cardSets[static_cast<size_t>(set)];
            const int count = static_cast<int>(cards.size());
            for (int i = 0; i < count; ++i) {
                const auto& card = cards[static_cast<size_t>(i)];
                CardSprite* sprite = findOrAddCard(card->id);
                if (!sprite)
                    continue;
                const engine::Vec2 target = getPositionForHand(gameManager, state, hand, set, i, count);
                const engine::Vec2 way = target - sprite->position();
                float delay = 0;
                if (isDealtTo && std::abs(way.x) > atPlace && std::abs(way.y) > atPlace) {
                    // Deal a first card to everybody before the second ones.
                    dealt += getAnimationDelayForEachCard();
                    delay = dealt + static_cast<float>(i) * round;
                }
                sprite->setFinalPosition(target, delay);
                sprite->finalZOrder = std::trunc(target.x * 10);
                sprite->finalRotation = getRotationForHand(hand, card->id, set);
                updateCardLook(*sprite, hand, card, delay);
            }
        }
    }
    if (std::exchange(instantCardMovePending, false))
        moveAllCardsToFinalTransformInstantly();
}

CardSprite* CardLayer::findOrAddCard(int cardId) {
    engine::Node* card = cardsNode->childByTag(cardId);
    return card ? static_cast<CardSprite*>(card) : addCardWithId(cardId);
}

// The server sends a card's real id only to players who may see the card. All others receive a stand-in id, and to them
// the real card seems to be in the deck. When a card is opened or closed, its id therefore changes. The sprites of both
// ids then swap their cards, so that the card turns in place instead of moving from or to the deck.
void CardLayer::turnCardsInPlace(const VADGameStateClass& state) {
    const auto before = std::exchange(lyingCards, {});
    for (const auto& hand : state.hands) {
        if (hand->id == VADHandClass::deckId)
            continue;
        for (size_t set = 0; set < hand->cardSets.size(); ++set) {
            const auto& cards = hand->cardSets[set];
            for (size_t i = 0; i < cards.size(); ++i) {
                const std::tuple spot(hand->id, static_cast<int>(set), static_cast<int>(i));
                const int cardId = lyingCards[spot] = cards[i]->id;
                const auto earlier = before.find(spot);
                if (earlier != before.end() &&
                    VadCardClass::isStandIn(earlier->second) != VadCardClass::isStandIn(cardId))
                    exchangeCards(earlier->second, cardId);
            }
        }
    }
}

void CardLayer::exchangeCards(int cardId, int otherId) {
    const auto rename = [](engine::Node* picture, int id) {
        if (!picture)
            return;
        picture->setTag(id);
        static_cast<CardSprite*>(picture)->becomeCard(id, !VadCardClass::isStandIn(id));
    };
    engine::Node* picture = cardsNode->childByTag(cardId);
    engine::Node* other = cardsNode->childByTag(otherId);
    rename(picture, otherId);
    rename(other, cardId);
}

void CardLayer::updateCardLook(CardSprite& sprite, const HandPtr& hand, const std::shared_ptr<VadCardClass>& card,
                               float delay) {
    const StatePtr state = currentState();
    const bool faceUp = state->isCardOpenTo(getOwnHandId(), *hand, *card);
    sprite.isBoardCard = hand->id == VADHandClass::boardId;
    sprite.setfinalScale(getScaleForHand(hand->id));
    sprite.setfinalFaceUp(faceUp, delay);
    sprite.setColor(getColorForCard(state, card, faceUp));
    sprite.setOpacity(getOpacityForCard(state, card, faceUp));
    // Players who have folded keep their cards until the next deal. The cards are darkened like the player.
    sprite.setInShade(hand->id > 0 && hand->hasFolded());
    sprite.touchSignalsEnabled = isCardMovableByTouch(hand, card->id);
    sprite.setTouchMode(sprite.touchSignalsEnabled ? engine::ETouchMode::SINGLE : engine::ETouchMode::OFF);
}

bool CardLayer::doCardsLieOpen() const {
    return std::ranges::all_of(cardsNode->children(), [](const auto& child) {
        const auto* card = dynamic_cast<const CardSprite*>(child.get());
        return !card || !card->getFinalFaceUp() || card->isTurned();
    });
}

void CardLayer::moveAllCardsToFinalTransformInstantly() {
    for (const auto& child : cardsNode->children())
        if (auto* card = dynamic_cast<CardSprite*>(child.get()); card && card->tag() >= 0 && card->tag() < mostCards)
            card->moveToFinalTransformInstantly();
}

// Bets

int CardLayer::getBetLabelKey(int64_t handId, int index) const {
    const StatePtr state = currentState();
    const HandPtr hand = state ? state->getHandById(handId) : nullptr;
    return hand ? index + 100 * getRelativeTablePosIndex(gameManager, state, hand) : -1;
}

ZvLabelWithBackground* CardLayer::getBetLabelFromMap(int64_t handId, int index) const {
    const auto found = betLabels.find(getBetLabelKey(handId, index));
    return found == betLabels.end() ? nullptr : found->second;
}

void CardLayer::setBetLabelInMap(ZvLabelWithBackground* label, int64_t handId, int index) {
    if (const int key = getBetLabelKey(handId, index); key >= 0)
        betLabels[key] = label;
}

void CardLayer::updateBetLabels() {
    const StatePtr state = currentState();
    if (!state)
        return;
    std::set<int> stale;
    for (const auto& entry : betLabels)
        stale.insert(entry.first);
    for (const auto& hand : state->hands) {
        if (hand->id <= 0)
            continue;
        // All card sets of a hand show the bet of its first set.
        const int64_t amount = chipFlights.count({ChipPlace::BET, hand->id}, getBetOnTable(*hand));
        const std::string text = amount == 0 ? "" : Ecurrency_amountToShortString(amount, ECurrency::COIN, false);
        for (int set = 0; set < static_cast<int>(hand->cardSets.size()); ++set) {
            stale.erase(getBetLabelKey(hand->id, set));
            ZvLabelWithBackground* label = getBetLabelFromMap(hand->id, set);
            if (!label) {
                const auto fresh = createBetLabel();
                addChild(fresh, betLabelZ);
                setBetLabelInMap(fresh, hand->id, set);
                label = fresh;
            }
            label->setPosition(getPositionForBetLabel(gameManager, state, hand, set));
            label->setRotation(getRotationForBetLabel(gameManager, state, hand, set));
            label->setScale(getScaleForBetLabel(gameManager, state, hand, set));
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

int64_t CardLayer::getBetOnTable(const VADHandClass& hand) const {
    return hand.getBetAmount(0);
}

// Flying chips

void CardLayer::showWhereChipsLie() {
    for (ProfilePicSprite* seat : profilePics)
        showStack(*seat);
    updatePot();
    updateBetLabels();
}

void CardLayer::showStack(ProfilePicSprite& seat) {
    seat.setMoneyUnderway(seat.moneyInHand - chipFlights.count({ChipPlace::STACK, seat.handId}, seat.moneyInHand));
}

// Ratings, entry fees and quests

void CardLayer::updateMoneyInPreferences() {
    if (gameManager->ledger().takeNews().gained > 0)
        checkAndShowRateApp();
    if (getOwnHand() && currentState()->phase == adCountingPhase)
        GameUserPreferences::Inst().incrementIntegerForKey(GameUserPreferencesKeys::FULL_SCREEN_AD_SHOWN_TIME, 1);
}

bool CardLayer::tellEntry(ENumericSystem numbers) {
    const int64_t entry = gameManager ? gameManager->ledger().takeNews().entry : 0;
    if (entry <= 0)
        return false;
    BaseSceneManager::getInst()->showToastMessage(
        Utils::fillPlaceholders(
            LocalizationManager::getInstance().getTranslationFor("%s chips submitted to prize pool."),
            {Utils::getShortStringFromInt64(entry, 3, numbers)}),
        4, 0.5f, EToastStyle::TOP_STRIP);
    return true;
}

void CardLayer::updateUserQuests() {
    SignalManager::onGameStateUpdate(gameManager->currentGameState, gameManager->previousGameState, getOwnHandId(),
                                     true);
}
