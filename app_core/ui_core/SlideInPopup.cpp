/*
 * Opens a popup from a scene file, moves its "bg" node in and out, and closes it once it has moved
 * out. init() loads the file, calls the subclass's hooks and starts slideIn(); slideOut() serves
 * the close button, the back key and the background. Each slide plays a named animation or,
 * failing that, a plain move. A timer backs up both, so finishSlideIn() and finishSlideOut() must
 * tolerate a second call.
 */
#include "app_core/ui_core/SlideInPopup.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/DoubleTap.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/files/Files.h"
#include "engine/scenefile/Timeline.h"
#include "engine/widgets/Button.h"

namespace {

// A popup that has no animation moves in from the left, by the width of "bg2" or, if there is no such node, by this
// distance.
constexpr float defaultDistance = 1000;
constexpr float moveInSeconds = 0.5f;
constexpr float moveOutSeconds = 0.3f;
// A slide that takes this much longer than its animation is considered interrupted.
constexpr float slack = 0.05f;

constexpr const char* slideTimer = "slide";

} // namespace

// Resets flags and callbacks, so values set before init() are lost. A subclass's
// extractElementsFromCSB() can rely on the root, "bg" and the close button, because they are
// looked up first.
bool SlideInPopup::init() {
    hasBackground = false;
    closeOnBackgroundTouch = false;
    slidIn = false;
    animateSlideOut = true;
    slidingOut = false;
    eventFrameCallback = nullptr;
    slidInCallback = nullptr;
    slideOutStartCallback = nullptr;
    slideOutCompleteCallback = nullptr;
    if (!Popup::initWithBG("csd_resources/ui/popup/background_small.png", false, ""))
        return false;

    const std::string path = getCSBFilePath();
    rootNode = engine::files::exists(path) ? ZvUI::createNodeFromTessel(path) : nullptr;
    if (!rootNode)
        return false;
    rootNode->setNormalizedPosition({0, 0});
    addChild(rootNode);
    bgNode = ZvUI::findNodeWithName(rootNode, "bg", false);
    if (!bgNode)
        return false;
    bg2Node = bgNode->child("bg2");
    // If "bg" is centred in its file, centre it on the screen too, whatever the screen's width.
    if (std::abs(bgNode->position().x - rootNode->size().width / 2) < 1)
        bgNode->setPositionX(AppConfig::Ins().screenSize.width / 2);
    closeButton = ZvUI::findAndAttachTesselButtonV2(
        bgNode, "close_button", [this](engine::Widget* sender, engine::ETouchPhase phase) { clickBase(sender, phase); },
        ZvUI::buttonZoom, false);
    if (!closeButton)
        return false;

    extractElementsFromCSB();
    refreshUIAndTranslations();
    animSpecs = getSlideInOutAnimPaths();
    // Comes after the centring and the hooks, because it takes the current place of "bg" as the
    // end of the slide-in.
    setInAndOutPositions();
    slideIn();
    return true;
}

engine::Button* SlideInPopup::attachButton(const std::string& name, int buttonTag) {
    return ZvUI::findAndAttachTesselButtonV2(
        bgNode, name, [this](engine::Widget* sender, engine::ETouchPhase phase) { clickBase(sender, phase); },
        ZvUI::buttonZoom, true, buttonTag);
}

void SlideInPopup::slideIn() {
    if (!bgNode)
        return;
    slidingIn = true;
    bgNode->stopAll();
    if (playSlide(animSpecs.slideInAnim, &SlideInPopup::finishSlideIn))
        return;
    bgNode->setPosition(outPosition);
    bgNode->run(engine::sequence(engine::easeOut(engine::moveTo(moveInSeconds, inPosition), 2),
                                 engine::call([this] { finishSlideIn(); })));
    finishAtTheLatest(moveInSeconds, &SlideInPopup::finishSlideIn);
}

void SlideInPopup::slideOut() {
    if (markedToClose() || !bgNode)
        return;
    onSlideOutStart();
    slidingIn = false;
    // From here on markedToClose() is true, so taps and further calls of slideOut() are ignored.
    slidingOut = true;
    ignoreDoubleTapBelow(this);
    bgNode->stopAll();
    if (!animateSlideOut) {
        // The timer of an unfinished slide-in may still be pending. On this path
        // onSlideOutComplete() isn't called.
        cancel(slideTimer);
        close(true);
        return;
    }
    if (playSlide(animSpecs.slideOutAnim, &SlideInPopup::finishSlideOut))
        return;
    removeTouchEventListener();
    bgNode->setPosition(inPosition);
    bgNode->run(
        engine::sequence(engine::moveTo(moveOutSeconds, outPosition), engine::call([this] { finishSlideOut(); })));
    finishAtTheLatest(moveOutSeconds, &SlideInPopup::finishSlideOut);
}

// Plays the animation and then calls `finish`. Returns false if the popup's file has no such animation.
bool SlideInPopup::playSlide(const std::string& animation, void (SlideInPopup::*finish)()) {
    if (animSpecs.csbPath.empty() || animation.empty())
        return false;
    // An interrupted move may have left "bg" half-way, so it is put back in its resting place
    // first.
    bgNode->setPosition(inPosition);
    const std::string path = getCSBFilePath();
    if (!ZvUI::runRepeatOrNonRepeatAnim(
            bgNode, path, true, false, animation, "", [this, finish] { (this->*finish)(); }, nullptr, true,
            [this](const engine::TimelineKey& key) { onEventFrameInAnimation(key.text); }))
        return false;

    engine::RefPtr<engine::Timeline> timeline = ZvUI::getExistingTimelineOnNode(bgNode);
    if (!timeline)
        timeline = engine::Timeline::create(path);
    const auto range = timeline->range(animation);
    // Frames at 60 per second: a range from 0 to 30 lasts 0.5 s at speed 1 and 0.25 s at speed 2.
    // The slack of 0.05 s is added in finishAtTheLatest().
    const float seconds = static_cast<float>(range.last - range.first) / 60 / timeline->speed();
    finishAtTheLatest(seconds, finish, [this, path, range] {
        // Apply the last frame, so that no node stays half-way.
        const auto last = engine::Timeline::create(path);
        last->play(engine::Timeline::Range{range.last, range.last});
        last->start(bgNode);
        last->step(0);
        last->stopped();
    });
    return true;
}

// Ends the slide after its normal duration even if the actions of "bg" were stopped. A popup that never finishes its
// slide would block the game.
void SlideInPopup::finishAtTheLatest(float seconds, void (SlideInPopup::*finish)(),
                                     const std::function<void()>& showEnd) {
    // The timer belongs to the popup, not to "bg", so stopping the actions of "bg" doesn't stop
    // it. If the slide ends normally, its finish function cancels the timer and `showEnd` isn't
    // needed.
    once(seconds + slack, slideTimer, [this, finish, showEnd](float) {
        if (showEnd)
            showEnd();
        (this->*finish)();
    });
}

void SlideInPopup::finishSlideIn() {
    cancel(slideTimer);
    // Only the first call counts, whether it comes from the animation or the timer; after
    // slideOut() has begun, none does.
    if (std::exchange(slidingIn, false))
        onSlideInComplete();
}

void SlideInPopup::finishSlideOut() {
    cancel(slideTimer);
    // Tests the base class's flag, not markedToClose(): that one is true during the whole
    // slide-out because of `slidingOut`, and the popup would never close.
    if (isMarkedToClose)
        return;
    onSlideOutComplete();
    close(true);
}

void SlideInPopup::onSlideInComplete() {
    slidIn = true;
    // Called through a copy, because the callback may lead to dropCallbacks(), which clears the
    // member while the function still runs. The other callbacks here follow the same rule.
    if (const auto callback = slidInCallback)
        callback();
    runRepeatOrNonRepeatAnim();
}

void SlideInPopup::onSlideOutStart() {
    if (const auto callback = slideOutStartCallback)
        callback();
}

void SlideInPopup::onSlideOutComplete() {
    if (const auto callback = slideOutCompleteCallback)
        callback();
}

void SlideInPopup::onEventFrameInAnimation(const std::string& event) {
    if (const auto callback = eventFrameCallback)
        callback(event);
}

void SlideInPopup::runRepeatOrNonRepeatAnim() {
    ZvUI::runRepeatOrNonRepeatAnim(bgNode, getCSBFilePath(), true, true, animSpecs.nonRepeatAnim, animSpecs.repeatAnim,
                                   nullptr, nullptr, true);
}

void SlideInPopup::clickBase(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase == engine::ETouchPhase::ENDED && !markedToClose())
        click(sender, phase);
}

void SlideInPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (const TouchFn heard = touchListener)
        heard(sender, phase);
    if (phase == engine::ETouchPhase::ENDED && sender && sender == closeButton)
        slideOut();
}

void SlideInPopup::onBackGroundLayerTouchEnded() {
    if (!closeOnBackgroundTouch || markedToClose())
        return;
    // A null sender tells the listener that no button was tapped. The back key is reported in the
    // same way.
    if (const TouchFn heard = touchListener)
        heard(nullptr, engine::ETouchPhase::ENDED);
    slideOut();
}

bool SlideInPopup::markedToClose() {
    return slidingOut || Popup::markedToClose();
}

void SlideInPopup::closeOnBackButton() {
    // The listener is told even if `closeOnBack` is false and the popup stays open.
    if (const TouchFn heard = touchListener)
        heard(nullptr, engine::ETouchPhase::ENDED);
    if (closeOnBack)
        slideOut();
}

void SlideInPopup::refreshUIAndTranslations() {
    ZvUI::translateAndFit(this);
}

void SlideInPopup::setInAndOutPositions() {
    inPosition = bgNode->position();
    // With "bg" at x = 640 and a "bg2" 600 wide, the outer position is x = 40; without "bg2" it is
    // -360.
    outPosition = {inPosition.x - (bg2Node ? bg2Node->size().width : defaultDistance), inPosition.y};
}

void SlideInPopup::setInOutPosition(engine::Vec2 in, engine::Vec2 out) {
    inPosition = in;
    outPosition = out;
}

void SlideInPopup::centerHorizonallyOnScreen() {
    bgNode->setPositionX(AppConfig::Ins().screenSize.width / 2);
    setInAndOutPositions();
}

void SlideInPopup::stopInOutAnims() {
    // The slide's timer keeps running, so a slide that is stopped here still finishes.
    if (bgNode)
        bgNode->stopAll();
}

void SlideInPopup::dropCallbacks() {
    Popup::dropCallbacks();
    eventFrameCallback = nullptr;
    slidInCallback = nullptr;
    slideOutStartCallback = nullptr;
    slideOutCompleteCallback = nullptr;
}
