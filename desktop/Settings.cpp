#include "desktop/Settings.h"

#include "engine/core/Log.h"
#include "engine/files/Files.h"

namespace desktop {

namespace {

// Returns the folder for the changed copies of settings files. The first call empties it, so that no run inherits the
// changes of another.
const std::string& changedFolder() {
    static std::string folder;
    const std::string wanted = engine::files::writablePath() + "settings/";
    if (folder != wanted) {
        folder = wanted;
        engine::files::removeDirectory(folder);
        engine::files::makeDirectory(folder);
        engine::files::addSearchPath(folder, true);
    }
    return folder;
}

} // namespace

void changeSetting(const std::string& file, const std::string& key, const std::string& value) {
    const std::string& folder = changedFolder();
    std::istringstream lines(engine::files::readText(file));
    std::string changed;
    bool found = false;
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with(key + "=")) {
            line = key + "=" + value;
            found = true;
        }
        changed += line + "\n";
    }
    if (!found)
        changed += key + "=" + value + "\n";
    if (!engine::files::writeText(folder + file, changed))
        engine::warn("desktop: the setting %s cannot be changed", key.c_str());
}

} // namespace desktop
