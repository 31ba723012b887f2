#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <type_traits>
#include <variant>
#include <vector>

// Calls of static methods between C++ and Java, in both directions. Thread-safe. In a Java process they go through JNI.
// On the desktop, functions set with answer() replace the Java methods. Strings are passed as UTF-16, which keeps emoji
// intact.
namespace engine::java {

using Value = std::variant<std::monostate, bool, int32_t, int64_t, std::string, std::map<std::string, bool>>;
using Arguments = std::vector<Value>;

namespace detail {
Value callJava(const std::string& className, const std::string& method, const std::string& signature,
               const Arguments& arguments);
template <typename A>
Value toValue(const A& argument) {
    if constexpr (std::is_convertible_v<A, std::string>)
        return std::string(argument);
    else if constexpr (std::is_same_v<A, bool> || std::is_same_v<A, std::map<std::string, bool>>)
        return argument;
    else if constexpr (sizeof(A) <= 4)
        return static_cast<int32_t>(argument);
    else
        return static_cast<int64_t>(argument);
}
} // namespace detail

// T is bool, int32_t, int64_t or std::string. Returns the fallback if the method is missing, throws an exception (which
// is logged) or returns a null string.
template <typename T, typename... A>
T call(const std::string& className, const std::string& method, const std::string& signature, T fallback,
       const A&... arguments) {
    Value result = detail::callJava(className, method, signature, {detail::toValue(arguments)...});
    if (T* value = std::get_if<T>(&result))
        return std::move(*value);
    return fallback;
}
template <typename... A>
void callVoid(const std::string& className, const std::string& method, const std::string& signature,
              const A&... arguments) {
    detail::callJava(className, method, signature, {detail::toValue(arguments)...});
}

// Sets the function that replaces a Java method on the desktop or in a test. An empty function removes it.
void answer(const std::string& className, const std::string& method, std::function<Value(const Arguments&)> fn);

// Sets the function for a native method that Java calls. It runs on Java's thread, so it must only copy its arguments
// and post a task. Java can call the method from now on, or as soon as it has loaded the library.
void receive(const std::string& className, const std::string& method, const std::string& signature,
             std::function<void(const Arguments&)> fn);
// Calls the function that was set with receive(), as Java would, but on the caller's thread. Returns false if there is
// none.
bool deliverValues(const std::string& className, const std::string& method, const Arguments& arguments);
template <typename... A>
bool deliver(const std::string& className, const std::string& method, const A&... arguments) {
    return deliverValues(className, method, {detail::toValue(arguments)...});
}

} // namespace engine::java
