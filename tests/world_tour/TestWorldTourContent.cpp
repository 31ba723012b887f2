/*
 * Checks that the content of the World Tour is complete, and that packages are deleted once they
 * aren't needed. The first test goes through the locations of the loaded configuration, checks
 * their files, positions, rewards and times, and then builds the scenes of the base package. It
 * runs once for each value that is passed on to TourRig. The second test places the player on the
 * path and at an event, and compares which folders remain after deleteAllUnusedAssets.
 */
#include "Classes/store/InAppItemV2.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/LocalInAppItemDefinitions.h"
#include "Classes/store/TimeExtensionByPackSpecs.h"
#include "app_core/content/AssetDownloadQueueV2.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/ui_core/ZvUI.h"
#include "tests/world_tour/TourRig.h"

namespace {

class WorldTourContent : public testing::TestWithParam<int32_t> {};

TEST_P(WorldTourContent, IsComplete) {
    TourRig rig(GetParam());
    const auto config = rig.tour().getConfig();
    // A location that can't be read is dropped from the configuration, so the loop below would
    // pass over it without a failure. The log shows that it happened.
    EXPECT_FALSE(engine::testing::logged("is left out")) << "a location of SAGA_MAP.json is wrong";
    const auto expectFile = [](const std::string& path) { EXPECT_TRUE(engine::files::exists(path)) << path; };
    for (const auto& location : config->locationInfos) {
        const int64_t id = location->locationId;
        SCOPED_TRACE(id);
        const bool isEvent = location->locationType == ESagaMapLocationType::EVENT;
        expectFile(rig.tour().getPathForTableBG(id));
        expectFile(rig.tour().getPathForBuyInPopupLocationImage(id));
        // Only the name of the flag is checked here, not the file. For location 3, it must contain
        // "_3.png".
        EXPECT_NE(rig.tour().getPathForLocationFlag(id).find("_" + std::to_string(id) + ".png"), std::string::npos);
        for (const GenericPrize& prize : location->completionRewards)
            if (prize.type == GenericPrize::EType::COLLECTABLE)
                expectFile(AssetPathHelper::getPathForCollectableImageForAlbum(prize.prizeIDString));
        // This works in both directions: a place that is coming soon has no rewards yet, and any
        // other place needs some.
        EXPECT_EQ(location->completionRewards.empty(),
                  location->releaseState == ESagaMapLocationReleaseState::COMING_SOON);
        // All markers must be on the screen, and none may be covered by a button.
        EXPECT_LE(std::abs(location->coordinateX), 440);
        EXPECT_LE(std::abs(location->coordinateY), 230);
        const auto distanceTo = [&location](const SagaMapLocationInfo& other) {
            return std::hypot(other.coordinateX - location->coordinateX, other.coordinateY - location->coordinateY);
        };
        for (const auto& other : config->locationInfos) {
            // Comparing the pointers keeps a location from being measured against itself. The
            // upper limit of 300 applies only to the next place on the path. At the end of the
            // path the next id is -1, so no place has to be near.
            EXPECT_TRUE(other == location || distanceTo(*other) >= 110) << other->locationId;
            EXPECT_TRUE(other->locationId != config->getNextLocation(id) || distanceTo(*other) <= 300);
        }
        if (!isEvent)
            continue;
        EXPECT_LE(location->coordinateY, 170) << "the countdown needs space above the marker";
        expectFile(rig.tour().getPathForLocationSpecificDashboardTile(id));
        expectFile(rig.tour().getPathForEventLocationPointsIcon(id));
        // The next event starts when the prizes of this one can't be collected any more.
        EXPECT_EQ(location->endTime - location->startTime + location->gracePeriodAfterEventEnd, 7 * 86400);
        // The items of the shop must be defined before one can be found by its id.
        LocalInAppItemDefinitions::getInstance().initializeInAppItems();
        // This is an ASSERT, since the next check reads timeExtensionPackSpecs and can't go on
        // without it.
        ASSERT_TRUE(location->hasExtensionPack());
        EXPECT_TRUE(InAppItemsManagerV2::getInstance().getItemWithId(location->timeExtensionPackSpecs->inAppProductID));
        // More time costs as much as 50 times the prizes in the shop. So it isn't offered, but what players have bought
        // still counts.
        EXPECT_FALSE(location->extensionPackOfferDurationValid((location->endTime + 1) * 1000));
    }

    int scenes = 0;
    const std::string base = rig.tour().getPathForBasePackage();
    for (const std::string& file : engine::files::list(engine::files::writablePath() + base))
        if (file.ends_with(".csb")) {
            // The files are listed with the full path, but a scene is loaded with the path
            // relative to the writable folder.
            EXPECT_TRUE(ZvUI::createNodeFromTessel(base + "/" + file)) << file;
            ++scenes;
        }
    // Without a minimum, the loop would also pass if it found no scenes at all.
    EXPECT_GE(scenes, 30);
    // This is asked last, so that it includes pictures loaded by the scenes above.
    EXPECT_FALSE(engine::testing::logged("damaged picture"));
}

INSTANTIATE_TEST_SUITE_P(Turns, WorldTourContent, testing::Values(1, 2));

TEST(WorldTourPackages, AreDeletedOnceTheyAreNoLongerNeeded) {
    TourRig rig;
    const auto folderOf = [](int64_t id) {
        return engine::files::writablePath() + "cdn_others/sagamapv1/location_" + std::to_string(id);
    };
    const auto kept = [&] {
        std::set<int64_t> ids;
        for (const int64_t id : {0, 1, 2, 3, 4, 5, 77, 10001, 10002})
            if (engine::files::exists(folderOf(id)))
                ids.insert(id);
        return ids;
    };
    // This folder belongs to no place the player needs, and no download has created it. It must be
    // deleted as well.
    engine::files::makeDirectory(folderOf(77));
    rig.be(3, ESagaMapUserLocationState::UNLOCKED);
    rig.be(rig.event()->locationId, ESagaMapUserLocationState::UNLOCKED);
    // The next place on the path is needed in advance. So with the player at 3, the packages of 3
    // and 4 stay, and those of the completed places 0 to 2 go.
    EXPECT_TRUE(rig.tour().doWeNeedAssetsForLocation(4));
    // Clear the download queue, since the files of a location that is in it are kept.
    AssetDownloadQueueV2::inst().clearDownloadQueue();
    // A download that is still running would also keep its location, so wait until there is none.
    EXPECT_TRUE(engine::testing::stepUntil([&rig] {
        return std::ranges::none_of(rig.tour().getConfig()->locationInfos, [&rig](const auto& location) {
            return rig.tour().isLocationAssetDownloading(location->locationId);
        });
    }));
    rig.tour().deleteAllUnusedAssets();
    EXPECT_EQ(kept(), (std::set<int64_t>{3, 4, rig.event()->locationId}));

    // The package is from an earlier run of the event.
    GameUserPreferences::Inst().setInt64ForKey(GameUserPreferencesKeys::EVENT_LOCATION_LAST_DOWNLOAD_TIME, 5);
    EXPECT_TRUE(rig.tour().isLocationAssetExpired(rig.event()->locationId));
    rig.tour().deleteAllUnusedAssets();
    EXPECT_EQ(kept(), (std::set<int64_t>{3, 4}));

    // The server chooses the folders, so only those of locations may be deleted.
    engine::files::makeDirectory(engine::files::writablePath() + "other/x");
    // This file must survive each of the folders below, whatever path they lead to.
    engine::files::writeText("other/x/precious", "1");
    for (const char* folder :
         {"", "..", ".", "cdn_others", "cdn_others/", "cdn_others/.", "other/x", "/tmp", "cdn_others/../other/x"}) {
        // Location 0 is already completed, so its package is unused and the deletion looks at its
        // folder. The last path begins like that of a package but leads to other/x.
        rig.tour().getLocation(0)->assetsLocalStoragePath = folder;
        rig.tour().deleteAllUnusedAssets();
        EXPECT_TRUE(engine::files::exists(engine::files::writablePath() + "other/x/precious")) << folder;
        // Some of these paths, such as cdn_others, contain the packages of 3 and 4. Deleting one
        // of them would remove these too.
        EXPECT_EQ(kept(), (std::set<int64_t>{3, 4})) << folder;
    }
}

} // namespace
