#include "Classes/ui/popups/CounterControllerNode.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/core/Core.h"
#include "engine/widgets/BitmapText.h"

engine::RefPtr<CounterControllerNode> CounterControllerNode::create(float startDelay, float duration, int64_t from,
                                                                    int64_t to, EFormatType format, EndFn onEnd) {
    const auto counter = engine::makeAndInit<CounterControllerNode>();
    counter->startDelay = startDelay;
    counter->duration = duration;
    counter->from = from;
    counter->to = to;
    counter->current = from;
    counter->format = format;
    counter->ended = std::move(onEnd);
    return counter;
}

void CounterControllerNode::startCounter() {
    elapsed = 0;
    counting = true;
}

void CounterControllerNode::startCounterFromCurrentNumber() {
    from = current;
    startCounter();
}

void CounterControllerNode::finishImmediately() {
    finish();
}

void CounterControllerNode::setParent(engine::Node* parent) {
    engine::Node::setParent(parent);
    text = dynamic_cast<engine::Text*>(parent);
    bitmapText = dynamic_cast<engine::BitmapText*>(parent);
    if (!parent)
        return;
    if (!text && !bitmapText)
        engine::log("CounterControllerNode: parent must be a text widget or a bitmap-font text");
    update(0);
}

void CounterControllerNode::onEnter() {
    startUpdates();
    engine::Node::onEnter();
}

void CounterControllerNode::onExit() {
    stopUpdates();
    engine::Node::onExit();
}

void CounterControllerNode::update(float dt) {
    elapsed += dt;
    if (!counting)
        return;
    const float counted = elapsed - startDelay;
    if (counted >= duration && counted >= 0)
        finish();
    else if (counted < 0)
        show(from);
    else
        show(from + static_cast<int64_t>(static_cast<float>(to - from) * counted / duration));
}

void CounterControllerNode::finish() {
    show(to);
    counting = false;
    if (const EndFn callback = ended)
        callback(this);
}

void CounterControllerNode::show(int64_t number) {
    current = number;
    std::string written;
    switch (format) {
    case EFormatType::COMMAS:
        written = Utils::int64ToCommaFormattedV2(number, AppConfig::Ins().numericSystem);
        break;
    case EFormatType::SHORT_ABOVE_5:
        written = shortAmount(number);
        break;
    case EFormatType::SHORT_ABOVE_9:
        written = shortAmount(number, 9);
        break;
    default:
        written = Utils::int64ToString(number);
    }
    written = prefix + written + suffix;
    if (text) {
        text->setString(written);
        // Shrink the text if the number has become too long for its place.
        ZvUI::scaleToFitUITextUsingComExtension(text, false);
    } else if (bitmapText)
        bitmapText->setString(written);
}
