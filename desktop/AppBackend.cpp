#include "desktop/AppBackend.h"

#include "Classes/server/Socket.h"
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

// The backend's port. It is fixed, since the app stores package versions by server address, and would download all
// packages again from another port.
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
    if (!server.start(portInPlaceOf(usualPort))) {
        engine::warn("Another copy of the game, or another program, uses port %d, so this copy has its own players and "
                     "tables. To play together with another copy, start this one with --no-backend.",
                     portInPlaceOf(usualPort));
        // This changes the ports of the tables, too. Each backend numbers its players from 1, so two of them can't
        // share tables.
        takeOwnPorts();
        if (!server.start(portInPlaceOf(usualPort))) {
            engine::warn("desktop: cannot start the backend, so the game is offline");
            return;
        }
    }
    setBackendRunning(true);
}

void AppBackend::findOther() {
    setBackendRunning(!Socket::isPortFree(portInPlaceOf(usualPort)));
}

void AppBackend::followTestersDate() {
    server.clock().setShift([] {
        return Utils::stringToInt64(
            engine::store().getString(GameUserPreferencesKeys::CLIENT_DEBUGGING_TRICKS_SERVER_TIME_SHIFT_SECONDS, ""));
    });
}

} // namespace desktop
