#include "app_core/ui_core/PopupManager.h"

#include "app_core/events/SignalManager.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/Decoration.h"
#include "app_core/ui_core/DoubleTap.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/IAdsHelper.h"
#include "app_core/ui_core/IPopupManagerEventListener.h"
#include "app_core/ui_core/PopupIDConverter.h"
#include "engine/actions/Scheduler.h"
#include "engine/core/Core.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/widgets/TextField.h"

namespace {

// The popup manager, or null. It is never destroyed, because popups may be open when the process exits.
std::unique_ptr<PopupManager>& instance() {
    static auto& manager = *new std::unique_ptr<PopupManager>;
    return manager;
}

// Interval in seconds at which the callbacks of whenNoneIsOpen() are called.
constexpr float askSeconds = 1;

// Returns true if the player is typing in the popup and the text field isn't empty.
bool holdsBegunLine(const Popup* popup) {
    const engine::TextField* field = engine::TextField::active();
    const engine::Node* node = field && !field->string().empty() ? field : nullptr;
    while (node && node != popup)
        node = node->parent();
    return node;
}

bool isLogged(const Popup* popup) {
    return popup->logScreenChange && popup->popupId > 0;
}

} // namespace

void PopupManager::initSharedInstance(IAdsHelper* ads, BaseSceneManager* sceneManager) {
    instance().reset(new PopupManager(ads, sceneManager));
}

PopupManager* PopupManager::getInstance() {
    return instance().get();
}

PopupManager::PopupManager(IAdsHelper* adsHelper, BaseSceneManager* manager) : ads(adsHelper), sceneManager(manager) {}

PopupManager::~PopupManager() {
    engine::scheduler().remove(this);
}

void PopupManager::openWithId(const engine::RefPtr<Popup>& popup, PopupID id) {
    if (!popup)
        return;
    popup->popupId = id;
    if (PopupIDConverter* converter = PopupIDConverter::getInstance())
        SignalManager::analytics_logPopupOpen(converter->convertToString(id), "");
    if (PopupManager* manager = getInstance())
        manager->addPopup(popup);
}

void PopupManager::addPopup(const engine::RefPtr<Popup>& popup) {
    if (!popup || std::find(activePopups.begin(), activePopups.end(), popup) != activePopups.end())
        return;
    GameSoundManager::getInstance().stopEffectsOnPopupOpen();
    if (const engine::RefPtr<ZvLayer> layer = sceneManager ? sceneManager->getPopupLayer() : nullptr) {
        layer->addChild(popup);
        activePopups.push_back(popup);
        engine::TouchDispatcher::instance().ignoreDoubleTap();
        Decoration::restBelow(popup);
        tellListeners(&IPopupManagerEventListener::onPopupOpen, popup);
        if (isLogged(popup))
            SignalManager::analytics_logCurrentScreenAndClassChange();
    }
    checkAds();
}

void PopupManager::removePopup(Popup* popup) {
    if (!popup)
        return;
    // Keeps the popup alive until all listeners are notified.
    const engine::RefPtr<Popup> held = popup;
    const bool logged = isLogged(popup);
    std::erase(activePopups, held);
    Decoration::restBelow(getTopPopup());
    popup->removeFromParent();
    checkAds();
    tellListeners(&IPopupManagerEventListener::onPopupClose, popup);
    if (logged)
        SignalManager::analytics_logCurrentScreenAndClassChange();
}

void PopupManager::makeWayForOwnTurn(bool isTimeShort) {
    for (const auto& popup : std::vector(activePopups))
        if (popup->closesOnOwnTurn() && (isTimeShort || !popup->staysUntilTimeIsShort) && !holdsBegunLine(popup)) {
            popup->close(false);
            noteClosedByGame();
        }
}

void PopupManager::removeAll() {
    activePopups.clear();
    Decoration::restBelow(nullptr);
    waiting.clear();
    checkAds();
}

void PopupManager::whenNoneIsOpen(std::function<bool()> fn) {
    if (!fn)
        return;
    if (waiting.empty()) {
        sinceAsked = 0;
        engine::scheduler().add(this, [this](float dt) { askWaiting(dt); });
    }
    waiting.push_back(std::make_shared<std::function<bool()>>(std::move(fn)));
}

void PopupManager::askWaiting(float dt) {
    sinceAsked += dt;
    if (sinceAsked < askSeconds)
        return;
    sinceAsked = 0;
    // Loop over a copy, because a callback may open a popup, add another callback, or change the scene, which removes
    // all callbacks.
    for (const auto& fn : std::vector(waiting)) {
        if (!activePopups.empty())
            return;
        if (std::find(waiting.begin(), waiting.end(), fn) != waiting.end() && (*fn)())
            std::erase(waiting, fn);
    }
    if (waiting.empty())
        engine::scheduler().remove(this);
}

Popup* PopupManager::getTopPopup() const {
    return activePopups.empty() ? nullptr : activePopups.back().get();
}

PopupID PopupManager::getTopPopupID() const {
    return activePopups.empty() ? -1 : activePopups.back()->popupId;
}

bool PopupManager::isScreenDimmed() const {
    return std::ranges::any_of(activePopups, [](const auto& popup) { return popup->dimsScreen(); });
}

void PopupManager::registerListener(IPopupManagerEventListener* listener) {
    listeners.push_back(listener);
}

void PopupManager::unregisterListener(IPopupManagerEventListener* listener) {
    std::erase(listeners, listener);
}

// Notifies all listeners of an event, except those that another listener unregisters meanwhile.
void PopupManager::tellListeners(void (IPopupManagerEventListener::*event)(Popup*), Popup* popup) {
    for (IPopupManagerEventListener* listener : std::vector(listeners))
        if (std::find(listeners.begin(), listeners.end(), listener) != listeners.end())
            (listener->*event)(popup);
}

void PopupManager::checkAds() const {
    if (ads)
        ads->checkAndShowAds();
}

void PopupManager::addToCache(const engine::RefPtr<Popup>& popup) {
    if (!popup || getFromCache(popup->getCacheID()) == popup.get())
        return;
    removeFromCache(popup->getCacheID());
    cache.push_back(popup);
}

bool PopupManager::isInCache(int cacheId) const {
    return getFromCache(cacheId) != nullptr;
}

Popup* PopupManager::getFromCache(int cacheId) const {
    if (cacheId < 1)
        engine::log("If you want to use popup-cache make sure popup's CacheID > 0");
    const auto found = std::find_if(cache.begin(), cache.end(), [cacheId](const engine::RefPtr<Popup>& popup) {
        return popup->getCacheID() == cacheId;
    });
    return found == cache.end() ? nullptr : found->get();
}

void PopupManager::removeFromCache(int cacheId) {
    if (Popup* popup = getFromCache(cacheId))
        std::erase_if(cache, [popup](const engine::RefPtr<Popup>& cached) { return cached == popup; });
}
