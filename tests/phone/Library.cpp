#include "backend/LocalBackend.h"
#include "cmake/Places.h"
#include "engine/files/Files.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

// A Java program loads the game's library, and plays as on a phone: it signs in, buys something, switches to another
// app and back, and quits. Java itself checks that JNI is used correctly, and prints what is wrong.
TEST(PhoneLibrary, IsStartedAndPlayedByAJavaProgram) {
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
    GTEST_SKIP() << "Java can't load a library that was built with a sanitizer";
#elif !defined(JAVA_PROGRAM_LIBRARY)
    FAIL() << "CMake hasn't found a JDK. ./test installs one if there is no javac";
#else
    engine::testing::startTest();
    const std::string folder = engine::files::writablePath();
    backend::LocalBackend backend(inSource("/backend/content"));
    backend.recordCalls();
    ASSERT_TRUE(backend.start());
    ASSERT_EQ(std::system(("cp -rs '" + inBuild("/phone_files") + "' '" + folder + "package'").c_str()), 0);
    engine::files::writeText("package/appconfig.6.local.ini", "rest_server_base_url=" + backend.address());

    // The game was killed while it wrote a file.
    const std::string temporary = folder + "data/cdn_others/a.json.12.3.tmp";
    engine::files::makeDirectory(folder + "data/cdn_others");
    engine::files::writeText(temporary, "half");

    // As on a phone, the working folder is the root, threads have a stack of 1 MB, and numbers have a decimal point.
    const std::string command = "cd / && ulimit -s 1024 && LC_ALL=C.UTF-8 '" JAVA "' -Xcheck:jni '" +
                                inSource("/tests/phone/java/Phone.java") + "' '" JAVA_PROGRAM_LIBRARY "' '" +
                                inBuild("/libmarigold.so") + "' '" + folder + "data' '" + folder + "package' >'" +
                                folder + "output' 2>'" + folder + "errors'";
    FILE* java = popen(command.c_str(), "w");
    ASSERT_TRUE(java);
    const bool isReported = engine::testing::stepUntil(
        [&] {
            return std::ranges::any_of(backend.calls(), [](const auto& call) {
                return call.address.find("/submitPurchaseDetails") != std::string::npos;
            });
        },
        90);
    EXPECT_TRUE(isReported) << engine::files::readText(folder + "data/marigold.log");
    // The program waits for this before it continues.
    EXPECT_EQ(pclose(java), 0);
    const std::string errors = engine::files::readText(folder + "errors");
    EXPECT_EQ(errors.find(" failed"), std::string::npos) << errors;
    EXPECT_EQ(engine::files::readText(folder + "output"), "");
    EXPECT_FALSE(engine::files::exists(temporary));
    // Without this file, all opponents are guests.
    EXPECT_EQ(engine::files::readText(folder + "data/marigold.log").find("Error while loading bot-details"),
              std::string::npos);
#endif
}
