/*
 * Drives the popup in which players choose their picture, banner, header and character, and checks
 * both the ticked tile and the stored selection. The fixture launches the lobby as one user.
 * Helpers open the popup, load owned items, tap a tile by its index and read back the ticks. Tests
 * also listen to the signals that announce a change, since other screens depend on them. A last
 * test without a launched game saves pictures of this popup and of the ranking result in three
 * languages.
 */
#include "Classes/social/RankingRewardPopupHelper.h"
#include "Classes/social/SocialUserInfoPopupV2.h"
#include "Classes/social/UserProfileEditPopup.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserSelectionDataManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/events/FutureEventHelper.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/core/Json.h"
#include "engine/widgets/CheckBox.h"
#include "tests/GameRig.h"
#include "tests/ScreenRig.h"
#include "zvui/GenericTwoButtonPopupV2.h"

#include <gtest/gtest.h>

namespace {

constexpr int64_t me = 42;

class ProfileEditor : public testing::Test {
protected:
    ProfileEditor() {
        GameRig::setUserId(me);
        game.launchIntoLobby();
    }
    void open() const {
        UserProfileEditPopup::show();
        game.advance(0.5);
    }
    // Registers the definitions of a banner and a tag first, because the items in the JSON refer
    // to them by id. The JSON then counts as the finished load, so "[]" stands for a player whose
    // items are loaded but who owns none of them.
    static void owns(const char* json) {
        for (const auto& [id, type] :
             {std::pair{2008, ECollectableTypeV2::PROFILE_BANNER}, std::pair{4010, ECollectableTypeV2::PROFILE_TAG}}) {
            const auto item = std::make_shared<CollectableV2>();
            item->collectableId = id;
            item->type = type;
            UserCollectableManagerV2::getInstance().addOrUpdateCollectableInVector(item);
        }
        rapidjson::Document document;
        document.Parse(json);
        UserCollectableManagerV2::getInstance().OnUserCollectablesFromServer(document, true, me);
    }
    static int worn(EUserSelectionType place) {
        // The -1 for a missing selection can't be mistaken for one of the item ids that the tests
        // expect.
        const auto selection = UserSelectionDataManager::getInstance().getUserSelectionByType(me, place);
        return selection ? selection->selectionId : -1;
    }
    // The tiles of the current tab.
    const std::vector<engine::RefPtr<engine::Node>>& tiles() const { return game.node("scroll_view")->children(); }
    void tapTile(size_t index) const {
        // Searches within one tile, because the name of the button is the same in each of them. An
        // index past the end throws instead of reading beyond the list.
        engine::testing::tap(ZvUI::findNodeWithName(tiles().at(index), "tile_button"));
        engine::testing::step();
    }
    // Returns the indexes of all ticked tiles, so comparing with a vector of one element also
    // proves that the previously ticked tile was cleared.
    std::vector<size_t> ticked() const {
        std::vector<size_t> found;
        for (size_t i = 0; i < tiles().size(); ++i)
            if (ZvUI::find<engine::CheckBox>(tiles()[i], "checkbox")->selected())
                found.push_back(i);
        return found;
    }

    GameRig game;
};

} // namespace

TEST_F(ProfileEditor, OpensFromTheProfileAndChangesThePicture) {
    // Picture ids start at 1 and tiles at 0: the id 3 belongs to tile 2, and tapping tile 7 below
    // stores the id 8.
    GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::KEY_PROFILE_PIC_ID, 3);
    int changes = 0;
    // Declared after the counter, so the connection is destroyed before the variable that its
    // callback changes.
    const ScopedConnection heard = SignalManager::onProfilePicChanged.connect([&changes] { ++changes; });
    SocialUserInfoPopupV2::show(EUserProfilePopupType::SELF, me, nullptr, nullptr);
    game.advance(0.5);
    game.tap("change_pic_button");
    game.advance(0.5);
    // Stops the test here if the editor isn't on top, because tiles() would then search the wrong
    // popup.
    ASSERT_TRUE(dynamic_cast<UserProfileEditPopup*>(game.topPopup()));
    EXPECT_EQ(tiles().size(), 80U);
    EXPECT_EQ(ticked(), std::vector<size_t>{2});
    tapTile(7);
    EXPECT_EQ(ticked(), std::vector<size_t>{7});
    EXPECT_EQ(UserDetailManager::inst()->getProfilePicId(), 8);
    EXPECT_EQ(changes, 1);

    // Only the close button closes the popup.
    game.tap("close_button");
    game.advance(0.5);
    // The profile stayed open beneath the editor and is on top again.
    EXPECT_TRUE(dynamic_cast<SocialUserInfoPopupV2*>(game.topPopup()));
}

TEST_F(ProfileEditor, ShowsOwnedItemsOnceTheyAreLoaded) {
    open();
    game.tap("tab_banners");
    // The items haven't arrived yet, so the tab shows a spinner instead of a list that lacks the
    // player's own items.
    EXPECT_TRUE(game.shows("spinner_text"));
    owns(R"([{"userCollectableId":1,"userId":42,"collectableId":2008,"count":1},
        {"userCollectableId":2,"userId":42,"collectableId":4010,"count":1}])");
    game.advance(0.1);
    EXPECT_FALSE(game.shows("spinner_text"));
    EXPECT_EQ(tiles().size(), 5U) << "four free ones and the player's own";
    EXPECT_EQ(ticked(), std::vector<size_t>{0});

    // One item of each kind.
    struct Row {
        const char* tab;
        size_t tile;
        EUserSelectionType place;
        int item;
    };
    // The banner follows the four free ones at 0 to 3, so it is tile 4. The character 6003 isn't
    // among the items from owns(), so it must be selectable without being owned.
    const Row rows[] = {{"tab_banners", 4, EUserSelectionType::SELECTION_TYPE_BANNER, 2008},
                        {"tab_headers", 5, EUserSelectionType::SELECTION_TYPE_TAG, 4010},
                        {"tab_characters", 2, EUserSelectionType::SELECTION_TYPE_CHARACTER, 6003}};
    std::vector<std::pair<int, int>> told;
    const ScopedConnection heard =
        SignalManager::OnSelectionByUser.connect([&told](int place, int item) { told.emplace_back(place, item); });
    for (const Row& row : rows) {
        game.tap(row.tab);
        tapTile(row.tile);
        EXPECT_EQ(worn(row.place), row.item);
        // The signal carries the place as a plain int, so the enum is converted before comparing.
        EXPECT_EQ(told.back(), std::pair(static_cast<int>(row.place), row.item));
        EXPECT_EQ(ticked(), std::vector<size_t>{row.tile});
    }
}

TEST_F(ProfileEditor, OpeningATabRemovesItsMark) {
    owns("[]");
    FutureEventHelper& news = FutureEventHelper::getInstance();
    // Whatever the name of this method suggests, the mark must be visible after the call. The
    // banner's definition comes from owns() above, which registers it even for an empty list.
    news.clearForNewCollectableNotifs(2008, static_cast<int>(ECollectableTypeV2::PROFILE_BANNER));
    open();
    EXPECT_TRUE(game.shows("FN_notif_icon_collectable"));
    game.tap("tab_headers");
    // Opening a different tab must leave the mark of the banners alone.
    EXPECT_TRUE(game.shows("FN_notif_icon_collectable"));
    game.tap("tab_banners");
    game.advance(0.1);
    EXPECT_FALSE(game.shows("FN_notif_icon_collectable"));
}

TEST(ProfileEditorLook, SavesPicturesInEachLanguage) {
    UserDetailManager::initSharedInstance(nullptr);
    for (const ELanguage language : {ELanguage::ENGLISH, ELanguage::GERMAN, ELanguage::HINDI}) {
        // Created anew for each language and destroyed at the end of the pass, so no popup is
        // carried over into the next language.
        ScreenRig rig({.screen = {1040, 608}, .draws = true, .language = language});
        GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::KEY_PROFILE_PIC_ID, 3);
        UserProfileEditPopup::show();
        rig.advance(0.6);
        rig.savePicture("editor_" + ELanguage_toString(language));

        // Also save the popup with the result of a ranking, without and with a prize.
        for (const GenericPrize::Prizes& prizes :
             {GenericPrize::Prizes{},
              GenericPrize::Prizes{std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY, 0, 50'000'000)}}) {
            RankingRewardPopupHelper::getInstance().showRankingRewardPopup({.gameId = EGameId::CHAADAR}, 17, prizes,
                                                                           20);
            rig.advance(0.6);
            // The number of prizes, 0 or 1, becomes part of the file name, so the two pictures of
            // a language don't overwrite each other.
            rig.savePicture("ranking_result" + std::to_string(prizes.size()) + "_" + ELanguage_toString(language));
        }
    }
}
