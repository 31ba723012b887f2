#pragma once

#include "app_core/events/Signal.h"
#include "app_core/ui_core/EToastAnimType.h"
#include "app_core/ui_core/EToastStyle.h"
#include "app_core/ui_core/ZvLayer.h"

class ZvLabelWithBackground;
enum class ECurrency : int32_t;
enum class ECurrencySource : int32_t;

// The topmost layer of each scene: toasts, the ripple of every tap, and what signals of the process want to tell the
// player. It takes no touches away from what lies below.
class ToastLayer : public ZvLayer {
public:
    static engine::RefPtr<ToastLayer> create() { return engine::makeAndInit<ToastLayer>(); }

    // The toast, or null for a style that draws nothing. At most one that is not standalone is kept for each style.
    engine::Node* showToastMessage(const std::string& text, float duration, float delay, EToastStyle style,
                                   bool standalone, const std::vector<uint16_t>& cardIds, engine::Vec2 position,
                                   EToastAnimType animType);
    engine::Node* showToastMessage(const std::string& text, float duration, float delay, EToastStyle style,
                                   bool standalone, const std::vector<uint16_t>& cardIds, engine::Vec2 position);
    engine::Node* showToastMessage(const std::string& text, float duration, float delay, EToastStyle style,
                                   bool standalone, const std::vector<uint16_t>& cardIds);
    void addCardsToToast(ZvLabelWithBackground* toast, const std::vector<uint16_t>& cardIds);
    // Only XP has a label.
    void showCurrencyGain(ECurrency currency, int64_t amount, ECurrencySource source);

    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    // The strip at the upper edge says what was; it makes room when something new is told there.
    void clearStripBehind(const engine::Node& toast);

    std::map<EToastStyle, engine::Node*> activeToastsByStyle;
    ScopedConnection currencyChangeConnection;
    ScopedConnection showToastConnection;
    ScopedConnection purchaseFlowStartedConnection;
    ScopedConnection purchaseBannedConnection;
};
