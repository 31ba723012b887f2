#pragma once

#include "app_core/ui_core/Popup.h"

class BaseSceneManager;
class IAdsHelper;
class IPopupManagerEventListener;

// Manages the popups that are open in the current scene, the last one on top. Open a popup immediately if the player
// tapped for it. If it opens automatically, use whenNoneIsOpen().
class PopupManager {
public:
    // The ads may be null. Both objects must outlive the manager.
    static void initSharedInstance(IAdsHelper* ads, BaseSceneManager* sceneManager);
    // Returns null before initSharedInstance().
    static PopupManager* getInstance();

    // Sets the popup's id, reports it to analytics, opens the popup and returns it.
    template <typename T>
    static engine::RefPtr<T> open(engine::RefPtr<T> popup, PopupID id) {
        openWithId(popup, id);
        return popup;
    }

    // Does nothing while the scene changes, because there is no popup layer then.
    void addPopup(const engine::RefPtr<Popup>& popup);
    // Removes the popup immediately. Popups close themselves with Popup::close.
    void removePopup(Popup* popup);
    // Closes the popups that only show information, because it is the player's turn. A popup in which they are typing
    // stays. `isTimeShort` is set once the turn's timer ticks.
    void makeWayForOwnTurn(bool isTimeShort);
    // Forgets all popups without notifying the listeners, because their scene is being replaced.
    void removeAll();

    Popup* getTopPopup() const;
    // Returns -1 if no popup is open.
    PopupID getTopPopupID() const;
    int getNumOfActivePopups() const { return static_cast<int>(activePopups.size()); }
    // Returns whether an open popup dims the screen. Another one above it may not, such as a hint at a table.
    bool isScreenDimmed() const;

    ~PopupManager();

    // For popups that open automatically. Calls `fn` every second while no popup is open, until it returns true because
    // it has opened one or never will. Callbacks are called in the order in which they were added, and are dropped when
    // the scene changes.
    void whenNoneIsOpen(std::function<bool()> fn);

    void registerListener(IPopupManagerEventListener* listener);
    void unregisterListener(IPopupManagerEventListener* listener);

    // Popups with a positive cache id can be kept for reuse after they are closed.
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
