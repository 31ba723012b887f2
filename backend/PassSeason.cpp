/*
 * Tags battle pass items with the start of the season that is running when they are reported, and
 * later compares this tag with the season in the content. note() writes the tag that counts()
 * reads under the same key, so both must agree on which items belong to the pass.
 */
#include "backend/PassSeason.h"

#include "app_core/collectables/CollectableIDHelper.h"
#include "app_core/text/Utils.h"
#include "backend/Content.h"
#include "backend/Endpoint.h"
#include "backend/Records.h"
#include "engine/core/Json.h"

namespace backend {

namespace {

// Records of this kind store the start of the season in which the game reported a currency or collectable.
constexpr const char* seasons = "battlePassSeason";
constexpr const char* points = "BATTLE_PASS_POINTS";

bool isLevel(const std::string& item) {
    const auto id = static_cast<int32_t>(Utils::stringToInt64(item));
    return CollectableIDHelper::getInstance().getCollectableType(id) == ECollectableTypeV2::BATTLE_PASS;
}

} // namespace

std::string PassSeason::running() const {
    rapidjson::Document season;
    season.Parse(call.content.json("configs/battle_pass_config/battle_pass_config.json").value_or("{}"));
    if (!season.IsObject())
        return "";
    const auto start = season.FindMember("seasonStartTime");
    return start != season.MemberEnd() && start->value.IsInt64() ? std::to_string(start->value.GetInt64()) : "";
}

void PassSeason::note(int64_t player, const std::string& item) const {
    if (item == points || isLevel(item))
        call.records.keep(player, seasons, item, running());
}

bool PassSeason::counts(int64_t player, const std::string& item) const {
    if (item != points && !isLevel(item))
        return true;
    const std::string reported = call.records.get(player, seasons, item);
    // Without a running season, note() saves an empty text, which has the same effect here as a
    // missing record. A tag of 100 no longer counts once the season's start is 200.
    return reported.empty() ? item != points : reported == running();
}

} // namespace backend
