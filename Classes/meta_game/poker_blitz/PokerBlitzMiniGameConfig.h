#pragma once

#include "Classes/meta_game/ConfigRecord.h"
#include "Classes/meta_game/MiniGameConfigBase.h"

// Points and prizes for one more correct answer.
class PokerBlitzMileStone : public ConfigRecord<PokerBlitzMileStone> {
public:
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);

    int32_t id = 0;
    int64_t trophyPoints = 0;
    GenericPrize::Prizes rewards;
};

// Times and prizes of Zeviv Udazo.
class PokerBlitzMiniGameConfig : public MiniGameConfigBase {
public:
    static std::shared_ptr<PokerBlitzMiniGameConfig>
    createFromJsonObject(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);

    int64_t gameTimeInSec = 0;
    // Seconds on the clock after the player has bought extra time.
    int64_t extraPurchaseTime = 0;
    // One per correct answer, in order. Reaching the last one wins the game.
    PokerBlitzMileStone::Records mileStones;
};
