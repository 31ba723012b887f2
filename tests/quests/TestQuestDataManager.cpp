/*
 * Tests how the offered quests are read from their files, chosen in batches, replaced by new files
 * and given an end time. The fixture fixes the clock and the player's XP, starts the quests and
 * records the notifications about quest files. The tests then publish small made-up files and ask
 * quests::offers() for the outcome, so no screen is needed.
 */
#include "tests/app_core/account/AccountTest.h"
#include "tests/quests/QuestTest.h"

using enum EQuestDurationType;

namespace {

// Each test gets a new fixture, so `heard` starts empty and the clock is back at noon.
class Quests : public AccountTest {
protected:
    Quests() {
        PlayerAtScreen::setServerTime(noon);
        quests::start();
        // One less than the minXP of 61 with which a test below forbids quests.
        quests::setBalance(ECurrency::XP, 60);
        news = SignalManager::onParsingCDNConfigJsonFile.connect([this](int type, bool success, const auto&) {
            // Other configuration files use the same signal and are ignored.
            if (type == static_cast<int>(ECDNConfigType::QUEST_CONFIG))
                heard.push_back(success);
        });
    }

    // Wednesday, 1 July 2026.
    static constexpr int64_t noon = 1782864000 + 12 * 3600;
    // One entry per notification about the quest files, true if they were read successfully.
    std::vector<bool> heard;
    // Declared after `heard` and therefore destroyed before it, so no notification can reach a
    // vector that is gone.
    ScopedConnection news;
};

// Removes the first occurrence. The expectation reports a part that isn't there, since a test with
// unchanged text would prove nothing.
std::string without(std::string text, const std::string& part) {
    const size_t place = text.find(part);
    EXPECT_NE(place, std::string::npos) << part;
    return text.erase(place, part.size());
}

} // namespace

TEST_F(Quests, AreReadIfOnlyOptionalFieldsAreMissing) {
    const std::string whole =
        TestQuests{{{.id = 5, .type = 31, .tasks = 4, .more = R"(,"questTileIconType":7)"}}}.json(DAILY);
    const auto read = [](const std::string& text) {
        rapidjson::Document document;
        document.Parse(text);
        return QuestsConfig::createFromJsonObject(document, quests::offers().prizeValidator);
    };
    // Each of these members is removed alone from an otherwise complete file, so a failure names
    // the one that matters.
    for (const char* needed : {R"("numOfQuestsInOneBatch":3,)", R"("numOfSkippableQuests":1,)",
                               R"("skipPricesForQuest":[{"type":0,"prizeID":2,"amount":1}],)",
                               R"(,"purchasePricesForQuest":[{"type":0,"prizeID":2,"amount":3}])"})
        EXPECT_FALSE(read(without(whole, needed))) << needed;
    for (const char* damaged : {"", "[]", R"({"quests":[7]})", R"({"quests":)"})
        EXPECT_FALSE(read(damaged)) << damaged;

    // A missing member keeps its default, and so do some of those after it.
    const auto partly = read(without(whole, R"("questType":31,)"));
    ASSERT_TRUE(partly);
    EXPECT_TRUE(engine::testing::logged(R"(JSON: "questType" is missing in {"questID":5,)"));
    const auto quest = partly->getQuestByID(5);
    ASSERT_TRUE(quest);
    EXPECT_EQ(quest->numTasksForQuestCompletion, 1);
    EXPECT_EQ(quest->getText("title"), "");
    EXPECT_EQ(quest->questTileIconType, 7);
    EXPECT_EQ(quest->rewards.size(), 1);
    EXPECT_EQ(quest->validityDuration, 30240000);
    // The complete file gives 4, so the 1 above is the default and not what the file said.
    EXPECT_EQ(read(whole)->getQuestByID(5)->numTasksForQuestCompletion, 4);
}

TEST_F(Quests, ComeInOrderAndThenRepeat) {
    struct Case {
        // So many quests at the start come once. Those behind them are repeated in a circle.
        int64_t linear;
        int64_t position;
        std::set<int> forbidden;
        std::vector<int32_t> ids;
        int32_t skipped = 0;
    };
    // There are 12 quests, 0 to 11. With 6 linear ones, position 12 wraps around to quest 6. If
    // quest 5 is forbidden, position 4 gives 4, 6 and 7 with one skipped. The search stops after
    // one round: from 11, it skips 11 and 6 to 9, takes 10, and doesn't take it twice. Without
    // repeated quests, it ends at the last one.
    const Case cases[] = {
        {6, 0, {}, {0, 1, 2}},
        {6, 4, {}, {4, 5, 6}},
        {6, 9, {}, {9, 10, 11}},
        {6, 12, {}, {6, 7, 8}},
        {6, 4, {5}, {4, 6, 7}, 1},
        {6, 6, {6, 7, 8, 9, 10, 11}, {}, 6},
        {6, 11, {6, 7, 8, 9, 11}, {10}, 5},
        {12, 11, {}, {11}},
        {99, 12, {}, {}},
        // Values from a damaged file.
        {-2, -2, {}, {0, 1, 2}},
    };
    for (const Case& c : cases) {
        // The ids equal the indices, so the expected ids can be read as places in the list.
        TestQuests daily = TestQuests::numbered(0, 11);
        daily.linear = c.linear;
        for (const int id : c.forbidden)
            daily.quests[static_cast<size_t>(id)].player = R"("minXP":61)";
        quests::publish(daily, {});
        const auto batch = quests::offers().getNextBatchOfQuests(DAILY, c.position, 3);
        EXPECT_EQ(batch.questIDs, c.ids) << c.linear << " " << c.position;
        EXPECT_EQ(batch.numSkippedQuests, c.skipped) << c.linear << " " << c.position;
    }
}

TEST_F(Quests, AreKeptIfTheirNewFileIsInvalid) {
    quests::publish({{{.id = 1}}}, {{{.id = 2}}});
    quests::write("daily", TestQuests{{{.id = 3}}}.json(DAILY));
    quests::write("weekly", "{broken");
    // Forgets what was heard during the setup, so that the checks see only the next reading.
    heard.clear();
    quests::offers().parseCDNConfigJsonFile();
    // Listeners are notified only after the files have been read.
    EXPECT_TRUE(heard.empty());
    engine::testing::step();
    // There is one notification for both files, and it reports failure although the daily file was
    // fine.
    EXPECT_EQ(heard, std::vector{false});
    // The files are replaced independently: the daily quest 1 gives way to 3, while the weekly
    // quest 2 survives its broken file.
    EXPECT_FALSE(quests::offers().getQuestByID(1));
    EXPECT_TRUE(quests::offers().getQuestByID(2));
    EXPECT_TRUE(quests::offers().getQuestByID(3));
}

TEST_F(Quests, ExpireAtTheEndOfTheirDayOrWeek) {
    constexpr int64_t day = 86400;
    // 1782864000 is midnight at the start of that Wednesday, and five days later it is Monday,
    // when a day and a week begin together.
    constexpr int64_t monday = 1782864000 + 5 * day;
    const std::tuple<int64_t, int64_t, int64_t> cases[] = {
        {monday - 1, monday, monday},
        {monday, monday + day, monday + 7 * day},
        {monday + 1, monday + day, monday + 7 * day},
        {monday + day - 1, monday + day, monday + 7 * day},
    };
    // The end is exclusive: one second before Monday, both periods end on Monday, but at midnight
    // itself the new day and the new week already count.
    for (const auto& [now, dayEnd, weekEnd] : cases) {
        PlayerAtScreen::setServerTime(now);
        EXPECT_EQ(quests::offers().getExpiryTimeBasedOnDurationType(DAILY), dayEnd) << now - monday;
        EXPECT_EQ(quests::offers().getExpiryTimeBasedOnDurationType(WEEKLY), weekEnd) << now - monday;
    }
    // The last moment for a normal purchase is 300 seconds before the day ends. From 299 on, it is
    // an edge case.
    PlayerAtScreen::setServerTime(monday - 300);
    EXPECT_FALSE(quests::offers().isEdgeCasePurchase(DAILY));
    PlayerAtScreen::setServerTime(monday - 299);
    EXPECT_TRUE(quests::offers().isEdgeCasePurchase(DAILY));
}
