#include "Classes/table/TableCards.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/rooms/Phases.h"
#include "Classes/table/GameManager.h"
#include "app_core/content/CDNAssetManager.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvLayer.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/files/Files.h"
#include "engine/scenefile/Timeline.h"

namespace {

constexpr const char* shuffleFile = "csd_resources/ingame_anim_shuffle_card.csb";
constexpr const char* foldFile = "csd_resources/ingame_anim_fold_cards.csb";
constexpr const char* usualAnimation = "animation0";
constexpr const char* shuffleSound = "csd_resources/sounds_v2/riffle_shuffle_v2.mp3";
constexpr const char* foldSound = "sounds/fold.mp3";
// The back of the cards, unless a downloaded picture replaces it.
constexpr const char* cardBackImage = "csd_resources/ui/cards/back.png";

constexpr int cardsZ = 100;
constexpr int mostCards = 1000;
constexpr int deckSize = 52;
// Cards that are closer than this to their target count as already dealt.
constexpr float atPlace = 1;
constexpr uint8_t dimmedCard = 50;
constexpr float foldDelay = 0.1f;

// Phases in which cards are dealt or shuffled. Each list contains the phases of all games.
constexpr int32_t dealingPhases[] = {PokerPhase::created,      BlackJackPhase::dealing, BlackJackPhase::dealt,
                                     PokerPhase::betweenHands, PokerPhase::betting,     TeenPattiPhase::dealt};
constexpr int32_t shufflingPhases[] = {PokerPhase::betweenHands, TeenPattiPhase::betweenRounds};

template <typename List>
bool contains(const List& list, int value) {
    return std::ranges::find(list, value) != std::end(list);
}

void useDownloadedCardBack(engine::Node* root) {
    const std::string path = CDNAssetManager::getInstance().replacePathWithDownloadedPath(cardBackImage);
    if (path != cardBackImage && engine::files::exists(path))
        ZvUI::setuiImageTextureByFilePathRecursive(root, cardBackImage, path, true);
}

} // namespace

TableCards::TableCards(ZvLayer& tableLayer, TableView& tableView) : layer(tableLayer), view(tableView) {
    const auto cards = engine::Node::create();
    layer.addChild(cards, cardsZ);
    cardsNode = cards;
    // Load the deck now, since that would take too long in the frame that shows the first state.
    for (int id = 1; id <= deckSize; ++id)
        freshCards.push_back(makeCard(id));
}

TableCards::~TableCards() = default;

engine::RefPtr<CardSprite> TableCards::makeCard(int cardId) {
    const auto card = CardSprite::create(cardId);
    if (!card)
        return nullptr;
    card->setBackTexture(CDNAssetManager::getInstance().replacePathWithDownloadedPath(cardBackImage));
    card->setTag(cardId);
    return card;
}

CardSprite* TableCards::addCardWithId(int cardId) {
    const auto index = static_cast<size_t>(cardId - 1);
    engine::RefPtr<CardSprite> card = index < freshCards.size() ? std::exchange(freshCards[index], nullptr) : nullptr;
    if (!card)
        card = makeCard(cardId);
    if (!card)
        return nullptr;
    cardsNode->addChild(card);
    if (const HandPtr deck = view.currentState()->getHandById(VADHandClass::deckId))
        card->setPosition(view.getPositionForHand(view.getGameManager(), view.currentState(), deck, 0, 0, 1));
    card->setScale(view.getScaleForHand(VADHandClass::deckId));
    return card;
}

CardSprite* TableCards::find(int cardId) const {
    return static_cast<CardSprite*>(cardsNode->childByTag(cardId));
}

std::vector<CardSprite*> TableCards::all() const {
    std::vector<CardSprite*> cards;
    for (const auto& child : cardsNode->children())
        cards.push_back(static_cast<CardSprite*>(child.get()));
    return cards;
}

void TableCards::updateCards() {
    const StatePtr state = view.currentState();
    if (!state)
        return;
    turnCardsInPlace(*state);
    const float round = view.getAnimationDelayForRound();
    const bool isDealing = contains(dealingPhases, state->phase);
    float dealt = 0;
    for (const auto& hand : state->hands) {
        const bool isDealtTo = isDealing && (hand->id > 0 || hand->id == VADHandClass::dealerId);
        for (int set = 0; set < static_cast<int>(hand->cardSets.size()); ++set) {
            const auto& cards = hand->cardSets[static_cast<size_t>(set)];
            const int count = static_cast<int>(cards.size());
            for (int i = 0; i < count; ++i) {
                const auto& card = cards[static_cast<size_t>(i)];
                CardSprite* sprite = find(card->id);
                if (!sprite)
                    sprite = addCardWithId(card->id);
                if (!sprite)
                    continue;
                const engine::Vec2 target = view.getPositionForHand(view.getGameManager(), state, hand, set, i, count);
                const engine::Vec2 way = target - sprite->position();
                float delay = 0;
                if (isDealtTo && std::abs(way.x) > atPlace && std::abs(way.y) > atPlace) {
                    // Deal a first card to everybody before the second ones.
                    dealt += view.getAnimationDelayForEachCard();
                    delay = dealt + static_cast<float>(i) * round;
                }
                sprite->setFinalPosition(target, delay);
                sprite->finalZOrder = std::trunc(target.x * 10);
                sprite->finalRotation = view.getRotationForHand(hand, card->id, set);
                updateCardLook(*sprite, hand, card, delay);
            }
        }
    }
}

// The server sends a card's real id only to players who may see the card. All others receive a stand-in id, and to them
// the real card seems to be in the deck. When a card is opened or closed, its id therefore changes. The sprites of both
// ids then swap their cards, so that the card turns in place instead of moving from or to the deck.
void TableCards::turnCardsInPlace(const VADGameStateClass& state) {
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

void TableCards::exchangeCards(int cardId, int otherId) {
    const auto rename = [](CardSprite* card, int id) {
        if (!card)
            return;
        card->setTag(id);
        card->becomeCard(id, !VadCardClass::isStandIn(id));
    };
    CardSprite* card = find(cardId);
    CardSprite* other = find(otherId);
    rename(card, otherId);
    rename(other, cardId);
}

void TableCards::updateCardLook(CardSprite& sprite, const HandPtr& hand, const std::shared_ptr<VadCardClass>& card,
                                float delay) {
    const StatePtr state = view.currentState();
    const bool faceUp = state->isCardOpenTo(view.getOwnHandId(), *hand, *card);
    sprite.isBoardCard = hand->id == VADHandClass::boardId;
    sprite.setfinalScale(view.getScaleForHand(hand->id));
    sprite.setfinalFaceUp(faceUp, delay);
    sprite.setColor(view.getColorForCard(state, card, faceUp));
    sprite.setOpacity(view.getOpacityForCard(state, card, faceUp));
    // Players who have folded keep their cards until the next deal. The cards are darkened like the player.
    sprite.setInShade(hand->id > 0 && hand->hasFolded());
    sprite.setTouchable(view.isCardMovableByTouch(hand, card->id));
}

bool TableCards::doCardsLieOpen() const {
    return std::ranges::all_of(all(),
                               [](const CardSprite* card) { return !card->getFinalFaceUp() || card->isTurned(); });
}

void TableCards::moveAllCardsToFinalTransformInstantly() {
    // A card below the player's finger stays there.
    for (CardSprite* card : all())
        if (card->tag() >= 0 && card->tag() < mostCards && !card->isHeld())
            card->moveToFinalTransformInstantly();
}

// Highlights

void TableCards::highlightOnceCardsWithIDs(const std::vector<int16_t>& cardIds, const std::vector<int16_t>& dimmedIds,
                                           float fadeTime, int times, float delay) {
    for (CardSprite* card : all()) {
        if (contains(cardIds, card->tag()))
            card->highLightOnce(delay, fadeTime, times);
        else if (contains(dimmedIds, card->tag()))
            card->unhighlightOnce(dimmedCard, delay, 0.1f, 2 * fadeTime * static_cast<float>(times));
    }
}

void TableCards::highlightConstantCardsWithIDs(const std::vector<int16_t>& cardIds) {
    for (CardSprite* card : all()) {
        if (contains(cardIds, card->getCardId()))
            card->highLightConstant();
        else
            card->stopHighLightConstant();
    }
}

// Shuffling and folding

void TableCards::showCardShuffleAnimation() {
    const StatePtr state = view.currentState();
    const bool isShuffling = contains(shufflingPhases, state->phase);
    if (shuffleAnimNode)
        shuffleAnimNode->setVisible(isShuffling);
    // Show the animation only when the shuffling begins. The server repeats the state while a player waits alone.
    // Players who have missed earlier states may have missed the beginning, so they don't see the animation either.
    const StatePtr before = view.previousState();
    const bool isOld = before ? before->phase == state->phase : view.getGameManager()->previousGameState != nullptr;
    if (!isShuffling || isOld)
        return;
    if (!state->getHandById(VADHandClass::deckId) || !state->getHandById(VADHandClass::boardId))
        return;
    if (!shuffleAnimNode && engine::files::exists(shuffleFile)) {
        shuffleAnimNode = ZvUI::createNodeFromTessel(shuffleFile);
        shuffleAnimTimeline = engine::Timeline::create(shuffleFile);
        if (shuffleAnimNode && shuffleAnimTimeline) {
            useDownloadedCardBack(shuffleAnimNode);
            shuffleAnimNode->setPosition(view.getReferencePoint(VADHandClass::deckId).x,
                                         view.getReferencePoint(VADHandClass::boardId).y);
            layer.addChild(shuffleAnimNode);
            shuffleAnimNode->run(shuffleAnimTimeline);
        }
    }
    if (!shuffleAnimNode || !shuffleAnimTimeline)
        return;
    shuffleAnimNode->run(engine::sequence(engine::delay(1), engine::call([timeline = shuffleAnimTimeline] {
                                              timeline->play(usualAnimation);
                                              GameSoundManager::getInstance().playEffect(shuffleSound);
                                          })));
}

void TableCards::showFoldAnimation(engine::Vec2 from) {
    GameSoundManager::getInstance().playEffect(foldSound);
    const StatePtr state = view.currentState();
    if (!state || !state->getHandById(VADHandClass::deckId) || !state->getHandById(VADHandClass::boardId))
        return;
    const engine::Vec2 way = view.getReferencePoint(VADHandClass::boardId) - from;
    const float degrees = std::atan2(way.y, way.x) * -57.296f + 90;
    layer.run(engine::sequence(engine::delay(foldDelay), engine::call([this, from, degrees] {
                                   const auto cards =
                                       ZvUI::getAnimatedNodeFromTessel(foldFile, usualAnimation, false, true);
                                   if (!cards)
                                       return;
                                   useDownloadedCardBack(cards);
                                   cards->setPosition(from);
                                   cards->setScale(0.3f);
                                   cards->setRotation(degrees);
                                   layer.addChild(cards, TableView::flyingZ);
                               })));
}
