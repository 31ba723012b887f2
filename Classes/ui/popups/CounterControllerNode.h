#pragma once

#include "engine/nodes/Node.h"

namespace engine {
class BitmapText;
class Text;
} // namespace engine

// Counts from one number to another in its parent, which must be a text. The end callback runs last, once per count.
class CounterControllerNode : public engine::Node {
public:
    // 1,234,567; 1.2M from six digits on; 1.2B from ten digits on; 1234567.
    enum class EFormatType : int32_t { COMMAS = 0, SHORT_ABOVE_5 = 1, SHORT_ABOVE_9 = 2, PLAIN = 3 };
    using EndFn = std::function<void(CounterControllerNode*)>;

    static engine::RefPtr<CounterControllerNode> create(float startDelay, float duration, int64_t from, int64_t to,
                                                        EFormatType format, EndFn onEnd = nullptr);

    void startCounter();
    void startCounterFromCurrentNumber();
    void finishImmediately();

    void setParent(engine::Node* parent) override;
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;

    int64_t from = 0;
    int64_t to = 0;
    std::string prefix;
    std::string suffix;

private:
    void show(int64_t number);
    void finish();

    float startDelay = 0;
    float duration = 0;
    float elapsed = 0;
    int64_t current = 0;
    EFormatType format = EFormatType::COMMAS;
    bool counting = false;
    engine::Text* text = nullptr;
    engine::BitmapText* bitmapText = nullptr;
    EndFn ended;
};
