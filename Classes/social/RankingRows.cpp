/*
 * Turns a ranking into list rows and prepares a cloned row for its tile. The numbers that it
 * returns are indexes into the parallel lists of the ranking, not ranks, so a caller must check
 * for a gap before using one. Nothing is kept between calls.
 */
#include "Classes/social/RankingRows.h"

#include "app_core/account/Rankings.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Widget.h"

namespace {

// A badge for the ranks from `first` to `last`.
struct Badge {
    const char* name;
    int64_t first;
    int64_t last;
};

constexpr int64_t noEnd = std::numeric_limits<int64_t>::max();
constexpr Badge badges[] = {
    {"badge_0", 0, 0},  {"badge_1", 1, 1},       {"badge_2", 2, 2},        {"badge_3", 3, 998},
    {"badge_4", 3, 99}, {"badge_5", 100, noEnd}, {"rank_label", 3, noEnd},
};

} // namespace

std::vector<int> RankingRows::of(const Rankings& rankings) {
    const size_t count = std::min({rankings.userIdList.size(), rankings.rankList.size(), rankings.scoreList.size()});
    std::vector<int> rows;
    rows.reserve(count + 1);
    int64_t previous = 0;
    for (size_t i = 0; i < count; ++i) {
        // Tied players have equal ranks, which differ by 0 and so get no gap. Ranks 0, 1, 2, 7 and
        // 8 give the rows 0, 1, 2, gap, 3, 4, gap.
        if (rankings.rankList[i] - previous > 1)
            rows.push_back(gap);
        rows.push_back(static_cast<int>(i));
        previous = rankings.rankList[i];
    }
    rows.push_back(gap);
    return rows;
}

void RankingRows::putInto(engine::Widget* tile, const engine::RefPtr<engine::Widget>& row) {
    tile->setSize(row->size());
    row->setAnchor({0.5f, 0.5f});
    row->setNormalizedPosition({0.5f, 0.5f});
    tile->addChild(row);
    // A cloned row has lost the settings for fitting its texts.
    ZvUI::initComExtensionRecursive(row);
    // Fitting needs the settings that the call before has restored, so this comes last.
    ZvUI::translateAndFit(row);
}

std::string RankingRows::guestName(int64_t userId) {
    return Utils::fillPlaceholders(translated("Guest%s"), {std::to_string(userId)});
}

void RankingRows::showBadge(engine::Node* row, int64_t rank) {
    // Names that the row lacks are skipped, so one table serves rows with different sets of
    // badges.
    for (const Badge& badge : badges)
        if (engine::Node* shown = ZvUI::findOptional(row, badge.name))
            shown->setVisible(rank >= badge.first && rank <= badge.last);
}
