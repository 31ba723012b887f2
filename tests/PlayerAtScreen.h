#pragma once

#include "cmake/Places.h"
#include "engine/core/Size.h"
#include "engine/testing/Testing.h"

#include <set>
#include <string>
#include <vector>

class Popup;

// The eyes and the finger of a player who sits before the running scene of the installed scene manager.
//
// At the end the test fails when a screen looked for a node that its scene file does not have, unless mayMiss was told
// its name.
class PlayerAtScreen {
public:
    PlayerAtScreen();
    ~PlayerAtScreen();

    // The first node of that name that shows: on the top popup, else on the scene. Fails the test when there is none.
    engine::Node* node(const std::string& name) const;
    bool shows(const std::string& name) const;
    void tap(const std::string& name) const;
    // The text that shows under that name, or the title of that button.
    std::string text(const std::string& name) const;
    // The back key, and a frame.
    void back() const;
    // Without it the server's time is unknown, and what counts down to it stands still.
    static void setServerTime(int64_t seconds);
    void advance(double seconds) const { engine::testing::advance(seconds); }

    Popup* topPopup() const;
    int popups() const;
    // What he can read on the node itself, and somewhere below it, from top to bottom.
    static std::string textOn(const engine::Node* node);
    static std::vector<std::string> textsOn(const engine::Node* node);

    void mayMiss(const std::string& name) { optional.insert(name); }

    // To pictures/NAME.png in the build's folder.
    void savePicture(const std::string& name) const { savePictureTo(inBuild("/pictures"), name); }
    void savePictureTo(const std::string& directory, const std::string& name) const;

private:
    std::set<std::string> optional;
};
