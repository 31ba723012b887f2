/*
 * Holds what a table's HUD does besides the cards: it opens the shop, handles bankruptcy and
 * offers phrases and a like button after a round. The game manager, the signal connections and the
 * buttons are not set up by init() but by separate calls. addChatShortCuts() creates the buttons
 * outside the right edge, and the slide methods then move them in and out. When a new state has
 * arrived, update() checks whether the next hand has begun and takes the buttons away.
 */
#include "Classes/table/BaseHUDLayer.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/store/AdaptivePurchasePopupHelper.h"
#include "Classes/store/ShopMainPopup.h"
#include "Classes/table/GameManager.h"
#include "Classes/ui/FreeGifts.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/Button.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/ToastUtils.h"

namespace {

constexpr const char* shortcutImage = "csd_resources/ui/button_only_boundary.png";
constexpr const char* shortcutFont = "csd_resources/fonts/Roboto-Regular.ttf";
// Size of a button with a phrase. The column of phrases must fit next to the player at the lower right, whose cards are
// visible at the same time.
constexpr engine::Size shortcutSize{104, 52};
// Size of the like button, which is below the player at the lower right.
constexpr engine::Size likeSize{166, 52};
constexpr float shortcutGap = 4;
constexpr engine::Size titleInset{18, 6};
constexpr float shortcutTitleSize = 18;
constexpr float likeTitleSize = 15;
constexpr engine::Rect shortcutSlice{20, 20, 10, 10};
constexpr engine::Color shortcutTint{0, 255, 146, 255};
constexpr engine::Color likeTint{220, 220, 220, 255};

// Seconds until the first button with a phrase appears. Before that, the player sees the result of the round.
constexpr float firstShortcutDelay = 2.5f;
constexpr float nextShortcutDelay = 0.2f;
constexpr float shortcutStay = 6;
constexpr float shortcutSlide = 1;
// Seconds during which a new button ignores taps. It appears where the player's action buttons were, and a late tap on
// those must not send a phrase.
constexpr float untouchableStay = 0.5f;

constexpr uint8_t bankruptDimmerOpacity = 220;

// Lets go of a popup after starting its way out. A null popup is fine, since the cast then gives
// null. A popup that isn't a SlideInPopup is only forgotten.
template <typename T>
void slideOutAndForget(engine::RefPtr<T>& popup) {
    if (auto* sliding = dynamic_cast<SlideInPopup*>(popup.get()))
        sliding->slideOut();
    popup = nullptr;
}

} // namespace

BaseHUDLayer::BaseHUDLayer() = default;
BaseHUDLayer::~BaseHUDLayer() = default;

bool BaseHUDLayer::init() {
    if (!ZvLayer::init())
        return false;
    startUpdates();
    return true;
}

void BaseHUDLayer::onEnter() {
    ZvLayer::onEnter();
    // onExit() stops the updates, so they must start again when the layer comes back.
    startUpdates();
}

void BaseHUDLayer::onExit() {
    ZvLayer::onExit();
    stopUpdates();
}

void BaseHUDLayer::update(float dt) {
    // Several states may arrive between two frames. They are handled once, by looking at the
    // latest one.
    if (hasNewGameState)
        endTalkAboutResult();
    ZvLayer::update(dt);
    hasNewGameState = false;
}

// Returns false as long as there is no game manager or no state.
bool BaseHUDLayer::isOwnTurn() const {
    return gameManager && gameManager->currentGameState &&
           gameManager->currentGameState->turnHandId == gameManager->getClientInfo()->sid;
}

void BaseHUDLayer::setGameManager(const std::shared_ptr<GameManager>& manager) {
    gameManager = manager;
}

void BaseHUDLayer::initSignalConnections() {
    currencyBalanceConnection = SignalManager::currencyBalanceChangedSignal.connect(
        [this](ECurrency currency, int64_t, int64_t, int, int, ECurrencySource source, int64_t) {
            const bool bought = source == ECurrencySource::RAGULAR_INAPP || source == ECurrencySource::SALE_INAPP;
            // Only bought chips matter here. After buying something else, the player can stay in
            // the shop.
            if (currency != ECurrency::COIN || !bought)
                return;
            slideOutAndForget(shopPopup);
            slideOutAndForget(adaptivePurchasePopup);
            // With the new chips, the player may now be able to buy in.
            checkAndShowBuyIn();
        });
    vipGainedConnection = SignalManager::onVIPMembershipGained.connect([this] {
        // If this layer holds no shop, the membership came from elsewhere and no shop should
        // appear.
        if (!shopPopup)
            return;
        // Reopen the shop, so that the new VIP member can go on shopping. This time, closing it doesn't lead to the
        // lobby, since leaveWithPopup() isn't called.
        slideOutAndForget(shopPopup);
        shopPopup = ShopMainPopup::show();
        if (shopPopup)
            shopPopup->goToTab(ShopMainPopup::EShopMainPopupTab::CHIPS);
    });
}

// Hides the phrases and the like button when new cards are dealt, since they refer to the previous hand.
void BaseHUDLayer::endTalkAboutResult() {
    const auto state = gameManager ? gameManager->currentGameState : nullptr;
    if (!state)
        return;
    // A state with scores is the result of a round. The buttons stay until a later state has no
    // scores but at least one hand that hasn't folded. For example, a result, then a state without
    // hands, then one with two hands: the buttons leave at the third.
    if (!state->scoreHands.empty()) {
        resultSeen = true;
    } else if (resultSeen && state->getNumberOfNonFoldedHands() > 0) {
        // Makes this happen once per hand, not with every state of the new hand.
        resultSeen = false;
        slideOutChats();
        slideOutLikeButton();
    }
}

// Purchases and bankruptcy

ShopMainPopup* BaseHUDLayer::showPurchasePopup() {
    // Drop the previous shop first, so that the layer refers to one at most.
    slideOutAndForget(shopPopup);
    shopPopup = ShopMainPopup::show();
    if (shopPopup) {
        shopPopup->goToTab(ShopMainPopup::EShopMainPopupTab::CHIPS);
        leaveWithPopup(*shopPopup);
    }
    // The caller gets a plain pointer. The reference is held by shopPopup and ends when the shop
    // is replaced or slides out.
    return shopPopup;
}

Popup* BaseHUDLayer::showAdapativePurchasePopup(const std::shared_ptr<GenericPrize>& need) {
    slideOutAndForget(adaptivePurchasePopup);
    adaptivePurchasePopup = AdaptivePurchasePopupHelper::getInstance().showAdaptivePurchasePopup(
        need, AdaptivePurchasePopupHelper::EAdaptivePurchasePopupSource::TABLE);
    // The helper may decide to show nothing, and the caller then gets null.
    if (adaptivePurchasePopup)
        leaveWithPopup(*adaptivePurchasePopup);
    return adaptivePurchasePopup;
}

void BaseHUDLayer::leaveWithPopup(Popup& popup) {
    popup.addTouchEventListener([this](engine::Widget* sender, engine::ETouchPhase phase) {
        // The listener is called for every button of the popup.
        const bool closes = !sender || sender->name() == "close_button";
        // The flag is read at the moment of closing, so it can still change while the popup is
        // open.
        if (phase == engine::ETouchPhase::ENDED && closes && returnToLobbyOnPurchaseClose)
            BaseSceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
    });
}

void BaseHUDLayer::onBankruptcyNotice() {
    const auto popup =
        zvui::GenericTwoButtonPopupV2::show({.title = "Insufficient Chips",
                                             .text = "Come back after collecting more chips!",
                                             .note = FreeGifts::describe(ECurrency::COIN)},
                                            [this](engine::Widget* sender) { onClickOkOnBankruptPopup(sender); });
    if (!popup)
        return;
    popup->setBGLayerOpacity(bankruptDimmerOpacity);
    // The back key would leave the player at the table without chips.
    popup->closeOnBack = false;
}

// Leads to the lobby whichever button was tapped.
void BaseHUDLayer::onClickOkOnBankruptPopup(engine::Widget*) {
    BaseSceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
}

// Phrases and likes

engine::Button* BaseHUDLayer::addShortcutButton(const std::string& title, float titleSize, engine::Size size,
                                                engine::Vec2 position) {
    const auto button = engine::Button::create(shortcutImage);
    button->setSlice(shortcutSlice);
    button->setSize(size);
    // Only the plate is green, not the words and the thumb on it.
    button->setColor(shortcutTint);
    button->setCascadeColor(false);
    button->setTitle(title);
    button->setTitleFont(shortcutFont);
    button->setTitleSize(titleSize);
    button->setPosition(position);
    // The layer now owns the button, so the plain pointer that is returned stays valid while the
    // button is its child.
    addChild(button);
    return button;
}

// Returns where the button rests. The first column is at the right edge, and each further one is
// 108 to the left, which is a button's width plus the gap. With 3 rows, index 4 is in the second
// column, at shortcutInX - 108.
float BaseHUDLayer::shortcutColumnX(int index) const {
    const int column = index / shortcutRows;
    return shortcutInX - static_cast<float>(column) * (shortcutSize.width + shortcutGap);
}

// Creates the buttons out of sight. `y` is the height of the lowest row, and `columns` must be at
// least 1, since it is a divisor.
void BaseHUDLayer::addChatShortCuts(int count, int y, int columns) {
    shortcutColumns = columns;
    // Rounds up: 7 phrases in 2 columns need 4 rows. The minimum of 1 prevents a division by zero
    // in shortcutColumnX() if there are no phrases.
    shortcutRows = std::max(1, (count + columns - 1) / columns);
    const float edge = AppConfig::Ins().screenSize.width;
    shortcutInX = edge - shortcutGap - shortcutSize.width / 2;
    // Uses half the width of the like button, which is the wider one, so that both kinds are
    // completely hidden. On a screen 1000 wide, buttons wait at x = 1087, and the first column
    // rests at 944.
    shortcutOutX = edge + shortcutGap + likeSize.width / 2;
    const auto lowest = static_cast<float>(y);
    for (int i = 0; i < count; ++i) {
        // Rows are filled from the bottom up, 56 apart. With 4 rows, index 5 is the second from
        // the bottom in its column.
        const float height = lowest + static_cast<float>(i % shortcutRows) * (shortcutSize.height + shortcutGap);
        engine::Button* button =
            addShortcutButton("Hello world", shortcutTitleSize, shortcutSize, {shortcutOutX, height});
        button->titleLabel()->setAlign(engine::EAlign::CENTER);
        button->titleLabel()->setMaxWidth(shortcutSize.width - titleInset.width);
        ZvUI::attachTesselButton(
            button, [this](engine::Widget* sender, engine::ETouchPhase phase) { onChatClick(sender, phase); });
        // The order matters: onChatClick() uses a button's index here to find its phrase.
        chatShortcutButtons.push_back(button);
    }

    likeButton = addShortcutButton(translated("For Winners"), likeTitleSize, likeSize, {shortcutOutX, lowest});
    // Move the text to the right of the picture of a thumb.
    likeButton->titleLabel()->setPosition(0.62f * likeSize.width, likeSize.height / 2);
    // The text may be about 108 wide, which leaves the left part of the button to the thumb.
    ZvAnimationUtils::changeFontSizeToFitRecursive(likeButton->titleLabel(), {0.65f * likeSize.width, likeSize.height});
    ZvUI::attachTesselButton(
        likeButton, [this](engine::Widget* sender, engine::ETouchPhase phase) { onClickLikeButton(sender, phase); });
    if (const auto thumb = engine::Sprite::create("csd_resources/ui/social/like_button.png")) {
        thumb->setColor(likeTint);
        // Makes the thumb 33.8 high, whatever the size of the picture.
        thumb->setScale(0.65f * likeSize.height / thumb->size().height);
        thumb->setNormalizedPosition({0.16f, 0.5f});
        likeButton->addChild(thumb);
    }
}

void BaseHUDLayer::onChatClick(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED)
        return;
    if (!AppSettings::getInstance().isChatOn())
        zvui::ToastUtils::show(translated("You have turned off this feature"));
    // For an unknown sender, the index is the number of buttons.
    const auto index =
        static_cast<size_t>(std::ranges::find(chatShortcutButtons, sender) - chatShortcutButtons.begin());
    // There can be more buttons than phrases, and a button without a phrase sends nothing.
    if (gameManager && index < shortcutPhrases.size())
        gameManager->sendChatMsg(shortcutPhrases[index], -1, -1);
    // All phrases leave after one tap, so the player sends one at most each time they appear.
    slideOutChats();
}

void BaseHUDLayer::onClickLikeButton(engine::Widget*, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED)
        return;
    // The social service knows players by userId, while the table's message needs their sid. Both
    // lists have the same order.
    std::vector<int64_t> userIds;
    std::vector<int64_t> clientIds;
    for (const auto& client : likeTargets) {
        userIds.push_back(client->userId);
        clientIds.push_back(client->sid);
    }
    ClientSocialDataManager::getInstance().likeUserGame(userIds);
    if (gameManager)
        gameManager->sendGameLikeMsg(clientIds);
    // Taking the button away keeps the player from liking the same round again.
    slideOutLikeButton();
}

// Runs a button's whole appearance, from waiting outside to leaving by itself. `row` sets its turn
// and `x` its resting place.
void BaseHUDLayer::slideIn(engine::Button* button, size_t row, float x) {
    const float y = button->position().y;
    // Ends an earlier appearance, whose remaining steps would otherwise move the button or switch
    // its touches.
    button->stopAll();
    button->setPosition(shortcutOutX, y);
    button->setTouchEnabled(false);
    // For row 2, the button waits 2.9 seconds, slides for 1, ignores taps for 0.5, accepts them
    // for 5.5 and leaves within 0.5. The time in which it accepts taps is shortened by
    // untouchableStay, so that the stay is 6 seconds in total.
    button->run(engine::sequence(
        engine::delay(firstShortcutDelay + nextShortcutDelay * static_cast<float>(row)),
        engine::elasticOut(engine::moveTo(shortcutSlide, {x, y}), 0.5f), engine::delay(untouchableStay),
        engine::call([button] { button->setTouchEnabled(true); }), engine::delay(shortcutStay - untouchableStay),
        engine::call([button] { button->setTouchEnabled(false); }), engine::moveTo(0.5f, {shortcutOutX, y})));
}

void BaseHUDLayer::slideOut(engine::Button* button) {
    // This also removes the pending step that would make the button touchable again. A button that
    // is still waiting outside simply stays there.
    button->stopAll();
    // Ignore the second tap of a double tap.
    button->setTouchEnabled(false);
    button->run(engine::moveTo(0.3f, {shortcutOutX, button->position().y}));
}

void BaseHUDLayer::slideInChats() {
    for (size_t i = 0; i < chatShortcutButtons.size(); ++i) {
        engine::Button* button = chatShortcutButtons[i];
        // Start from the full size again, since the fitting below may have changed it for an
        // earlier phrase.
        button->setTitleSize(shortcutTitleSize);
        // The text may take 87 by 46. The width is 1 more than the one at which the label wraps,
        // so a line that fills the label still fits.
        ZvAnimationUtils::changeFontSizeToFitRecursive(
            button->titleLabel(), {shortcutSize.width - titleInset.width + 1, shortcutSize.height - titleInset.height});
        // The index also sets the delay, so the buttons appear one after another, column by
        // column.
        slideIn(button, i, shortcutColumnX(static_cast<int>(i)));
    }
}

void BaseHUDLayer::slideInLikeButton() {
    // Its turn comes right after the last phrase. It rests to the left of the leftmost column,
    // whose first index is (columns - 1) * rows. On a screen 1000 wide with 2 columns, that column
    // is at x = 836 and the like button at 697, which leaves a gap of 4 between their edges.
    if (likeButton)
        slideIn(likeButton, chatShortcutButtons.size(),
                shortcutColumnX((shortcutColumns - 1) * shortcutRows) - shortcutSize.width / 2 - shortcutGap -
                    likeSize.width / 2);
}

void BaseHUDLayer::slideOutChats() {
    for (engine::Button* button : chatShortcutButtons)
        slideOut(button);
}

void BaseHUDLayer::slideOutLikeButton() {
    // There is no like button before addChatShortCuts() has been called.
    if (likeButton)
        slideOut(likeButton);
}
