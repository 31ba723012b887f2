#pragma once

// What one of the small games is played with.
class MiniGameConfigBase {
public:
    virtual ~MiniGameConfigBase() = default;
};
