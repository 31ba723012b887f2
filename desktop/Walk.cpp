/*
 * Plays a script of taps, drags, waits and checks on the running game. start() splits the file
 * into steps, and the scheduler then calls update(), which films, moves a finger that is down,
 * waits out the pause and only then hands the current step to play(). That returns true when the
 * step is finished, or false to be asked again in a later frame. Steps look up nodes with
 * findShown() and touch them through press(), which leaves the rest of the gesture to update().
 * When a step fails, fail() ends the walk and the game.
 */
#include "desktop/Walk.h"

#include "desktop/AsInput.h"

#include "app_core/settings/SessionVariables.h"
#include "app_core/ui_core/Popup.h"
#include "app_core/ui_core/PopupManager.h"
#include "cmake/Places.h"
#include "engine/actions/Scheduler.h"
#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/input/KeyEvent.h"
#include "engine/testing/Testing.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

#include <iomanip>

namespace desktop {

using engine::Node;
using engine::Vec2;

namespace {

constexpr double patience = 30;       // seconds to wait until a node appears
constexpr double chainPatience = 2;   // seconds to wait until the next button of a chain appears
constexpr double betweenTaps = 0.4;   // seconds, so that a screen can respond
constexpr int fingerMoves = 8;        // length of a drag in frames
constexpr float betweenFilmed = 0.2f; // seconds between two pictures of a film

// In seconds. The lobby is clear if no popup has been open for quietTime and the session has lasted for lastPopupAfter,
// since some popups open late. After a reward, the next popup waits for the new chips to be counted, which takes 4 s.
constexpr double quietTime = 5.5;
constexpr int64_t lastPopupAfter = 18;
constexpr double clearPatience = 60;
// Buttons that close a popup. The first one found is tapped. None of them buys anything or signs in.
constexpr const char* endings[] = {"claim_button", "collect_btn", "close_button", "center_button"};

// Each drag scrolls a list by this fraction of its visible length, so that no item is skipped.
constexpr float scrolledShare = 0.6f;

// Visits the nodes in drawing order, so that the last match is the topmost.
template <typename Fn>
void walkShown(Node* node, const Fn& fn) {
    // A hidden node hides everything below it, so its children aren't visited either.
    if (!node || !node->visible())
        return;
    fn(node);
    std::vector<Node*> children;
    for (const auto& child : node->children())
        children.push_back(child.get());
    // Sorts a copy, so the node's own list stays as it is. Children with equal z keep their order.
    // The copy holds plain pointers, so `fn` must not remove nodes.
    std::stable_sort(children.begin(), children.end(), [](Node* a, Node* b) { return a->z() < b->z(); });
    for (Node* child : children)
        walkShown(child, fn);
}

bool isGreyButton(const Node* node) {
    const auto* button = dynamic_cast<const engine::Button*>(node);
    return button && !button->bright();
}

Vec2 middleOf(const Node* node) {
    return node->toWorld({node->size().width / 2, node->size().height / 2});
}

// Returns the text of the node itself, without its children.
std::string textOn(const Node* node) {
    if (const auto* text = dynamic_cast<const engine::Text*>(node))
        return text->string();
    if (const auto* label = dynamic_cast<const engine::Label*>(node))
        return label->string();
    const auto* button = dynamic_cast<const engine::Button*>(node);
    return button ? button->title() : "";
}

} // namespace

Node* findShown(const std::string& path) {
    return findShown(path, engine::runningScene());
}

// Understands three kinds of path: "shop" is a node's name, "shop/buy" is a "buy" within a "shop",
// and "~Buy" is any node whose own text contains "Buy". After "~", a slash is part of the text. If
// several nodes match, the last one visited wins. Returns null if none does or `root` is null.
Node* findShown(const std::string& path, Node* root) {
    const size_t slash = path.find('/');
    const std::string name = path.substr(0, slash);
    const engine::Rect screen{0, 0, engine::visibleSize().width, engine::visibleSize().height};
    Node* found = nullptr;
    walkShown(root, [&](Node* node) {
        // A grey button itself doesn't match, so a step that names it waits until it is enabled.
        if (isGreyButton(node))
            return;
        if (path.starts_with('~')) {
            if (textOn(node).find(path.substr(1)) != std::string::npos && screen.contains(middleOf(node)))
                found = node;
        } else if (node->name() != name) {
            return;
        } else if (slash != std::string::npos) {
            // The nodes before the last slash may have their middle off the screen. Only the final
            // one is checked for that, because taps go to its middle.
            if (Node* inner = findShown(path.substr(slash + 1), node))
                found = inner;
        } else if (screen.contains(middleOf(node))) {
            found = node;
        }
    });
    return found;
}

namespace {

std::string textBelow(Node* root) {
    std::string all;
    walkShown(root, [&](Node* node) {
        if (const std::string text = textOn(node); !text.empty())
            all += text + "\n";
    });
    return all;
}

// Returns the seconds given at the end of a step, or the default.
double limitIn(const std::vector<std::string>& words, size_t index) {
    return index < words.size() ? std::atof(words[index].c_str()) : patience;
}

float number(const std::string& word) {
    return std::strtof(word.c_str(), nullptr);
}

} // namespace

Walk::Walk(std::string path) : file(std::move(path)) {}

Walk::~Walk() {
    // The scheduled function uses `this`, so it must not outlive the walk.
    engine::scheduler().remove(this);
}

bool Walk::start() {
    std::istringstream text(engine::files::readText(std::filesystem::absolute(file).string()));
    std::string line;
    // Counts blank lines and comments too, so that fail() can name the line as an editor shows it.
    for (int count = 1; std::getline(text, line); ++count) {
        // A "#" starts a comment even between quotes. Otherwise quotes keep words together: tap
        // "Play now" has two words.
        std::istringstream rest(line.substr(0, line.find('#')));
        Step step{count, {}};
        for (std::string word; rest >> std::quoted(word);)
            step.words.push_back(word);
        if (!step.words.empty())
            steps.push_back(step);
    }
    if (steps.empty()) {
        engine::warn("walk: %s is missing or has no steps", file.c_str());
        return false;
    }
    engine::scheduler().add(this, [this](float dt) { update(dt); }, 1000);
    return true;
}

void Walk::update(float dt) {
    // Once the walk is over, no more input is sent, even if further frames follow. Time without a
    // scene counts towards no limit.
    if (over || !engine::runningScene())
        return;
    film(dt);
    if (movesLeft >= 0) {
        // movesLeft falls from 8 to 0. A drag from x = 0 to 80 is thus reported at 0, 10, 20 and
        // so on, and released at 80. A tap starts at 0 and is released at once where it began.
        // After that, -1 means that no finger is down.
        const Vec2 place = goal + (finger - goal) * (static_cast<float>(movesLeft) / fingerMoves);
        if (movesLeft-- > 0)
            asInput([place](auto& touches) { touches.moved(0, place); });
        else
            asInput([place](auto& touches) { touches.ended(0, place); });
        return;
    }
    pause -= dt;
    if (pause > 0)
        return;
    // Quit only here, where any touch of the last step has ended.
    if (at == steps.size()) {
        // `done` is set only here, so it tells a completed walk from one that fail() ended.
        done = over = true;
        return engine::quit();
    }

    // Counts only the frames that reach this line. Drags and pauses don't use up a step's time
    // limit.
    waited += dt;
    if (!play(steps[at].words, dt))
        return;
    saveTaken();
    // These values belong to one step. Left as they are, they would shorten the next step's limit
    // or continue a chain that isn't its own.
    waited = lastPopup = 0;
    lastPlace = {-1, -1};
    backwards = false;
    chain.clear();
    ++at;
}

bool Walk::play(const Words& words, float dt) {
    const std::string& verb = words[0];
    const auto word = [&](size_t i) { return i < words.size() ? words[i] : std::string(); };

    if (verb == "wait" && (word(1) == "for" || word(1) == "gone")) {
        const bool shown = findShown(word(2)) != nullptr;
        // "wait for" ends when the node shows, "wait gone" when it doesn't. "wait for shop 5"
        // fails after 5 seconds instead of the usual 30.
        if (shown == (word(1) == "for"))
            return true;
        if (waited > limitIn(words, 3))
            fail((shown ? "did not disappear: " : "did not appear: ") + word(2));
        return false;
    }
    if (verb == "wait")
        return waited >= number(word(1));
    if (verb == "tap")
        return playTap(words);
    if (verb == "clear")
        return playClear();
    if (verb == "drag")
        return playDrag(words);
    if (verb == "wheel")
        return playWheel(words);
    if (verb == "scroll" && word(2) == "until")
        return playScroll(words);
    if (verb == "taps")
        return playTaps(words, dt);
    if (verb == "type") {
        asInput([text = word(1)](auto& touches) { touches.typed(text); });
        return true;
    }
    if (verb == "back") {
        asInput([](auto& touches) { touches.keyReleased(engine::backKey); });
        pause = betweenTaps;
        return true;
    }
    if (verb == "away")
        return playAway(static_cast<int64_t>(number(word(1))));
    if (verb == "expect") {
        // A node that isn't there gives an empty text, so the step keeps trying for 5 seconds
        // before it fails.
        const std::string text = textBelow(findShown(word(1)));
        if (text.find(word(2)) != std::string::npos)
            return true;
        if (waited > 5)
            fail("\"" + word(2) + "\" is not on " + word(1) + ", which shows:\n" + text);
        return false;
    }
    if (verb == "picture") {
        savePicture(word(1));
        return true;
    }
    if (verb == "film") {
        // A "film" step without a name stops the film, as film() does nothing while the name is
        // empty.
        filmName = word(1);
        filmed = 0;
        return true;
    }
    fail("unknown step: " + verb);
    return false;
}

// Taps the first listed node that shows. Without "until", one tap or one finished chain ends the
// step. With it, the list is tried again and again until the target shows.
bool Walk::playTap(const Words& words) {
    const auto until = std::find(words.begin(), words.end(), "until");
    const bool repeats = until != words.end() && until + 1 != words.end();
    if (repeats && findShown(*(until + 1)))
        return true;
    // In "tap next until lobby 60", "until" has index 2 and the limit index 4.
    const double limit = repeats ? limitIn(words, static_cast<size_t>(until - words.begin()) + 2) : patience;
    if (waited > limit) {
        fail("did not appear: " + (repeats ? *(until + 1) : words.at(1)));
        return false;
    }
    // If a chain (A+B) has begun, tap its next node first. If that doesn't show in time, try the other nodes of the
    // step.
    if (!chain.empty()) {
        if (const Node* node = findShown(chain.front())) {
            // The node still moves, so it stays at the front of the chain for the next frame.
            if (!tap(*node))
                return false;
            chain.pop_front();
            chainStarted = waited;
            return !repeats && chain.empty();
        }
        if (waited < chainStarted + chainPatience)
            return false;
    }
    for (auto name = words.begin() + 1; name != until; ++name) {
        // A name can be "popup?close+ok": if "popup" shows, tap "close" and then "ok". The
        // condition applies to the whole chain, as only the first part is searched for a "?".
        std::istringstream parts(*name);
        std::string part;
        std::getline(parts, part, '+');
        const size_t condition = part.find('?');
        if (condition != std::string::npos) {
            if (!findShown(part.substr(0, condition)))
                continue;
            part.erase(0, condition + 1);
        }
        // "@name" takes a picture instead of tapping. Later names get no turn while this one's
        // condition holds, and a new picture replaces an older one of the same name.
        if (part.starts_with('@')) {
            taken[part.substr(1)] = engine::testing::readPixels();
            pause = betweenTaps;
            return false;
        }
        if (const Node* node = findShown(part)) {
            if (!tap(*node))
                return false;
            // Drops what is left of an earlier chain whose next node didn't show in time.
            chain.clear();
            while (std::getline(parts, part, '+'))
                chain.push_back(part);
            chainStarted = waited;
            return !repeats && chain.empty();
        }
    }
    return false;
}

bool Walk::playClear() {
    Popup* popup = PopupManager::getInstance()->getTopPopup();
    // If the last popup was seen at 10 s, the step ends after 15.5 s at the earliest, and not
    // before the session is 18 s old. With no popup at all it still takes the 5.5 s.
    if (!popup)
        return waited - lastPopup > quietTime && SessionVariables::getInstance().getSessionLength() >= lastPopupAfter;
    lastPopup = waited;
    if (waited > clearPatience) {
        fail("a popup stays open, or new ones keep opening");
        return false;
    }
    for (const char* name : endings)
        if (const Node* button = findShown(name, popup)) {
            // The result doesn't matter here. If the button was still moving, the next frame tries
            // again.
            tap(*button);
            return false;
        }
    asInput([](auto& touches) { touches.keyReleased(engine::backKey); });
    pause = betweenTaps;
    return false;
}

bool Walk::playAway(int64_t seconds) {
    // Uses the clock and not `dt`, since the loop can be stopped while the game is away. backAt is
    // 0 until the game has left, so leaveFor() is called once per step.
    const int64_t now = engine::clock().bootMicros();
    if (backAt == 0) {
        backAt = now + seconds * 1'000'000;
        leaveFor(seconds);
    }
    if (now < backAt || engine::isLoopStopped())
        return false;
    backAt = 0;
    return true;
}

bool Walk::playDrag(const Words& words) {
    // "drag a b" ends on node b, while "drag a 0 100" moves the finger by that offset.
    const bool ontoNode = words.size() == 3;
    const Node* node = findShown(words.at(1));
    const Node* target = ontoNode ? findShown(words[2]) : node;
    if (node && target) {
        const Vec2 from = middleOf(node);
        press(from, ontoNode ? middleOf(target) : from + Vec2{number(words.at(2)), number(words.at(3))});
        return true;
    }
    if (waited > patience)
        fail("did not appear: " + (node ? words[2] : words[1]));
    return false;
}

bool Walk::playWheel(const Words& words) {
    if (const Node* node = findShown(words.at(1))) {
        asInput([where = middleOf(node), notches = number(words.at(2))](auto& touches) {
            touches.wheelTurned(where, {0, -notches});
        });
        pause = betweenTaps;
        return true;
    }
    if (waited > patience)
        fail("did not appear: " + words[1]);
    return false;
}

bool Walk::playScroll(const Words& words) {
    const auto* list = dynamic_cast<engine::ScrollView*>(findShown(words[1]));
    // While the list still glides, its position can't show whether the last drag reached an end.
    if (list && list->isScrolling())
        return false;
    if (list) {
        const Node* node = findShown(words.at(3));
        // {-1, -1} lies outside the list and stands for a missing item. An item on the screen but
        // outside the list's frame doesn't count as found either.
        const Vec2 within = node ? list->toLocal(middleOf(node)) : Vec2{-1, -1};
        if (engine::Rect{0, 0, list->size().width, list->size().height}.contains(within))
            return true;
        // If the last drag moved nothing, the list is at its end.
        const Vec2 place = list->innerPosition();
        // At the first end the search turns round. At the second the whole list has been seen, so
        // the step fails.
        if (place == std::exchange(lastPlace, place)) {
            if (std::exchange(backwards, true)) {
                fail("not found in the list: " + words[3]);
                return false;
            }
        }
        const bool across = list->direction() == engine::EDirection::HORIZONTAL;
        const float way = scrolledShare * (across ? list->size().width : list->size().height);
        const Vec2 forth = across ? Vec2{-way, 0} : Vec2{0, way};
        const Vec2 middle = middleOf(list);
        // A list 500 high is dragged by 300, from 150 on one side of its middle to 150 on the
        // other, so both ends of the drag lie within it.
        const Vec2 half = (backwards ? forth * -1 : forth) * 0.5f;
        press(middle - half, middle + half);
        return false;
    }
    if (waited > patience)
        fail("did not appear: " + words[1]);
    return false;
}

bool Walk::playTaps(const Words& words, float dt) {
    // The hands exist for one step. The third word gives their number, and the reset below lets
    // the next "taps" step begin with its own.
    if (!hands)
        hands.emplace(static_cast<uint32_t>(std::strtoul(words.at(2).c_str(), nullptr, 10)));
    if (waited > number(words.at(1))) {
        hands->rest();
        hands.reset();
        return true;
    }
    // Never confirm this question, since the game would end.
    if (findShown("~Do you want to quit the game?")) {
        hands->rest();
        asInput([](auto& touches) { touches.keyReleased(engine::backKey); });
    } else {
        hands->play(dt);
    }
    return false;
}

// Returns false while the node still moves, since the tap could miss it.
bool Walk::tap(const Node& node) {
    const Vec2 middle = middleOf(&node);
    // Compares with the place of the previous call, which may belong to another node. A button is
    // therefore usually tapped at the second look, once it has moved by no more than 1 in between.
    const Vec2 moved = middle - std::exchange(lastMiddle, middle);
    if (std::hypot(moved.x, moved.y) > 1)
        return false;
    press(middle, middle);
    return true;
}

void Walk::press(Vec2 from, Vec2 to) {
    finger = from;
    goal = to;
    movesLeft = from == to ? 0 : fingerMoves;
    // Starts to run down only after the finger is lifted, because update() returns early during
    // the gesture.
    pause = betweenTaps;
    asInput([from](auto& touches) { touches.began(0, from); });
}

void Walk::savePicture(const std::string& name) {
    taken[name] = engine::testing::readPixels();
    saveTaken();
}

void Walk::saveTaken() {
    const std::string folder = inSource("/build/pictures/");
    engine::files::makeDirectory(folder);
    // Empties `taken` before saving, so each picture is written once. This includes any that "@"
    // parts took earlier.
    for (const auto& [name, picture] : std::exchange(taken, {}))
        picture.savePng(folder + name + ".png");
}

void Walk::film(float dt) {
    sinceFilmed += dt;
    if (filmName.empty() || sinceFilmed < betweenFilmed)
        return;
    sinceFilmed = 0;
    const std::string count = std::to_string(++filmed);
    // Pads the count to four digits, so 12 becomes "0012". The min() keeps the unsigned
    // subtraction from wrapping when the count has five.
    savePicture(filmName + "_" + std::string(4 - std::min<size_t>(4, count.size()), '0') + count);
}

// Needs a current step, whose line it reports, so it is called only from within play().
void Walk::fail(const std::string& why) {
    savePicture("failed");
    engine::warn("%s:%d: %s (build/pictures/failed.png)", file.c_str(), steps[at].line, why.c_str());
    over = true;
    engine::quit();
}

} // namespace desktop
