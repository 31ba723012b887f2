#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <type_traits>
#include <variant>
#include <vector>

// Calls between the app and its Java side: static methods, both ways, from any thread. Inside a Java process JNI
// answers, on the desktop a table filled with java::answer. Text goes through UTF-16, so emoji survive.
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

// T is void, bool, int32_t, int64_t or std::string. A missing method, an exception (logged, cleared) and a null text
// give the fallback.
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

// What the desktop or a test answers in Java's place; an empty function takes the answer away.
void answer(const std::string& className, const std::string& method, std::function<Value(const Arguments&)> fn);

// What Java calls, on its own thread: fn only copies its arguments and posts a task.
void receive(const std::string& className, const std::string& method, const std::string& signature,
             std::function<void(const Arguments&)> fn);
// Calls it as Java would, on the caller's thread; false when nobody receives it.
bool deliverValues(const std::string& className, const std::string& method, const Arguments& arguments);
template <typename... A>
bool deliver(const std::string& className, const std::string& method, const A&... arguments) {
    return deliverValues(className, method, {detail::toValue(arguments)...});
}

} // namespace engine::java
