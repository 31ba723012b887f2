#pragma once

#include <string>

namespace desktop {

// Changes a packaged setting ("appconfig.base.ini", "app_id", "9") for this run: a changed copy of the file lies in a
// folder that is searched before the package. To be called before anything has read the file, once the folder for the
// player's data is known.
void changeSetting(const std::string& file, const std::string& key, const std::string& value);

} // namespace desktop
