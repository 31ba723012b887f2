#pragma once

#include "app_core/ui_core/ZvBaseControllerNode.h"

// Shows one animation on a tile until all its downloadable pictures are there, then the tile's content.
class ZvMultiImageDownloadIndicatorController : public ZvBaseControllerNode {
public:
    static const std::string CONTROLLER_NODE_NAME;

    // Adds the animation too; a tile that has a controller keeps it.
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
