#include "app_core/account/Rankings.h"

#include "app_core/text/JsonMembers.h"

namespace {

size_t positionOf(int64_t value, const std::vector<int64_t>& list) {
    return static_cast<size_t>(std::ranges::find(list, value) - list.begin());
}

int64_t valueAt(size_t position, const std::vector<int64_t>& list) {
    return position < list.size() ? list[position] : -1;
}

} // namespace

std::shared_ptr<Rankings> Rankings::createFromJsonObject(const rapidjson::Value& json) {
    auto rankings = std::make_shared<Rankings>();
    std::string score = EScoreType_toString(rankings->scoreType);
    std::string duration = EScoreDurationType_toString(rankings->durationType);
    readMember(json, "scoreType", score);
    readMember(json, "durationType", duration);
    rankings->scoreType = EScoreType_fromString(score);
    rankings->durationType = EScoreDurationType_fromString(duration);
    readMemberOrNull(json, "userIdList", rankings->userIdList);
    readMemberOrNull(json, "rankList", rankings->rankList);
    readMemberOrNull(json, "scoreList", rankings->scoreList);
    readMember(json, "startTimeStamp", rankings->startTimeStamp);
    readMember(json, "endTimeStamp", rankings->endTimeStamp);
    return rankings;
}

int64_t Rankings::getRank(int64_t userId) const {
    return valueAt(positionOf(userId, userIdList), rankList);
}

int64_t Rankings::getEffectiveRank(int64_t userId) const {
    const int64_t score = valueAt(positionOf(userId, userIdList), scoreList);
    return valueAt(positionOf(score, scoreList), rankList);
}
