#pragma once

#include "app_core/events/TimeUtils.h"

#include <algorithm>
#include <cstdint>

// A pause between attempts at something that keeps failing. It doubles each time, from ten seconds up to two minutes.
class GrowingPause {
public:
    bool isOver() const { return TimeUtils::steadySecs() - begin >= seconds; }
    void beginLonger() {
        seconds = std::clamp<int64_t>(2 * seconds, 10, 120);
        begin = TimeUtils::steadySecs();
    }
    void end() { seconds = 0; }

private:
    int64_t seconds = 0;
    int64_t begin = 0;
};
