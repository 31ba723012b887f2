#include "Classes/cards/VADGameStateClass.h"
#include "Classes/rewards/InGameGift.h"
#include "Classes/rooms/Phases.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/social/SocialUserInfoPopupV2.h"
#include "Classes/table/CardLayer.h"
#include "Classes/table/ChatUIHelper.h"
#include "Classes/table/ChipLabel.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/InGameGiftPopup.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "Classes/world_tour/FameSystemUIHelper.h"
#include "app_core/content/CDNAssetManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvLabelWithBackground.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrency.h"
#include "engine/actions/Actions.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Files.h"
#include "engine/scenefile/Timeline.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"

namespace {

constexpr const char* shuffleFile = "csd_resources/ingame_anim_shuffle_card.csb";
constexpr const char* foldFile = "csd_resources/ingame_anim_fold_cards.csb";
constexpr const char* allInFile = "csd_resources/game_room_animation2/layer_all_in_chips_fast.csb";
constexpr const char* winnerFile = "csd_resources/ingame_anim_winner2.csb";
constexpr const char* levelUpFile = "csd_resources/fame_anim_ingame_levelup.csb";
constexpr const char* usualAnimation = "animation0";

constexpr const char* shuffleSound = "csd_resources/sounds_v2/riffle_shuffle_v2.mp3";
constexpr const char* foldSound = "sounds/fold.mp3";
constexpr const char* chatSound = "sounds/chat.mp3";

constexpr const char* winnerNode = "user_winner_animation_node";
constexpr int32_t shufflingPhases[] = {PokerPhase::betweenHands, TeenPattiPhase::betweenRounds};

// The player's own effects start next to their picture, at its position on a table with seven seats.
constexpr int ownEffectSeats = 7;
constexpr engine::Vec2 allInOffset{100, -50};
constexpr float effectDelay = 0.1f;

constexpr float waitingPlayerY = 80;
// Where messages start if the sender has no seat, as fractions of the screen's width. Those of other players start to
// the side, so that they don't cover the player's cards.
constexpr float waitingPlayerX = 0.5f;
constexpr float otherWaitingPlayerX = 0.32f;

constexpr engine::Color likeTint{220, 220, 220, 255};
constexpr size_t longestChatLine = 50;
constexpr uint8_t dimmedCard = 50;
// Seconds before the new fame badge appears, so that the player can see the round's result first.
constexpr float levelUpDelay = 6;
// Seconds for which each winner of a pot is shown, and the limit for all winners together.
constexpr float winnerStep = 4.5f;
constexpr float allWinners = 9;
// The next part of the pot starts to fly after this fraction of the time between two winners, a little before its
// winner is announced.
constexpr float flightShare = 0.89f;
// Horizontal distance from the pot's centre to where chips land. Chips from the right land on the right of the amount,
// all others on the heap at its left.
constexpr float leftOfPot = -110;
constexpr float rightOfPot = 125;
// A winner's part of the pot flies to their seat, and shrinks to the size of a bet on the way. If it ends to the right
// of the seat, it's moved further right by besideCards, a fraction of the screen's width. Otherwise it would cover the
// cards.
constexpr float paidScale = 0.7f;
constexpr float besideCards = 0.045f;
// The easing keeps the amount readable for most of the fade.
constexpr float lateFade = 4;

engine::ActionPtr tell(const ChipFlightPtr& chips, ChipFlight::EState state) {
    return engine::call([chips, state] {
        if (chips)
            chips->state = state;
    });
}

// Moves a node to a point, waits and removes it. Chips don't fade in, since they were already visible where they start.
void fly(engine::Node* node, engine::Vec2 to, float delay, float hold, float fade,
         const ChipFlightPtr& chips = nullptr) {
    node->setOpacity(0);
    node->run(engine::sequence(engine::delay(delay), tell(chips, ChipFlight::FLIES), engine::fadeIn(chips ? 0 : 0.1f),
                               engine::moveTo(1, to), tell(chips, ChipFlight::HAS_LANDED), engine::delay(hold),
                               engine::fadeOut(fade), engine::removeSelf()));
}

} // namespace

void CardLayer::onEnter() {
    if (gameManager) {
        userActionConnection = gameManager->onUserActionSent.connect(
            [this](VadBetActionClass::ActionType action) { onUserAction(action); });
        localBetConnection = gameManager->onLocalBetChanged.connect([this] {
            updateBetLabels();
            updatePlayersUI();
        });
        handStrengthConnection =
            gameManager->onHandStrengthRefreshed.connect([this] { showGoodCardsInHandAnimation(); });
    }
    currencyConnection = SignalManager::currencyBalanceChangedSignal.connect(
        [this](ECurrency currency, int64_t, int64_t, int oldLevel, int newLevel, ECurrencySource, int64_t) {
            if (currency == ECurrency::FAMEPOINTS && oldLevel >= 1 && newLevel > oldLevel)
                showFamePointLevelUpAnimation(oldLevel, newLevel);
        });
    BaseSceneManager::getInst()->purgeTextures();
    ZvLayer::onEnter();
    startUpdates();
}

void CardLayer::onExit() {
    ZvLayer::onExit();
    stopUpdates();
}

void CardLayer::onUserAction(VadBetActionClass::ActionType action) {
    using ActionType = VadBetActionClass::ActionType;
    // These do not end the player's turn.
    constexpr ActionType ignored[] = {ActionType::NONE, ActionType::HIT, ActionType::CHANGE_BET_AMOUNT,
                                      ActionType::SEE};
    if (std::ranges::find(ignored, action) != std::end(ignored))
        return;
    disableTimerForClientHand();
    const engine::Vec2 own = getFoldAnimationPositionForTableIndex(ownEffectSeats, 0);
    if (action == ActionType::ALLIN)
        doShowAllInAnimation(own + allInOffset);
    else if (action == ActionType::FOLD)
        showFoldAnimation(own);
}

// Cards

void CardLayer::useDownloadedCardBack(engine::Node* root) const {
    const std::string path = CDNAssetManager::getInstance().replacePathWithDownloadedPath(cardBackImage);
    if (path != cardBackImage && engine::files::exists(path))
        ZvUI::setuiImageTextureByFilePathRecursive(root, cardBackImage, path, true);
}

void CardLayer::showCardShuffleAnimation() {
    const StatePtr state = currentState();
    if (!state || std::ranges::find(shufflingPhases, state->phase) == std::end(shufflingPhases))
        return;
    // While a player waits alone, the server repeats this state at each attempt to start a round.
    if (const StatePtr before = gameManager->previousGameState; before && before->phase == state->phase)
        return;
    if (!state->getHandById(VADHandClass::deckId) || !state->getHandById(VADHandClass::boardId))
        return;
    if (!shuffleAnimNode && engine::files::exists(shuffleFile)) {
        shuffleAnimNode = ZvUI::createNodeFromTessel(shuffleFile);
        shuffleAnimTimeline = engine::Timeline::create(shuffleFile);
        if (shuffleAnimNode && shuffleAnimTimeline) {
            useDownloadedCardBack(shuffleAnimNode);
            shuffleAnimNode->setPosition(getReferencePoint(VADHandClass::deckId).x,
                                         getReferencePoint(VADHandClass::boardId).y);
            addChild(shuffleAnimNode);
            shuffleAnimNode->run(shuffleAnimTimeline);
        }
    }
    if (!shuffleAnimNode || !shuffleAnimTimeline)
        return;
    setPotVisible(false);
    shuffleAnimNode->setVisible(true);
    shuffleAnimNode->run(engine::sequence(engine::delay(1), engine::call([timeline = shuffleAnimTimeline] {
                                              timeline->play(usualAnimation);
                                              GameSoundManager::getInstance().playEffect(shuffleSound);
                                          })));
}

void CardLayer::showFoldAnimation(engine::Vec2 from) {
    GameSoundManager::getInstance().playEffect(foldSound);
    const StatePtr state = currentState();
    if (!state || !state->getHandById(VADHandClass::deckId) || !state->getHandById(VADHandClass::boardId))
        return;
    const engine::Vec2 way = getReferencePoint(VADHandClass::boardId) - from;
    const float degrees = std::atan2(way.y, way.x) * -57.296f + 90;
    run(engine::sequence(engine::delay(effectDelay), engine::call([this, from, degrees] {
                             const auto cards = ZvUI::getAnimatedNodeFromTessel(foldFile, usualAnimation, false, true);
                             if (!cards)
                                 return;
                             useDownloadedCardBack(cards);
                             cards->setPosition(from);
                             cards->setScale(0.3f);
                             cards->setRotation(degrees);
                             addChild(cards, flyingZ);
                         })));
}

void CardLayer::doShowAllInAnimation(engine::Vec2 at) {
    GameSoundManager::getInstance().playEffect(foldSound);
    const StatePtr state = currentState();
    if (!state || !state->getHandById(VADHandClass::deckId) || !state->getHandById(VADHandClass::boardId))
        return;
    run(engine::sequence(engine::delay(effectDelay), engine::call([this, at] {
                             const auto chips = ZvUI::getAnimatedNodeFromTessel(allInFile, usualAnimation, false, true);
                             if (!chips)
                                 return;
                             chips->setPosition(at);
                             addChild(chips, effectZ);
                         })));
}

void CardLayer::highlightOnceCardsWithIDs(const std::vector<int16_t>& cardIds, const std::vector<int16_t>& dimmedIds,
                                          float fadeTime, int times, float delay) {
    const auto contains = [](const std::vector<int16_t>& ids, int id) {
        return std::ranges::find(ids, id) != ids.end();
    };
    for (const auto& child : cardsNode->children()) {
        auto* card = dynamic_cast<CardSprite*>(child.get());
        if (card && contains(cardIds, card->tag()))
            card->highLightOnce(delay, fadeTime, times);
        else if (card && contains(dimmedIds, card->tag()))
            card->unhighlightOnce(dimmedCard, delay, 0.1f, 2 * fadeTime * static_cast<float>(times));
    }
}

void CardLayer::highlightConstantCardsWithIDs(const std::vector<int16_t>& cardIds) {
    for (const auto& child : cardsNode->children()) {
        auto* card = dynamic_cast<CardSprite*>(child.get());
        if (card && std::ranges::find(cardIds, card->getCardId()) != cardIds.end())
            card->highLightConstant();
        else if (card)
            card->stopHighLightConstant();
    }
}

// Winners and their chips

void CardLayer::showWinnerAnimationOnProfile(ProfilePicSprite* seat, float scale) {
    if (!seat || !engine::files::exists(winnerFile))
        return;
    engine::Node* glow = seat->child(winnerNode);
    if (!glow) {
        const auto fresh = ZvUI::createNodeFromTessel(winnerFile);
        if (!fresh)
            return;
        fresh->setNormalizedPosition({0.5f, 0.5f});
        fresh->setName(winnerNode);
        seat->addChild(fresh, -1);
        glow = fresh;
    }
    if (!winnerAnimTimeline)
        winnerAnimTimeline = engine::Timeline::create(winnerFile);
    keepForResult(glow);
    glow->setScale(scale);
    glow->setVisible(true);
    const auto timeline = engine::as<engine::Timeline>(winnerAnimTimeline->clone());
    timeline->onEnd(usualAnimation, [glow] { glow->setVisible(false); });
    timeline->play(usualAnimation);
    glow->run(timeline);
}

void CardLayer::showWinnerLater(int64_t handId, float scale, float delay, const std::string& sound, float soundDelay) {
    run(engine::sequence(engine::delay(delay), engine::call([this, handId, scale] {
                             showWinnerAnimationOnProfile(getProfilePicWithHandId(handId), scale);
                         }),
                         engine::delay(soundDelay), engine::call([sound] {
                             if (!sound.empty())
                                 GameSoundManager::getInstance().playEffect(sound);
                         })));
}

void CardLayer::showMoneyMoveAnimation(int64_t amount, engine::Vec2 from, engine::Vec2 to, float delay,
                                       engine::Color color, float hold, const ChipFlightPtr& chips) {
    const auto label = createFlyingChipLabel();
    label->setLabelColor(color);
    label->setString(Ecurrency_amountToShortString(amount, ECurrency::COIN, false));
    if (const StatePtr state = currentState())
        layHeapBeside(*label, amount, state->smallBlindOrBoot);
    label->setName("flying_chips");
    label->setPosition(from);
    label->setCascadeOpacity(true);
    addChild(label, flyingZ);
    // Bets fade faster, since several can land at the same place, where they would be unreadable.
    fly(label, to, delay, hold, chips ? 0.3f : 0.7f, chips);
}

engine::Vec2 CardLayer::getChipPoint(ChipPlace where) {
    if (where.kind == ChipPlace::POT)
        return getReferencePoint(VADHandClass::potId);
    if (const ProfilePicSprite* seat = getProfilePicWithHandId(where.handId); seat && where.kind == ChipPlace::STACK)
        return seat->position() - engine::Vec2{0, seat->boundingBox().height / 2};
    const HandPtr hand = currentState()->getHandById(where.handId);
    return hand ? getPositionForBetLabel(gameManager, currentState(), hand, 0) : engine::Vec2{};
}

void CardLayer::moveChips(int64_t amount, ChipPlace from, ChipPlace to, float delay) {
    if (amount <= 0)
        return;
    const engine::Vec2 start = getChipPoint(from);
    engine::Vec2 end = getChipPoint(to);
    if (to.kind == ChipPlace::POT)
        end.x += start.x > end.x + rightOfPot / 2 ? rightOfPot : leftOfPot;
    showMoneyMoveAnimation(amount, start, end, delay, engine::Color::white, 0, chipFlights.add(amount, from, to));
}

ChipFlightPtr CardLayer::keepShareInPot(int64_t amount, int64_t winnerId) {
    return chipFlights.add(amount, {ChipPlace::POT}, {ChipPlace::STACK, winnerId});
}

float CardLayer::getWinnerStep(size_t winners) {
    return std::min(winnerStep, allWinners / static_cast<float>(std::max<size_t>(winners, 1)));
}

void CardLayer::showMoneyMoveAnimationV2(int64_t amount, const std::vector<HandPtr>& winners, int index,
                                         ProfilePicSprite* winnerSeat, const ChipFlightPtr& chips) {
    const StatePtr state = currentState();
    if (!state || !winnerSeat || winners.empty())
        return;
    const auto holder = createPotHolder(amount, 0, false);
    if (!holder)
        return;
    updateChipHeap(addChipHeap(*holder), amount);
    const engine::Vec2 pot = getReferencePoint(VADHandClass::potId);
    const float width = holder->size().width;
    const auto fromMiddle = static_cast<float>(index) - static_cast<float>(winners.size() - 1) / 2;
    const float firstWait = winners.size() > 1 ? 0.3f : 0;
    // End in front of the winner, where their bets were. On their picture it would cover the winning cards.
    const HandPtr winner = state->getHandById(winnerSeat->handId);
    engine::Vec2 end = winner ? getPositionForBetLabel(gameManager, state, winner, 0) : winnerSeat->position();
    if (end.x > winnerSeat->position().x + 1)
        end.x += besideCards * AppConfig::Ins().screenSize.width;
    holder->setName("pot_share");
    holder->setPosition(pot);
    addChild(holder, flyingZ);
    keepForResult(holder);
    if (chips)
        chips->state = ChipFlight::FLIES;
    holder->run(engine::sequence(
        engine::moveTo(0.3f, {pot.x + width * fromMiddle, pot.y}),
        engine::delay(index == 0 ? firstWait : static_cast<float>(index) * flightShare * getWinnerStep(winners.size())),
        engine::together(engine::moveTo(1, end), engine::scaleTo(1, paidScale)), tell(chips, ChipFlight::HAS_LANDED),
        engine::easeIn(engine::fadeOut(1), lateFade), engine::removeSelf()));
}

void CardLayer::showFamePointLevelUpAnimation(int oldLevel, int newLevel) {
    fameLevelUpRunning = true;
    const auto showFinalBadge = [this] {
        fameLevelUpRunning = false;
        if (ProfilePicSprite* seat = gameManager ? getProfilePicWithHandId(getOwnHandId()) : nullptr)
            seat->setFameBadgeVisible(true);
        updateMyFamePointsLevel();
    };
    run(engine::sequence(engine::delay(levelUpDelay), engine::call([this, oldLevel, newLevel, showFinalBadge] {
                             ProfilePicSprite* seat = gameManager ? getProfilePicWithHandId(getOwnHandId()) : nullptr;
                             const engine::Node* badge = seat ? seat->majorFameBadge : nullptr;
                             const auto animation =
                                 badge ? ZvUI::getAnimatedNodeFromTessel(levelUpFile, "animation_level_up", false, true,
                                                                         showFinalBadge)
                                       : nullptr;
                             if (!animation)
                                 return showFinalBadge();
                             seat->setFameBadgeVisible(false);
                             animation->setPosition(badge->parent()->toWorld(badge->boundingBox().center()));
                             FameSystemUIHelper& fame = FameSystemUIHelper::getInstance();
                             fame.updateBadgeImageInNode(ZvUI::findNodeWithName(animation, "Panel_OldBadge"), oldLevel,
                                                         true, false, false, false);
                             fame.updateBadgeImageInNode(ZvUI::findNodeWithName(animation, "Panel_NewBadge"), newLevel,
                                                         true, false, false, false);
                             addChild(animation, effectZ);
                         })));
}

// Taps on the seats

void CardLayer::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED || !currentState())
        return;
    if (const auto* seat = dynamic_cast<ProfilePicSprite*>(sender->parent()))
        if (const auto client = gameManager->getClientList()->getClient(seat->handId))
            SocialUserInfoPopupV2::show(EUserProfilePopupType::AT_THE_TABLE, client->userId, nullptr, client);
    ZvLayer::click(sender, phase);
}

void CardLayer::giftButtonClicked(engine::Widget* sender) {
    const auto* seat = dynamic_cast<ProfilePicSprite*>(sender->parent());
    if (const auto client = seat && gameManager ? gameManager->getClientList()->getClient(seat->handId) : nullptr)
        InGameGiftPopup::show(client);
}

// Chat, likes and gifts

std::optional<CardLayer::Sender> CardLayer::findSender(int64_t senderId) {
    const StatePtr state = currentState();
    if (!state)
        return std::nullopt;
    const HandPtr hand = state->getHandById(senderId);
    if (hand && getProfilePicWithHandId(senderId))
        return Sender{getSeatPoint(hand), ""};
    // Players who wait for the next round have no seat yet. Their messages start at the lower edge.
    const float width = AppConfig::Ins().screenSize.width;
    if (senderId == getOwnHandId())
        return Sender{{width * waitingPlayerX, waitingPlayerY}, ""};
    return Sender{{width * otherWaitingPlayerX, waitingPlayerY},
                  gameManager->getClientList()->getNameForClientId(senderId)};
}

void CardLayer::onChatMessageFromServer(const std::string& text, int64_t senderId) {
    const auto sender = findSender(senderId);
    if (!sender)
        return;
    GameSoundManager::getInstance().playEffect(chatSound);
    const std::string shownText =
        Utils::truncateStringToMaxLength(ChatUIHelper::inReadersLanguage(text), longestChatLine, true);
    if (senderId == getOwnHandId())
        SignalManager::onChatSentInGame(shownText);
    addChild(ChatUIHelper::getChatBubble(sender->point, shownText, sender->name), flyingZ);
}

void CardLayer::onChatEmojiFromServer(int64_t emojiId, int64_t senderId, int64_t) {
    const auto sender = findSender(senderId);
    if (!ChatUIHelper::isEmojiValid(emojiId) || !sender)
        return;
    GameSoundManager::getInstance().playEffect(chatSound);
    if (senderId == getOwnHandId())
        SignalManager::onEmojiSentInGame(static_cast<int>(emojiId));
    addChild(ChatUIHelper::getChatBubbleForEmoji(sender->point, emojiId, sender->name), flyingZ);
}

void CardLayer::onGameLikeMessageFromServer(int64_t senderId, const std::vector<int64_t>& receiverIds) {
    const auto sender = findSender(senderId);
    if (!sender)
        return;
    for (const int64_t id : receiverIds) {
        const ProfilePicSprite* receiver = getProfilePicWithHandId(id);
        if (!receiver || !currentState()->getHandById(id))
            return;
        const auto like = engine::Sprite::create("csd_resources/ui/social/like_button2.png");
        if (!like)
            return;
        like->setColor(likeTint);
        like->setScale(0.5f);
        like->setPosition(sender->point);
        addChild(like, flyingZ);
        like->run(
            engine::sequence(engine::moveTo(1, receiver->position()), engine::fadeOut(1.5f), engine::removeSelf()));
    }
}

void CardLayer::onInGameGiftFromServer(const std::shared_ptr<InGameGift>& gift, int64_t senderId, int64_t receiverId) {
    if (!gameManager)
        return;
    if (senderId == getOwnHandId() && receiverId != senderId)
        SignalManager::onInGameGiftSent(gift->id);
    const auto sender = findSender(senderId);
    if (!sender)
        return;
    for (const ProfilePicSprite* seat : profilePics)
        if (receiverId == -1 || seat->handId == receiverId)
            showGiftMoveAnimation(gift, sender->point, seat->giftButton->toWorld({}), 0);
}

void CardLayer::showGiftMoveAnimation(const std::shared_ptr<InGameGift>& gift, engine::Vec2 from, engine::Vec2 to,
                                      float delay) {
    const auto picture = engine::Sprite::create(gift->getImagePath());
    if (!picture)
        return;
    picture->setScale(0.6f);
    picture->setPosition(from);
    addChild(picture);
    fly(picture, to, delay, 5, 0.3f);
}
