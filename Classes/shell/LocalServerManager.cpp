/*
 * Creates, starts and stops the game servers that run inside the app, one for each row whose
 * condition fits the current AppConfig. startServers() first makes sure that the tournaments and
 * servers exist, then starts the servers and gives them the player's balances. After that, a
 * signal refreshes the balances whenever chips or XP change. Stopping keeps the server objects, so
 * a later start reuses them.
 */
#include "Classes/shell/LocalServerManager.h"

#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/server/GameServer.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/shell/HostedServer.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"

namespace {

// A game server inside the app, and which editions of the app have it. The servers are created in the order of the
// rows.
struct Row {
    EGameId game;
    const char* configFile;
    // A plain function pointer, which lambdas without captures convert to. This lets the table be
    // constexpr.
    bool (*isWanted)(const AppConfig& config);
    // Sets the port to which the app connects.
    void (*setPort)(AppConfig& config, int32_t port);
};
// The Blackjack condition compares a range of ids, so it depends on the numeric order of the
// editions.
constexpr Row rows[] = {
    {EGameId::BLACKJACK, "serverconfig_blackjack_local.conf",
     [](const AppConfig& config) { return config.app_id >= Editions::poker && config.app_id <= Editions::teenPatti; },
     [](AppConfig& config, int32_t port) { config.local_blackjack_server_port = port; }},
    {EGameId::POKER, "serverconfig_poker_local.conf",
     [](const AppConfig& config) { return config.app_id == Editions::poker || config.app_id == Editions::poker2; },
     [](AppConfig& config, int32_t port) { config.local_poker_server_port = port; }},
    {EGameId::CHAADAR, "serverconfig_chaadar_local.conf", [](const AppConfig& config) { return config.env == "local"; },
     [](AppConfig& config, int32_t port) { config.local_chaadar_server_port = port; }},
    {EGameId::TEENPATTI, "serverconfig_teenpatti_local.conf",
     [](const AppConfig& config) { return config.app_id == Editions::teenPatti; },
     [](AppConfig& config, int32_t port) {
         // One server handles both Teen Patti and its variations, so both ports must point to it.
         config.local_teenpatti_server_port = port;
         config.local_variations_server_port = port;
     }},
};

// startServer() returns the port, or 0 if it couldn't start. A server that is already running is
// left alone, so repeated calls do no harm.
void start(HostedServer& hosted) {
    if (hosted.server().isRunning() || hosted.server().startServer() != 0)
        return;
    // The port is taken, probably by another running copy of the game. Use any free port, since only this app needs the
    // server.
    ServerConfig& config = hosted.config();
    // Port 0 asks the system for any free port. The real one is stored afterwards, so a restart
    // tries that port again.
    config.game_server_port = 0;
    config.game_server_port = hosted.server().startServer();
    // The app would otherwise still connect to the old port. The lookup isn't checked, so
    // config.game_id must be the game of one of the rows.
    const auto row = std::ranges::find(rows, config.game_id, &Row::game);
    row->setPort(AppConfig::Ins(), config.game_server_port);
}

// Fills the store completely before setting it as the instance, so that nobody gets it half
// loaded.
void installTournaments() {
    const auto store = std::make_shared<SitNGoConfigManager>();
    store->parseJsonData(EGameId::SITNGO, engine::files::readText("sitngo_config_local.json"));
    store->parseJsonData(EGameId::CHAADAR, engine::files::readText("chaadar_config_local.json"));
    SitNGoConfigManager::setInstance(store);
}

} // namespace

LocalServerManager& LocalServerManager::getInstance() {
    // Never destroyed, since the servers' threads may run longer than main().
    static auto& instance = *new LocalServerManager;
    return instance;
}

LocalServerManager::LocalServerManager() {
    balanceConnection = SignalManager::currencyBalanceChangedSignal.connect(
        [this](ECurrency currency, int64_t, int64_t, int, int, ECurrencySource, int64_t) {
            // Other currencies aren't copied to the servers. A change before the servers exist has
            // no effect here, which startServers() makes up for.
            if (currency == ECurrency::COIN || currency == ECurrency::XP)
                updateBalances();
        });
}

void LocalServerManager::checkAndInitServers() {
    const std::lock_guard lock(creation);
    // Makes repeated calls cheap. As long as no server has been created, each call tries again.
    if (!servers.empty())
        return;
    // Comes before the servers are created, so that the tournaments are in place by then.
    installTournaments();
    const AppConfig& config = AppConfig::Ins();
    for (const Row& row : rows) {
        if (!row.isWanted(config))
            continue;
        engine::log("LocalServerManager: making the server for %s", EGameId_toString(row.game).c_str());
        // If a server can't be created, its game is left out and the others are still made.
        if (auto server = HostedServer::create(row.game, row.configFile))
            servers.push_back(std::move(server));
    }
}

void LocalServerManager::startServers() {
    checkAndInitServers();
    for (const auto& hosted : servers)
        start(*hosted);
    // Passes on balances that changed before the servers were created.
    updateBalances();
}

void LocalServerManager::stopServers() {
    for (const auto& hosted : servers)
        hosted->server().stopServer();
}

void LocalServerManager::updateBalances() {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    for (const auto& hosted : servers) {
        ServerConfig& config = hosted->config();
        // The wallet is the source, and each server's config gets its own copy of both balances.
        config.localUserXp = wallet.getUserBalance(ECurrency::XP);
        config.localUserChips = wallet.getUserBalance(ECurrency::COIN);
        config.localBalancesKnown = true;
    }
}
