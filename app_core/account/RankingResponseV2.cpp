#include "app_core/account/RankingResponseV2.h"

#include "app_core/account/EScoreDurationType.h"
#include "app_core/account/RankingTestData.h"
#include "app_core/account/Rankings.h"
#include "app_core/account/User.h"
#include "app_core/text/JsonMembers.h"

std::shared_ptr<RankingResponseV2> RankingResponseV2::createFromJsonObject(const rapidjson::Value& json) {
    auto response = std::make_shared<RankingResponseV2>();
    if (const auto member = json.FindMember("rankings"); member != json.MemberEnd() && member->value.IsObject())
        response->rankings = Rankings::createFromJsonObject(member->value);
    readRecords(json, "userList", response->userList);
    response->createDerivedMaps();
    return response;
}

std::shared_ptr<RankingResponseV2> RankingResponseV2::createTestData() {
    auto response = std::make_shared<RankingResponseV2>();
    response->rankings = makeTestRankings(EScoreDurationType::WEEKLY);
    response->userList = makeTestPlayers();
    response->createDerivedMaps();
    return response;
}

void RankingResponseV2::createDerivedMaps() {
    for (const auto& user : userList)
        usersById[user->userId] = user;
}

std::shared_ptr<User> RankingResponseV2::getUserDetails(int64_t userId) const {
    const auto found = usersById.find(userId);
    return found == usersById.end() ? nullptr : found->second;
}
