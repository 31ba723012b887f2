#pragma once

// Downloads that a developer starts by hand. There are none at present.
class DebugDLCManager {
public:
    static DebugDLCManager& getInstance();
    void restartDownload() {}
};
