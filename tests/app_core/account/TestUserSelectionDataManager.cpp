/*
 * Tests the profile items that a player has selected, at most one for each selection type.
 * Selections come from the player, from a local file and from the server, and the tests check
 * which source wins. A failed answer from the server makes the manager fall back on what was saved
 * locally. The data state tells separately whether the server's list has come, which matters after
 * a restore, when the list of the previous account no longer counts.
 */
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserSelectionDataManager.h"
#include "tests/EarlierRun.h"
#include "tests/app_core/account/AccountTest.h"

using enum EUserSelectionType;

namespace {

constexpr int64_t me = 42;

class Selections : public AccountTest {
protected:
    Selections() { UserDetailManager::initSharedInstance(nullptr); }
    // Returns each selection as "type:item".
    static std::string worn(int64_t userId = me) {
        std::string text;
        for (const auto& selection : manager().getAllUserSelectionsFromMemory(userId))
            text += std::to_string(static_cast<int32_t>(selection->selectionType)) + ":" +
                    std::to_string(selection->selectionId) + " ";
        return text;
    }
    static UserSelectionDataManager& manager() { return UserSelectionDataManager::getInstance(); }
    // Acts as a failed request for the selections, without using the network. It is static, like
    // manager(), because the earlier run is a lambda that captures nothing.
    static void fail() { manager().OnUserSelectionsFromServer(rapidjson::Document(), false, me); }
};

TEST_F(Selections, SurviveARestartWithoutTheServer) {
    inEarlierRun([] {
        register_(me);
        manager().addOrUpdateUserSelectionToServer(SELECTION_TYPE_BANNER, 2005);
        manager().addOrUpdateUserSelectionToServer(SELECTION_TYPE_TAG, 4001);
        // Replaces banner 2005 but keeps its place in the list, so the banner still comes before
        // the tag below.
        manager().addOrUpdateUserSelectionToServer(SELECTION_TYPE_BANNER, 2010);
        // Item 0 is ignored: the banner is still 2010 after the restart.
        manager().addOrUpdateUserSelectionToServer(SELECTION_TYPE_BANNER, 0);
        manager().saveUserSelectionToLocalFile(me);
        manager().clearUserSelections(me);
        // Memory is empty by now. This save must not overwrite the file with an empty list, or the
        // next run would find nothing.
        manager().saveUserSelectionToLocalFile(me);
    });
    register_(me);
    fail();
    EXPECT_EQ(worn(), "2:2010 1:4001 ");
    EXPECT_TRUE(manager().getDSForUserSelections(me).didErrorOccur());

    // The server's list replaces the local one, except for selections that the server doesn't know yet.
    manager().OnUserSelectionsFromServer(
        json(R"([{"userSelectionId":9,"userId":42,"selectionType":3,"selectionId":6001}])"), true, me);
    fail();
    // The server's entry comes first, followed by the two selections that it didn't list.
    EXPECT_EQ(worn(), "3:6001 1:4001 2:2010 ");
}

TEST_F(Selections, TheServersListReplacesTheLocalOne) {
    register_(me);
    // This selection is set in memory without being sent, so it isn't kept when the server's list
    // arrives.
    manager().addOrUpdateUserSelectionInMemory(SELECTION_TYPE_TAG, 4001);
    // The second entry belongs to player 7, the third has no selectionId and the fourth no
    // userSelectionId, so these are skipped. The last has the same type as the first and changes
    // its item from 2001 to 2002, but the record keeps its id 9.
    manager().OnUserSelectionsFromServer(json(R"([
        {"userSelectionId":9,"userId":42,"selectionType":2,"selectionId":2001},
        {"userSelectionId":10,"userId":7,"selectionType":1,"selectionId":4002},
        {"userSelectionId":11,"userId":42,"selectionType":3},
        {"userId":42,"selectionType":3,"selectionId":6001},
        {"userSelectionId":12,"userId":42,"selectionType":2,"selectionId":2002}])"),
                                         true, me);
    EXPECT_EQ(worn(), "2:2002 ");
    manager().addOrUpdateUserSelectionInMemory(SELECTION_TYPE_BANNER, 2003);
    const auto banner = manager().getUserSelectionByType(me, SELECTION_TYPE_BANNER);
    EXPECT_EQ(banner->userSelectionId, 9);
    EXPECT_EQ(banner->selectionId, 2003);
    EXPECT_EQ(manager().getUserSelectionByType(me, SELECTION_TYPE_TAG), nullptr);
    // The whole text is compared, so the order of the fields matters too.
    EXPECT_EQ(UserSelection::getJsonStringFromVector(manager().getAllUserSelectionsFromMemory(me)),
              R"({"userSelections":[{"userSelectionId":9,"userId":42,"selectionType":2,"selectionId":2003}]})");
}

// The player has started as somebody new, and then restored an account. The request for its selections is lost.
TEST_F(Selections, OfARestoredAccountAreStillExpectedAfterALostRequest) {
    register_(me);
    // An empty list is a valid answer: the player has no selections, but they count as received.
    manager().OnUserSelectionsFromServer(json("[]"), true, me);
    EXPECT_TRUE(manager().getDSForUserSelections(me).hasCome());
    answer("userSelection", "", 500);
    RestAPIDataState restoration(RestAPIDataState::USER_RESTORE);
    // Announces that a restore has succeeded, which makes the manager expect new selections. The
    // request then fails, so the earlier empty list must not pass for the restored account's.
    restoration.successFullyFetched();
    settle();
    EXPECT_FALSE(manager().getDSForUserSelections(me).hasCome());
}

} // namespace
