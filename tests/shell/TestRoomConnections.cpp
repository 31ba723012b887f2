/*
 * Goes through the destination numbers in a running lobby and expects a registration for each one
 * except the three events, which must have none, just like NONE.
 */
#include "Classes/ui/Destinations.h"
#include "tests/lobby/LobbyRig.h"

// A button whose destination isn't registered would do nothing.
TEST(Destinations, AreAllRegistered) {
    LobbyRig game;
    game.enterAndClear();
    const EDestination events[] = {EDestination::SITNGO_EVENT, EDestination::WORLD_TOUR, EDestination::MINI_GAME};
    constexpr auto last = static_cast<int32_t>(EDestination::FACEBOOK_INVITATION);
    // Number 0 is skipped, and a destination numbered above FACEBOOK_INVITATION wouldn't be
    // reached.
    for (int32_t number = 1; number <= last; ++number) {
        const EDestination name{number};
        EXPECT_EQ(Destinations::isThere(name), std::ranges::find(events, name) == std::end(events)) << number;
    }
    EXPECT_FALSE(Destinations::isThere(EDestination::NONE));
}
