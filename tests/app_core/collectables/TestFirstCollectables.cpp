/*
 * Tests the older collectables, whose ids are strings. The catalogue and the items a player owns
 * arrive as separate lists, and they are treated differently: a new catalogue is merged into the
 * old one, while a new list of owned items replaces the old list. The data states tell whether the
 * owned items are ready, and callers get copies of them that have to be written back.
 */
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/dep_collectables/UserCollectableManager.h"
#include "tests/app_core/account/AccountTest.h"

using namespace dep_collectables;

namespace {

constexpr int64_t me = 42;

class CollectablesV1 : public AccountTest {
protected:
    CollectablesV1() {
        UserDetailManager::initSharedInstance(nullptr);
        register_(me);
    }
    // Writes the id and the count without a separator, so "b4" is four of item b. A player without
    // a list gives an empty text.
    std::string owned() const {
        std::string text;
        if (const auto list = manager.getUserCollectables(me))
            for (const auto& record : *list)
                text += record->collectableId + std::to_string(record->count) + " ";
        return text;
    }
    UserCollectableManager& manager = UserCollectableManager::getInstance();
};

TEST_F(CollectablesV1, MergesCataloguesButReplacesOwnedItems) {
    // The third entry is dropped because its id is a number, which leaves a and b. The next
    // catalogue updates b and adds c, so three remain.
    manager.OnCollectablesFromServer(
        json(R"([{"collectableId":"a"},{"collectableId":"b","type":"SAGA_MAP_ALBUM_PIC"},{"collectableId":7}])"), true);
    manager.OnCollectablesFromServer(
        json(R"([{"collectableId":"b","name":"new","type":"SAGA_MAP_ALBUM_PIC"},{"collectableId":"c"}])"), true);
    ASSERT_EQ(manager.getCollectables()->size(), 3U);
    EXPECT_EQ(manager.getCollectableById("b")->name, "new");

    // The second record of b raises its count from 3 to 4, not to 5. The third has no userId and
    // is skipped. Item x is kept although the catalogue doesn't contain it.
    const char* first = R"([{"userCollectableId":1,"userId":42,"collectableId":"b","count":3},
        {"userCollectableId":2,"userId":42,"collectableId":"b","count":2},{"userCollectableId":3,"collectableId":"c"},
        {"userCollectableId":4,"userId":42,"collectableId":"x","count":1}])";
    manager.OnUserCollectablesFromServer(json(first), true, me);
    EXPECT_EQ(owned(), "b4 x1 ");
    EXPECT_EQ(manager.getUserCollectablesOfType(me, ECollectableType::SAGA_MAP_ALBUM_PIC).size(), 1U);

    // The server's list removes items that weren't reported to it.
    manager.addUserCollectable(me, std::string("c"));
    manager.OnUserCollectablesFromServer(json(R"([{"userCollectableId":1,"userId":42,"collectableId":"b","count":3}])"),
                                         true, me);
    EXPECT_EQ(owned(), "b3 ");
}

TEST_F(CollectablesV1, ReturnsCopiesOfDataStates) {
    manager.OnCollectablesFromServer(json("{}"), true);
    // A catalogue that isn't an array is ignored without an announcement.
    EXPECT_TRUE(announced.empty());
    manager.OnUserCollectablesFromServer(json("[]"), true, me);
    // This marks a temporary copy, so the stored state stays ready. A change takes effect only
    // once updateDSForUserCollectbles() stores it, as below.
    manager.getDSForUserCollectables(me).markInvalid();
    EXPECT_TRUE(manager.getDSForUserCollectables(me).isDataReady());
    RestAPIDataState state = manager.getDSForUserCollectables(me);
    state.markInvalid();
    manager.updateDSForUserCollectbles(me, state);
    EXPECT_FALSE(manager.getUserCollectableDataState(me).isDataReady());
    // A player whose items were not requested still gets a usable state, with an interval of one
    // second.
    EXPECT_EQ(manager.getUserCollectableDataState(7).refreshIntervalMs, 1000);
}

} // namespace
