/*
 * Supplies fixed tables of prizes, bonuses, table locations and piggy bank amounts. The functions
 * build new data on each call, so a caller may change its result without affecting other callers.
 * They keep no state and need no particular order of calls. The leaderboard prizes take the most
 * work, since short rows for ranges of places are expanded into one prize per place. The entry
 * bonuses and the piggy bank amounts have separate values for the Teen Patti edition.
 */
#include "Classes/shell/LoadingTables.h"

#include "app_core/settings/Editions.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/ECurrencySource.h"

namespace LoadingTables {

namespace {

GenericPrize::Prizes chips(int64_t amount) {
    return {GenericPrize::of(ECurrency::COIN, amount)};
}

// The prize that each of the places from `first` to `last` gets. The winner's place is 0.
struct Places {
    // Both ends are inclusive, so {3, 9, ...} covers seven places.
    int64_t first;
    int64_t last;
    int64_t amount;
};

// Leaves the prizes empty. The caller fills them in before it adds the spec to its list.
std::shared_ptr<RankingRewardsSpec> rewards(EGameId game, int64_t buyIn, EScoreDurationType duration) {
    auto spec = std::make_shared<RankingRewardsSpec>();
    spec->gameId = game;
    spec->buyInAmount = buyIn;
    spec->durationType = duration;
    return spec;
}

// The ranges here and in shares must not overlap, or the later row would replace the prize of the
// earlier one. Both tables cover places 0 to 19.
constexpr Places dailyPrizes[] = {
    {0, 0, 500'000'000}, {1, 1, 300'000'000}, {2, 2, 200'000'000}, {3, 9, 100'000'000}, {10, 19, 50'000'000}};

// Prizes of the leaderboards for Sit-and-Go tournaments, in thousandths of the tournament's buy-in.
constexpr Places shares[] = {{0, 0, 40'000}, {1, 1, 20'000}, {2, 2, 10'000}, {3, 10, 4'000}, {11, 19, 2'000}};
// The order isn't sorted, and it decides the order of the specs that rankingRewards() returns.
constexpr int64_t buyIns[] = {10'000,    100'000,    1'000'000,   10'000'000,    100'000'000, 1'000'000'000,
                              200'000,   20'000'000, 200'000'000, 2'000'000'000, 25'000'000,  12'000'000,
                              2'000'000, 8'000'000,  45'000'000,  50'000'000};
// The factor scales the prizes, so an hourly leaderboard pays a tenth of what the daily one pays.
constexpr std::pair<EScoreDurationType, float> periods[] = {{EScoreDurationType::HOURLY, 0.1f},
                                                            {EScoreDurationType::DAILY, 1.0f}};

} // namespace

std::vector<std::shared_ptr<ZvRange>> maxFameFill() {
    // First level, last level and percent. The ranges are inclusive and follow each other without
    // a gap from 1 to 25.
    constexpr int64_t rows[][3] = {{1, 5, 100}, {6, 10, 25}, {11, 15, 5}, {16, 20, 2}, {21, 25, 1}};
    std::vector<std::shared_ptr<ZvRange>> ranges;
    for (const auto& [first, last, percent] : rows)
        ranges.push_back(std::make_shared<ZvRange>(first, last, percent, 0, 0, 0, 0));
    return ranges;
}

// Returns 34 specs: two daily ones with fixed prizes, then 16 buy-ins for each of the two periods.
std::vector<std::shared_ptr<RankingRewardsSpec>> rankingRewards() {
    std::vector<std::shared_ptr<RankingRewardsSpec>> specs;
    for (const EGameId game : {EGameId::SITNGO, EGameId::CHAADAR}) {
        // These two leaderboards aren't tied to one buy-in, so they get -1, which no entry of
        // buyIns uses.
        const auto spec = rewards(game, -1, EScoreDurationType::DAILY);
        for (const Places& places : dailyPrizes)
            for (int64_t place = places.first; place <= places.last; ++place)
                spec->rewards[place] = chips(places.amount);
        specs.push_back(spec);
    }
    for (const auto& [period, factor] : periods) {
        for (const int64_t buyIn : buyIns) {
            const auto spec = rewards(EGameId::SITNGO, buyIn, period);
            // For a daily buy-in of 10'000, the winner gets 1 * 10'000 * 40'000 / 1000 = 400'000
            // chips, and 40'000 in the hourly one. Each step rounds to a float, so another order
            // of the factors could change some amounts.
            for (const Places& places : shares) {
                // Use single precision, although it makes a few amounts uneven, since players know them that way.
                const float amount = factor * static_cast<float>(buyIn) * static_cast<float>(places.amount) / 1000.0f;
                for (int64_t place = places.first; place <= places.last; ++place)
                    spec->rewards[place] = chips(static_cast<int64_t>(amount));
            }
            specs.push_back(spec);
        }
    }
    return specs;
}

// Each row holds the index of the bonus, its amount and its text. Most texts repeat the amount in
// words, so change both together.
std::vector<EntryBonusSpec> entryBonus(int appId) {
    if (appId == Editions::teenPatti)
        return {{0, 250'000, ""}, {1, 30'000, "Grand bonus of 30,000 Chips 💰 \n Collect before it expires!"}};
    return {{0, 250'000, ""},
            {1, 500'000, "Grand bonus of 500,000 Chips 💰 \n Collect before it expires!"},
            {2, 150'000, "Day 3 bonus: 150,000 Chips 💲\n Hurry! Before it expires."},
            {3, 100'000, "100,000 Chips Boost for you! 💸\nTap here to collect."},
            {4, 50'000, "Daily treat of 50,000 Chips on us 🍬\nCollect Now!"},
            {5, 50'000, "Special Bonus of 50,000 Chips 🤑\nJust for you!"},
            {6, 50'000, "Treat yourself with 50,000 Chips 🍾\nCome & Collect!"},
            {7, 50'000, "Mystery Bonus inside! 🎁\nCome and Collect!"}};
}

std::vector<TableLocationSpec> tableLocations() {
    // A location of tables, such as Paris, and its smallest buy-in. Its largest buy-in is the smallest one of the next
    // row.
    struct Row {
        int64_t minBuyIn;
        // Becomes part of the file name, so 2 leads to location_table_2.jpg. Rows with the same
        // name share their picture.
        int picture;
        const char* name;
    };
    // Must be sorted by the smallest buy-in, because each row also ends the range of the row
    // before it.
    constexpr Row rows[] = {{0, 1, "Home Town"},
                            {100'000, 2, "Chandigarh"},
                            {300'000, 2, "Chandigarh"},
                            {500'000, 6, "Goa"},
                            {800'000, 6, "Goa"},
                            {1'500'000, 6, "Goa"},
                            {5'000'000, 4, "Paris"},
                            {25'000'000, 5, "Bangkok"},
                            {150'000'000, 7, "China"},
                            {500'000'000, 3, "Jaipiur"},
                            {2'500'000'000, 8, "Switzerland"}};
    std::vector<TableLocationSpec> locations;
    for (const Row& row : rows) {
        // The second row, for example, sets the largest buy-in of Home Town to 100'000.
        if (!locations.empty())
            locations.back().maxBuyIn = row.minBuyIn;
        // The largest buy-in starts as -1 and is set by the next row. The last location keeps -1,
        // since no row follows.
        locations.push_back({row.minBuyIn, -1,
                             "csd_resources/ui/login_layer/location_table_" + std::to_string(row.picture) + ".jpg",
                             row.name});
    }
    return locations;
}

// The entry at index i belongs to level i + 1, so level 5 gets 10 percent. The 25 entries match
// the levels in maxFameFill().
std::vector<int64_t> levelBenefits() {
    return {1, 2, 4, 6, 10, 13, 17, 20, 23, 25, 30, 35, 40, 45, 50, 55, 60, 65, 70, 75, 80, 85, 90, 95, 100};
}

// The lists are the storage limits, the upper limits of the deltas and the one-time additions, in
// the order of the struct's fields. They share one type, so the compiler wouldn't notice if two
// were swapped.
PiggyBank piggyBank(int appId) {
    if (appId == Editions::teenPatti)
        return {{18'877'564, 37'566'368, 118'876'562, 301'178'632, 646'703'544},
                {3'687'756, 7'456'636, 22'887'656, 60'117'863, 64'670'354},
                {7'500'000, 15'000'000, 45'000'000, 120'000'000, 250'000'000}};
    return {{13'925'130, 32'441'600, 44'629'280, 57'128'600, 123'444'000},
            {3'235'612, 6'157'899, 11'584'239, 11'584'239, 12'344'489},
            {150'000, 500'000, 1'600'000, 2'000'000, 10'000'000}};
}

// The six sources share the same five factors, as many as there are amounts in each list of
// piggyBank().
PiggyBankDataManager::Factors piggyBankFactors() {
    PiggyBankDataManager::Factors factors;
    for (const ECurrencySource source :
         {ECurrencySource::SIT_N_GO_GAME_BUY_IN, ECurrencySource::CHAADAR_GAME_BUY_IN, ECurrencySource::BLACKJACK_HAND,
          ECurrencySource::POKER_POT_WIN, ECurrencySource::POKER_LOOSE, ECurrencySource::TEENPATTI})
        factors[source] = {5.1265f, 4.8712f, 3.2812f, 2.9231f, 1.987f};
    return factors;
}

} // namespace LoadingTables
