#pragma once

#include "app_core/events/Signal.h"
#include "app_core/ui_core/EToastAnimType.h"
#include "app_core/ui_core/EToastStyle.h"
#include "app_core/ui_core/ZvLayer.h"

class ZvLabelWithBackground;
enum class ECurrency : int32_t;
enum class ECurrencySource : int32_t;

// The topmost layer of each scene. It shows toasts, which are short messages, and a ripple for each tap. Some signals
// make it show a toast, for instance after a purchase of chips. It doesn't keep touches from the layers below.
class ToastLayer : public ZvLayer {
public:
    static engine::RefPtr<ToastLayer> create() { return engine::makeAndInit<ToastLayer>(); }

    // Shows a toast and returns it, or null for a style that draws nothing. A new toast replaces the last one of its
    // style, unless that one is standalone.
    engine::Node* showToastMessage(const std::string& text, float duration, float delay, EToastStyle style,
                                   bool standalone, const std::vector<uint16_t>& cardIds, engine::Vec2 position,
                                   EToastAnimType animType);
    engine::Node* showToastMessage(const std::string& text, float duration, float delay, EToastStyle style,
                                   bool standalone, const std::vector<uint16_t>& cardIds, engine::Vec2 position);
    engine::Node* showToastMessage(const std::string& text, float duration, float delay, EToastStyle style,
                                   bool standalone, const std::vector<uint16_t>& cardIds);
    void addCardsToToast(ZvLabelWithBackground* toast, const std::vector<uint16_t>& cardIds);
    // Fades out the message at the upper edge (the toast of style TOP_STRIP) if this toast is visible and overlaps
    // it.
    void clearStripBehind(const engine::Node& toast);
    // Shows a label for gained XP. Does nothing for other currencies.
    void showCurrencyGain(ECurrency currency, int64_t amount, ECurrencySource source);

    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    std::map<EToastStyle, engine::Node*> activeToastsByStyle;
    ScopedConnection currencyChangeConnection;
    ScopedConnection showToastConnection;
    ScopedConnection purchaseFlowStartedConnection;
    ScopedConnection purchaseBannedConnection;
};
