#pragma once

#include "Classes/quests/UserQuest.h"

#include <map>
#include <string>

enum class EQuestDurationType : int32_t;

// What the player's quest file holds. Its members and theirs are written in a fixed order.
class UserQuestsJsonData {
public:
    // A value that is no object throws; missing members are fine.
    bool populateFromJson(const rapidjson::Value& json);
    void getJsonObject(rapidjson::Document& document, rapidjson::Document::AllocatorType& allocator) const;
    std::string getJsonString() const;

    // Null when the player doesn't have it.
    std::shared_ptr<UserQuest> getUserQuestByQuestID(int32_t questId) const;
    std::vector<std::shared_ptr<UserQuestExtraData>> getUserQuestExtraDatas(int32_t questId) const;
    // Replaces one with that id.
    void addUserQuest(int32_t questId, EUserQuestStatus status, int64_t expiryTime);
    // Only for a quest that the player has.
    void addUserQuestExtraData(int32_t questId, int32_t dataType, int32_t dataValue);
    // With its notes.
    void removeUserQuest(int32_t questId);

    int64_t getNumberOfQuestsPlayedForType(EQuestDurationType duration) const;
    void incrementNumQuestsPlayed(EQuestDurationType duration, int64_t delta);

    std::map<int32_t, std::shared_ptr<UserQuest>> userQuests;
    std::vector<std::shared_ptr<UserQuestExtraData>> userQuestsExtraData;
    // How many places of each duration's sequence are used up, by the duration's number.
    std::map<int32_t, int64_t> numQuestsPlayedMap;
};
