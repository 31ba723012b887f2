#pragma once

#include <functional>
#include <memory>

class GenericPrize;

// The ways into Zeviv Udazo. Main thread only.
class PokerBlitzUIHelper {
public:
    static PokerBlitzUIHelper& getInstance();

    // The game. Who plays it for the first time in an event reads first how it goes.
    void checkAndShowPokerBlitzPopup();
    bool isFirstTimeUser() const;
    // How it goes. False when it can't open.
    bool showInfoPopup(const std::function<void()>& onRead);
    void showPokerBlitzMainPopup();

    // A start and an end of their own. No screen opens them yet.
    void showPokerBlitzEntryPopup();
    // The prize may be null.
    void showPokerBlitzExitPopup(const std::shared_ptr<GenericPrize>& prize);
};
