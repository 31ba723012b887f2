#pragma once

#include <string>

// Keys, salts and access codes, which lie in a packaged file and not in the program. Nothing that the server or the
// other INI files say changes one, and no value is ever logged. Any thread.
class ProtectedSettings {
public:
    // Empty for a missing key, which is logged once by its name.
    static std::string get(const std::string& key);
};
