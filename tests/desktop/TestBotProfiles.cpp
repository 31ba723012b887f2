/*
 * Compares the game's own list of bots with the players that the backend makes up from the same
 * content. Both must agree on name and picture, and no name may occur twice.
 */
#include "Classes/server/BotDetails.h"
#include "app_core/account/UserNameUtil.h"
#include "backend/Content.h"
#include "backend/Players.h"
#include "cmake/Places.h"
#include "engine/files/Files.h"

#include <gtest/gtest.h>

// A player who has met a bot at a table must recognise it in the list of friends.
TEST(BotProfiles, ShowTheNameAndPictureFromTheTable) {
    BotDetails& roster = BotDetails::getIns();
    const auto [named, nextId] =
        roster.readBotDetailsFromData(engine::files::readText(inSource("/backend/content/bots.json")), false, 0);
    // Guards the loop below, which would pass without checking anything if no bots were read.
    EXPECT_GE(named, 140);
    constexpr int64_t firstGuest = 66100;
    constexpr int64_t guests = 40;
    roster.addGuestBots(firstGuest, guests, false, false, "Guest");

    const backend::Records records("");
    const backend::Content content(inSource("/backend/content"), [] { return ""; });
    const backend::Players players(records, content);
    std::set<std::string> names;
    for (const int64_t player : players.madeUp())
        names.insert(players.get(player, "profile", "name"));
    // The bots just read have consecutive ids that end before nextId.
    for (int64_t id = nextId - named; id < nextId; ++id) {
        const std::string name = roster.getNameForId(id);
        SCOPED_TRACE(name);
        EXPECT_EQ(UserNameUtil::checkNameOK(name, 3, UserNameUtil::longestName), UserNameUtil::ErrorInName::NONE);
        const std::string known = players.get(roster.getUserIdForId(id), "profile", "name");
        // The backend returns JSON, so a name comes in quotation marks and the number of a picture
        // without them. The set holds names in the same quoted form.
        EXPECT_EQ(known, '"' + name + '"');
        EXPECT_TRUE(names.insert(known).second) << "two players have this name";
        // The pictures of guests are random.
        if (id < firstGuest || id >= firstGuest + guests) {
            EXPECT_EQ(players.get(roster.getUserIdForId(id), "profile", "profilePicId2"),
                      std::to_string(roster.getProfilePicIdforId(id)));
        }
    }
}
