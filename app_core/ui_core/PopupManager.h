#pragma once

#include "app_core/ui_core/Popup.h"

class BaseSceneManager;
class IAdsHelper;
class IPopupManagerEventListener;

// The popups that are open on the current scene, the last one on top. There is no queue: who must not cover another
// popup asks getNumOfActivePopups() first.
class PopupManager {
public:
    // The ads may be null. Neither is owned.
    static void initSharedInstance(IAdsHelper* ads, BaseSceneManager* sceneManager);
    // Null before initSharedInstance.
    static PopupManager* getInstance();

    // Opens a popup with an id and tells analytics so; gives it back.
    template <typename T>
    static engine::RefPtr<T> open(engine::RefPtr<T> popup, PopupID id) {
        openWithId(popup, id);
        return popup;
    }

    // While a scene changes there is nothing to show a popup on; then it is not kept.
    void addPopup(const engine::RefPtr<Popup>& popup);
    // At once. Popups close themselves with Popup::close.
    void removePopup(Popup* popup);
    // Forgets all without telling anybody: their scene is being replaced.
    void removeAll();

    Popup* getTopPopup() const;
    // -1 when none is open.
    PopupID getTopPopupID() const;
    int getNumOfActivePopups() const { return static_cast<int>(activePopups.size()); }

    void registerListener(IPopupManagerEventListener* listener);
    void unregisterListener(IPopupManagerEventListener* listener);

    // Popups with a cache id above 0 that live on after they were closed.
    void addToCache(const engine::RefPtr<Popup>& popup);
    bool isInCache(int cacheId) const;
    Popup* getFromCache(int cacheId) const;
    void removeFromCache(int cacheId);

private:
    PopupManager(IAdsHelper* ads, BaseSceneManager* sceneManager);
    static void openWithId(const engine::RefPtr<Popup>& popup, PopupID id);
    void checkAds() const;
    void tellListeners(void (IPopupManagerEventListener::*event)(Popup*), Popup* popup);

    IAdsHelper* ads;
    BaseSceneManager* sceneManager;
    std::vector<IPopupManagerEventListener*> listeners;
    std::vector<engine::RefPtr<Popup>> cache;
    std::vector<engine::RefPtr<Popup>> activePopups;
};
