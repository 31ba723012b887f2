/*
 * Implements TableScene for any game by joining its card layer, HUD and manager with the layers
 * that all tables share. The layers are created first, then the manager, which receives plain
 * pointers to them. addLayersTo() hands the layers to the scene and must run before connect().
 * After that, the pointers in the base class own nothing and are valid only as long as the scene
 * keeps the layers.
 */
#pragma once

#include "Classes/shell/TableScene.h"
#include "Classes/table/CardLayer.h"
#include "Classes/table/ChatListPopup.h"
#include "Classes/table/CommonHUDLayer.h"
#include "Classes/table/ConnectionStatusLayer.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/ScoreBoardLayer.h"
#include "app_core/ui_core/ZvScene.h"

// The table of one game, made from its card layer, its HUD and its controller.
template <typename Cards, typename HUD, typename Manager>
class TableSceneOf : public TableScene {
public:
    static std::unique_ptr<TableScene> make() { return std::make_unique<TableSceneOf>(); }

    TableSceneOf() {
        // The members at the end of the class are initialized before this body runs, so the layers
        // already exist.
        gameManager = std::make_shared<Manager>(cards.get(), status.get(), scores.get(), common.get(), hud.get());
        cardLayer = cards.get();
        connectionStatusLayer = status.get();
        commonHUDLayer = common.get();
        gameHUDLayer = hud.get();
    }

    void addLayersTo(ZvScene& scene) override {
        // Layers that are added later are drawn on top.
        scene.addChild(scores);
        scene.addChild(cards);
        scene.addChild(status);
        scene.addChild(common);
        scene.addChild(hud);
        // The manager is made from the layers, so they can be given it only afterwards.
        cards->setGameManager(gameManager);
        scores->setGameManager(gameManager);
        common->setGameManager(gameManager);
        hud->setGameManager(gameManager);
        status->setGameManager(gameManager);
        // From now on, only the scene keeps the layers alive.
        cards = nullptr;
        status = nullptr;
        scores = nullptr;
        common = nullptr;
        hud = nullptr;
    }
    void connect() override {
        gameManager->triggerConnectionAsync();
        ChatListPopup::clearChat();
    }
    void leave() override {
        // Unregistered first, so that the manager no longer reacts to events while its connection
        // closes.
        gameManager->unregisterAllEvents();
        gameManager->closeConnectionUserTriggerred();
    }
    void comeToForeground() override { gameManager->applicationWillEnterForeground(); }

private:
    // These hold the layers only until addLayersTo() clears them, so that function can run just
    // once per table.
    engine::RefPtr<ConnectionStatusLayer> status = ConnectionStatusLayer::create();
    engine::RefPtr<ScoreBoardLayer> scores = ScoreBoardLayer::create();
    engine::RefPtr<CommonHUDLayer> common = CommonHUDLayer::create();
    engine::RefPtr<Cards> cards = Cards::create();
    engine::RefPtr<HUD> hud = HUD::create();
};
