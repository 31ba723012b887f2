#pragma once

#include "app_core/ui_core/Popup.h"

class BaseSceneManager;
class IAdsHelper;
class IPopupManagerEventListener;

// The popups that are open on the current scene, the last one on top. What a tap opens comes at once; what opens by
// itself waits with whenNoneIsOpen().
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
    // Those that only show something: the player has to act. A line that he has begun to type stays.
    void makeWayForOwnTurn();
    // Forgets all without telling anybody: their scene is being replaced.
    void removeAll();

    Popup* getTopPopup() const;
    // -1 when none is open.
    PopupID getTopPopupID() const;
    int getNumOfActivePopups() const { return static_cast<int>(activePopups.size()); }

    ~PopupManager();

    // For popups that open by themselves. Calls `fn` each second while none is open, until it answers true: it has
    // opened one, or never will. Who asked first is called first, one popup at a time. All this ends with the scene.
    void whenNoneIsOpen(std::function<bool()> fn);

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
    void askWaiting(float dt);
    void tellListeners(void (IPopupManagerEventListener::*event)(Popup*), Popup* popup);

    IAdsHelper* ads;
    BaseSceneManager* sceneManager;
    std::vector<IPopupManagerEventListener*> listeners;
    std::vector<engine::RefPtr<Popup>> cache;
    std::vector<engine::RefPtr<Popup>> activePopups;
    std::vector<std::shared_ptr<std::function<bool()>>> waiting;
    float sinceAsked = 0;
};
