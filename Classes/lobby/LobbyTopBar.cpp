/*
 * Builds the lobby's top bar from a scene file and keeps its numbers, bars and icons in step with
 * the wallet. The constructor looks the nodes up once and stores plain pointers, which stay null
 * for missing nodes. From then on, update() polls the XP bar, the chips, the gem timer and the
 * discount, while the gem count, the XP numbers and the fame league change only when their own
 * methods are called. The chip label shows `shownCoins` rather than the balance, so gains can
 * count up, and areChipsArriving() compares the two.
 */
#include "Classes/lobby/LobbyTopBar.h"

#include "Classes/platform/SettingsPopupMain.h"
#include "Classes/qa/AdminRoomListPopup.h"
#include "Classes/qa/QAInterfacePopup.h"
#include "Classes/rewards/InboxFeatureUIHelper.h"
#include "Classes/rewards/PiggyBankDataManager.h"
#include "Classes/rewards/PiggyBankUIHelper.h"
#include "Classes/store/ShopMainPopup.h"
#include "Classes/store/StoreDiscountSaleManager.h"
#include "Classes/world_tour/FameSystemController.h"
#include "Classes/world_tour/FameSystemUIHelper.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/CurrencyGenerator.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

constexpr const char* sceneFile = "csd_resources/HUDStatsBar.csb";
constexpr const char* piggyFile = "csd_resources/piggybank_icon.csb";
constexpr const char* discountFile = "csd_resources/chips_button_sale_icon.csb";

// On narrower screens, the shop button in the middle is hidden.
constexpr float shopButtonWidth = 1200;

// Layout of the icons at the top right. On narrower screens, they stay where the scene file has them.
constexpr float designWidth = 1040;
// The inset runs from the panel's right edge to the middle of the first icon, and the step from
// one middle to the next. Only the step grows with the screen.
constexpr float topIconInset = 40;
constexpr float topIconStep = 80;

// A count-up takes at most this long, whatever the amount. Chips that arrive during one join it
// without extending it.
constexpr float countUpSeconds = 4;
// Larger amounts of chips are abbreviated.
constexpr int64_t mostChipsInFull = 9'999'999'999;

// Chips fly to the coin to the left of the amount, and make a sound when they arrive.
constexpr const char* flyingChip = "ui/chip_0_flyanim.png";
// Measured in the coordinates of the node that the chips are added to, not of the label's parent.
constexpr float coinLeftOfLabel = 85;
constexpr const char* chipsSound = "sounds/chip_credit_sound_v2.mp3";
constexpr float chipsSoundDelay = 2;

constexpr int64_t chipsForTesters = 5'000'000;

// Sets the text of a label, and shrinks it if it's too long. Ignores unchanged texts, since setting a text always
// repeats its layout.
void write(engine::Text* label, const std::string& text) {
    // A label that the scene file lacks is null here, so callers needn't check for it.
    if (!label || label->string() == text)
        return;
    label->setString(text);
    ZvUI::scaleToFitUITextUsingComExtension(label, true);
}

std::string withCommas(int64_t amount) {
    return Utils::int64ToCommaFormattedV2(amount, AppConfig::Ins().numericSystem);
}

// Returns 0 if the balance was never set, or after the account was deleted.
int64_t balanceOf(ECurrency currency) {
    // The explicit type lets std::max compare the int literal 0 with a 64-bit balance.
    return std::max<int64_t>(UserCurrencyManager::getInstance().getUserBalance(currency), 0);
}

// Returns an action instead of opening the shop itself. The tab is captured by value, so the
// action can run long after this call.
LobbyButtons::Action openShop(ShopMainPopup::EShopMainPopupTab tab) {
    return [tab] {
        ShopMainPopup::showAfterActivityIndicator(tab);
        // The shop keeps the player busy for a while, which is a good time for downloads.
        SignalManager::onAssetDownloadApportunity();
    };
}

// Opens the settings, and for testers also their panels. The settings open last, so the panels are behind them.
void openSettings() {
    const AppConfig& config = AppConfig::Ins();
    if (config.qaInterfaceEnabled()) {
        // Reported as a won pot of 5,000,000 chips each time a tester opens the settings, so the
        // piggy bank can be tried out without playing.
        PiggyBankDataManager::getInstance().addChipsToPiggyBank(ECurrencySource::POKER_POT_WIN, chipsForTesters);
        QAInterfacePopup::show();
    }
    // Independent of the panel above: a tester may get either, both or neither.
    if (config.adminModeAllowed && config.runTimeAdmin)
        AdminRoomListPopup::show();
    SettingsPopupMain::show();
}

// Lines the visible icons up, from right to left.
void arrangeTopRightIcons(const engine::Node* panel, std::initializer_list<engine::Node*> icons) {
    const float width = AppConfig::Ins().screenSize.width;
    if (width < designWidth || !panel)
        return;
    float x = panel->size().width * panel->scaleX() - topIconInset;
    for (engine::Node* icon : icons) {
        // A hidden icon takes no slot, so those after it move to the right. Visibility must
        // therefore be set before this call, as the icons are lined up only once.
        if (!icon || !icon->visible())
            continue;
        // With the anchor in the middle, x means the center of each icon, whatever its width or
        // its anchor in the scene file.
        icon->setAnchor({0.5f, 0.5f});
        icon->setPositionX(x);
        // On a screen 1300 wide, the step is 80 * 1300 / 1040 = 100. In a panel 300 wide at scale
        // 1, the icons are then centered at 260, 160 and 60.
        x -= topIconStep * width / designWidth;
    }
}

} // namespace

LobbyTopBar::LobbyTopBar(engine::Node* lobby, LobbyButtons& buttons) {
    const auto bar = ZvUI::createNodeFromTessel(sceneFile);
    engine::Node* background = ZvUI::findNodeWithName(bar, "top_bar_bg_5", false);
    // Nothing has been added to the lobby yet, so without the background there is no bar at all
    // and every node pointer stays null.
    if (!background)
        return;
    lobby->addChild(bar);
    const float width = AppConfig::Ins().screenSize.width;
    background->setSize({width, background->size().height});
    if (engine::Node* centerItems = ZvUI::findNodeWithName(background, "center_items", false))
        centerItems->setPositionX(width / 2);
    if (engine::Node* topRightPanel = ZvUI::findNodeWithName(bar, "top_right_panel"))
        topRightPanel->setPositionX(width);
    topLeftPanel = ZvUI::findNodeWithName(bar, "top_left_panel");
    chipsPanel = ZvUI::findNodeWithName(topLeftPanel, "chips_panel");
    xpProgress = ZvUI::find<engine::LoadingBar>(topLeftPanel, "xp_progress");
    fameStats = ZvUI::findNodeWithName(topLeftPanel, "FileNode_layer_mainmenu_fame_stats_v2");
    fameProgress = ZvUI::find<engine::LoadingBar>(topLeftPanel, "fame_progress");
    coinLabel = ZvUI::find<engine::Text>(topLeftPanel, "coin_label");
    gemsLabel = ZvUI::find<engine::Text>(topLeftPanel, "gems_label_1");
    gemTimerLabel = ZvUI::find<engine::Text>(topLeftPanel, "gems_label_2");
    xpLabel = ZvUI::find<engine::Text>(topLeftPanel, "xp_label");
    xpLevelLabel = ZvUI::find<engine::Text>(topLeftPanel, "xp_level_label");
    fameLevelLabel = ZvUI::find<engine::Text>(topLeftPanel, "fame_level_label");
    addShopButtons(bar, buttons);
    addTopRightIcons(bar, buttons);

    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    // Starts at the balance itself, so a new lobby shows it at once and only later gains count up.
    shownCoins = wallet.getUserBalance(ECurrency::COIN);
    updateCoinLabel();
    // Until the XP level is known, both labels keep the text of the scene file.
    if (const auto level = wallet.getUserLevel(ECurrency::XP))
        showXP(wallet.getUserBalance(ECurrency::XP), level->levelId);
    updateFameUI();
}

void LobbyTopBar::addShopButtons(engine::Node* bar, LobbyButtons& buttons) {
    using Tab = ShopMainPopup::EShopMainPopupTab;
    buttons.attachPlate(bar, "buy", openShop(Tab::CHIPS));
    // Unlike the actions from openShop(), this one doesn't announce a chance for downloads.
    buttons.attachPlate(bar, "gems_bg_button", [] { ShopMainPopup::showAfterActivityIndicator(Tab::GEMS); });
    buttons.attachPlate(bar, "fame_bg_button", [] { FameSystemController::getInstance().showFameLadderPopup(); });
    // These two are versions of the same button. The one for sales starts hidden, and
    // checkAndShowStoreDiscount() shows one and hides the other.
    getChipsButton = buttons.attach(bar, "get_chips_button", openShop(Tab::CHIPS));
    getChipsSaleButton = buttons.attach(bar, "get_chips_button_sale", openShop(Tab::CHIPS));
    if (getChipsSaleButton)
        getChipsSaleButton->setVisible(false);
    // Decided once, when the bar is built. A width of exactly 1200 still shows the button.
    if (engine::Button* shop = buttons.attach(bar, "shop_button", openShop(Tab::FEATURED)))
        shop->setVisible(AppConfig::Ins().screenSize.width >= shopButtonWidth);
}

void LobbyTopBar::addTopRightIcons(engine::Node* bar, LobbyButtons& buttons) {
    engine::Button* settings = buttons.attach(bar, "settings_button", &openSettings);
    inboxButton = buttons.attach(bar, "inbox_button", [] { InboxFeatureUIHelper::getInstance().showMainPopup(); });
    if (inboxButton)
        inboxButton->setVisible(AppConfig::Ins().inbox_feature_enabled);
    const auto openPiggyBank = [] { PiggyBankUIHelper::getInstance().showPiggyBankPopup(); };
    piggyPanel = buttons.attachIcon(bar, "piggy_panel", openPiggyBank).node;
    // checkAndShowPiggyBankAddCurrenyAnimation() checks the same ban, so a hidden icon isn't
    // animated there.
    if (piggyPanel)
        piggyPanel->setVisible(!AppConfig::isPurchaseBannedInLocale());
    // Must come after the visibility of the inbox and the piggy bank is set above. The settings
    // are outermost, and the others close up towards them.
    arrangeTopRightIcons(ZvUI::findNodeWithName(bar, "top_right_panel"), {settings, inboxButton, piggyPanel});
}

void LobbyTopBar::update(float dt) {
    updateXPBar();
    updateCoinBar(dt);
    updateGemTimer();
    // Checked at intervals rather than in each frame, so the buttons may lag a little behind the
    // start or end of a sale.
    if (storeDiscountCheck.passed(dt))
        checkAndShowStoreDiscount();
}

// Chips

bool LobbyTopBar::areChipsArriving() const {
    // Only a shortfall counts as arriving. When chips are spent, the label is above the balance
    // until the next update, which isn't a count-up.
    return shownCoins < UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
}

// Moves the shown chips one step towards the balance. Gains are spread over several frames, losses
// are shown at once.
void LobbyTopBar::updateCoinBar(float dt) {
    const int64_t balance = balanceOf(ECurrency::COIN);
    if (balance == shownCoins)
        return;
    // Starts the clock only if it isn't running. If the balance rises again midway, the larger gap
    // must close in the time that is left, so the pace rises.
    if (balance > shownCoins && coinCountUpTimeLeft <= 0)
        coinCountUpTimeLeft = countUpSeconds;
    // The last frame jumps to the exact balance, which makes up for the fractions cut off below.
    // It also guarantees that the division below has a divisor above 0.
    if (balance < shownCoins || dt >= coinCountUpTimeLeft) {
        shownCoins = balance;
        coinCountUpTimeLeft = 0;
    } else {
        // Covers the share of the gap that this frame has of the time left, which gives an even
        // pace. From 1,000 to 5,000 with frames of 0.5 seconds, the first step is 4,000 * 0.5 / 4
        // = 500 and the next 3,500 * 0.5 / 3.5 = 500. Steps below one chip are cut to 0, so a gain
        // of a single chip shows only in the last frame.
        shownCoins += static_cast<int64_t>(static_cast<double>(balance - shownCoins) * dt / coinCountUpTimeLeft);
        coinCountUpTimeLeft -= dt;
    }
    updateCoinLabel();
}

void LobbyTopBar::updateCoinLabel() {
    // 9,999,999,999 is still written in full, and 10,000,000,000 is the first amount to be
    // abbreviated.
    write(coinLabel, shownCoins > mostChipsInFull ? shortAmount(shownCoins) : withCommas(shownCoins));
}

void LobbyTopBar::flyChipsFrom(const engine::Button* button, engine::Node* on) {
    if (!on)
        on = chipsPanel;
    // MainMenuLayer passes the result of iconOf() on unchecked, so a null button simply means no
    // flying chips and no sound.
    if (!button || !coinLabel || !on)
        return;
    // A node's position is relative to its parent, so it's converted to world coordinates and from
    // there to those of `on`. The node must have a parent.
    const auto placeOf = [on](const engine::Node* node) {
        return on->toLocal(node->parent()->toWorld(node->position()));
    };
    ZvAnimationUtils::moveRewardCoinsTowardsProgressBar(on, flyingChip, placeOf(button),
                                                        placeOf(coinLabel) - engine::Vec2{coinLeftOfLabel, 0});
    GameSoundManager::getInstance().playEffectAfterDelay(chipsSound, on, chipsSoundDelay);
}

void LobbyTopBar::checkAndShowStoreDiscount() {
    const bool cheaper = StoreDiscountSaleManager::getInstance().isStoreDiscountRunning();
    if (getChipsButton)
        getChipsButton->setVisible(!cheaper);
    if (getChipsSaleButton)
        getChipsSaleButton->setVisible(cheaper);
}

// Gems, XP and fame

void LobbyTopBar::updateGems() {
    write(gemsLabel, withCommas(balanceOf(ECurrency::GEMS)));
    updateGemTimer();
}

void LobbyTopBar::updateGemTimer() {
    if (!gemTimerLabel)
        return;
    CurrencyGenerator& generator = CurrencyGenerator::getInstance(ECurrency::GEMS);
    const int64_t now = AppConfig::Ins().getCurrentServerTimeMs();
    // Comes before the time is read, so that both calls work with the same `now` on a timer that
    // has just been checked.
    generator.checkAndResetTimer(now);
    // A saturated generator counts as having no time left, which hides the label.
    const int64_t left = generator.isSaturated() ? 0 : generator.getRemainingTime(now);
    gemTimerLabel->setVisible(left >= 1);
    // This runs in each frame, but write() skips equal texts, so the layout is repeated only when
    // the shown time changes.
    write(gemTimerLabel, left < 1 ? "" : "(" + Utils::intSecondsToTimerStringLimitingToTwoElements(left) + ")");
}

// Sets only the two numbers. The bar beside them follows on its own, since updateXPBar() reads the
// wallet in each frame.
void LobbyTopBar::showXP(int64_t amount, int level) {
    write(xpLabel, withCommas(amount));
    write(xpLevelLabel, std::to_string(level));
}

void LobbyTopBar::updateXPBar() {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    const auto level = wallet.getUserLevel(ECurrency::XP);
    if (!level || !xpProgress)
        return;
    // The last XP level has no maximum, so its bar is always full.
    const auto width = static_cast<double>(level->max - level->min);
    // Converted to double before the multiplication by 100, so large amounts can't overflow an
    // integer.
    const auto gained = static_cast<double>(wallet.getUserBalance(ECurrency::XP) - level->min);
    // With a level from 1,000 to 3,000 and 1,500 XP, this is 500 * 100 / 2,000 = 25. The test for
    // the width also prevents a division by zero, and the clamp covers a balance outside the
    // level's range.
    const double percent = width <= 0 ? 100 : std::clamp(gained * 100 / width, 0.0, 100.0);
    xpProgress->setPercent(static_cast<float>(percent));
}

void LobbyTopBar::updateFameUI() {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    const auto level =
        DbCurrencyLevel::getLevelByAmount(ECurrency::FAMEPOINTS, wallet.getUserBalance(ECurrency::FAMEPOINTS));
    // Without a level for this amount, name, badge and bar all stay as they are.
    if (!level)
        return;
    write(fameLevelLabel, translated(level->name));
    FameSystemUIHelper& fame = FameSystemUIHelper::getInstance();
    fame.updateBadgeImageInNode(fameStats, level->levelId, true, false, false, false);
    if (!fameProgress)
        return;
    fame.updateFameProgressBar(fameProgress);
    fame.updateCheckPoint(fameStats, wallet.hasUserReachedCheckPoint(ECurrency::FAMEPOINTS) ? 1 : 0, false);
}

void LobbyTopBar::animateFamePoints() {
    FameSystemController::getInstance().checkAndShowFamePointGainAnimOnMainMenu(topLeftPanel);
}

// Icons

void LobbyTopBar::updateInboxCount() {
    InboxFeatureUIHelper::getInstance().updateNotificationCountOnDashboard(inboxButton);
}

void LobbyTopBar::startAnimations() {
    // The call at the end of this method returns early when the piggy bank is full, so it doesn't
    // replace this loop.
    if (PiggyBankDataManager::getInstance().isPiggyBankFull())
        LobbyIcon::loop(piggyPanel, piggyFile, "I_am_full_animation");
    if (StoreDiscountSaleManager::getInstance().isStoreDiscountRunning())
        LobbyIcon::loop(getChipsSaleButton, discountFile, "bounce_anim");
    checkAndShowPiggyBankAddCurrenyAnimation();
}

void LobbyTopBar::checkAndShowPiggyBankAddCurrenyAnimation() {
    // While a popup is open, a pending fill event is kept. MainMenuLayer calls this again when a
    // popup closes, so the player still gets to see it.
    if (!piggyPanel || PopupManager::getInstance()->getNumOfActivePopups() > 0 ||
        PiggyBankDataManager::getInstance().isPiggyBankFull() || AppConfig::isPurchaseBannedInLocale())
        return;
    FutureEventsManager& events = FutureEventsManager::getInstance();
    // The event only records that chips were added. Several of them lead to a single animation,
    // since all are cleared together below.
    const bool isFilling = !events.getFutureEventsByType(FutureEventTypes::piggyFillAnimation).empty();
    ZvUI::runRepeatOrNonRepeatAnim(piggyPanel, piggyFile, true, false,
                                   isFilling ? "chips_add_animation" : "normal_animation", "");
    if (isFilling) {
        events.clearAllFutureEventsByType(FutureEventTypes::piggyFillAnimation);
        // Saved at once, so that the same chips aren't animated again after a restart.
        events.saveToFile();
    }
}
