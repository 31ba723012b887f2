#pragma once

// Downloads that developers start manually. Currently there are none.
class DebugDLCManager {
public:
    static DebugDLCManager& getInstance();
    void restartDownload() {}
};
