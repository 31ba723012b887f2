#include "Classes/table/PreviousGameOverviewPopup.h"

#include "Classes/cards/ScoreCalculator.h"
#include "Classes/cards/VADGameStateClass.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/table/HandExplainationTile.h"
#include "app_core/content/CDNAssetManager.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ScrollView.h"

namespace {

using HandPtr = std::shared_ptr<VADHandClass>;

constexpr const char* sceneFile = "csd_resources/PreviousGameOverviewPopup.csb";
constexpr const char* cardBack = "csd_resources/ui/cards/back.png";

// Scale of the cards of the board, which are to the right of their caption.
constexpr float boardScale = 0.4f;
// Distance from the caption to the first card of the board.
constexpr float boardStart = 50;
// Distance between two cards of the board.
constexpr float boardStep = 60;

// The rows overlap by this much, since their picture includes a shadow.
constexpr float rowOverlap = 10;
constexpr float rowTop = 5;
constexpr size_t leastRows = 5;

int64_t amountWon(const VADGameStateClass& state, const VADHandClass& hand) {
    const HandPtr result = state.getscoreHand(hand.id);
    return result ? result->balance : 0;
}

// Returns the players, sorted by their hands: the best first, equal ones by their winnings, and folded ones last.
std::vector<HandPtr> sortedPlayers(const VADGameStateClass& state) {
    std::vector<HandPtr> players = state.getPlayerHandList();
    std::stable_sort(players.begin(), players.end(), [&state](const HandPtr& a, const HandPtr& b) {
        const auto key = [&state](const VADHandClass& hand) {
            return std::tuple(hand.hasFolded(), -hand.getScore(0), -amountWon(state, hand));
        };
        return key(*a) < key(*b);
    });
    return players;
}

// Returns the player's result. If everybody else folded, the server paid the pot without evaluating the winner's cards,
// so do that here.
HandPtr resultOf(const VADGameStateClass& state, const VADHandClass& hand) {
    HandPtr result = state.getscoreHand(hand.id);
    if (!result || hand.hasFolded() || result->statusText != VADHandClass::StatusText::POKER_REMAINING)
        return result;
    VADHandClass::CardSet cards = hand.getCardList(0);
    if (const HandPtr board = state.getHandById(VADHandClass::boardId))
        for (const auto& card : board->getCardList(0))
            cards.push_back(card);
    const HandPtr scored = ScoreCalculator::getScoreForCardList(cards);
    if (!scored)
        return result;
    scored->id = hand.id;
    scored->balance = result->balance;
    return scored;
}

} // namespace

engine::RefPtr<PreviousGameOverviewPopup> PreviousGameOverviewPopup::create(const StatePtr& state,
                                                                            const VADClientListClass& clients) {
    const auto popup = engine::make<PreviousGameOverviewPopup>();
    return popup->init(state, clients) ? popup : nullptr;
}

engine::RefPtr<PreviousGameOverviewPopup> PreviousGameOverviewPopup::show(const StatePtr& state,
                                                                          const VADClientListClass& clients) {
    return PopupManager::open(create(state, clients), PopupIDs::PREVIOUS_GAME_OVERVIEW);
}

std::string PreviousGameOverviewPopup::EPotNameToString(EPotName name) {
    switch (name) {
    case EPotName::MAIN:
        return "Main Pot";
    case EPotName::SIDE:
        return "Side Pot";
    case EPotName::MAIN_AND_SIDE:
        return "Main \n+ Side";
    default:
        return "-";
    }
}

engine::RefPtr<CardSprite> PreviousGameOverviewPopup::createCard(int cardId, float scale, bool faceUp) {
    const auto card = CardSprite::create(cardId);
    card->setBackTexture(CDNAssetManager::getInstance().replacePathWithDownloadedPath(cardBack));
    card->setTouchMode(engine::ETouchMode::OFF);
    card->setScale(scale);
    card->setFaceUpForce(faceUp);
    return card;
}

bool PreviousGameOverviewPopup::init(const StatePtr& state, const VADClientListClass& clients) {
    hasBackground = false;
    if (!state || !initWithBG("csd_resources/ui/popup/background_small.png", false, ""))
        return false;
    const auto root = ZvUI::createNodeFromTessel(sceneFile);
    contentNode = ZvUI::findNodeWithName(root, "bg", false);
    playersScrollView = ZvUI::find<engine::ScrollView>(contentNode, "scroll_view", false);
    communityCardsLabel = ZvUI::findNodeWithName(contentNode, "community_cards_label", false);
    tileTemplate = ZvUI::find<engine::ImageView>(playersScrollView, "tile", false);
    if (!communityCardsLabel || !tileTemplate)
        return false;

    root->setNormalizedPosition({0, 0});
    addChild(root);
    contentNode->setPosition(getPopUpPosition());
    closeButton = ZvUI::findAndAttachTesselButtonV2(
        contentNode, "close_button",
        [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); }, ZvUI::buttonZoom, false);
    tileTemplate->removeFromParent();
    playersScrollView->removeAllChildren();

    populateTableCards(state);
    populateScrollViewIfNeeded(state, clients);
    addPopAnimation(contentNode, 1);
    return true;
}

void PreviousGameOverviewPopup::onExit() {
    tileTemplate = nullptr;
    Popup::onExit();
}

void PreviousGameOverviewPopup::populateTableCards(const StatePtr& state) {
    const HandPtr board = state->getHandById(VADHandClass::boardId);
    if (!board)
        return;
    engine::Vec2 at = communityCardsLabel->position();
    at.x += communityCardsLabel->size().width / 2 + boardStart;
    for (const auto& card : board->getCardList(0)) {
        const auto sprite = createCard(card->id, boardScale, true);
        sprite->setPosition(at);
        contentNode->addChild(sprite);
        at.x += boardStep;
    }
}

void PreviousGameOverviewPopup::populateScrollViewIfNeeded(const StatePtr& state, const VADClientListClass& clients) {
    if (!playersScrollView->children().empty())
        return;

    // Players who had left when the hand ended get no row.
    std::vector<HandExplainationTile::Content> rows;
    PotNames pots(*state);
    const auto inHand = [](const HandPtr& hand) { return !hand->hasFolded(); };
    const auto players = sortedPlayers(*state);
    const bool othersFolded = std::count_if(players.begin(), players.end(), inHand) == 1;
    for (const HandPtr& hand : players) {
        const auto client = clients.getClient(hand->id);
        if (!client)
            continue;
        const HandPtr result = resultOf(*state, *hand);
        rows.push_back({.state = state,
                        .hand = hand,
                        .scoreHand = result,
                        .othersFolded = othersFolded && inHand(hand),
                        .place = static_cast<int>(rows.size()) + 1,
                        .name = clients.getNameForClientId(hand->id),
                        .pot = pots.next(result)});
    }

    const engine::Size view = playersScrollView->size();
    const float rowHeight = tileTemplate->size().height - rowOverlap;
    const float height =
        std::max(view.height, rowHeight * static_cast<float>(std::max(rows.size(), leastRows)) + rowTop);
    playersScrollView->setInnerSize({view.width, height});
    float y = height - tileTemplate->size().height / 2 + rowTop;
    for (const auto& row : rows) {
        const auto tile = HandExplainationTile::create(tileTemplate->clone(), row);
        tile->setPosition(tileTemplate->position().x, y);
        playersScrollView->addChild(tile);
        y -= rowHeight;
    }
}
