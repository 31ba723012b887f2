#include "zvui/ToastUtils.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"

namespace zvui {

namespace {

// The font size of toasts until the loading scene sets another one.
int32_t defaultFontSize = 40;

constexpr const char* noticeName = "notice";

engine::Node* addToast(engine::Node& layer, const _toastConfig& config) {
    const auto text = engine::Text::create(config.text, config.fontFile, config.fontSize);
    LocalizationManager::getInstance().setFontAndStringForUIText(text, config.text);
    text->setAlign(engine::EAlign::CENTER);
    text->setNormalizedPosition({0.5f, 0.5f});
    text->setColor(config.textColor);
    if (config.shadowOffset != engine::Size{})
        text->setShadow({config.shadowColor, {config.shadowOffset.width, config.shadowOffset.height}});
    text->setOutline({config.outlineColor, static_cast<float>(config.outlineSize)});
    ZvAnimationUtils::changeFontSizeToFitRecursive(
        text, {config.maxSize.width - config.padding.width, config.maxSize.height - config.padding.height});

    const auto toast = engine::ImageView::create(config.backgroundImage);
    toast->setSlice(config.capInsets);
    toast->setAnchor(config.anchorPoint);
    toast->addChild(text);
    toast->setCascadeOpacity(true);
    if (config.position == engine::Vec2{})
        toast->setNormalizedPosition({0.5f, 0.5f});
    else
        toast->setPosition(config.position);
    toast->setSize({text->size().width + config.padding.width, text->size().height + config.padding.height});
    layer.addChild(toast);
    toast->setOpacity(0);
    toast->setScale(config.startScale);
    toast->run(engine::sequence(engine::delay(config.delay), engine::fadeIn(config.fadeInDuration),
                                engine::together(engine::moveBy(config.showDuration, config.moveBy),
                                                 engine::scaleTo(config.showDuration, config.endScale)),
                                engine::fadeOut(config.fadeOutDuration),
                                config.removeWhenDone ? engine::removeSelf() : engine::delay(0)));
    return toast;
}

} // namespace

void ToastUtils::show(const std::string& text) {
    const BaseSceneManager* manager = BaseSceneManager::getInst();
    engine::Node* layer = manager ? manager->getToastLayer() : nullptr;
    if (!layer)
        return;
    // If the player taps repeatedly, show only the last toast, not several on top of each other.
    if (engine::Node* earlier = layer->child(noticeName))
        earlier->removeFromParent();
    addToast(*layer, getDefaultToastConfig(translated(text)))->setName(noticeName);
}

void ToastUtils::setDefaultFontSize(int32_t size) {
    defaultFontSize = size;
}

_toastConfig ToastUtils::getDefaultToastConfig(const std::string& text) {
    return {.text = text,
            .fontFile = "csd_resources/fonts/Arimo-Bold.ttf",
            .backgroundImage = "ui/toast_bg_2.png",
            .capInsets = {12, 12, 1, 1},
            .padding = {150, 50},
            .fontSize = static_cast<float>(defaultFontSize),
            .outlineSize = 2,
            .shadowOffset = {2, -5},
            .moveBy = {0, 150}};
}

_toastConfig ToastUtils::getToastCofigTypeA(const std::string& text) {
    const engine::Size screen = AppConfig::Ins().screenSize;
    return {.text = text,
            .fontFile = "csd_resources/fonts/Oswald-Heavy.ttf",
            .backgroundImage = "csd_resources/ui/common/toast_bg3.png",
            .capInsets = {32, 19, 140, 40},
            .padding = {80, 40},
            .fontSize = 20,
            .position = {screen.width * 0.5f, screen.height * 0.5f + 120},
            .moveBy = {0, 10}};
}

void ToastUtils::addToastToLayer(engine::Node* layer, const _toastConfig& config) {
    if (layer)
        addToast(*layer, config);
}

} // namespace zvui
