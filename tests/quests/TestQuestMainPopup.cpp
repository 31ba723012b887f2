/*
 * Plays through the quest list, its popups and the progress banners on a simulated screen.
 * QuestRig supplies a player with known balances, a daily file and one weekly quest; helper
 * functions then complete quests and collect rewards without touching the screen, up to the moment
 * that a test is about. From there, the tests tap buttons, advance the time and compare titles,
 * balances and saved statuses. The waiting times matter, because rewards, tiles and popups change
 * only after their animations. The last tests save pictures instead of checking texts.
 */
#include "Classes/quests/QuestHUDProgressAnimationHandler.h"
#include "Classes/quests/QuestMainPopup.h"
#include "Classes/quests/QuestTaskSignalHandler.h"
#include "Classes/quests/UserQuestsJsonData.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "cmake/Places.h"
#include "engine/device/Java.h"
#include "engine/files/Files.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "tests/ScreenRig.h"
#include "tests/lobby/LobbyRig.h"
#include "tests/quests/QuestTest.h"
#include "tests/table_games/poker/PokerRig.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using enum EQuestDurationType;
using enum EUserQuestStatus;
using quests::balance;
using quests::player;
using quests::progress;
using Tab = QuestMainPopup::EQuestMainPopupTab;

namespace {

// 1 July 2026, 12:00 GMT.
constexpr int64_t noon = 1782864000 + 12 * 3600;

// Waits until the app's automatic downloads have failed, since there is no network.
void failDownloads() {
    // The downloads are started here rather than by the app at some later time, so that their
    // failure can't interrupt a test halfway.
    CDNCentralConfigManager& content = CDNCentralConfigManager::getInstance();
    content.checkAndDownloadCentralConfig();
    // The central file has to have failed, and the quest file must no longer be loading. Either
    // alone would leave the popup in its loading state or about to change.
    EXPECT_TRUE(engine::testing::stepUntil([&] {
        return content.getDataState(ECDNConfigType::CENTRAL_CONFIG)->didErrorOccur() &&
               !content.getDataState(ECDNConfigType::QUEST_CONFIG)->isFetching;
    }));
}

// A player with quests, and a screen. Each daily quest needs one task. The weekly quest is never completed.
class QuestRig : public ScreenRig {
public:
    // The default of 18 daily quests makes six batches of three, enough for the free batches, a
    // bought one and the next day.
    explicit QuestRig(TestQuests daily = TestQuests::numbered(1, 18), Options options = {})
        : ScreenRig(std::move(options)) {
        engine::files::addSearchPath(inBuild("/assets"));
        setServerTime(noon);
        // Comes before the quests are published, so that a late failure doesn't follow the valid
        // files.
        failDownloads();
        quests::start();
        // Creates the handler, without which signals such as spent gems would not count for a
        // quest.
        QuestTaskSignalHandler::getInstance();
        quests::setBalance(ECurrency::XP, 60);
        // The tests calculate with these amounts: 1000 coins plus a reward of 100 are 1100, and 10
        // gems minus a price of 3 are 7.
        quests::setBalance(ECurrency::COIN, 1000);
        quests::setBalance(ECurrency::GEMS, 10);
        // With 99 tasks, quest 101 stays in the list and appears last in the expected titles.
        quests::publish(daily, {{{.id = 101, .tasks = 99}}, 1, 1, 1, "[]"});
    }

    // Half a second lets the popup finish sliding in before anything is tapped.
    void open(Tab tab = Tab::QUESTS) {
        popup = QuestMainPopup::show(tab);
        advance(0.5);
    }
    void close() {
        popup->slideOut();
        // Gives up the reference before the time advances, so that the rig doesn't keep the popup
        // alive after it has slid out.
        popup = nullptr;
        advance(0.5);
    }
    // Returns the titles of the tiles from left to right, with "buy" for the offer of another batch.
    std::string tiles() const {
        std::vector<std::pair<float, std::string>> found;
        for (const auto& tile : list()->inner()->children()) {
            // The offer of another batch is the tile without a title.
            const auto* title = ZvUI::findOptional<engine::Text>(tile, "title");
            found.emplace_back(tile->position().x, title ? title->string() : "buy");
        }
        // The order of the children needn't be the order on the screen. Pairs are sorted by x
        // first.
        std::ranges::sort(found);
        std::vector<std::string> titles;
        titles.reserve(found.size());
        for (const auto& [x, title] : found)
            titles.push_back(title);
        return Utils::join(titles, ", ");
    }
    // The cast isn't checked, so the node of this name has to be a ScrollView.
    engine::ScrollView* list() const { return static_cast<engine::ScrollView*>(node("scroll_view")); }

    engine::RefPtr<QuestMainPopup> popup;
};

// Completes the quests from `first` to `last` and collects all rewards except for the last.
void playUpTo(int32_t last, int32_t first) {
    for (int32_t id = first; id < last; ++id) {
        progress(id, 1);
        EXPECT_TRUE(quests::claim(id));
    }
    progress(last, 1);
}

// Completes all free quests of the day and collects all rewards except for the last.
void playFreeBatches() {
    // The first quests of the three free batches: 1 to 3, 4 to 6 and 7 to 9.
    for (const int32_t first : {1, 4, 7}) {
        playUpTo(first + 2, first);
        // The last reward of a batch has to be collected before the next batch can be unlocked.
        // That of quest 9 is left for the test.
        if (first < 7)
            quests::claim(first + 2);
        // Has to come before the next round of the loop, which makes progress on the quests
        // unlocked here.
        UserQuestUnlocker::getInstance().unlockUserQuestsIfRequired();
    }
}

// Returns the saved status, which the app would find after being killed.
EUserQuestStatus statusOnDisk(int32_t questId) {
    rapidjson::Document document;
    document.Parse(ZvFileUtils::getInstance().getDecryptedStringFromEncryptedFile(
        engine::files::writablePath() + "cdn_others/user_quests/user_quests.json"));
    UserQuestsJsonData data;
    data.populateFromJson(document);
    const auto found = data.getUserQuestByQuestID(questId);
    return found ? found->status : EUserQuestStatus{0};
}

} // namespace

TEST(QuestMainPopup, ShowsLoadingThenErrorsOrQuests) {
    // A plain ScreenRig, because QuestRig lets the downloads fail and publishes quests before a
    // popup can be opened.
    ScreenRig rig;
    engine::files::addSearchPath(inBuild("/assets"));
    PlayerAtScreen::setServerTime(noon);
    quests::start();
    quests::setBalance(ECurrency::XP, 60);
    const auto popup = QuestMainPopup::show(Tab::QUESTS);
    EXPECT_EQ(rig.text("spinner_text"), "Fetching Data From Server...");
    EXPECT_TRUE(rig.shows("spinner"));
    // The popup is already open, so this shows that it notices the failure by itself.
    failDownloads();
    rig.advance(0.1);
    EXPECT_EQ(rig.text("spinner_text"), "Couldn't Connect To Server...");
    EXPECT_FALSE(rig.shows("spinner"));

    // The list appears automatically. New quests are marked once.
    quests::publish(TestQuests::numbered(1, 3), {{{.id = 101}}, 1, 1, 1, "[]"});
    rig.advance(0.1);
    EXPECT_FALSE(rig.shows("spinner_text"));
    EXPECT_EQ(rig.text("title"), "Quest 1");
    EXPECT_TRUE(rig.shows("new_quest_tag"));
    popup->refreshUIAndTranslations();
    EXPECT_FALSE(rig.shows("new_quest_tag"));
    // The weekly quest has to be collected too, or the list would still have a tile.
    for (const int32_t id : {1, 2, 3, 101})
        player().setUserQuestStatus(id, CLAIMED);
    popup->refreshUIAndTranslations();
    EXPECT_TRUE(rig.shows("panel_all_quest_finished"));
    rig.tap("tab_battlepass");
    EXPECT_FALSE(rig.shows("panel_quests"));
    EXPECT_TRUE(rig.shows("panel_battlepass"));
}

TEST(QuestMainPopup, PaysARewardOnce) {
    // Quest 2 counts collected rewards.
    TestQuests daily = TestQuests::numbered(1, 6);
    // The quests are numbered from 1, so index 1 is quest 2. Its 9 tasks keep it from being
    // completed by the single reward.
    daily.quests[1].type = 31;
    daily.quests[1].tasks = 9;
    QuestRig rig(daily);
    progress(1, 1);
    rig.open();
    EXPECT_EQ(rig.tiles(), "Quest 1, Quest 2, Quest 3, Quest 101");
    // Keeps the node, so that the second tap hits the same button even though the reward has been
    // collected by then.
    engine::Node* button = rig.node("claim_button");
    rig.tap("claim_button");
    EXPECT_EQ(balance(ECurrency::COIN), 1100);
    EXPECT_EQ(player().getUserQuest(2)->numTasksCompleted, 1);
    engine::testing::tap(button);
    // The two waits cover the animation: after 3.5 seconds the tile still says that it was
    // claimed, and after 5 it is gone.
    rig.advance(3.5);
    EXPECT_TRUE(rig.shows("claimed_text"));
    rig.advance(1.5);
    EXPECT_EQ(rig.tiles(), "Quest 2, Quest 3, Quest 101");
    EXPECT_FALSE(rig.shows("claim_button"));
    EXPECT_EQ(balance(ECurrency::COIN), 1100);
    EXPECT_EQ(rig.popups(), 1) << "the batch isn't done yet";
}

TEST(QuestMainPopup, TheListDoesNotChangeDuringATouch) {
    // Quest 3 counts collected rewards, so collecting one updates the list.
    TestQuests daily = TestQuests::numbered(1, 6);
    daily.quests[2].type = 31;
    daily.quests[2].tasks = 9;
    QuestRig rig(daily);
    progress(1, 1);
    progress(2, 1);
    rig.open();
    // The second claim button is that of quest 2. The first belongs to quest 1, which is collected
    // now.
    const auto* next = dynamic_cast<const engine::Widget*>(ZvUI::findAllNodesWithName(rig.popup, "claim_button").at(1));
    // Calculated before the first reward is collected, while the tiles are still in their original
    // places.
    const engine::Vec2 middle = next->toWorld({next->size().width / 2, next->size().height / 2});
    rig.tap("claim_button");
    rig.advance(3.8);
    // Without this touch, the first tile would be removed now.
    engine::testing::press(0, middle);
    rig.advance(0.5);
    engine::testing::lift(0, middle);
    rig.advance(0.5);
    // 1000 coins plus 100 for quest 1 and 200 for quest 2.
    EXPECT_EQ(balance(ECurrency::COIN), 1300);
    EXPECT_EQ(rig.tiles(), "Quest 1, Quest 2, Quest 3, Quest 101") << "the list must stay while the reward is animated";
    EXPECT_FALSE(next->enabled());
    // Both collected tiles disappear together, once the second animation is over.
    rig.advance(4);
    EXPECT_EQ(rig.tiles(), "Quest 3, Quest 101");
}

TEST(QuestMainPopup, ShowsTheNextBatchHoweverTheNewsIsClosed) {
    QuestRig rig;
    // Leaves only quest 3 to be collected, so the next tap completes the batch.
    playUpTo(3, 1);
    rig.open();
    rig.tap("claim_button");
    rig.advance(4.5);
    // The list and the news on top of it. The texts below are those of the news, so there is no
    // point in going on without it.
    ASSERT_EQ(rig.popups(), 2);
    EXPECT_EQ(rig.text("duration_text"), "Daily Challenges");
    EXPECT_EQ(rig.text("title_label"), "You have completed the 1st batch of");
    EXPECT_EQ(rig.text("center_label"), "Next batch of Daily Challenges is\n ready to play.");
    // Closes the news with the back key instead of its button. The next batch must appear all the
    // same.
    rig.back();
    rig.advance(0.6);
    EXPECT_EQ(rig.popups(), 1);
    EXPECT_EQ(rig.tiles(), "Quest 4, Quest 5, Quest 6, Quest 101");

    // If the player closes the list before the news about the next batch opens, the news isn't shown.
    playUpTo(6, 4);
    rig.advance(0.1);
    rig.tap("claim_button");
    // The news opens within 4.5 seconds of the tap, so after one second it is still to come.
    rig.advance(1);
    rig.close();
    rig.advance(5);
    EXPECT_EQ(rig.popups(), 0);
}

TEST(QuestMainPopup, NamesTheNextBatchInThePlayersLanguage) {
    QuestRig rig;
    // Has to come before the popups are created, so that their texts are in German from the start.
    LocalizationManager::getInstance().setCurrentLanguageAndLoadData(ELanguage::GERMAN);
    playUpTo(3, 1);
    rig.open();
    rig.tap("claim_button");
    rig.advance(4.5);
    EXPECT_EQ(rig.text("duration_text"), "Tagesaufgaben");
    EXPECT_EQ(rig.text("center_label"), "Die nächsten Tagesaufgaben\nsind da.");
}

TEST(QuestMainPopup, SellsOneMoreBatch) {
    QuestRig rig;
    // After this, only the reward of quest 9 is missing for the end of the free batches.
    playFreeBatches();
    rig.open();
    rig.tap("claim_button");
    rig.advance(4.5);
    EXPECT_EQ(rig.text("title_label"), "You have completed all the");
    EXPECT_EQ(rig.text("center_label"), "Continue completing tasks\n&\nwin exciting rewards!");
    rig.tap("center_button");
    rig.advance(0.6);
    EXPECT_EQ(rig.tiles(), "buy, Quest 101");

    // Shortly before midnight, nothing is sold any more.
    PlayerAtScreen::setServerTime(noon + 12 * 3600 - 299);
    rig.tap("purchase_button");
    rig.advance(0.5);
    EXPECT_EQ(rig.text("center_label"), "Purchase next batch of Daily Challenges.");
    rig.tap("right_button");
    rig.advance(0.5);
    // The player confirmed, but got a message instead of the batch and paid nothing.
    EXPECT_EQ(balance(ECurrency::GEMS), 10);
    // Back at noon, the same two taps succeed and cost 3 of the 10 gems.
    PlayerAtScreen::setServerTime(noon);
    rig.tap("purchase_button");
    rig.advance(0.5);
    rig.tap("right_button");
    rig.advance(0.5);
    EXPECT_EQ(balance(ECurrency::GEMS), 7);
    EXPECT_EQ(rig.tiles(), "Quest 10, Quest 11, Quest 12, Quest 101");
    EXPECT_EQ(rig.toasts(),
              (std::vector<std::string>{"Wait for some time, new challenges will unlock soon!", "Gems spent: 3"}));

    // The bought batch ends like a free one, but no further batch is offered for this day.
    playUpTo(12, 10);
    rig.advance(0.1);
    rig.tap("claim_button");
    rig.advance(4.5);
    EXPECT_EQ(rig.text("center_label"), "Visit next time for new challenges!");
}

TEST(QuestMainPopup, SkipsOnlyRunningQuests) {
    // The second quest counts spent gems.
    TestQuests daily = TestQuests::numbered(1, 6);
    // Index 1 is quest 2. It would be completed by the gem that skipping it costs, so the order of
    // paying and skipping shows.
    daily.quests[1].type = 203;
    daily.quests[1].task = R"("currencyType":2)";
    QuestRig rig(daily);
    rig.open();
    // Taps the first skip button that is found, which belongs to the first quest still running.
    const auto askToSkip = [&rig] {
        rig.tap("skip_button");
        rig.advance(0.5);
    };
    askToSkip();
    EXPECT_EQ(rig.text("center_label"), "Challenges that you can skip: 1");
    EXPECT_EQ(rig.text("right_button"), "1");
    // The quest is completed while the player decides.
    progress(1, 1);
    rig.tap("right_button");
    rig.advance(0.5);
    // Neither the gem nor the reward is lost: the quest remains claimable.
    EXPECT_EQ(balance(ECurrency::GEMS), 10);
    EXPECT_EQ(player().getUserQuest(1)->status, CLAIMABLE);

    // Quest 1 is completed, so this is about quest 2. The left button declines, and nothing
    // changes.
    askToSkip();
    rig.tap("left_button");
    rig.advance(0.5);
    EXPECT_EQ(player().getUserQuest(2)->status, RUNNING);
    // Spending a gem would complete this quest, but it has already been skipped by then.
    askToSkip();
    rig.tap("right_button");
    rig.advance(0.5);
    EXPECT_EQ(balance(ECurrency::GEMS), 9);
    EXPECT_EQ(player().getUserQuest(2)->status, SKIPPED);
    EXPECT_EQ(rig.tiles(), "Quest 1, Quest 3, Quest 101");

    // A player without gems is offered some.
    engine::java::answer("PlatformUtilities", "isConnectedToInternet",
                         [](const auto&) -> engine::java::Value { return true; });
    quests::setBalance(ECurrency::GEMS, 0);
    rig.tap("skip_button");
    rig.advance(0.5);
    EXPECT_EQ(rig.popups(), 2);
    EXPECT_TRUE(rig.shows("panel_gems"));
}

TEST(QuestMainPopup, SellsNoBatchThatIsFreeAfterMidnight) {
    QuestRig rig;
    playFreeBatches();
    // Completes the last free batch, so that the list shows the offer to buy another.
    quests::claim(9);
    rig.open();
    rig.tap("purchase_button");
    rig.advance(0.5);
    // The confirmation stays open over midnight. The new day brings quests 10 to 12 for free, so
    // agreeing now must not cost anything.
    PlayerAtScreen::setServerTime(noon + 86400);
    rig.tap("right_button");
    rig.advance(0.5);
    EXPECT_EQ(balance(ECurrency::GEMS), 10);
    EXPECT_EQ(rig.tiles(), "Quest 10, Quest 11, Quest 12, Quest 101");
}

TEST(QuestMainPopup, SavesWhatGemsPaidForTogetherWithThePrice) {
    QuestRig rig;
    playFreeBatches();
    quests::claim(9);
    rig.open();
    // One status per payment, as it was on the disk after the write that contained the new
    // balance.
    std::vector<EUserQuestStatus> found;
    const auto payFor = [&](const char* button, int32_t questId) {
        // The connection lasts for one call of payFor, so a payment isn't recorded twice. The
        // inner callback waits for the write; reading the file within the signal itself would find
        // the old one.
        const ScopedConnection connection = SignalManager::currencyBalanceChangedSignal.connect([&](auto&&...) {
            GameUserPreferences::OneWrite::whenWritten([&, questId] { found.push_back(statusOnDisk(questId)); });
        });
        rig.tap(button);
        rig.advance(0.5);
        rig.tap("right_button");
        rig.advance(0.5);
    };
    payFor("purchase_button", 10);
    payFor("skip_button", 10);
    // If the price were written without the quest, the first entry would be 0, because quest 10
    // wasn't in the file before. The exact list also shows that the balance changed once per
    // payment.
    EXPECT_EQ(found, (std::vector{RUNNING, SKIPPED}));
}

TEST(QuestMainPopup, ExpiredQuestsHaveNoButtons) {
    QuestRig rig;
    // One second before the daily quests expire, so the next two seconds cross the limit with the
    // list open.
    PlayerAtScreen::setServerTime(noon + 12 * 3600 - 1);
    rig.open();
    EXPECT_TRUE(rig.shows("skip_button"));
    rig.advance(2);
    EXPECT_EQ(rig.text("timer_label"), "EXPIRED");
    const auto& tile = rig.list()->children().front();
    // The buttons still exist but are hidden, which is why the pointer is used without a check.
    for (const char* button : {"go_button", "skip_button"})
        EXPECT_FALSE(ZvUI::findOptional(tile, button)->visible()) << button;
}

TEST(QuestMainPopup, GoButtonsOpenTheRightTable) {
    LobbyRig rig;
    rig.setServerTime(noon);
    rig.enter();
    rig.advance(1);
    // The destination, and the game and mode that it has to select. QuestPlayer::go in the content
    // test relies on the same assignment.
    const std::tuple<int32_t, EGameId, EConnectionMode> tables[] = {
        {0, EGameId::POKER, EConnectionMode::ONLINE},
        {1, EGameId::POKER, EConnectionMode::OFFLINE},
        {2, EGameId::BLACKJACK, EConnectionMode::ONLINE_OR_LOCAL},
        {13, EGameId::TEENPATTI, EConnectionMode::ONLINE},
    };
    // The popup is created but not shown, since only its handling of the button is needed.
    const auto popup = QuestMainPopup::create(Tab::QUESTS);
    for (const auto& [destination, game, mode] : tables) {
        // The opened popups stay open, so each one is compared with the number before it.
        const int before = rig.popups();
        popup->clickOnGoButton(destination, "");
        EXPECT_EQ(rig.popups(), before + 1) << destination;
        EXPECT_EQ(SceneManager::getInst()->getCurrentGameId(), game);
        EXPECT_EQ(SceneManager::getInst()->getCurrentConnectionMode(), mode);
    }
    // These buttons open a choice of tournaments.
    for (const int32_t destination : {3, 4}) {
        const int open = rig.popups();
        popup->clickOnGoButton(destination, "");
        EXPECT_EQ(rig.popups(), open + 1) << destination;
    }
    const int before = rig.popups();
    // An unknown destination, or none without an explanation, must do nothing. With a text, -1
    // opens a popup that shows it.
    popup->clickOnGoButton(6, "");
    popup->clickOnGoButton(-1, "");
    EXPECT_EQ(rig.popups(), before);
    popup->clickOnGoButton(-1, "Ask a friend");
    rig.advance(0.5);
    EXPECT_EQ(rig.text("center_label"), "Ask a friend");
}

TEST(QuestBanners, AreShownOneAfterTheOther) {
    QuestRig rig(TestQuests{{{.id = 1, .tasks = 20'000}, {.id = 2, .tasks = 5}, {.id = 3}, {.id = 4}}});
    QuestHUDProgressAnimationHandler& banners = QuestHUDProgressAnimationHandler::getInstance();
    // Returns the progress that is visible in the middle of each second.
    const auto seen = [&rig](int seconds) {
        std::string texts;
        for (int second = 0; second < seconds; ++second) {
            rig.advance(0.5);
            texts += rig.shows("progress_text") ? rig.text("progress_text") + " " : "- ";
            rig.advance(0.5);
        }
        return texts;
    };
    progress(1, 1500);
    progress(2, 2);
    progress(3, 1);
    // Quest 2 makes progress twice while its banner waits. The two are merged into 3/5, so three
    // banners are queued and not four.
    progress(2, 1);
    EXPECT_EQ(banners.getQueueSize(), 3U);
    // A banner lasts four seconds, followed by a pause of one: three banners take 15 seconds.
    EXPECT_EQ(seen(15), "1,500/20,000 1,500/20,000 1,500/20,000 1,500/20,000 - 3/5 3/5 3/5 3/5 - 1/1 1/1 1/1 1/1 - ");
    EXPECT_EQ(banners.getQueueSize(), 0U);

    // Banners of the last screen don't delay those of the next.
    progress(1, 1);
    progress(1, 1);
    // A change of scene empties the queue, so the next progress is shown at once.
    SignalManager::onSceneChangeStart(2, 3);
    rig.changeScene();
    EXPECT_EQ(banners.getQueueSize(), 0U);
    progress(2, 1);
    EXPECT_EQ(seen(2), "4/5 4/5 ");

    // While the banners of two quests wait, one quest expires, and the other one begins again.
    progress(1, 1);
    progress(2, 1);
    // Adding quest 1 again with a time in the past makes it expire, so that the next call removes
    // it. Adding quest 2 again resets its progress.
    player().addUserQuest(1, RUNNING, noon - 1);
    player().removeExpiredUserQuests();
    player().addUserQuest(2, RUNNING, noon + 3600);
    // The two remaining seconds of the current banner are still shown. Those that waited are
    // dropped, since their numbers no longer apply.
    EXPECT_EQ(seen(12), "4/5 4/5 - - - - - - - - - - ");
    EXPECT_EQ(banners.getQueueSize(), 0U);

    // Banners wait until no popup is open. Then there is one banner for all progress of a quest.
    const auto popup = zvui::GenericTwoButtonPopupV2::show({.title = "title", .text = "text"});
    // Quest 2 began again at 0, so four steps give 4/5 in a single banner.
    for (int i = 0; i < 4; ++i)
        progress(2, 1);
    player().addUserQuest(1, RUNNING, noon + 3600);
    progress(1, 1500);
    EXPECT_EQ(seen(3), "- - - ");
    popup->close(false);
    EXPECT_EQ(seen(12), "4/5 4/5 4/5 4/5 - 1,500/20,000 1,500/20,000 1,500/20,000 1,500/20,000 - - - ");

    // A popup that opens now would be covered, and at a table also the time that is left for the player's turn.
    progress(2, 1);
    EXPECT_EQ(seen(1), "5/5 ");
    // Hides the banner at once, although its time isn't over. It comes back when the popup is
    // closed.
    const auto next = zvui::GenericTwoButtonPopupV2::show({.title = "title", .text = "text"});
    EXPECT_EQ(seen(1), "- ");
    next->close(false);
    EXPECT_EQ(seen(1), "5/5 ");
}

TEST(QuestPictures, ShowAllTexts) {
    const std::tuple<const char*, engine::Size, ELanguage> screens[] = {
        {"english", {1040, 608}, ELanguage::ENGLISH},
        {"german_wide", {2400, 1080}, ELanguage::GERMAN},
        {"hindi", {1040, 608}, ELanguage::HINDI},
    };
    for (const auto& [name, size, language] : screens)
        inEarlierRun([&, name = name, size = size, language = language] {
            TestQuests daily;
            int32_t id = 0;
            for (const auto& [title, text] : {std::pair{"Everything or Nothing", "Go all in at a poker table"},
                                              {"To the Last Card", "Play hands until the fifth card is on the table"},
                                              {"Raise the Stakes", "Call bets at a poker table"}}) {
                ++id;
                daily.quests.push_back(
                    {.id = id,
                     .tasks = id == 1 ? 1 : 250'000,
                     .more = R"(,"questGoButtonDestination":0,"questTileIconType":)" + std::to_string(16 + id),
                     .priority = id,
                     .title = title,
                     .text = text});
            }
            QuestRig rig(daily, {.screen = size, .draws = true, .language = language});
            // The picture shows three kinds of tiles: quest 1 is completed, quest 2 is halfway at
            // 125,000 of 250,000, and quest 3 hasn't been started.
            progress(1, 1);
            progress(2, 125'000);
            rig.open();
            rig.advance(1.5);
            rig.savePicture("quests_" + std::string(name));
            rig.tap("skip_button");
            rig.advance(0.8);
            rig.savePicture("quests_skip_" + std::string(name));
        });
}

TEST(QuestPictures, ShowTheEndOfADay) {
    QuestRig rig(TestQuests::numbered(1, 18), {.draws = true, .language = ELanguage::GERMAN});
    // Runs the game for this time and saves a picture. The frames are long, since drawing each one is slow.
    const auto look = [&rig](float seconds, const std::string& name) {
        // Rounds the time up to whole frames of 0.2 seconds.
        for (float done = 0; done < seconds; done += 0.2f)
            engine::testing::step(0.2);
        rig.savePicture("quests_" + name);
    };
    playFreeBatches();
    // Doesn't use rig.open(), which would advance the time in its own way instead of in long
    // frames.
    rig.popup = QuestMainPopup::show(Tab::QUESTS);
    look(0.6f, "day_1_last");
    rig.tap("claim_button");
    look(4.8f, "day_2_news");
    rig.tap("center_button");
    look(0.8f, "day_3_offer");
    // Sets the statuses directly, without buying the batch: with quests 10 to 12 added as
    // collected, the day is over.
    for (const int32_t id : player().getAllQuestIDsOfUserQuests())
        player().setUserQuestStatus(id, CLAIMED);
    for (int32_t id = 10; id <= 12; ++id)
        player().addUserQuest(id, CLAIMED, noon + 3600);
    rig.popup->refreshUIAndTranslations();
    look(0.4f, "day_4_done");
    QuestMainPopup::showQuestInfoPopup(
        "Ask a friend for a hand of poker, and tell him that he should bring some chips");
    look(0.8f, "guide");
}

// Saves a picture to be checked by a person: at a full table, the banner must not cover anything of the player's own.
TEST(QuestPictures, ShowTheBannerAtATableOfNine) {
    PokerRig rig(EGameId::POKER, {.draws = true});
    const auto state = TableRig::state(9);
    // Gives each hand a pair: the two cards are 13 apart, and the remainder keeps them between 1
    // and 12 and between 14 and 25.
    for (const auto& hand : state->getPlayerHandList())
        for (const int card : {1, 14})
            hand->addCard(card + static_cast<int>(hand->id % 12), 0);
    // During the player's turn, the table also shows what they need for it, and the banner must
    // leave that free.
    state->turnHandId = PokerRig::me;
    EXPECT_TRUE(rig.server.send(TableRig::clients(9)));
    rig.show(state);
    rig.advance(1);
    quests::start();
    PlayerAtScreen::setServerTime(noon);
    quests::publish({{{.id = 1, .tasks = 3, .text = "Play hands of poker"}}}, {});
    // Nothing unlocks the quest at the table, so it is added by hand.
    player().addUserQuest(1, RUNNING, noon + 3600);
    // The banners have to be listening before the progress is made.
    QuestHUDProgressAnimationHandler::getInstance();
    progress(1, 1);
    // Wait for the banner, since the table's stakes are shown first, in the same place.
    rig.advance(7.8);
    rig.savePicture("quests_banner_nine");
}
