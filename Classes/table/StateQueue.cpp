#include "Classes/table/StateQueue.h"

namespace {

// If more states than this are waiting after one was taken, the oldest ones are skipped.
constexpr size_t mostWaitingStates = 3;

} // namespace

void StateQueue::push(const StatePtr& state, EArrival arrival) {
    const bool isMissed = arrival != EArrival::IN_TIME || (!waiting.empty() && waiting.back().isMissed);
    waiting.push_back({.state = state,
                       .before = std::exchange(newest, state),
                       .number = ++newestNumber,
                       .isBack = arrival == EArrival::BACK});
    if (isMissed)
        for (Entry& entry : waiting)
            entry.isMissed = true;
}

std::optional<StateQueue::Entry> StateQueue::takeNext(bool keepNewest) {
    const size_t kept = keepNewest ? 1 : 0;
    if (waiting.size() <= kept)
        return std::nullopt;
    const bool isFirst = !std::exchange(hasTaken, true);
    if (isFirst && waiting.size() > kept + 1)
        skip();
    Entry next = std::move(waiting.front());
    waiting.pop_front();
    // The player may have joined during a hand.
    next.isMissed |= isFirst;
    while (waiting.size() > kept + mostWaitingStates)
        skip();
    return next;
}

void StateQueue::skip() {
    const bool wasBack = waiting.front().isBack;
    waiting.pop_front();
    waiting.front().isBack |= wasBack;
}

StateQueue::StatePtr StateQueue::takeNewest() {
    const StatePtr last = waiting.empty() ? nullptr : waiting.back().state;
    waiting.clear();
    return last;
}

std::vector<StateQueue::StatePtr> StateQueue::getStates() const {
    std::vector<StatePtr> states;
    for (const Entry& entry : waiting)
        states.push_back(entry.state);
    return states;
}
