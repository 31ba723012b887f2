#pragma once

#include "Classes/quests/BattlePassRecord.h"
#include "app_core/wallet/GenericPrize.h"

#include <map>

enum class EBattlePassLevelBenefits : int32_t;

// A level of the pass: the prizes paid when it's bought, and the percentages by which it raises other gains.
class BattlePassLevel : public BattlePassRecord<BattlePassLevel> {
public:
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    GenericPrize::Prizes getBattlePassLevelReward() const { return prizes; }
    int64_t getIntegerFromMap(EBattlePassLevelBenefits benefit, int64_t defaultValue) const;

    GenericPrize::Prizes prizes;
    std::map<std::string, int64_t> stringToInt64Map;
};
