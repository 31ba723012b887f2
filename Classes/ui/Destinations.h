#pragma once

#include <cstdint>
#include <vector>

// Places that a button on any screen can open: tables, tournaments, events and popups.
enum class EDestination : int32_t {
    NONE,
    POKER_ONLINE,
    POKER_OFFLINE,
    TEENPATTI_ONLINE,
    TEENPATTI_OFFLINE,
    TEENPATTI_4X_BLIND,
    TEENPATTI_TOTAL_BLIND,
    TEENPATTI_VARIATIONS,
    BLACKJACK,
    BLACKJACK_OFFLINE,
    CHAADAR,
    SITNGO,
    SITNGO_EVENT,
    WORLD_TOUR,
    MINI_GAME,
    SPIN_WHEEL,
    // The wheel in the lobby of the Blackjack edition.
    FIRST_SPIN_WHEEL,
    DAILY_BONUS,
    LEAGUES,
    SHOP,
    SHOP_FEATURED,
    SHOP_ITEMS,
    SHOP_CHIPS,
    SHOP_GEMS,
    FRIENDS,
    EDIT_NAME,
    PROFILE_PICTURES,
    OWN_TROPHIES,
    REFERRAL,
    SHARE_REFERRAL,
    FACEBOOK_INVITATION,
};

// The functions that open the destinations. Classes/shell fills this list at launch, since it knows all features. Any
// feature can then open any destination. Main thread only.
class Destinations {
public:
    struct Row {
        EDestination name;
        void (*open)();
        // Returns whether the destination is available. Null if it always is.
        bool (*isThere)() = nullptr;
    };

    static void fill(std::vector<Row> rows);
    // Returns whether the destination is available now, since events come and go.
    static bool isThere(EDestination name);
    // Does nothing for an unknown destination.
    static void open(EDestination name);
};
