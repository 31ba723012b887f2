#pragma once

#include "engine/core/JsonFwd.h"

// The rankings of all players. Main thread only.
class ClientRankingsManager {
public:
    static ClientRankingsManager& getInstance();

    void refreshDataIfNeeded();
    // Without success the document is empty. Throws on a malformed one.
    void onResponseFromServer(const rapidjson::Document& document, bool success);
};
