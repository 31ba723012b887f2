/*
 * Keeps the scene manager that the rest of the game reaches through getInst(), and holds the
 * choices for the next connection, such as game, room and buy-in. The constructor installs the new
 * manager and shows its scene. The static notify functions show messages through the installed
 * manager, and notify() waits while a scene is loading. The connection getters and setters work on
 * one shared context object, created with the manager. Scene queries, game manager and music have
 * only neutral defaults here.
 */
#include "app_core/ui_core/BaseSceneManager.h"

#include "app_core/events/SignalManager.h"
#include "app_core/settings/ClientConnectionContext.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "engine/app/App.h"

namespace {

// Not owned. It is null before the first manager is created and after the installed one is
// destroyed.
BaseSceneManager* installed = nullptr;

} // namespace

BaseSceneManager::BaseSceneManager()
    : scene(ZvScene::create()), connectionContext(std::make_unique<ClientConnectionContext>()) {
    // Installed before the scene is shown, so that code run by showScene() already gets this
    // manager from getInst(). It replaces an earlier manager.
    setInstance(this);
    engine::showScene(scene);
}

BaseSceneManager::~BaseSceneManager() {
    // If a newer manager has been installed in the meantime, destroying the old one must not
    // remove it.
    if (installed == this)
        installed = nullptr;
}

void BaseSceneManager::setInstance(BaseSceneManager* manager) {
    installed = manager;
}

BaseSceneManager* BaseSceneManager::getInst() {
    return installed;
}

void BaseSceneManager::notify(const std::string& text) {
    // Without a manager, the message is dropped.
    if (!installed)
        return;
    if (installed->getCurrentScene() != SceneEnum::LOADING)
        return installed->showToastMessage(translated(text), 3, 0, EToastStyle::NOTICE, true, {}, {},
                                           EToastAnimType::FLOAT_UP);
    // The callback shares ownership of its own connection, because a ScopedConnection local to
    // this function would disconnect at its end. Disconnecting on the first signal makes it run
    // once. It then calls notify() again, which shows the text or, if a scene is loading again,
    // waits for the next signal. The text is kept untranslated until it is shown.
    const auto once = std::make_shared<ScopedConnection>();
    *once = SignalManager::onSceneChangeEnd.connect([once, text](int, int) {
        once->disconnect();
        notify(text);
    });
}

// Unlike notify(), this shows the text as passed, without translating it, and doesn't wait for
// loading to end.
void BaseSceneManager::notifyBadInput(const std::string& text) {
    if (installed)
        installed->showToastMessage(text, 2, 0.5f, EToastStyle::MID_TOP_BAR);
}

EConnectionMode BaseSceneManager::getCurrentConnectionMode() {
    return connectionContext->connectionMode;
}

EGameId BaseSceneManager::getCurrentGameId() {
    return connectionContext->gameId;
}

EGameVariation BaseSceneManager::getCurrentGameVariation() {
    return connectionContext->gameVariation;
}

int64_t BaseSceneManager::getPreferredRoomId() {
    return connectionContext->preferredRoomId;
}

int64_t BaseSceneManager::getFriendUserIdToJoin() {
    return connectionContext->friendUserIdToJoin;
}

int64_t BaseSceneManager::getBuyInAmount() {
    return connectionContext->buyInAmount;
}

std::string BaseSceneManager::getCustomTCPServerIP() {
    return connectionContext->customTCPServerIP;
}

uint32_t BaseSceneManager::getCustomTCPServerPort() {
    return connectionContext->customTCPServerPort;
}

void BaseSceneManager::setCustomTCPServerIP(const std::string& address) {
    connectionContext->customTCPServerIP = address;
}

void BaseSceneManager::setCustomTCPServerPort(uint32_t port) {
    connectionContext->customTCPServerPort = port;
}

// Changes only these three values; room, friend, buy-in and server address keep what was set
// before.
void BaseSceneManager::setContextVariables(EGameId game, EGameVariation variation, EConnectionMode mode) {
    setCurrentGameId(game);
    setCurrentGameVariation(variation);
    setCurrentConnectionMode(mode);
}

void BaseSceneManager::setCurrentGameId(EGameId game) {
    connectionContext->gameId = game;
}

void BaseSceneManager::setCurrentGameVariation(EGameVariation variation) {
    connectionContext->gameVariation = variation;
}

void BaseSceneManager::setCurrentConnectionMode(EConnectionMode mode) {
    connectionContext->connectionMode = mode;
}

void BaseSceneManager::setPreferredRoomId(int64_t room) {
    connectionContext->preferredRoomId = room;
}

void BaseSceneManager::setFriendToJoin(int64_t userId) {
    connectionContext->friendUserIdToJoin = userId;
}

void BaseSceneManager::setBuyInAmount(int64_t amount) {
    connectionContext->buyInAmount = amount;
}

// Resets the existing object instead of replacing it, so connectionContext is never null after
// construction.
void BaseSceneManager::clearConnectionContext() {
    connectionContext->setDefaultValues();
}

// This class doesn't track scenes. As long as NONE is returned, notify() doesn't wait for loading.
int BaseSceneManager::getCurrentScene() const {
    return SceneEnum::NONE;
}

int BaseSceneManager::getPreviousScene() const {
    return SceneEnum::NONE;
}

// Callers must be prepared for null.
std::shared_ptr<GameManager> BaseSceneManager::getGameManager() const {
    return nullptr;
}

void BaseSceneManager::checkAndPlayBGMusic(bool, const std::string&) {}

// Each shorter version fills in one more argument and calls the next longer one, ending in the
// version that also takes an animation. A call with only text, duration and delay thus gets
// WHITE_RIBBON, not standalone, no cards, a default position and STAY.
void BaseSceneManager::showToastMessage(const std::string& text, float duration, float delay, EToastStyle style,
                                        bool standalone, const std::vector<uint16_t>& cardIds, engine::Vec2 position) {
    showToastMessage(text, duration, delay, style, standalone, cardIds, position, EToastAnimType::STAY);
}

void BaseSceneManager::showToastMessage(const std::string& text, float duration, float delay, EToastStyle style,
                                        bool standalone, const std::vector<uint16_t>& cardIds) {
    showToastMessage(text, duration, delay, style, standalone, cardIds, engine::Vec2{});
}

void BaseSceneManager::showToastMessage(const std::string& text, float duration, float delay, EToastStyle style,
                                        bool standalone) {
    showToastMessage(text, duration, delay, style, standalone, std::vector<uint16_t>{});
}

void BaseSceneManager::showToastMessage(const std::string& text, float duration, float delay, EToastStyle style) {
    showToastMessage(text, duration, delay, style, false);
}

// The start of the chain. A changed default in one of the longer versions also affects the shorter
// ones that pass through it.
void BaseSceneManager::showToastMessage(const std::string& text, float duration, float delay) {
    showToastMessage(text, duration, delay, EToastStyle::WHITE_RIBBON);
}
