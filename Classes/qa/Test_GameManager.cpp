#include "Classes/qa/Test_GameManager.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/rooms/Phases.h"
#include "Classes/rooms/PokerBot.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/GameThreads.h"
#include "Classes/table/TableLedger.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "engine/core/Core.h"
#include "engine/device/Device.h"

namespace {

// Milliseconds.
constexpr int64_t beforeStart = 500;
constexpr int64_t betweenRounds = 1000;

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
        if (GameThreads::start(&client->isEnded, [client] { testClientThread(client); }))
            running().push_back(client);
        else
            engine::log("***error while creating new thread in Test_GameManager");
    }
    // The table that the player himself is about to join, or sits at.
    scenes.setCurrentGameId(game);
    scenes.setCurrentConnectionMode(mode);
}

void Test_GameManager::endTestClients() {
    const auto clients = std::exchange(running(), {});
    for (const auto& client : clients)
        client->end();
    for (const auto& client : clients)
        GameThreads::waitFor(&client->isEnded);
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
    // He has no wallet: the player's would pay for him.
    ledger().leave();
}

void Test_GameManager::testClientThread(const std::shared_ptr<Test_GameManager>& client) {
    const int64_t seconds = engine::random31() % 5;
    if (!client->wait(beforeStart + seconds * 1000 + engine::random31() % 100 * 10))
        return;
    client->connectThread();
    do
        client->periodicCheck();
    while (client->wait(betweenRounds));
}

void Test_GameManager::periodicCheck() {
    const StatePtr state = takeNewestGameState();
    const ClientPtr own = getClientInfo();
    if (!state || state->phase != PokerPhase::betting || state->turnHandId != own->sid || !state->getHandById(own->sid))
        return;
    const bool isSlow = engine::random31() % 100 < 50;
    if (!wait(isSlow ? 30000 + engine::random31() % 10 * 1000 : 1))
        return;

    PokerBot bot(own->sid, own->userId, own->name, "", own->money);
    bot.setAggressionAndIQ(true, false, -1, 10);
    const auto decision = bot.getBetAction(state, own->sid, botLevel, botLevel, averagePlayerLevel);
    engine::onMainThread(
        [self = shared_from_this(), decision] { self->SendBetActionToServer(decision.second, decision.first); });
}

bool Test_GameManager::wait(int64_t milliseconds) {
    // In naps: the process's clock may run faster than the machine's.
    constexpr std::chrono::milliseconds nap{10};
    const int64_t end = engine::clock().awakeMicros() + milliseconds * 1000;
    while (!isEnded && engine::clock().awakeMicros() < end)
        std::this_thread::sleep_for(nap);
    return !isEnded;
}

void Test_GameManager::end() {
    isEnded = true;
    unregisterAllEvents();
    closeConnectionUserTriggerred();
}
