#pragma once

#include "app_core/settings/EConnectionMode.h"
#include "app_core/settings/EGameId.h"
#include "app_core/settings/EGameVariation.h"
#include "app_core/ui_core/EToastAnimType.h"
#include "app_core/ui_core/EToastStyle.h"
#include "app_core/ui_core/ZvLayer.h"
#include "app_core/ui_core/ZvScene.h"

#include <memory>

class GameManager;
struct ClientConnectionContext;

// The parts of the scene manager that popups, widgets and tables use: the popup and toast layers of the current scene,
// and the table that the player is about to join. The game's SceneManager derives from it.
class BaseSceneManager {
public:
    BaseSceneManager();
    virtual ~BaseSceneManager();

    // Called by the constructor. Until then getInst() returns null.
    static void setInstance(BaseSceneManager* manager);
    static BaseSceneManager* getInst();

    // Shows a short text at the top of the screen for three seconds. On the loading screen it waits for the next scene.
    static void notify(const std::string& text);
    // Tells the player why the text that they entered is invalid.
    static void notifyBadInput(const std::string& text);

    ZvScene* getScene() const { return scene; }
    // Both layers are null while the scene changes.
    ZvLayer* getToastLayer() const { return toastLayer; }
    ZvLayer* getPopupLayer() const { return popupLayer; }

    // These describe the table that the player is about to join.
    virtual EConnectionMode getCurrentConnectionMode();
    virtual EGameId getCurrentGameId();
    virtual EGameVariation getCurrentGameVariation();
    virtual int64_t getPreferredRoomId();
    virtual int64_t getFriendUserIdToJoin();
    virtual int64_t getBuyInAmount();
    virtual std::string getCustomTCPServerIP();
    virtual uint32_t getCustomTCPServerPort();
    virtual void setCustomTCPServerIP(const std::string& address);
    virtual void setCustomTCPServerPort(uint32_t port);
    virtual void setContextVariables(EGameId game, EGameVariation variation, EConnectionMode mode);
    virtual void setCurrentGameId(EGameId game);
    virtual void setCurrentGameVariation(EGameVariation variation);
    virtual void setCurrentConnectionMode(EConnectionMode mode);
    virtual void setPreferredRoomId(int64_t room);
    virtual void setFriendToJoin(int64_t userId);
    virtual void setBuyInAmount(int64_t amount);
    virtual void clearConnectionContext();

    // Scenes are identified by their numbers in SceneEnum.
    virtual int getCurrentScene() const;
    virtual int getPreviousScene() const;
    virtual void changeScene(int sceneNumber) = 0;
    // The manager of the player's current table, or null outside a table.
    virtual std::shared_ptr<GameManager> getGameManager() const;
    // Runs the task when the cards of the hand are face up, or now if the player isn't at a table. The winnings are
    // credited before that, so anything that would reveal the result must wait.
    virtual void whenCardsLieOpen(const std::function<void()>& task) { task(); }
    // Reports a player's misconduct to the table's server. clientId is the `sid` in that player's ClientInfo.
    virtual void reportAbuse(int64_t /*clientId*/, int64_t /*userId*/) {}
    // Leaves the table, if the player is at one. Call it before changing the scene.
    virtual void disconnectBeforeSceneChage() {}
    // Plays the track or, if `track` is empty, the music of the screen. If the screen has several tracks, advanceTrack
    // moves on to the next.
    virtual void checkAndPlayBGMusic(bool advanceTrack, const std::string& track = "");
    // Frees the textures that are no longer used.
    virtual void purgeTextures() {}
    // Duration and delay are in seconds. Position (0, 0) is the default position of the style. A standalone toast
    // removes itself; any other stays until the next one of its style. The shorter overloads use the defaults
    // WHITE_RIBBON, not standalone, no cards, (0, 0) and STAY.
    virtual void showToastMessage(const std::string& text, float duration, float delay, EToastStyle style,
                                  bool standalone, const std::vector<uint16_t>& cardIds, engine::Vec2 position,
                                  EToastAnimType animType) = 0;
    virtual void showToastMessage(const std::string& text, float duration, float delay, EToastStyle style,
                                  bool standalone, const std::vector<uint16_t>& cardIds, engine::Vec2 position);
    virtual void showToastMessage(const std::string& text, float duration, float delay, EToastStyle style,
                                  bool standalone, const std::vector<uint16_t>& cardIds);
    virtual void showToastMessage(const std::string& text, float duration, float delay, EToastStyle style,
                                  bool standalone);
    virtual void showToastMessage(const std::string& text, float duration, float delay, EToastStyle style);
    virtual void showToastMessage(const std::string& text, float duration, float delay);
    virtual void applicationWillEnterForeground() = 0;

protected:
    engine::RefPtr<ZvScene> scene;
    // The derived class sets both layers for each scene before anything can be shown in it, and resets them when the
    // scene starts to change.
    engine::RefPtr<ZvLayer> toastLayer;
    engine::RefPtr<ZvLayer> popupLayer;
    std::unique_ptr<ClientConnectionContext> connectionContext;
};
