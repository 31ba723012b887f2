#pragma once

// Which secret gift the player gets next, and when. Main thread only.
class SecretGiftData {
public:
    static void setLastGiftIndex(int index);
};
