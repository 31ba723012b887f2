#pragma once

#include <cstdint>
#include <map>
#include <mutex>
#include <string>

namespace backend {

// The login tokens issued since the backend's start. Thread-safe.
class Logins {
public:
    // Returns a random string that nobody can guess.
    static std::string makeSecret();
    std::string issueToken(int64_t player);
    // Returns 0 for an unknown token.
    int64_t playerOf(const std::string& token) const;
    // Invalidates all tokens of the player.
    void end(int64_t player);

private:
    mutable std::mutex mutex;
    std::map<std::string, int64_t> players;
};

} // namespace backend
