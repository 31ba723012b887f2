/*
 * Turns a slider's position into an index into `amounts` and keeps the slider, label and markers
 * in step with it. initWithRootNode() finds the nodes, then runs the virtual steps that fill the
 * amounts, place the markers and make the first selection. Later, releasing the slider snaps it to
 * an amount and reports the change through onAmountChanged(). Ended taps on the buttons record
 * whether OK was chosen and then run the callback.
 */
#include "app_core/ui_core/unused/DiscreteSelectionPopup.h"

#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"

namespace {

constexpr int sliderZ = 10;

} // namespace

DiscreteSelectionPopup::DiscreteSelectionPopup() = default;
DiscreteSelectionPopup::~DiscreteSelectionPopup() = default;

bool DiscreteSelectionPopup::initWithRootNode(const engine::RefPtr<engine::Node>& root) {
    hasBackground = false;
    if (!root || !Popup::initWithBG("csd_resources/ui/popup/background_small.png", false, ""))
        return false;
    // Clears the callback, so setOKCallback() has to come after initialization.
    releaseCallbackTarget();
    selectedIndex = 0;
    okChosen = false;

    rootNode = root;
    rootNode->setNormalizedPosition({0, 0});
    addChild(rootNode);
    bgNode = ZvUI::findNodeWithName(rootNode, "bg", false);
    slider = ZvUI::find<engine::Slider>(bgNode, "slider", false);
    sampleMarker = ZvUI::find<engine::Widget>(bgNode, "sample_marker", false);
    sampleMarkerText = ZvUI::find<engine::Text>(bgNode, "sample_marker_text", false);
    if (!bgNode || !slider || !sampleMarker || !sampleMarkerText)
        return false;
    bgNode->setPosition(getPopUpPosition());
    bg2Node = bgNode->child("bg2");

    // The buttons go through the virtual clickBase(), so a derived class can intercept taps before
    // click() handles them. A popup without these buttons still initializes.
    const auto attach = [this](const char* name) {
        return ZvUI::findAndAttachTesselButtonV2(
            bgNode, name, [this](engine::Widget* sender, engine::ETouchPhase phase) { clickBase(sender, phase); },
            ZvUI::buttonZoom, false);
    };
    closeButton = attach("close_button");
    okButton = attach("ok_button");
    slider->onEvent([this](engine::Widget* sender, int event) { sliderEvent(sender, event); });
    slider->setZ(sliderZ);
    selectedAmountLabel = ZvUI::find<engine::Text>(bgNode, "selected_amount", false);
    // The samples leave the scene but stay alive through their RefPtr members.
    // updateAmountMarkers() clones them and reads their y positions.
    sampleMarker->removeFromParent();
    sampleMarkerText->removeFromParent();

    // The order matters: markers need the amounts, and the label needs the index that
    // snapToNearest() sets. The first selection comes from the slider's current percentage, not
    // from the index 0 set above.
    extractElementsFromCSB();
    populateAmountsToShow();
    updateAmountMarkers();
    refreshUIAndTranslations();
    snapToNearest();
    updateSelectedAmountLabel();
    addPopAnimation(bgNode, 0);
    return true;
}

int64_t DiscreteSelectionPopup::getSelectedAmount() const {
    // A negative index becomes a huge unsigned value, so the single comparison below rejects it as
    // well as one past the end.
    const auto index = static_cast<size_t>(selectedIndex);
    return index < amounts.size() ? amounts[index] : 0;
}

void DiscreteSelectionPopup::populateAmountsToShow() {
    // Appends, so amounts already in the list stay in front of these. Their order is the order
    // along the slider, from left to right.
    amounts.insert(amounts.end(), {100, 5000, 10000, 100000});
}

void DiscreteSelectionPopup::snapToNearest() {
    const int percent = slider->percent();
    const int last = static_cast<int>(amounts.size()) - 1;
    // With fewer than two amounts there is no interval to divide by, so the slider rests in the
    // middle and index 0 is used.
    if (last < 1) {
        selectedIndex = 0;
        slider->setPercent(50);
        return;
    }
    // For example, four amounts are at 0, 33, 66 and 100 percent of the slider's length. With two amounts, the middle
    // selects the second.
    const float step = 100.0f / static_cast<float>(last);
    // With four amounts the step is about 33.3, so 40 percent gives 1.2, which rounds to index 1
    // and moves the slider to 33. Cutting off the fraction is harmless to a later snap: index 2 is
    // stored as 66, which gives 1.98 and rounds back to 2.
    selectedIndex = std::clamp(static_cast<int>(std::round(static_cast<float>(percent) / step)), 0, last);
    slider->setPercent(static_cast<int>(step * static_cast<float>(selectedIndex)));
}

void DiscreteSelectionPopup::updateSelectedAmountLabel() {
    if (selectedAmountLabel)
        selectedAmountLabel->setString(convertMarkerAmountToString(getSelectedAmount()));
}

void DiscreteSelectionPopup::updateAmountMarkers() {
    // Removing the old markers first lets this run again after the amounts change without leaving
    // duplicates.
    removeAllMarkers();
    const float width = slider->size().width;
    const size_t count = amounts.size();
    // The check avoids dividing by zero for a single amount.
    const float step = count >= 2 ? width / static_cast<float>(count - 1) : width;
    const auto addMarker = [this](const engine::RefPtr<engine::Node>& marker, float x, float y) {
        marker->setPosition(x, y);
        bgNode->addChild(marker);
        markers.push_back(marker);
    };
    for (size_t i = 0; i < count; ++i) {
        // Treats the slider's position as its centre. With a width of 300 and four amounts, the
        // offsets from it are -150, -50, 50 and 150; the default margins then move the outer two
        // inwards to -148 and 147.
        float x = slider->position().x - width / 2 + step * static_cast<float>(i);
        if (i == 0)
            x += getMarkerStartMargin();
        else if (i == count - 1)
            x -= getEndStartMargin();
        addMarker(sampleMarker->clone(), x, sampleMarker->position().y);
        const auto text = engine::as<engine::Text>(sampleMarkerText->clone());
        text->setString(convertMarkerAmountToString(amounts[i]));
        addMarker(text, x, sampleMarkerText->position().y);
    }
}

void DiscreteSelectionPopup::removeAllMarkers() {
    for (const auto& marker : markers)
        marker->removeFromParent();
    markers.clear();
}

std::string DiscreteSelectionPopup::convertMarkerAmountToString(int64_t amount) {
    return shortAmount(amount, 3);
}

void DiscreteSelectionPopup::sliderEvent(engine::Widget*, int event) {
    // Other events are ignored, so the selection and label keep their old values until the slider
    // is let go.
    if (event != engine::Slider::RELEASED && event != engine::Slider::EVENT_CANCELLED)
        return;
    snapToNearest();
    onAmountChanged();
}

void DiscreteSelectionPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (markedToClose())
        return;
    if (phase == engine::ETouchPhase::ENDED) {
        // Set before onOkClicked(), so the callback can read isOkChosen(). Checking `sender` keeps
        // a null sender from matching a missing OK button.
        okChosen = sender && sender == okButton;
        if (okChosen)
            close(true);
        onOkClicked();
    }
    Popup::click(sender, phase);
}

void DiscreteSelectionPopup::onOkClicked() {
    // The copy keeps the function alive if the callback clears or replaces okCallback while it
    // runs.
    if (const auto callback = okCallback)
        callback(this);
}

void DiscreteSelectionPopup::dropCallbacks() {
    Popup::dropCallbacks();
    releaseCallbackTarget();
}
