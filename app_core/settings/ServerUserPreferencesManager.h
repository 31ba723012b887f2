#pragma once

#include <cstdint>
#include <string>

// Tells the REST server of a preference that others may see. Main thread only.
class ServerUserPreferencesManager {
public:
    static ServerUserPreferencesManager& getInstance();

    // Until the server has heard it. Belongs into the write that stores the preference.
    void syncPreferenceToServer(const std::string& name, int64_t numericValue, const std::string& stringValue);

private:
    ServerUserPreferencesManager();
};
