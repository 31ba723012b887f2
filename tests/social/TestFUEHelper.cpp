/*
 * Checks when the pointing hand appears for new players, where it points, and how the profile
 * tutorial advances. The rules in FUEHelper depend on stored preferences, flags of the session and
 * the server's time, so the tests set these directly and then ask the rules or look at the pointer
 * on the screen. Positions are compared by converting the fingertip to world coordinates and from
 * there into the target's own.
 */
#include "Classes/lobby/EMainMenuCenterButtonType.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "Classes/social/FUEHelper.h"
#include "app_core/settings/GameSpecificUserPrefences.h"
#include "app_core/settings/SessionVariables.h"
#include "tests/lobby/LobbyRig.h"
#include "tests/quests/QuestTest.h"

namespace {

FUEHelper& rules() {
    return FUEHelper::getInstance();
}

// A node's position is relative to its parent, so the parent must do the conversion. The pointer
// node's position is where the finger points, while the picture of the hand is a separate node.
engine::Vec2 fingertip(const LobbyRig& game) {
    const engine::Node* hand = game.node("fue_pointer_node");
    return hand->parent()->toWorld(hand->position());
}

// A point exactly on the edge doesn't count: with a width of 100, an x of 100 is outside.
bool liesOn(engine::Vec2 point, const engine::Node* node) {
    const engine::Vec2 inside = node->toLocal(point);
    return inside.x > 0 && inside.y > 0 && inside.x < node->size().width && inside.y < node->size().height;
}

} // namespace

TEST(FUEHelper, PointsToTheGameAndThenToTheGift) {
    // The server's time and the launch count are set before the lobby is entered, because the
    // pointer is expected there without further action.
    LobbyRig game({1040, 608});
    GameRig::setServerTime(1'700'000'000);
    GameUserPreferences::Inst().incrementAppLaunch();
    game.enter();
    game.advance(3);
    EXPECT_TRUE(liesOn(fingertip(game),
                       game.node(EMainMenuCenterButtonType::getString(EMainMenuCenterButtonType::POKER_ONLINE))));
    game.savePicture("pointer_game");

    SessionVariables::getInstance().pokerOnlineTapped = true;
    EXPECT_FALSE(rules().shouldShowForPokerOnlineTile());
    EXPECT_FALSE(rules().shouldShowForSecretGift()) << "the gift isn't ready yet";
    // An hour later the gift is ready. The tap on the poker tile is still remembered, so the
    // pointer can move on to the gift.
    GameRig::setServerTime(1'700'000'000 + 3600);
    EXPECT_TRUE(rules().shouldShowForSecretGift());

    // One more launch ends both hints, even though the tap is forgotten and the gift's hour has
    // passed.
    GameUserPreferences::Inst().incrementAppLaunch();
    SessionVariables::getInstance().pokerOnlineTapped = false;
    EXPECT_FALSE(rules().shouldShowForPokerOnlineTile());
    EXPECT_FALSE(rules().shouldShowForSecretGift());
}

TEST(FUEHelper, ProfileTutorialOnlyMovesForward) {
    LobbyRig game;
    using Event = void (FUEHelper::*)();
    struct Row {
        int stage;
        Event event;
        int next;
    };
    // The normal way is 0, 1, 2, 3, 10, where 10 is the end. Closing a popup at stage 1 or 2 jumps
    // to 10. An event that comes at the wrong stage changes nothing: a click on the banner tab at
    // stage 1 leaves it at 1.
    const Row rows[] = {
        {0, &FUEHelper::checkAndActivateEditProfileTutorial, 1},
        {10, &FUEHelper::checkAndActivateEditProfileTutorial, 10},
        {1, &FUEHelper::onDashboardProfilePicClicked, 2},
        {0, &FUEHelper::onDashboardProfilePicClicked, 0},
        {2, &FUEHelper::onEditProfileButtonClicked, 3},
        {3, &FUEHelper::onProfileBannerTabClicked, 10},
        {1, &FUEHelper::onProfileBannerTabClicked, 1},
        {0, &FUEHelper::onMySocialInfoPopupClosed, 0},
        {1, &FUEHelper::onMySocialInfoPopupClosed, 10},
        {2, &FUEHelper::onEditProfilePopupClosed, 10},
    };
    game.advance(2);
    for (const auto& [stage, event, next] : rows) {
        GameSpecificUserPrefences::setEditProfileFUEStage(stage);
        (rules().*event)();
        EXPECT_EQ(GameSpecificUserPrefences::getEditProfileFUEStage(), next) << "from " << stage;
    }
}

TEST(FUEHelper, CountsQuestVisitsOnlyWithTheServersTime) {
    LobbyRig game;
    // A time of 0 means that the server's time isn't known yet. A visit must not be counted then,
    // since its time would be stored as 0.
    GameRig::setServerTime(0);
    rules().onQuestPopupOpen();
    EXPECT_EQ(GameSpecificUserPrefences::getNumQuestPopupOpen(), 0);
    EXPECT_FALSE(rules().shouldShowPointerOnQuestIcon());
    GameRig::setServerTime(1'700'000'000);
    rules().onQuestPopupOpen();
    EXPECT_EQ(GameSpecificUserPrefences::getNumQuestPopupOpen(), 1);
    EXPECT_EQ(GameSpecificUserPrefences::getLastQuestPopupClickTime(), 1'700'000'000);
}

TEST(FUEHelper, PointsAtTheQuestsFromAbove) {
    LobbyRig game({1040, 608});
    constexpr int64_t now = 1'700'000'000;
    GameRig::setServerTime(now);
    // Stage 10 ends the profile tutorial, so it doesn't compete for the pointer.
    GameSpecificUserPrefences::setEditProfileFUEStage(10);
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::XP, 100, ECurrencySource::UNKOWN);
    quests::start();
    quests::write("daily", TestQuests::numbered(1, 3).json(EQuestDurationType::DAILY));
    quests::announce();
    UserQuestsDataManager::getInstance().addUserQuest(1, EUserQuestStatus::RUNNING, now + 3600);
    game.enterAndClear();
    // The signal makes the lobby choose the pointer's target again, now that the quest is running.
    SignalManager::refreshFUEPointer();
    game.advance(0.1);
    ASSERT_TRUE(game.shows("fue_pointer_node"));
    EXPECT_TRUE(liesOn(fingertip(game), game.node("quest_node")->child("button")));
    const engine::Node* hand = game.node("hand");
    EXPECT_GT(hand->toWorld({0, 0}).y, fingertip(game).y) << "the hand would be below the screen";
}
