#pragma once

#include "app_core/ui_core/ZvBaseControllerNode.h"

namespace engine {
class ImageView;
}

// Shows a picture in an image of a scene file. While the picture is still being downloaded, shows a fallback and the
// image's child "download_anim_node".
class ZvDownloadableImageController : public ZvBaseControllerNode {
public:
    enum class EState : int32_t { NOTHING = 0, DOWNLOADING = 1, SHOWN = 2 };

    // Replaces the image's previous controller, if any.
    static engine::RefPtr<ZvDownloadableImageController>
    createAndAddChildToImage(engine::ImageView* image, const std::string& picture, const std::string& fallback);
    static std::string s_getControllerName();

    using ZvBaseControllerNode::init;
    bool init(engine::ImageView* image, const std::string& picture, const std::string& fallback);
    void initializeImage();
    void updateForImageCheck(float dt);
    void adjustSizeAccordingToTextureAspectRatio();
    EState getState() const { return state; }

    void initUIElements() override;
    std::string getControllerName() const override { return s_getControllerName(); }

private:
    bool showPicture();

    std::string picturePath;
    std::string fallbackPath;
    EState state = EState::NOTHING;
    engine::ImageView* image = nullptr;
    engine::Node* spinner = nullptr;
    int32_t fitMode = 0;
};
