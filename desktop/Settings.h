#pragma once

#include <string>

namespace desktop {

// Changes a packaged setting for this run, for example ("appconfig.base.ini", "app_id", "9"). It saves a changed copy
// of the file in a folder that is searched before the package. Call it after the folder for the player's data is set,
// but before anything reads the file.
void changeSetting(const std::string& file, const std::string& key, const std::string& value);

} // namespace desktop
