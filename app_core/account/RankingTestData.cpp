#include "app_core/account/RankingTestData.h"

#include "app_core/account/Rankings.h"
#include "app_core/account/User.h"
#include "engine/core/Core.h"

std::vector<std::shared_ptr<User>> makeTestPlayers() {
    std::vector<std::shared_ptr<User>> players;
    for (int64_t id = 0; id < testPlayerCount; ++id) {
        auto player = std::make_shared<User>();
        player->userId = id;
        player->name = "Sample Player";
        player->profilePicId = engine::random31() % 10;
        players.push_back(std::move(player));
    }
    return players;
}

std::shared_ptr<Rankings> makeTestRankings(EScoreDurationType duration) {
    auto rankings = std::make_shared<Rankings>();
    rankings->durationType = duration;
    for (int64_t id = 0; id < testPlayerCount; ++id) {
        rankings->userIdList.push_back(id);
        rankings->rankList.push_back(id);
    }
    return rankings;
}
