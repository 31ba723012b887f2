#include "Classes/quests/EQuestTileIconType.h"
#include "Classes/quests/QuestTaskSignalHandler.h"
#include "app_core/text/Utils.h"
#include "backend/Content.h"
#include "cmake/Places.h"
#include "tests/app_core/account/AccountTest.h"
#include "tests/quests/QuestTest.h"

using enum EQuestDurationType;

namespace {

// All that the code asks for.
const std::set<std::string> taskNames = {"currencyType",
                                         "currencySource",
                                         "gameID",
                                         "minBuyIn",
                                         "maxBuyIn",
                                         "minAmount",
                                         "maxAmount",
                                         "EConnectionMode",
                                         "sagamapLocationID",
                                         "sagamapLocationType",
                                         "statusTextId",
                                         "playerCardCombinationType",
                                         "minTableCards",
                                         "maxTableCards",
                                         "betActionType",
                                         "raiseAmountDifference",
                                         "minScore",
                                         "maxScore",
                                         "rank",
                                         "collectableType",
                                         "collectableId",
                                         "giftId",
                                         "emojiId"};
const std::set<std::string> playerNames = {
    "minXP", "maxXP", "minCoins", "maxCoins", "minAppVersion", "maxAppVersion", "clearDataRequirement"};
const std::set<int32_t> typesWithEvents = {1,  2,  4,  6,  11, 12,  15,  31,  50,  51, 52,
                                           61, 71, 72, 73, 76, 100, 101, 201, 202, 203};
const std::set<int32_t> destinations = {0, 1, 2, 3, 4, 5, 7, 8, 9, 13};

template <typename Map>
void expectKnown(const Map& map, const std::set<std::string>& names) {
    for (const auto& [name, value] : map)
        EXPECT_TRUE(names.contains(name)) << name;
}

} // namespace

class LocalQuests : public AccountTest {};

TEST_F(LocalQuests, CanBePlayedInEveryEdition) {
    engine::files::addSearchPath(inBuild("/assets"));
    quests::start();
    quests::setBalance(ECurrency::XP, 50);
    quests::setBalance(ECurrency::COIN, 0);
    backend::Content content(inSource("/backend/content"), [] { return std::string("http://here"); });
    for (const int32_t edition : {6, 7, 8, 9}) {
        content.setEdition(edition);
        std::set<int32_t> ids;
        for (const EQuestDurationType duration : {DAILY, WEEKLY}) {
            const std::string name = Utils::toLowerCase(EQuestDurationType_toString(duration));
            SCOPED_TRACE(name + " " + std::to_string(edition));
            rapidjson::Document document;
            document.Parse(content.json("configs/quest_config/quest_config_" + name + ".json").value_or(""));
            const auto config = QuestsConfig::createFromJsonObject(document, quests::offers().prizeValidator);
            ASSERT_TRUE(config);
            for (const auto& json : document["quests"].GetArray()) {
                Quest quest;
                EXPECT_TRUE(quest.populateFromJson(json, quests::offers().prizeValidator));
                SCOPED_TRACE(quest.questID);
                EXPECT_TRUE(ids.insert(quest.questID).second) << "the id is there twice";
                EXPECT_EQ(quest.durationType, duration);
                EXPECT_GT(quest.rewards.size(), 0U);
                EXPECT_EQ(quest.rewards.size(), json["rewards"].Size());
                EXPECT_TRUE(typesWithEvents.contains(quest.questType));
                expectKnown(quest.taskEligibilityCriterionMap, taskNames);
                expectKnown(quest.questEligibilityCriterionMap, playerNames);
                EXPECT_FALSE(quest.getText("title").empty() || quest.getText("description").empty());
                EXPECT_TRUE(destinations.contains(quest.questGoButtonDestination) ||
                            !quest.getText("questInfo").empty());
                EXPECT_TRUE(engine::files::exists(
                    "csd_resources/feature_quest/images/tile_icon_" +
                    Utils::toLowerCase(EQuestTileIconType_toString(EQuestTileIconType{quest.questTileIconType})) +
                    ".png"));
            }

            // A quest that came twice in one day would go on without end.
            int64_t loop = 0;
            for (size_t i = static_cast<size_t>(config->numInitialLinearQuests); i < config->quests.size(); ++i)
                loop += QuestEligibilityHelper::getInstance().doAllCriteriaMatch(config->quests[i]);
            EXPECT_GE(loop, config->numOfTotalQuestsAvailableInOneDuration);
            EXPECT_LE(config->skipPricesForQuest.size(), 1U);
            EXPECT_LE(config->purchasePricesForQuest.size(), 1U);
            EXPECT_EQ(config->quests.front()->numTasksForQuestCompletion == 1, duration == DAILY);
        }
    }
}
