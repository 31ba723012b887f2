/*
 * Shows a picture file, or a fallback while the picture is being downloaded. The create()
 * functions choose the path and lead to the longest initWithFile(), which stores the settings,
 * tries the picture and requests a download if that fails. From then on update() tries the file
 * again at intervals until it loads, and adds or removes the spinner to match. The vertex
 * overrides apply the requested size, the high-resolution scale and the shortened edge when the
 * sprite's geometry is set.
 */
#include "app_core/ui_core/ZvSprite.h"

#include "app_core/content/DownloadManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"

namespace {

constexpr const char* spinnerImage = "csd_resources/ui/spinner2.png";
// Interval between two checks for the downloaded file.
constexpr int64_t checkMicros = 2'000'000;

} // namespace

engine::RefPtr<ZvSprite> ZvSprite::create(const std::string& file) {
    return create(file, "", {}, false, false, 1);
}

engine::RefPtr<ZvSprite> ZvSprite::create(const std::string& file, const std::string& fallback, bool flag) {
    return create(file, fallback, {}, flag, false, 1);
}

engine::RefPtr<ZvSprite> ZvSprite::create(const std::string& file, const std::string& fallback, engine::Size size,
                                          bool flag) {
    return create(file, fallback, size, flag, false, 1);
}

engine::RefPtr<ZvSprite> ZvSprite::create(const std::string& file, const std::string& fallback, engine::Size size,
                                          bool flag, bool circular, float circleScale) {
    const auto sprite = engine::make<ZvSprite>();
    std::string best = file;
    const AppConfig& config = AppConfig::Ins();
    // The high-resolution path is used only if that file already exists. Otherwise the plain path
    // stays, and that is the one that gets downloaded. setVertexRect() needs the highRes flag to
    // scale the larger picture.
    if (config.useHighResAssets && engine::files::exists(config.highResAssetsFolder + file)) {
        best = config.highResAssetsFolder + file;
        sprite->highRes = true;
    }
    return sprite->initWithFile(best, fallback, size, flag, circular, circleScale) ? sprite : nullptr;
}

bool ZvSprite::initWithFile(const std::string& file) {
    return initWithFile(file, "", {}, false, false, 1);
}

bool ZvSprite::initWithFile(const std::string& file, const std::string& fallback, bool flag) {
    return initWithFile(file, fallback, {}, flag, false, 1);
}

bool ZvSprite::initWithFile(const std::string& file, const std::string& fallback, engine::Size size, bool flag) {
    return initWithFile(file, fallback, size, flag, false, 1);
}

bool ZvSprite::initWithFile(const std::string& file, const std::string& fallback, engine::Size size, bool,
                            bool isCircular, float scaleOfCircle) {
    // Store the settings before showPicture() is called, since it reads circular and circleScale
    // to decide how to load the file.
    picturePath = file;
    fallbackPath = fallback;
    requestedSize = size;
    circular = isCircular;
    circleScale = scaleOfCircle;
    if (!engine::Sprite::init())
        return false;

    downloading = !showPicture(picturePath);
    if (downloading) {
        // Without a usable fallback there is nothing to show, so initialization fails and no
        // download is requested.
        if (!showPicture(fallbackPath))
            return false;
        DownloadManager::getinstance().downloadFileTakeURLFromPath(picturePath);
    }
    // Counts as the first check, so update() waits a full interval before it tries the file again.
    lastCheckMicros = engine::clock().awakeMicros();
    return true;
}

// Returns false if the file is missing or damaged, and keeps the current picture.
bool ZvSprite::showPicture(const std::string& file) {
    if (file.empty() || !engine::files::exists(file))
        return false;
    return circular ? updateCircularTexture(file) : setImage(file);
}

bool ZvSprite::updateCircularTexture(const std::string& file) {
    const auto texture = ZvAnimationUtils::createCircularTexture(file, circleScale);
    if (!texture)
        return false;
    setTexture(texture);
    return true;
}

void ZvSprite::onEnter() {
    engine::Sprite::onEnter();
    startUpdates();
}

void ZvSprite::onExit() {
    engine::Sprite::onExit();
    stopUpdates();
}

void ZvSprite::update(float dt) {
    // The time is compared only while a download is pending. If the last check was at 10,000,000
    // microseconds, the next one happens in the first frame at or after 12,000,000. Each failed
    // check requests the download again.
    if (const int64_t now = engine::clock().awakeMicros(); downloading && now - lastCheckMicros >= checkMicros) {
        lastCheckMicros = now;
        downloading = !showPicture(picturePath);
        if (downloading)
            DownloadManager::getinstance().downloadFileTakeURLFromPath(picturePath);
        checkAndShowSpinner();
    }
    engine::Sprite::update(dt);
}

void ZvSprite::checkAndShowSpinner() {
    // Also reached right after the picture has loaded, when downloading has just become false.
    // Resetting the pointer lets a later call create a new spinner.
    if (!showSpinner || !downloading) {
        if (spinner)
            spinner->removeFromParent();
        spinner = nullptr;
        return;
    }
    if (spinner)
        return;
    spinner = engine::Sprite::create(spinnerImage);
    if (!spinner)
        return;
    spinner->setNormalizedPosition({0.5f, 0.5f});
    addChild(spinner);
    spinner->run(engine::forever(engine::rotateBy(3, 360)));
    // The setters only store their values while there is no spinner, so apply the stored size and
    // color now.
    refreshSpinnerSize();
    refreshSpinnerColor();
}

void ZvSprite::setShowSpinnerIfDownloading(bool show) {
    showSpinner = show;
    checkAndShowSpinner();
}

void ZvSprite::setDownloadSpinnerSize(float size) {
    spinnerSize = size;
    refreshSpinnerSize();
}

void ZvSprite::setDownloadSpinnerColor(engine::Color color) {
    spinnerColor = color;
    refreshSpinnerColor();
}

void ZvSprite::refreshSpinnerSize() {
    // Converts the wanted width to a scale: a size of 100 and an image 50 wide give 2.
    if (spinner)
        spinner->setScale(spinnerSize / spinner->size().width);
}

void ZvSprite::refreshSpinnerColor() {
    if (spinner)
        spinner->setColor(spinnerColor);
}

void ZvSprite::setXShrink(float shrink) {
    xShrink = shrink;
    if (texture())
        setTextureRect({0, 0, texture()->size().width, texture()->size().height});
}

void ZvSprite::addBoundary() {
    ZvUI::addBoundary(this);
}

void ZvSprite::setVertexRect(const engine::Rect& rect) {
    // A requested size replaces the picture's own size, whatever its resolution. Without one, a
    // high-resolution picture is scaled down or up by halfFontScale: with a factor of 0.5, a width
    // of 200 becomes 100.
    if (requestedSize == engine::Size{}) {
        const float scale = highRes ? AppConfig::Ins().halfFontScale : 1;
        engine::Sprite::setVertexRect({rect.x, rect.y, rect.width * scale, rect.height * scale});
    } else {
        engine::Sprite::setVertexRect({rect.x, rect.y, requestedSize.width, requestedSize.height});
    }
}

void ZvSprite::setBatchNode(engine::Node* batch) {
    engine::Sprite::setBatchNode(batch);
    if (requestedSize != engine::Size{} || xShrink >= 1)
        return;
    // The corners are lower left, lower right, upper left and upper right. Shorten one vertical edge.
    auto& corner = corners();
    // Half of the lost height is taken from each end, so the edge stays centered. With a height of
    // 100 and xShrink at -0.6, cut is (0.5 - 0.3) * 100 = 20, and the left edge shrinks from both
    // ends to 60.
    const float cut = (0.5f - 0.5f * std::abs(xShrink)) * (corner[2].position.y - corner[0].position.y);
    const size_t lower = xShrink < 0 ? 0 : 1;
    corner[lower].position.y += cut;
    corner[lower + 2].position.y -= cut;
}
