#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>

class RankingResponse;

// The rankings of all players, for all periods, as shown by RankingsPopup. Each response is passed to
// SignalManager::onRankingDataFromServer in a later frame. Main thread only.
class ClientRankingsManager {
public:
    static ClientRankingsManager& getInstance();

    void refreshDataIfNeeded();
    // Reads the rankings from the server's response. If the request failed, the document is empty.
    void onResponseFromServer(const rapidjson::Document& document, bool success);
    // Returns null while the rankings are being fetched, and after a failure.
    std::shared_ptr<RankingResponse> getRankingResponse() const { return response; }

private:
    std::shared_ptr<RankingResponse> response;
    // When the rankings were last fetched, in monotonic time, or 0 if never.
    int64_t lastFetchTimeMs = 0;
    bool isFetching = false;
};
