#include "Classes/meta_game/best_five_cards/BestFiveCardsMiniGamePopup.h"

#include "Classes/cards/GameText.h"
#include "Classes/cards/ScoreCalculator.h"
#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/meta_game/MetaGameSystemUIHelper.h"
#include "Classes/meta_game/MiniGamePopups.h"
#include "Classes/meta_game/MiniGameTexts.h"
#include "Classes/meta_game/Shuffle.h"
#include "Classes/meta_game/best_five_cards/BestFiveCardsFiles.h"
#include "Classes/meta_game/best_five_cards/BestFiveCardsMiniGameManager.h"
#include "Classes/ui/popups/CounterControllerNode.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrencySource.h"
#include "engine/actions/Actions.h"
#include "engine/app/App.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

using namespace BestFiveCardsFiles;

namespace {

constexpr uint8_t opaque = 255;

constexpr int64_t gameSeconds = 60;
// Seconds from dealing the cards to calling turnDown(), which waits for the same time again. So players can memorise
// the cards for about twice this time.
constexpr float showSeconds = 2;
constexpr float betweenCards = 0.04f;
constexpr float betweenCells = 20;
constexpr float foldSoundSeconds = 4.7f;
constexpr int cardsOfHand = 5;

constexpr float hintSeconds = 10;
constexpr float hintShows = 3;
constexpr int64_t lastHint = 3;
// Seconds before the end at which the clock starts ticking.
constexpr int64_t ticksIn = gameSeconds / 6;

// Seconds after the player has picked a hand until its score appears.
constexpr float beforeScore = 0.05f;
// Seconds after the score until the next cards are dealt.
constexpr float beforeNextDeal = 1.5f;
// Seconds after the player has picked a hand until its cards fade out.
constexpr float cardsStay = 1;
constexpr float fadeSeconds = 0.1f;

struct HandName {
    const char* name;
    const char* shown;
};
constexpr HandName hands[] = {
    {"HighCard", "HIGH CARD"},
    {"Pair", "PAIR"},
    {"TwoPairs", "TWO PAIRS"},
    {"ThreeOfAKind", "THREE OF A KIND"},
    {"Straight", "STRAIGHT"},
    {"Flush", "FLUSH"},
    {"FullHouse", "FULL HOUSE"},
    {"fourOfAKind", "FOUR OF A KIND"},
    {"StraightFlush", "STRAIGHT FLUSH"},
    {"RoyalFlush", "ROYAL FLUSH"},
};

GameSoundManager& sounds() {
    return GameSoundManager::getInstance();
}

BestFiveCardsMiniGameManager& game() {
    return BestFiveCardsMiniGameManager::getInstance();
}

float widthOf(const engine::Node* node) {
    return node ? node->size().width * node->scaleX() : 0;
}

} // namespace

engine::RefPtr<BestFiveCardsMiniGamePopup> BestFiveCardsMiniGamePopup::create() {
    const auto popup = engine::make<BestFiveCardsMiniGamePopup>();
    return popup->init() ? popup : nullptr;
}

std::string BestFiveCardsMiniGamePopup::getStatusTextString(const std::shared_ptr<VADHandClass>& scoreHand) {
    return GameText::getNameForResult(*scoreHand);
}

std::string BestFiveCardsMiniGamePopup::getVisibleStatusTextString(const std::string& hand) {
    const auto* found = std::ranges::find_if(hands, [&](const HandName& known) { return hand == known.name; });
    return found == std::end(hands) ? "" : found->shown;
}

// Opening and closing

bool BestFiveCardsMiniGamePopup::init() {
    game().clearUserProgress();
    hintCountdown = hintSeconds;
    if (!SlideInPopup::init())
        return false;
    closeOnBackgroundTouch = false;
    closeOnBack = false;
    setBGLayerOpacity(opaque);
    touchConnection = SignalManager::onCardTouchEnded.connect(
        [this](CardSprite* card, engine::Touch* touch, engine::TouchEvent*, bool) {
            // These cards can't be dragged, so a tap may slip as far as on a button.
            if (card->isInside(touch))
                onCardTapped(card);
        });
    return true;
}

std::string BestFiveCardsMiniGamePopup::getCSBFilePath() {
    return gameFile;
}

SlideInPopup::AnimationCSBSpecs BestFiveCardsMiniGamePopup::getSlideInOutAnimPaths() {
    AnimationCSBSpecs specs{gameFile, "center_pop_in", "center_pop_out"};
    specs.repeatAnim = "animation00";
    return specs;
}

// The popup appears in place instead of sliding in.
void BestFiveCardsMiniGamePopup::setInAndOutPositions() {
    inPosition = outPosition = {AppConfig::Ins().screenSize.width / 2, bgNode->position().y};
}

void BestFiveCardsMiniGamePopup::extractElementsFromCSB() {
    ZvUI::setuiTextRecursive(bgNode, "score", "0");
    cardsPanel = ZvUI::findNodeWithName(bgNode, "cards_panel");
    handStrengthPanel = ZvUI::findNodeWithName(bgNode, "hand_strength_info");
    gameTimer = ZvTimerControllerNode::run(bgNode, "timer", gameSeconds, ZvTimerControllerNode::PLAIN_SECONDS,
                                           [this](ZvTimerControllerNode*) { onTimeUp(); });
    if (gameTimer)
        gameTimer->pauseTimer();
    startPanel = ZvUI::findNodeWithName(bgNode, "start_game_panel");
    if (startPanel && cardsPanel)
        startPanel->setPosition(startPanel->parent()->toLocal(
            cardsPanel->toWorld({cardsPanel->size().width / 2, cardsPanel->size().height / 2})));
    startButton = attachButton("start_game_button");
    infoButton = attachButton("info_button");
    MiniGamePopups::moveButtonsToCorner(bgNode);
    ZvUI::setuiImageTextureRecursive(bgNode, "trophy_icon",
                                     MetaGameSystemManager::getInstance().getTrophyPointIconImagePath(), true);
    highlightHandStrength("");
}

void BestFiveCardsMiniGamePopup::onSlideInComplete() {
    sounds().playEffect("csd_resources/sounds_v2/whoop_5.mp3");
    ZvUI::runRepeatOrNonRepeatAnim(startPanel, startFile, true, false, "start_game_move_in", "");
    SlideInPopup::onSlideInComplete();
}

void BestFiveCardsMiniGamePopup::onSlideOutComplete() {
    SlideInPopup::onSlideOutComplete();
    stopAll();
}

void BestFiveCardsMiniGamePopup::onExit() {
    stopTicking();
    // The player has closed the window, which doesn't ask whether to give up the winnings.
    if (engine::isQuitting() && game().sanityCheck() && game().trophyPoints > 0)
        MetaGameSystemManager::getInstance().creditGame(game().trophyPoints, {}, ECurrencySource::UNKOWN);
    SlideInPopup::onExit();
}

void BestFiveCardsMiniGamePopup::startPlaying() {
    if (hintsActive || !gameTimer)
        return;
    if (!MiniGamePopups::canBegin(EGameId::bestFiveCardsMiniGame))
        return MetaGameSystemUIHelper::getInstance().leaveGame(this, {});
    startButton->setEnabled(false);
    sounds().playEffect("sounds/tap2.mp3");
    ZvUI::runRepeatOrNonRepeatAnim(startPanel, startFile, true, false, "start_game_move_out", "");
    gameTimer->resumeTimer();
    hintsActive = true;
    showCardsOnTable();
}

// Dealing

void BestFiveCardsMiniGamePopup::intializeTableCards() {
    VADHandClass deck(VADHandClass::boardId, false);
    deck.initializeHandWithFullDeck(true, 0);
    tableCards = deck.getCardList(0);
    tableCards.resize(static_cast<size_t>(gridColumns * gridRows));
    shuffleForGame(tableCards);
}

void BestFiveCardsMiniGamePopup::showCardsOnTable() {
    highlightHandStrength("");
    tableBusy = true;
    showWaitPanelAnim();
    intializeTableCards();
    tableCardSprites.clear();
    sounds().playEffectAfterDelay("sounds/fold.mp3", this, foldSoundSeconds);
    for (size_t i = 0; i < tableCards.size(); ++i)
        addCard(i);

    const float dealt = showSeconds + static_cast<float>((gridRows - 1) * (gridColumns - 1)) * betweenCards;
    for (CardSprite* sprite : tableCardSprites)
        cardsPanel->run(
            engine::sequence(engine::delay(dealt),
                             engine::call([this, card = engine::RefPtr<CardSprite>(sprite),
                                           isLast = sprite == tableCardSprites.back()] { turnDown(card, isLast); })));
}

void BestFiveCardsMiniGamePopup::addCard(size_t index) {
    const auto card = CardSprite::create(tableCards[index]->id);
    card->setName("table_card");
    const auto columns = static_cast<float>(gridColumns);
    const auto rows = static_cast<float>(gridRows);
    const engine::Size cell{(cardsPanel->size().width - betweenCells * columns) / columns,
                            (cardsPanel->size().height - betweenCells * rows) / rows};
    const auto column = static_cast<float>(index % static_cast<size_t>(gridColumns));
    const size_t rowNumber = index / static_cast<size_t>(gridColumns);
    const auto row = static_cast<float>(rowNumber);
    card->setfinalScale(std::min(cell.width / card->size().width, cell.height / card->size().height));
    card->setScale(0);
    card->setBackTexture(MetaGameSystemManager::getInstance().getCardBgImagePath());
    card->setFaceUpForce(true);
    card->setTouchable(false);
    card->setFinalPosition({betweenCells / 2 + (column + 0.5f) * cell.width + betweenCells * column,
                            betweenCells / 2 + (row + 0.5f) * cell.height + betweenCells * row},
                           static_cast<float>(index) * betweenCards);
    cardsPanel->addChild(card);
    tableCardSprites.push_back(card);
}

void BestFiveCardsMiniGamePopup::turnDown(const engine::RefPtr<CardSprite>& card, bool isLast) {
    // The card may have been removed meanwhile, because the time ran out.
    if (std::ranges::find(tableCardSprites, card.get()) == tableCardSprites.end())
        return;
    card->setfinalFaceUp(!card->isCurrentlyFaceUp(), showSeconds);
    card->onFlipFinished = engine::call([this, turned = card.get(), isLast] {
        if (isLast) {
            removeWaitPanelAnim();
            tableBusy = false;
        }
        turned->setTouchable(true);
        // Remove this action from the card, or it would run again when the player turns the card. `self` keeps it alive
        // until this function returns.
        const engine::RefPtr<engine::Action> self = std::exchange(turned->onFlipFinished, nullptr);
    });
}

void BestFiveCardsMiniGamePopup::showWaitPanelAnim() {
    waitPanelShown = true;
    ZvUI::runRepeatOrNonRepeatAnim(bgNode, gameFile, true, false, "show_wait_panel", "");
}

void BestFiveCardsMiniGamePopup::removeWaitPanelAnim() {
    if (std::exchange(waitPanelShown, false))
        ZvUI::runRepeatOrNonRepeatAnim(bgNode, gameFile, true, false, "hide_wait_panel", "");
}

void BestFiveCardsMiniGamePopup::cleanTableAndUserCards() {
    for (CardSprite* card : tableCardSprites) {
        // Cancel the movement of a card that is still being dealt, which would make it fully visible again.
        card->transformPending = false;
        card->setTouchable(false);
        card->run(engine::sequence(engine::delay(cardsStay), engine::fadeOut(fadeSeconds), engine::removeSelf()));
    }
    tableCardSprites.clear();
    tableCards.clear();
    userHand.clearAll();
}

// Picking a hand

void BestFiveCardsMiniGamePopup::onCardTapped(CardSprite* card) {
    // The signal is also emitted for cards of other screens.
    const bool isOnTable = std::ranges::find(tableCardSprites, card) != tableCardSprites.end();
    if (!isOnTable || card->runningActions() > 0 || tableBusy || userHand.getNumCards(0) >= cardsOfHand)
        return;
    hintCountdown = hintSeconds;
    sounds().playEffect("sounds/tap2.mp3");
    handleCardSelection(card);
    if (userHand.getNumCards(0) == cardsOfHand) {
        finalizeHand();
        sounds().playEffect("sounds/positive2.mp3");
    }
}

void BestFiveCardsMiniGamePopup::handleCardSelection(CardSprite* card) {
    card->setfinalScale(card->scale());
    card->setFinalPosition(card->position());
    card->highLightConstant();
    card->setName("picked_card");
    card->setfinalFaceUp(!card->isCurrentlyFaceUp());
    card->setTouchable(false);
    userHand.addCard(card->getCardId(), 0);
    highlightHandStrength(getStatusTextString(ScoreCalculator::getScoreForCardList(userHand.getCardList(0))));
}

void BestFiveCardsMiniGamePopup::finalizeHand() {
    for (CardSprite* card : tableCardSprites)
        card->setTouchable(false);
    const auto scoreHand = ScoreCalculator::getScoreForCardList(userHand.getCardList(0));
    const int64_t points = game().getTrophyPointsBasedOnHandStatusText(getStatusTextString(scoreHand));
    game().increaseTrophyPoints(points);
    runScoreAnimation(scoreHand, points);
    updateScoreText(points);
}

void BestFiveCardsMiniGamePopup::highlightHandStrength(const std::string& hand) {
    for (const HandName& known : hands) {
        engine::Node* row = ZvUI::findOptional(handStrengthPanel, std::string("panel_") + known.name);
        for (const char* mark : {"shadow", "amount_panel_shadow"})
            ZvUI::findAndSetNodeVisible(row, mark, hand == known.name);
        ZvUI::setuiTextRecursive(row, "amount", shortAmount(game().getTrophyPointsBasedOnHandStatusText(known.name)));
    }
}

void BestFiveCardsMiniGamePopup::runScoreAnimation(const std::shared_ptr<VADHandClass>& scoreHand, int64_t points) {
    run(engine::sequence(engine::delay(beforeScore),
                         engine::call([this, scoreHand, points] { showScore(scoreHand, points); }),
                         engine::delay(beforeNextDeal), engine::call([this] {
                             if (secondsLeft() > 0)
                                 showCardsOnTable();
                         })));
}

void BestFiveCardsMiniGamePopup::showScore(const std::shared_ptr<VADHandClass>& scoreHand, int64_t points) {
    cleanTableAndUserCards();
    engine::Node* panel = ZvUI::findNodeWithName(bgNode, "tp_points_add_panel");
    const VADHandClass::CardSet cards = scoreHand->getCardList(0);
    for (size_t i = 0; cards.size() >= cardsOfHand && i < cardsOfHand; ++i)
        ZvUI::setSpriteTextureRecursive(panel, "card_" + std::to_string(i),
                                        CardSprite::getCardFileNameFromId(cards[i]->id));
    ZvUI::runRepeatOrNonRepeatAnim(bgNode, gameFile, true, false, "score_animation", "");
    ZvUI::setuiTextRecursive(panel, "score_text_for_anim", shortAmount(points));
    ZvUI::setuiTextRecursive(
        panel, "hand_type",
        MiniGameTexts::sentence("(%s)", {getVisibleStatusTextString(getStatusTextString(scoreHand))}));

    // Centre the sign, number and icon above the hand's name.
    engine::Node* row = ZvUI::findNodeWithName(panel, "amount_panel_for_anim");
    const engine::Node* name = ZvUI::findNodeWithName(panel, "hand_type");
    if (!row || !name)
        return;
    float x = 0;
    for (const char* part : {"plus", "score_text_for_anim", "trophy_icon"}) {
        engine::Node* node = ZvUI::findNodeWithName(row, part);
        if (!node)
            continue;
        node->setPositionX(x + widthOf(node) * node->anchor().x);
        x += widthOf(node);
    }
    row->setSize({x, row->size().height});
    row->setPositionX(name->position().x);
}

void BestFiveCardsMiniGamePopup::updateScoreText(int64_t points) {
    auto* score = ZvUI::find<engine::Text>(bgNode, "score");
    if (!score)
        return;
    const int64_t total = game().trophyPoints;
    auto* counter = dynamic_cast<CounterControllerNode*>(score->child("counter_controller"));
    if (!counter) {
        const auto fresh = CounterControllerNode::create(1, 2, total - points, total,
                                                         CounterControllerNode::EFormatType::SHORT_ABOVE_5);
        fresh->setName("counter_controller");
        score->addChild(fresh);
        counter = fresh;
    }
    counter->from = total - points;
    counter->to = total;
    counter->startCounter();
}

// The clock

int64_t BestFiveCardsMiniGamePopup::secondsLeft() const {
    return gameTimer ? gameTimer->getTimeRemainingInSeconds() : 0;
}

void BestFiveCardsMiniGamePopup::update(float dt) {
    const int64_t left = secondsLeft();
    if (left <= 0 && cardsPanel)
        cardsPanel->setVisible(false);
    if (hintsActive) {
        hintCountdown -= dt;
        if (left >= lastHint && hintCountdown < 0) {
            hintCountdown = hintSeconds;
            BaseSceneManager::getInst()->showToastMessage(
                translated("Select Cards!"), hintShows, 0, EToastStyle::NOTICE, true, {},
                cardsPanel->toWorld({cardsPanel->size().width / 2, cardsPanel->size().height}),
                EToastAnimType::FLOAT_UP);
        }
    }
    if (!tickingStarted && left < ticksIn && left > 0) {
        tickingStarted = true;
        tickSoundId = sounds().doPlayEffect("sounds/clock_2_ticks.mp3", true, false);
    }
    SlideInPopup::update(dt);
}

void BestFiveCardsMiniGamePopup::stopTicking() {
    sounds().stopEffect(std::exchange(tickSoundId, 0));
}

void BestFiveCardsMiniGamePopup::onTimeUp() {
    removeWaitPanelAnim();
    ZvUI::findAndSetNodeVisible(bgNode, "timer", true);
    ZvUI::setuiTextRecursive(bgNode, "timer", "00");
    stopTicking();
    cleanTableAndUserCards();
    showGameOverPopup();
}
