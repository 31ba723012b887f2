#pragma once

#include <cstdint>
#include <string>

// Reports preferences that other players may see to the REST server. Main thread only.
class ServerUserPreferencesManager {
public:
    static ServerUserPreferencesManager& getInstance();

    // Retries until the server confirms the value. Call it within the OneWrite that saves the preference.
    void syncPreferenceToServer(const std::string& name, int64_t numericValue, const std::string& stringValue);

private:
    ServerUserPreferencesManager();
};
