/*
 * Builds a chat row from a sender name and the wrapped message beside it. Both entry points go
 * through Line, which creates and measures the two widgets. sizeFor keeps only the size, while
 * init builds them again and adds them to the cell. Both need the same entry and smallest size, or
 * the row's height won't match its content.
 */
#include "Classes/table/ChatCell.h"

#include "Classes/table/ChatListPopup.h"
#include "Classes/table/ChatUIHelper.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "engine/drawing/Label.h"
#include "engine/widgets/Text.h"

namespace {

constexpr const char* font = "csd_resources/fonts/Roboto-Regular.ttf";
constexpr float fontSize = 20;
constexpr size_t longestName = 10;
constexpr size_t longestMessage = 100;
constexpr engine::Size nameBox{150, 25};
constexpr engine::Color nameColor{203, 203, 203, 255};
constexpr engine::Color messageColor{255, 243, 147, 255};
constexpr float leftMargin = 10;
// Space above and below a long message.
constexpr float rowMargin = 6;
// Fraction of the width for the message, including the name.
constexpr float messageShare = 0.93f;

struct Line {
    // The name is fitted first, because its final width decides how much is left for the message.
    Line(const ChatHistoryObject& entry, float width) : name(engine::Text::create("", font, fontSize)) {
        LocalizationManager& texts = LocalizationManager::getInstance();
        texts.setFontAndStringForUIText(name,
                                        Utils::truncateStringToMaxLength(entry.sender, longestName, false) + ": ");
        ZvAnimationUtils::changeFontSizeToFitRecursive(name, nameBox);
        name->setColor(nameColor);

        // Translate before cutting, so that the phrase lookup sees the whole text.
        const std::string text =
            Utils::truncateStringToMaxLength(ChatUIHelper::inReadersLanguage(entry.text), longestMessage, true);
        message = engine::Label::create(text, texts.getLocalizedFontFile(font), fontSize);
        texts.setFontAndStringForUILabel(message, text);
        message->setGrowHeight(true);
        // In a row 500 wide, a name of 80 leaves 465 - 80 = 385 for the message.
        message->setDimensions({messageShare * width - name->size().width, 0});
        message->setColor(messageColor);
    }
    engine::Size sizeWithin(engine::Size smallest) const {
        // With a minimum of 50, a message 24 high stays at 50, and one 60 high gives 72.
        return {smallest.width, std::max(smallest.height, message->size().height + 2 * rowMargin)};
    }

    engine::RefPtr<engine::Text> name;
    engine::RefPtr<engine::Label> message;
};

} // namespace

engine::Size ChatCell::sizeFor(const ChatHistoryObject& entry, engine::Size smallest) {
    return Line(entry, smallest.width).sizeWithin(smallest);
}

void ChatCell::init(const ChatHistoryObject& entry, engine::Size smallest) {
    removeAllChildren();
    const Line line(entry, smallest.width);
    setSize(line.sizeWithin(smallest));
    const float nameWidth = line.name->size().width;
    const float middle = size().height / 2;
    // Positions are centres: a name 60 wide sits at x = 40, and a message 300 wide at 220.
    line.name->setPosition(leftMargin + nameWidth / 2, middle);
    line.message->setPosition(leftMargin + nameWidth + line.message->size().width / 2, middle);
    addChild(line.name);
    addChild(line.message);
}
