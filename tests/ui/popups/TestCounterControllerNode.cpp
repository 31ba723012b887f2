/*
 * Drives a counter that is attached to a text widget as its child and writes a changing number
 * into it. Each test sets up the range, timing and format, lets the rig's time pass or finishes
 * the count at once, and then reads the parent's string. The counter is added to the text before
 * it starts, since its numbers appear there.
 */
#include "Classes/ui/popups/CounterControllerNode.h"

#include "engine/widgets/BitmapText.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

using EFormatType = CounterControllerNode::EFormatType;

TEST(CounterControllerNode, StartsAfterItsDelayAndEndsInTime) {
    ScreenRig rig;
    const auto text = engine::Text::create();
    rig.add(text);
    int ends = 0;
    const auto counter = CounterControllerNode::create(1, 2, 0, 1000, EFormatType::COMMAS, [&](auto* self) {
        ++ends;
        EXPECT_EQ(text->string(), "+1,000 chips") << "the callback must come after the last number";
        self->removeFromParent();
    });
    counter->prefix = "+";
    counter->suffix = " chips";
    text->addChild(counter);
    counter->startCounter();
    rig.advance(0.9);
    EXPECT_EQ(text->string(), "+0 chips");
    // This makes 2.0 seconds in all: one of delay and one of the two-second count, so half of
    // 1,000 is due.
    rig.advance(1.1);
    // Skips the "+"; stoi then stops at the space before "chips".
    const int half = std::stoi(text->string().substr(1));
    EXPECT_NEAR(half, 500, 10);
    rig.advance(2);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(text->children().empty());
}

TEST(CounterControllerNode, ContinuesFromTheCurrentNumber) {
    ScreenRig rig;
    const auto text = engine::BitmapText::create();
    rig.add(text);
    int ends = 0;
    const auto counter = CounterControllerNode::create(0, 0, 5, 10, EFormatType::PLAIN, [&ends](auto*) { ++ends; });
    text->addChild(counter);
    counter->startCounter();
    engine::testing::step();
    EXPECT_EQ(text->string(), "10") << "without a duration, the last number must be shown immediately";
    // The first count has ended at 10. Raising the goal and going on from there ends a second
    // count, so the callback has run twice.
    counter->to = 30;
    counter->startCounterFromCurrentNumber();
    counter->finishImmediately();
    rig.advance(0.1);
    EXPECT_EQ(text->string(), "30");
    EXPECT_EQ(ends, 2);
}

TEST(CounterControllerNode, WritesNumbersInEachFormat) {
    ScreenRig rig;
    // SHORT_ABOVE_5 shortens this seven-digit number, while SHORT_ABOVE_9 still writes it in full.
    const std::pair<EFormatType, const char*> formats[] = {{EFormatType::COMMAS, "1,234,567"},
                                                           {EFormatType::SHORT_ABOVE_5, "1.2M"},
                                                           {EFormatType::SHORT_ABOVE_9, "1,234,567"},
                                                           {EFormatType::PLAIN, "1234567"}};
    for (const auto& [format, shown] : formats) {
        const auto text = engine::Text::create();
        const auto counter = CounterControllerNode::create(0, 1, 0, 1234567, format);
        text->addChild(counter);
        // The count was never started and the text isn't on a screen, yet the last number must be
        // written.
        counter->finishImmediately();
        EXPECT_EQ(text->string(), shown);
    }
}

} // namespace
