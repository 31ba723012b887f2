/*
 * Checks how the catalogue of collectables is read from its encrypted configuration file, and how
 * the player's own counts change. The fixture writes a text to the file's local path and has the
 * manager parse it, while two listeners record catalogue signals and additions. The manager is a
 * shared instance, so the rows of a table build on what earlier rows left behind. The last two
 * tests pass in a list from the server and follow the report that goes back to it.
 */
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/text/ZvFileUtils.h"
#include "tests/app_core/account/AccountTest.h"

namespace {

constexpr int64_t me = 42;

class Collectables : public AccountTest {
protected:
    Collectables() {
        UserDetailManager::initSharedInstance(nullptr);
        register_(me);
        catalogueConnection = SignalManager::onCollectablesFromServer.connect([this] { ++catalogues; });
        addedConnection = SignalManager::onUserCollectableAddedV2.connect(
            [this](int64_t recordId, int64_t userId, int32_t id, int64_t count) {
                added.push_back({recordId, userId, id, count});
            });
    }

    void load(const std::string& text) {
        ZvFileUtils::getInstance().saveStringToEncryptedFile(
            CDNCentralConfigManager::getInstance().getLocalPathForJsonEncryptedFile(
                ECDNConfigType::COLLECTABLEV2_CONFIG, ""),
            text);
        manager.parseCDNConfigJsonFile();
    }
    // Returns each collectable as "id:name", in the order of the catalogue.
    std::string catalogue() const {
        std::string text;
        for (const auto& entry : *manager.getCollectables())
            text += std::to_string(entry->collectableId) + ":" + entry->name + " ";
        return text;
    }
    // -1 means that there is no record at all, which differs from a record with a count of 0.
    int64_t countOf(int32_t id) const {
        const auto record = manager.getUserCollectableById(me, id);
        return record ? record->count : -1;
    }

    UserCollectableManagerV2& manager = UserCollectableManagerV2::getInstance();
    int catalogues = 0;
    std::vector<std::array<int64_t, 4>> added;

private:
    // Declared last so that they're destroyed first, before the counter and the list that their
    // listeners write to.
    ScopedConnection catalogueConnection;
    ScopedConnection addedConnection;
};

TEST_F(Collectables, OnlyAFullyValidFileMakesTheCatalogueReady) {
    struct Case {
        const char* file;
        const char* catalogue;
        int signals;
        bool fetched;
    };
    // The order of the rows matters. In the fifth, entry 1 is kept, but parsing ends at the text
    // "2", so even entry 3 is missing and no signal follows. The sixth turns "1:a" into "1:c" and
    // comes out sorted by id, though the file has 2 first. The empty array in the last row is
    // valid, yet leaves both entries in place.
    const Case cases[] = {
        {"", "", 0, false},
        {"no json", "", 0, false},
        {"[]", "", 0, false},
        {R"({"collectables":{}})", "", 1, false},
        {R"({"collectables":[{"collectableId":1,"name":"a"},{"collectableId":"2"},7,{"collectableId":3}]})", "1:a ", 0,
         false},
        {R"({"collectables":[{"collectableId":2,"name":"b"},{"collectableId":1,"name":"c"}]})", "1:c 2:b ", 1, true},
        {R"({"collectables":[]})", "1:c 2:b ", 1, true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.file);
        catalogues = 0;
        announced.clear();
        load(c.file);
        EXPECT_EQ(catalogue(), c.catalogue);
        EXPECT_EQ(catalogues, c.signals);
        EXPECT_EQ(!announced.empty(), c.fetched);
        EXPECT_EQ(manager.getCollectableDataState().isDataReady(), c.fetched);
    }
}

TEST_F(Collectables, InvalidFieldsOfAnEntryKeepTheirDefaults) {
    // The text "5" isn't converted, so the cost stays at 100. 1080.0 isn't taken for the whole
    // number 1080, so that type stays UNKNOWN. Neither fault drops its entry.
    load(R"({"collectables":[{"collectableId":3001,"type":1080,"name":"Sea","costAmount":"5"},
                             {"collectableId":3002,"type":1080.0}]})");
    const auto entry = manager.getCollectableById(3001);
    EXPECT_EQ(entry->type, ECollectableTypeV2::PROFILE_BANNER);
    EXPECT_EQ(entry->costCurrencyId, "COIN");
    EXPECT_EQ(entry->costAmount, 100);
    EXPECT_EQ(entry->maxUserCanHold, 1);
    EXPECT_EQ(entry->defaultExpirySecs, -1);
    EXPECT_EQ(manager.getCollectableById(3002)->type, ECollectableTypeV2::UNKNOWN);
    // ALL isn't a wildcard here: two entries are loaded, but none is returned.
    EXPECT_EQ(manager.getCollectablesOfType(ECollectableTypeV2::ALL).size(), 0U);
    EXPECT_EQ(manager.getCollectableById(1), nullptr);
}

TEST_F(Collectables, AddingACollectableUpdatesItsCount) {
    struct Case {
        const char* what;
        std::function<void()> add;
        int64_t count;
        bool announces;
    };
    constexpr int32_t trophy = 4002;
    // The type of the second argument picks the overload: false leaves a count of 2 as it is,
    // while int64_t{0} turns 5 into 0. For a trophy that the player doesn't have yet, a count of 0
    // gives 1. Each row starts from the count of the row before.
    const Case cases[] = {
        {"no id", [&] { manager.addMyUserCollectable(0, true, false); }, -1, false},
        {"a count of 0 for something new", [&] { manager.addMyUserCollectable(trophy, int64_t{0}, false); }, 1, true},
        {"one more", [&] { manager.addMyUserCollectable(trophy, true, false); }, 2, true},
        {"only if it is new", [&] { manager.addMyUserCollectable(trophy, false, false); }, 2, false},
        {"a count", [&] { manager.addMyUserCollectable(trophy, int64_t{5}, false); }, 5, true},
        {"a count of 0", [&] { manager.addMyUserCollectable(trophy, int64_t{0}, false); }, 0, true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        added.clear();
        c.add();
        EXPECT_EQ(countOf(trophy), c.count);
        // An item added on the device is announced with the record id -1, and with its new total
        // instead of the gain: going from 2 to 5 gives 5.
        if (c.announces)
            EXPECT_EQ(added, (std::vector<std::array<int64_t, 4>>{{-1, me, trophy, c.count}}));
        else
            EXPECT_TRUE(added.empty());
    }
    // Each gain is animated once. The change to 0 isn't.
    EXPECT_EQ(manager.getCollectableIdsForAnimaton(), (std::vector<int32_t>{trophy, trophy, trophy}));
    // One call removes all three pending entries of this id.
    manager.deleteCollectableIDFromPendingAnimation(trophy);
    EXPECT_TRUE(manager.getCollectableIdsForAnimaton().empty());
}

TEST_F(Collectables, AFetchedListNeverChangesALocalCount) {
    manager.addMyUserCollectable(4002, int64_t{2}, false);
    // 4002 keeps its local 2 instead of 9, 4003 is dropped because it has no userId, and 4004 is
    // new and gets 3. Unlike in the catalogue, an invalid entry doesn't stop the ones after it or
    // keep the data from being ready.
    manager.OnUserCollectablesFromServer(json(R"([{"userCollectableId":1,"userId":42,"collectableId":4002,"count":9},
        {"userCollectableId":2,"collectableId":4003,"count":1},
        {"userCollectableId":3,"userId":42,"collectableId":4004,"count":3}])"),
                                         true, me);
    EXPECT_EQ(countOf(4002), 2);
    EXPECT_EQ(countOf(4003), -1);
    EXPECT_EQ(countOf(4004), 3);
    EXPECT_TRUE(manager.getDSForUserCollectables(me).isDataReady());
    // The type of an item comes from the catalogue, so 4004 isn't found by type until the
    // catalogue lists it.
    EXPECT_TRUE(manager.getUserCollectablesOfType(me, ECollectableTypeV2::PROFILE_TAG).empty());
    load(R"({"collectables":[{"collectableId":4004,"type":1020}]})");
    EXPECT_EQ(manager.getUserCollectablesOfType(me, ECollectableTypeV2::PROFILE_TAG).size(), 1U);
}

// The server must learn of an item only after it's saved together with its cause. Otherwise the player would get it
// twice if the app is killed in between.
TEST_F(Collectables, AnItemIsReportedOnlyAfterItIsSaved) {
    answer("userCollectable/add", "{}");
    manager.OnUserCollectablesFromServer(json("[]"), true, me);
    {
        // Lasts until the closing brace. It needs a name, as an unnamed temporary would be
        // destroyed at the end of this statement.
        const GameUserPreferences::OneWrite together;
        manager.addMyUserCollectable(4002, true, false);
        settle();
        EXPECT_TRUE(sent("userCollectable/add").empty());
    }
    settle();
    EXPECT_EQ(sent("userCollectable/add").size(), 1U);
}

} // namespace
