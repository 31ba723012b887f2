#pragma once

#include <cstdint>

// What a player may do, given their age. A policy from the server may contain other numbers, which restrict nothing.
enum class EPlayAgeSignalActionTaken : int32_t {
    ALLOWED = 0,
    // The player can neither play nor buy.
    BLOCKED = 1,
    PURCHASE_ALLOWED = 2,
    PURCHASE_BANNED = 3,
};
