#pragma once

#include <string>

// Keys, salts and access codes, which are stored in a packaged file and not in the program. Neither the server nor
// other INI files can change them, and the values are never logged. Thread-safe.
class ProtectedSettings {
public:
    // Returns an empty string if the key is missing, and logs its name once.
    static std::string get(const std::string& key);
};
