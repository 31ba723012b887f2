#include "app_core/ui_core/PopupManager.h"

#include "app_core/SignalManager.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/IAdsHelper.h"
#include "app_core/ui_core/IPopupManagerEventListener.h"
#include "app_core/ui_core/PopupIDConverter.h"
#include "engine/core/Core.h"

namespace {

// Never destroyed: popups may be open when the process ends.
std::unique_ptr<PopupManager>& instance() {
    static auto& manager = *new std::unique_ptr<PopupManager>;
    return manager;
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
        tellListeners(&IPopupManagerEventListener::onPopupOpen, popup);
        if (isLogged(popup))
            SignalManager::analytics_logCurrentScreenAndClassChange();
    }
    checkAds();
}

void PopupManager::removePopup(Popup* popup) {
    if (!popup)
        return;
    // Until the last listener was told.
    const engine::RefPtr<Popup> held = popup;
    const bool logged = isLogged(popup);
    std::erase(activePopups, held);
    popup->removeFromParent();
    checkAds();
    tellListeners(&IPopupManagerEventListener::onPopupClose, popup);
    if (logged)
        SignalManager::analytics_logCurrentScreenAndClassChange();
}

void PopupManager::removeAll() {
    activePopups.clear();
    checkAds();
}

Popup* PopupManager::getTopPopup() const {
    return activePopups.empty() ? nullptr : activePopups.back().get();
}

PopupID PopupManager::getTopPopupID() const {
    return activePopups.empty() ? -1 : activePopups.back()->popupId;
}

void PopupManager::registerListener(IPopupManagerEventListener* listener) {
    listeners.push_back(listener);
}

void PopupManager::unregisterListener(IPopupManagerEventListener* listener) {
    std::erase(listeners, listener);
}

// A listener that another one unregisters meanwhile is not called any more.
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
