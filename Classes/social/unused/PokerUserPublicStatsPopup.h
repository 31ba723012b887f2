/*
 * Declares the popup that supplies the poker rows, while its base class holds the statistics and
 * the samples.
 */
#pragma once

#include "Classes/social/unused/UserPublicStatsPopup.h"

#include <array>

// A player's poker statistics. The game never uses it.
class PokerUserPublicStatsPopup : public UserPublicStatsPopup {
public:
    static engine::RefPtr<PokerUserPublicStatsPopup> create(int64_t userId, const std::string& playerName);
    static engine::RefPtr<PokerUserPublicStatsPopup> show(int64_t userId, const std::string& playerName);

    void addStatsRows() override;
    void removeAllRows() override;
    void updateRowValues() override;

private:
    // The value labels from top to bottom, null until addStatsRows() has made them.
    std::array<engine::Text*, 6> values{};
};
