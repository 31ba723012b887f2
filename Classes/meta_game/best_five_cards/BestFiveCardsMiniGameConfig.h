#pragma once

#include "Classes/meta_game/ConfigRecord.h"
#include "Classes/meta_game/MiniGameConfigBase.h"

#include <map>

// What each hand is worth at Best Five Cards. The keys of both maps are the names of the poker hands: "HighCard",
// "Pair", "TwoPairs", "ThreeOfAKind", "Straight", "Flush", "FullHouse", "fourOfAKind", "StraightFlush", "RoyalFlush".
class BestFiveCardsMiniGameConfig : public MiniGameConfigBase {
public:
    // Null without one of the four numbers.
    static std::shared_ptr<BestFiveCardsMiniGameConfig>
    createFromJsonObject(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);

    // 0 and nothing for an unknown name.
    int64_t getTrophyPointsForHandStatusText(const std::string& hand) const;
    GenericPrize::Prizes getRewardsForHandStatusText(const std::string& hand) const;

    // Required, but the game has its own grid and times.
    int32_t numColumns = 0;
    int32_t numRows = 0;
    int32_t gameTimeInSec = 0;
    int32_t cardShowTimeInSec = 0;
    std::string cardBackgroundImagePath;
    std::string gameBackgroundImagePath;
    std::map<std::string, int64_t> handStatusTextToTrophyPointsMap;
    std::map<std::string, GenericPrize::Prizes> handStatusTextToRewardsMap;
};
