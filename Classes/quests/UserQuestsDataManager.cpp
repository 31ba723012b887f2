/*
 * Keeps the player's quest records in memory, reads them from an encrypted file and answers
 * questions about them. The records hold only ids and progress, so whatever depends on a duration
 * is looked up in QuestDataManager. Methods that change quests or extra values set
 * isUserQuestDataChanged, and a later checkAndSaveDataToFile() writes them. A parsed quest
 * configuration or a new quest can lead back here through UserQuestUnlocker and the signals, so
 * the records must be up to date before a signal is sent.
 */
#include "Classes/quests/UserQuestsDataManager.h"

#include "Classes/quests/Quest.h"
#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/QuestsConfig.h"
#include "Classes/quests/UserQuestUnlocker.h"
#include "app_core/content/ECDNConfigType.h"
#include "app_core/events/SignalManager.h"
#include "app_core/text/ZvFileUtils.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"

namespace {

constexpr const char* fileName = "/user_quests.json";

// A quest that isn't in the present configuration matches no duration.
bool hasDuration(int32_t questId, EQuestDurationType duration) {
    const auto quest = QuestDataManager::getInstance().getQuestByID(questId);
    return quest && quest->durationType == duration;
}

} // namespace

UserQuestsDataManager& UserQuestsDataManager::getInstance() {
    static UserQuestsDataManager instance;
    return instance;
}

UserQuestsDataManager::UserQuestsDataManager()
    : userQuestsFolderPath(engine::files::writablePath() + "cdn_others/user_quests") {
    initSignalsAndCallbacks();
    readFromFileIfRequired();
}

void UserQuestsDataManager::initSignalsAndCallbacks() {
    // Saves at once instead of waiting for the main thread's next turn, which may not come while
    // the app is in the background.
    backgroundConnection = SignalManager::applicationDidEnterBackground.connect([this] { saveFutureEvents(); });
    configParsedConnection =
        SignalManager::onParsingCDNConfigJsonFile.connect([this](int type, bool success, const auto&) {
            // Quests can be added only once their configuration is there, so a player who starts
            // without it gets them here.
            if (type == static_cast<int>(ECDNConfigType::QUEST_CONFIG) && success)
                UserQuestUnlocker::getInstance().unlockUserQuestsIfRequired();
        });
}

void UserQuestsDataManager::readFromFileIfRequired() {
    // A second read would replace the records and lose changes that aren't saved yet.
    if (userQuestsJsonData)
        return;
    // Filled completely before it becomes the member. An empty text leaves it at its defaults.
    auto data = std::make_shared<UserQuestsJsonData>();
    const std::string text =
        ZvFileUtils::getInstance().getDecryptedStringFromEncryptedFile(userQuestsFolderPath + fileName);
    try {
        rapidjson::Document document;
        document.Parse(text);
        if (!text.empty())
            data->populateFromJson(document);
    } catch (const std::logic_error&) {
        // If the text is damaged, the player starts from scratch.
        data = std::make_shared<UserQuestsJsonData>();
    }
    // Set even if the text was empty or damaged, since the getters use this pointer without a
    // check.
    userQuestsJsonData = data;
}

// Writes whether or not something has changed, and leaves isUserQuestDataChanged to
// checkAndSaveDataToFile().
bool UserQuestsDataManager::saveToFile() {
    if (!userQuestsJsonData)
        return false;
    const bool saved = ZvFileUtils::getInstance().saveWithPreferences(userQuestsFolderPath + fileName,
                                                                      userQuestsJsonData->getJsonString());
    if (!saved)
        engine::log("UserQuestsDataManager : Exception while json parsing");
    return saved;
}

// The map is a copy, but its records are the stored ones. Callers can therefore remove quests
// while they loop over it, and what they change in a record is changed here too.
std::map<int32_t, std::shared_ptr<UserQuest>> UserQuestsDataManager::getUserQuestMap() const {
    return userQuestsJsonData->userQuests;
}

std::vector<std::shared_ptr<UserQuestExtraData>> UserQuestsDataManager::getUserQuestExtraDataVector() const {
    return userQuestsJsonData->userQuestsExtraData;
}

std::vector<int32_t> UserQuestsDataManager::getAllQuestIDsOfUserQuests() const {
    std::vector<int32_t> ids;
    for (const auto& [id, userQuest] : userQuestsJsonData->userQuests)
        ids.push_back(id);
    return ids;
}

UserQuestsDataManager::Records UserQuestsDataManager::getUserQuestsOfDurationType(EQuestDurationType duration) const {
    Records records;
    for (const auto& [id, userQuest] : userQuestsJsonData->userQuests) {
        if (hasDuration(id, duration))
            records.push_back(userQuest);
    }
    return records;
}

UserQuestsDataManager::Records UserQuestsDataManager::getUserQuests(EQuestDurationType duration,
                                                                    EUserQuestStatus status) const {
    Records records = getUserQuestsOfDurationType(duration);
    std::erase_if(records, [status](const auto& userQuest) { return userQuest->status != status; });
    return records;
}

std::shared_ptr<UserQuest> UserQuestsDataManager::getUserQuest(int32_t questId) const {
    return userQuestsJsonData->getUserQuestByQuestID(questId);
}

int64_t UserQuestsDataManager::getNumberOfQuestsPlayedForType(EQuestDurationType duration) const {
    return userQuestsJsonData->getNumberOfQuestsPlayedForType(duration);
}

// `delta` can be negative, which moves the player back in the sequence.
void UserQuestsDataManager::incrementNumQuestsPlayed(EQuestDurationType duration, int64_t delta) {
    userQuestsJsonData->incrementNumQuestsPlayed(duration, delta);
}

int32_t UserQuestsDataManager::getCurrentBatchNumber(EQuestDurationType duration) const {
    const auto config = QuestDataManager::getInstance().getQuestConfig(duration);
    const auto count = static_cast<int32_t>(getUserQuestsOfDurationType(duration).size());
    if (!config || count == 0 || count > config->numOfFreeQuestsUserCanPlayInOneDuration)
        return -1;
    // With batches of 3, quests 1 to 3 give batch 0 and the fourth gives (4 - 1) / 3 = 1. Without
    // the - 1, a full first batch would already count as batch 1. A batch size of 0 must not reach
    // the division.
    return config->numOfQuestsInOneBatch == 0 ? 0 : (count - 1) / config->numOfQuestsInOneBatch;
}

void UserQuestsDataManager::addUserQuest(int32_t questId, EUserQuestStatus status, int64_t expiryTime) {
    // Add the quest before the signal, since its listeners may ask for the quest or for the next batch.
    userQuestsJsonData->addUserQuest(questId, status, expiryTime);
    // Set before the signal too, so that a listener that saves also writes the new quest.
    isUserQuestDataChanged = true;
    SignalManager::onUserQuestAddition(questId);
    // For a running or claimable quest, this also schedules the save.
    createFutureEventForStatusChangeInUserQuest(questId, status);
}

// Changes only the record. Saving it and clearing its news is left to the caller, as in claim().
void UserQuestsDataManager::setUserQuestStatus(int32_t questId, EUserQuestStatus status) {
    const auto userQuest = getUserQuest(questId);
    if (!userQuest)
        return;
    userQuest->status = status;
    isUserQuestDataChanged = true;
}

void UserQuestsDataManager::addUserQuestExtraData(int32_t questId, int32_t dataType, int32_t dataValue) {
    userQuestsJsonData->addUserQuestExtraData(questId, dataType, dataValue);
    isUserQuestDataChanged = true;
}

std::vector<int32_t> UserQuestsDataManager::getUserQuestIDs(EQuestDurationType duration, int32_t dataType,
                                                            int64_t dataValue) const {
    std::vector<int32_t> ids;
    for (const auto& data : userQuestsJsonData->userQuestsExtraData) {
        if (data->dataType == dataType && data->dataValue == dataValue && hasDuration(data->questID, duration))
            ids.push_back(data->questID);
    }
    return ids;
}

// If a quest has several values of this type, the first one counts.
int32_t UserQuestsDataManager::getUserQuestExtraDataValue(int32_t questId, int32_t dataType) const {
    const auto& notes = userQuestsJsonData->userQuestsExtraData;
    const auto found = std::ranges::find_if(
        notes, [&](const auto& data) { return data->questID == questId && data->dataType == dataType; });
    return found == notes.end() ? -1 : static_cast<int32_t>((*found)->dataValue);
}
