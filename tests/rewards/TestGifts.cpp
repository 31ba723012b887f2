/*
 * Checks the gifts that are read from a JSON file, with usable and with broken content, and the
 * popup that hands out a gift.
 */
#include "Classes/rewards/InGameGift.h"
#include "Classes/rewards/unused/GiftPopup.h"
#include "engine/files/Files.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

TEST(InGameGift, EachGiftHasAPicture) {
    const ScreenRig rig;
    const auto gifts = InGameGift::getGiftMap();
    EXPECT_EQ(gifts.size(), 15U);
    for (const auto& [id, gift] : gifts) {
        EXPECT_TRUE(engine::files::exists(gift->getImagePath())) << gift->name;
        // Gifts are free.
        EXPECT_EQ(gift->price, 0);
    }
}

TEST(InGameGift, SkipsInvalidEntries) {
    const ScreenRig rig;
    // This folder must be searched first, so that the file below hides the regular one.
    engine::files::addSearchPath(engine::files::writablePath(), true);
    const std::string file = engine::files::writablePath() + "gifts_config.json";
    engine::files::writeText(file, R"({"gifts":[{"name":"A","id":1,"numOfFrames":1,"price":5},
        {"name":"B","id":"2","numOfFrames":1,"price":5}, 7, {"name":"C","id":1,"numOfFrames":1,"price":6}]})");
    // B has a string as its id and 7 is no object, so both are skipped. A and C share id 1, and
    // the later one wins with its price of 6.
    EXPECT_EQ(InGameGift::getGiftMap().size(), 1U);
    EXPECT_EQ(InGameGift::getGift(1)->price, 6);
    EXPECT_EQ(InGameGift::getGift(2), nullptr);
    EXPECT_TRUE(engine::testing::logged("ERROR: Parsing error in gifts file"));
    engine::files::writeText(file, "{");
    // A file that can't be parsed at all must not take gift 1 away.
    EXPECT_NE(InGameGift::getGift(1), nullptr);
}

TEST(GiftPopup, GiftIsPaidHoweverThePopupIsClosed) {
    ScreenRig rig({.draws = true});
    int claims = 0;
    for (const bool byKey : {false, true}) {
        GiftPopup::show("", "", 25'000'000)->setClaimCallback([&](Popup*, engine::ETouchPhase) { ++claims; });
        rig.advance(2);
        EXPECT_EQ(rig.text("Text_1"), "You are rewarded 25M chips");
        if (byKey)
            rig.savePicture("gift_popup");
        // The key must run the claim callback just as the button does, so two rounds give 2
        // claims.
        byKey ? rig.back() : rig.tap("claim_button");
        rig.advance(0.1);
        EXPECT_EQ(rig.popups(), 0);
    }
    EXPECT_EQ(claims, 2);
}
