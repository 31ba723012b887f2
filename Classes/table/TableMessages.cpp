#include "Classes/table/TableMessages.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/rewards/InGameGift.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/table/ChatUIHelper.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/TableSeats.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvLayer.h"
#include "engine/actions/Actions.h"
#include "engine/drawing/Sprite.h"
#include "engine/widgets/Button.h"

namespace {

constexpr const char* chatSound = "sounds/chat.mp3";
constexpr size_t longestChatLine = 50;
constexpr engine::Color likeTint{220, 220, 220, 255};

// Where messages start if the sender has no seat. The x positions are fractions of the screen's width. Messages of
// other players start to the side, so that they don't cover the player's cards.
constexpr float waitingPlayerY = 80;
constexpr float waitingPlayerX = 0.5f;
constexpr float otherWaitingPlayerX = 0.32f;

// The part of a gift's picture that is to the left of the receiver's gift button. The rest covers the button.
constexpr float giftX = 0.6f;
// How far the lower edge of a gift is above that of the receiver's picture, in units. The gift then covers neither the
// chips below nor the name above.
constexpr float giftHeight = 15;

} // namespace

TableMessages::TableMessages(ZvLayer& tableLayer, TableView& tableView, TableSeats& seats)
    : layer(tableLayer), view(tableView), tableSeats(seats) {}

std::optional<TableMessages::Sender> TableMessages::findSender(int64_t senderId) {
    const auto state = view.currentState();
    if (!state)
        return std::nullopt;
    const auto hand = state->getHandById(senderId);
    if (hand && tableSeats.getProfilePicWithHandId(senderId))
        return Sender{view.getSeatPoint(hand), "", view.getChatArea(hand)};
    // Players who wait for the next round have no seat yet. Their messages start at the lower edge.
    const float width = AppConfig::Ins().screenSize.width;
    if (senderId == view.getOwnHandId())
        return Sender{{width * waitingPlayerX, waitingPlayerY}, ""};
    return Sender{{width * otherWaitingPlayerX, waitingPlayerY},
                  view.getGameManager()->getClientList()->getNameForClientId(senderId)};
}

void TableMessages::onChatMessageFromServer(const std::string& text, int64_t senderId) {
    const auto sender = findSender(senderId);
    if (!sender)
        return;
    const std::string shownText =
        Utils::truncateStringToMaxLength(ChatUIHelper::inReadersLanguage(text), longestChatLine, true);
    if (senderId == view.getOwnHandId())
        SignalManager::onChatSentInGame(shownText);
    // Show no bubbles for old lines. After the player's return from another app or an outage of the network, these
    // lines arrive together, and their bubbles would pile up. The chat's history has all lines.
    if (view.getGameManager()->mayBeLate())
        return;
    GameSoundManager::getInstance().playEffect(chatSound);
    layer.addChild(ChatUIHelper::getChatBubble(sender->point, shownText, sender->name, sender->area),
                   TableView::flyingZ);
}

void TableMessages::onChatEmojiFromServer(int64_t emojiId, int64_t senderId) {
    const auto sender = findSender(senderId);
    if (!ChatUIHelper::isEmojiValid(emojiId) || !sender)
        return;
    if (senderId == view.getOwnHandId())
        SignalManager::onEmojiSentInGame(static_cast<int>(emojiId));
    if (view.getGameManager()->mayBeLate())
        return;
    GameSoundManager::getInstance().playEffect(chatSound);
    layer.addChild(ChatUIHelper::getChatBubbleForEmoji(sender->point, emojiId, sender->name), TableView::flyingZ);
}

void TableMessages::onGameLikeMessageFromServer(int64_t senderId, const std::vector<int64_t>& receiverIds) {
    const auto sender = findSender(senderId);
    if (!sender)
        return;
    for (const int64_t id : receiverIds) {
        const ProfilePicSprite* receiver = tableSeats.getProfilePicWithHandId(id);
        if (!receiver || !view.currentState()->getHandById(id))
            return;
        const auto like = engine::Sprite::create("csd_resources/ui/social/like_button2.png");
        if (!like)
            return;
        like->setColor(likeTint);
        like->setScale(0.5f);
        like->setPosition(sender->point);
        layer.addChild(like, TableView::flyingZ);
        like->run(
            engine::sequence(engine::moveTo(1, receiver->position()), engine::fadeOut(1.5f), engine::removeSelf()));
    }
}

void TableMessages::onInGameGiftFromServer(const std::shared_ptr<InGameGift>& gift, int64_t senderId,
                                           int64_t receiverId) {
    if (!view.getGameManager())
        return;
    if (senderId == view.getOwnHandId() && receiverId != senderId)
        SignalManager::onInGameGiftSent(gift->id);
    const auto sender = findSender(senderId);
    if (!sender)
        return;
    for (const ProfilePicSprite* seat : tableSeats.getProfilePics())
        if (receiverId == -1 || seat->handId == receiverId)
            showGiftMoveAnimation(*gift, sender->point, *seat);
}

void TableMessages::showGiftMoveAnimation(const InGameGift& gift, engine::Vec2 from, const ProfilePicSprite& receiver) {
    const auto picture = engine::Sprite::create(gift.getImagePath());
    if (!picture)
        return;
    picture->setScale(0.6f);
    picture->setPosition(from);
    picture->setOpacity(0);
    layer.addChild(picture);
    engine::Vec2 to = receiver.giftButton->toWorld({});
    const engine::Size size = picture->size() * picture->scale();
    picture->setAnchor({giftX, (to.y - receiver.toWorld({}).y - giftHeight) / size.height});
    // Keep the gift on the screen.
    to.x = std::clamp(to.x, size.width * giftX, AppConfig::Ins().screenSize.width - size.width * (1 - giftX));
    // If the receiver leaves, their gift disappears with them.
    picture->every(0, "receiver", [this, node = picture.get(), id = receiver.handId](float) {
        if (!tableSeats.getProfilePicWithHandId(id))
            node->removeFromParent();
    });
    picture->run(engine::sequence(engine::fadeIn(0.1f), engine::moveTo(1, to), engine::delay(5), engine::fadeOut(0.3f),
                                  engine::removeSelf()));
}
