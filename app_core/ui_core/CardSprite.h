#pragma once

#include "engine/actions/Action.h"
#include "engine/nodes/Layer.h"

class ZvSprite;

// A playing card. Its owner sets the final position, scale, rotation, z-order and side, and the card animates there
// after an optional delay.
class CardSprite : public engine::Layer {
public:
    // A new card is face down. Its final scale is 0 until the owner sets one.
    static engine::RefPtr<CardSprite> create(int cardId);
    static std::string getCardFileNameFromId(int cardId);

    void setFinalPosition(engine::Vec2 position, float delay = 0, bool applyNow = false);
    void setfinalScale(float scale);
    void setfinalFaceUp(bool faceUp, float delay = 0);
    // Turns the card without an animation.
    void setFaceUpForce(bool faceUp);
    bool isCurrentlyFaceUp() const;
    // Returns true if no turn or move is pending and the final side is fully visible.
    bool isTurned() const;
    void moveToFinalTransformInstantly();
    void setZOrderForFrontAndBack();
    void setBackTexture(const std::string& path);
    // Changes the card's id. If hasFace is false, the old picture is kept, because it may still be visible while the
    // card turns over.
    void becomeCard(int id, bool hasFace);
    // The unscaled bounds in the parent's coordinates.
    engine::Rect rect() const;
    int getCardId() const { return cardId; }
    bool getFinalFaceUp() const { return finalFaceUp; }

    // Called with the card when a touch ends on it. The target object isn't kept alive, since it usually owns the card.
    void setTarget(std::function<void(CardSprite*)> target) { touchTarget = std::move(target); }
    template <typename T, typename M>
    void setTarget(T* target, M member) {
        touchTarget = [target, member](CardSprite* card) { (target->*member)(card); };
    }

    // Sets whether the player can touch and drag the card. Only the first of several fingers counts.
    void setTouchable(bool touchable);
    bool isHeld() const { return holdingFinger >= 0; }
    bool isInside(engine::Touch* touch) const;

    void highLightConstant();
    void stopHighLightConstant();
    void highLightRepeat();
    bool isHighLighted() const;
    void highLightOnce(float delay, float fadeTime, int times);
    void unhighlightOnce(uint8_t opacity, float delay, float fadeTime, float hold);
    void stopHighLight();
    void vibrate();
    // Darkens the card or restores it. Used for the cards of players who are out of the hand.
    void setInShade(bool inShade);

    // A partly transparent card darkens instead of showing the table and the players behind it.
    void setOpacity(uint8_t opacity) override;
    void update(float dt) override;
    void onExit() override;
    bool onTouchBegan(engine::Touch* touch, engine::TouchEvent* event) override;
    void onTouchMoved(engine::Touch* touch, engine::TouchEvent* event) override;
    void onTouchEnded(engine::Touch* touch, engine::TouchEvent* event) override;
    void onTouchCancelled(engine::Touch* touch, engine::TouchEvent* event) override;

    // Duration of a move in seconds. Each half of a flip takes 40% of it.
    float moveDuration = 0.5f;
    int dragZOrder = 20000;
    // If set, touches are reported by SignalManager's card signals, and a dragged card is drawn above the others.
    bool touchSignalsEnabled = false;
    bool movedByTouch = false;
    // Executed after each move or flip. Reset when the card leaves the scene.
    engine::RefPtr<engine::Action> onMoveFinished;
    engine::RefPtr<engine::Action> onFlipFinished;
    // Moves that are longer than this on either axis play the move sound.
    float moveSoundDistance = 100;
    // If set, turning face up plays a sound.
    bool isBoardCard = false;
    std::string moveSound = "sounds/04_card_move.mp3";
    float finalZOrder = 0;
    float finalRotation = 0;
    // Set it after changing finalZOrder or finalRotation, so that the next frame applies them.
    bool transformPending = false;

private:
    bool initWithCard(int id);
    bool startMove();
    void startFlip(float wait);
    static engine::Node* layUnderside(ZvSprite* side);

    int cardId = 0;
    ZvSprite* faceSprite = nullptr;
    ZvSprite* backSprite = nullptr;
    ZvSprite* highlightSprite = nullptr;
    engine::Vec2 finalPosition;
    bool finalFaceUp = false;
    // The visible side. During a flip, the side that it ends on.
    bool turnedFaceUp = false;
    float finalScale = 0;
    float pendingDelay = 0;
    std::function<void(CardSprite*)> touchTarget;
    // The finger on the card, or -1.
    int holdingFinger = -1;
};
