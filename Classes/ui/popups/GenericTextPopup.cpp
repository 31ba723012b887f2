#include "Classes/ui/popups/GenericTextPopup.h"

#include "Classes/ui/popups/CodeBuiltPopup.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvMenuItem.h"
#include "app_core/ui_core/ZvSprite.h"
#include "engine/drawing/Particles.h"

engine::RefPtr<GenericTextPopup> GenericTextPopup::create(const std::string& text, const std::string& title) {
    const auto popup = engine::make<GenericTextPopup>();
    return popup->initWithText(text, title) ? popup : nullptr;
}

engine::RefPtr<GenericTextPopup> GenericTextPopup::show(const std::string& title, const std::string& text) {
    return show(-1, title, text, nullptr);
}

engine::RefPtr<GenericTextPopup> GenericTextPopup::show(int nodeTag, const std::string& title,
                                                        const std::string& text) {
    return show(nodeTag, title, text, nullptr);
}

engine::RefPtr<GenericTextPopup> GenericTextPopup::show(int nodeTag, const std::string& title, const std::string& text,
                                                        std::function<void()> onOk) {
    const auto popup = create(text, title);
    if (!popup)
        return nullptr;
    popup->setTag(nodeTag);
    popup->setOkCallbackFunc(std::move(onOk));
    if (PopupManager* manager = PopupManager::getInstance())
        manager->addPopup(popup);
    return popup;
}

bool GenericTextPopup::initWithText(const std::string& text, const std::string& title) {
    useLocalizedTitleFont = Utils::doesStringContainNonStandardCharsForDisplay(title);
    if (!initWithBG(CodeBuiltPopup::backgroundImage, true, title))
        return false;
    if (closeButton)
        closeButton->setVisible(false);
    CodeBuiltPopup::addTextPanel(background, text);

    const auto button = CodeBuiltPopup::createButton(translated("OK"), CodeBuiltPopup::buttonImage);
    button->setPosition(getPopUpSize().width / 2, CodeBuiltPopup::buttonHeight * button->size().height);
    button->onTouch([this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
    addChildToBg(button);
    okButton = button;
    return true;
}

void GenericTextPopup::addParticleEffect(const std::string& file, engine::Vec2 normalizedPosition) {
    const auto particles = engine::Particles::create(file);
    if (!particles)
        return;
    particles->setNormalizedPosition(normalizedPosition);
    particles->setScale(0.5f);
    addChildToBg(particles);
}

void GenericTextPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase == engine::ETouchPhase::ENDED) {
        const auto callback = okCallback;
        const auto function = okFunction;
        if (callback)
            callback(this);
        else if (function)
            function();
        if (sender && sender == okButton)
            close(true);
    }
    Popup::click(sender, phase);
}

void GenericTextPopup::dropCallbacks() {
    Popup::dropCallbacks();
    okCallback = nullptr;
    okFunction = nullptr;
}
