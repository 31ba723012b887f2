#pragma once

#include "app_core/ui_core/Popup.h"

// The base of the popups that live in a scene file: it has a node "bg" with a "close_button", and comes and goes by two
// animations of that file, or from the left when it names none. A new popup derives from it, names its file and picks
// its nodes; see the README beside this file.
class SlideInPopup : public Popup {
public:
    struct AnimationCSBSpecs {
        AnimationCSBSpecs() = default;
        AnimationCSBSpecs(const std::string& path, const std::string& slideIn, const std::string& slideOut)
            : csbPath(path), slideOutAnim(slideOut), slideInAnim(slideIn) {}

        std::string csbPath;
        std::string slideOutAnim;
        std::string slideInAnim;
        // Loops once the popup is in, after the one that plays once.
        std::string repeatAnim;
        std::string nonRepeatAnim;
    };

    // False without the file, its "bg" or its "close_button".
    bool init() override;
    void slideIn();
    void slideOut();
    // The listener of the popup's own buttons: no tap counts while the popup leaves.
    void clickBase(engine::Widget* sender, engine::ETouchPhase phase);
    // A button anywhere below "bg", through clickBase; null when it is missing. A tag below 0 leaves the scene file's.
    engine::Button* attachButton(const std::string& name, int tag = -1);
    void setInOutPosition(engine::Vec2 in, engine::Vec2 out);
    void centerHorizonallyOnScreen();
    void stopInOutAnims();

    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void onBackGroundLayerTouchEnded() override;
    bool markedToClose() override;
    void closeOnBackButton() override;

    virtual std::string getCSBFilePath() = 0;
    // Where a popup looks its nodes up.
    virtual void extractElementsFromCSB() = 0;
    // Where a popup fills its texts; then call this version, which translates them.
    virtual void refreshUIAndTranslations();
    virtual void setInAndOutPositions();
    virtual AnimationCSBSpecs getSlideInOutAnimPaths() { return animSpecs; }
    virtual void onSlideInComplete();
    virtual void onSlideOutStart();
    virtual void onSlideOutComplete();
    virtual void onEventFrameInAnimation(const std::string& event);
    virtual void runRepeatOrNonRepeatAnim();

    bool closeOnBackgroundTouch = false;
    bool animateSlideOut = true;
    bool slidingOut = false;
    bool slidIn = false;
    std::function<void(const std::string& event)> eventFrameCallback;
    std::function<void()> slidInCallback;
    std::function<void()> slideOutStartCallback;
    std::function<void()> slideOutCompleteCallback;

    engine::Node* getRootNode() const { return rootNode; }
    engine::Node* getBgNode() const { return bgNode; }

protected:
    void dropCallbacks() override;

    engine::RefPtr<engine::Node> rootNode;
    // The part that moves, and the one inside whose width it moves by.
    engine::Node* bgNode = nullptr;
    engine::Node* bg2Node = nullptr;
    AnimationCSBSpecs animSpecs;
    engine::Vec2 inPosition;
    engine::Vec2 outPosition;

private:
    bool playSlide(const std::string& animation, void (SlideInPopup::*finish)());
    void finishAtTheLatest(float seconds, void (SlideInPopup::*finish)(),
                           const std::function<void()>& showEnd = nullptr);
    void finishSlideIn();
    void finishSlideOut();

    bool slidingIn = false;
};
