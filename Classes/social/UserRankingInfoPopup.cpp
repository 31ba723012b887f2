/*
 * Fills a popup with one player's results for one ranking period. create() stores the results and
 * the player, and extractElementsFromCSB() writes them into the labels and then has showPicture()
 * add the picture. Each of the two objects may be missing on its own: without results the numbers
 * become dashes, and without a player the name is made from the id in the results.
 */
#include "Classes/social/UserRankingInfoPopup.h"

#include "Classes/social/RankingRows.h"
#include "Classes/ui/UserProfileUIHelper.h"
#include "app_core/account/EScoreDurationType.h"
#include "app_core/account/User.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserNameUtil.h"
#include "app_core/account/UserPeriodicStats.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Text.h"

namespace {

constexpr float pictureScale = 0.7f;
// Id of the profile picture for a player of whom only the results are known.
constexpr int strangersPicture = 3;

// The type arrives as a string and is parsed first. Whatever isn't one of the four periods ends in
// the default case and is titled as all time.
std::string titleOf(const UserPeriodicStats& stats) {
    switch (EScoreDurationType_fromString(stats.getType())) {
    case EScoreDurationType::HOURLY:
        return "Hourly Stats";
    case EScoreDurationType::DAILY:
        return "Daily Stats";
    case EScoreDurationType::WEEKLY:
        return "Weekly Stats";
    case EScoreDurationType::MONTHLY:
        return "Monthly Stats";
    default:
        return "All Time Stats";
    }
}

} // namespace

// Returns null if init() fails. Both members are set before init(), so that whatever runs during
// it can already read them.
engine::RefPtr<UserRankingInfoPopup> UserRankingInfoPopup::create(const std::shared_ptr<UserPeriodicStats>& stats,
                                                                  const std::shared_ptr<User>& user) {
    const auto popup = engine::make<UserRankingInfoPopup>();
    popup->stats = stats;
    popup->user = user;
    if (!popup->init())
        return nullptr;
    popup->closeOnBackgroundTouch = true;
    return popup;
}

engine::RefPtr<UserRankingInfoPopup> UserRankingInfoPopup::show(const std::shared_ptr<UserPeriodicStats>& stats,
                                                                const std::shared_ptr<User>& user) {
    return PopupManager::open(create(stats, user), PopupIDs::UNKNOWN);
}

void UserRankingInfoPopup::extractElementsFromCSB() {
    // The player's own name comes first, then a guest name made from the user id in the results.
    // The dash remains only if both objects are null.
    std::string name = "-";
    if (user)
        name = user->getName();
    else if (stats)
        name = RankingRows::guestName(stats->getUserid());
    if (auto* label = ZvUI::find<engine::Text>(bgNode, "title_label"))
        LocalizationManager::getInstance().setFontAndStringForUIText(label, UserNameUtil::shorten(name, true));

    // Takes the getter as a member pointer, so that the null check is written only once. A result
    // of 12 is shown as "12", and missing results as "-".
    const auto write = [this](const char* label, int64_t (UserPeriodicStats::*number)() const) {
        ZvUI::setuiTextRecursive(bgNode, label, stats ? std::to_string((*stats.*number)()) : "-");
    };
    write("matches_played", &UserPeriodicStats::getNummatches);
    write("match_won_label", &UserPeriodicStats::getNumwins);
    write("matches_lost", &UserPeriodicStats::getNumlosses);
    write("points_gained", &UserPeriodicStats::getPoints);
    ZvUI::setuiTextRecursive(bgNode, "stats_title", stats ? titleOf(*stats) : "User Stats");

    // The other editions count trophies, which can't be lost.
    const bool countsLosses = AppConfig::Ins().app_id == Editions::teenPatti;
    // The number, its caption and its background are switched together, because hiding only the
    // number would leave an empty field behind.
    for (const char* node : {"matches_lost", "matches_lost_t", "matches_lost_bg"})
        ZvUI::findAndSetNodeVisible(bgNode, node, countsLosses);
    // Only the caption changes here. The number beside it is still the count of wins written
    // above.
    if (!countsLosses)
        ZvUI::setuiTextRecursive(bgNode, "matches_won_t", "Trophies Won:");
    showPicture();
}

void UserRankingInfoPopup::showPicture() const {
    ProfilePicSprite* picture =
        UserProfileUIHelper::addPlainPicture(ZvUI::findNodeWithName(bgNode, "profile_pic_node"), pictureScale);
    // Without a picture there is nothing to fill, and the labels are already written by now.
    if (!picture)
        return;
    const UserDetailManager* me = UserDetailManager::inst();
    // There are three cases: no player object gives the stranger's picture, the local player's
    // number is taken from his own account details instead of the object passed in, and other
    // players use the number from their object. The order matters, because the second test reads
    // the id from `user`.
    const int number = !user                                  ? strangersPicture
                       : user->getUserId() == me->getUserId() ? me->getProfilePicId()
                                                              : static_cast<int>(user->getFinalProfilePicIDToDisplay());
    // A player without an object has no Facebook id either, so an empty one is passed along with
    // the number.
    UserProfileUIHelper::showPicture(picture, user ? user->getFacebookId() : "", number);
}
