#pragma once

#include <cstdint>
#include <map>
#include <mutex>
#include <string>

namespace backend {

// The tokens that were given out since the start. Any thread.
class Logins {
public:
    // That nobody can guess.
    static std::string makeSecret();
    std::string issueToken(int64_t player);
    // 0 for a token that is not ours.
    int64_t playerOf(const std::string& token) const;
    // His tokens are worth nothing from now on.
    void end(int64_t player);

private:
    mutable std::mutex mutex;
    std::map<std::string, int64_t> players;
};

} // namespace backend
