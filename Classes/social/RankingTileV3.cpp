/*
 * Fills one row of a leaderboard with a player's rank, points, reward and picture, or blanks it to
 * stand for a gap. After creation, a tile gets either a place or nothing. The stored place decides
 * what is shown and which profile a tap opens. The player's own row takes its name and picture
 * from the local account, so it doesn't depend on details in the server's answer.
 */
#include "Classes/social/RankingTileV3.h"

#include "Classes/social/RankingRows.h"
#include "Classes/social/SocialUserInfoPopupV2.h"
#include "Classes/ui/UserProfileUIHelper.h"
#include "app_core/account/User.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

namespace {

constexpr const char* ownStrip = "csd_resources/ui/leaderboard/poker_leaderboard_strip_user.png";
constexpr float avatarScale = 0.23f;
constexpr size_t longestName = 14;

} // namespace

engine::RefPtr<RankingTileV3> RankingTileV3::create(const engine::RefPtr<engine::Widget>& row) {
    const auto tile = engine::makeAndInit<RankingTileV3>();
    // The row becomes a child of the tile in the next step, so the tile keeps it alive for as long
    // as it stays there.
    tile->row = row.get();
    RankingRows::putInto(tile.get(), row);
    return tile;
}

// The tile keeps the size that it took from the row, so the gap is as high as any other row. The
// row's children are gone afterwards, so this tile can't show a player any more.
void RankingTileV3::showNothing() {
    row->removeAllChildren();
    row->setOpacity(0);
}

bool RankingTileV3::isOwn() const {
    return place.userId == UserDetailManager::localUserId();
}

std::string RankingTileV3::getUserName() const {
    if (isOwn())
        return UserDetailManager::inst()->getName();
    return place.user ? place.user->getName() : RankingRows::guestName(place.userId);
}

void RankingTileV3::show(const Place& newPlace) {
    place = newPlace;
    if (engine::Button* button =
            ZvUI::findAndAttachTesselButton(row, "tile_button", [this](engine::Widget*) { openProfile(); }))
        button->setPassTouches(true);

    // Exactly one of the two panels is visible. A reward of 0 means that the place has no prize.
    ZvUI::findAndSetNodeVisible(row, "with_prize_panel", place.reward > 0);
    ZvUI::findAndSetNodeVisible(row, "without_prize_panel", place.reward <= 0);
    ZvUI::setuiTextRecursive(row, "rank_label", std::to_string(place.rank + 1), false, true);
    ZvUI::setuiTextRecursive(row, "reward_label", shortAmount(place.reward), false, true);
    ZvUI::setuiTextRecursive(row, "points_label", shortAmount(place.score));
    if (auto* name = ZvUI::find<engine::Text>(row, "name_label"))
        LocalizationManager::getInstance().setFontAndStringForUIText(
            name, Utils::truncateStringToMaxLength(getUserName(), longestName, false));
    if (isOwn()) {
        ZvUI::setuiImageTextureRecursive(row, "tile_bg", ownStrip);
        // RankingScrollView looks for this name to scroll to the player's own row.
        setName("userTile");
    }
    RankingRows::showBadge(row, place.rank);
    showPicture();
    // Fitting can change the width of the texts, so it has to follow all of them and precede the
    // arranging of the points line.
    ZvUI::scaleToFitUITextRecursiveUsingComExtension(row, true);
    ZvUI::arrangeItemsHorizontallyWithPadding(ZvUI::findOptional(row, "points_line"), {5});
}

void RankingTileV3::showPicture() {
    ProfilePicSprite* picture =
        UserProfileUIHelper::addPlainPicture(ZvUI::findNodeWithName(row, "profile_pic"), avatarScale);
    if (!picture)
        return;
    // For another player without details, the picture stays as it was added.
    const UserDetailManager* me = UserDetailManager::inst();
    if (isOwn())
        UserProfileUIHelper::showPicture(picture, me->getFacebookIdForProfilePic(), me->getProfilePicId());
    else if (place.user)
        UserProfileUIHelper::showPicture(picture, place.user->getFacebookId(),
                                         static_cast<int>(place.user->getFinalProfilePicIDToDisplay()));
}

// The player's own profile opens even without details in the answer. For others, a tap does
// nothing if their details are missing.
void RankingTileV3::openProfile() const {
    if (isOwn())
        SocialUserInfoPopupV2::show(EUserProfilePopupType::SELF_IN_RANKING, place.userId, place.user, nullptr);
    else if (place.user)
        SocialUserInfoPopupV2::show(EUserProfilePopupType::IN_RANKING, place.userId, place.user, nullptr);
}
