#include "Classes/meta_game/MetaGameSystemConfig.h"
#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/meta_game/MetaGameSystemUIHelper.h"
#include "Classes/meta_game/match_cards/MatchCardsMiniGamePopup.h"
#include "Classes/qa/DebugDLCManager.h"
#include "Classes/qa/QAInterfacePopup.h"
#include "Classes/quests/Quest.h"
#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/TreasureBoxUIHelper.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "Classes/rewards/EntryBonusPopupHelper.h"
#include "Classes/ring_feature/SitNGoAndChaadarGameOverPopup.h"
#include "Classes/store/AdaptivePurchasePopupHelper.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/SaleManager.h"
#include "app_core/collectables/Test_UserCollectablesV2.h"
#include "app_core/content/AssetDownloadHistoryJsonWrapper.h"
#include "app_core/content/FullResourceDownloadManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/FeedbackFormManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/scenefile/SceneFile.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using zvui::GenericTwoButtonPopupV2;

namespace {

constexpr int64_t minute = 60;
constexpr int64_t hour = 60 * minute;
constexpr int64_t day = 24 * hour;

// The chips that testers get from the button for the maximum. It's a fraction of the largest number, so that the sum of
// a few such wallets doesn't overflow.
constexpr int64_t mostChips = std::numeric_limits<int64_t>::max() / 100;

constexpr const char* ageSignals[] = {"VERIFIED",
                                      "DECLARED_18_PLUS",
                                      "DECLARED_MISSING_AGE",
                                      "SUPERVISED",
                                      "SUPERVISED_APPROVAL_PENDING",
                                      "NOT_IN_REGULATED_REGION",
                                      "SUPERVISED_APPROVAL_DENIED",
                                      "UNKNOWN",
                                      "NETWORK_ERROR",
                                      "INTERNAL_ERROR",
                                      "CANNOT_BIND_TO_SERVICE",
                                      "CLIENT_TRANSIENT_ERROR"};

void set(ECurrency currency, int64_t amount) {
    UserCurrencyManager::getInstance().setUserBalance(currency, amount, ECurrencySource::QA_INTERFACE);
}

void add(ECurrency currency, int64_t amount) {
    UserCurrencyManager::getInstance().changeUserBalance(currency, amount, ECurrencySource::QA_INTERFACE);
}

void moveDate(int64_t seconds) {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    preferences.incrementDebuggingServerTimeShift(seconds);
    BaseSceneManager::notify("Shift : " + Utils::intSecondsToTimerString(seconds, false) + "\n Total Shift : " +
                             Utils::intSecondsToTimerString(preferences.getDebuggingServerTimeShift(), false));
}

template <int dayIndex>
void showBonusDay(QAInterfacePopup& panel) {
    EntryBonusPopupHelper::showPopup(dayIndex);
    panel.slideOut();
}

void showFeedbackPopup(QAInterfacePopup& panel) {
    GenericTwoButtonPopupV2::showSceneFile("csd_resources/FeedbackFormPopup.csb", "OK");
    panel.slideOut();
}

void showAdaptiveOffers(QAInterfacePopup&) {
    using Source = AdaptivePurchasePopupHelper::EAdaptivePurchasePopupSource;
    for (const ECurrency currency : {ECurrency::COIN, ECurrency::GEMS})
        for (const InAppItemV2* item : InAppItemsManagerV2::getInstance().getAllItems(EInAppType::RAGULAR, currency))
            AdaptivePurchasePopupHelper::getInstance().showAdaptivePurchasePopup(
                GenericPrize::of(currency, item->getCurrency1Amount() - 1), Source::TABLE);
}

void noteDownloadAndGiveTrophy(QAInterfacePopup&) {
    AssetDownloadHistoryJsonWrapper& history = AssetDownloadHistoryJsonWrapper::getInstance();
    history.readFromFile();
    history.updateTimestampForURL("testURL");
    history.saveToFile();
    Test_UserCollectablesV2::test1();
}

// Calls `give` with the current mini game event, if there is one.
void inEvent(void (*give)(MetaGameSystemManager& event, const MetaGameSystemConfig& config)) {
    MetaGameSystemManager& event = MetaGameSystemManager::getInstance();
    if (const auto config = event.config)
        give(event, *config);
}

// Advances each running quest by a third.
void moveQuestsOn(QAInterfacePopup&) {
    UserQuestsDataManager& players = UserQuestsDataManager::getInstance();
    for (const int32_t id : players.getAllQuestIDsOfUserQuests()) {
        const auto quest = QuestDataManager::getInstance().getQuestByID(id);
        const auto own = players.getUserQuest(id);
        if (!quest || !own || own->status != EUserQuestStatus::RUNNING)
            continue;
        players.updateNumberOfTasksWithDelta(own, quest, std::max<int64_t>(quest->numTasksForQuestCompletion / 3, 1));
    }
}

} // namespace

std::span<const QAInterfacePopup::Action> QAInterfacePopup::actions() {
    using Panel = QAInterfacePopup;
    using enum ECurrency;
    static constexpr Action table[] = {
        {"entrybonusday1", showBonusDay<0>},
        {"entrybonusday2", showBonusDay<1>},
        {"entrybonusday3", showBonusDay<2>},
        {"entrybonusday4", showBonusDay<3>},
        {"entrybonusday5", showBonusDay<4>},
        {"entrybonusday6", showBonusDay<5>},
        {"entrybonusday7", showBonusDay<6>},
        {"entrybonusday8", showBonusDay<7>},
        {"entrybonusday9", showBonusDay<8>},
        {"entrybonusday10", showBonusDay<9>},
        {"servertime24hr", [](Panel&) { moveDate(day); }},
        {"servertime1hr", [](Panel&) { moveDate(hour); }},
        {"servertime1m", [](Panel&) { moveDate(minute); }},
        {"servertime-24hr", [](Panel&) { moveDate(-day); }},
        {"sale_instant",
         [](Panel&) {
             SaleManager::getInstance().test_checkAndTriggerSales(1);
             DebugDLCManager::getInstance().restartDownload();
         }},
        {"setchips0",
         [](Panel&) {
             set(COIN, 0);
             set(GEMS, 0);
         }},
        {"setchips1k",
         [](Panel&) {
             set(COIN, 1000);
             set(GEMS, 1000);
         }},
        {"setchips10k", [](Panel&) { set(COIN, 50'000); }},
        {"setchips10b",
         [](Panel&) {
             inEvent([](MetaGameSystemManager& event, const MetaGameSystemConfig& config) {
                 event.addOrDeductUserKeys(config.collectableID, 5, config.getEndTime());
             });
             set(COIN, 10'000'000'000);
         }},
        {"setchips100b", [](Panel&) { set(COIN, 100'000'000'000); }},
        {"setchips_max", [](Panel&) { set(COIN, mostChips); }},
        {"feedbackformpopup", showFeedbackPopup},
        {"feedbackformopen",
         [](Panel& panel) {
             FeedbackFormManager::getInstance().openForm();
             panel.slideOut();
             set(XP, 0);
         }},
        {"resource_download_ip", [](Panel&) { showInputForDownloadIPAddress(); }},
        {"resource_download_port", [](Panel&) { showInputForDownloadPort(); }},
        {"input_for_test_popup", [](Panel&) { showInputForTestPopup(); }},
        {"open_test_popup",
         [](Panel&) {
             SignalManager::onPotWin(EGameId::POKER, 10'000);
             showTestPopup();
         }},
        {"start_resource_download",
         [](Panel&) {
             FullResourceDownloadManager::getInstance().startDownload();
             engine::SceneFile::clearCache();
         }},
        {"print_all_cdn_configs", [](Panel&) { printCDNConfigFilesToLogs(); }},
        {"see_all_text_files", [](Panel& panel) { panel.showTextPopup(); }},
        {"rateapppopup", noteDownloadAndGiveTrophy, true},
        {"addXP1",
         [](Panel&) {
             inEvent([](MetaGameSystemManager& event, const MetaGameSystemConfig& config) {
                 event.increaseUserProgressForTrophy(config.trophyPointsForTrophy - 3);
             });
             add(XP, 1);
         }},
        {"addXP10",
         [](Panel&) {
             MatchCardsMiniGamePopup::startGame();
             add(XP, 10);
         }},
        {"addXP100", [](Panel&) { add(XP, 100); }},
        {"addXP1000",
         [](Panel&) {
             MetaGameSystemUIHelper::getInstance().showSingleKeyProgressAnimation(0, 50, 50, 2);
             add(XP, 1000);
             TreasureBoxUIHelper::getInstance().showTreasureBoxPopup(1, ECurrencySource::QA_INTERFACE, {});
         }},
        {"addXP10000", [](Panel&) { add(XP, 10'000); }},
        {"addFP10",
         [](Panel&) {
             add(FAMEPOINTS, 10);
             SitNGoAndChaadarGameOverPopup::testSitngo();
         }},
        {"addFP100",
         [](Panel&) {
             add(FAMEPOINTS, 100);
             SitNGoAndChaadarGameOverPopup::testChaadar();
         }},
        {"addFP1000",
         [](Panel&) {
             add(FAMEPOINTS, 1000);
             SitNGoAndChaadarGameOverPopup::testSitngoEvent();
         }},
        {"adaptive_purchase_popup_button", showAdaptiveOffers},
        {"quest_progress", moveQuestsOn, true},
        // Despite their names, the first button moves to the next batch of quests, and the second one to the previous
        // batch.
        {"previous_batch_quest",
         [](Panel&) { UserQuestsDataManager::getInstance().moveBatchOfQuestForQAInterface(false); }, true},
        {"next_batch_quest", [](Panel&) { UserQuestsDataManager::getInstance().moveBatchOfQuestForQAInterface(true); },
         true},
        // These two buttons have no function yet.
        {"tablepromotionpopup", [](Panel&) {}},
        {"crash_app", [](Panel&) {}},
    };
    return table;
}

void QAInterfacePopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED)
        return;
    if (const auto found = actionsByButton.find(sender); found != actionsByButton.end()) {
        found->second->run(*this);
        if (found->second->endsThere)
            return;
    }
    SlideInPopup::click(sender, phase);
}

void QAInterfacePopup::fakeAgeSignal() {
    const std::string signal = ageSignals[nextAgeSignal++ % std::size(ageSignals)];
    PlatformUtilities::testPlayAgeSignals(signal);
    BaseSceneManager::notify("Fake age signal: " + signal);
}
