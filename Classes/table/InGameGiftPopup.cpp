#include "Classes/table/InGameGiftPopup.h"

#include "Classes/rewards/InGameGift.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/table/GameManager.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrency.h"
#include "engine/drawing/Label.h"
#include "engine/drawing/Sprite.h"
#include "engine/widgets/ScrollView.h"

namespace {

constexpr uint8_t dimmerOpacity = 150;
constexpr int columns = 5;
constexpr int everybody = -1;

constexpr engine::Vec2 picturePlace{0.5f, 0.65f};
constexpr float pictureScale = 0.8f;
constexpr const char* tickName = "tick_mark";
constexpr engine::Vec2 tickPlace{0.75f, 0.75f};
constexpr float tickScale = 0.6f;
constexpr const char* priceFont = "csd_resources/fonts/Roboto-Regular.ttf";
constexpr float priceSize = 28;
constexpr float priceAbove = 10;
constexpr engine::Color freeColor{150, 232, 165, 255};
constexpr float shineScale = 1;

} // namespace

engine::RefPtr<InGameGiftPopup> InGameGiftPopup::show(const std::shared_ptr<ClientInfo>& target) {
    return PopupManager::open(create(target), PopupIDs::UNKNOWN);
}

engine::RefPtr<InGameGiftPopup> InGameGiftPopup::create(const std::shared_ptr<ClientInfo>& target) {
    const auto popup = engine::make<InGameGiftPopup>();
    return popup->init(target) ? popup : nullptr;
}

bool InGameGiftPopup::init(const std::shared_ptr<ClientInfo>& target) {
    targetClient = target;
    if (!initWithFile("csd_resources/InGameGiftPopup.csb", dimmerOpacity, {"send", "send_to_all"}))
        return false;
    addGifts();
    return true;
}

void InGameGiftPopup::addGifts() {
    auto* list = ZvUI::find<engine::ScrollView>(bgNode, "scroll_view");
    const engine::RefPtr<engine::Widget> sample(ZvUI::find<engine::Widget>(list, "gift_button"));
    if (!sample)
        return;
    sample->removeFromParent();

    const InGameGift::Gifts gifts = InGameGift::getGiftMap();
    const engine::Size cell = sample->size();
    const float width = list->size().width;
    const float gap = (width - columns * cell.width) / columns;
    const size_t rows = (gifts.size() + columns - 1) / columns;
    list->setInnerSize({width, (cell.height + gap) * static_cast<float>(rows)});
    const float top = list->innerSize().height;

    int count = 0;
    for (const auto& [id, gift] : gifts) {
        const auto [row, column] = std::div(count, columns);
        const auto button = makeCell(*sample, *gift);
        button->setPosition((static_cast<float>(column) + 0.5f) * (cell.width + gap),
                            top - (static_cast<float>(row) + 0.5f) * (cell.height + gap));
        list->addChild(button);
        ++count;
    }
}

engine::RefPtr<engine::Widget> InGameGiftPopup::makeCell(const engine::Widget& sample, const InGameGift& gift) {
    const auto cell = sample.clone();
    cell->setName("gift_" + std::to_string(gift.id));
    cell->setTag(gift.id);
    cell->onClick([this](engine::Widget* sender) { giftClicked(sender); });
    const auto add = [&](const std::string& image, engine::Vec2 at, float scale) {
        const auto sprite = engine::Sprite::create(image);
        if (sprite) {
            sprite->setNormalizedPosition(at);
            sprite->setScale(scale);
            cell->addChild(sprite);
        }
        return sprite;
    };
    add(gift.getImagePath(), picturePlace, pictureScale);
    if (const auto tick = add("misc/tick_mark.png", tickPlace, tickScale)) {
        tick->setName(tickName);
        tick->setVisible(false);
    }
    const bool isFree = gift.price == 0;
    const auto price = engine::Label::create(
        isFree ? translated("Free") : Ecurrency_getSymbol(ECurrency::COIN) + " " + std::to_string(gift.price),
        priceFont, priceSize);
    if (isFree)
        price->setColor(freeColor);
    price->setPosition(cell->size().width / 2, price->size().height / 2 + priceAbove);
    cell->addChild(price);
    return cell;
}

void InGameGiftPopup::giftClicked(engine::Widget* cell) {
    const auto tick = [](engine::Node* of, bool ticked) {
        if (engine::Node* mark = of ? of->child(tickName) : nullptr)
            mark->setVisible(ticked);
    };
    tick(selectedCell, false);
    GameSoundManager::getInstance().playEffect("sounds/tap3.mp3");
    selectedGift = InGameGift::getGift(cell->tag());
    if (selectionShine)
        selectionShine->removeFromParent();
    selectionShine = ZvAnimationUtils::addRoundedShineAround(cell, shineScale);
    selectedCell = cell;
    tick(cell, true);
}

void InGameGiftPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase == engine::ETouchPhase::ENDED && sender && sender->name() == "send_to_all")
        sendTo(everybody);
    if (phase == engine::ETouchPhase::ENDED && sender && sender->name() == "send" && targetClient)
        sendTo(targetClient->sid);
    StorePopup::click(sender, phase);
}

// Sends the selected gift. If that fails, the popup stays open, so that the player can try again.
void InGameGiftPopup::sendTo(int64_t receiver) {
    const auto table = BaseSceneManager::getInst()->getGameManager();
    if (selectedGift && table && table->sendInGameGift(selectedGift, receiver))
        close(true);
}
