#include "engine/core/Core.h"
#include "engine/device/JavaMachine.h"

#include <jni.h>
#include <utf8.h>

namespace engine::java {

namespace {

// The most native methods that can have the same signature. The number is fixed, since each needs a compiled function
// of its own.
constexpr size_t receiversOfOneSignature = 4;

constexpr const char* textType = "Ljava/lang/String;";

JavaVM* machine = nullptr;
// Finds the app's classes on every thread. FindClass finds them only on threads that Java started.
jobject classLoader = nullptr;

// Attaches the calling thread to Java. The JNI headers of phone and desktop differ in the type of the function's first
// argument.
template <typename Out>
jint attach(jint (JavaVM::*function)(Out, void*), JNIEnv*& env) {
    return (machine->*function)(reinterpret_cast<Out>(&env), nullptr);
}

// Returns the JNI environment of the calling thread. A thread that the app started is attached to Java first, and
// detached when it ends.
JNIEnv& environment() {
    struct DetachAtEnd {
        ~DetachAtEnd() { machine->DetachCurrentThread(); }
    };
    JNIEnv* env = nullptr;
    if (machine->GetEnv(reinterpret_cast<void**>(&env), JNI_VERSION_1_6) != JNI_OK) {
        if (attach(&JavaVM::AttachCurrentThreadAsDaemon, env) != JNI_OK)
            throw std::runtime_error("the thread cannot be attached to Java");
        thread_local DetachAtEnd guard;
    }
    return *env;
}

// A scope for references to Java objects and classes. Its destructor releases all that were created since its
// construction.
class References {
public:
    explicit References(JNIEnv& owner) : env(owner) {
        if (env.PushLocalFrame(16) != JNI_OK) {
            env.ExceptionClear();
            throw std::runtime_error("out of memory");
        }
    }
    ~References() { env.PopLocalFrame(nullptr); }
    References(const References&) = delete;
    References& operator=(const References&) = delete;

private:
    JNIEnv& env;
};

// JNI's own UTF-8 splits characters above U+FFFF, such as emoji, so all strings are converted to UTF-16.
jstring toJava(JNIEnv& env, const std::string& text) {
    std::string valid;
    utf8::replace_invalid(text.begin(), text.end(), std::back_inserter(valid));
    std::vector<jchar> units;
    utf8::utf8to16(valid.begin(), valid.end(), std::back_inserter(units));
    return env.NewString(units.data(), static_cast<jsize>(units.size()));
}

std::string toText(JNIEnv& env, jstring text) {
    std::vector<jchar> units(static_cast<size_t>(env.GetStringLength(text)));
    env.GetStringRegion(text, 0, static_cast<jsize>(units.size()), units.data());

    // Java allows half of a surrogate pair on its own, but UTF-8 doesn't.
    const auto isHalf = [&](size_t i, jchar from) { return i < units.size() && (units[i] & 0xFC00) == from; };
    for (size_t i = 0; i < units.size(); ++i) {
        if (isHalf(i, 0xD800) && isHalf(i + 1, 0xDC00))
            ++i;
        else if (isHalf(i, 0xD800) || isHalf(i, 0xDC00))
            units[i] = 0xFFFD;
    }
    std::string result;
    utf8::utf16to8(units.begin(), units.end(), std::back_inserter(result));
    return result;
}

void throwWhatJavaThrew(JNIEnv& env) {
    const jthrowable problem = env.ExceptionOccurred();
    if (!problem)
        return;
    env.ExceptionClear();
    const jmethodID toString = env.GetMethodID(env.GetObjectClass(problem), "toString", "()Ljava/lang/String;");
    const auto text = static_cast<jstring>(env.CallObjectMethod(problem, toString));
    const bool isReadable = text && !env.ExceptionCheck();
    env.ExceptionClear();
    throw std::runtime_error(isReadable ? toText(env, text) : "an exception without a text");
}

// Calls a method of one of Java's own classes.
template <typename... A>
jobject callObject(JNIEnv& env, jobject object, const char* method, const char* signature, A... arguments) {
    const jmethodID id = env.GetMethodID(env.GetObjectClass(object), method, signature);
    const jobject result = env.CallObjectMethod(object, id, arguments...);
    throwWhatJavaThrew(env);
    return result;
}

jclass findClass(JNIEnv& env, std::string name) {
    std::replace(name.begin(), name.end(), '/', '.');
    return static_cast<jclass>(
        callObject(env, classLoader, "loadClass", "(Ljava/lang/String;)Ljava/lang/Class;", toJava(env, name)));
}

jobject toJava(JNIEnv& env, const std::map<std::string, bool>& entries) {
    const jclass maps = env.FindClass("java/util/HashMap");
    const jclass flags = env.FindClass("java/lang/Boolean");
    const jobject map = env.NewObject(maps, env.GetMethodID(maps, "<init>", "()V"));
    throwWhatJavaThrew(env);
    for (const auto& [key, value] : entries) {
        const References references(env);
        const jfieldID flag = env.GetStaticFieldID(flags, value ? "TRUE" : "FALSE", "Ljava/lang/Boolean;");
        callObject(env, map, "put", "(Ljava/lang/Object;Ljava/lang/Object;)Ljava/lang/Object;", toJava(env, key),
                   env.GetStaticObjectField(flags, flag));
    }
    return map;
}

std::vector<jvalue> toJava(JNIEnv& env, const std::string& signature, const Arguments& arguments) {
    std::string types = "(";
    std::vector<jvalue> values(arguments.size());
    for (size_t i = 0; i < arguments.size(); ++i) {
        if (const auto* flag = std::get_if<bool>(&arguments[i])) {
            types += "Z";
            values[i].z = *flag;
        } else if (const auto* number = std::get_if<int32_t>(&arguments[i])) {
            types += "I";
            values[i].i = *number;
        } else if (const auto* large = std::get_if<int64_t>(&arguments[i])) {
            types += "J";
            values[i].j = *large;
        } else if (const auto* text = std::get_if<std::string>(&arguments[i])) {
            types += textType;
            values[i].l = toJava(env, *text);
        } else if (const auto* entries = std::get_if<std::map<std::string, bool>>(&arguments[i])) {
            types += "Ljava/util/Map;";
            values[i].l = toJava(env, *entries);
        }
    }
    throwWhatJavaThrew(env);
    // JNI doesn't check the types of arguments, so a mistake here would crash the process.
    if (!signature.starts_with(types + ")"))
        throw std::runtime_error("the arguments do not match " + signature);
    return values;
}

Value callMethod(const std::string& className, const std::string& method, const std::string& signature,
                 const Arguments& arguments) {
    JNIEnv& env = environment();
    const References references(env);
    const jclass owner = findClass(env, className);
    const jmethodID id = env.GetStaticMethodID(owner, method.c_str(), signature.c_str());
    throwWhatJavaThrew(env);
    const std::vector<jvalue> values = toJava(env, signature, arguments);

    Value result;
    jobject text = nullptr;
    const std::string type = signature.substr(signature.find(')') + 1);
    if (type == "V")
        env.CallStaticVoidMethodA(owner, id, values.data());
    else if (type == "Z")
        result = env.CallStaticBooleanMethodA(owner, id, values.data()) != JNI_FALSE;
    else if (type == "I")
        result = int32_t{env.CallStaticIntMethodA(owner, id, values.data())};
    else if (type == "J")
        result = int64_t{env.CallStaticLongMethodA(owner, id, values.data())};
    else if (type == textType)
        text = env.CallStaticObjectMethodA(owner, id, values.data());
    else
        throw std::runtime_error("unsupported result type " + type);
    throwWhatJavaThrew(env);
    return text ? toText(env, static_cast<jstring>(text)) : result;
}

Value toValue(JNIEnv&, jboolean flag) {
    return flag != JNI_FALSE;
}
Value toValue(JNIEnv&, jint number) {
    return int32_t{number};
}
Value toValue(JNIEnv&, jlong number) {
    return int64_t{number};
}
// Returns an empty Value for a null string.
Value toValue(JNIEnv& env, jstring text) {
    return text ? Value(toText(env, text)) : Value();
}

template <typename T>
constexpr const char* typeName = textType;
template <>
constexpr const char* typeName<jboolean> = "Z";
template <>
constexpr const char* typeName<jint> = "I";
template <>
constexpr const char* typeName<jlong> = "J";

// The functions that Java calls with arguments of these types. JNI doesn't pass the name of the called method, so each
// function stands for one method.
template <typename... A>
struct Receivers {
    using Name = std::pair<std::string, std::string>;
    static inline std::array<Name, receiversOfOneSignature> names;

    template <size_t I>
    static void receive(JNIEnv* env, jclass, A... given) {
        const auto& [className, method] = names[I];
        try {
            deliverValues(className, method, {toValue(*env, given)...});
        } catch (const std::exception& problem) {
            log("java: a call from Java to %s.%s failed: %s", className.c_str(), method.c_str(), problem.what());
        }
    }

    // Assigns a function to the method and returns it, or null if the signature doesn't match.
    static void* find(const std::string& signature, const Name& name) {
        std::string types = "(";
        ((types += typeName<A>), ...);
        if (signature != types + ")V")
            return nullptr;
        const auto place = std::find_if(names.begin(), names.end(),
                                        [&](const Name& taken) { return taken == name || taken == Name(); });
        if (place == names.end())
            throw std::runtime_error("too many methods with the signature " + signature);
        // If the method is registered again, leave its name alone: Java may be calling it right now.
        if (*place != name)
            *place = name;
        return functions(std::make_index_sequence<receiversOfOneSignature>())[place - names.begin()];
    }
    template <size_t... I>
    static std::array<void*, sizeof...(I)> functions(std::index_sequence<I...>) {
        return {reinterpret_cast<void*>(&receive<I>)...};
    }
};

template <typename... Signatures>
void* findReceiver(const std::string& signature, const std::pair<std::string, std::string>& name) {
    void* function = nullptr;
    ((function = function ? function : Signatures::find(signature, name)), ...);
    return function;
}

void registerMethod(const std::string& className, const std::string& method, const std::string& signature) {
    static std::mutex mutex;
    std::lock_guard lock(mutex);
    void* function =
        findReceiver<Receivers<jstring>, Receivers<jstring, jstring>, Receivers<jboolean, jstring>,
                     Receivers<jint, jstring, jstring, jstring>,
                     Receivers<jint, jstring, jstring, jstring, jstring, jstring>,
                     Receivers<jstring, jstring, jstring, jstring, jstring>,
                     Receivers<jint, jint, jint, jlong, jstring, jint, jlong>>(signature, {className, method});
    if (!function)
        throw std::runtime_error("unsupported signature " + signature);

    JNIEnv& env = environment();
    const References references(env);
    jclass owner = nullptr;
    try {
        owner = findClass(env, className);
    } catch (const std::exception&) {
        log("_registerNativeMethods: can't find java class:%s", className.c_str());
        return;
    }
    const JNINativeMethod entry{const_cast<char*>(method.c_str()), const_cast<char*>(signature.c_str()), function};
    env.RegisterNatives(owner, &entry, 1);
    throwWhatJavaThrew(env);
}

// Keeps the class loader of this thread, which finds the app's classes. On threads started by C++, FindClass finds only
// system classes.
void keepClassLoader() {
    JNIEnv& env = environment();
    const References references(env);
    const jclass threads = env.FindClass("java/lang/Thread");
    const jobject thread =
        env.CallStaticObjectMethod(threads, env.GetStaticMethodID(threads, "currentThread", "()Ljava/lang/Thread;"));
    throwWhatJavaThrew(env);
    classLoader = env.NewGlobalRef(callObject(env, thread, "getContextClassLoader", "()Ljava/lang/ClassLoader;"));
    if (!classLoader)
        throw std::runtime_error("the thread has no class loader");
}

} // namespace

} // namespace engine::java

// Called by Java after it has loaded the library. Nothing in the app refers to this function, so a library that
// contains the engine must be linked with -u JNI_OnLoad.
extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* machine, void*) {
    namespace java = engine::java;
    java::machine = machine;
    try {
        java::keepClassLoader();
    } catch (const std::exception& problem) {
        engine::log("java: the library was not loaded: %s", problem.what());
        return JNI_ERR;
    }
    java::setMachine({java::callMethod, java::registerMethod});
    return JNI_VERSION_1_6;
}
