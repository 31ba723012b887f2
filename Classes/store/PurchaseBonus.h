#pragma once

#include <cstdint>

class InAppItemV2;
namespace engine {
class Node;
}

// What the player's league and the season's pass add to purchases. Both stand above the store: the shell says whom to
// ask, and until then nothing is added.
struct PurchaseBonus {
    // Of the pass, in percent, on what every pack brings.
    static inline int64_t (*getPassPercent)() = [] { return int64_t{0}; };
    // Whether what the pass adds is known, or won't be soon.
    static inline bool (*isPassKnown)() = [] { return true; };
    // Points of the pass that come with a pack.
    static inline int64_t (*getPassPoints)(const InAppItemV2&) = [](const InAppItemV2&) { return int64_t{0}; };
    // The badge of the league and what it adds, in a popup of the store.
    static inline void (*showLeague)(engine::Node* holder) = [](engine::Node*) {};
};
