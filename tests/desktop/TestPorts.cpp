/*
 * Checks that two copies of the program can run side by side without using the same ports.
 * takeOwnPorts chooses replacements for the usual ports, portInPlaceOf looks them up, and
 * AppConfig must point to the chosen ones. Each second copy gets its own writable path first.
 */
#include "desktop/Ports.h"

#include "app_core/settings/AppConfig.h"
#include "desktop/AppBackend.h"
#include "engine/files/Files.h"
#include "engine/testing/Testing.h"
#include "tests/EarlierRun.h"

// Both programs choose their ports before either of them listens.
TEST(Ports, TwoInstancesGetDifferentPorts) {
    engine::testing::startTest();
    desktop::takeOwnPorts();
    const int backend = desktop::portInPlaceOf(18080);
    inEarlierRun([&] {
        engine::files::setWritablePath(engine::files::writablePath() + "other");
        desktop::takeOwnPorts();
        EXPECT_NE(desktop::portInPlaceOf(18080), backend);
    });
    // These checks come after the other instance has chosen, to show that its choice didn't change
    // the settings of this one.
    const AppConfig& config = AppConfig::Ins();
    EXPECT_EQ(config.rest_server_base_url, "http://127.0.0.1:" + std::to_string(backend));
    EXPECT_EQ(config.remote_sitngo_server_port, desktop::portInPlaceOf(5017));
}

// Each backend numbers its players from 1, so at shared tables two players would count as the same one.
TEST(Ports, SecondBackendGetsItsOwnTables) {
    engine::testing::startTest();
    desktop::AppBackend first;
    first.start();
    // Must be read now, because the start of the second backend replaces this port.
    const int firstTables = desktop::portInPlaceOf(5017);
    engine::files::setWritablePath(engine::files::writablePath() + "other");
    desktop::AppBackend second;
    second.start();
    const AppConfig& config = AppConfig::Ins();
    EXPECT_EQ(config.rest_server_base_url, "http://127.0.0.1:" + std::to_string(second.port()));
    EXPECT_NE(second.port(), first.port());
    EXPECT_EQ(config.remote_sitngo_server_port, desktop::portInPlaceOf(5017));
    EXPECT_NE(config.remote_sitngo_server_port, firstTables);
}
