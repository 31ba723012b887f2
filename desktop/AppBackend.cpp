#include "desktop/AppBackend.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferencesKeys.h"
#include "app_core/text/Utils.h"
#include "cmake/Places.h"
#include "desktop/JavaSide.h"
#include "desktop/Ports.h"
#include "desktop/RemoteServers.h"
#include "engine/core/Core.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/store/Store.h"

namespace desktop {

namespace {

// The app stores package versions by server address, so a fixed port avoids downloading them again.
constexpr int usualPort = 18080;

} // namespace

AppBackend::AppBackend(int edition, int turn)
    : server(inSource("/backend/content"), engine::files::writablePath() + "backend.db") {
    if (edition)
        server.setEdition(edition);
    server.setTurn(turn);
    server.answerFor("places", RemoteServers::placesOf);
}

AppBackend::~AppBackend() {
    setBackendRunning(false);
    server.stop();
}

void AppBackend::start() {
    const int port = portInPlaceOf(usualPort);
    if (!server.start(port) && !server.start()) {
        engine::warn("desktop: the backend does not start");
        return;
    }
    setBackendRunning(true);
    if (server.port() != port)
        engine::onMainThread(
            [address = server.address()] { AppConfig::Ins().setValueForKey("rest_server_base_url", address); });
}

void AppBackend::followTestersDate() {
    server.clock().setShift([] {
        return Utils::stringToInt64(
            engine::store().getString(GameUserPreferencesKeys::CLIENT_DEBUGGING_TRICKS_SERVER_TIME_SHIFT_SECONDS, ""));
    });
}

} // namespace desktop
