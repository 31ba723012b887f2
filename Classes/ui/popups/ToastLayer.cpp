#include "Classes/ui/popups/ToastLayer.h"

#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ServerActivityIndicator.h"
#include "app_core/ui_core/UpperEdge.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvLabelWithBackground.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/ECurrencySource.h"
#include "engine/actions/Actions.h"
#include "engine/core/Core.h"
#include "engine/drawing/Label.h"
#include "engine/input/Touch.h"
#include "engine/widgets/ImageView.h"
#include "zvui/ToastUtils.h"

namespace {

constexpr const char* barImage = "ui/midtop_toast_bg.png";
constexpr const char* barFont = "csd_resources/fonts/Arimo-Bold.ttf";

// Toasts of the styles MID_TOP_BAR and MID_TOP_IMAGE use smaller letters for texts with more than this many bytes.
constexpr size_t longText = 30;

// Background colour of toasts at the screen's upper edge (style TOP_STRIP). It's dark, since their text is light.
constexpr engine::Color stripColor{16, 10, 34, 255};

// The width of a card on a toast, before scaling.
constexpr float cardWidth = 115;
// The scale of the cards on a toast.
constexpr float cardScale = 0.35f;
// How far the cards on a toast overlap.
constexpr float cardOverlap = 10;
constexpr float cardInset = 23;

// The data type with which the activity indicator is shown during a purchase. It would close when such data arrives,
// but no purchase sends any, so PurchaseHelper hides it.
constexpr int32_t purchaseDataType = 11;
constexpr float purchaseTimeout = 15;

engine::RefPtr<engine::Label> createLabel(const std::string& text, const char* font, float size) {
    const LocalizationManager& localization = LocalizationManager::getInstance();
    const auto label = engine::Label::create("", localization.getLocalizedFontFile(font), size);
    localization.setFontAndStringForUILabel(label, text);
    label->setNormalizedPosition({0.5f, 0.5f});
    return label;
}

engine::RefPtr<engine::ImageView> createBar(const char* image, const engine::Rect& slice) {
    const auto bar = engine::ImageView::create(image);
    bar->setSlice(slice);
    return bar;
}

// Shrinks the toast's text if it doesn't fit on this device's screen next to the toast's cards.
void fitToScreen(ZvLabelWithBackground* toast, size_t cards) {
    constexpr float widest = 0.96f;
    const engine::Size screen = AppConfig::Ins().screenSize;
    const float room = 2 * toast->getMargin().x + static_cast<float>(cards) * cardWidth * cardScale;
    ZvAnimationUtils::changeFontSizeToFitRecursive(toast->getLabel(), {screen.width * widest - room, screen.height});
    toast->refreshSize();
}

struct Toast {
    engine::RefPtr<engine::Node> node;
    engine::ActionPtr in = engine::fadeIn(0.1f);
    engine::ActionPtr out = engine::fadeOut(1);
};

Toast createTopBar(const std::string& text, bool stretched) {
    const auto bar = createBar(barImage, {80, 0, 390, 56});
    const auto label = createLabel(text, barFont, text.size() > longText ? 20.0f : 25.0f);
    engine::Size size = bar->textureSize();
    if (stretched)
        size.width = std::max(size.width, label->size().width + 20);
    bar->setSize(size);
    bar->addChild(label);
    const engine::Size screen = AppConfig::Ins().screenSize;
    if (stretched)
        bar->setPosition(screen.width / 2, screen.height - size.height / 2);
    else
        bar->setNormalizedPosition({0.5f, 0.8f});
    return {bar, engine::fadeIn(0.1f), engine::fadeOut(0.5f)};
}

Toast createTopStrip(const std::string& text) {
    const engine::Size screen = AppConfig::Ins().screenSize;
    const auto strip = createBar("csd_resources/ui/common/fill_white_semitransparent.png", {10, 10, 30, 30});
    const auto label = createLabel(text, barFont, 30);
    label->setColor({225, 225, 225, 255});
    strip->setColor(stripColor);
    strip->setCascadeColor(false);
    strip->setAnchor({0.5f, 1});
    strip->setSize({screen.width + 20, label->size().height + 50});
    strip->addChild(label);
    strip->setPosition(screen.width / 2, screen.height + 10);
    strip->setScale(1, 0);
    return {strip, engine::together(engine::fadeIn(1), engine::scaleTo(1, 1, 1)),
            engine::together(engine::fadeOut(1), engine::scaleTo(1, 1, 0))};
}

engine::RefPtr<ZvLabelWithBackground> createRibbon(const std::string& text) {
    const auto ribbon = ZvLabelWithBackground::create("csd_resources/ui/hud/white_ribbon.png", {74, 0, 2, 23}, 22);
    ribbon->setBackgroundColor(engine::Color::black);
    ribbon->setLabelColor(engine::Color::white);
    ribbon->setFontSize(AppConfig::Ins().getAbsoluteFontSize(30.0f));
    ribbon->setMargin({50, 20});
    ribbon->setString(text);
    return ribbon;
}

engine::RefPtr<ZvLabelWithBackground> createNotice(const std::string& text) {
    const auto notice = ZvLabelWithBackground::create("csd_resources/ui/common/toast_bg3.png", {32, 19, 118, 19}, 40,
                                                      "csd_resources/fonts/Oswald-Heavy.ttf", 25, 5);
    notice->setLabelColor(engine::Color::white);
    notice->setMargin({50, 20});
    notice->setString(text);
    return notice;
}

void tellAboutPurchasedChips(ECurrency currency, int64_t before, int64_t after, int, int, ECurrencySource source,
                             int64_t) {
    if (currency != ECurrency::COIN ||
        (source != ECurrencySource::RAGULAR_INAPP && source != ECurrencySource::SALE_INAPP))
        return;
    const int64_t gain = after - before;
    const std::string format = translated(gain < 2 ? "%s CHIP ADDED" : "%s CHIPS ADDED");
    BaseSceneManager::notify(Utils::fillPlaceholders(
        format, {Utils::int64ToShortStringIfRoundedOff(gain, 5, AppConfig::Ins().numericSystem)}));
}

// Shows a toast on the main thread. Thread-safe. The scene may change before the main thread runs the task, so the task
// looks up the current toast layer.
void showTextFromSignal(const std::string& text) {
    engine::onMainThread([text] {
        const BaseSceneManager* manager = BaseSceneManager::getInst();
        if (!manager)
            return;
        const engine::Size screen = AppConfig::Ins().screenSize;
        zvui::_toastConfig config = zvui::ToastUtils::getDefaultToastConfig(text);
        config.fontSize = 10;
        config.position = {screen.width * 0.5f, screen.height * 0.9f};
        zvui::ToastUtils::addToastToLayer(manager->getToastLayer(), config);
    });
}

} // namespace

bool ToastLayer::init() {
    if (!ZvLayer::init())
        return false;
    const auto fingers = engine::TouchListener::create();
    fingers->onBegan = [](engine::Touch*, engine::TouchEvent*) { return true; };
    fingers->onEnded = [this](engine::Touch* touch, engine::TouchEvent*) {
        ZvAnimationUtils::addTouchAnimation1(this, toLocal(touch->location()));
    };
    addTouchListener(fingers);
    return true;
}

engine::Node* ToastLayer::showToastMessage(const std::string& text, float duration, float delay, EToastStyle style,
                                           bool standalone, const std::vector<uint16_t>& cardIds, engine::Vec2 position,
                                           EToastAnimType animType) {
    if (const auto earlier = activeToastsByStyle.find(style); earlier != activeToastsByStyle.end()) {
        earlier->second->removeFromParent();
        activeToastsByStyle.erase(earlier);
    }

    Toast toast;
    switch (style) {
    case EToastStyle::MID_TOP_BAR:
    case EToastStyle::MID_TOP_IMAGE:
        toast = createTopBar(text, style == EToastStyle::MID_TOP_BAR);
        UpperEdge::take(delay + duration);
        break;
    case EToastStyle::TOP_STRIP: {
        // The strip is transparent, so a popup's title would show through.
        const PopupManager* popups = PopupManager::getInstance();
        toast = popups && popups->isScreenDimmed() ? createTopBar(text, true) : createTopStrip(text);
        UpperEdge::take(delay + duration);
        break;
    }
    case EToastStyle::WHITE_RIBBON:
    case EToastStyle::NOTICE: {
        const bool ribbon = style == EToastStyle::WHITE_RIBBON;
        const auto label = ribbon ? createRibbon(text) : createNotice(text);
        fitToScreen(label, cardIds.size());
        if (position == engine::Vec2{})
            label->setNormalizedPosition({0.5f, ribbon ? 0.5f : 0.8f});
        else
            label->setPosition(position);
        addCardsToToast(label, cardIds);
        toast.node = label;
        toast.in = engine::sequence(engine::call([this, label] { clearStripBehind(*label); }), toast.in);
        break;
    }
    default:
        return nullptr;
    }

    const bool floats = style == EToastStyle::NOTICE && animType == EToastAnimType::FLOAT_UP;
    toast.node->setCascadeOpacity(true);
    toast.node->setOpacity(0);
    addChild(toast.node);
    toast.node->run(engine::sequence(engine::delay(delay), toast.in,
                                     floats ? engine::moveBy(duration, {0, 5}) : engine::delay(duration), toast.out,
                                     standalone ? engine::removeSelf() : engine::delay(0)));
    if (!standalone)
        activeToastsByStyle[style] = toast.node;
    return toast.node;
}

engine::Node* ToastLayer::showToastMessage(const std::string& text, float duration, float delay, EToastStyle style,
                                           bool standalone, const std::vector<uint16_t>& cardIds,
                                           engine::Vec2 position) {
    return showToastMessage(text, duration, delay, style, standalone, cardIds, position, EToastAnimType::STAY);
}

engine::Node* ToastLayer::showToastMessage(const std::string& text, float duration, float delay, EToastStyle style,
                                           bool standalone, const std::vector<uint16_t>& cardIds) {
    return showToastMessage(text, duration, delay, style, standalone, cardIds, {});
}

void ToastLayer::clearStripBehind(const engine::Node& toast) {
    if (!toast.visible())
        return;
    const auto strip = activeToastsByStyle.find(EToastStyle::TOP_STRIP);
    if (strip == activeToastsByStyle.end() || strip->second == &toast ||
        !strip->second->boundingBox().intersects(toast.boundingBox()))
        return;
    strip->second->stopAll();
    strip->second->run(engine::fadeOut(0.2f));
}

void ToastLayer::addCardsToToast(ZvLabelWithBackground* toast, const std::vector<uint16_t>& cardIds) {
    if (!toast || cardIds.empty())
        return;
    const engine::Vec2 margin = toast->getMargin();
    toast->usePerSidePaddings = true;
    toast->leftPadding = margin.x;
    toast->rightPadding = margin.x + static_cast<float>(cardIds.size()) * cardWidth * cardScale;
    toast->topPadding = margin.y;
    toast->bottomPadding = margin.y;
    toast->refreshSize();

    float x = 0;
    for (const uint16_t id : cardIds) {
        const auto card = CardSprite::create(id);
        if (!card)
            continue;
        // A toast must not block taps on the table.
        card->setTouchMode(engine::ETouchMode::OFF);
        const float width = card->size().width * cardScale;
        x = x == 0 ? toast->size().width - toast->rightPadding + cardInset + width / 2 : x + width - cardOverlap;
        card->setFaceUpForce(true);
        card->setfinalScale(cardScale);
        card->setCascadeOpacity(true);
        card->setFinalPosition({x, toast->size().height * 0.5f + 1.5f}, 0, true);
        card->moveToFinalTransformInstantly();
        toast->addChild(card);
    }
}

void ToastLayer::showCurrencyGain(ECurrency currency, int64_t amount, ECurrencySource) {
    if (currency != ECurrency::XP)
        return;
    const auto label =
        createLabel("+ " + Utils::int64ToString(amount) + " XP", "csd_resources/fonts/StencilStd.ttf", 26);
    label->setColor({0, 255, 0, 255});
    label->setNormalizedPosition({0.8f, 0.85f});
    label->setOpacity(0);
    addChild(label);
    label->run(engine::sequence(engine::fadeIn(0.1f), engine::delay(1), engine::fadeOut(1), engine::removeSelf()));
}

void ToastLayer::onEnter() {
    currencyChangeConnection = SignalManager::currencyBalanceChangedSignal.connect(tellAboutPurchasedChips);
    showToastConnection = SignalManager::showToast.connect(showTextFromSignal);
    purchaseFlowStartedConnection = SignalManager::onPurchaseFlowStarted.connect([](const std::string&) {
        ServerActivityIndicator::show(purchaseDataType, "Processing...", purchaseTimeout, nullptr);
    });
    purchaseBannedConnection = SignalManager::PurchaseBannedInLocaleButUserTriedToPurchase.connect(
        [] { BaseSceneManager::notify("Purchases are not available in your region!"); });
    ZvLayer::onEnter();
}

void ToastLayer::onExit() {
    currencyChangeConnection.disconnect();
    ZvLayer::onExit();
}
