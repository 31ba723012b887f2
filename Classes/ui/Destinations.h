#pragma once

#include <cstdint>
#include <vector>

// Where a button can lead, from whatever screen: tables, tournaments, events and popups.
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
    // The one that the Blackjack edition has in its lobby.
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

// The one table of what opens a destination. The shell fills it, which knows all rooms; every room may ask. Main thread
// only.
class Destinations {
public:
    struct Row {
        EDestination name;
        void (*open)();
        // Null for what is always there.
        bool (*isThere)() = nullptr;
    };

    static void fill(std::vector<Row> rows);
    // Whether it can be reached now: events come and go.
    static bool isThere(EDestination name);
    // Nothing happens where nothing is known.
    static void open(EDestination name);
};
