/*
 * Creates emojis from scene files and the speech bubbles that contain text or an emoji. Both kinds
 * of bubble are made in the same order: the content is created and measured, the background is
 * sized around it, and the finished bubble is placed relative to the seat. The animation starts
 * last and ends by removing the bubble, so the caller only has to add it to a parent.
 */
#include "Classes/table/ChatUIHelper.h"

#include "Classes/social/SafeChatList.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/drawing/Label.h"
#include "engine/drawing/SliceSprite.h"
#include "engine/scenefile/Timeline.h"

namespace {

constexpr int64_t emojiCount = 7;
constexpr int64_t usualEmoji = 1;
constexpr float emojiSize = 150;
constexpr float emojiScale = 0.4f;
constexpr engine::Color emojiBubbleTint{218, 210, 225, 255};

constexpr const char* bubbleFont = "csd_resources/fonts/Arimo-Bold.ttf";
constexpr float fontSize = 20;
constexpr float longestLine = 200;
constexpr size_t longestName = 12;
// Space around the text, including the bubble's tail.
constexpr engine::Size textMargin{48, 60};
constexpr float textTop = 20;
// The same for a bubble whose tail is on its right.
constexpr engine::Size besideMargin{48, 43};
constexpr float tailWidth = 16;
// Distance from the bubble's upper edge to this tail.
constexpr float tailBelowTop = 33;
// Distance from the seat's centre to the tail.
constexpr float heightAboveSeat = 50;

std::string emojiFile(int64_t id) {
    return "csd_resources/ui/emojicsd/emoji_" + std::to_string(id) + ".csb";
}

// If the image can't be loaded, an empty sprite takes its place, so the callers can use the result
// without a check.
engine::RefPtr<engine::SliceSprite> makeBubble(const std::string& image, const engine::Rect& slice, engine::Size size) {
    auto bubble = engine::SliceSprite::create(image, slice);
    if (!bubble)
        bubble = engine::SliceSprite::create();
    bubble->setSize(size);
    return bubble;
}

engine::RefPtr<engine::Label> makeLine(const std::string& text) {
    LocalizationManager& texts = LocalizationManager::getInstance();
    const auto label = engine::Label::create(text, texts.getLocalizedFontFile(bubbleFont), fontSize);
    label->setColor(engine::Color::black);
    texts.setFontAndStringForUILabel(label, text);
    return label;
}

// Returns the sender's name as a prefix of the message.
std::string introduce(const std::string& name) {
    // "Asha" becomes "Asha: ", and an empty name gives no prefix at all.
    return name.empty() ? "" : Utils::truncateStringToMaxLength(name, longestName, true) + ": ";
}

// Pops up a bubble and removes it `stay` seconds after the animation.
void popUp(engine::Node* bubble, float stay) {
    bubble->setScale(0.7f);
    bubble->run(
        engine::sequence(engine::elasticOut(engine::scaleTo(2, 1), 0.4f), engine::delay(stay), engine::removeSelf()));
}

} // namespace

std::vector<int64_t> ChatUIHelper::getAvailableChatEmojiIDs() {
    return {1, 2, 3, 4, 5, 6};
}

bool ChatUIHelper::isEmojiValid(int64_t emojiId) {
    // Accepts 0 to 6. That is one more than the player is offered, since 0 isn't in the list
    // above.
    return emojiId >= 0 && emojiId < emojiCount;
}

engine::RefPtr<engine::Node> ChatUIHelper::getEmoji(int64_t emojiId, bool animate, float delay) {
    const std::string file = emojiFile(emojiId);
    // A missing scene file gives an empty node, so the result isn't null.
    auto emoji = ZvUI::createNodeFromTessel(file);
    if (!emoji)
        emoji = engine::Node::create();
    emoji->setNormalizedPosition({0.5f, 0.5f});
    // The callback runs after this function has returned, so it holds its own copy of the file
    // name.
    if (animate)
        emoji->run(engine::sequence(engine::delay(delay), engine::callWithNode([file](engine::Node* node) {
                                        if (const auto timeline = engine::Timeline::create(file)) {
                                            timeline->play("anim", true);
                                            node->run(timeline);
                                        }
                                    })));
    return emoji;
}

std::string ChatUIHelper::inReadersLanguage(const std::string& line) {
    const std::string phrase = SafeChatList::getInstance()->findPhrase(line);
    return phrase.empty() ? line : translated(phrase);
}

engine::RefPtr<engine::Node> ChatUIHelper::getChatBubble(engine::Vec2 point, const std::string& text,
                                                         const std::string& name, engine::Rect area) {
    const engine::Size screen = AppConfig::Ins().screenSize;
    if (area == engine::Rect{})
        area = {0, 0, screen.width, screen.height};
    // An area that ends at x = 300 is beside a seat at 350. The whole screen never is beside a
    // point on it.
    const bool isBeside = area.right() < point.x;
    const engine::Size margin = isBeside ? besideMargin : textMargin;
    const auto label = makeLine(introduce(name) + text);
    label->setAlign(engine::EAlign::CENTER);
    // The width must be limited before the label is measured below, because wrapping changes its
    // height. An area 180 wide with a margin of 48 leaves 132.
    label->setMaxWidth(std::min(longestLine, area.width - margin.width));
    label->setAnchor({0.5f, 1});

    const engine::Size size{label->size().width + margin.width, label->size().height + margin.height};
    const auto bubble = isBeside ? makeBubble("chat/chat_bubble_right.png", {14, 46, 30, 6}, size)
                                 : makeBubble("chat/chat_bubble2.png", {13, 25, 119, 10}, size);
    // The y of the bubble's upper edge. Beside the seat, it puts the tail level with the point.
    // Otherwise the lower edge is 50 above the point: with point.y = 200 and a height of 84, the
    // top is at 334.
    const float top = isBeside ? point.y + tailBelowTop : point.y + heightAboveSeat + size.height;
    // Keeps the bubble inside the area. A bubble 168 wide for a seat at x = 20 moves to x = 84 on
    // the screen. If the area is too small, the left and lower edges win, because the maximum is
    // applied last.
    bubble->setPosition(std::max(area.x + size.width / 2, std::min(point.x, area.right() - size.width / 2)),
                        std::max(area.y + size.height / 2, std::min(top, area.top()) - size.height / 2));
    // Centres the text on the part without the tail: in a width of 168, x is 76 with the tail on
    // the right and 84 otherwise.
    label->setPosition((size.width - (isBeside ? tailWidth : 0)) / 2, size.height - textTop);
    bubble->addChild(label);
    addAnimationToChatBubble(bubble);
    return bubble;
}

engine::RefPtr<engine::Node> ChatUIHelper::getChatBubbleForEmoji(engine::Vec2 point, int64_t emojiId,
                                                                 const std::string& name) {
    // An unknown emoji from another player is replaced by the usual one.
    const auto emoji = getEmoji(isEmojiValid(emojiId) ? emojiId : usualEmoji, true, 0);
    emoji->setScale(emojiScale);

    constexpr float inner = emojiSize * emojiScale;
    const auto sender = name.empty() ? nullptr : makeLine(introduce(name));
    const float nameWidth = sender ? sender->size().width : 0;
    // The emoji takes 150 * 0.4 = 60. A bubble without a name is thus 90 by 90, and a name 70 wide
    // makes it 160 by 90.
    const engine::Size size{nameWidth + inner + 30, inner + 30};
    const auto bubble = makeBubble("chat/chat_bubble3.png", {19, 26, 56, 8}, size);
    bubble->setColor(emojiBubbleTint);
    // The tint is for the background only and must not colour the emoji and the name.
    bubble->setCascadeColor(false);
    bubble->setPosition(point.x, point.y + size.height / 2);
    // In the bubble of 160, the emoji's centre is at x = 115 and the name's at 50, so the name
    // ends at 85, where the emoji begins.
    emoji->setPosition((size.width + nameWidth) / 2, size.height - 10 - inner / 2);
    bubble->addChild(emoji);
    if (sender) {
        sender->setPosition((size.width - inner) / 2, emoji->position().y);
        bubble->addChild(sender);
    }
    addAnimationToEmojiBubble(bubble);
    return bubble;
}

void ChatUIHelper::addAnimationToChatBubble(engine::Node* bubble) {
    popUp(bubble, 0);
}

void ChatUIHelper::addAnimationToEmojiBubble(engine::Node* bubble) {
    popUp(bubble, 3);
}
