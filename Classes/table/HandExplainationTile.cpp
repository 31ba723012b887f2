#include "Classes/table/HandExplainationTile.h"

#include "Classes/cards/GameText.h"
#include "Classes/cards/ScoreCalculator.h"
#include "Classes/cards/VADGameStateClass.h"
#include "app_core/account/UserNameUtil.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Text.h"

namespace {

constexpr float cardScale = 0.3f;
// Two rows of cards are to the right of the player's total bet: their own cards, and the best five. "Start" is the
// distance to the first card, and "step" the distance between cards.
constexpr float holeCardsStart = 70;
constexpr float holeCardsStep = 40;
constexpr float bestFiveStart = 200;
constexpr float bestFiveStep = 20;
constexpr size_t bestFive = 5;

// The stamp "kicker" marks the card that decided between equal hands. It's placed so that the card's rank stays
// readable.
constexpr float stampScale = 1.5f;
constexpr uint8_t stampOpacity = 150;
constexpr engine::Vec2 stampPlace{0.1f, 0.8f};

} // namespace

engine::RefPtr<HandExplainationTile> HandExplainationTile::create(const engine::RefPtr<engine::Widget>& view,
                                                                  const Content& content) {
    const auto tile = engine::makeAndInit<HandExplainationTile>();
    tile->tileView = view;
    tile->setSize(view->size());
    tile->setAnchor({0.5f, 0.5f});
    view->setPosition(view->size().width / 2, view->size().height / 2);
    tile->totalBettingLabel = ZvUI::find<engine::Text>(view, "total_betting_label", false);
    tile->kickerStamp = ZvUI::findNodeWithName(view, "kicker_stamp", false);
    if (tile->kickerStamp)
        tile->kickerStamp->setVisible(false);

    // Store the sizes of the scene's texts before replacing them. The new texts are fitted to them.
    ZvUI::initComExtensionRecursive(view);
    tile->fillTexts(content);
    if (tile->totalBettingLabel) {
        tile->addHoleCards(content);
        tile->addBestFive(content);
    }
    tile->addChild(view);
    return tile;
}

void HandExplainationTile::fillTexts(const Content& content) {
    LocalizationManager& language = LocalizationManager::getInstance();
    const auto write = [&](const char* label, const std::string& text) {
        language.setFontAndStringForUIText(ZvUI::find<engine::Text>(tileView, label, false), text);
    };
    const auto& result = content.scoreHand;

    write("rank_label", Utils::intToString(content.place));
    write("name_label", UserNameUtil::shorten(content.name, false));
    write("win_amount_label", result ? shortAmount(result->balance) : "0");
    write("total_betting_label", shortAmount(content.hand->totalBet));
    write("hand_name", translated(content.othersFolded ? "Others Folded"
                                  : result             ? GameText::getTextForResult(*result)
                                                       : "FOLD"));
    write("points_label", translated(PreviousGameOverviewPopup::EPotNameToString(content.pot)));
    ZvUI::scaleToFitUITextRecursiveUsingComExtension(tileView, false);
}

void HandExplainationTile::addHoleCards(const Content& content) {
    engine::Vec2 at = totalBettingLabel->position();
    at.x += holeCardsStart;
    for (const auto& card : content.hand->getCardList(0)) {
        const auto sprite = PreviousGameOverviewPopup::createCard(card->id, cardScale, card->getFaceUpPublic());
        sprite->setPosition(at);
        tileView->addChild(sprite);
        at.x += holeCardsStep;
    }
}

void HandExplainationTile::addBestFive(const Content& content) {
    const auto& result = content.scoreHand;
    if (!result || content.hand->hasFolded() || content.othersFolded ||
        result->statusText == VADHandClass::StatusText::POKER_REMAINING)
        return;

    const auto kickers = ScoreCalculator::getKickerCards(*content.state, content.hand->id);
    const auto cards = result->getCardList(0);
    engine::Vec2 at = totalBettingLabel->position();
    at.x += bestFiveStart;
    for (size_t i = 0; i < std::min(cards.size(), bestFive); ++i) {
        const auto sprite = PreviousGameOverviewPopup::createCard(cards[i]->id, cardScale, true);
        sprite->setPosition(at);
        tileView->addChild(sprite);
        at.x += bestFiveStep;
        if (!kickerStamp || kickers.empty() || kickers.back() != cards[i]->id)
            continue;
        kickerStamp->removeFromParent();
        kickerStamp->setVisible(true);
        kickerStamp->setScale(stampScale);
        kickerStamp->setOpacity(stampOpacity);
        kickerStamp->setPosition(sprite->size().width * stampPlace.x, sprite->size().height * stampPlace.y);
        sprite->addChild(kickerStamp);
    }
}
