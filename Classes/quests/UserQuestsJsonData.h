#pragma once

#include "Classes/quests/UserQuest.h"

#include <map>
#include <string>

enum class EQuestDurationType : int32_t;

// The player's quests as they are saved. All members are written in a fixed order.
class UserQuestsJsonData {
public:
    // Throws if the value isn't an object. Members may be missing.
    bool populateFromJson(const rapidjson::Value& json);
    void getJsonObject(rapidjson::Document& document, rapidjson::Document::AllocatorType& allocator) const;
    std::string getJsonString() const;

    // Returns null if the player doesn't have the quest.
    std::shared_ptr<UserQuest> getUserQuestByQuestID(int32_t questId) const;
    std::vector<std::shared_ptr<UserQuestExtraData>> getUserQuestExtraDatas(int32_t questId) const;
    // Replaces an existing quest with that id.
    void addUserQuest(int32_t questId, EUserQuestStatus status, int64_t expiryTime);
    // Does nothing if the player doesn't have the quest.
    void addUserQuestExtraData(int32_t questId, int32_t dataType, int32_t dataValue);
    // Removes the quest's extra data too.
    void removeUserQuest(int32_t questId);

    int64_t getNumberOfQuestsPlayedForType(EQuestDurationType duration) const;
    void incrementNumQuestsPlayed(EQuestDurationType duration, int64_t delta);

    std::map<int32_t, std::shared_ptr<UserQuest>> userQuests;
    std::vector<std::shared_ptr<UserQuestExtraData>> userQuestsExtraData;
    // The player's position in the sequence of quests for each duration. The key is an EQuestDurationType.
    std::map<int32_t, int64_t> numQuestsPlayedMap;
};
