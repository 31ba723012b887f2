#pragma once

#include "engine/device/Java.h"

namespace engine::java {

// The JNI implementation of java::call and java::receive, used in a Java process instead of the functions set with
// answer(). Both functions throw std::runtime_error with the message of the Java exception.
struct Machine {
    Value (*call)(const std::string& className, const std::string& method, const std::string& signature,
                  const Arguments& arguments);
    void (*receive)(const std::string& className, const std::string& method, const std::string& signature);
};

void setMachine(const Machine& machine);

} // namespace engine::java
