/*
 * Checks what a player sees of a chain of collectables that are completed part by part, first in
 * the showcase popup and then in a profile panel. Both tests start from the state that fillTrack
 * puts into the shared managers, so it has to run before the helper builds its widgets. The first
 * test then carries this state forward with taps and points: a claim, the information popup, and
 * the last part, after which the track moves on to the next collectable.
 */
#include "Classes/ring_feature/unused/LinearProgUIHelper.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/collectables/unused/LinearProgressionCollectableDataManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "cmake/Places.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"
#include "engine/widgets/PageView.h"
#include "engine/widgets/Text.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

constexpr int64_t me = 11;

// The first collectable is complete. The second has two of its four parts, and some points for the third.
void fillTrack() {
    // addMyUserCollectable takes no user id, so the current user has to be set up before anything
    // is added.
    UserDetailManager::initSharedInstance(nullptr);
    GameUserPreferences::Inst().setInt64ForKey(GameUserPreferencesKeys::KEY_USER_ID_V2, me);
    LinearProgressionCollectableDataManager& track = LinearProgressionCollectableDataManager::getInstance();
    UserCollectableManagerV2& collectables = UserCollectableManagerV2::getInstance();
    // The main collectables get a cost of 0 and a reward of 2000, which the page shows as "2,000".
    // Their parts cost 140 each.
    const auto add = [&](int32_t id, ECollectableTypeV2 type, int64_t cost, int64_t reward) {
        collectables.addOrUpdateCollectableInVector(
            CollectableV2::create(id, type, "", "", -1, 1, "COIN", cost, "COIN", reward, 1));
    };
    for (const int32_t mainId : {8001, 8002, 8003}) {
        add(mainId, ECollectableTypeV2::LINEAR_MAIN, 0, 2000);
        for (const int32_t chunkId : track.getChunkCollectableIDs(mainId))
            add(chunkId, ECollectableTypeV2::LINEAR_CHUNK, 140, 5);
    }
    // The list from the server is empty, so the player owns just the seven ids that follow: 8001
    // with 9001 to 9004, then 9011 and 9012 as the first two parts of 8002. Nothing of 8003 is
    // owned, so its page is locked.
    collectables.OnUserCollectablesFromServer(rapidjson::Document(rapidjson::kArrayType), true, me);
    for (const int32_t id : {8001, 9001, 9002, 9003, 9004, 9011, 9012})
        collectables.addMyUserCollectable(id, true, false);
    // This is exactly the cost of one part. The third part of 8002 can therefore be claimed but
    // isn't yet, which gives "140 / 140" beside "2/4".
    track.addPoints(140);
}

std::string textOn(engine::Node* page, const char* name) {
    return ZvUI::find<engine::Text>(page, name)->string();
}

// Returns the opacity of each part, with "!" if it can be claimed.
std::string parts(engine::Node* page) {
    // Each part adds a trailing space, also the last one. "255 255 255! 100 " stands for two owned
    // parts, a third that waits for its claim and a dimmed fourth.
    std::string all;
    for (int i = 0; i < 4; ++i) {
        const engine::Node* tile = ZvUI::findNodeWithName(page, "panel_CHUNK_" + std::to_string(i));
        all += std::to_string(tile->opacity()) +
               (ZvUI::findNodeWithName(const_cast<engine::Node*>(tile), "claim_button")->visible() ? "! " : " ");
    }
    return all;
}

} // namespace

TEST(LinearProgUIHelper, ShowsCompleteCurrentAndLockedPages) {
    ScreenRig rig({.draws = true});
    engine::files::addSearchPath(inBuild("/assets"));
    fillTrack();
    LinearProgUIHelper::getInstance().showShowcasePopup();
    rig.advance(1);
    auto* pages = dynamic_cast<engine::PageView*>(rig.node("pageview"));
    // These pages belong to the open popup, so they are used only until it is closed further down.
    engine::Node* done = pages->page(0);
    engine::Node* current = pages->page(1);
    engine::Node* later = pages->page(2);
    EXPECT_TRUE(ZvUI::findNodeWithName(done, "collected_state")->visible());
    EXPECT_FALSE(ZvUI::findNodeWithName(done, "not_collected_state")->visible());
    EXPECT_EQ(parts(current), "255 255 255! 100 ");
    EXPECT_EQ(textOn(current, "chunk_collected_text"), "2/4");
    EXPECT_EQ(textOn(current, "chunk_points"), "140 / 140");
    EXPECT_EQ(textOn(current, "reward_amount"), "2,000");
    EXPECT_EQ(parts(later), "100 100 100 100 ");
    EXPECT_TRUE(ZvUI::findNodeWithName(later, "clear_previous_text")->visible());
    EXPECT_FALSE(ZvUI::findNodeWithName(later, "FileNode_progress")->visible());

    pages->scrollToPage(1);
    rig.advance(1);
    rig.savePicture("linear_showcase");
    // Each tile has its own claim_button, so the search has to begin at the third tile and not at
    // the page.
    engine::testing::tap(ZvUI::findNodeWithName(ZvUI::findNodeWithName(current, "panel_CHUNK_2"), "claim_button"));
    EXPECT_EQ(parts(current), "255 255 255 100 ");
    rig.tap("info_button");
    rig.advance(1);
    rig.savePicture("linear_information");
    EXPECT_EQ(rig.popups(), 2);
    // The information popup lies above the showcase, and both are closed by a button of the same
    // name. The time between the taps lets the upper one go, so that the second tap reaches the
    // lower one.
    rig.tap("center_button");
    rig.advance(1);
    rig.tap("center_button");
    rig.advance(1);

    // The last part completes the collectable, which the player can then claim with a button.
    LinearProgressionCollectableDataManager::getInstance().addPoints(140);
    LinearProgressionCollectableDataManager::getInstance().claimCurrentChunk();
    // Now all parts of 8002 are owned, but its 2,000 chips aren't claimed yet. Only the tap below
    // claims them, and since 8001 was complete from the start, 8003 is next.
    LinearProgUIHelper::getInstance().showShowcasePopup();
    rig.advance(1);
    EXPECT_EQ(rig.text("chip_reward_amount"), "2,000");
    rig.savePicture("linear_complete");
    rig.tap("center_button");
    EXPECT_EQ(LinearProgressionCollectableDataManager::getInstance().getCurrentMainCollectableID(), 8003);
}

TEST(LinearProgUIHelper, ListsCompleteCollectablesInTheProfile) {
    ScreenRig rig;
    engine::files::addSearchPath(inBuild("/assets"));
    fillTrack();
    ScreenRig::file("profile.csb", R"({"root": {"name": "root", "children": [
        {"name": "linear_collectables_panel", "children": [
            {"type": "Button", "name": "notif_button", "size": [60, 60]},
            {"type": "ScrollView", "name": "scroll_view", "direction": "horizontal", "size": [400, 100], "children": [
                {"type": "Widget", "name": "sample_tile", "size": [90, 90], "children": [
                    {"type": "ImageView", "name": "collectable_image"}]}]}]}]}})");
    const auto profile = rig.add(ZvUI::createNodeFromTessel("profile.csb"));
    // The second run checks that an update replaces the tiles and doesn't add to them. One picture
    // is right because only 8001 is complete, and the sample tile in the layout must not count as
    // another.
    for (int i = 0; i < 2; ++i) {
        LinearProgUIHelper::getInstance().updateCollectableUIInSocialUserInfoPopup(profile, me);
        EXPECT_EQ(ZvUI::findAllNodesWithName(profile, "collectable_image").size(), 1U);
        EXPECT_TRUE(rig.shows("notif_button"));
    }
}
