#include "Classes/server/ClientMsgHistory.h"

#include "Classes/cards/TableTime.h"

namespace {

// A limit for one kind of message. Within `seconds` of the first message, a client may send `count` messages, including
// that one. Then none are allowed until `window` seconds after the first.
struct Burst {
    int64_t seconds;
    int64_t count;
    int64_t window;
};
constexpr Burst likes{2, 3, 20};
constexpr Burst abuseReports{30, 4, 500};
constexpr int64_t secondsBetweenChats = 2;

bool isFlooding(const Burst& burst, int64_t windowStart, int64_t count) {
    const int64_t elapsed = tableSecs() - windowStart;
    return elapsed < burst.seconds ? count >= burst.count : elapsed < burst.window;
}

// Counts a message. Returns how many were counted before it in the same period, which is `window` seconds long.
int64_t countMessage(int64_t window, int64_t& windowStart, int64_t& count) {
    const int64_t now = tableSecs();
    if (now - windowStart >= window) {
        windowStart = now;
        count = 0;
    }
    return count++;
}

} // namespace

bool ClientMsgHistory::isFloodingLikeMsgs() const {
    return isFlooding(likes, likeWindowStart, likeCount);
}

void ClientMsgHistory::onLikeMsg() {
    countMessage(likes.window, likeWindowStart, likeCount);
}

bool ClientMsgHistory::isFloodingChatMsgs() const {
    return tableSecs() - lastChatTime < secondsBetweenChats;
}

void ClientMsgHistory::onchatMsg() {
    lastChatTime = tableSecs();
}

bool ClientMsgHistory::isFloodingAbuseMsgs() const {
    return isFlooding(abuseReports, abuseWindowStart, abuseCount);
}

void ClientMsgHistory::onReportAbuseMsg() {
    countMessage(abuseReports.window, abuseWindowStart, abuseCount);
}

bool ClientMsgHistory::isFloodingInGameGiftMsgs(int64_t windowSeconds, int64_t limit) const {
    return tableSecs() - giftWindowStart < windowSeconds && giftCount > limit;
}

bool ClientMsgHistory::onInGameGiftMsg(int64_t windowSeconds, int64_t limit) {
    return countMessage(windowSeconds, giftWindowStart, giftCount) >= limit;
}

bool ClientMsgHistory::onAllMsg(int64_t windowSeconds, int64_t limit) {
    if (didFloodAllMsgs)
        return false;
    didFloodAllMsgs = countMessage(windowSeconds, allMsgWindowStart, allMsgCount) >= limit;
    return didFloodAllMsgs;
}

std::string ClientMsgHistory::getDescriptionForLogs() const {
    return std::string("_didFloodAllMsgs : ") + (didFloodAllMsgs ? "true" : "false");
}
