/*
 * Opens the album of the World Tour and turns its pages to check which pictures and names appear.
 * Pictures of the path come first, eight to a page, and those won at events follow on a later
 * page. The tests read the album's nodes and texts after the rig has advanced the time, so that
 * opening it and turning a page can finish.
 */
#include "Classes/world_tour/SagamapAlbumPopup.h"

#include "app_core/collectables/dep_collectables/UserCollectableManager.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "tests/world_tour/TourRig.h"

namespace {

// Looks up the slots by name. One that the page doesn't have adds nothing, so the count also works
// for pages with fewer slots.
int slotsThatShow(const SagamapAlbumPopup& album) {
    int count = 0;
    for (int i = 0; i < 10; ++i)
        if (engine::Node* slot = ZvUI::findOptional(album.getBgNode(), "album_pic_node_" + std::to_string(i)))
            count += slot->visible();
    return count;
}

TEST(SagamapAlbumPopup, ShowsPagesOfPlacesAndEvents) {
    TourRig rig;
    rig.be(2, ESagaMapUserLocationState::UNLOCKED);
    const auto album = SagamapAlbumPopup::show();
    ASSERT_TRUE(album);
    rig.advance(1);
    // A page has room for eight pictures. Two places are complete.
    const auto pictures = std::ranges::count_if(rig.tour().getConfig()->locationInfos, [](const auto& place) {
        // Places without completion rewards have no picture to win and so get no slot.
        return place->locationType == ESagaMapLocationType::PATH && !place->completionRewards.empty();
    });
    EXPECT_EQ(album->getLastPageIndex(), 1);
    EXPECT_EQ(slotsThatShow(*album), 8);
    EXPECT_FALSE(rig.shows("shortcut1"));
    const auto texts = rig.popupTexts();
    EXPECT_EQ(std::ranges::count(texts, "Rio"), 1);
    EXPECT_EQ(std::ranges::count(texts, "New York"), 1) << "on its postcard";

    // There is no page before the first one, so this tap must change nothing.
    rig.tap("left_arrow");
    EXPECT_EQ(album->getCurrentPage(), 0);
    rig.tap("right_arrow");
    rig.advance(1);
    // The album is already on its last page, which this second tap must not leave.
    rig.tap("right_arrow");
    rig.advance(1);
    EXPECT_EQ(album->getCurrentPage(), 1);
    // The first page holds 8 pictures. If there were 12 in total, this one would show 4.
    EXPECT_EQ(slotsThatShow(*album), pictures - 8);
    album->close(false);
    rig.advance(0.5);

    // Pictures won at events don't belong to a place of the path.
    auto& collectables = dep_collectables::UserCollectableManager::getInstance();
    rapidjson::Document catalogue;
    catalogue.Parse(R"([{"collectableId":"qorin_island","type":"SAGA_MAP_ALBUM_PIC"}])");
    collectables.OnCollectablesFromServer(catalogue, true);
    collectables.addUserCollectable(TourRig::me, "qorin_island");
    LocalizationManager::getInstance().setCurrentLanguageAndLoadData(ELanguage::GERMAN);
    // The album is opened anew, so that it includes the picture just won and uses the German
    // names.
    const auto next = SagamapAlbumPopup::show();
    rig.advance(1);
    EXPECT_EQ(std::ranges::count(rig.popupTexts(), "Kapstadt"), 1);
    // The event's picture goes to page 2 and isn't added to those of the path on page 1.
    EXPECT_EQ(next->getLastPageIndex(), 2);
    rig.tap("shortcut2");
    rig.advance(1);
    EXPECT_EQ(next->getCurrentPage(), 2);
    EXPECT_EQ(slotsThatShow(*next), 1);
    EXPECT_EQ(std::ranges::count(rig.popupTexts(), "Insel Qorin"), 1);
}

TEST(SagamapAlbumPopup, CanBeEmpty) {
    TourRig rig;
    // The places stay configured, but without ids on the path none of them gets a slot. One empty
    // page remains, and the arrows have nowhere to lead.
    rig.tour().getConfig()->mapPathLocationIDs.clear();
    const auto album = SagamapAlbumPopup::show();
    rig.advance(1);
    EXPECT_EQ(album->getLastPageIndex(), 0);
    rig.tap("right_arrow");
    rig.tap("left_arrow");
    EXPECT_EQ(slotsThatShow(*album), 0);
}

} // namespace
