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

// What toolkit and tables may know of the scene manager: the layers for popups and toasts of the current scene, and the
// table that the player is about to join. The game's SceneManager derives from it.
class BaseSceneManager {
public:
    BaseSceneManager();
    virtual ~BaseSceneManager();

    // The constructor installs the instance. Null before.
    static void setInstance(BaseSceneManager* manager);
    static BaseSceneManager* getInst();

    // Says something short at the top of the screen, for three seconds.
    static void notify(const std::string& text);
    // The player typed something that cannot be taken.
    static void notifyBadInput(const std::string& text);

    ZvScene* getScene() const { return scene; }
    // Null while a scene changes.
    ZvLayer* getToastLayer() const { return toastLayer; }
    ZvLayer* getPopupLayer() const { return popupLayer; }

    // The next table.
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

    // Numbers of SceneEnum.
    virtual int getCurrentScene() const;
    virtual int getPreviousScene() const;
    virtual void changeScene(int sceneNumber) = 0;
    // The table that the player sits at. Null outside of one.
    virtual std::shared_ptr<GameManager> getGameManager() const;
    // For what tells of a pot, which is booked before its cards are turned. At once outside of a table.
    virtual void whenCardsLieOpen(const std::function<void()>& task) { task(); }
    // Tells the table's server of a player who misbehaves. The first number is his place in the connection list.
    virtual void reportAbuse(int64_t /*clientId*/, int64_t /*userId*/) {}
    // Leaves the table before its scene goes.
    virtual void disconnectBeforeSceneChage() {}
    // The music of the screen, or the given track. Advancing takes the next one, where a screen has several.
    virtual void checkAndPlayBGMusic(bool advanceTrack, const std::string& track = "");
    // Pictures that nobody shows any more.
    virtual void purgeTextures() {}
    // Seconds visible and before it starts; (0, 0) is the style's own place. A standalone toast removes itself, any
    // other stays until the next of its style. The shorter forms fill in: STAY, (0, 0), no cards, false, WHITE_RIBBON.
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
    // The derived class sets both with each scene, before anything can be shown in it, and forgets them when the scene
    // begins to change.
    engine::RefPtr<ZvLayer> toastLayer;
    engine::RefPtr<ZvLayer> popupLayer;
    std::unique_ptr<ClientConnectionContext> connectionContext;
};
