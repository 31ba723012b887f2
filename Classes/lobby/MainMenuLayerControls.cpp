#include "Classes/lobby/MainMenuLayer.h"

#include "Classes/buy_in/WayToTable.h"
#include "Classes/lobby/MainMenuScrollView.h"
#include "Classes/platform/FacebookHelper.h"
#include "Classes/platform/RateAppInternalPopup.h"
#include "Classes/rewards/SecretGiftData.h"
#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/EUserProfilePopupType.h"
#include "Classes/social/FUEHelper.h"
#include "Classes/social/SocialUserInfoPopupV2.h"
#include "Classes/social/TelegramHelper.h"
#include "Classes/store/SaleInAppItemV2.h"
#include "Classes/store/SaleManager.h"
#include "Classes/ui/FreeGifts.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "Classes/world_tour/FameSystemUIHelper.h"
#include "app_core/account/ReferralDataManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/Decoration.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/CurrencyGenerator.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

using namespace GameUserPreferencesKeys;

namespace {

constexpr const char* timerName = "timer_controller";

// The image files are larger than the icons.
constexpr float loginScale = 0.7F;
constexpr float socialScale = 0.4F;
constexpr float avatarScale = 0.4F;
constexpr float rightIconScale = 0.7F;

constexpr size_t longestName = 15;
// Ids of the social login with fewer characters are invalid.
constexpr size_t shortestSocialId = 4;
// Larger amounts of chips are abbreviated.
constexpr int64_t mostChipsInFull = 9'999'999'999;
constexpr int shortChipDigits = 5;

// After this many visits, buttons that the player has never tapped draw attention.
constexpr int experiencedVisits = 4;

// Layout of the bottom bar.
constexpr float leftIconStep = 60;
constexpr float rightIconY = 5;

// Layout of the icons at the top right. On narrower screens, they stay where the scene file has them.
constexpr float designWidth = 1040;
constexpr float topIconInset = 40;
constexpr float topIconStep = 80;

// Height of the pointing hand, below its fingertip.
constexpr float handHeight = 96;

// Starts or stops a heartbeat animation that draws attention to a node. If it's already running, it isn't restarted.
void drawAttention(engine::Node* node, bool wanted, float scale) {
    if (!wanted)
        node->stopAll();
    if (node->runningActions() > 0)
        return;
    node->setScale(scale);
    node->setRotation(0);
    if (wanted)
        ZvAnimationUtils::addHeartBeatAndRotateAnimationOnNode(node, true);
    Decoration::mark(node);
}

} // namespace

// Ignores unchanged texts, since setting a text always repeats its layout.
void MainMenuLayer::write(engine::Text* label, const std::string& text) {
    if (!label || label->string() == text)
        return;
    label->setString(text);
    ZvUI::scaleToFitUITextUsingComExtension(label, true);
}

bool MainMenuLayer::Icon::shows() const {
    return node && button && node->visible() && button->visible();
}

void MainMenuLayer::updateUIElements() {
    const bool signedIn = FacebookHelper::Ins().isLoggedIn();
    if (login)
        login.button->setVisible(!signedIn && UserDetailManager::inst()->getFacebookIdForProfilePic().empty());
    if (social)
        social.button->setVisible(true);
    // The balance is -1 if it was never set, or after the account was deleted.
    write(gemsLabel, Utils::int64ToCommaFormattedV2(
                         std::max<int64_t>(UserCurrencyManager::getInstance().getUserBalance(ECurrency::GEMS), 0),
                         AppConfig::Ins().numericSystem));
    updateGemTimer();
    updateAvatar();
    updateAttention();
    if (social)
        ZvUI::findAndSetNodeVisible(social.node, "notif_icon",
                                    ClientSocialDataManager::getInstance().shouldShowNotificationOnDashboard());
    if (referral)
        ZvUI::findAndSetNodeVisible(referral.node, "notif_icon", ReferralDataManager::getInstance().hasChipsToClaim());
    showOrHideBottomRightButtons();
    arrangeBottomButons();
    addOrRemoveSecretGiftEmitter();
    setSecretGiftTimer();
    addOrRemoveDailyBonusEmitter();
    updateNotificationOnProfilePic();
}

void MainMenuLayer::updateAvatar() {
    UserDetailManager* player = UserDetailManager::inst();
    if (nameLabel) {
        const std::string name = Utils::truncateStringToMaxLength(player->getName(), longestName, true);
        if (nameLabel->string() != name) {
            LocalizationManager::getInstance().setFontAndStringForUIText(nameLabel, name);
            ZvUI::scaleToFitUITextUsingComExtension(nameLabel, true);
        }
    }
    if (!profilePicture)
        return;
    const std::string socialId = player->getFacebookIdForProfilePic();
    const bool hasSocialPicture = socialId.size() >= shortestSocialId;
    profilePicture->setFacebookProfilePicID(hasSocialPicture ? socialId : "");
    if (!hasSocialPicture)
        profilePicture->setBundledProfilePicID(GameUserPreferences::Inst().getIntegerForKey(KEY_PROFILE_PIC_ID, -1));
    profilePicture->setMoneyInHand(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN));
}

void MainMenuLayer::updateAttention() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const int visits = preferences.getNumberOfMainMenuVisits();
    const bool experienced = visits >= experiencedVisits;
    if (login.shows())
        drawAttention(login.button,
                      !preferences.getBoolForKey(GUI_MAINMENU_FB_LOGIN_CLIC, false) || visits == 2 || visits % 4 == 0,
                      loginScale);
    if (profilePicture)
        drawAttention(profilePicture, experienced && !preferences.getBoolForKey(GUI_MAINMENU_PIC_CLIC, false),
                      avatarScale);
    if (social)
        drawAttention(social.button, experienced && !preferences.getBoolForKey(KEY_SOCIAL_CLICK_TIMES, false),
                      socialScale);
}

void MainMenuLayer::profilePicClicked(engine::Widget*, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED)
        return;
    GameUserPreferences::Inst().setBoolForKey(GUI_MAINMENU_PIC_CLIC, true);
    updateUIElements();
    FUEHelper::getInstance().onDashboardProfilePicClicked();
    SocialUserInfoPopupV2::show(EUserProfilePopupType::SELF, UserDetailManager::localUserId(), nullptr, nullptr);
}

void MainMenuLayer::updateCoinLabel() {
    const ENumericSystem system = AppConfig::Ins().numericSystem;
    write(coinLabel, shownCoins > mostChipsInFull ? Utils::getShortStringFromInt64(shownCoins, shortChipDigits, system)
                                                  : Utils::int64ToCommaFormattedV2(shownCoins, system));
}

void MainMenuLayer::updateFameUI() {
    const auto level = DbCurrencyLevel::getLevelByAmount(
        ECurrency::FAMEPOINTS, UserCurrencyManager::getInstance().getUserBalance(ECurrency::FAMEPOINTS));
    if (!level)
        return;
    write(fameLevelLabel, level->name);
    FameSystemUIHelper::getInstance().updateBadgeImageInNode(fameStats, level->levelId, true, false, false, false);
    if (fameProgress)
        updateFamePointBar();
}

void MainMenuLayer::updateFamePointBar() {
    FameSystemUIHelper& fame = FameSystemUIHelper::getInstance();
    fame.updateFameProgressBar(fameProgress);
    const bool passed = UserCurrencyManager::getInstance().hasUserReachedCheckPoint(ECurrency::FAMEPOINTS);
    fame.updateCheckPoint(fameStats, passed ? 1 : 0, false);
}

void MainMenuLayer::updateGemTimer() {
    if (!gemTimerLabel)
        return;
    CurrencyGenerator& generator = CurrencyGenerator::getInstance(ECurrency::GEMS);
    const int64_t now = AppConfig::Ins().getCurrentServerTimeMs();
    generator.checkAndResetTimer(now);
    const int64_t left = generator.isSaturated() ? 0 : generator.getRemainingTime(now);
    gemTimerLabel->setVisible(left >= 1);
    write(gemTimerLabel, left < 1 ? "" : "(" + Utils::intSecondsToTimerStringLimitingToTwoElements(left) + ")");
}

void MainMenuLayer::arrangeTopRightIcons() {
    const AppConfig& config = AppConfig::Ins();
    if (config.screenSize.width < designWidth || !topRightPanel)
        return;
    float x = topRightPanel->size().width * topRightPanel->scaleX() - topIconInset;
    const auto put = [&](engine::Node* icon, bool shows) {
        if (!icon || !shows)
            return;
        icon->setAnchor({0.5F, 0.5F});
        icon->setPositionX(x);
        x -= topIconStep * config.screenSize.width / designWidth;
    };
    put(settingsButton, true);
    put(inboxButton, config.inbox_feature_enabled);
    put(piggyPanel, !AppConfig::isPurchaseBannedInLocale());
}

void MainMenuLayer::showOrHideBottomRightButtons() {
    checkAndSetActiveSale();
    const bool showsSale = shownSale && shownSale->getRemainingTimeInSeconds() > 0 &&
                           SaleManager::getInstance().areSaleAssetsReady(shownSale) &&
                           !AppConfig::isPurchaseBannedInLocale();
    if (showsSale && saleIconStale)
        changeSaleIcon(shownSale);
    if (sale.node)
        sale.node->setVisible(showsSale);
    if (saleTimer && shownSale)
        saleTimer->setRemainingTime(shownSale->getRemainingTimeInSeconds(), false);

    if (rateApp.node)
        rateApp.node->setVisible(RateAppInternalPopup::shouldShowButtonOnMainMenu());
    channelIconShown = channelIconShown || TelegramHelper::getInstance().shouldShowDashboardIcon();
    if (channel.node)
        channel.node->setVisible(channelIconShown);
}

void MainMenuLayer::arrangeBottomButons() {
    float x = leftIconStep;
    for (const Icon* icon : {&leaderboard, &social, &referral, &quest, &login})
        if (icon->node && icon->node->visible()) {
            icon->node->setPositionX(x);
            x += leftIconStep;
        }

    // The corner has room for one icon, so show only the first that is needed.
    const float width = AppConfig::Ins().screenSize.width;
    const float dailyBonusX = dailyBonus ? dailyBonus.button->parent()->toWorld(dailyBonus.button->position()).x : 0;
    bool taken = false;
    for (const Icon* icon : {&sale, &rateApp, &channel}) {
        if (!icon->node || !icon->node->visible())
            continue;
        icon->node->setVisible(!taken);
        if (std::exchange(taken, true))
            continue;
        icon->node->setScale(rightIconScale);
        icon->node->setAnchor({0.5F, 0});
        icon->node->setPosition((width + dailyBonusX) / 2 - width + 40, rightIconY);
    }
}

// The pointer

void MainMenuLayer::checkAndShowFUEAnimation() {
    if (fuePointer)
        fuePointer->setVisible(placePointer());
}

engine::Node* MainMenuLayer::findFreeChips() {
    const std::string name = FreeGifts::findIcon(ECurrency::COIN);
    engine::Node* icon = name.empty() ? nullptr : ZvUI::findOptional(this, name.c_str());
    // Most icons are a node with a button in it.
    engine::Node* button = icon ? icon->child("button") : nullptr;
    return button ? button : icon;
}

bool MainMenuLayer::placePointer() {
    const auto pointAt = [this](engine::Vec2 point, bool ring) {
        fuePointer->setPosition(point);
        // Near the lower edge of the screen, the hand points from above.
        fuePointer->setScaleY(point.y < handHeight ? -1 : 1);
        if (engine::Node* circle = fuePointer->descendant("fue_pointer_node/circle_node"))
            circle->setVisible(ring);
        return true;
    };
    const engine::Size screen = AppConfig::Ins().screenSize;
    const engine::Vec2 strip =
        scrollView ? scrollView->position() + scrollView->getInnerScrollView()->innerPosition() : engine::Vec2{};

    // Players who are out of chips need new ones first.
    const bool isBroke = WayToTable::isBroke();
    if (const engine::Node* gift = isBroke ? findFreeChips() : nullptr)
        return pointAt(gift->toWorld({gift->size().width / 2, gift->size().height / 2}), true);

    FUEHelper& rules = FUEHelper::getInstance();
    // Point at the edition's own online game, if it has a tile. The hint ends when the player taps that tile.
    const auto ownGame =
        isTeenPattiEdition() ? EMainMenuCenterButtonType::TEENPATTI_ONLINE : EMainMenuCenterButtonType::POKER_ONLINE;
    if (!isBroke && rules.shouldShowForPokerOnlineTile() &&
        ZvUI::findOptional(this, EMainMenuCenterButtonType::getString(ownGame)))
        return pointAt(strip + engine::Vec2{250, -70}, true);
    if (rules.shouldShowForSecretGift())
        return pointAt({screen.width / 2 - 180, screen.height / 2 - 240}, true);
    rules.checkAndActivateEditProfileTutorial();
    if (profilePicture && rules.shouldShowOnDashboardForProfileEditing())
        return pointAt(profilePicture->toWorld({170, 30}), false);
    if (fameStats && rules.shouldShowForFameSystemPanel())
        return pointAt(fameStats->toWorld({100, 15}), false);
    if (rules.shouldShowForSagaMapTile() &&
        ZvUI::findOptional(this, EMainMenuCenterButtonType::getString(EMainMenuCenterButtonType::SAGAMAP)))
        return pointAt(strip + engine::Vec2{480, -70}, false);
    if (quest.shows() && rules.shouldShowPointerOnQuestIcon()) {
        const engine::Size icon = quest.button->size();
        return pointAt(quest.button->toWorld({icon.width / 2, icon.height * 0.6F}), false);
    }
    return false;
}

// The sale

SaleInAppItemV2* MainMenuLayer::checkAndSetActiveSale() {
    SaleInAppItemV2* active = SaleManager::getInstance().getOneActiveSale();
    if (active && active != shownSale) {
        shownSale = active;
        saleIconStale = true;
    }
    return active;
}

// Loads the sale's own icon.
void MainMenuLayer::changeSaleIcon(SaleInAppItemV2* item) {
    if (!item || !SaleManager::getInstance().areSaleAssetsReady(item)) {
        saleIconStale = false;
        return;
    }
    const std::string path = item->getIconCSBFilePath();
    const auto icon = sale.node && engine::files::exists(path) ? ZvUI::createNodeFromTessel(path) : nullptr;
    if (!icon)
        return;
    icon->setName("sale_node");
    ZvUI::translateAndFit(icon);
    sale.node->parent()->addChild(icon);
    cleanupSaleNode();
    sale.node = icon;
    extractElementsFromSaleNode();
    saleIconStale = false;
    // If a finger was on the old icon, its release won't be reported any more.
    touchCounter = 0;
}

void MainMenuLayer::extractElementsFromSaleNode() {
    saleTimer = nullptr;
    sale.button = ZvUI::findOptional<engine::Button>(sale.node, "button", false);
    auto* label = ZvUI::findOptional<engine::Text>(sale.node, "timer_label", false);
    if (!sale.button || !label)
        return;
    ZvUI::attachTesselButton(sale.button, dispatcher());
    const auto timer = ZvTimerControllerNode::create(0, nullptr, true);
    timer->setName(timerName);
    label->addChild(timer);
    saleTimer = timer;
    sale.node->setVisible(false);
}

void MainMenuLayer::cleanupSaleNode() {
    if (sale.node)
        sale.node->removeFromParent();
    sale = {};
    saleTimer = nullptr;
}
