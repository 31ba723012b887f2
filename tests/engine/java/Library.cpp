// Native library for the test JavaProcess. Program.java loads it in place of the app. It prints the calls between Java
// and C++.
#include "engine/core/Core.h"
#include "engine/device/Java.h"

#include <jni.h>

namespace java = engine::java;

namespace {

// Writes one line: the title, then each value after a bar. The fold keeps the order of the
// arguments, so the values 1 and true after the title "a" give "a | 1 | true".
template <typename... A>
void print(const char* title, const A&... values) {
    std::ostringstream line;
    line << std::boolalpha << title;
    ((line << " | " << values), ...);
    std::puts(line.str().c_str());
}

// The lambda keeps only the pointer to the method's name, so the name must outlive the
// registration. The string literals that Java_Program_ask passes do.
void receive(const char* method, const char* signature) {
    java::receive("Program", method, signature, [method](const java::Arguments& given) {
        // The number of arguments tells the signatures apart. Two mean a bool and a text.
        // Otherwise indices up to 6 are read, which needs seven arguments, as onAge has.
        if (given.size() == 2)
            print(method, std::get<bool>(given[0]), std::get<std::string>(given[1]));
        else
            print(method, std::get<int32_t>(given[0]), std::get<int64_t>(given[3]), std::get<std::string>(given[4]),
                  std::get<int32_t>(given[5]), std::get<int64_t>(given[6]));
    });
}

void ask() {
    const char* text = "()Ljava/lang/String;";
    // The argument after the signature is the fallback, so "-" isn't passed to greet. The text
    // contains characters that take two and four bytes in UTF-8.
    print("text", java::call<std::string>("Program", "greet", "(Ljava/lang/String;)Ljava/lang/String;", "-", "Zoë 🂮"));
    print("null", java::call<std::string>("Program", "nothing", text, "fallback"));
    print("half", java::call<std::string>("Program", "halfACharacter", text, "fallback"));
    print("exception", java::call<int32_t>("Program", "broken", "()I", 5));
    print("no method", java::call<bool>("Program", "missing", "()Z", true));
    print("no class", java::call<int32_t>("Missing", "missing", "()I", -1));
    print("wrong argument",
          java::call<std::string>("Program", "greet", "(Ljava/lang/String;)Ljava/lang/String;", "-", 3));
    // The shift needs int64_t, since shifting a 32-bit int by 40 is undefined. The result would be
    // cut off if a J were handled as 32 bits.
    print("numbers", java::call<int64_t>("Program", "sum", "(IJZ)J", 0, -1, int64_t{1} << 40, true));
    const std::map<std::string, bool> choices{{"ads", true}, {"tracking 👀", false}};
    print("map", java::call<bool>("Program", "isMap", "(Ljava/util/Map;)Z", false, choices));
}

} // namespace

extern "C" JNIEXPORT void JNICALL Java_Program_ask(JNIEnv*, jclass) {
    ask();
    // Use a thread that Java doesn't know. If references leaked, their number would exceed the limit that Java checks.
    std::thread([] {
        for (int i = 0; i < 100; ++i)
            java::call<std::string>("Program", "nothing", "()Ljava/lang/String;", "");
        print("thread", java::call<int64_t>("Program", "sum", "(IJZ)J", 0, 1, int64_t{2}, false));
    }).join();
    receive("onLogin", "(ZLjava/lang/String;)V");
    receive("onPermission", "(ZLjava/lang/String;)V");
    receive("onAge", "(IIIJLjava/lang/String;IJ)V");
}
