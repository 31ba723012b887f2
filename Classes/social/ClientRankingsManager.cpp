#include "Classes/social/ClientRankingsManager.h"

#include "app_core/account/RankingResponse.h"
#include "app_core/events/SignalManager.h"
#include "app_core/events/TimeUtils.h"
#include "app_core/http/ServerRestAPI.h"
#include "engine/core/Core.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"

namespace {

constexpr int64_t refreshInterval = 60'000;

} // namespace

ClientRankingsManager& ClientRankingsManager::getInstance() {
    static ClientRankingsManager instance;
    return instance;
}

void ClientRankingsManager::refreshDataIfNeeded() {
    if (isFetching || TimeUtils::steadyNow() / 1000 - lastFetchTimeMs <= refreshInterval)
        return;
    isFetching = true;
    response = nullptr;
    ServerRestAPI::getInstance().getAllRankingsData();
}

void ClientRankingsManager::onResponseFromServer(const rapidjson::Document& document, bool success) {
    isFetching = false;
    if (success) {
        try {
            response = RankingResponse::createFromJsonObject(document);
            lastFetchTimeMs = TimeUtils::steadyNow() / 1000;
        } catch (const std::exception&) {
            engine::log("Error while retrieiving ranking data from server..");
            success = false;
        }
    }
    engine::onMainThread(
        [came = success ? response : nullptr, success] { SignalManager::onRankingDataFromServer(came, success); });
}
