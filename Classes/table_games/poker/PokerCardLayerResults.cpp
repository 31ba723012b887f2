#include "Classes/table_games/poker/PokerCardLayer.h"

#include "Classes/cards/GameText.h"
#include "Classes/cards/ScoreCalculator.h"
#include "Classes/cards/TableTime.h"
#include "Classes/rooms/PokerBot.h"
#include "Classes/rooms/PokerGameState.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/PotNames.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/UpperEdge.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvLabelWithBackground.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/core/Core.h"
#include "engine/widgets/Text.h"

// The end of a hand, and the callouts and effects during it.

namespace {

using StatusText = VADHandClass::StatusText;

// Seconds for which the message about a winner is shown. `sharedWinToast` is for several winners, who are shown one
// after the other.
constexpr float singleWinnerToast = 5;
constexpr float sharedWinToast = 3;
constexpr float toastFades = 1.1f;
// Position of the messages about winners, as fractions of the screen. It's high enough not to cover the dealer's next
// callout or the cards of the players at the top, who may have won.
constexpr engine::Vec2 toastPlace{0.5f, 0.93f};
// Messages about winners appear between the two players at the top. The pictures and names of these players take up
// this much of the distance between their seats.
constexpr float upperPlayersWidth = 140;
// A voice names the winning hand. The chime starts this many seconds later, so that the voice can be understood.
constexpr float voiceSeconds = 0.7f;
constexpr float winnerGlowScale = 2;
// Indexed by EPotName.
constexpr const char* potWords[] = {"", "main pot", "side pot", "main + side pot"};

constexpr const char* ownWinSounds[] = {"sounds/aj_positive7.mp3", "sounds/aj_positive8.mp3",
                                        "sounds/aj_26748343_positive9.mp3"};

// Seconds until the bets of a round have reached the pot.
constexpr float betsSeconds = 1.2f;

constexpr engine::Vec2 calloutPlace{0.55f, 0.8f};
constexpr engine::Size calloutBox{564, 168};
// The length of the callout's animation.
constexpr float calloutSeconds = 2.4f;
constexpr int64_t calloutPauseMs = 1000;
constexpr size_t longestLeaderName = 15;

// Seconds until a chime announces that the player has a good hand. By then, the strength meter has faded in.
constexpr float goodCardsSoundDelay = 3;

std::vector<int16_t> idsOf(const VADHandClass::CardSet& cards) {
    std::vector<int16_t> ids;
    for (const auto& card : cards)
        ids.push_back(card->id);
    return ids;
}

// Adds a line in smaller letters below the name of the hand.
void addSecondLine(ZvLabelWithBackground& toast, const std::string& text) {
    const auto line = ZvLabelWithBackground::create("csd_resources/ui/common/tile_black_depth.png", {20, 16, 20, 28},
                                                    24, "csd_resources/fonts/Roboto-Medium.ttf", 18, 3);
    line->setString(text);
    line->setLabelColor(engine::Color::white);
    line->setCascadeOpacity(true);
    line->setNormalizedPosition({0.5f, 0});
    toast.addChild(line);
}

std::string voiceForPlayerCount(int players) {
    if (players == 2)
        return "csd_resources/sounds_v2/voice_heads_up.mp3";
    if (players < 3 || players > 7)
        return "";
    return "csd_resources/sounds_v2/voice_" + Utils::intToString(players) + "_players.mp3";
}

std::string voiceForHand(const VADHandClass& result) {
    return GameText::getNameForResult(result) == "StraightFlush"
               ? "sounds/hand_ranking_voices/voice_straight_flush.mp3"
               : AssetPathHelper::getPathForHandRankingStatusSound(static_cast<int>(result.statusText));
}

} // namespace

struct PokerCardLayer::Winner {
    HandPtr hand;
    // The winner's result as the server sent it, or null if it sent none.
    HandPtr result;
    int64_t amount;
    ChipFlightPtr chips;
    // The pot that was won, if there are side pots.
    EPotName pot;
};

// Shows who has won, with which cards and how much. Players have won if they have more chips now than their seat shows.
// So call this before the seats are updated. If the server repeats a result, the seats already show the new chips, and
// nothing happens. The displayed amounts come from the server's result, since the difference may include changes from
// skipped states.
void PokerCardLayer::showWinnerAnimations() {
    const StatePtr state = currentState();
    if (!state || state->phase != PokerPhase::result)
        return;
    auto hands = state->getHands();
    std::stable_sort(hands.begin(), hands.end(),
                     [](const HandPtr& a, const HandPtr& b) { return a->getScore(0) > b->getScore(0); });

    const auto pots = PotNames::whereSidePotsWere(*state);
    std::vector<Winner> winners;
    std::vector<HandPtr> winningHands;
    for (const HandPtr& hand : hands) {
        ProfilePicSprite* seat = getProfilePicWithHandId(hand->id);
        if (!seat)
            continue;
        const HandPtr result = state->getscoreHand(hand->id);
        const int64_t gained = hand->balance - seat->moneyInHand;
        if (gained > 0 && (!result || result->balance > 0)) {
            const int64_t amount = result ? result->balance : gained;
            const auto pot = pots.find(hand->id);
            winners.push_back({hand, result, amount, result ? tableChips->keepShareInPot(amount, hand->id) : nullptr,
                               pot == pots.end() ? EPotName::NONE : pot->second});
            winningHands.push_back(hand);
        }
    }
    if (winners.empty())
        return;

    tableResult->tellResult([this, state, winners, winningHands] {
        int index = 0;
        for (const Winner& winner : winners) {
            if (!winner.result)
                continue;
            showWinner(*state, winner, winningHands, index,
                       static_cast<float>(index) * TableResult::getWinnerStep(winningHands.size()));
            ++index;
        }
    });
}

void PokerCardLayer::showWinner(const VADGameStateClass& state, const Winner& winner, const std::vector<HandPtr>& all,
                                int index, float delay) {
    const bool single = all.size() == 1;
    const bool isOwn = winner.hand->id == getOwnHandId();
    const bool showedCards = winner.result->statusText != StatusText::POKER_REMAINING;

    setPotVisible(false);
    showMoneyMoveAnimationV2(winner.amount, all, index, getProfilePicWithHandId(winner.hand->id), winner.chips);
    if (showedCards)
        nameWinningHand(state, winner,
                        single ? singleWinnerToast
                               : std::min(sharedWinToast, TableResult::getWinnerStep(all.size()) - toastFades),
                        delay);

    // Several winners are shown one after the other, but only a single winner is celebrated with a sound.
    std::string sound;
    if (single)
        sound = isOwn ? ownWinSounds[engine::random31() % std::size(ownWinSounds)] : "sounds/positive4.mp3";
    const bool isNamed = showedCards && AppSettings::getInstance().isInGameVoiceSoundOn();
    if (showedCards || state.getNumberOfPotentialBetters() == 1)
        tableResult->showWinnerLater(winner.hand->id, winnerGlowScale, delay, sound, isNamed ? voiceSeconds : 0);
}

void PokerCardLayer::nameWinningHand(const VADGameStateClass& state, const Winner& winner, float duration,
                                     float delay) {
    const VADHandClass& result = *winner.result;
    const auto kickers = ScoreCalculator::getKickerCards(state, result.id);
    std::string text = translated(GameText::getTextForResult(result));
    if (!kickers.empty())
        text += translated(kickers.size() == 1 ? ",  kicker:" : ",  kickers:");
    const engine::Size screen = AppConfig::Ins().screenSize;
    const auto upperSeatX = [this](int seat) { return getpositionForTableIndex(0, seat).x; };
    const float room = upperSeatX(4) - upperSeatX(3) - upperPlayersWidth;
    auto* toast = dynamic_cast<ZvLabelWithBackground*>(
        tableResult->nameHand(text, duration, delay, std::vector<uint16_t>(kickers.begin(), kickers.end()),
                              {toastPlace.x * screen.width, toastPlace.y * screen.height}));
    if (toast) {
        if (winner.pot != EPotName::NONE)
            addSecondLine(*toast,
                          shortAmount(winner.amount) + ", " + translated(potWords[static_cast<size_t>(winner.pot)]));
        toast->setScale(std::min(1.0f, room / toast->size().width));
    }
    if (AppSettings::getInstance().isInGameVoiceSoundOn())
        GameSoundManager::getInstance().playEffectAfterDelay(voiceForHand(result), toast, delay);

    // The five cards of the winning hand blink, while the winner's and the board's other cards are dimmed. The result
    // may have more than five, such as all cards of a flush's suit. The best ones are first.
    auto best = idsOf(result.getCardList(0));
    best.resize(std::min<size_t>(best.size(), 5));
    std::vector<int16_t> others;
    const HandPtr board = state.getHandById(VADHandClass::boardId);
    for (const auto& cards : {board ? board->getCardList(0) : VADHandClass::CardSet{}, winner.hand->getCardList(0)})
        for (const int16_t id : idsOf(cards))
            if (std::find(best.begin(), best.end(), id) == best.end())
                others.push_back(id);
    highlightOnceCardsWithIDs(best, others, 1, 1, delay);
}

void PokerCardLayer::showAllPlayerHandScoreTextOnEveryAllIn() {
    const StatePtr state = currentState();
    const bool isRunOut = state && state->phase == PokerPhase::runOut;
    // Keep the names of the hands until the next card of the board is face up.
    if (isRunOut && !tableCards->doCardsLieOpen())
        return;
    for (const auto& [seat, node] : handScoreTexts)
        node->setVisible(false);
    if (!isRunOut)
        return;

    // If the last bets are still flying into the pot, wait for them, since they would cross the names of the players'
    // hands.
    const StatePtr before = previousState();
    const bool areBetsUnderway = before && before->phase != PokerPhase::runOut;
    std::map<int, int64_t> scores;
    int64_t bestScore = -1;
    for (const HandPtr& hand : state->getPlayerHandList()) {
        const HandPtr result = hand->hasFolded() ? nullptr : PokerBot::getScoreHandForHandID(state, hand->id);
        if (!result)
            continue;
        const int seat = getRelativeTablePosIndex(gameManager, state, hand);
        engine::RefPtr<engine::Node>& node = handScoreTexts[seat];
        if (!node) {
            node = ZvUI::createNodeFromTessel("csd_resources/in_game_hand_ranking.csb");
            if (!node) {
                handScoreTexts.erase(seat);
                continue;
            }
            node->setPosition(getPositionForBetLabel(gameManager, state, hand, 0));
            node->setCascadeOpacity(true);
            addChild(node, betLabelZ);
        }
        ZvUI::setuiTextRecursive(node, "Text_1", GameText::getTextForResult(*result), false, true);
        ZvUI::translateAndFit(node);
        node->setVisible(true);
        node->stopAll();
        node->setOpacity(areBetsUnderway ? 0 : 255);
        if (areBetsUnderway)
            node->run(engine::sequence(engine::delay(betsSeconds), engine::fadeIn(0.3f)));
        scores[seat] = result->getScore(0);
        bestScore = std::max(bestScore, scores[seat]);
    }
    // All players with the best hand are marked as leading.
    for (const auto& [seat, score] : scores) {
        ZvUI::findAndSetNodeVisible(handScoreTexts[seat], "normal_bg", score < bestScore);
        ZvUI::findAndSetNodeVisible(handScoreTexts[seat], "winner_bg", score == bestScore);
    }
}

// After a betting round, the dealer announces how many players are left; between hands, who has the most chips.
void PokerCardLayer::showDealerChatMessage() {
    const auto state = std::dynamic_pointer_cast<PokerGameState>(currentState());
    const StatePtr before = previousState();
    const HandPtr board = state ? state->getHandById(VADHandClass::boardId) : nullptr;
    if (!board || !before || !before->getHandById(VADHandClass::boardId))
        return;

    const int players = state->getNumberOfNonFoldedHands();
    std::string text = getPlayerCountCallout(*state, players, board->getNumCards(0));
    const bool isCount = !text.empty();
    if (!isCount && board->getNumCards(0) == 0 && state->phase == PokerPhase::betweenHands)
        text = getChipLeaderCallout(*state);
    if (text.empty())
        return;
    lastCalloutTimeMs = tableMillis();
    UpperEdge::whenFree(this, UpperEdge::TABLE, calloutSeconds, [this, text, players, isCount] {
        // The number of players may be outdated: somebody may have folded while the callout was waiting for space.
        if (!isCount || currentState()->getNumberOfNonFoldedHands() == players)
            callOut(text, players);
    });
}

void PokerCardLayer::callOut(const std::string& text, int players) {
    const auto callout = ZvUI::getAnimatedNodeFromTessel("csd_resources/dealer_callout.csb", "animation0", false, true);
    if (callout) {
        auto* label = ZvUI::find<engine::Text>(callout, "text");
        LocalizationManager::getInstance().setFontAndStringForUIText(label, text);
        ZvAnimationUtils::changeFontSizeToFitRecursive(label, calloutBox);
        ZvUI::scaleToFitUITextUsingComExtension(label, false);
        callout->setName("dealer_callout");
        callout->setNormalizedPosition(calloutPlace);
        addChild(callout, flyingZ);
    }
    if (const std::string voice = voiceForPlayerCount(players);
        !voice.empty() && AppSettings::getInstance().isInGameVoiceSoundOn())
        GameSoundManager::getInstance().playEffect(voice);
}

// Returns the text that announces how many players are left, or an empty one if that isn't news.
std::string PokerCardLayer::getPlayerCountCallout(const PokerGameState& state, int players, int boardCards) {
    if (state.phase != PokerPhase::collecting)
        return "";
    const int earlier = std::exchange(lastCalloutPlayerCount, players);
    const bool isNews = boardCards == 0 || players < earlier;
    // Announce nothing if all cards of the board are dealt.
    if (players < 2 || boardCards > 4 || !isNews || tableMillis() - lastCalloutTimeMs <= calloutPauseMs)
        return "";
    return players == 2 ? translated("Heads Up")
                        : Utils::fillPlaceholders(translated("%s Players"), {std::to_string(players)});
}

std::string PokerCardLayer::getChipLeaderCallout(const PokerGameState& state) {
    const int64_t leader = state.getChipLeaderHandID();
    const auto clients = gameManager->getClientList();
    if (std::exchange(lastChipLeaderId, leader) == leader || leader < 1 || !clients->getClient(leader))
        return "";
    return Utils::fillPlaceholders(
        translated("%s is\nthe chip leader!"),
        {Utils::truncateStringToMaxLength(clients->getNameForClientId(leader), longestLeaderName, true)});
}

void PokerCardLayer::showGoodCardsInHandAnimation() {
    const HandPtr own = getOwnHand();
    if (!own)
        return;
    const auto light =
        ZvUI::getAnimatedNodeFromTessel("csd_resources/in_game_good_cards_anim.csb", "animation0", false, true);
    if (!light)
        return;
    light->setPosition(getPositionForHand(gameManager, currentState(), own, 0, 0, 2));
    addChild(light, 0);
    GameSoundManager::getInstance().playEffectAfterDelay("csd_resources/sounds_v2/star_animation_chimes.mp3", light,
                                                         goodCardsSoundDelay);
}
