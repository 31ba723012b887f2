#pragma once

#include "desktop/RandomHands.h"

#include "engine/core/Vec2.h"
#include "engine/drawing/Pixels.h"

#include <deque>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class Node;
}

namespace desktop {

// Returns the topmost node that a player could tap, or null. `path` is its name, its path or its text, as in the steps
// below.
engine::Node* findShown(const std::string& path);
engine::Node* findShown(const std::string& path, engine::Node* root);

// Plays a small text file on the running game, through the real touch dispatch. Tests use it to walk through whole
// games, and people to look at a screen. Each line is one step, # starts a comment, and a name with spaces needs
// quotes:
//
//   wait 1.5                       seconds
//   wait for NODE [SECONDS]        until it shows, 30 s at most by default
//   wait gone NODE [SECONDS]
//   tap NODE                       waits for it first
//   tap A B C until D [SECONDS]    taps the first of them that shows, repeatedly, until D shows
//   tap A+B                        taps B right after A; also works before "until"
//   tap A?B C?@NAME until D        taps B only if A shows, and saves the picture NAME if C does
//   clear                          collects or closes the popups that open in the lobby, until no more appear
//   drag NODE DX DY                from the node's middle, by a distance in units
//   drag NODE NODE                 to the middle of the other node
//   wheel NODE NOTCHES             turns the mouse wheel over the node: towards the player, or away if negative
//   scroll LIST until NODE         scrolls one way, then the other, until the node shows in the list
//   type TEXT
//   back
//   away SECONDS                   uses another app for so long
//   expect NODE TEXT               checks that the node, or one below it, contains the text
//   picture NAME                   saves build/pictures/NAME.png
//   film NAME                      saves NAME_0001.png and so on, five a second, during the next steps
//   film                           ends the film
//   taps SECONDS SEED              taps at random, on whatever shows
//
// A node counts as shown if it is visible, isn't a greyed-out button, and has its middle on the screen. "panel/close"
// is a node below another one, and "~Play now" is a node with this text. If several match, the topmost one counts.
//
// Popups open automatically in the lobby, so a walk that taps something there starts with "clear". ./test runs each
// file in tests/walks/ that starts with "# test SECONDS OPTIONS", with these options and this time limit.
class Walk {
public:
    explicit Walk(std::string file);
    ~Walk();

    // Starts with the next frame. Returns false if the file has no steps.
    bool start();
    // Returns true once the walk has asked the program to quit.
    bool isOver() const { return over; }
    // Returns true if all steps succeeded.
    bool passed() const { return done; }

private:
    using Words = std::vector<std::string>;
    struct Step {
        int line;
        Words words;
    };

    void update(float dt);
    // Continues the current step. Returns true once it's done.
    bool play(const Words& words, float dt);
    bool playTap(const Words& words);
    bool playClear();
    bool playAway(int64_t seconds);
    bool playDrag(const Words& words);
    bool playWheel(const Words& words);
    bool playScroll(const Words& words);
    bool playTaps(const Words& words, float dt);
    bool tap(const engine::Node& node);
    void press(engine::Vec2 from, engine::Vec2 to);
    void savePicture(const std::string& name);
    void saveTaken();
    void film(float dt);
    void fail(const std::string& why);

    std::string file;
    std::vector<Step> steps;
    size_t at = 0;
    // For the step "away": when it ends, as a time of Clock::bootMicros. Otherwise 0.
    int64_t backAt = 0;
    // The nodes of a chain (A+B) that are still to be tapped.
    std::deque<std::string> chain;
    double chainStarted = 0;
    // Where the node to tap was in the last frame, to tell whether it still moves.
    engine::Vec2 lastMiddle{-1, -1};
    double waited = 0;
    double pause = 0;
    // When a popup was last open, for the step "clear".
    double lastPopup = 0;
    // For the step "scroll": the last position of the list's content, and whether it now scrolls back.
    engine::Vec2 lastPlace{-1, -1};
    bool backwards = false;
    std::optional<RandomHands> hands;
    // Pictures that a condition (A?@NAME) has taken in this step, by name. Only the last one of each is saved, since
    // encoding them all would take longer than the rest of a walk.
    std::map<std::string, engine::Pixels> taken;
    std::string filmName;
    int filmed = 0;
    float sinceFilmed = 0;
    // The running touch: where it starts and ends, and the frames left. Negative if there is none.
    engine::Vec2 finger;
    engine::Vec2 goal;
    int movesLeft = -1;
    bool done = false;
    bool over = false;
};

} // namespace desktop
