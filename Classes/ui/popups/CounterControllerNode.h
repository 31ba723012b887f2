#pragma once

#include "engine/nodes/Node.h"

namespace engine {
class BitmapText;
class Text;
} // namespace engine

// Counts from one number to another in its parent, which must be a text. The end callback is called once at the end of
// each count.
class CounterControllerNode : public engine::Node {
public:
    // COMMAS shows 1,234,567 and PLAIN 1234567. The others abbreviate numbers, such as 1.2M: SHORT_ABOVE_5 from six
    // digits on, SHORT_ABOVE_9 from ten digits on.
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
