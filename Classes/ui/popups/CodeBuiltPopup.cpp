#include "Classes/ui/popups/CodeBuiltPopup.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvMenuItem.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/drawing/Label.h"
#include "engine/widgets/ImageView.h"

namespace {

constexpr engine::Size panelSize{450, 190};
constexpr uint8_t panelOpacity = 110;
// Greatest width of the text, as a fraction of the panel's width.
constexpr float widestText = 0.9f;
// Greatest size of a title, as a fraction of its button's size.
constexpr engine::Size widestTitle{0.88f, 0.62f};

std::string font() {
    return LocalizationManager::getInstance().getLocalizedFontFile("csd_resources/fonts/Arimo-Bold.ttf");
}

} // namespace

void CodeBuiltPopup::addTextPanel(engine::Node* background, const std::string& text) {
    if (!background)
        return;
    const auto panel = engine::ImageView::create("csd_resources/ui/popup/scroll_bg.png");
    panel->setSlice({20, 20, 20, 20});
    panel->setSize(panelSize);
    panel->setOpacity(panelOpacity);
    panel->setColor(engine::Color::black);
    panel->setCascadeOpacity(false);
    panel->setCascadeColor(false);
    panel->setNormalizedPosition({0.5f, 0.52f});
    background->addChild(panel);

    const auto label = engine::Label::create(text, font(), AppConfig::Ins().getAbsoluteFontSize(FontSize::MEDIUM));
    label->setAlign(engine::EAlign::CENTER);
    label->setDimensions({panelSize.width * widestText, 0});
    label->setNormalizedPosition({0.5f, 0.5f});
    ZvAnimationUtils::changeFontSizeToFitRecursive(label, {panelSize.width, panelSize.height});
    panel->addChild(label);
}

engine::RefPtr<ZvMenuItem> CodeBuiltPopup::createButton(const std::string& title, const std::string& image) {
    const auto button = ZvUI::getButtonWithText(title, image, font(), FontSize::MEDIUM);
    const engine::Size size = button->size();
    ZvAnimationUtils::changeFontSizeToFitRecursive(button->titleLabel(),
                                                   {size.width * widestTitle.width, size.height * widestTitle.height});
    return button;
}
