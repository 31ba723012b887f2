#include "desktop/Ports.h"

#include "app_core/settings/AppConfig.h"
#include "engine/files/Files.h"
#include "engine/testing/Testing.h"
#include "tests/EarlierRun.h"

// Both programs choose their ports before either of them listens.
TEST(Ports, BelongToOneProgramEach) {
    engine::testing::startTest();
    desktop::takeOwnPorts();
    const int backend = desktop::portInPlaceOf(18080);
    inEarlierRun([&] {
        engine::files::setWritablePath(engine::files::writablePath() + "other");
        desktop::takeOwnPorts();
        EXPECT_NE(desktop::portInPlaceOf(18080), backend);
    });
    const AppConfig& config = AppConfig::Ins();
    EXPECT_EQ(config.rest_server_base_url, "http://127.0.0.1:" + std::to_string(backend));
    EXPECT_EQ(config.remote_sitngo_server_port, desktop::portInPlaceOf(5017));
}
