#pragma once

#include "app_core/ui_core/ZvBaseControllerNode.h"

// Shows an animation on a tile until all its pictures are downloaded, then shows the tile's content.
class ZvMultiImageDownloadIndicatorController : public ZvBaseControllerNode {
public:
    static const std::string CONTROLLER_NODE_NAME;

    // Adds the animation and the controller. If the tile already has a controller, returns that one.
    static ZvMultiImageDownloadIndicatorController* createUIAndController(engine::Node* node,
                                                                          const std::string& animationCsb,
                                                                          const std::string& downloadingContent,
                                                                          const std::string& loadedContent);
    static ZvMultiImageDownloadIndicatorController* createAndAddChildToImage(engine::Node* node,
                                                                             const std::string& downloadingContent,
                                                                             const std::string& loadedContent);

    static bool areAllImagesDownoaded(engine::Node* node);
    void updateForDownloadStatusCheck(float dt);
    void updateUIAccordingToState();

    bool init() override;
    void initUIElements() override;
    std::string getControllerName() const override { return CONTROLLER_NODE_NAME; }

private:
    enum class EState : int32_t { UNCHECKED = 0, MISSING = 1, ALL_SHOWN = 2 };

    EState state = EState::UNCHECKED;
    engine::Node* indicator = nullptr;
    int64_t lastCheckMicros = 0;
    std::string loadedContent = "collectable_image";
    std::string downloadingContent;
};
