#pragma once

#include "engine/actions/Action.h"
#include "engine/nodes/Layer.h"

class ZvSprite;

// One playing card. Its owner says where it shall end up: place, scale, rotation, order and face, after a delay. The
// card moves and turns there by itself.
class CardSprite : public engine::Layer {
public:
    // A new card shows its back, and its final scale is 0 until the owner sets one.
    static engine::RefPtr<CardSprite> create(int cardId);
    static std::string getCardFileNameFromId(int cardId);

    void setFinalPosition(engine::Vec2 position, float delay = 0, bool applyNow = false);
    void setfinalScale(float scale);
    void setfinalFaceUp(bool faceUp, float delay = 0);
    // Without animation.
    void setFaceUpForce(bool faceUp);
    bool isCurrentlyFaceUp() const;
    // The face that it shall show shows whole.
    bool isTurned() const;
    void moveToFinalTransformInstantly();
    void setZOrderForFrontAndBack();
    void setBackTexture(const std::string& path);
    // From now on it is another card. Without a face of its own it keeps the earlier one, which may be turning away.
    void becomeCard(int id, bool hasFace);
    // In the parent's space.
    engine::Rect rect() const;
    int getCardId() const { return cardId; }
    bool getFinalFaceUp() const { return finalFaceUp; }

    // Called with the card when a touch ends on it. A target object is not held: mostly the card is its child.
    void setTarget(std::function<void(CardSprite*)> target) { touchTarget = std::move(target); }
    template <typename T, typename M>
    void setTarget(T* target, M member) {
        touchTarget = [target, member](CardSprite* card) { (target->*member)(card); };
    }

    void highLightConstant();
    void stopHighLightConstant();
    void highLightRepeat();
    bool isHighLighted() const;
    void highLightOnce(float delay, float fadeTime, int times);
    void unhighlightOnce(uint8_t opacity, float delay, float fadeTime, float hold);
    void stopHighLight();
    void vibrate();
    // Lies in the dark, whatever colour it has: the cards of who is out of the hand.
    void setInShade(bool inShade);

    // A faded card is a dark one: neither cloth nor players show through it.
    void setOpacity(uint8_t opacity) override;
    void update(float dt) override;
    void onExit() override;
    bool onTouchBegan(engine::Touch* touch, engine::TouchEvent* event) override;
    void onTouchMoved(engine::Touch* touch, engine::TouchEvent* event) override;
    void onTouchEnded(engine::Touch* touch, engine::TouchEvent* event) override;
    void onTouchCancelled(engine::Touch* touch, engine::TouchEvent* event) override;

    // A half of a flip takes 0.4 of it.
    float moveDuration = 0.5f;
    int dragZOrder = 20000;
    // Touches are told on SignalManager's card signals, and a dragged card lies above the others.
    bool touchSignalsEnabled = false;
    bool movedByTouch = false;
    // Executed after each move and each flip; dropped when the card leaves the scene.
    engine::RefPtr<engine::Action> onMoveFinished;
    engine::RefPtr<engine::Action> onFlipFinished;
    // A move that is longer on either axis is heard.
    float moveSoundDistance = 100;
    // Turning face up is heard.
    bool isBoardCard = false;
    std::string moveSound = "sounds/04_card_move.mp3";
    float finalZOrder = 0;
    float finalRotation = 0;
    // Set it after changing the two above: the next frame looks.
    bool transformPending = false;

private:
    bool initWithCard(int id);
    bool isInside(engine::Touch* touch) const;
    bool startMove();
    void startFlip(float wait);
    static engine::Node* layUnderside(ZvSprite* side);

    int cardId = 0;
    ZvSprite* faceSprite = nullptr;
    ZvSprite* backSprite = nullptr;
    ZvSprite* highlightSprite = nullptr;
    engine::Vec2 finalPosition;
    bool finalFaceUp = false;
    // What shows, or will once the running flip is over.
    bool turnedFaceUp = false;
    float finalScale = 0;
    float pendingDelay = 0;
    std::function<void(CardSprite*)> touchTarget;
};
