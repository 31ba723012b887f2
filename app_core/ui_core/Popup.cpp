#include "app_core/ui_core/Popup.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/DoubleTap.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/TouchEatingLayer.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvMenuItem.h"
#include "app_core/ui_core/ZvSprite.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/app/App.h"
#include "engine/core/Core.h"
#include "engine/drawing/Label.h"
#include "engine/input/KeyEvent.h"

namespace {

constexpr const char* backgroundImage = "csd_resources/ui/popup/background_small.png";
constexpr const char* closeImage = "csd_resources/ui/popup/close_button.png";
constexpr const char* titleFont = "csd_resources/fonts/BebasNeueBold.ttf";
constexpr engine::Color dimmedBlack{0, 0, 0, 150};
constexpr float closeButtonScale = 0.9f;
// Maximum width of the title, as a fraction of the background. Leaves room for the close button.
constexpr float widestTitle = 0.7f;
// Distance of the title's middle from the top, which centres it in the background's title bar, and its maximum height.
constexpr float titleMiddle = 42;
constexpr float highestTitle = 50;

void fitTitle(engine::Label* title, const ZvSprite* background) {
    ZvAnimationUtils::changeFontSizeToFitRecursive(title, {background->size().width * widestTitle, highestTitle});
}

} // namespace

Popup::Popup() = default;
Popup::~Popup() = default;

bool Popup::init() {
    if (!initWithBG(backgroundImage, showCloseButton, " "))
        return false;
    setKeysEnabled(true);
    isMarkedToClose = false;
    return true;
}

bool Popup::initWithBG(const std::string& image, bool withCloseButton, const std::string& title) {
    playOpenSound = true;
    closeOnBack = true;
    openSound = "sounds/tap2.mp3";
    closeSound = "sounds/tap.mp3";
    if (!ZvLayer::init())
        return false;

    // The dimmer is centred on the popup's lower left corner and twice as large as the screen, so that it covers
    // everything even while the popup moves.
    const engine::Size screen = AppConfig::Ins().screenSize;
    dimmer = TouchEatingLayer::create(dimmedBlack, screen.width * 2, screen.height * 2);
    dimmer->setTouchEndCallback([this] { onBackGroundLayerTouchEnded(); });
    dimmer->setIgnoresAnchor(false);
    addChild(dimmer);

    if (hasBackground)
        background = ZvSprite::create(image);
    if (background) {
        background->setPosition(getPopUpPosition());
        addChild(background);
        setSize(background->size());
    }
    if (withCloseButton && background) {
        const engine::Size size = background->size();
        const auto button = ZvUI::getButton(closeImage);
        button->onTouch([this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
        button->setScale(closeButtonScale);
        button->setPosition(size.width - 0.55f * button->size().width * closeButtonScale,
                            size.height - 0.56f * button->size().height * closeButtonScale);
        background->addChild(button);
        closeButton = button;

        const std::string font =
            useLocalizedTitleFont ? LocalizationManager::getInstance().getLocalizedFontFile(titleFont) : titleFont;
        titleLabel = engine::Label::create(title, font, 1.2f * AppConfig::Ins().getAbsoluteFontSize(FontSize::LARGE));
        titleLabel->setAlign(engine::EAlign::CENTER);
        titleLabel->setPosition(size.width / 2, size.height - titleMiddle);
        fitTitle(titleLabel, background);
        background->addChild(titleLabel);
        background->setCascadeOpacity(false);
    }
    addPopAnimation(background, 0);
    setKeysEnabled(true);
    return true;
}

engine::Vec2 Popup::getPopUpPosition() {
    const engine::Size screen = AppConfig::Ins().screenSize;
    return {screen.width / 2, screen.height / 2};
}

engine::Size Popup::getPopUpSize() {
    return background ? background->size() : engine::Size{};
}

void Popup::setTitle(const std::string& title) {
    if (titleLabel)
        titleLabel->setString(title);
}

void Popup::setTitleFontSize(float fontSize) {
    if (!titleLabel)
        return;
    titleLabel->setFontSize(fontSize);
    fitTitle(titleLabel, background);
}

void Popup::close(bool playSound) {
    if (isMarkedToClose)
        return;
    if (playSound && !closeSound.empty())
        GameSoundManager::getInstance().playEffect(closeSound, false);
    isMarkedToClose = true;
    closeFrame = engine::frameNumber();
    ignoreDoubleTapBelow(this);
}

void Popup::closeWhenOutdated(std::function<int64_t()> subject, std::function<void()> next) {
    const int64_t before = subject();
    every(1, "subject", [this, subject = std::move(subject), next = std::move(next), before](float) {
        if (subject() == before || markedToClose() || PopupManager::getInstance()->getTopPopup() != this)
            return;
        close(false);
        ignoreTapsForAMoment(true);
        // The posted `next` runs before this popup is removed, so that no other one can open automatically in between.
        if (next)
            engine::onMainThread(next);
    });
}

void Popup::closeOnBackButton() {
    if (const TouchFn heard = touchListener)
        heard(nullptr, engine::ETouchPhase::ENDED);
    if (closeOnBack)
        close(true);
}

void Popup::stash() {
    if (PopupManager* manager = PopupManager::getInstance())
        manager->removePopup(this);
}

void Popup::setEatTouches(bool eat) {
    if (dimmer)
        dimmer->setSwallow(eat);
}

void Popup::setBGLayerOpacity(uint8_t opacity) {
    if (dimmer)
        dimmer->setOpacity(opacity);
}

bool Popup::dimsScreen() const {
    return dimmer && dimmer->opacity() > 0;
}

void Popup::setBGLayerColor3B(engine::Color color) {
    if (dimmer)
        dimmer->setColor(color);
}

void Popup::setColorForBGLayer(engine::Color color) {
    setBGLayerColor3B(color);
    setBGLayerOpacity(color.a);
}

void Popup::addChildToBg(const engine::RefPtr<engine::Node>& node) {
    if (background)
        background->addChild(node);
}

void Popup::addDecorations(float scale, float inset, uint8_t opacity) {
    if (!background)
        return;
    const auto add = [&](const char* image, float anchorX, float x) {
        const auto pile = engine::Sprite::create(image);
        if (!pile)
            return;
        pile->setAnchor({anchorX, 0});
        pile->setPosition(x, inset);
        pile->setScale(scale);
        pile->setOpacity(opacity);
        background->addChild(pile);
    };
    add("csd_resources/ui/common/coin_pile3.png", 0, inset);
    add("csd_resources/ui/common/coin_pile2.png", 1, background->size().width - inset);
}

void Popup::addChipSpreadAnim() {
    for (engine::Node* node : decorations) {
        const engine::Vec2 rest = node->position();
        node->setPositionX(rest.x + (rest.x < 0 ? 20.0f : -20.0f));
        node->run(engine::easeIn(engine::moveTo(2, rest), 0.7f));
    }
}

void Popup::addPopAnimation(engine::Node* node, int style) {
    if (!node)
        return;
    node->stopAll();
    const float x = node->scaleX();
    const float y = node->scaleY();
    if (style == 0) {
        node->setScale(0.7f * x);
        node->run(engine::elasticOut(engine::scaleTo(2, x), 0.4f));
    } else if (style == 1) {
        node->setScaleY(0.1f * y);
        node->run(engine::elasticOut(engine::scaleTo(2, x, y), 0.4f));
    } else if (style == 3) {
        node->setPositionX(AppConfig::Ins().screenSize.width / 2);
        node->setRotation(0);
        node->setScale(0.1f * x, 0.1f * y);
        node->setSkewX(0);
        node->setSkewY(0);
        node->run(engine::sequence(
            engine::together(engine::scaleTo(0.25f, 0.01f * x, 0.5f * y), engine::skewTo(0.25f, 13, -20)),
            engine::together(engine::scaleTo(0.25f, x, y), engine::skewTo(0.25f, 0, 0))));
    }
}

void Popup::onEnter() {
    if (const std::string sound = getPopupOpenSound(); playOpenSound && !sound.empty())
        GameSoundManager::getInstance().playEffect(sound, false);
    if (dimmer) {
        dimmer->setTouchMode(engine::ETouchMode::SINGLE);
        dimmer->setSwallow(true);
    }
    ZvLayer::onEnter();
    startUpdates();
}

void Popup::onExit() {
    ZvLayer::onExit();
    stopUpdates();
    dropCallbacks();
}

void Popup::dropCallbacks() {
    touchListener = nullptr;
}

void Popup::update(float dt) {
    ZvLayer::update(dt);
    if (!isMarkedToClose || engine::frameNumber() == closeFrame)
        return;
    isMarkedToClose = false;
    stash();
}

void Popup::onKeyReleased(int key, engine::KeyEvent* event) {
    engine::log("Popup:: Keyboard Pressed");
    if (key != engine::backKey)
        return;
    event->stop();
    closeOnBackButton();
}

void Popup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED)
        return;
    if (const TouchFn heard = touchListener)
        heard(sender, phase);
    ZvLayer::click(sender, phase);
    if (sender && sender == closeButton)
        close(true);
}
