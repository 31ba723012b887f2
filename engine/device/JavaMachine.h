#pragma once

#include "engine/device/Java.h"

namespace engine::java {

// What stands behind java::call and java::receive inside a Java process, in place of the table of answers. Both throw
// a std::runtime_error with the text of what Java threw.
struct Machine {
    Value (*call)(const std::string& className, const std::string& method, const std::string& signature,
                  const Arguments& arguments);
    void (*receive)(const std::string& className, const std::string& method, const std::string& signature);
};

void setMachine(const Machine& machine);

} // namespace engine::java
