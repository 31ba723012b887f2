/*
 * Formats printf-style messages into lines and sends each to a log file, stderr and a sink,
 * depending on the settings. log() and warn() share writeLine() and differ only in that warnings
 * reach stderr even when printing is off. One mutex guards the settings and the output, so lines
 * from several threads don't mix.
 */
#include "engine/core/Log.h"

#include "engine/core/Core.h"

#include <cstdarg>

namespace engine {

namespace {

struct LogState {
    std::mutex mutex;
    std::FILE* file = nullptr;
    bool prints = true;
    std::function<void(std::string_view)> sink;
};

// Never destroyed: threads may still log while the process ends.
LogState& logState() {
    static auto& state = *new LogState;
    return state;
}

__attribute__((format(printf, 2, 0))) void writeLine(bool prints, const char* format, va_list arguments) {
    va_list again;
    va_copy(again, arguments);
    // This pass only measures, and it uses up its argument list, hence the copy. For "abc" the
    // length is 3 and the buffer 4, whose last byte, the terminating zero, then becomes the
    // newline.
    const int length = std::vsnprintf(nullptr, 0, format, again);
    va_end(again);
    std::string line(length > 0 ? static_cast<size_t>(length) + 1 : 1, '\0');
    std::vsnprintf(line.data(), line.size(), format, arguments);
    line.back() = '\n';

    LogState& state = logState();
    std::lock_guard lock(state.mutex);
    if (state.file) {
        const std::time_t now = std::time(nullptr);
        std::tm local{};
        std::array<char, 32> time{};
        std::strftime(time.data(), time.size(), "%F %T ", localtime_r(&now, &local));
        std::fputs((time.data() + line).c_str(), state.file);
    }
    if (prints || state.prints)
        std::fwrite(line.data(), 1, line.size(), stderr);
    // The sink runs under the lock, so logging from it would wait for a mutex its own thread
    // holds. It gets the line without the newline, in a view that ends with this call.
    if (state.sink)
        state.sink(std::string_view(line).substr(0, line.size() - 1));
}

} // namespace

void log(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    writeLine(false, format, arguments);
    va_end(arguments);
}

void warn(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    writeLine(true, format, arguments);
    va_end(arguments);
}

void setLogFile(const std::string& path, bool print) {
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    // Keeps the previous log under a second name, replacing an older one. If there is none yet,
    // the error is ignored.
    std::filesystem::rename(path, path + ".last", ignored);
    std::FILE* file = std::fopen(path.c_str(), "we");
    // Flush every line, since the last ones matter most after a crash.
    if (file)
        std::setvbuf(file, nullptr, _IOLBF, BUFSIZ);

    LogState& state = logState();
    std::lock_guard lock(state.mutex);
    if (state.file)
        std::fclose(state.file);
    state.file = file;
    // Without a file, printing stays on whatever the caller asked for, so that messages still
    // appear somewhere.
    state.prints = print || !file;
}

void printOnlyWarnings() {
    LogState& state = logState();
    std::lock_guard lock(state.mutex);
    // The file and the sink still receive every line.
    state.prints = false;
}

void setLogSink(std::function<void(std::string_view)> sink) {
    LogState& state = logState();
    std::lock_guard lock(state.mutex);
    state.sink = std::move(sink);
}

} // namespace engine
