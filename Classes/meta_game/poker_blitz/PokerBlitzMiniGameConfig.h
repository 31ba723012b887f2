#pragma once

#include "Classes/meta_game/ConfigRecord.h"
#include "Classes/meta_game/MiniGameConfigBase.h"

// What one more correct answer is worth.
class PokerBlitzMileStone : public ConfigRecord<PokerBlitzMileStone> {
public:
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);

    int32_t id = 0;
    int64_t trophyPoints = 0;
    GenericPrize::Prizes rewards;
};

// How long a game of Zeviv Udazo lasts, and what it pays.
class PokerBlitzMiniGameConfig : public MiniGameConfigBase {
public:
    static std::shared_ptr<PokerBlitzMiniGameConfig>
    createFromJsonObject(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);

    int64_t gameTimeInSec = 0;
    // On the clock after a purchase.
    int64_t extraPurchaseTime = 0;
    // In the order in which they are reached. As many correct answers win the whole game.
    PokerBlitzMileStone::Records mileStones;
};
