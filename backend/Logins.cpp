/*
 * Keeps issued tokens in memory only, so all logins end when the object is destroyed. A player can
 * hold several tokens at once, and end() removes them together.
 */
#include "backend/Logins.h"

#include "engine/core/Core.h"

#include <fmt/format.h>

namespace backend {

std::string Logins::makeSecret() {
    std::string secret;
    // Padding keeps leading zeros, so the text has at least 32 characters.
    for (int i = 0; i < 4; ++i)
        secret += fmt::format("{:08x}", engine::deviceRandom());
    return secret;
}

std::string Logins::issueToken(int64_t player) {
    const std::string token = makeSecret();
    std::lock_guard lock(mutex);
    players[token] = player;
    return token;
}

int64_t Logins::playerOf(const std::string& token) const {
    std::lock_guard lock(mutex);
    const auto found = players.find(token);
    return found == players.end() ? 0 : found->second;
}

void Logins::end(int64_t player) {
    std::lock_guard lock(mutex);
    std::erase_if(players, [player](const auto& entry) { return entry.second == player; });
}

} // namespace backend
