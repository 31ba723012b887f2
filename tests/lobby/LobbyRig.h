#pragma once

#include "app_core/ui_core/PopupManager.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

// The game in the lobby, with tables that open but stay empty.
class LobbyRig : public GameRig {
public:
    // The default screen is small, since drawing takes most of the time, but wide enough for the tiles of all games.
    explicit LobbyRig(engine::Size pixels = {600, 270}, const std::string& directory = "")
        : GameRig(pixels, directory) {
        launch();
        engine::testing::step();
        UserCurrencyManager::getInstance().initUserBalanceForFirstTimeIfNeeded();
        for (const EGameId game : {EGameId::POKER, EGameId::BLACKJACK, EGameId::TEENPATTI})
            *TableScene::makerFor(game) = [] { return std::make_unique<EmptyTable>(); };
    }

    // Opens the lobby of an edition, see Editions.
    void enter(int edition = 6) {
        AppConfig::Ins().app_id = edition;
        open(SceneEnum::MAIN_MENU);
    }
    // Opens the lobby and closes all popups that open automatically for a new player.
    void enterAndClear(int edition = 6) {
        enter(edition);
        advance(10);
        clear();
        // More popups open once the others are closed.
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
    // Returns all texts on the top popup.
    std::vector<std::string> popupTexts() const { return textsOn(topPopup()); }

private:
    struct EmptyTable : TableScene {
        void addLayersTo(ZvScene&) override {}
        void connect() override {}
        void leave() override {}
        void comeToForeground() override {}
    };
};
