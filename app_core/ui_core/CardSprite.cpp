#include "app_core/ui_core/CardSprite.h"

#include "app_core/events/SignalManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvSprite.h"
#include "engine/actions/Actions.h"
#include "engine/files/Files.h"
#include "engine/input/Touch.h"

namespace {

const std::string cardFolder = "csd_resources/ui/cards/";
constexpr const char* turnSound = "sounds/03_card_move.mp3";

// The duration of half a flip, as a fraction of moveDuration.
constexpr float halfFlip = 0.4f;
constexpr float flipSkew = 5;
// A touch that moves further than this is a drag.
constexpr float dragDistance = 10;
// A side of the card counts as visible if its horizontal scale is above this.
constexpr float visibleScale = 0.1f;
constexpr float wholeScale = 0.99f;
constexpr float atPlace = 0.0001f;

// The card's size if its pictures are missing.
constexpr engine::Size cardSize{116, 159};

constexpr engine::Color shade{115, 115, 130, 255};
// The colour of the opaque layer behind a transparent card.
constexpr engine::Color underside{95, 93, 110, 255};
// If the card's opacity is below this, the layer behind it fades out too.
constexpr int leastOpaque = 50;
constexpr int undersideTag = 1;

constexpr int frontZ = 1;
constexpr int behindZ = 0;

} // namespace

engine::RefPtr<CardSprite> CardSprite::create(int cardId) {
    const auto card = engine::make<CardSprite>();
    return card->initWithCard(cardId) ? card : nullptr;
}

std::string CardSprite::getCardFileNameFromId(int cardId) {
    if (cardId < 1 || cardId > 52)
        return cardFolder + "Joker.png";
    // The letters of the suits in these file names differ from those in VadCardClass::getStringRepresentation().
    const char suit = "dhcs"[(cardId - 1) / 13];
    return cardFolder + suit + Utils::intToString((cardId - 1) % 13 + 1) + ".png";
}

bool CardSprite::initWithCard(int id) {
    if (!engine::Layer::init())
        return false;
    cardId = id;
    const auto addSide = [this](const std::string& image) {
        engine::RefPtr<ZvSprite> side = ZvSprite::create(image);
        if (!side) {
            side = engine::make<ZvSprite>();
            side->setImageOrBox(image, cardSize);
        }
        addChild(side);
        return side.get();
    };
    faceSprite = addSide(getCardFileNameFromId(id));
    backSprite = addSide(cardFolder + "back.png");
    highlightSprite = addSide(cardFolder + "cardhighlight.png");
    setSize(backSprite->size());
    for (ZvSprite* side : {faceSprite, backSprite, highlightSprite})
        side->setPosition(size().width / 2, size().height / 2);

    highlightSprite->setOpacity(0);
    setFaceUpForce(false);
    setIgnoresAnchor(false);
    setTouchMode(engine::ETouchMode::SINGLE);
    setCascadeColor(true);
    setCascadeOpacity(true);
    startUpdates();
    return true;
}

void CardSprite::setFinalPosition(engine::Vec2 position, float delay, bool applyNow) {
    if (position != finalPosition) {
        finalPosition = position;
        pendingDelay = delay;
        transformPending = true;
    }
    if (applyNow)
        setPosition(position);
}

void CardSprite::setfinalScale(float scale) {
    if (scale == finalScale)
        return;
    finalScale = scale;
    transformPending = true;
}

void CardSprite::setfinalFaceUp(bool faceUp, float delay) {
    if (faceUp == finalFaceUp)
        return;
    finalFaceUp = faceUp;
    pendingDelay = delay;
    transformPending = true;
}

void CardSprite::setFaceUpForce(bool faceUp) {
    finalFaceUp = faceUp;
    turnedFaceUp = faceUp;
    faceSprite->setScaleX(faceUp ? 1.0f : 0.0f);
    backSprite->setScaleX(faceUp ? 0.0f : 1.0f);
}

bool CardSprite::isCurrentlyFaceUp() const {
    return faceSprite->scaleX() > visibleScale;
}

bool CardSprite::isTurned() const {
    return !transformPending && (finalFaceUp ? faceSprite : backSprite)->scaleX() >= wholeScale;
}

void CardSprite::moveToFinalTransformInstantly() {
    stopAll();
    for (ZvSprite* side : {faceSprite, backSprite}) {
        side->stopAll();
        side->setSkewX(0);
        side->setSkewY(0);
        side->setScaleY(1);
    }
    setOpacity(255);
    setFaceUpForce(finalFaceUp);
    setScale(finalScale);
    setRotation(finalRotation);
    setPosition(finalPosition);
    setZ(static_cast<int>(finalZOrder));
    setZOrderForFrontAndBack();
    transformPending = false;
}

void CardSprite::setZOrderForFrontAndBack() {
    faceSprite->setZ(finalFaceUp ? frontZ : behindZ);
    backSprite->setZ(finalFaceUp ? behindZ : frontZ);
}

void CardSprite::setBackTexture(const std::string& path) {
    if (engine::files::exists(path))
        backSprite->setImage(path);
}

void CardSprite::becomeCard(int id, bool hasFace) {
    cardId = id;
    if (hasFace)
        faceSprite->setImageOrBox(getCardFileNameFromId(id), cardSize);
}

engine::Rect CardSprite::rect() const {
    return {position().x - size().width * anchor().x, position().y - size().height * anchor().y, size().width,
            size().height};
}

void CardSprite::update(float dt) {
    if (!transformPending)
        return;
    pendingDelay -= dt;
    if (pendingDelay > 0)
        return;
    const bool moves = startMove();
    if (finalFaceUp != turnedFaceUp)
        startFlip(moves ? moveDuration : 0);
    transformPending = false;
    engine::Layer::update(dt);
}

// Returns false if the card is already in its final position.
bool CardSprite::startMove() {
    const engine::Vec2 way = finalPosition - position();
    if (Utils::areFloatsEqual(way.x, 0, atPlace) && Utils::areFloatsEqual(way.y, 0, atPlace) && scale() == finalScale)
        return false;
    if (std::abs(way.x) > moveSoundDistance || std::abs(way.y) > moveSoundDistance)
        GameSoundManager::getInstance().playEffect(moveSound, false);
    if (scale() > 0 || finalScale > 0)
        setVisible(true);

    stopAll();
    setOpacity(255);
    setZ(static_cast<int>(finalZOrder));
    run(engine::sequence(engine::sineOut(engine::together(engine::moveTo(moveDuration, finalPosition),
                                                          engine::scaleTo(moveDuration, finalScale),
                                                          engine::rotateTo(moveDuration, finalRotation))),
                         engine::call([this] {
                             setZ(static_cast<int>(finalZOrder));
                             if (onMoveFinished)
                                 onMoveFinished->execute(this);
                         })));
    return true;
}

void CardSprite::startFlip(float wait) {
    turnedFaceUp = finalFaceUp;
    const float half = halfFlip * moveDuration;
    ZvSprite* going = finalFaceUp ? backSprite : faceSprite;
    ZvSprite* coming = finalFaceUp ? faceSprite : backSprite;
    going->stopAll();
    coming->stopAll();
    going->run(engine::sequence(engine::delay(wait),
                                engine::together(engine::scaleTo(half, 0, 1), engine::skewTo(half, 0, -flipSkew))));
    coming->run(engine::sequence(engine::delay(wait + half), engine::skewTo(0, 0, flipSkew),
                                 engine::together(engine::scaleTo(half, 1, 1), engine::skewTo(half, 0, 0)),
                                 engine::call([this] {
                                     if (onFlipFinished)
                                         onFlipFinished->execute(this);
                                 })));
    if (finalFaceUp && isBoardCard)
        GameSoundManager::getInstance().playEffectAfterDelay(turnSound, this, moveDuration + half, false);
    setZOrderForFrontAndBack();
}

void CardSprite::onExit() {
    holdingFinger = -1;
    onMoveFinished = nullptr;
    onFlipFinished = nullptr;
    engine::Layer::onExit();
}

bool CardSprite::isInside(engine::Touch* touch) const {
    return engine::Rect{0, 0, size().width, size().height}.contains(toLocal(touch->location()));
}

void CardSprite::setTouchable(bool touchable) {
    touchSignalsEnabled = touchable;
    setTouchMode(touchable ? engine::ETouchMode::SINGLE : engine::ETouchMode::OFF);
    if (!touchable)
        holdingFinger = -1;
}

bool CardSprite::onTouchBegan(engine::Touch* touch, engine::TouchEvent* event) {
    if (!isInside(touch))
        return false;
    // Claim another finger, so that it doesn't reach the cards below.
    if (holdingFinger >= 0)
        return true;
    holdingFinger = touch->id();
    movedByTouch = false;
    if (touchSignalsEnabled)
        SignalManager::onCardTouchStarted(this, touch, event);
    return true;
}

void CardSprite::onTouchMoved(engine::Touch* touch, engine::TouchEvent* event) {
    if (touch->id() != holdingFinger)
        return;
    if (touch->location().distance(touch->startLocation()) > dragDistance)
        movedByTouch = true;
    if (!touchSignalsEnabled)
        return;
    SignalManager::onCardMovedByTouch(this, touch, event);
    setZ(dragZOrder);
}

void CardSprite::onTouchEnded(engine::Touch* touch, engine::TouchEvent* event) {
    if (touch->id() != holdingFinger)
        return;
    holdingFinger = -1;
    if (const auto target = touchTarget; target && isInside(touch))
        target(this);
    if (!touchSignalsEnabled)
        return;
    SignalManager::onCardTouchEnded(this, touch, event, movedByTouch);
    setZ(static_cast<int>(finalZOrder));
    transformPending = true;
}

// Emits no signal, since its listeners would pick the card or place it on the table.
void CardSprite::onTouchCancelled(engine::Touch* touch, engine::TouchEvent*) {
    if (touch->id() != holdingFinger)
        return;
    holdingFinger = -1;
    if (!touchSignalsEnabled)
        return;
    setZ(static_cast<int>(finalZOrder));
    transformPending = true;
}

void CardSprite::highLightConstant() {
    highlightSprite->setOpacity(255);
}

void CardSprite::stopHighLightConstant() {
    highlightSprite->setOpacity(0);
}

void CardSprite::highLightRepeat() {
    if (!isHighLighted())
        highlightSprite->run(engine::forever(engine::sequence(engine::fadeIn(0.5f), engine::fadeOut(0.5f))));
}

bool CardSprite::isHighLighted() const {
    return highlightSprite->runningActions() > 0;
}

void CardSprite::highLightOnce(float delay, float fadeTime, int times) {
    highlightSprite->run(engine::repeat(
        engine::sequence(engine::delay(delay), engine::fadeIn(fadeTime), engine::fadeOut(fadeTime)), times));
}

void CardSprite::unhighlightOnce(uint8_t dimmed, float delay, float fadeTime, float hold) {
    run(engine::sequence(engine::delay(delay), engine::fadeTo(fadeTime, dimmed), engine::delay(hold),
                         engine::fadeIn(fadeTime)));
}

void CardSprite::setInShade(bool inShade) {
    for (ZvSprite* side : {faceSprite, backSprite})
        side->setColor(inShade ? shade : engine::Color::white);
}

void CardSprite::setOpacity(uint8_t newOpacity) {
    engine::Layer::setOpacity(newOpacity);
    for (ZvSprite* side : {faceSprite, backSprite}) {
        if (engine::Node* below = newOpacity < 255 ? layUnderside(side) : side->childByTag(undersideTag)) {
            below->setVisible(newOpacity < 255);
            below->setOpacity(static_cast<uint8_t>(std::min(255, newOpacity * 255 / leastOpaque)));
        }
    }
}

// Returns the opaque layer behind a side of the card. It turns with the side, but doesn't inherit its opacity.
engine::Node* CardSprite::layUnderside(ZvSprite* side) {
    auto* below = static_cast<engine::Sprite*>(side->childByTag(undersideTag));
    if (!below) {
        const auto fresh = engine::Sprite::create(side->image());
        if (!fresh)
            return nullptr;
        fresh->setTag(undersideTag);
        fresh->setNormalizedPosition({0.5f, 0.5f});
        fresh->setColor(underside);
        side->addChild(fresh, -1);
        return fresh;
    }
    if (below->image() != side->image())
        below->setImage(side->image());
    return below;
}

void CardSprite::stopHighLight() {
    highlightSprite->stopAll();
    highlightSprite->setOpacity(0);
}

void CardSprite::vibrate() {
    const auto rotate = [this](float seconds, float by) { return engine::rotateTo(seconds, finalRotation + by); };
    run(engine::sequence(rotate(0.05f, -10), rotate(0.1f, 10), rotate(0.1f, -10), rotate(0.1f, 10), rotate(0.1f, -10),
                         rotate(0.1f, 10), rotate(0.05f, 0)));
}
