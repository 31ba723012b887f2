#pragma once

#include <cstdint>

class InAppItemV2;
namespace engine {
class Node;
}

// What the player's league and the battle pass add to purchases. This folder can't include their code, so
// linkFeatures() sets these functions at launch. Until then, nothing is added.
struct PurchaseBonus {
    // The battle pass's bonus on every pack, in percent.
    static inline int64_t (*getPassPercent)() = [] { return int64_t{0}; };
    // Returns false while the battle pass's bonus is unknown but can still arrive soon.
    static inline bool (*isPassKnown)() = [] { return true; };
    // The battle pass points that come with a pack.
    static inline int64_t (*getPassPoints)(const InAppItemV2&) = [](const InAppItemV2&) { return int64_t{0}; };
    // Shows the league's badge and its bonus in a popup of the store.
    static inline void (*showLeague)(engine::Node* holder) = [](engine::Node*) {};
};
