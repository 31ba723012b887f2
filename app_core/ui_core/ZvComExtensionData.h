#pragma once

#include "engine/nodes/Component.h"
#include "engine/scenefile/Timeline.h"

#include <memory>
#include <string>

// Additional data about a node of a scene file: the maximum width of its text, and its visual state, a number for which
// the file has animations. ZvUI adds it to every node that it loads.
class ZvComExtensionData : public engine::Component {
public:
    static const std::string COMPONENT_NAME;

    struct TextFittingInfo {
        TextFittingInfo() = default;
        TextFittingInfo(bool scaleToFit, float fitWidth, float largestScale, float designScaleX)
            : shouldScaleToFit(scaleToFit), sizeToFitWidth(fitWidth), maxScale(largestScale),
              initialScaleX(designScaleX) {}

        bool shouldScaleToFit = true;
        // The maximum width of the text on the screen. If it isn't positive, there is no limit.
        float sizeToFitWidth = -1;
        // The maximum scale. If it isn't positive, the scale never changes.
        float maxScale = -1;
        float initialScaleX = -1;
    };

    static engine::RefPtr<ZvComExtensionData> create();
    // Returns the data of the node, or null.
    static ZvComExtensionData* of(const engine::Node* node);

    bool init() override;
    void onExit() override;
    void onAdd() override {}
    void onRemove() override {}

    // Reads the text settings from the node's custom data in the scene file. Returns false if it has none.
    bool parseDataFromScenesetNode(engine::Node* node);
    // Takes the text's width and scale in the scene file as their maximum.
    void createScaleToFitDataFromNodeTransform(engine::Node* node);

    int32_t currentVisualState = 0;
    // Enables ZvUI::changeVisualStateWithAnimation() for the node. Set by the feature that owns the node.
    bool visualStateEnabled = false;
    // Used only to check which animations exist. It never runs.
    engine::RefPtr<engine::Timeline> animationTimeline;
    std::shared_ptr<TextFittingInfo> textFittingInfo = std::make_shared<TextFittingInfo>();
    // The path of the scene file, for reporting missed look-ups. Set only on the root node.
    std::string sceneFile;
};
