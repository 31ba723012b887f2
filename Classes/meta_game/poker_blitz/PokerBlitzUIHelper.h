#pragma once

#include <functional>
#include <memory>

class GenericPrize;

// Opens Zeviv Udazo, its instructions and its separate popups. Main thread only.
class PokerBlitzUIHelper {
public:
    static PokerBlitzUIHelper& getInstance();

    // Starts the game. Players who are new to it in this event see the instructions first.
    void checkAndShowPokerBlitzPopup();
    bool isFirstTimeUser() const;
    // Shows the instructions. Returns false if they can't open.
    bool showInfoPopup(const std::function<void()>& onRead);
    void showPokerBlitzMainPopup();

    // Separate popups for the start and the end of a game. No screen uses them yet.
    void showPokerBlitzEntryPopup();
    // `prize` may be null.
    void showPokerBlitzExitPopup(const std::shared_ptr<GenericPrize>& prize);
};
