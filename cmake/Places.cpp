#include "cmake/Places.h"

namespace {

// Returns the folder of the installed files, or the given one if the program wasn't installed.
std::string installedOr(const char* folder) {
    std::error_code error;
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe", error);
    const std::filesystem::path installed = program.parent_path().parent_path() / "share/marigold-cards";
    return std::filesystem::is_directory(installed, error) ? installed.string() : folder;
}

} // namespace

std::string inSource(const std::string& path) {
    static const std::string folder = installedOr(SOURCE_DIR);
    return folder + path;
}

std::string inBuild(const std::string& path) {
    static const std::string folder = installedOr(BUILD_DIR);
    return folder + path;
}
