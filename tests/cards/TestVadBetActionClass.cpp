/*
 * Checks the name, the display text and the picture path of bet actions against one table. An
 * action can have a name but neither of the others, so each row states all three.
 */
#include "Classes/cards/VadBetActionClass.h"

#include <gtest/gtest.h>

TEST(VadBetActionClass, ReturnsTheTextsAndPicturesOfActions) {
    struct {
        // An int rather than the enum, so that the table can also hold values without a known
        // action, such as -1.
        int type;
        const char* name;
        const char* display;
        const char* tag;
    } const cases[] = {
        {4, "RAISE", "Raise", "bet_action_tag_raise_v2.png"},
        {23, "BLINED_BET_SMALL", "BLINED_BET_SMALL", nullptr},
        {107, "CHANGE_BET_AMOUNT", "", nullptr},
        {108, "DONT_INSURE", "No-Insurance", nullptr},
        {200, "SEE", "SEE", nullptr},
        {203, "BLIND_DOUBLE", "DOUBLE", "bet_action_tag_double.png"},
        {205, "CHAAL_DOUBLE", "DOUBLE", "bet_action_tag_double.png"},
        {206, "SIDE SHOW", "SIDE SHOW", "bet_action_tag_sideshow.png"},
        {210, "SIDESHOW_PACK", "", nullptr},
        // Actions without a text, both known and unknown ones.
        {110, "", "", nullptr},
        {6, "", "", nullptr},
        {212, "", "", nullptr},
        {-1, "", "", nullptr},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.type);
        const auto type = static_cast<VadBetActionClass::ActionType>(c.type);
        EXPECT_EQ(VadBetActionClass::getStringForActionType(type), c.name);
        EXPECT_EQ(VadBetActionClass::getDisplayStringForActionType(type), c.display);
        // Without a tag the path must be empty, not just the folder.
        const std::string path = c.tag ? std::string("csd_resources/ui/betaction_tags/") + c.tag : "";
        EXPECT_EQ(VadBetActionClass::getImagePathForActionType(type), path);
    }
}
