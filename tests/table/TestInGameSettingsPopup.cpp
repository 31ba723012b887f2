#include "Classes/table/InGameSettingsPopup.h"

#include "Classes/cards/CardGroups.h"
#include "Classes/rooms/BlackJackGameState.h"
#include "Classes/rooms/BlackJackHand.h"
#include "Classes/table/AppSpecificSignalManager.h"
#include "Classes/table/BlackJackGameManager.h"
#include "app_core/AppSettings.h"
#include "app_core/GameUserPreferences.h"
#include "app_core/UserCurrencyManager.h"
#include "tests/table/TableRig.h"

namespace {

using ActionType = VadBetActionClass::ActionType;

// On or off: chat, emojis, sound, music, voice.
std::string settings() {
    const AppSettings& all = AppSettings::getInstance();
    std::string text;
    for (const bool on :
         {all.isChatOn(), all.isEmojisOn(), all.isGameSoundOn(), all.isBGMusicOn(), all.isInGameVoiceSoundOn()})
        text += on ? '1' : '0';
    return text;
}

TEST(InGameSettingsPopup, EachSwitchTurnsItsOwnSetting) {
    const std::tuple<const char*, const char*, const char*> switches[] = {
        {"chat_check_box", "01111", "Chat : Off"},   {"emoji_check_box", "10111", "Emojis : Off"},
        {"sound_check_box", "11011", "Sound : Off"}, {"music_check_box", "11101", "Music : Off"},
        {"voice_check_box", "11110", "Voice : Off"},
    };
    TableRig rig;
    rig.sitDown(2, TableRig::state(2));
    InGameSettingsPopup::show();
    rig.advance(1);
    ASSERT_EQ(settings(), "11111");
    for (const auto& [box, after, toast] : switches) {
        rig.tap(box);
        EXPECT_EQ(settings(), after);
        EXPECT_EQ(rig.textsOn(rig.node(box)).back(), "Off");
        EXPECT_EQ(rig.textsOn(TableRig::scenes().getToastLayer()), std::vector<std::string>{toast});
        rig.advance(4);
        rig.tap(box);
        EXPECT_EQ(settings(), "11111");
        rig.advance(4);
    }
}

TEST(InGameSettingsPopup, LeadsWhereItsEntriesSay) {
    TableRig rig;
    std::vector<std::string> asked;
    using Signals = AppSpecificSignalManager;
    const ScopedConnection info = Signals::onHUDInfoClick.connect([&] { asked.push_back("info"); });
    const ScopedConnection ranking = Signals::onHUDHandRankingClick.connect([&] { asked.push_back("ranking"); });
    const ScopedConnection friends = Signals::onHUDFriendsButtonClick.connect([&] { asked.push_back("friends"); });
    rig.sitDown(2, TableRig::state(2));
    GameUserPreferences::Inst().setFriendSectionNotificationPending(true);
    const auto open = [&rig] {
        InGameSettingsPopup::show();
        rig.advance(1);
    };
    for (const char* entry : {"table_info", "friends"}) {
        open();
        EXPECT_TRUE(rig.shows("notif_icon"));
        EXPECT_FALSE(rig.shows("hand_ranking")) << "nobody answers it here";
        rig.tap(entry);
        rig.advance(1);
    }
    TableRig::scenes().setCurrentGameId(EGameId::TEENPATTI);
    open();
    rig.tap("hand_ranking");
    rig.advance(1);
    EXPECT_EQ(asked, (std::vector<std::string>{"info", "friends", "ranking"}));

    open();
    rig.tap("exit_to_lobby");
    rig.advance(1);
    rig.tap("right_button");
    rig.advance(1);
    EXPECT_EQ(TableRig::scenes().getCurrentScene(), SceneEnum::IN_GAME);
    open();
    rig.tap("exit_to_lobby");
    rig.advance(1);
    rig.tap("left_button");
    EXPECT_EQ(TableRig::scenes().getCurrentScene(), SceneEnum::MAIN_MENU);
}

// What a player who leaves is still due from a round of Blackjack.
TEST(InGameSettingsPopup, BooksTheRunningRoundOfBlackjack) {
    struct Result {
        int outcome;
        int64_t amount;
    };
    const struct {
        const char* title;
        int32_t phase;
        const char* own;
        int64_t bet;
        const char* dealer;
        std::vector<Result> results;
        int64_t due;
    } cases[] = {
        {"nothing is paid yet", 1160, "", 0, "", {{11, 200}, {13, 50}}, 250},
        {"wins are paid", 1161, "", 0, "", {{11, 200}, {13, 50}}, 50},
        {"all is paid", 1180, "", 0, "", {{11, 200}, {13, 50}}, 0},
        {"a blackjack", 1100, "As Kd", 3, "Ts Qd", {}, 7},
        {"two blackjacks", 1100, "As Kd", 100, "Ah Qd", {}, 100},
        {"busted", 1100, "Ts Kd 2h", 100, "Ts Qd", {}, 0},
        {"the dealer has busted", 1100, "Ts 8d", 100, "Ts Qd 2d", {}, 200},
        {"equal", 1090, "Ts 8d", 100, "9s 9d", {}, 100},
        {"less", 1110, "Ts 7d", 100, "9s 9d", {}, 0},
        {"his turn has not ended", 1030, "Ts 9d", 100, "9s 9d", {}, 0},
    };
    TableRig rig;
    rig.use<SampleCardLayer, SampleHUDLayer, BlackJackGameManager>(EGameId::BLACKJACK);
    rig.join(EGameId::BLACKJACK);
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    for (const auto& one : cases) {
        const auto state = std::make_shared<BlackJackGameState>(5, 100, 1'000, 20'000, 15'000);
        state->phase = one.phase;
        const auto hand = state->addHand(ScriptedServer::clientSid, false);
        hand->balance = 5'000;
        hand->cardSets[0] = cardsFromText(one.own);
        hand->betAmounts = {one.bet};
        state->addHand(VADHandClass::dealerId, false)->cardSets[0] = cardsFromText(one.dealer);
        if (!one.results.empty()) {
            const auto result = state->addScoreHand(ScriptedServer::clientSid);
            result->setNumberOfCardSets(static_cast<int>(one.results.size()));
            for (size_t i = 0; i < one.results.size(); ++i) {
                result->betStates[i] = ActionType{one.results[i].outcome};
                result->betAmounts[i] = one.results[i].amount;
            }
        }
        TableRig::table()->currentGameState = state;
        wallet.initializeInGameCurrency(ECurrency::COIN, 5'000);
        InGameSettingsPopup::saveBlackjackAmountBeforeExit();
        EXPECT_EQ(wallet.getInGameCurrency(ECurrency::COIN), 5'000 + one.due) << one.title;
    }
}

} // namespace
