#pragma once

#include "cmake/Places.h"
#include "engine/core/Size.h"
#include "engine/testing/Testing.h"

#include <set>
#include <string>
#include <vector>

class Popup;

// Sees and taps what a player could see and tap on the current screen: the top popup and the running scene.
//
// When it is destroyed, the test fails if the game has looked for a node that its scene file doesn't have. Pass the
// names of optional nodes to mayMiss(). It also fails if a feature has registered its reports to the server too late.
class PlayerAtScreen {
public:
    PlayerAtScreen();
    ~PlayerAtScreen();

    // Returns the visible node with that name, on the top popup or otherwise in the scene. Fails the test if there is
    // none.
    engine::Node* node(const std::string& name) const;
    bool shows(const std::string& name) const;
    void tap(const std::string& name) const;
    // Returns the text of that node, or the title if it is a button.
    std::string text(const std::string& name) const;
    // Presses the back key and runs a frame.
    void back() const;
    // Sets the server's time, in seconds since 1970. Until then it is unknown, and countdowns that use it stand still.
    static void setServerTime(int64_t seconds);
    void advance(double seconds) const { engine::testing::advance(seconds); }

    Popup* topPopup() const;
    int popups() const;
    // Return the text of the node itself, and all visible texts on the node and its descendants.
    static std::string textOn(const engine::Node* node);
    static std::vector<std::string> textsOn(const engine::Node* node);

    void mayMiss(const std::string& name) { optional.insert(name); }

    // Saves the screen as pictures/NAME.png in the preset's build folder, such as build/dev.
    void savePicture(const std::string& name) const { savePictureTo(inBuild("/pictures"), name); }
    void savePictureTo(const std::string& directory, const std::string& name) const;

private:
    std::set<std::string> optional;
};
