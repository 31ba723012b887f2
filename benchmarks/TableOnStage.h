#pragma once

#include "Classes/server/ClientInfo.h"
#include "Classes/server/MessageBody.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/server/schemas/Messages_generated.h"
#include "Classes/shell/SceneManager.h"
#include "Classes/shell/TableSceneOf.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "cmake/Places.h"
#include "engine/files/Files.h"
#include "engine/testing/Testing.h"

// Measures the processor time of this thread, so that other programs don't matter.
inline double millisFor(const std::function<void()>& work) {
    const auto now = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
    };
    const double start = now();
    work();
    return now() - start;
}

// Prepares everything that a table needs, without opening a window. Only the first call does anything.
inline bool prepareDevice() {
    static bool isPrepared = false;
    if (std::exchange(isPrepared, true))
        return true;
    engine::testing::startTest();
    engine::files::addSearchPath(inBuild("/assets"));
    engine::setDesignSize({1040, 608});
    AppConfig::Ins().setScreenSizeRelatedConfigs();
    DbCurrencyLevel::cacheAllLevels();
    PopupManager::initSharedInstance(nullptr, SceneManager::getInst());
    SceneManager::getInst()->setCurrentGameId(EGameId::POKER);
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, 50'000, ECurrencySource::UNKOWN);
    return true;
}

// A table in the running scene. The benchmark sends it the messages that a server would send.
template <typename Cards, typename HUD, typename Manager>
class TableOnStage {
public:
    TableOnStage(int64_t ownId, const VADClientListClass& clients) {
        table.addLayersTo(*scene);
        engine::showScene(scene);
        engine::testing::step();
        ClientInfo own;
        own.sid = ownId;
        flatbuffers::FlatBufferBuilder answer;
        answer.Finish(own.serializeToFlatBuffer(answer, false));
        receive(MsgType::rfbclientidentity, answer);
        flatbuffers::FlatBufferBuilder list;
        list.Finish(clients.serializeToFlatBuffer(list));
        receive(MsgType::vadClientList, list);
    }
    ~TableOnStage() {
        table.leave();
        engine::showScene(ZvScene::create());
        engine::testing::step();
    }

    void receive(MsgType type, const flatbuffers::FlatBufferBuilder& builder) {
        table.gameManager->OnServerResponse(type, finishedBody(builder));
        engine::runMainThreadTasks();
    }
    int seats() const { return static_cast<int>(table.cardLayer->getProfilePics().size()); }
    // Runs two frames. In the first, the controller passes the state on, and in the second, the layers show it.
    static void show() {
        engine::testing::step();
        engine::testing::step();
    }

private:
    const bool hasDevice = prepareDevice();

public:
    const engine::RefPtr<ZvScene> scene = ZvScene::create();

private:
    TableSceneOf<Cards, HUD, Manager> table;
};
