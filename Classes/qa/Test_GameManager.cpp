#include "Classes/qa/Test_GameManager.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/rooms/Phases.h"
#include "Classes/rooms/PokerBot.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/table/TableLedger.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "engine/actions/Scheduler.h"
#include "engine/core/Core.h"
#include "engine/device/Device.h"

namespace {

// Minimum seconds before an automatic player connects.
constexpr float beforeStart = 0.5f;
// Seconds between two checks of the table's state.
constexpr float betweenChecks = 1;

constexpr int32_t botLevel = 25;
constexpr float averagePlayerLevel = 5;

std::vector<std::shared_ptr<Test_GameManager>>& running() {
    static std::vector<std::shared_ptr<Test_GameManager>> clients;
    return clients;
}

int64_t nextUserId() {
    static int64_t next = 20000 + engine::random31() % 5000;
    return next++;
}

} // namespace

void Test_GameManager::startTestClients(int count) {
    BaseSceneManager& scenes = *BaseSceneManager::getInst();
    const EGameId game = scenes.getCurrentGameId();
    const EConnectionMode mode = scenes.getCurrentConnectionMode();
    for (int i = 0; i < count; ++i) {
        scenes.setCurrentGameId(EGameId::POKER);
        scenes.setCurrentConnectionMode(EConnectionMode::ONLINE);
        const auto client = std::make_shared<Test_GameManager>();
        client->takeConnectionSettings();
        // Register the function under the address of `wait`. The scheduler keeps only one function for each address,
        // and GameManager has already registered one under its own.
        engine::scheduler().add(&client->wait, [self = client.get()](float dt) { self->onFrame(dt); });
        running().push_back(client);
    }
    // Restore the table that the tester is at, or is about to join.
    scenes.setCurrentGameId(game);
    scenes.setCurrentConnectionMode(mode);
}

void Test_GameManager::endTestClients() {
    for (const auto& client : std::exchange(running(), {})) {
        engine::scheduler().remove(&client->wait);
        client->unregisterAllEvents();
        client->closeConnectionUserTriggerred();
    }
}

Test_GameManager::Test_GameManager() : PokerGameManager(nullptr, nullptr, nullptr, nullptr, nullptr) {
    const auto somebody = ClientInfo::createNew(nullptr);
    somebody->userId = nextUserId();
    somebody->name = "TEST CLIENT1";
    somebody->money = 1000 * (1 + engine::random31() % 25);
    somebody->gameId = gameId;
    somebody->level = 3;
    somebody->appVersion = Utils::appVersionToInt(engine::appVersion());
    somebody->famePoints = engine::random31() % 1000;
    somebody->setProfilePicId(2);
    playAs(somebody);
    wait = beforeStart + static_cast<float>(engine::random31() % 500) / 100;
    // Turn off the ledger, which would change the tester's own wallet.
    ledger().leave();
}

void Test_GameManager::onFrame(float dt) {
    wait -= dt;
    if (wait > 0)
        return;
    wait = betweenChecks;
    if (!std::exchange(hasConnected, true))
        connectThread();
    else if (turn)
        act();
    else
        periodicCheck();
}

void Test_GameManager::periodicCheck() {
    const StatePtr state = takeNewestGameState();
    const int64_t ownId = getClientInfo()->sid;
    if (!state || state->phase != PokerPhase::betting || state->turnHandId != ownId || !state->getHandById(ownId))
        return;
    turn = state;
    const bool isSlow = engine::random31() % 100 < 50;
    wait = isSlow ? static_cast<float>(30 + engine::random31() % 10) : 0;
}

void Test_GameManager::act() {
    const StatePtr state = std::exchange(turn, nullptr);
    const ClientPtr own = getClientInfo();
    PokerBot bot(own->sid, own->userId, own->name, "", own->money);
    bot.setAggressionAndIQ(true, false, -1, 10);
    const auto [action, amount] = bot.getBetAction(state, own->sid, botLevel, botLevel, averagePlayerLevel);
    SendBetActionToServer(amount, action);
}
