/*
 * Declares a popup that is created from a player's results and account, and that uses both to fill
 * the elements of its scene file.
 */
#pragma once

#include "app_core/ui_core/SlideInPopup.h"

#include <memory>

class User;
class UserPeriodicStats;

// A player's results in one period of the rankings. `stats` and `user` may be null.
class UserRankingInfoPopup : public SlideInPopup {
public:
    static engine::RefPtr<UserRankingInfoPopup> create(const std::shared_ptr<UserPeriodicStats>& stats,
                                                       const std::shared_ptr<User>& user);
    static engine::RefPtr<UserRankingInfoPopup> show(const std::shared_ptr<UserPeriodicStats>& stats,
                                                     const std::shared_ptr<User>& user);

    std::string getCSBFilePath() override { return "csd_resources/UserRankingInfoPopup.csb"; }
    // The layout and both animations come from the same scene file.
    AnimationCSBSpecs getSlideInOutAnimPaths() override { return {getCSBFilePath(), "flip_in", "flip_out"}; }
    void extractElementsFromCSB() override;

private:
    // Called at the end of extractElementsFromCSB(), since it looks for its place below bgNode.
    void showPicture() const;

    // Shared with the caller, so the data stays valid for as long as the popup exists.
    std::shared_ptr<UserPeriodicStats> stats;
    std::shared_ptr<User> user;
};
