/*
 * Prepares a screen with an almost empty scene, on which a test can place nodes and open popups.
 * The constructor sets the sizes and the language first, then picks a scene manager and hands it
 * to the popup manager. All access to the scene goes through `scenes`, which points either to the
 * rig's own Manager or to the one from the options. The popup manager is shared, so the destructor
 * detaches it from the scenes again.
 */
#include "tests/ScreenRig.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "engine/files/Files.h"

#include <gtest/gtest.h>

namespace {

// Widens the design for long screens by the same rule as the app.
engine::Size designSizeFor(engine::Size pixels) {
    // The normal ratio is 1040 / 608, about 1.71, and only ratios between about 1.81 and 2.3 widen
    // the design. A screen of 2400 x 1080 has 2.22 and gets about 1351 x 608. One of 1920 x 1080
    // has 1.78 and keeps 1040 x 608, as does any screen of 2.3 or longer.
    constexpr engine::Size design{1040, 608};
    constexpr float longest = 2.3f;
    const float ratio = pixels.width / pixels.height;
    if (ratio > design.width / design.height + 0.1f && ratio < longest)
        return {design.height * ratio, design.height};
    return design;
}

} // namespace

// Keeps the options as long as it lives, because each new scene needs its toast layer created
// again.
class ScreenRig::Manager : public BaseSceneManager {
public:
    explicit Manager(Options given) : options(std::move(given)) { buildLayers(); }

    void changeScene(int) override {
        // Both layers belong to the old scene. If a popup raises a toast while removeAll() closes
        // it, the empty toastLayer prevents that it is drawn, but its text is still recorded.
        toastLayer = nullptr;
        popupLayer = nullptr;
        PopupManager::getInstance()->removeAll();
        scene = ZvScene::create();
        buildLayers();
        engine::showScene(scene);
    }
    using BaseSceneManager::showToastMessage;
    void showToastMessage(const std::string& text, float duration, float delay, EToastStyle style, bool standalone,
                          const std::vector<uint16_t>& cardIds, engine::Vec2 position,
                          EToastAnimType animType) override {
        toasts.push_back(text);
        if (options.showToast && toastLayer)
            options.showToast(toastLayer, text, duration, delay, style, standalone, cardIds, position, animType);
    }
    void applicationWillEnterForeground() override {}

    std::vector<std::string> toasts;

private:
    void buildLayers() {
        popupLayer = ZvLayer::create();
        toastLayer = options.toastLayer ? options.toastLayer() : ZvLayer::create();
        // Nodes from place() are added without an order and lie below both layers. Toasts lie
        // above popups.
        scene->addChild(popupLayer, 1);
        scene->addChild(toastLayer, 2);
    }

    Options options;
};

ScreenRig::ScreenRig(Options options) {
    engine::testing::startTest();
    if (options.draws)
        engine::createView("test", {0, 0, options.screen.width, options.screen.height});
    engine::setFrameSize(options.screen);
    engine::setDesignSize(designSizeFor(options.screen));
    AppConfig::Ins().setScreenSizeRelatedConfigs();
    AppSettings::getInstance().setPreferedLanguage(options.language);
    LocalizationManager::getInstance().setCurrentLanguageAndLoadData(options.language);

    // The factory runs only now, when the sizes and the language are set. The rig doesn't own its
    // result, and `manager` stays empty, so toasts() has nothing to read.
    if (options.sceneManager) {
        scenes = options.sceneManager();
    } else {
        // The options are moved away here, so the code below must not use them.
        manager = std::make_unique<Manager>(std::move(options));
        scenes = manager.get();
    }
    PopupManager::initSharedInstance(nullptr, scenes);
    engine::testing::step();
}

ScreenRig::~ScreenRig() {
    // The popups are removed while their scene still exists. The shared popup manager must then
    // forget `scenes`, because `manager` is destroyed right after this body.
    PopupManager::getInstance()->removeAll();
    PopupManager::initSharedInstance(nullptr, nullptr);
}

void ScreenRig::place(const engine::RefPtr<engine::Node>& node) {
    const engine::Size whole = size();
    // A layer keeps its own position. Other nodes go to the middle, which is (520, 304) on a
    // visible size of 1040 x 608.
    if (!dynamic_cast<engine::Layer*>(node.get()))
        node->setPosition(whole.width / 2, whole.height / 2);
    scenes->getScene()->addChild(node);
}

void ScreenRig::changeScene() {
    // The rig's own manager ignores the number, but one from the options receives 0 as the scene
    // to open.
    scenes->changeScene(0);
    engine::testing::step();
}

ZvScene* ScreenRig::scene() const {
    return scenes->getScene();
}

ZvLayer* ScreenRig::popupLayer() const {
    return scenes->getPopupLayer();
}

ZvLayer* ScreenRig::toastLayer() const {
    return scenes->getToastLayer();
}

engine::Size ScreenRig::size() const {
    return engine::visibleSize();
}

std::string ScreenRig::file(const std::string& path, const std::string& content) {
    const std::string writable = engine::files::writablePath();
    const auto known = engine::files::searchPaths();
    // The path is added only once, however many files a test saves.
    if (std::find(known.begin(), known.end(), writable) == known.end())
        engine::files::addSearchPath(writable);
    // For "scenes/a.json", this creates the folder "scenes" below the writable path.
    EXPECT_TRUE(engine::files::makeDirectory(std::filesystem::path(writable + path).parent_path().string()));
    EXPECT_TRUE(engine::files::writeText(writable + path, content));
    return path;
}

const std::vector<std::string>& ScreenRig::toasts() const {
    return manager->toasts;
}
