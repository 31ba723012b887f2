#pragma once

#include "app_core/ui_core/Countdown.h"
#include "engine/widgets/Button.h"

namespace engine {
class ImageView;
class Label;
} // namespace engine

// A button with a countdown at its lower edge, on an optional dark background. The game never uses it.
class ZvMenuItemWithTimer : public engine::Button {
public:
    using ExpiryFn = std::function<void(ZvMenuItemWithTimer*)>;

    static engine::RefPtr<ZvMenuItemWithTimer> create(const std::string& image, int64_t seconds, ExpiryFn onExpiry,
                                                      bool useServerTime);

    // Restarts the countdown if it has expired. A running one isn't changed.
    void setRemainingTime(int64_t seconds);
    int64_t getTimeRemainingInSeconds() const { return countdown.remaining(); }
    void checkAndAddBGImage(const engine::Rect& capInsets, engine::Size size, engine::Vec2 offset);
    void setTimerLabelHeight(float y);
    void setTimerFontSize(float size);
    void setBGOpacity(uint8_t opacity);

private:
    void build(const std::string& image, int64_t seconds, ExpiryFn onExpiry, bool useServerTime);
    void startTicking();
    void tick();

    Countdown countdown;
    engine::RefPtr<engine::Label> label;
    engine::RefPtr<engine::ImageView> plate;
    engine::Vec2 plateOffset;
    ExpiryFn expired;
};
