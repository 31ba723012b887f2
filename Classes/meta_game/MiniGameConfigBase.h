#pragma once

// Base class for the configuration of a mini-game.
class MiniGameConfigBase {
public:
    virtual ~MiniGameConfigBase() = default;
};
