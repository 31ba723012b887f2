#include "Classes/quests/UserQuestsJsonData.h"

#include "app_core/text/JsonText.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvJsonUtils.h"

bool UserQuestsJsonData::populateFromJson(const rapidjson::Value& json) {
    const auto quests = json.FindMember("userQuests");
    if (quests != json.MemberEnd()) {
        for (const auto& quest : UserQuest::createVectorFromJsonObject(quests->value))
            userQuests[quest->questID] = quest;
    }
    const auto notes = json.FindMember("userQuestsExtraData");
    if (notes != json.MemberEnd())
        std::ranges::copy(UserQuestExtraData::createVectorFromJsonObject(notes->value),
                          std::back_inserter(userQuestsExtraData));
    std::map<std::string, int64_t> counts;
    ZvJsonUtils::extractInt64MapFromJson(json, counts, "numQuestsPlayedMap");
    for (const auto& [duration, count] : counts)
        numQuestsPlayedMap[Utils::stringToInt(duration)] = count;
    return true;
}

void UserQuestsJsonData::getJsonObject(rapidjson::Document& document,
                                       rapidjson::Document::AllocatorType& allocator) const {
    using rapidjson::Value;
    const auto list = [&](const auto& records, auto recordOf) {
        Value entries(rapidjson::kArrayType);
        for (const auto& element : records) {
            Value entry(rapidjson::kObjectType);
            recordOf(element)->getJsonObject(entry, allocator);
            entries.PushBack(entry, allocator);
        }
        return entries;
    };
    document.AddMember("userQuests", list(userQuests, [](const auto& entry) { return entry.second; }), allocator);
    Value counts(rapidjson::kObjectType);
    for (const auto& [duration, count] : numQuestsPlayedMap)
        counts.AddMember(Value(Utils::intToString(duration), allocator), Value(count), allocator);
    document.AddMember("numQuestsPlayedMap", counts, allocator);
    document.AddMember("userQuestsExtraData", list(userQuestsExtraData, std::identity()), allocator);
}

std::string UserQuestsJsonData::getJsonString() const {
    rapidjson::Document document(rapidjson::kObjectType);
    getJsonObject(document, document.GetAllocator());
    return toJsonText(document);
}

std::shared_ptr<UserQuest> UserQuestsJsonData::getUserQuestByQuestID(int32_t questId) const {
    const auto found = userQuests.find(questId);
    return found == userQuests.end() ? nullptr : found->second;
}

std::vector<std::shared_ptr<UserQuestExtraData>> UserQuestsJsonData::getUserQuestExtraDatas(int32_t questId) const {
    std::vector<std::shared_ptr<UserQuestExtraData>> found;
    std::ranges::copy_if(userQuestsExtraData, std::back_inserter(found),
                         [questId](const auto& data) { return data->questID == questId; });
    return found;
}

void UserQuestsJsonData::addUserQuest(int32_t questId, EUserQuestStatus status, int64_t expiryTime) {
    userQuests[questId] = UserQuest::create(questId, 0, status, expiryTime);
}

void UserQuestsJsonData::addUserQuestExtraData(int32_t questId, int32_t dataType, int32_t dataValue) {
    if (userQuests.contains(questId))
        userQuestsExtraData.push_back(UserQuestExtraData::create(questId, dataType, dataValue));
}

void UserQuestsJsonData::removeUserQuest(int32_t questId) {
    userQuests.erase(questId);
    std::erase_if(userQuestsExtraData, [questId](const auto& data) { return data->questID == questId; });
}

int64_t UserQuestsJsonData::getNumberOfQuestsPlayedForType(EQuestDurationType duration) const {
    const auto found = numQuestsPlayedMap.find(static_cast<int32_t>(duration));
    return found == numQuestsPlayedMap.end() ? 0 : found->second;
}

void UserQuestsJsonData::incrementNumQuestsPlayed(EQuestDurationType duration, int64_t delta) {
    numQuestsPlayedMap[static_cast<int32_t>(duration)] += delta;
}
