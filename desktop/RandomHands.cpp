#include "desktop/RandomHands.h"

#include "desktop/AsInput.h"
#include "desktop/java/Answers.h"

#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/core/Core.h"
#include "engine/input/KeyEvent.h"
#include "engine/widgets/Widget.h"

namespace desktop {

using engine::Vec2;

namespace {

constexpr int longestDrag = 20; // frames
constexpr int longestTap = 4;
constexpr int longestPause = 60;

const std::string oddTexts[] = {
    "",
    " ",
    "\n",
    "0",
    "-1",
    "99999999999999999999",
    "a'; DROP TABLE x; --",
    "%s%n%d",
    "<b>&amp;\"",
    "{\"a\":[",
    "\t ",
    "ä€",
    "🂡🃏",
    "שלום",
    "\xff\xc3",
    std::string(5000, 'W'),
};

// One in this many actions is a switch to another app.
constexpr int looksAway = 60;
// Seconds that the player stays in the other app. One of these values is chosen at random.
constexpr int64_t absences[] = {0, 5, 60};

void comeBackAt(int64_t micros) {
    engine::onMainThread([micros] {
        if (engine::clock().bootMicros() < micros)
            comeBackAt(micros);
        else
            engine::enterForeground();
    });
}

void collectTappable(engine::Node* node, const engine::Rect& screen, std::vector<Vec2>& places) {
    if (!node->visible())
        return;
    const auto* widget = dynamic_cast<const engine::Widget*>(node);
    if (widget && widget->enabled() && widget->touchEnabled()) {
        const Vec2 middle = node->toWorld({node->size().width / 2, node->size().height / 2});
        if (screen.contains(middle))
            places.push_back(middle);
    }
    for (const auto& child : node->children())
        collectTappable(child.get(), screen, places);
}

// Replaces all random numbers of the game, such as those for cards, bots and wheels, by a fixed sequence, so that a run
// can be repeated. Each thread has its own sequence, so that threads don't influence each other.
class RepeatableRandom : public engine::RandomSource {
public:
    explicit RepeatableRandom(uint32_t seed) : start(seed) {}

    int32_t random31() override { return static_cast<int32_t>(deviceRandom() >> 1); }
    // Ignored, since servers and tables use the current time as the seed.
    void seed(uint32_t) override {}
    uint32_t deviceRandom() override {
        thread_local std::mt19937 own(start);
        return static_cast<uint32_t>(own());
    }

private:
    uint32_t start;
};

} // namespace

void leaveFor(int64_t seconds) {
    engine::onMainThread([seconds] {
        engine::enterBackground();
        comeBackAt(engine::clock().bootMicros() + seconds * 1'000'000);
    });
}

RandomHands::RandomHands(uint32_t seed) : random(seed) {
    // Never destroyed, since servers may use it until the program ends.
    static auto& chance = *new RepeatableRandom(seed);
    engine::setRandom(&chance);
    // This call usually ends the program. Here, the app only goes to the background for a second.
    engine::java::answer(platformUtilities, "sendToBack", [](const engine::java::Arguments&) -> engine::java::Value {
        leaveFor(1);
        return {};
    });
}

void RandomHands::play(float dt) {
    if (framesLeft > 0) {
        --framesLeft;
        const float share = 1 - static_cast<float>(framesLeft) / static_cast<float>(frames);
        for (size_t i = 0; i < fingers.size(); ++i) {
            const Vec2 at = fingers[i].from + (fingers[i].to - fingers[i].from) * share;
            asInput([id = static_cast<int>(i), at, isLast = framesLeft == 0](auto& touches) {
                if (isLast)
                    touches.ended(id, at);
                else
                    touches.moved(id, at);
            });
        }
        return;
    }
    pause -= dt;
    if (pause > 0)
        return;
    // Mostly continue at once, but sometimes let the screen come to rest.
    pause = below(3) == 0 ? static_cast<float>(below(longestPause)) / 60 : 0;
    // Without a display, frames usually aren't drawn. Draw some, to find errors in the drawing too.
    if (below(20) == 0)
        engine::drawFrame(false);
    begin();
}

void RandomHands::begin() {
    fingers.clear();
    if (below(looksAway) == 0)
        return leaveFor(absences[below(std::size(absences))]);
    const int what = below(100);
    if (what < 5) {
        asInput([](auto& touches) { touches.keyReleased(engine::backKey); });
        return;
    }
    if (what < 10) {
        asInput([text = oddTexts[below(std::size(oddTexts))]](auto& touches) { touches.typed(text); });
        return;
    }
    const bool drags = what < 30;
    for (int count = what < 17 ? 2 : 1; count > 0; --count) {
        const Vec2 from = place();
        fingers.push_back({from, drags ? anyPlace() : from});
    }
    frames = framesLeft = 1 + below(drags ? longestDrag : longestTap);
    for (size_t i = 0; i < fingers.size(); ++i)
        asInput([id = static_cast<int>(i), from = fingers[i].from](auto& touches) { touches.began(id, from); });
}

void RandomHands::rest() {
    asInput([](auto& touches) { touches.cancelAll(); });
    framesLeft = 0;
}

int RandomHands::below(int limit) {
    return static_cast<int>(random() % static_cast<uint32_t>(limit));
}

Vec2 RandomHands::anyPlace() {
    const engine::Size screen = engine::visibleSize();
    return {static_cast<float>(below(static_cast<int>(screen.width))),
            static_cast<float>(below(static_cast<int>(screen.height)))};
}

Vec2 RandomHands::place() {
    std::vector<Vec2> places;
    if (below(4) > 0)
        collectTappable(engine::runningScene(), {0, 0, engine::visibleSize().width, engine::visibleSize().height},
                        places);
    return places.empty() ? anyPlace() : places[static_cast<size_t>(below(static_cast<int>(places.size())))];
}

} // namespace desktop
