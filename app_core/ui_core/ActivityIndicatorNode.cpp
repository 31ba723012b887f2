/*
 * Builds the spinner from a scene file, puts a translated text below its centre and fades both in.
 * The spinner and its timeline are optional: if either can't be loaded, the text is still shown
 * and startSpin() and stopSpin() do nothing.
 */
#include "app_core/ui_core/ActivityIndicatorNode.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/drawing/Label.h"
#include "engine/scenefile/Timeline.h"

namespace {

constexpr const char* csbPath = "csd_resources/acitvity_indicator_node.csb";
constexpr const char* spinAnimation = "animation0";
// Maximum width of the text, as a fraction of the screen width.
constexpr float widestText = 0.9f;

} // namespace

engine::RefPtr<ActivityIndicatorNode> ActivityIndicatorNode::create(const std::string& text) {
    const auto node = engine::makeAndInit<ActivityIndicatorNode>();
    // Stays 0 if the spinner or its "bg_for_size" node is missing; the text then sits at the
    // node's origin.
    float height = 0;
    node->ring = ZvUI::createNodeFromTessel(csbPath);
    if (node->ring) {
        node->addChild(node->ring);
        if (const engine::Node* room = ZvUI::findNodeWithName(node->ring, "bg_for_size", false))
            height = room->size().height;
        if (const auto timeline = engine::Timeline::create(csbPath)) {
            node->timeline = timeline;
            node->ring->run(timeline);
        }
    }
    // Has to follow the creation of the timeline, without which it has no effect.
    node->startSpin();

    const auto label = engine::Label::create("", "csd_resources/fonts/Roboto-Regular.ttf",
                                             AppConfig::Ins().getAbsoluteFontSize(FontSize::MEDIUM));
    LocalizationManager& words = LocalizationManager::getInstance();
    words.setFontAndStringForUILabel(label, translated(text));
    label->setAlign(engine::EAlign::CENTER);
    // Half the height below the origin: a height of 100 gives y = -50.
    label->setPosition(0, -height / 2);
    // Comes after the text is set, since the fit depends on it. On a screen 1000 wide, the text
    // may take up 900.
    ZvAnimationUtils::changeFontSizeToFitRecursive(
        label, {AppConfig::Ins().screenSize.width * widestText, AppConfig::Ins().screenSize.height});
    node->addChild(label);

    // Lets the opacity of this node apply to the ring and the label, so that one fade covers both.
    node->setCascadeOpacity(true);
    node->setOpacity(0);
    node->run(engine::fadeIn(0.3f));
    return node;
}

void ActivityIndicatorNode::startSpin() {
    if (timeline)
        timeline->play(spinAnimation, true);
}

void ActivityIndicatorNode::stopSpin() {
    if (timeline)
        timeline->halt();
}
