#pragma once

#include <cstdint>
#include <string>

// How much a client sent lately, for the limits on each kind of message. Times are seconds since 1970.
// The handlers ask whether a message floods, drop it when it does, and record it otherwise.
class ClientMsgHistory {
public:
    // Three likes within two seconds, then none until twenty have passed.
    bool isFloodingLikeMsgs() const;
    void onLikeMsg();
    // Chat lines and emojis together.
    bool isFloodingChatMsgs() const;
    void onchatMsg();
    bool isFloodingAbuseMsgs() const;
    void onReportAbuseMsg();
    bool isFloodingInGameGiftMsgs(int64_t windowSeconds, int64_t limit) const;
    // True when the limit was reached before this one.
    bool onInGameGiftMsg(int64_t windowSeconds, int64_t limit);
    // True once, for the message that first passes the limit.
    bool onAllMsg(int64_t windowSeconds, int64_t limit);

    std::string getDescriptionForLogs() const;

    int64_t likeWindowStart = 0;
    int64_t likeCount = 0;
    int64_t lastChatTime = 0;
    int64_t abuseWindowStart = 0;
    int64_t abuseCount = 0;
    int64_t giftWindowStart = 0;
    int64_t giftCount = 0;
    int64_t allMsgWindowStart = 0;
    int64_t allMsgCount = 0;
    bool didFloodAllMsgs = false;
};
