#pragma once

#include "Classes/social/LeaderboardKey.h"
#include "app_core/ui_core/BaseScrollViewWithSpinner.h"

#include <memory>
#include <vector>

class RankingResponseV2;
struct RankingRewardsSpec;

// The list of a leaderboard, scrolled to the player's own rank. It stays empty if the leaderboard has no rewards.
class RankingScrollView : public BaseScrollViewWithSpinner {
public:
    // The caller must have removed the scroll view from its parent.
    static engine::RefPtr<RankingScrollView> create(const engine::RefPtr<engine::ScrollView>& scrollView,
                                                    const LeaderboardKey& board);

    void checkDataAndRefreshUI(bool force) override;
    void autoScrollToUserTile();

    int numberOfTiles() override { return static_cast<int>(rows.size()); }
    int getNumberOfColumns() override { return 1; }
    float getHorizontalMargin() override { return 2; }
    engine::RefPtr<engine::Widget> createNewTile(int index) override;
    bool isTile(engine::Node* node) override;

private:
    LeaderboardKey board;
    std::shared_ptr<RankingResponseV2> answer;
    std::shared_ptr<RankingRewardsSpec> rewards;
    std::vector<int> rows;
};
