#include "Classes/table/MessageInbox.h"

#include "engine/core/Core.h"

namespace {

// Online servers send pings, usually every second. If nothing has arrived for this time, nor for the time of two pings,
// the network has held messages back.
constexpr int64_t longestSilenceMicros = 2'000'000;
// These messages then arrive in groups, since TCP starts slowly again after an outage. The last ones arrive within this
// time after the last ping that was held back.
constexpr int64_t burstMicros = 400'000;
// If the server pings very often, every ping seems to be one that was held back. The table doesn't wait for longer than
// this.
constexpr int64_t longestBurstMicros = 3'000'000;

} // namespace

bool MessageInbox::put(MsgType type, Bytes body) {
    const std::lock_guard lock(mutex);
    const int64_t now = engine::clock().bootMicros();
    // One long gap between two pings may be an outage.
    const int64_t pingGap = std::min(pingMicros[0] - pingMicros[1], pingMicros[1] - pingMicros[2]);
    const bool wasSilent =
        lastArrivalMicros > 0 && now - lastArrivalMicros > std::max(longestSilenceMicros, 2 * pingGap);
    if (wasSilent)
        burstStartMicros = now;
    if (wasSilent || (type == MsgType::vadPing && now < burstEndMicros))
        burstEndMicros = std::min(now + burstMicros, burstStartMicros + longestBurstMicros);
    if (type == MsgType::vadPing)
        pingMicros = {now, pingMicros[0], pingMicros[1]};
    // A lost connection brings nothing more. Show the next one's first state at once, since players can act again.
    if (type == MsgType::vadDisconnectedRetrying) {
        lastArrivalMicros = burstEndMicros = 0;
        pingMicros = {};
    }
    if (lastArrivalMicros > 0 || type == MsgType::vadPing)
        lastArrivalMicros = now;
    if (type == MsgType::vadPing)
        return false;
    waiting.push_back({type, {body.begin(), body.end()}, now, now < burstEndMicros});
    return true;
}

std::optional<MessageInbox::Message> MessageInbox::takeNext() {
    const std::lock_guard lock(mutex);
    if (waiting.empty())
        return std::nullopt;
    std::optional next = std::move(waiting.front());
    waiting.pop_front();
    return next;
}

bool MessageInbox::isInBurst() const {
    const std::lock_guard lock(mutex);
    return engine::clock().bootMicros() < burstEndMicros;
}
