#pragma once

#include "desktop/RandomHands.h"

#include "engine/core/Vec2.h"

#include <deque>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class Node;
}

namespace desktop {

// The topmost node that a player could tap, by its name, a path or its text, as the steps below name them. Null without
// one.
engine::Node* findShown(const std::string& path);
engine::Node* findShown(const std::string& path, engine::Node* root);

// Plays a small text file on the running game, through the real touch dispatch: how tests walk through whole games and
// how a person looks at a screen. One step a line, # begins a comment, a name with blanks stands in quotes:
//
//   wait 1.5                       seconds
//   wait for NODE [SECONDS]        until it shows, 30 s at most
//   wait gone NODE [SECONDS]
//   tap NODE                       waits for it first
//   tap A B C until D [SECONDS]    the first that shows, again and again, until D shows
//   tap A+B                        B right after A; also before until
//   tap A?B C?@NAME until D        B only while A shows, and a picture while C does
//   clear                          collects or closes what opened over the lobby by itself, until no more comes
//   drag NODE DX DY                from the node's middle, in units
//   drag NODE NODE                 onto the other's middle
//   wheel NODE NOTCHES             the mouse wheel over the node's middle, towards the player; away from him below 0
//   scroll LIST until NODE         one way, then the other, until the node shows within the list
//   type TEXT
//   back
//   expect NODE TEXT               a text on the node or below it contains this
//   picture NAME                   build/pictures/NAME.png
//   film NAME                      NAME_0001.png and so on, five a second, while the next steps go on
//   film                           ends it
//   taps SECONDS SEED              at random, on whatever shows
//
// A node counts as shown when it is visible, no grey button, and its middle lies on the screen; "panel/close" is a node
// below another, "~Play now" one that shows this text. Of several the topmost counts.
//
// Popups open by themselves in the lobby, so a walk that taps something there begins with "clear". A file in
// tests/walks/ that begins with "# test SECONDS OPTIONS" is run by ./test, with these options and that much time.
class Walk {
public:
    explicit Walk(std::string file);
    ~Walk();

    // Begins with the next frame; false when the file has no steps.
    bool start();
    // It has asked the program to end.
    bool isOver() const { return over; }
    // All steps were done.
    bool passed() const { return done; }

private:
    using Words = std::vector<std::string>;
    struct Step {
        int line;
        Words words;
    };

    void update(float dt);
    // True when the step is done.
    bool play(const Words& words, float dt);
    bool playTap(const Words& words);
    bool playClear();
    bool playDrag(const Words& words);
    bool playWheel(const Words& words);
    bool playScroll(const Words& words);
    bool playTaps(const Words& words, float dt);
    bool tap(const engine::Node& node);
    void press(engine::Vec2 from, engine::Vec2 to);
    void savePicture(const std::string& name);
    void film(float dt);
    void fail(const std::string& why);

    std::string file;
    std::vector<Step> steps;
    size_t at = 0;
    // What is still to be tapped after a node that showed.
    std::deque<std::string> chain;
    double chainStarted = 0;
    // Of the node that was to be tapped last.
    engine::Vec2 lastMiddle{-1, -1};
    double waited = 0;
    double pause = 0;
    // When a popup was open last, for the step that clears the lobby.
    double lastPopup = 0;
    // Of the list that is scrolled: its content's last place, and whether it goes back to its start.
    engine::Vec2 lastPlace{-1, -1};
    bool backwards = false;
    std::optional<RandomHands> hands;
    std::string filmName;
    int filmed = 0;
    float sinceFilmed = 0;
    // A finger that is down, on its way from one place to another.
    engine::Vec2 finger;
    engine::Vec2 goal;
    int movesLeft = -1;
    bool done = false;
    bool over = false;
};

} // namespace desktop
