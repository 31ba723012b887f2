#include "Classes/table/StateQueue.h"

#include "Classes/cards/VADGameStateClass.h"

namespace {

// If more states than this are waiting after one was taken, the oldest ones are skipped.
constexpr size_t mostWaitingStates = 3;

// Returns whether nothing has happened in the game between these two states. The server repeats a state when somebody
// leaves, for example, and the newest turn can then seem to be an earlier one.
bool isSameMoment(const VADGameStateClass& before, const VADGameStateClass& now) {
    return now.phase == before.phase && now.turnHandId == before.turnHandId &&
           now.getNewestTurnStart() <= before.getNewestTurnStart();
}

} // namespace

bool StateQueue::push(const StatePtr& state, EArrival arrival) {
    const bool isMissed = arrival != EArrival::IN_TIME || (!waiting.empty() && waiting.back().isMissed);
    const bool isNews = !newest || !isSameMoment(*newest, *state);
    Entry next{.state = state,
               .before = std::exchange(newest, state),
               .number = ++newestNumber,
               .isBack = arrival == EArrival::BACK};
    // Replace the state before. Otherwise, the table would pass over it, although its news, such as a result, is
    // current.
    if (isMissed && !isNews && !waiting.empty()) {
        next.before = waiting.back().before;
        next.isBack |= waiting.back().isBack;
        waiting.pop_back();
    }
    waiting.push_back(next);
    if (isMissed)
        for (Entry& entry : waiting)
            entry.isMissed = true;
    return isNews;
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
