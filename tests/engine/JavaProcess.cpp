/*
 * Runs a Java program in a process of its own and compares everything it prints with the expected
 * lines. A build with a sanitizer skips the test, and a build without the Java library fails it.
 */
#include "cmake/Places.h"

#include <gtest/gtest.h>

// Starts a real Java program that loads the bridge and calls through it. Java itself checks that JNI is used correctly.
TEST(JavaProcess, NativeCodeAndJavaCallEachOther) {
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
    GTEST_SKIP() << "Java can't load a library that was built with a sanitizer";
#elif !defined(JAVA_PROGRAM_LIBRARY)
    FAIL() << "CMake hasn't found a JDK. ./test installs one if there is no javac";
#else
    std::string printed;
    const std::string program = inSource("/tests/engine/java/Program.java");
    // The quotes keep paths with spaces together, because popen() passes the command to a shell.
    // Only standard output is read.
    FILE* java = popen(("'" JAVA "' -Xcheck:jni '" + program + "' '" JAVA_PROGRAM_LIBRARY "'").c_str(), "r");
    ASSERT_TRUE(java);
    std::array<char, 4096> part;
    size_t size = 0;
    // Reads to the end before pclose(), since Java would block on a full pipe and never exit.
    while ((size = fread(part.data(), 1, part.size(), java)) > 0)
        printed.append(part.data(), size);
    EXPECT_EQ(pclose(java), 0);
    // The large numbers don't fit into 32 bits, so they show that 64-bit values cross in both
    // directions.
    EXPECT_EQ(printed, "text | 5 characters: Zoë 🂮 🂡\n"
                       "null | fallback\n"
                       "half | \uFFFD!\n"
                       "exception | 5\n"
                       "no method | true\n"
                       "no class | -1\n"
                       "wrong argument | -\n"
                       "numbers | -1099511627775\n"
                       "map | true\n"
                       "thread | 3\n"
                       "onLogin | true | hello 😀\n"
                       "onPermission | false | no\n"
                       "onAge | 1 | 1099511627776 |  | -2 | -3\n");
#endif
}
