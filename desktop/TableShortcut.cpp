#include "desktop/TableShortcut.h"

#include "Classes/lobby/MainMenuScrollTile.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/shell/SceneManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Core.h"

namespace desktop {

TableShortcut::TableShortcut(EGameId tableGame, EGameVariation tableVariation, int64_t buyIn)
    : game(tableGame), variation(tableVariation), chips(buyIn) {
    connection = SignalManager::onSceneChangeEnd.connect([this](int before, int) {
        if (before == SceneEnum::LOADING)
            engine::onMainThread([this] { sitDown(); });
    });
}

void TableShortcut::sitDown() const {
    // `chips` is the buy-in at a cash table. At a tournament, it is the entry fee, which also identifies the
    // tournament.
    const bool isTournament = game == EGameId::SITNGO || game == EGameId::CHAADAR;
    if (isTournament)
        if (const auto tournaments = SitNGoConfigManager::getInstance())
            tournaments->currentConfig = tournaments->getConfigForBuyIn(game, chips);
    // Make sure that a new player can pay the entry fee, or ten buy-ins at a cash table.
    const int64_t needed = isTournament ? chips : chips * 10;
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    if (const int64_t balance = wallet.getUserBalance(ECurrency::COIN); balance < needed)
        wallet.changeUserBalance(ECurrency::COIN, needed - balance, ECurrencySource::UNKOWN);

    SceneManager::getInst()->setContextVariables(game, variation, EConnectionMode::ONLINE);
    MainMenuScrollTile::startGame(chips, 0);
}

} // namespace desktop
