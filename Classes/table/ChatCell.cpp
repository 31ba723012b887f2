#include "Classes/table/ChatCell.h"

#include "Classes/table/ChatListPopup.h"
#include "app_core/LocalizationManager.h"
#include "app_core/Utils.h"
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
constexpr engine::Vec2 start{10, 50};
// What the message may take of the width, the name included.
constexpr float messageShare = 0.93f;

} // namespace

void ChatCell::init(const ChatHistoryObject& entry) {
    removeAllChildren();
    LocalizationManager& texts = LocalizationManager::getInstance();

    const auto name = engine::Text::create("", font, fontSize);
    texts.setFontAndStringForUIText(name, Utils::truncateStringToMaxLength(entry.sender, longestName, false) + ": ");
    ZvAnimationUtils::changeFontSizeToFitRecursive(name, nameBox);
    name->setColor(nameColor);
    name->setPosition(start.x + name->size().width / 2, start.y);
    addChild(name);

    // A phrase that was sent in another language is read in the player's own.
    const std::string text = Utils::truncateStringToMaxLength(
        texts.getTranslationFor(texts.getInverseTranslationFor(entry.text)), longestMessage, true);
    const auto message = engine::Label::create(text, texts.getLocalizedFontFile(font), fontSize);
    texts.setFontAndStringForUILabel(message, text);
    message->setAlign(engine::EAlign::LEFT);
    message->setGrowHeight(true);
    message->setDimensions({messageShare * size().width - name->size().width, 0});
    message->setColor(messageColor);
    message->setPosition(start.x + name->size().width + message->size().width / 2, start.y);
    addChild(message);
}
