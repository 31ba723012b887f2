/*
 * Creates bots for the table and decides how many chips they bring and how well they play.
 * createNewBot first draws the buy-in, from the average balance of the players or from the table's
 * limits, and then sets the level. The level comes from the experience and chips of the local
 * player if they are known, otherwise from the table's minimum buy-in. In most cases it's drawn at
 * random from a list of percentages.
 */
#include "Classes/rooms/PokerBot.h"
#include "Classes/rooms/PokerGameRoom.h"
#include "Classes/rooms/Stakes.h"
#include "Classes/server/ServerConfig.h"
#include "app_core/http/ServerLog.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"

namespace {

// The buy-ins that separate tables with different stakes.
constexpr int64_t buyInLimits[] = {
    50'000,
    500'000,
    2'500'000,
    12'500'000,
    25'000'000,
    100'000'000,
    500'000'000,
    1'000'000'000,
    5'000'000'000,
    10'000'000'000,
    50'000'000'000,
    100'000'000'000,
    500'000'000'000,
    1'000'000'000'000,
    5'000'000'000'000,
    10'000'000'000'000,
    50'000'000'000'000,
    100'000'000'000'000,
    500'000'000'000'000,
    1'000'000'000'000'000,
    5'000'000'000'000'000,
    10'000'000'000'000'000,
    50'000'000'000'000'000,
    100'000'000'000'000'000,
    std::numeric_limits<int64_t>::max(),
};

struct BotLevel {
    const char* name;
    int32_t aggression;
    int32_t iq;
};
// The index is the level, so the order matters. setLevel doesn't check it, and it must be from 0
// to 4.
constexpr BotLevel botLevels[] = {
    {"setBotLevel0", 40, 5},  {"setBotLevel1", 25, 20}, {"setBotLevel2", 55, 55},
    {"setBotLevel3", 55, 75}, {"setBotLevel4", 75, 75},
};

void setLevel(const std::shared_ptr<Bot>& bot, size_t level) {
    bot->aggression = botLevels[level].aggression;
    bot->iq = botLevels[level].iq;
    ServerLog::log(LOGLEVEL::ERROR, botLevels[level].name);
}

// Percentages of bots with the levels 1, 2, 3 and 4.
using LevelShares = std::array<int32_t, 4>;

struct SharesByBuyIn {
    int64_t minBuyIn;
    LevelShares shares;
};
// Sorted from high to low, since the first row that the minimum buy-in reaches is used. The last
// row fits every buy-in, so the search always finds one.
constexpr SharesByBuyIn sharesByBuyIn[] = {
    {500'000'000'000, {5, 15, 35, 45}},
    {5'000'000'000, {15, 25, 35, 25}},
    {100'000'000, {30, 35, 25, 10}},
    {5'000'000, {35, 35, 20, 10}},
    {std::numeric_limits<int64_t>::min(), {65, 20, 10, 5}},
};

// Draws a number from 0 to 99 and takes off one share after the other until it falls into one.
// With shares of 30, 35, 25 and 10, a draw of 70 becomes 40, then 5, which is below 25 and gives
// level 3. The shares must add up to 100, or the loop could run past their end. Level 0 is never
// drawn.
size_t drawLevel(const LevelShares& shares) {
    int32_t left = engine::random31() % 100;
    size_t level = 0;
    while (left >= shares[level])
        left -= shares[level++];
    return level + 1;
}

// From this many chips on, beginners get bots of level 1 or 2 by chance. Below it, levels 0 and 1
// alternate with the number of bots that have joined.
constexpr int64_t richBeginner = 1'500'000;
constexpr int64_t richPlayer = 2'500'000;

} // namespace

std::pair<int64_t, int64_t> PokerGameRoom::getBuyInLimits(int64_t buyIn) {
    return buyInBand(buyInLimits, buyIn);
}

void PokerGameRoom::testLimits() const {
    for (const int64_t limit : buyInLimits) {
        const std::string text = Utils::getShortStringFromInt64(limit, 5, ENumericSystem{0});
        // The percentage is logged as a fraction, so 5 becomes 0.05.
        const float rake = static_cast<float>(config.getRakePercentFromVector(limit)) / 100;
        engine::log("%s\n%s,rake=%s", text.c_str(), text.c_str(), Utils::floatToString(rake).c_str());
    }
}

std::shared_ptr<Bot> PokerGameRoom::createNewBot(int64_t botId, int64_t userId, const std::string& name) {
    const auto bot = std::make_shared<PokerBot>(botId, userId, name, "", calculateBotBuyIn());
    bot->setAggressionAndIQ(false, true, creationTime, botsJoinedCount);
    // This must come second, because it replaces the aggression and the IQ that the line above has
    // set.
    setBotsAggressionAndIQ(bot);
    return bot;
}

int64_t PokerGameRoom::calculateBotBuyIn() const {
    const int64_t average = gameState ? gameState->getAverageBalanceOfUsers(false) : 0;
    if (config.user_based_bot_balance_on_join && average >= 1 && average > minBuyIn) {
        // From 50 to 89 percent. With an average of 200'000 and 60 percent, the bot brings
        // 120'000.
        const int32_t percent = engine::random31() % 40 + 50;
        return static_cast<int64_t>(static_cast<float>(static_cast<double>(average) * percent) / 100);
    }

    // Draw the bot's chips from the upper or the lower part of the table's buy-ins. The size of these parts depends on
    // whether there are players.
    const int64_t width = maxBuyIn - minBuyIn;
    const bool rich = engine::random31() % 10 < (average > 0 ? 5 : 4);
    // With buy-ins from 100'000 to 400'000 and players at the table, a rich bot draws from 300'000
    // to 400'000 and any other from 100'000 to 200'000. Without players, the ranges are 175'000 to
    // 400'000 and 100'000 to 300'000.
    int64_t low = minBuyIn;
    int64_t high = maxBuyIn;
    if (rich)
        low += average > 0 ? 2 * (width / 3) : width / 4;
    else
        high = minBuyIn + (average > 0 ? 1 : 2) * (width / 3);
    // The range is divided into ten steps, and its upper end is never reached. From 300'000 to
    // 400'000, a draw of 7 gives 370'000 before rounding.
    const auto chips = static_cast<int64_t>(
        static_cast<float>(high - low) * static_cast<float>(engine::random31() % 10) / 10 + static_cast<float>(low));
    return Utils::roundOffChips(chips, minBuyIn, maxBuyIn);
}

void PokerGameRoom::setBotsAggressionAndIQ(const std::shared_ptr<Bot>& bot) const {
    const int64_t xp = config.localUserXp;
    const int64_t chips = config.localUserChips;
    if (!config.localBalancesKnown || xp < 0) {
        const auto* row = std::ranges::find_if(
            sharesByBuyIn, [this](const SharesByBuyIn& entry) { return minBuyIn >= entry.minBuyIn; });
        setLevel(bot, drawLevel(row->shares));
    } else if (xp <= 49) {
        // Beginners play against the weakest bots, unless they are rich.
        setLevel(bot, chips >= richBeginner ? drawLevel({70, 30, 0, 0}) : botsJoinedCount % 2 == 1 ? 1 : 0);
    } else if (xp <= 99) {
        setLevel(bot, drawLevel({70, 25, 5, 0}));
    } else if (chips >= richPlayer) {
        setLevel(bot, drawLevel({50, 35, 10, 5}));
    } else {
        // From the third bot on, ten percent move from level 2 to level 3, so the table gets a
        // little harder as it fills.
        setLevel(bot, drawLevel(botsJoinedCount >= 3 ? LevelShares{60, 20, 20, 0} : LevelShares{60, 30, 10, 0}));
    }
    bot->bluffFactor = 0.1f;
}

// Like the four functions below, this sets a fixed level without a draw and leaves bluffFactor as
// it is.
void PokerGameRoom::setBotLevel0(const std::shared_ptr<Bot>& bot) {
    setLevel(bot, 0);
}
void PokerGameRoom::setBotLevel1(const std::shared_ptr<Bot>& bot) {
    setLevel(bot, 1);
}
void PokerGameRoom::setBotLevel2(const std::shared_ptr<Bot>& bot) {
    setLevel(bot, 2);
}
void PokerGameRoom::setBotLevel3(const std::shared_ptr<Bot>& bot) {
    setLevel(bot, 3);
}
void PokerGameRoom::setBotLevel4(const std::shared_ptr<Bot>& bot) {
    setLevel(bot, 4);
}
