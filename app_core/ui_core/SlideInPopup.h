#pragma once

#include "app_core/ui_core/Popup.h"

// The base of popups with a scene file. The file needs a node "bg" with a "close_button". The popup opens and closes
// with two animations of that file, or slides in from the left if it has none. A new popup derives from this class,
// returns the path of its file and looks up its nodes; see the README in this folder.
class SlideInPopup : public Popup {
public:
    struct AnimationCSBSpecs {
        AnimationCSBSpecs() = default;
        AnimationCSBSpecs(const std::string& path, const std::string& slideIn, const std::string& slideOut)
            : csbPath(path), slideOutAnim(slideOut), slideInAnim(slideIn) {}

        std::string csbPath;
        std::string slideOutAnim;
        std::string slideInAnim;
        // Played after the popup has opened: nonRepeatAnim once, then repeatAnim in a loop.
        std::string repeatAnim;
        std::string nonRepeatAnim;
    };

    // Returns false if the file, its "bg" or its "close_button" is missing.
    bool init() override;
    void slideIn();
    void slideOut();
    // The touch handler for the popup's buttons. Ignores taps while the popup closes.
    void clickBase(engine::Widget* sender, engine::ETouchPhase phase);
    // Finds a button below "bg" and connects it to clickBase(). Returns null if it is missing. A negative tag keeps the
    // one from the scene file.
    engine::Button* attachButton(const std::string& name, int tag = -1);
    void setInOutPosition(engine::Vec2 in, engine::Vec2 out);
    void centerHorizonallyOnScreen();
    void stopInOutAnims();

    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void onBackGroundLayerTouchEnded() override;
    bool markedToClose() override;
    void closeOnBackButton() override;

    virtual std::string getCSBFilePath() = 0;
    // Override it to look up the popup's nodes.
    virtual void extractElementsFromCSB() = 0;
    // Override it to set the popup's texts, then call this version, which translates them.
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
    // The node "bg", which moves when the popup slides in, and its child "bg2", whose width is the distance.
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
