#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>

class RankingResponse;

// The rankings of all players for every period at once, as RankingsPopup shows them. What came goes out as
// SignalManager::onRankingDataFromServer, in a later frame. Main thread only.
class ClientRankingsManager {
public:
    static ClientRankingsManager& getInstance();

    void refreshDataIfNeeded();
    // Without success the document is empty.
    void onResponseFromServer(const rapidjson::Document& document, bool success);
    // Null while a fetch runs, and after one that failed.
    std::shared_ptr<RankingResponse> getRankingResponse() const { return response; }

private:
    std::shared_ptr<RankingResponse> response;
    // Of the last success, by the device's clock; 0 for never.
    int64_t lastFetchTimeMs = 0;
    bool isFetching = false;
};
