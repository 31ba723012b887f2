#include "app_core/ui_core/ZvDownloadableImageController.h"

#include "app_core/content/DownloadManager.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"
#include "engine/widgets/ImageView.h"

namespace {

constexpr float tickSeconds = 0.5f;
constexpr float tolerance = 1.1920929e-07f;

// How the picture fits into the image of the scene file. Any other value stretches it.
enum EFitMode : int32_t { INSIDE = 2, FULL_HEIGHT = 3, FULL_WIDTH = 4 };

} // namespace

engine::RefPtr<ZvDownloadableImageController>
ZvDownloadableImageController::createAndAddChildToImage(engine::ImageView* image, const std::string& picture,
                                                        const std::string& fallback) {
    if (!image)
        return nullptr;
    if (engine::Node* earlier = image->child(s_getControllerName()))
        earlier->removeFromParent();
    const auto controller = engine::make<ZvDownloadableImageController>();
    if (!controller->init(image, picture, fallback))
        return nullptr;
    image->addChild(controller);
    return controller;
}

std::string ZvDownloadableImageController::s_getControllerName() {
    return "downloadable_image_controller";
}

bool ZvDownloadableImageController::init(engine::ImageView*, const std::string& picture, const std::string& fallback) {
    picturePath = picture;
    fallbackPath = fallback;
    if (!ZvBaseControllerNode::init())
        return false;
    every(tickSeconds, "check", [this](float dt) { updateForImageCheck(dt); });
    return true;
}

void ZvDownloadableImageController::initUIElements() {
    image = dynamic_cast<engine::ImageView*>(parent());
    spinner = parent() ? parent()->child("download_anim_node") : nullptr;
    if (!parent())
        return;
    if (!image)
        engine::log("ZvDownloadableImageController: parent must always be an image widget");
    initializeImage();
    updateForImageCheck(0);
}

void ZvDownloadableImageController::initializeImage() {
    if (!image)
        return;
    if (showPicture())
        return;
    DownloadManager::getinstance().downloadFileTakeURLFromPath(picturePath);
    if (engine::files::exists(fallbackPath) && image->setImage(fallbackPath))
        state = EState::DOWNLOADING;
}

// Returns false if the file is missing or damaged.
bool ZvDownloadableImageController::showPicture() {
    const engine::Size box = image->size();
    if (!engine::files::exists(picturePath) || !image->setImage(picturePath))
        return false;
    image->setSize(box);
    adjustSizeAccordingToTextureAspectRatio();
    state = EState::SHOWN;
    return true;
}

void ZvDownloadableImageController::updateForImageCheck(float) {
    if (!image)
        return;
    if (state == EState::DOWNLOADING && !showPicture())
        DownloadManager::getinstance().downloadFileTakeURLFromPath(picturePath);
    if (spinner)
        spinner->setVisible(state == EState::DOWNLOADING);
}

void ZvDownloadableImageController::adjustSizeAccordingToTextureAspectRatio() {
    const engine::Size box = image->size();
    const engine::Size picture = image->textureSize();
    if (std::min({box.width, box.height, picture.width, picture.height}) < tolerance)
        return;
    const engine::Size byHeight{box.height * picture.width / picture.height, box.height};
    const engine::Size byWidth{box.width, box.width * picture.height / picture.width};
    if (fitMode == FULL_HEIGHT || (fitMode == INSIDE && byHeight.width <= box.width))
        image->setSize(byHeight);
    else if (fitMode == FULL_WIDTH || fitMode == INSIDE)
        image->setSize(byWidth);
}
