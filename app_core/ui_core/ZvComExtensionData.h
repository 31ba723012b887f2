#pragma once

#include "engine/nodes/Component.h"
#include "engine/scenefile/Timeline.h"

#include <memory>
#include <string>

// What the toolkit remembers about a node of a scene file: how wide its text may get, and the visual state it is in.
// ZvUI puts one on every node that it loads.
class ZvComExtensionData : public engine::Component {
public:
    static const std::string COMPONENT_NAME;

    struct TextFittingInfo {
        TextFittingInfo() = default;
        TextFittingInfo(bool scaleToFit, float fitWidth, float largestScale, float designScaleX)
            : shouldScaleToFit(scaleToFit), sizeToFitWidth(fitWidth), maxScale(largestScale),
              initialScaleX(designScaleX) {}

        bool shouldScaleToFit = true;
        // The displayed width that the text may take; 0 or less = any.
        float sizeToFitWidth = -1;
        // The largest scale; 0 or less = the scale never changes.
        float maxScale = -1;
        float initialScaleX = -1;
    };

    static engine::RefPtr<ZvComExtensionData> create();
    // The one on that node, or null.
    static ZvComExtensionData* of(const engine::Node* node);

    bool init() override;
    void onExit() override;
    void onAdd() override {}
    void onRemove() override {}

    // Reads what the scene file says about the text ("data"). False = it says nothing that can be used.
    bool parseDataFromScenesetNode(engine::Node* node);
    // Takes the text's width and scale as laid out for the most that it may have.
    void createScaleToFitDataFromNodeTransform(engine::Node* node);

    int32_t currentVisualState = 0;
    // Set by the feature on nodes that move between numbered visual states.
    bool visualStateEnabled = false;
    // Only asked which animations there are; it never runs.
    engine::RefPtr<engine::Timeline> animationTimeline;
    std::shared_ptr<TextFittingInfo> textFittingInfo = std::make_shared<TextFittingInfo>();
    // On the root of a loaded file: its path, for the list of missed look-ups.
    std::string sceneFile;
};
