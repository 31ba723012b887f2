#include "Classes/social/ClientRankingsManager.h"

// The rankings are missing: nobody asks for them, and no answer is kept.

ClientRankingsManager& ClientRankingsManager::getInstance() {
    static ClientRankingsManager instance;
    return instance;
}

void ClientRankingsManager::refreshDataIfNeeded() {}

void ClientRankingsManager::onResponseFromServer(const rapidjson::Document&, bool) {}
