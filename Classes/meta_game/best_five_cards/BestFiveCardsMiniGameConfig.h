#pragma once

#include "Classes/meta_game/ConfigRecord.h"
#include "Classes/meta_game/MiniGameConfigBase.h"

#include <map>

// Points and prizes for each hand in Best Five Cards. The keys of both maps are the names of the poker hands:
// "HighCard", "Pair", "TwoPairs", "ThreeOfAKind", "Straight", "Flush", "FullHouse", "fourOfAKind", "StraightFlush",
// "RoyalFlush".
class BestFiveCardsMiniGameConfig : public MiniGameConfigBase {
public:
    // Returns null if numColumns, numRows, gameTimeInSec or cardShowTimeInSec is missing.
    static std::shared_ptr<BestFiveCardsMiniGameConfig>
    createFromJsonObject(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);

    // Return 0 or no prizes if the name is unknown.
    int64_t getTrophyPointsForHandStatusText(const std::string& hand) const;
    GenericPrize::Prizes getRewardsForHandStatusText(const std::string& hand) const;

    // Required in the configuration but not used: the game's grid and times are fixed.
    int32_t numColumns = 0;
    int32_t numRows = 0;
    int32_t gameTimeInSec = 0;
    int32_t cardShowTimeInSec = 0;
    std::string cardBackgroundImagePath;
    std::string gameBackgroundImagePath;
    std::map<std::string, int64_t> handStatusTextToTrophyPointsMap;
    std::map<std::string, GenericPrize::Prizes> handStatusTextToRewardsMap;
};
