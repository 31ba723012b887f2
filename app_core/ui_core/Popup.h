#pragma once

#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/ZvLayer.h"

#include <cstdint>
#include <functional>

namespace engine {
class Button;
class Label;
} // namespace engine

class TouchEatingLayer;
class ZvSprite;

// The base of every modal window: it dims the screen, blocks touches, handles the back key and is removed one frame
// after close(). Open it with PopupManager::open. Popups with a scene file derive from SlideInPopup.
//
// Callbacks are dropped when the popup leaves the scene, since they may keep the popup itself alive.
class Popup : public ZvLayer {
public:
    // The sender is null for the back key and for touches outside the popup.
    using TouchFn = engine::Widget::TouchFn;

    bool init() override;
    virtual bool initWithBG(const std::string& image, bool withCloseButton, const std::string& title);

    virtual engine::Vec2 getPopUpPosition();
    virtual engine::Size getPopUpSize();
    // Positive for popups that PopupManager may keep in its cache.
    virtual int getCacheID() { return -1; }
    virtual std::string getPopupOpenSound() { return openSound; }
    virtual void onBackGroundLayerTouchEnded() {}
    virtual void setTitle(const std::string& title);
    // Marks the popup as closed. It is removed in the next frame.
    virtual void close(bool playSound);
    virtual bool markedToClose() { return isMarkedToClose; }
    virtual void closeOnBackButton();
    // For popups about something that can end while they are open, such as an event. `subject` returns for example the
    // event's end time. As soon as it returns another value than now, closes the popup and calls `next`, which may open
    // a new one. Waits while another popup is above this one.
    void closeWhenOutdated(std::function<int64_t()> subject, std::function<void()> next = nullptr);
    virtual void stash();
    // Returns true if the popup only shows information at a table, so that it closes when the player's turn begins.
    // Purchases and questions stay open.
    virtual bool closesOnOwnTurn() const { return false; }

    void setTitleFontSize(float size);
    // An empty path means no sound.
    void setPopupOpenSound(const std::string& path) { openSound = path; }
    void setPopupCloseSound(const std::string& path) { closeSound = path; }
    void addTouchEventListener(TouchFn fn) { touchListener = std::move(fn); }
    void removeTouchEventListener() { touchListener = nullptr; }
    // Sets whether the popup blocks touches behind it. It always does so again when it enters the scene.
    void setEatTouches(bool eat);
    void setBGLayerOpacity(uint8_t opacity);
    // Returns false for popups that leave the screen behind them as bright as before, such as hints at a table.
    bool dimsScreen() const;
    void setBGLayerColor3B(engine::Color color);
    // Sets both colour and opacity.
    void setColorForBGLayer(engine::Color color);
    void addChildToBg(const engine::RefPtr<engine::Node>& node);
    // Adds piles of coins in the lower corners.
    void addDecorations(float scale, float inset, uint8_t opacity);
    void addChipSpreadAnim();
    using ZvLayer::addPopAnimation;
    // Opens the node with an animation: 0 makes it pop up, 1 unfolds it upwards, and 3 unfolds it with a twist.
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
    // If set and the popup's id is positive, opening and closing the popup reports the current screen to analytics.
    bool logScreenChange = true;
    bool useLocalizedTitleFont = false;
    bool playOpenSound = false;
    bool showCloseButton = true;
    // Set it to false if the popup has its own background image.
    bool hasBackground = true;
    std::string openSound;
    std::string closeSound;
    bool closeOnBack = false;
    // If set, a popup that closes on the player's turn waits until the turn's timer ticks. For rules that open
    // automatically, so that new players have time to read them.
    bool staysUntilTimeIsShort = false;

    Popup();

protected:
    ~Popup() override;
    // Called when the popup leaves the scene. Derived classes reset their own callbacks and call the base version.
    virtual void dropCallbacks();

    engine::RefPtr<TouchEatingLayer> dimmer;
    engine::RefPtr<ZvSprite> background;
    engine::RefPtr<engine::Label> titleLabel;
    engine::Button* closeButton = nullptr;
    std::vector<engine::Node*> decorations;
    TouchFn touchListener;
    bool isMarkedToClose = false;

private:
    // The frame in which the popup was closed. It is removed in the frame after that.
    int64_t closeFrame = 0;
};
