/*
 * Routes calls between C++ and Java through one shared table behind a mutex. callJava() records
 * the call for tests, then passes it to the Java machine if one is set, or else to the function
 * from answer(). In the other direction, receive() stores a function under its class and method
 * names, and deliverValues() finds and runs it. Methods received before setMachine() wait in a
 * list that setMachine() then registers.
 */
#include "engine/device/Java.h"

#include "engine/core/Core.h"
#include "engine/device/JavaMachine.h"
#include "engine/testing/Records.h"

namespace engine::java {

namespace {

using Name = std::pair<std::string, std::string>;

struct NativeMethod {
    std::string className;
    std::string method;
    std::string signature;
};

struct Bridge {
    std::mutex mutex;
    std::map<Name, std::function<Value(const Arguments&)>> answers;
    std::map<Name, std::function<void(const Arguments&)>> receivers;
    std::optional<Machine> machine;
    // Native methods that were set before the process had a Java machine.
    std::vector<NativeMethod> early;
};

// Never destroyed, so threads that still run while the process exits can use it.
Bridge& bridge() {
    static auto& both = *new Bridge;
    return both;
}

// Returns a copy, or an empty function if there is no entry. The caller runs it after the mutex is
// released, so it can call answer() or receive() itself without a deadlock.
template <typename Table>
auto lookUp(Table& table, const std::string& className, const std::string& method) {
    std::lock_guard lock(bridge().mutex);
    const auto found = table.find({className, method});
    return found == table.end() ? typename Table::mapped_type() : found->second;
}

std::optional<Machine> machine() {
    std::lock_guard lock(bridge().mutex);
    return bridge().machine;
}

template <typename Table, typename Fn>
void enter(Table& table, const std::string& className, const std::string& method, Fn fn) {
    std::lock_guard lock(bridge().mutex);
    if (fn)
        table[{className, method}] = std::move(fn);
    else
        table.erase({className, method});
}

// Logs a failure instead of throwing it, so setMachine() goes on with the remaining methods.
void registerIn(const Machine& java, const NativeMethod& native) {
    try {
        java.receive(native.className, native.method, native.signature);
    } catch (const std::exception& problem) {
        log("_registerNativeMethods: failed: %s.%s: %s", native.className.c_str(), native.method.c_str(),
            problem.what());
    }
}

} // namespace

Value detail::callJava(const std::string& className, const std::string& method, const std::string& signature,
                       const Arguments& arguments) {
    testing::records::add(testing::JavaCall{className, method, arguments});
    // An exception of the Java method, or of the function that replaces it, must not reach the caller.
    try {
        if (const auto java = machine())
            return java->call(className, method, signature, arguments);
        const auto fn = lookUp(bridge().answers, className, method);
        // Without a function, the empty Value makes call() return its fallback.
        return fn ? fn(arguments) : Value();
    } catch (const std::exception& problem) {
        log("java: %s.%s failed: %s", className.c_str(), method.c_str(), problem.what());
        return {};
    }
}

void answer(const std::string& className, const std::string& method, std::function<Value(const Arguments&)> fn) {
    enter(bridge().answers, className, method, std::move(fn));
}

void receive(const std::string& className, const std::string& method, const std::string& signature,
             std::function<void(const Arguments&)> fn) {
    enter(bridge().receivers, className, method, std::move(fn));
    // The check and the push_back share one lock. Otherwise setMachine() could empty the list in
    // between, and the method would never be registered.
    std::unique_lock lock(bridge().mutex);
    if (const auto java = bridge().machine) {
        // Registering leaves this code for Java, so the mutex must not be held meanwhile.
        lock.unlock();
        registerIn(*java, {className, method, signature});
    } else {
        bridge().early.push_back({className, method, signature});
    }
}

void setMachine(const Machine& machine) {
    std::vector<NativeMethod> early;
    {
        std::lock_guard lock(bridge().mutex);
        bridge().machine = machine;
        early.swap(bridge().early);
    }
    for (const NativeMethod& native : early)
        registerIn(machine, native);
}

// Unlike in callJava(), an exception of the function reaches the caller.
bool deliverValues(const std::string& className, const std::string& method, const Arguments& arguments) {
    const auto fn = lookUp(bridge().receivers, className, method);
    if (fn)
        fn(arguments);
    return static_cast<bool>(fn);
}

} // namespace engine::java
