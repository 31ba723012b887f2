#include "Classes/lobby/MainMenuLayer.h"

#include "Classes/lobby/MainMenuScrollView.h"
#include "Classes/platform/FacebookHelper.h"
#include "Classes/rewards/DailyBonusPopup.h"
#include "Classes/rewards/SecretGiftData.h"
#include "Classes/store/SaleManager.h"
#include "Classes/store/ShopMainPopup.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "Classes/ui/UserProfileUIHelper.h"
#include "app_core/content/CDNAssetManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/Decoration.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Core.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/Sprite.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

namespace {

constexpr const char* backgroundImage = "csd_resources/ui/login_layer/game_bg3.jpg";
constexpr const char* backgroundParticles = "particles/home_screen.plist";
constexpr const char* bottomFile = "csd_resources/MainMenuBottomButtons.csb";
constexpr const char* statsFile = "csd_resources/HUDStatsBar.csb";
constexpr const char* glareImage = "csd_resources/ui/common/glare.png";
constexpr const char* timerName = "timer_controller";

// On narrower screens, the left group of icons is smaller, and the shop button in the middle is hidden.
constexpr float leftGroupWidth = 1100;
constexpr float leftGroupScale = 0.9F;
constexpr float shopButtonWidth = 1200;

// When the lobby opens, its strip of game tiles scrolls a little to show that it can be scrolled.
constexpr float scrollHintPercent = 20;
constexpr float scrollHintSeconds = 1;

constexpr int saleTriggerEvent = 1;

std::string withCommas(int64_t amount) {
    return Utils::int64ToCommaFormattedV2(amount, AppConfig::Ins().numericSystem);
}

} // namespace

MainMenuLayer::MainMenuLayer() = default;
MainMenuLayer::~MainMenuLayer() = default;

bool MainMenuLayer::init() {
    engine::log("MainMenuLayer :: BEFORE INIT");
    if (!ZvLayer::init())
        return false;
    SaleManager::getInstance().checkAndRestartAssetDownloads();
    SaleManager::getInstance().checkAndTriggerSales(saleTriggerEvent);

    addBG();
    addButtons();
    addScrollView();
    addStatsBar();
    addProfileElements();
    updateUIElements();
    addGlare();
    addFUEPointer();
    checkAndShowFUEAnimation();

    if (FacebookHelper::Ins().isLoggedIn())
        FacebookHelper::Ins().fetchFriendList();
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    preferences.incrementNumberOfMainMenuVisits();
    preferences.checkAndSetFirstLaunchServerTimeStamp(AppConfig::Ins().getCurrentServerTimeSecs());
    preferences.setPreviousMainMenuVisitTimeToNow();
    setKeysEnabled(true);
    engine::log("MainMenuLayer :: INIT COMPLETE");
    return true;
}

void MainMenuLayer::addBG() {
    const engine::Size screen = AppConfig::Ins().screenSize;
    if (const auto background = engine::Sprite::create(backgroundImage)) {
        background->setScale(screen.width / background->size().width, screen.height / background->size().height);
        background->setNormalizedPosition({0.5F, 0.5F});
        addChild(background);
    }
    if (const auto particles = engine::Particles::create(
            CDNAssetManager::getInstance().replacePathWithDownloadedPath(backgroundParticles))) {
        particles->setNormalizedPosition({0.5F, 0.5F});
        Decoration::mark(particles);
        addChild(particles);
    }
}

engine::Widget::TouchFn MainMenuLayer::dispatcher() {
    return [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); };
}

engine::Button* MainMenuLayer::attachButton(engine::Node* parent, const char* buttonName) {
    return ZvUI::findAndAttachTesselButtonV2(parent, buttonName, dispatcher());
}

MainMenuLayer::Icon MainMenuLayer::attachIcon(engine::Node* parent, const char* icon, bool recursive) {
    engine::Node* node = ZvUI::findNodeWithName(parent, icon, recursive);
    return {node, ZvUI::findAndAttachTesselButtonV2(node, "button", dispatcher(), ZvUI::buttonZoom, recursive)};
}

void MainMenuLayer::addButtons() {
    const auto bar = ZvUI::createNodeFromTessel(bottomFile);
    if (!bar)
        return;
    addChild(bar);
    const float width = AppConfig::Ins().screenSize.width;
    const auto moveTo = [&bar](const char* group, float x) {
        engine::Node* node = ZvUI::findNodeWithName(bar, group, false);
        if (node)
            node->setPositionX(x);
        return node;
    };
    engine::Node* left = moveTo("left_node", 0);
    engine::Node* center = moveTo("center_node", width / 2);
    rightNode = moveTo("right_node", width);
    if (left && width < leftGroupWidth)
        left->setScale(leftGroupScale);

    social = attachIcon(left, "social_node");
    login = attachIcon(left, "facebook_login_node");
    leaderboard = attachIcon(left, "leaderboard_node");
    referral = attachIcon(left, "referral_node");
    quest = attachIcon(left, "quest_node");
    wheel = attachIcon(center, "wheel_node", true);
    secretGift = attachIcon(center, "secret_gift_node", true);
    dailyBonus = attachIcon(center, "daily_bonus_node", true);
    rateApp = attachIcon(rightNode, "rate_app_node");
    channel = attachIcon(rightNode, "telegram_node");

    for (const Icon* icon : {&social, &referral, &quest})
        ZvUI::findAndSetNodeVisible(icon->node, "notif_icon", false);
    ZvUI::findAndSetNodeVisible(wheel.node, "particle", false);
    if (login)
        login.button->setVisible(false);
    // The bar has no room for the leaderboard's icon at the moment.
    if (leaderboard) {
        leaderboard.button->setVisible(AppConfig::Ins().ranking_enabled);
        leaderboard.node->setVisible(false);
    }

    if (auto* label = ZvUI::find<engine::Text>(secretGift.node, "timer_label")) {
        const auto timer = ZvTimerControllerNode::create(
            std::max<int64_t>(SecretGiftData::getRemainingTime(), 0),
            [this](ZvTimerControllerNode* ended) { onSecretGiftTimerComplete(ended); }, true);
        timer->setName(timerName);
        label->addChild(timer);
        secretGiftTimer = timer;
    }
    sale.node = ZvUI::findNodeWithName(rightNode, "sale_node", false);
    extractElementsFromSaleNode();
}

void MainMenuLayer::addScrollView() {
    const auto strip = MainMenuScrollView::create();
    if (!strip)
        return;
    engine::ScrollView* view = strip->getInnerScrollView();
    const float width = AppConfig::Ins().screenSize.width;
    const float content = view->innerSize().width;
    if (content >= width) {
        view->setSize({width, strip->size().height});
        view->scrollTo(scrollHintPercent);
        view->scrollTo(0, scrollHintSeconds, false);
    } else {
        view->setClipping(false);
        view->setSize({content, strip->size().height});
        strip->setSize(view->size());
        strip->setPositionX(strip->position().x + (width - content) / 2);
        standBesideTiles((width - content) / 2);
    }
    view->onScroll([this](engine::ScrollView*) { checkAndShowFUEAnimation(); });
    addChild(strip);
    scrollView = strip;
}

// If there are few tiles, shows decorations on both sides, scaled down to fit narrow screens.
void MainMenuLayer::standBesideTiles(float room) {
    for (const char* name : {"stage_dealer", "stage_sign"}) {
        engine::Node* prop = ZvUI::findNodeWithName(this, name);
        if (!prop)
            continue;
        const float share = std::min(room / (prop->size().width * prop->scale()), 1.0F);
        const float lower = prop->size().height * prop->scale() * (1 - share) / 2;
        const float x = prop->position().x;
        prop->setPosition(std::copysign(std::min(std::abs(x), room / 2), x), prop->position().y - lower);
        prop->setScale(prop->scale() * share);
        prop->setVisible(true);
    }
}

void MainMenuLayer::addStatsBar() {
    const auto bar = ZvUI::createNodeFromTessel(statsFile);
    engine::Node* background = ZvUI::findNodeWithName(bar, "top_bar_bg_5", false);
    if (!background)
        return;
    addChild(bar);
    const AppConfig& config = AppConfig::Ins();
    const float width = config.screenSize.width;
    background->setSize({width, background->size().height});
    engine::Node* centerItems = ZvUI::findNodeWithName(background, "center_items", false);
    if (centerItems)
        centerItems->setPositionX(width / 2);
    topLeftPanel = ZvUI::findNodeWithName(bar, "top_left_panel");
    topRightPanel = ZvUI::findNodeWithName(bar, "top_right_panel");
    if (topRightPanel)
        topRightPanel->setPositionX(width);

    chipsPanel = ZvUI::findNodeWithName(topLeftPanel, "chips_panel");
    xpProgress = ZvUI::find<engine::LoadingBar>(topLeftPanel, "xp_progress");
    fameStats = ZvUI::findNodeWithName(topLeftPanel, "FileNode_layer_mainmenu_fame_stats_v2");
    fameProgress = ZvUI::find<engine::LoadingBar>(topLeftPanel, "fame_progress");
    nameLabel = ZvUI::find<engine::Text>(topLeftPanel, "name_label");
    coinLabel = ZvUI::find<engine::Text>(topLeftPanel, "coin_label");
    gemsLabel = ZvUI::find<engine::Text>(topLeftPanel, "gems_label_1");
    gemTimerLabel = ZvUI::find<engine::Text>(topLeftPanel, "gems_label_2");
    xpLabel = ZvUI::find<engine::Text>(topLeftPanel, "xp_label");
    xpLevelLabel = ZvUI::find<engine::Text>(topLeftPanel, "xp_level_label");
    fameLevelLabel = ZvUI::find<engine::Text>(topLeftPanel, "fame_level_label");

    getChipsButton = attachButton(topLeftPanel, "get_chips_button");
    getChipsSaleButton = attachButton(topLeftPanel, "get_chips_button_sale");
    if (getChipsSaleButton)
        getChipsSaleButton->setVisible(false);
    shopButton = attachButton(centerItems, "shop_button");
    if (shopButton)
        shopButton->setVisible(width >= shopButtonWidth);
    settingsButton = attachButton(topRightPanel, "settings_button");
    piggyPanel = ZvUI::findNodeWithName(topRightPanel, "piggy_panel");
    piggyButton = attachButton(piggyPanel, "button");
    if (piggyPanel)
        piggyPanel->setVisible(!AppConfig::isPurchaseBannedInLocale());
    inboxButton = attachButton(topRightPanel, "inbox_button");
    if (inboxButton)
        inboxButton->setVisible(config.inbox_feature_enabled);

    // The backgrounds of the amounts are buttons, too, but don't zoom when pressed.
    const auto attachPlate = [this](const char* plate) {
        auto* button = ZvUI::find<engine::Button>(topLeftPanel, plate);
        if (button)
            button->onTouch(dispatcher());
        return button;
    };
    buyButton = attachPlate("buy");
    fameButton = attachPlate("fame_bg_button");
    gemsButton = attachPlate("gems_bg_button");

    battlePass = attachIcon(topRightPanel, "FileNode_battle_pass", true);
    if (battlePass.node) {
        battlePass.node->setPositionX(topRightPanel->toLocal({width / 2, 0}).x);
        ZvUI::findAndSetNodeVisible(battlePass.node, "notif_icon", false);
    }

    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    shownCoins = wallet.getUserBalance(ECurrency::COIN);
    updateCoinLabel();
    write(xpLabel, withCommas(wallet.getUserBalance(ECurrency::XP)));
    write(gemsLabel, withCommas(wallet.getUserBalance(ECurrency::GEMS)));
    if (const auto level = wallet.getUserLevel(ECurrency::XP))
        write(xpLevelLabel, std::to_string(level->levelId));
    updateFameUI();
    arrangeTopRightIcons();
}

void MainMenuLayer::addProfileElements() {
    engine::Node* holder = ZvUI::findNodeWithName(topLeftPanel, "profile_pic_placeholder");
    if (!holder)
        return;
    const auto clicked = [this](engine::Widget* sender, engine::ETouchPhase phase) {
        profilePicClicked(sender, phase);
    };
    if (auto* button = ZvUI::find<engine::Button>(topLeftPanel, "profile_panel_button"))
        button->onTouch(clicked);
    const auto avatar = UserProfileUIHelper::getInstance().createUserProfilePic();
    avatar->addTouchEventListener(clicked);
    holder->addChild(avatar);
    profilePicture = avatar;
}

void MainMenuLayer::addGlare() {
    const auto glare = engine::Sprite::create(glareImage);
    if (!glare || !scrollView || isTeenPattiEdition())
        return;
    const float width = AppConfig::Ins().screenSize.width;
    const float height = scrollView->size().height;
    const float y = scrollView->position().y - 0.015F * height;
    const auto at = [&](float share) { return engine::Vec2{(share + 0.075F) * width, y}; };
    ZvAnimationUtils::addGlare(this, glareImage, 1, 0.9F * height / glare->size().height, 0, at(0), at(0.2F), at(0.8F),
                               at(1), 0, 0.5F, 1, 0.5F, 3);
}

void MainMenuLayer::addFUEPointer() {
    const auto pointer = ZvUI::getAnimatedNodeFromTessel(isTeenPattiEdition() ? "csd_resources/hand_pointer_yellow.csb"
                                                                              : "csd_resources/hand_pointer_green.csb",
                                                         "animation0", true);
    if (!pointer)
        return;
    Decoration::mark(pointer);
    addChild(pointer);
    fuePointer = pointer;
}
