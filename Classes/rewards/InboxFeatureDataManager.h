#pragma once

// The player's messages. Main thread only.
class InboxFeatureDataManager {
public:
    static InboxFeatureDataManager& getInstance();
};
