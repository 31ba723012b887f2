#pragma once

#include "Classes/shell/TableScene.h"
#include "app_core/ui_core/BaseSceneManager.h"

class MainMenuLayer;

// Opens and closes the app's screens, plays their music, and owns the connection to the current table. Main thread
// only.
class SceneManager : public BaseSceneManager {
public:
    // Created on first use.
    static SceneManager* getInst();

    // Opens a screen of SceneEnum. It's visible from the next frame. If it can't be built, the current one stays open.
    void changeScene(int number) override;
    void disconnectBeforeSceneChage() override;
    void applicationWillEnterForeground() override;

    // Plays the music of the current screen, or `track` if it isn't empty. Blackjack tables have several tracks, and
    // `advanceTrack` selects the next one. Other tables have none.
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
    // These return null if their screen isn't open.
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
    // Creates an empty scene, and the layers that addUpperLayers() puts on top of it.
    void startScene();
    void addUpperLayers();
    void showScreen(const engine::RefPtr<ZvLayer>& screen);

    int currentScene;
    int previousScene;
    MainMenuLayer* mainMenuLayer = nullptr;
    std::unique_ptr<TableScene> table;
    // Blackjack alternates between two tracks.
    size_t blackjackTrack = 0;
};
