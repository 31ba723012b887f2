#include "app_core/text/JsonText.h"
#include "backend/Content.h"
#include "backend/Records.h"
#include "backend/endpoints/Endpoints.h"

#include <fmt/format.h>

namespace backend {

namespace {

using enum EWho;

constexpr const char* kind = "worldTour";

std::string withId(const Records::Record& record) {
    return fmt::format(R"({{"userSagaMapLocationInfoId":{},{})", record.id, record.json.substr(1));
}

Reply locations(const Call& call) {
    std::vector<std::string> records;
    for (const Records::Record& record : call.records.all(call.player(), kind))
        records.push_back(withId(record));
    return {200, jsonArray(records)};
}

// Saves the player's progress, with one record for the tour's path and one for events. The record's id in the call is
// ignored, since the game never learns the id of the path's record.
Reply updateLocation(const Call& call) {
    const std::string type = std::to_string(call.number("locationType"));
    call.records.keep(
        call.player(), kind, type,
        fmt::format(R"({{"userId":{},"locationId":{},"locationType":{},"pointsCollected":{},"endTime":{},)"
                    R"("progressState":{},"packExtensionApplyTime":{}}})",
                    call.player(), call.number("locationId"), type, call.number("finalPoints"), call.number("endTime"),
                    call.number("finalState"), call.number("packExtensionApplyTime")));
    for (const Records::Record& record : call.records.all(call.player(), kind))
        if (record.key == type)
            return {200, withId(record)};
    return {500};
}

// Returns the list of collectables. The album shows only the pictures in it.
Reply collectables(const Call& call) {
    return {200, call.content.json("collectables.json").value_or("[]")};
}

constexpr Endpoint rows[] = {
    {"GET", "/collectables/getAll", TOKEN, collectables},
    {"GET", "/usersagamap/{player}/getAllUserSagmapLocationInfos", PLAYER, locations},
    {"GET", "/usersagamap/{player}/updateUserSagmapLocationPoints", PLAYER, updateLocation},
};

} // namespace

std::span<const Endpoint> worldTourEndpoints() {
    return rows;
}

} // namespace backend
