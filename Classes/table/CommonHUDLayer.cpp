#include "Classes/table/CommonHUDLayer.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/rooms/Phases.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/SocialPopupMain.h"
#include "Classes/table/AppSpecificSignalManager.h"
#include "Classes/table/ChatListPopup.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/InGameSettingsPopup.h"
#include "Classes/world_tour/FameSystemController.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ActivityIndicator.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/UpperEdge.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/actions/Actions.h"
#include "engine/core/Core.h"
#include "engine/drawing/FillSprite.h"
#include "engine/input/KeyEvent.h"
#include "engine/scenefile/Timeline.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

constexpr const char* sceneFile = "csd_resources/common_hud.csb";

// Seconds between two messages of the player.
constexpr float chatCooldown = 5;
constexpr float secondsBetweenLooks = 1;
// A lost connection is usually restored within this time, which isn't worth a sign.
constexpr int64_t shortLossMicros = 1'500'000;
constexpr engine::Color cooldownTint{100, 100, 100, 255};

constexpr size_t longestFriendName = 12;
constexpr float vibrationSeconds = 0.3f;

// Each tap on the chat button gives testers as much progress as if they had won a pot. For the world tour, the pot has
// testTravelPot chips, and for their fame testFamePot. They also get testXP.
constexpr int64_t testTravelPot = 1'000'000'000;
constexpr int64_t testFamePot = 100'000'000'000;
constexpr int64_t testXP = 10;

// Reasons why a tournament hasn't started yet.
struct WaitingPhase {
    int32_t phase;
    const char* text;
};
constexpr WaitingPhase waitingPhases[] = {
    {PokerPhase::filling, "Waiting for more players to join"},
    {ChaadarPhase::seating, "Waiting for more players to join"},
    {PokerPhase::locked, "Room Locked. Initializing game"},
    {ChaadarPhase::locked, "Room Locked. Initializing game"},
};

constexpr float toastSeconds = 2;

void showToast(const std::string& text, float delay) {
    BaseSceneManager::getInst()->showToastMessage(text, toastSeconds, delay, EToastStyle::MID_TOP_BAR);
}

void onFriendRequestSent(int64_t userId, bool sent) {
    showToast(translated(sent ? "Friend Request Sent!" : "Error Occurred!"), 0.5f);
    if (const auto table = BaseSceneManager::getInst()->getGameManager(); table && sent)
        table->sendFriendRequestNotification(userId);
}

void onFriendRequestAnswered(int64_t userId, bool accepted) {
    if (const auto table = BaseSceneManager::getInst()->getGameManager(); table && accepted)
        table->sendFriendRequestAcceptNotification(userId);
}

} // namespace

CommonHUDLayer::CommonHUDLayer() = default;
CommonHUDLayer::~CommonHUDLayer() = default;

bool CommonHUDLayer::init() {
    if (!BaseHUDLayer::init())
        return false;
    setKeysEnabled(true);
    if (!addScenesetLayer())
        return false;
    addSagamapHUDIcon();
    initSignalConnections();
    return true;
}

bool CommonHUDLayer::addScenesetLayer() {
    const auto root = ZvUI::createNodeFromTessel(sceneFile);
    if (!root)
        return false;
    root->setNormalizedPosition({0, 0});
    addChild(root);

    const engine::Size screen = AppConfig::Ins().screenSize;
    const auto put = [&root](const char* name, engine::Vec2 position) {
        engine::Node* node = ZvUI::findNodeWithName(root, name);
        if (node)
            node->setPosition(position);
        return node;
    };
    engine::Node* right = put("right_top_node", {screen.width, screen.height});
    engine::Node* left = put("left_top_node", {0, screen.height});
    waitNode = put("wait_next_round_node", {screen.width / 2, 0});
    reconnectionNode = put("reconnection_node", {screen.width / 2, screen.height});
    waitNode->setVisible(false);
    reconnectionNode->setVisible(false);
    if (const auto timeline = engine::Timeline::create(sceneFile)) {
        timeline->play("wait_next_round_anim", true);
        waitNode->run(timeline);
    }

    const auto attach = [this](engine::Node* parent, const char* name) {
        return ZvUI::findAndAttachTesselButtonV2(
            parent, name, [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
    };
    chatButton = attach(right, "chat_button");
    historyButton = attach(right, "history_button");
    settingsButton = attach(left, "settings_button");
    historyButton->setVisible(false);
    refreshFriendMark();
    // Update the icon for pending friend requests regularly, since the player can answer them at any time.
    run(engine::forever(
        engine::sequence(engine::delay(secondsBetweenLooks), engine::call([this] { refreshFriendMark(); }))));
    addChatCooldownRing();

    for (engine::Node* linear : ZvUI::findAllNodesWithName(right, "FileNode_linear_in_game_hud"))
        linear->setVisible(false);
    fameNode = ZvUI::findNodeWithName(right, "FileNode_fame_in_game_hud");
    checkAndInitializeFameUI({});
    return true;
}

void CommonHUDLayer::onEnter() {
    engine::seedRandom(static_cast<uint32_t>(engine::clock().wallMicros() / 1'000'000));
    const int seconds = 15 + engine::random31() % 10;
    ActivityIndicator::show(
        Utils::fillPlaceholders(translated("Connecting.. Expected time %d seconds"), {std::to_string(seconds)}),
        signDelay);
    // After this time the indicator closes, although the app may still be trying to reach the server.
    reconnectingSignTime =
        engine::clock().awakeMicros() + static_cast<int64_t>(ActivityIndicator::longestSeconds * 1e6F);
    BaseHUDLayer::onEnter();
}

void CommonHUDLayer::onExit() {
    socialConnections.clear();
    BaseHUDLayer::onExit();
}

void CommonHUDLayer::update(float dt) {
    if (hasNewGameState)
        updateWaitLabel();
    updateReconnectingSign();
    updateChatCooldown(dt);
    checkAndShowSagamapTutorialPopup();
    BaseHUDLayer::update(dt);
}

// Buttons

void CommonHUDLayer::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED)
        return;
    if (sender == chatButton) {
        openChat();
    } else if (sender == historyButton) {
        AppSpecificSignalManager::onHUDHistoryButtonClick();
    } else if (sender == settingsButton) {
        InGameSettingsPopup::show();
    } else if (sender == worldTourHudButton) {
        GameUserPreferences::Inst().incrementIntegerForKey(GameUserPreferencesKeys::NUM_TIMES_SAGAMAP_HUD_CLICKED, 0);
        addOrRemoveHandPointerOnSagamapHUD(false);
        checkAndShowSagamapInfoPopup();
    }
    BaseHUDLayer::click(sender, phase);
}

void CommonHUDLayer::openChat() {
    if (AppConfig::Ins().qaInterfaceEnabled())
        grantTestProgress();
    else if (!chatCooldownRing->visible())
        if (const auto popup = ChatListPopup::create())
            PopupManager::getInstance()->addPopup(popup);
}

void CommonHUDLayer::grantTestProgress() {
    SagaMapManager::getInstance().onPotWin(testTravelPot);
    FameSystemController::getInstance().addFamePointsOnWinning(ECurrencySource::POKER_POT_WIN, testFamePot);
    UserCurrencyManager::getInstance().changeUserBalance(ECurrency::XP, testXP, ECurrencySource::POKER_POT_WIN);
}

void CommonHUDLayer::addChatCooldownRing() {
    const auto disc = engine::Sprite::create("csd_resources/ui/common/circle_fill.png");
    const auto ring = engine::FillSprite::create(disc ? disc : engine::Sprite::create());
    if (disc)
        ring->setScale(0.4f * chatButton->boundingBox().height / disc->size().height);
    ring->setNormalizedPosition({0.53f, 0.54f});
    ring->setColor(cooldownTint);
    ring->setVisible(false);
    chatButton->addChild(ring);
    chatCooldownRing = ring;
}

void CommonHUDLayer::startChatCooldown() {
    chatCooldownLeft = chatCooldown;
    chatCooldownRing->setVisible(true);
}

void CommonHUDLayer::updateChatCooldown(float dt) {
    if (!chatCooldownRing->visible())
        return;
    chatCooldownLeft -= dt;
    if (chatCooldownLeft <= 0)
        chatCooldownRing->setVisible(false);
    else
        chatCooldownRing->setPercent(chatCooldownLeft * 100 / chatCooldown);
}

void CommonHUDLayer::onHUDFriendsButtonClick() {
    if (gameManager)
        SocialPopupMain::show(gameManager->getClientList()->getAllUserIds());
}

// Leaving the table

void CommonHUDLayer::onKeyReleased(int key, engine::KeyEvent*) {
    if (key == engine::backKey)
        showQuitPopup();
}

void CommonHUDLayer::showQuitPopup() {
    InGameSettingsPopup::showQuitPopup();
}

// Signs

void CommonHUDLayer::updateReconnectingSign() {
    const int64_t now = engine::clock().awakeMicros();
    if (!gameManager || !gameManager->isCutOff())
        reconnectingSignTime = 0;
    else if (reconnectingSignTime == 0)
        reconnectingSignTime = now + shortLossMicros;
    reconnectionNode->setVisible(reconnectingSignTime > 0 && now >= reconnectingSignTime);
}

void CommonHUDLayer::updateWaitLabel() {
    const auto state = gameManager ? gameManager->currentGameState : nullptr;
    if (!state)
        return;
    std::string reason = "Please wait for the next round";
    if (gameManager->gameId == EGameId::SITNGO || gameManager->gameId == EGameId::CHAADAR) {
        const auto* found = std::ranges::find(waitingPhases, state->phase, &WaitingPhase::phase);
        waitSignWanted = found != std::end(waitingPhases);
        if (waitSignWanted)
            reason = found->text;
    } else {
        const auto own = state->getHandById(gameManager->getClientInfo()->sid);
        waitSignWanted = !own || own->getBetState(0) == VadBetActionClass::ActionType::SIT_OUT;
    }

    if (waitSignWanted) {
        if (!waitNode->visible()) {
            waitNode->setVisible(true);
            waitNode->setOpacity(0);
            waitNode->run(engine::fadeIn(1));
        }
        if (auto* text = ZvUI::find<engine::Text>(waitNode, "text")) {
            text->setString(translated(reason));
            // Keep the dots at the end of the text.
            for (const auto& dot : text->children())
                dot->setNormalizedPosition({1, 0.5f});
        }
    } else {
        waitNode->setVisible(false);
    }
}

// Friends and signals

void CommonHUDLayer::refreshFriendMark() {
    ZvUI::findAndSetNodeVisible(settingsButton, "notif_icon",
                                ClientSocialDataManager::getInstance().shouldShowNotificationOnDashboard());
}

void CommonHUDLayer::onFriendRequestNotification(const std::shared_ptr<ClientInfo>& sender) {
    const std::string& name = sender->nameV2.empty() ? sender->name : sender->nameV2;
    UpperEdge::whenFree(
        this, UpperEdge::QUEST, toastSeconds,
        [text = Utils::fillPlaceholders(translated("You received a friend request from %s"),
                                        {Utils::truncateStringToMaxLength(name, longestFriendName, true)})] {
            GameSoundManager::getInstance().vibrateDevice(vibrationSeconds);
            showToast(text, 0);
        });
    GameUserPreferences::Inst().setFriendRequestSectionNotificationPending(true);
    AppSpecificSignalManager::setFriendNotificationVisible(true);
}

void CommonHUDLayer::onFriendRequestAcceptNotification() {
    UpperEdge::whenFree(this, UpperEdge::QUEST, toastSeconds,
                        [] { showToast(translated("Friend request accepted!"), 0); });
}

void CommonHUDLayer::initSignalConnections() {
    connectSocialSignals();
    connectTableSignals();
}

void CommonHUDLayer::connectSocialSignals() {
    const auto listen = [this](auto& signal, auto slot) { socialConnections.emplace_back(signal.connect(slot)); };
    listen(SignalManager::onFriendRequestSubmittedToRestServer, &onFriendRequestSent);
    listen(SignalManager::onFriendRequestAcceptSubmittedToRestServer, &onFriendRequestAnswered);
    listen(SignalManager::onChatSentInGame, [this](const std::string&) { startChatCooldown(); });
    listen(SignalManager::onEmojiSentInGame, [this](int) { startChatCooldown(); });
}

void CommonHUDLayer::connectTableSignals() {
    const auto listen = [this](auto& signal, auto slot) { tableConnections.emplace_back(signal.connect(slot)); };
    listen(AppSpecificSignalManager::setHistoryButtonVisible,
           [this](bool visible) { historyButton->setVisible(visible); });
    listen(AppSpecificSignalManager::setHistoryPointerVisible, [this](bool visible) {
        // Create the pointer only if it's needed, since its animation never ends.
        if (visible && !historyPointer)
            historyPointer = ZvAnimationUtils::addArrowPointerToNode(historyButton, {0.01f, 0.5f}, {40, 40});
        if (historyPointer)
            historyPointer->setVisible(visible);
    });
    listen(AppSpecificSignalManager::setFriendNotificationVisible, [this](bool) { refreshFriendMark(); });
    listen(AppSpecificSignalManager::onHUDFriendsButtonClick, [this] { onHUDFriendsButtonClick(); });
    listen(SignalManager::showTravelPointGainAnimSignal,
           [this](int64_t pot, int64_t before, int64_t gained, int64_t location) {
               onTravelPoints(location, {before, gained, pot});
           });
    listen(SignalManager::currencyBalanceChangedSignal, [this](ECurrency currency, int64_t before, int64_t now,
                                                               int oldLevel, int newLevel, ECurrencySource, int64_t) {
        if (currency == ECurrency::FAMEPOINTS && now > before)
            onFamePoints({before, now, oldLevel, newLevel});
    });
}
