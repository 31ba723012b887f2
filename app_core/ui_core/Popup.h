#pragma once

#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/ZvLayer.h"

namespace engine {
class Button;
class Label;
} // namespace engine

class TouchEatingLayer;
class ZvSprite;

// The base of every modal window: dims the screen, swallows touches, hears the back key, and leaves in the frame after
// close(). Open it with PopupManager::open. Popups from scene files derive from SlideInPopup.
//
// What it was given as callbacks is dropped when it leaves the scene, since they may hold the popup itself.
class Popup : public ZvLayer {
public:
    // The sender is null for the back key and for touches beside the popup.
    using TouchFn = engine::Widget::TouchFn;

    bool init() override;
    virtual bool initWithBG(const std::string& image, bool withCloseButton, const std::string& title);

    virtual engine::Vec2 getPopUpPosition();
    virtual engine::Size getPopUpSize();
    // Above 0 for popups that live in PopupManager's cache.
    virtual int getCacheID() { return -1; }
    virtual std::string getPopupOpenSound() { return openSound; }
    virtual void onBackGroundLayerTouchEnded() {}
    virtual void setTitle(const std::string& title);
    // Marks the popup; it goes in the next frame.
    virtual void close(bool playSound);
    virtual bool markedToClose() { return isMarkedToClose; }
    virtual void closeOnBackButton();
    virtual void stash();
    // Whether it only shows something at a table, so that it makes way when the player's turn begins. What he
    // buys or has to answer stays.
    virtual bool closesOnOwnTurn() const { return false; }

    void setTitleFontSize(float size);
    // Empty = no sound.
    void setPopupOpenSound(const std::string& path) { openSound = path; }
    void setPopupCloseSound(const std::string& path) { closeSound = path; }
    void addTouchEventListener(TouchFn fn) { touchListener = std::move(fn); }
    void removeTouchEventListener() { touchListener = nullptr; }
    // Entering the scene switches it on again.
    void setEatTouches(bool eat);
    void setBGLayerOpacity(uint8_t opacity);
    void setBGLayerColor3B(engine::Color color);
    // Colour and opacity together.
    void setColorForBGLayer(engine::Color color);
    void addChildToBg(const engine::RefPtr<engine::Node>& node);
    // Coin piles in the lower corners.
    void addDecorations(float scale, float inset, uint8_t opacity);
    void addChipSpreadAnim();
    using ZvLayer::addPopAnimation;
    // Style 0 pops, 1 unfolds upwards, 3 unfolds with a twist.
    void addPopAnimation(engine::Node* node, int style);

    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    void onKeyReleased(int key, engine::KeyEvent* event) override;
    bool canAdsBeShown() override { return true; }
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

    PopupID getPopupID() const { return popupId; }
    void setPopupID(PopupID id) { popupId = id; }

    PopupID popupId = -1;
    // Opening and closing tells analytics the current screen, when the id is above 0.
    bool logScreenChange = true;
    bool useLocalizedTitleFont = false;
    bool playOpenSound = false;
    bool showCloseButton = true;
    // False for popups that bring their own picture.
    bool hasBackground = true;
    std::string openSound;
    std::string closeSound;
    bool closeOnBack = false;

    Popup();

protected:
    ~Popup() override;
    // What a popup drops when it leaves the scene. Derived classes drop theirs too and call the base version.
    virtual void dropCallbacks();

    engine::RefPtr<TouchEatingLayer> dimmer;
    engine::RefPtr<ZvSprite> background;
    engine::RefPtr<engine::Label> titleLabel;
    engine::Button* closeButton = nullptr;
    std::vector<engine::Node*> decorations;
    TouchFn touchListener;
    bool isMarkedToClose = false;

private:
    // A popup that a tap closed is still there for that frame's update.
    int64_t closeFrame = 0;
};
