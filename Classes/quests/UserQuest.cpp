/*
 * Turns quest progress records and their additional values into JSON and back. Both types take the
 * same path: the factories call recordFrom() or recordsFrom(), which make a default record and let
 * its populateFromJson() fill it, and getJsonObject() writes the same member names back. A member
 * name must therefore change in both methods of its type, or saved data no longer reads back.
 */
#include "Classes/quests/UserQuest.h"

#include "app_core/text/ZvJsonUtils.h"

namespace {

// Ignores whether populateFromJson() found everything, so an incomplete object still gives a
// record and not null.
template <typename Record>
std::shared_ptr<Record> recordFrom(const rapidjson::Value& json) {
    auto record = std::make_shared<Record>();
    record->populateFromJson(json);
    return record;
}

// Keeps the order of the array. Anything but an array gives an empty list.
template <typename Record>
std::vector<std::shared_ptr<Record>> recordsFrom(const rapidjson::Value& json) {
    std::vector<std::shared_ptr<Record>> records;
    if (json.IsArray())
        std::ranges::transform(json.GetArray(), std::back_inserter(records), recordFrom<Record>);
    return records;
}

} // namespace

std::shared_ptr<UserQuest> UserQuest::create(int32_t questID, int64_t numTasksCompleted, EUserQuestStatus status,
                                             int64_t expiryTime) {
    return std::make_shared<UserQuest>(UserQuest{questID, numTasksCompleted, status, expiryTime});
}

std::shared_ptr<UserQuest> UserQuest::createFromJsonObject(const rapidjson::Value& json) {
    return recordFrom<UserQuest>(json);
}

std::vector<std::shared_ptr<UserQuest>> UserQuest::createVectorFromJsonObject(const rapidjson::Value& json) {
    return recordsFrom<UserQuest>(json);
}

// Starts from the defaults, so that a reused record keeps no old values. The chain of && fixes the
// reading order: if "status" is missing, questID is set, but numTasksCompleted stays 0 and
// expiryTime -1, even if the JSON has them.
bool UserQuest::populateFromJson(const rapidjson::Value& json) {
    *this = UserQuest();
    // Starts as UNKNOWN, so that the conversion below gives UNKNOWN again if no status was read.
    int32_t number = static_cast<int32_t>(status);
    const bool isComplete = ZvJsonUtils::extractInt32FromJson(json, questID, "questID") &&
                            ZvJsonUtils::extractInt32FromJson(json, number, "status") &&
                            ZvJsonUtils::extractInt64FromJson(json, numTasksCompleted, "numTasksCompleted") &&
                            ZvJsonUtils::extractInt64FromJson(json, expiryTime, "expiryTime");
    status = EUserQuestStatus{number};
    return isComplete;
}

// `json` must already be an object, since AddMember() requires one.
void UserQuest::getJsonObject(rapidjson::Value& json, rapidjson::Document::AllocatorType& allocator) const {
    json.AddMember("questID", questID, allocator);
    json.AddMember("status", static_cast<int32_t>(status), allocator);
    json.AddMember("numTasksCompleted", numTasksCompleted, allocator);
    json.AddMember("expiryTime", expiryTime, allocator);
}

std::shared_ptr<UserQuestExtraData> UserQuestExtraData::create(int32_t questID, int32_t dataType, int32_t dataValue) {
    return std::make_shared<UserQuestExtraData>(UserQuestExtraData{questID, dataType, dataValue});
}

std::shared_ptr<UserQuestExtraData> UserQuestExtraData::createFromJsonObject(const rapidjson::Value& json) {
    return recordFrom<UserQuestExtraData>(json);
}

std::vector<std::shared_ptr<UserQuestExtraData>>
UserQuestExtraData::createVectorFromJsonObject(const rapidjson::Value& json) {
    return recordsFrom<UserQuestExtraData>(json);
}

bool UserQuestExtraData::populateFromJson(const rapidjson::Value& json) {
    *this = UserQuestExtraData();
    return ZvJsonUtils::extractInt32FromJson(json, questID, "questID") &&
           ZvJsonUtils::extractInt32FromJson(json, dataType, "dataType") &&
           ZvJsonUtils::extractInt64FromJson(json, dataValue, "dataValue");
}

void UserQuestExtraData::getJsonObject(rapidjson::Value& json, rapidjson::Document::AllocatorType& allocator) const {
    json.AddMember("questID", questID, allocator);
    json.AddMember("dataType", dataType, allocator);
    json.AddMember("dataValue", dataValue, allocator);
}
