#include "Classes/table/TableToast.h"

#include "tests/table/TableRig.h"
#include "zvui/GenericTwoButtonPopupV2.h"

// At the upper edge there is room for one message, so a new one removes the last. But the player doesn't see a message
// about the table while a popup is open.
TEST(TableToast, KeepsNewsOfChipsWhileItIsHidden) {
    TableRig rig;
    rig.sitDown(2, TableRig::state(2));
    engine::RefPtr<engine::Node> news;
    const auto isNewsLeft = [&] {
        TableRig::scenes().showToastMessage("5,000 chips taken to the table", 4, 0, EToastStyle::TOP_STRIP);
        news = TableRig::scenes().getToastLayer()->children().back();
        rig.advance(1.5);
        showTableToast("Full House", 3, 0, EToastStyle::NOTICE, true, {}, {rig.size().width / 2, rig.size().height});
        rig.advance(1);
        return news->opacity() > 0;
    };
    EXPECT_FALSE(isNewsLeft());
    zvui::GenericTwoButtonPopupV2::show({.text = "Do you want to leave the table?"});
    EXPECT_TRUE(isNewsLeft());
    rig.topPopup()->close(false);
    rig.advance(0.5);
    EXPECT_EQ(news->opacity(), 0) << "the message about the table is visible now, and covers it";
}
