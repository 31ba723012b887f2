#pragma once

#include "app_core/ui_core/BaseSceneManager.h"

class BaseHUDLayer;
class CardLayer;
class CommonHUDLayer;
class ConnectionStatusLayer;
class GameManager;
class MainMenuLayer;
class ScoreBoardLayer;

// The screen that the player sees: builds it, leaves it, plays its music, and owns the connection to the table while
// there is one. Main thread only.
class SceneManager : public BaseSceneManager {
public:
    // Made on first use.
    static SceneManager* getInst();

    // A number of SceneEnum. The new screen shows in the next frame. A screen that cannot be built changes nothing.
    void changeScene(int number) override;
    // Leaves the table before its scene goes.
    void disconnectBeforeSceneChage();
    void applicationWillEnterForeground() override;

    // The music of the screen, or the given track. At a Blackjack table advancing takes the next one.
    void checkAndPlayBGMusic(bool advanceTrack, const std::string& track = "");
    void playSceneEnterSound();
    void removeAllTouchCallbacksOnCurrentScene();
    // Pictures that nobody shows any more.
    void purgeTextures();

    using BaseSceneManager::showToastMessage;
    void showToastMessage(const std::string& text, float duration, float delay, EToastStyle style, bool standalone,
                          const std::vector<uint16_t>& cardIds, engine::Vec2 position,
                          EToastAnimType animType) override;

    int getCurrentScene() const { return currentScene; }
    int getPreviousScene() const { return previousScene; }
    // All null outside of their scene.
    const std::shared_ptr<GameManager>& getGameManager() const { return gameManager; }
    MainMenuLayer* getMainMenuLayer() const { return mainMenuLayer; }
    CardLayer* getCardLayer() const { return cardLayer; }
    ConnectionStatusLayer* getConnectionStatusLayer() const { return connectionStatusLayer; }
    ScoreBoardLayer* getScoreBoardLayer() const { return scoreBoardLayer; }
    CommonHUDLayer* getCommonHUDLayer() const { return commonHUDLayer; }
    BaseHUDLayer* getGameHUDLayer() const { return gameHUDLayer; }

private:
    SceneManager();
    bool canBuild(int number) const;
    void forgetLayers();
    void build();
    void buildMainMenu();
    // A new scene, empty.
    void startScene();
    // A new scene with one screen, and the layers for popups and toasts on top.
    void showScreen(const engine::RefPtr<ZvLayer>& screen);

    // --- The table (SceneManagerTable.cpp) ---
    bool canBuildTable() const;
    void buildTable();
    void tellTableOfForeground();

    int currentScene;
    int previousScene;
    // Its threads and its layers hold it too, and may outlive the scene.
    std::shared_ptr<GameManager> gameManager;
    MainMenuLayer* mainMenuLayer = nullptr;
    CardLayer* cardLayer = nullptr;
    ConnectionStatusLayer* connectionStatusLayer = nullptr;
    ScoreBoardLayer* scoreBoardLayer = nullptr;
    CommonHUDLayer* commonHUDLayer = nullptr;
    BaseHUDLayer* gameHUDLayer = nullptr;
    // Blackjack's two tracks take turns.
    size_t blackjackTrack = 0;
};
