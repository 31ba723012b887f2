/*
 * Reacts to game states and HUD signals at a poker table: opens popups and toasts about the
 * blinds, and at the result offers chat phrases and likes. A frame with a new state makes update()
 * run the refresh steps in turn, and each of them calls look() again instead of sharing one
 * snapshot. Signals handle what can't wait for a new state, such as the player's own action or
 * cards being opened. The steps remember what was already shown in stakesInfoShown and
 * lastSmallBlind, so repeated states don't repeat a message.
 */
#include "Classes/table_games/poker/PokerHUDLayer.h"

#include "Classes/rooms/PokerGameState.h"
#include "Classes/table/AppSpecificSignalManager.h"
#include "Classes/table/ChatSuggestionSignalManager.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/HelpPopup.h"
#include "Classes/table/PokerInfoPopup.h"
#include "Classes/table/TableToast.h"
#include "Classes/table_games/poker/ForwardBoxes.h"
#include "Classes/table_games/poker/HandStrengthMeter.h"
#include "Classes/table_games/poker/RaisePanel.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/UpperEdge.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

constexpr const char* stakesFile = "csd_resources/GenericPopupTextOnly_TableInfo.csb";
constexpr float stakesSeconds = 5;
constexpr float blindToastSeconds = 4;

// One way in which a hand can end for the player, and what they may want to say then.
struct Ending {
    // Being a reference, the signal can be fired through a const Ending, and listeners connected
    // to the shared signal are reached.
    Signal<void()>& signal;
    GameHUDLayer::Phrases phrases;
};
const Ending folded{ChatSuggestionSignalManager::onRoundEndUserWasFolded,
                    {"Glad I did fold!", "Nice Hand!", "Well Played!", "Lucky!"}};
const Ending lost{ChatSuggestionSignalManager::onBigPotLost,
                  {"Nice Hand!", "Well Played!", "You got lucky!", "Should've folded?"}};
const Ending othersFolded{ChatSuggestionSignalManager::onBigPotWonAllFolded,
                          {"I was Bluffing!", "Good fold!", "Haha..", "Yes!"}};
const Ending won{ChatSuggestionSignalManager::onBigPotWonNotAllFolded,
                 {"I got lucky!", "Haha..", "Yes!", "Thats how you play!"}};

} // namespace

// Constructor and destructor are defined here because the header only forward-declares the classes
// held by unique_ptr, and destroying those members needs the complete types.
PokerHUDLayer::PokerHUDLayer() = default;
PokerHUDLayer::~PokerHUDLayer() = default;

bool PokerHUDLayer::init() {
    if (!GameHUDLayer::init())
        return false;
    setKeysEnabled(true);
    // Creates raisePanel, forwardBoxes and strengthMeter, which update() and the signal handlers
    // use without a null check, so it has to run before either.
    initBettingMenu();
    return true;
}

// The lambdas capture this, so the connections are held in members and end with the layer. The
// last three need a gameManager at the time of this call.
void PokerHUDLayer::initSignalConnections() {
    infoConnection = AppSpecificSignalManager::onHUDInfoClick.connect([this] { showStakes(); });
    rankingConnection = AppSpecificSignalManager::onHUDHandRankingClick.connect([] { HelpPopup::show(); });
    historyConnection = AppSpecificSignalManager::onHUDHistoryButtonClick.connect([this] { lastHand.show(); });
    if (gameManager) {
        // sendBet() has by then written the action into the player's bet state, so isOwnTurn() is
        // false and this refresh hides the turn buttons without waiting for the server.
        userActionConnection = gameManager->onUserActionSent.connect([this](ActionType) { refreshBettingMenu(); });
        openCardsConnection = gameManager->onCardsLieOpen.connect([this] { refreshHandStrength(); });
        bookingConnection = gameManager->onStateBooked.connect(
            [this](const StatePtr& state) { lastHand.keepFinishedHand(state, gameManager->getClientList()); });
    }
    GameHUDLayer::initSignalConnections();
}

void PokerHUDLayer::update(float dt) {
    if (hasNewGameState) {
        refreshBettingMenu();
        refreshChats();
        setupGameLikeButton();
        checkAndShowStakesInfo();
        checkAndShowBlindChangeMsg();
        const View now = look();
        // This only hides the meter once the player has no hand or no cards. Its value is
        // refreshed separately, when onCardsLieOpen fires.
        if (!now.own || now.own->getNumCards(0) == 0)
            strengthMeter->hide();
    }
    lastHand.updateHistoryPointer(dt);
    GameHUDLayer::update(dt);
}

void PokerHUDLayer::refreshHandStrength() {
    const View now = look();
    if (now.own && strengthMeter->refreshHandStrength(now.state, *now.own))
        gameManager->onHandStrengthRefreshed();
}

bool PokerHUDLayer::isOwnTurn() const {
    const View now = look();
    return now.state && now.isOwnTurn();
}

// Stakes

void PokerHUDLayer::showStakes() {
    const StatePtr state = look().state;
    const auto popup = state ? PokerInfoPopup::show() : nullptr;
    if (!popup)
        return;
    popup->setSmallBlind(state->smallBlindOrBoot);
    popup->setBigBlind(2 * state->smallBlindOrBoot);
}

void PokerHUDLayer::checkAndShowStakesInfo() {
    const StatePtr state = look().state;
    // The exchange comes last on purpose: a missing state or a SITNGO table returns before it, so
    // the single showing isn't used up too early.
    if (!state || state->gameId == EGameId::SITNGO || std::exchange(stakesInfoShown, true))
        return;
    const auto popup = zvui::GenericTwoButtonPopupV2::showTextOnlyPopup(stakesFile, -1);
    if (!popup)
        return;
    popup->setText(translated("Blinds:") + " " + shortAmount(state->smallBlindOrBoot) + "/" +
                       shortAmount(2 * state->smallBlindOrBoot),
                   2);
    // The higher of the two limits counts: with 500 in the config and 200 at the table, the popup
    // shows 500.
    const int64_t minBuyIn = std::max(AppConfig::Ins().minCoinBalanceToPlay, state->minBuyIn);
    popup->setText(shortAmount(minBuyIn) + "/" + shortAmount(state->maxBuyIn), 4);
    popup->setPopupMode(zvui::GenericTwoButtonPopupV2::MODE::MODE_TEXT_ONLY);
    popup->centerHorizonallyOnScreen();
    popup->enableAutoClose(stakesSeconds);
    popup->setBGLayerOpacity(0);
    // Let taps through to the table, so that the player can act while reading.
    popup->setEatTouches(false);
    UpperEdge::take(stakesSeconds);
}

void PokerHUDLayer::checkAndShowBlindChangeMsg() {
    const StatePtr state = look().state;
    if (!state)
        return;
    const int64_t smallBlind = state->smallBlindOrBoot;
    // The first state only sets the baseline, so joining a table shows no toast. If the blind then
    // goes from 50 to 100, the toast reads 100/200, and later states with 100 stay silent.
    if (lastSmallBlind == -1)
        lastSmallBlind = smallBlind;
    if (lastSmallBlind <= 0 || lastSmallBlind == smallBlind)
        return;
    lastSmallBlind = smallBlind;
    showTableToast(Utils::fillPlaceholders(translated("Blinds are now %s/%s"),
                                           {shortAmount(smallBlind), shortAmount(2 * smallBlind)}),
                   blindToastSeconds, 0, EToastStyle::TOP_STRIP);
}

// The end of a hand

void PokerHUDLayer::refreshChats() {
    const View now = look();
    if (!now.own || now.state->phase != PokerPhase::result || !canOfferPhrases())
        return;

    const auto players = now.state->getPlayerHandList();
    // Counts the hands that didn't fold, including the player's own. With four players of whom
    // three folded it is 1.
    const auto stayed =
        std::ranges::count_if(players, [](const HandPtr& hand) { return hand->getBetState(0) != ActionType::FOLD; });
    const HandPtr result = now.state->getscoreHand(now.own->id);
    // The order of the tests matters. A folded player is sorted out first, then one whose result
    // is missing or has a balance below 1. Only a winner reaches the test of stayed, where 1 means
    // that nobody else was left.
    const Ending& ending = now.own->getBetState(0) == ActionType::FOLD ? folded
                           : !result || result->balance < 1            ? lost
                           : stayed == 1                               ? othersFolded
                                                                       : won;
    ending.signal();
    offerPhrases(ending.phrases);
}

void PokerHUDLayer::setupGameLikeButton() {
    const StatePtr state = look().state;
    if (!state || state->phase != PokerPhase::result ||
        BaseSceneManager::getInst()->getCurrentConnectionMode() == EConnectionMode::OFFLINE)
        return;
    // The server repeats a result, for example when a player leaves. The player may have liked the winners already.
    if (const StatePtr before = gameManager->previousGameState; before && before->phase == PokerPhase::result)
        return;
    // A separate list, so that erasing from it leaves the hands of the state in place.
    auto hands = state->getHands();
    std::erase_if(hands, [](const HandPtr& hand) { return hand->hasFolded(); });
    int64_t best = 0;
    for (const HandPtr& hand : hands)
        best = std::max(best, hand->getScore(0));

    // Keeps every hand that ties for the best score: of 300, 300 and 120, both hands with 300 can
    // be liked.
    std::erase_if(hands, [best](const HandPtr& hand) { return hand->getScore(0) != best; });
    offerLikes(hands);
}
