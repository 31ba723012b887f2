#pragma once

#include <cstdint>
#include <string>

// Limits how many messages of each kind a client may send. Before handling a message, check whether it exceeds the
// limit (isFlooding...). If so, ignore it, otherwise count it (on...). Times are in seconds since 1970.
class ClientMsgHistory {
public:
    // Returns whether the next like has to be ignored. Three are allowed within two seconds, then none until 20 seconds
    // after the first.
    bool isFloodingLikeMsgs() const;
    void onLikeMsg();
    // Chat messages and emojis are counted together.
    bool isFloodingChatMsgs() const;
    void onchatMsg();
    bool isFloodingAbuseMsgs() const;
    void onReportAbuseMsg();
    bool isFloodingInGameGiftMsgs(int64_t windowSeconds, int64_t limit) const;
    // Counts a gift. Returns true if the limit was already reached before it.
    bool onInGameGiftMsg(int64_t windowSeconds, int64_t limit);
    // Counts a message of any kind. Returns true only for the first one that exceeds the limit.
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
