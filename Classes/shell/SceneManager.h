#pragma once

#include "Classes/shell/TableScene.h"
#include "app_core/ui_core/BaseSceneManager.h"

class MainMenuLayer;

// The screen that the player sees: builds it, leaves it, plays its music, and owns the connection to the table while
// there is one. Main thread only.
class SceneManager : public BaseSceneManager {
public:
    // Made on first use.
    static SceneManager* getInst();

    // A number of SceneEnum. The new screen shows in the next frame. A screen that cannot be built changes nothing.
    void changeScene(int number) override;
    void disconnectBeforeSceneChage() override;
    void applicationWillEnterForeground() override;

    // Blackjack tables have several tracks.
    void checkAndPlayBGMusic(bool advanceTrack, const std::string& track = "") override;
    void playSceneEnterSound();
    void removeAllTouchCallbacksOnCurrentScene();
    void purgeTextures() override;

    using BaseSceneManager::showToastMessage;
    void showToastMessage(const std::string& text, float duration, float delay, EToastStyle style, bool standalone,
                          const std::vector<uint16_t>& cardIds, engine::Vec2 position,
                          EToastAnimType animType) override;

    int getCurrentScene() const override { return currentScene; }
    int getPreviousScene() const override { return previousScene; }
    // All null outside of their scene.
    MainMenuLayer* getMainMenuLayer() const { return mainMenuLayer; }
    std::shared_ptr<GameManager> getGameManager() const override { return table ? table->gameManager : nullptr; }
    void whenCardsLieOpen(const std::function<void()>& task) override;
    void reportAbuse(int64_t clientId, int64_t userId) override;
    CardLayer* getCardLayer() const { return table ? table->cardLayer : nullptr; }
    ConnectionStatusLayer* getConnectionStatusLayer() const { return table ? table->connectionStatusLayer : nullptr; }
    CommonHUDLayer* getCommonHUDLayer() const { return table ? table->commonHUDLayer : nullptr; }
    BaseHUDLayer* getGameHUDLayer() const { return table ? table->gameHUDLayer : nullptr; }

private:
    SceneManager();
    bool canBuild(int number);
    void build();
    void buildMainMenu();
    void buildTable();
    // A new scene, empty, and the layers that will lie on top of it.
    void startScene();
    void addUpperLayers();
    void showScreen(const engine::RefPtr<ZvLayer>& screen);

    int currentScene;
    int previousScene;
    MainMenuLayer* mainMenuLayer = nullptr;
    std::unique_ptr<TableScene> table;
    // Blackjack's two tracks take turns.
    size_t blackjackTrack = 0;
};
