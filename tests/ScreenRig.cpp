#include "tests/ScreenRig.h"

#include "app_core/AppConfig.h"
#include "app_core/AppSettings.h"
#include "app_core/LocalizationManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/files/Files.h"
#include "engine/input/KeyEvent.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

#include <gtest/gtest.h>

namespace {

// The same rule by which the app widens its design for long screens.
engine::Size designSizeFor(engine::Size pixels) {
    constexpr engine::Size design{1040, 608};
    constexpr float longest = 2.3f;
    const float ratio = pixels.width / pixels.height;
    if (ratio > design.width / design.height + 0.1f && ratio < longest)
        return {design.height * ratio, design.height};
    return design;
}

bool isShown(const engine::Node* node) {
    for (; node; node = node->parent())
        if (!node->visible())
            return false;
    return true;
}

engine::Node* findShown(engine::Node* root, const std::string& name) {
    engine::Node* found = nullptr;
    if (root)
        root->find("//" + name, [&found](engine::Node* match) {
            if (isShown(match))
                found = match;
            return found != nullptr;
        });
    return found;
}

} // namespace

class ScreenRig::Manager : public BaseSceneManager {
public:
    explicit Manager(Options given) : options(std::move(given)) { buildLayers(); }

    void changeScene(int) override {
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

    // What an earlier test of the same process missed is its own.
    for (const ZvUI::MissedLookup& lookup : ZvUI::missedLookups())
        mayMiss(lookup.name);
    manager = std::make_unique<Manager>(std::move(options));
    PopupManager::initSharedInstance(nullptr, manager.get());
    engine::testing::step();
}

ScreenRig::~ScreenRig() {
    for (const ZvUI::MissedLookup& lookup : ZvUI::missedLookups())
        if (!optional.contains(lookup.name))
            ADD_FAILURE() << "no node \"" << lookup.name << "\" in "
                          << (lookup.sceneFile.empty() ? "a tree without a scene file" : lookup.sceneFile);
    PopupManager::getInstance()->removeAll();
    PopupManager::initSharedInstance(nullptr, nullptr);
}

void ScreenRig::place(const engine::RefPtr<engine::Node>& node) {
    const engine::Size whole = size();
    if (!dynamic_cast<engine::Layer*>(node.get()))
        node->setPosition(whole.width / 2, whole.height / 2);
    manager->getScene()->addChild(node);
}

void ScreenRig::changeScene() {
    manager->changeScene(0);
    engine::testing::step();
}

ZvScene* ScreenRig::scene() const {
    return manager->getScene();
}

ZvLayer* ScreenRig::popupLayer() const {
    return manager->getPopupLayer();
}

ZvLayer* ScreenRig::toastLayer() const {
    return manager->getToastLayer();
}

engine::Size ScreenRig::size() const {
    return engine::visibleSize();
}

engine::Node* ScreenRig::node(const std::string& name) const {
    engine::Node* found = findShown(topPopup(), name);
    if (!found)
        found = findShown(scene(), name);
    EXPECT_TRUE(found) << "nothing called \"" << name << "\" shows";
    return found;
}

void ScreenRig::tap(const std::string& name) {
    engine::testing::tap(node(name));
}

std::string ScreenRig::text(const std::string& name) const {
    const engine::Node* found = node(name);
    if (const auto* text = dynamic_cast<const engine::Text*>(found))
        return text->string();
    if (const auto* label = dynamic_cast<const engine::Label*>(found))
        return label->string();
    if (const auto* button = dynamic_cast<const engine::Button*>(found)) {
        const auto texts = textsOn(button);
        return texts.empty() ? button->title() : texts.front();
    }
    ADD_FAILURE() << "\"" << name << "\" has no text";
    return "";
}

void ScreenRig::back() {
    engine::testing::key(engine::backKey);
    engine::testing::step();
}

std::string ScreenRig::file(const std::string& path, const std::string& content) {
    const std::string writable = engine::files::writablePath();
    const auto known = engine::files::searchPaths();
    if (std::find(known.begin(), known.end(), writable) == known.end())
        engine::files::addSearchPath(writable);
    EXPECT_TRUE(engine::files::makeDirectory(std::filesystem::path(writable + path).parent_path().string()));
    EXPECT_TRUE(engine::files::writeText(writable + path, content));
    return path;
}

Popup* ScreenRig::topPopup() const {
    return PopupManager::getInstance()->getTopPopup();
}

int ScreenRig::popups() const {
    return PopupManager::getInstance()->getNumOfActivePopups();
}

const std::vector<std::string>& ScreenRig::toasts() const {
    return manager->toasts;
}

std::vector<std::string> ScreenRig::textsOn(const engine::Node* node) {
    std::vector<std::string> texts;
    if (!node || !node->visible())
        return texts;
    if (const auto* text = dynamic_cast<const engine::Text*>(node))
        texts.push_back(text->string());
    else if (const auto* label = dynamic_cast<const engine::Label*>(node))
        texts.push_back(label->string());
    for (const auto& child : node->children())
        for (std::string& text : textsOn(child))
            texts.push_back(std::move(text));
    std::erase(texts, "");
    return texts;
}

void ScreenRig::savePictureTo(const std::string& directory, const std::string& name) const {
    std::filesystem::create_directories(directory);
    EXPECT_TRUE(engine::testing::readPixels().savePng(directory + "/" + name + ".png"));
}
