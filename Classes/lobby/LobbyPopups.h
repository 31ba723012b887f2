#pragma once

#include "Classes/lobby/Interval.h"
#include "Classes/lobby/LobbyBonuses.h"
#include "app_core/events/Signal.h"

#include <functional>
#include <vector>

class LobbyToasts;
class LobbyTopBar;
class MainMenuScrollView;

// Opens popups automatically in the lobby, one at a time. list() in LobbyPopups.cpp has a row for each. The popups
// themselves are in the classes of their features.
class LobbyPopups {
public:
    // `strip` has the lobby's game tiles, and may be null.
    LobbyPopups(LobbyTopBar& bar, const LobbyToasts& messages, MainMenuScrollView* strip);

    // Opens the popups whose time has come. Call it when the player enters the lobby, and then in each frame.
    void update(float dt);
    // Opens no more popups.
    void stop() { rows.clear(); }
    void onPopupOpen() { ++popupsOpened; }
    void onPopupClose();

    // Returns whether something is on the screen that a popup shouldn't cover.
    bool isBusy() const;
    // Returns whether so few popups have opened that an optional one may follow, such as an offer.
    bool hasRoomForOffers() const;

private:
    // When a popup may open. AT_ONCE: immediately, even over other popups. NEXT: as soon as the lobby isn't busy.
    // IF_ROOM: like NEXT, but only if few popups have opened since the player entered the lobby.
    enum class ETurn : int32_t { AT_ONCE, NEXT, IF_ROOM };
    struct Row {
        // Seconds from entering the lobby to the first check, and between later checks.
        Interval look;
        ETurn turn;
        // Checks whether the popup is needed, and opens it.
        std::function<void()> checkAndShow;
    };

    std::vector<Row> list(MainMenuScrollView* strip);
    void checkAndShowFameSeasonEndOrLevelUp();

    LobbyTopBar& topBar;
    const LobbyToasts& toasts;
    LobbyBonuses bonuses;
    std::vector<Row> rows;
    int popupsOpened = 0;
    // True if the lobby must check the fame league for a new level or the end of its season. This is necessary after
    // entering the lobby, after each popup and when a new season is known. The check waits while the number of chips on
    // the screen is still counting up.
    bool fameCheckWaits = true;
    ScopedConnection seasons;
};
