/*
 * Loads one configuration per supported duration and picks the quests that a player is offered
 * next. A signal about new quest files starts the parsing, which settles the player's old quests
 * before it replaces the map that the getters read. Batches follow a position in a sequence: first
 * the linear quests, then a loop over the rest, each checked by the eligibility helper. The
 * supported durations and the helper start out empty and must be set from elsewhere, or no file is
 * read and no quest is offered.
 */
#include "Classes/quests/QuestDataManager.h"

#include "Classes/quests/IQuestEligibilityHelper.h"
#include "Classes/quests/Quest.h"
#include "Classes/quests/QuestsConfig.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/events/TimeUtils.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Core.h"

namespace {

constexpr int64_t secondsPerDay = 86400;
// No batches are sold in the last seconds of a day or week, since the player couldn't complete them in time.
constexpr int64_t lastSecondsWithoutPurchase = 300;

// Returns a default configuration if there is none.
const QuestsConfig& orDefault(const std::shared_ptr<QuestsConfig>& config) {
    // Static because a reference to it is returned. Callers pass a temporary pointer, so they
    // should copy the field they need in the same expression and not keep the reference.
    static const QuestsConfig defaults;
    return config ? *config : defaults;
}

int64_t linearQuestsOf(const QuestsConfig& config) {
    // Keeps the number within the list, so that the indexes below stay valid. With 10 quests, a
    // configured 12 gives 10 and leaves nothing to loop, and -1 gives 0.
    return std::clamp<int64_t>(config.numInitialLinearQuests, 0, std::ssize(config.quests));
}

} // namespace

QuestDataManager& QuestDataManager::getInstance() {
    static QuestDataManager instance;
    return instance;
}

QuestDataManager::QuestDataManager() {
    initSignalsAndCallbacks();
}

void QuestDataManager::initSignalsAndCallbacks() {
    restDataChangeConnection = SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) {
        if (state.dataType == RestAPIDataState::CDN_CONFIG &&
            state.subType == static_cast<int64_t>(ECDNConfigType::QUEST_CONFIG))
            parseCDNConfigJsonFile();
    });
}

void QuestDataManager::parseCDNConfigJsonFile() {
    // Works on a copy, so that `questConfigs` still holds the old quests while the player's
    // completed ones are paid.
    auto next = questConfigs;
    bool success = true;
    for (const EQuestDurationType duration : supportedQuestDurationTypes) {
        if (const auto config = readConfig(duration))
            next[duration] = config;
        else
            success = false;
    }
    // Pay completed quests that have expired or been withdrawn, since the new configuration may not have their rewards.
    if (isQuestConfigsAvailable())
        UserQuestsDataManager::getInstance().removeExpiredUserQuests();
    // Takes the new map as an argument while the old one is still in place, so it must run before
    // the assignment. Unlike the call above, it also runs on the first load.
    UserQuestsDataManager::getInstance().payWithdrawnQuests(next);
    questConfigs = next;
    engine::onMainThread([success] {
        SignalManager::onParsingCDNConfigJsonFile(static_cast<int>(ECDNConfigType::QUEST_CONFIG), success, nullptr);
    });
}

std::shared_ptr<QuestsConfig> QuestDataManager::readConfig(EQuestDurationType duration) const {
    // DAILY gives "_daily", so each duration has its own file.
    const std::string suffix = "_" + Utils::toLowerCase(EQuestDurationType_toString(duration));
    const std::string text = ZvFileUtils::getInstance().getDecryptedStringFromEncryptedFile(
        CDNCentralConfigManager::getInstance().getLocalPathForJsonEncryptedFile(ECDNConfigType::QUEST_CONFIG, suffix));
    if (text.empty())
        return nullptr;
    rapidjson::Document document;
    document.Parse(text);
    return QuestsConfig::createFromJsonObject(document, prizeValidator);
}

bool QuestDataManager::isQuestConfigsAvailable() const {
    // Also true while the list of supported durations is empty. Parsing doesn't remove entries, so
    // a damaged file later on doesn't turn this back to false.
    return std::ranges::all_of(supportedQuestDurationTypes,
                               [this](EQuestDurationType duration) { return questConfigs.contains(duration); });
}

std::shared_ptr<QuestsConfig> QuestDataManager::getQuestConfig(EQuestDurationType duration) const {
    const auto found = questConfigs.find(duration);
    return found == questConfigs.end() ? nullptr : found->second;
}

std::shared_ptr<Quest> QuestDataManager::getQuestByID(int32_t questId) const {
    // Parsing stores only configurations that could be read, so `config` isn't checked for null.
    for (const auto& [duration, config] : questConfigs) {
        if (const auto quest = config->getQuestByID(questId))
            return quest;
    }
    return nullptr;
}

int32_t QuestDataManager::getNumOfQuestsInOneBatch(EQuestDurationType duration) const {
    return orDefault(getQuestConfig(duration)).numOfQuestsInOneBatch;
}

int32_t QuestDataManager::getNumOfSkippableQuests(EQuestDurationType duration) const {
    return orDefault(getQuestConfig(duration)).numOfSkippableQuests;
}

int32_t QuestDataManager::getNumOfBattlePassQuests(EQuestDurationType duration) const {
    return AppConfig::Ins().battlepass_feature_enabled ? orDefault(getQuestConfig(duration)).numOfBattlePassQuests : 0;
}

QuestDataManager::Prices QuestDataManager::getSkipPricesForQuest(EQuestDurationType duration) const {
    return orDefault(getQuestConfig(duration)).skipPricesForQuest;
}

QuestDataManager::Prices QuestDataManager::getPurchasePricesForQuest(EQuestDurationType duration) const {
    return orDefault(getQuestConfig(duration)).purchasePricesForQuest;
}

bool QuestDataManager::qualifiesForMainMenuTileShow() const {
    // The limit is inclusive, so a player with exactly 50 XP qualifies.
    return UserCurrencyManager::getInstance().getUserBalance(ECurrency::XP) >= getMinXPRequiredForQuestFeatureUnlock();
}

int64_t QuestDataManager::getExpiryTimeBasedOnDurationType(EQuestDurationType duration) const {
    const int64_t now = GameClock::now();
    if (duration == EQuestDurationType::DAILY)
        return TimeUtils::getTodaysStartTimestamp(now, false) + secondsPerDay;
    // Weeks begin on Monday, so on a Wednesday this gives the start of the following Monday.
    if (duration == EQuestDurationType::WEEKLY)
        return TimeUtils::getWeeksStartTimestamp(now, false, TimeUtils::FIRST_DAY_OF_WEEK::MONDAY) + 7 * secondsPerDay;
    return -1;
}

bool QuestDataManager::isEdgeCasePurchase(EQuestDurationType duration) const {
    // True with 299 seconds left, false with 300.
    return GameClock::secondsUntil(getExpiryTimeBasedOnDurationType(duration)) < lastSecondsWithoutPurchase;
}

QuestDataManager::Batch QuestDataManager::getNextBatchOfQuests(EQuestDurationType duration, int64_t position,
                                                               int32_t count) const {
    // The position is negative only if the player's file is damaged.
    position = std::max<int64_t>(position, 0);
    // The position counts offered and skipped quests alike. With 5 linear quests, position 3,
    // count 3 and an ineligible quest at index 4, this call takes one quest and skips one. The
    // loop part then starts at 3 + 1 + 1 = 5, its first quest, and is asked for the remaining 2.
    Batch batch = getNextBatchOfQuestsFromLinearQuests(duration, position, count);
    const auto taken = static_cast<int32_t>(batch.questIDs.size());
    const Batch more =
        getNextBatchOfQuestsFromLoopableQuests(duration, position + batch.numSkippedQuests + taken, count - taken);
    batch.questIDs.insert(batch.questIDs.end(), more.questIDs.begin(), more.questIDs.end());
    batch.numSkippedQuests += more.numSkippedQuests;
    return batch;
}

QuestDataManager::Batch QuestDataManager::getNextBatchOfQuestsFromLinearQuests(EQuestDurationType duration,
                                                                               int64_t position, int32_t count) const {
    Batch batch;
    const auto config = getQuestConfig(duration);
    if (!config)
        return batch;
    // Skipped quests don't count toward `count`, so the loop goes on until enough are found or the
    // linear quests end. A position beyond them gives an empty batch.
    for (int64_t i = std::max<int64_t>(position, 0); i < linearQuestsOf(*config) && std::ssize(batch.questIDs) < count;
         ++i)
        consider(config->quests[static_cast<size_t>(i)], batch);
    return batch;
}

QuestDataManager::Batch QuestDataManager::getNextBatchOfQuestsFromLoopableQuests(EQuestDurationType duration,
                                                                                 int64_t position,
                                                                                 int32_t count) const {
    Batch batch;
    const auto config = getQuestConfig(duration);
    if (!config)
        return batch;
    const int64_t linear = linearQuestsOf(*config);
    // If all quests are linear, this is 0 and the loop below doesn't run, which also avoids the
    // division by zero in its index.
    const int64_t loop = std::ssize(config->quests) - linear;
    // A position within the linear quests starts at the first loopable one. With 10 quests, 4 of
    // them linear, position 9 gives start 5, so the indexes are 9, then 4, 5 and so on.
    const int64_t start = std::max<int64_t>(position - linear, 0);
    // Stop after one full cycle.
    for (int64_t i = 0; i < loop && std::ssize(batch.questIDs) < count; ++i)
        consider(config->quests[static_cast<size_t>(linear + (start + i) % loop)], batch);
    // May hold fewer quests than requested. If 2 of 6 loopable quests are eligible, a request for
    // 3 gives 2 and counts 4 as skipped.
    return batch;
}

void QuestDataManager::consider(const std::shared_ptr<Quest>& quest, Batch& batch) const {
    // Each quest raises exactly one of the two counts, so their sum tells how far the sequence has
    // advanced.
    if (questEligibilityHelper && questEligibilityHelper->doAllCriteriaMatch(quest))
        batch.questIDs.push_back(quest->questID);
    else
        ++batch.numSkippedQuests;
}
