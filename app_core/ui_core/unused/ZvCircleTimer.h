#pragma once

#include "app_core/ui_core/ZvSprite.h"

// A timer shown as a circle that fills up slice by slice. The game never uses it.
class ZvCircleTimer : public ZvSprite {
public:
    static engine::RefPtr<ZvCircleTimer> create() { return engine::makeAndInit<ZvCircleTimer>(); }

    bool init() override;
    void startTimer(float seconds);
    void stopTimer();
    void update(float dt) override;

private:
    engine::Node* addSlice();

    float duration = 0;
    float elapsed = 0;
    bool running = false;
    engine::Node* currentSlice = nullptr;
    int sliceCount = 0;
};
