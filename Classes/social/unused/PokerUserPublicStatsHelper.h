/*
 * Reads single numbers from a player's collection of named statistics. Each getter only supplies
 * its key and leaves the lookup and the null checks to valueOf().
 */
#pragma once

#include "app_core/account/unused/UserKeyValueDataCollection.h"

#include <cstdint>
#include <memory>

// Getters for a player's poker statistics. They return 0 if a value is missing. The game never uses it.
struct PokerUserPublicStatsHelper {
    using Stats = std::shared_ptr<UserKeyValueDataCollection>;

    static int64_t getNumberOfRoundsCompleted(const Stats& stats) { return valueOf(stats, "num_round_completed"); }
    static int64_t getNumberOfRoundWins(const Stats& stats) { return valueOf(stats, "num_round_wins"); }
    static int64_t getNumberOfLosses(const Stats& stats) { return valueOf(stats, "num_losses"); }
    static int64_t getBiggestPotWon(const Stats& stats) { return valueOf(stats, "biggest_pot_won"); }
    static int64_t getNumFolds(const Stats& stats) { return valueOf(stats, "num_folds"); }
    static int64_t getSitNGoGamesPlayed(const Stats& stats) { return valueOf(stats, "num_sit_n_go_games_played"); }
    static int64_t getNumberOfSitNGoTrophies(const Stats& stats) { return valueOf(stats, "num_sit_n_go_trophies"); }

private:
    // A null collection and a missing entry both give 0, so callers can't tell them from a stored
    // 0. Stored values are returned unchanged, even negative ones, for which
    // PokerUserPublicStatsPopup has its own checks.
    static int64_t valueOf(const Stats& stats, const char* name) {
        const auto entry = stats ? stats->getUKVDataForKey(name) : nullptr;
        return entry ? entry->fieldNumericValue : 0;
    }
};
