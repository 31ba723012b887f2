#pragma once

#include "app_core/ui_core/PopupManager.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

// A player in the lobby, on a screen wide enough for all games. Tables open, and nothing happens there.
class LobbyRig : public GameRig {
public:
    // Few pixels, since drawing takes most of the time.
    explicit LobbyRig(engine::Size pixels = {600, 270}, const std::string& directory = "")
        : GameRig(pixels, directory) {
        launch();
        engine::testing::step();
        UserCurrencyManager::getInstance().initUserBalanceForFirstTimeIfNeeded();
        for (const EGameId game : {EGameId::POKER, EGameId::BLACKJACK, EGameId::TEENPATTI})
            *TableScene::makerFor(game) = [] { return std::make_unique<EmptyTable>(); };
    }

    // Enters the lobby of an edition.
    void enter(int edition = 6) {
        AppConfig::Ins().app_id = edition;
        open(SceneEnum::MAIN_MENU);
    }
    // Enters it, and closes what a new player is shown there by itself.
    void enterAndClear(int edition = 6) {
        enter(edition);
        advance(10);
        clear();
        // What waited until nothing else was open.
        engine::testing::step();
        clear();
    }
    void clear() const {
        while (topPopup())
            PopupManager::getInstance()->removePopup(topPopup());
    }
    static void setChips(int64_t chips) {
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, chips, ECurrencySource::UNKOWN);
    }
    static int64_t chips() { return UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN); }
    // What the popup on top says.
    std::vector<std::string> popupTexts() const { return textsOn(topPopup()); }

private:
    struct EmptyTable : TableScene {
        void addLayersTo(ZvScene&) override {}
        void connect() override {}
        void leave() override {}
        void comeToForeground() override {}
    };
};
