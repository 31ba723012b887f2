/*
 * Fills one row of the global rankings with a player's rank, name and statistics. A tile must be
 * created around a cloned row before it can show a place. It keeps a copy of that place, from
 * which the name, the highlight of the player's own row and the popup after a tap are all taken.
 */
#include "Classes/social/RankingTile.h"

#include "Classes/social/RankingRows.h"
#include "Classes/social/UserRankingInfoPopup.h"
#include "app_core/account/User.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserPeriodicStats.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

namespace {

constexpr size_t longestName = 22;
// Scale of the rank for one digit, two digits and so on.
constexpr float rankScales[] = {1, 0.8f, 0.7f, 0.6f, 0.5f};

// Returns the number of matches, or in the Teen Patti edition the percentage that the player has won.
std::string rateOf(const UserPeriodicStats& stats) {
    // RankingsPopup picks the column headers by the same edition check, so the two must change
    // together.
    if (AppConfig::Ins().app_id != Editions::teenPatti)
        return std::to_string(stats.getNummatches());
    // Without matches there is no percentage, and the division below would be by zero.
    if (stats.getNummatches() <= 0)
        return "-";
    // For example, 30 wins in 40 matches give 3000 / 40, which is 75 percent.
    return Utils::floatToString(static_cast<float>(stats.getNumwins() * 100) /
                                static_cast<float>(stats.getNummatches())) +
           "%";
}

} // namespace

engine::RefPtr<RankingTile> RankingTile::create(const engine::RefPtr<engine::Widget>& row) {
    const auto tile = engine::makeAndInit<RankingTile>();
    // A plain pointer is enough, because putInto makes the row a child of the tile, which then
    // keeps it alive.
    tile->row = row.get();
    RankingRows::putInto(tile.get(), row);
    return tile;
}

bool RankingTile::isOwn() const {
    return place.userId == UserDetailManager::localUserId();
}

std::string RankingTile::getUserName() const {
    if (!place.user)
        return RankingRows::guestName(place.userId);
    return place.user->getName() + (isOwn() ? " (YOU)" : "");
}

void RankingTile::show(const Place& newPlace) {
    // Must come first, since isOwn and getUserName read the stored place.
    place = newPlace;
    const std::string rank = std::to_string(place.rank + 1);
    if (auto* label = ZvUI::find<engine::Text>(row, "rank_label")) {
        label->setString(rank);
        // Rank 41 is shown as 42, which has two digits and gets the scale 0.8. Ranks with more
        // digits than there are scales use the last one.
        label->setScale(rankScales[std::min(rank.size(), std::size(rankScales)) - 1]);
    }
    // Missing statistics show as dashes, so that they can't be mistaken for a score of zero.
    const UserPeriodicStats* stats = place.stats.get();
    ZvUI::setuiTextRecursive(row, "points_label", stats ? shortAmount(stats->getPoints()) : "-");
    ZvUI::setuiTextRecursive(row, "num_win_label", stats ? std::to_string(stats->getNumwins()) : "-");
    ZvUI::setuiTextRecursive(row, "win_rate_label", stats ? rateOf(*stats) : "-");
    if (auto* name = ZvUI::find<engine::Text>(row, "name_label")) {
        LocalizationManager::getInstance().setFontAndStringForUIText(
            name, Utils::truncateStringToMaxLength(getUserName(), longestName, false));
        ZvUI::scaleToFitUITextUsingComExtension(name, true);
    }
    ZvUI::findAndSetNodeVisible(row, "self_overlay", isOwn());
    RankingRows::showBadge(row, place.rank);
    if (engine::Button* button = ZvUI::findAndAttachTesselButton(
            row, "tile_button", [this](engine::Widget*) { UserRankingInfoPopup::show(place.stats, place.user); }))
        button->setPassTouches(true);
}
