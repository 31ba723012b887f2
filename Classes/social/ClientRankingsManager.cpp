#include "Classes/social/ClientRankingsManager.h"

// The rankings are missing: no answer is kept.

ClientRankingsManager& ClientRankingsManager::getInstance() {
    static ClientRankingsManager instance;
    return instance;
}

void ClientRankingsManager::onResponseFromServer(const rapidjson::Document&, bool) {}
