#pragma once

#include <cstdint>

// What follows from a player's age. A policy from the server may hold other numbers, which mean nothing.
enum class EPlayAgeSignalActionTaken : int32_t {
    ALLOWED = 0,
    // Neither play nor purchases.
    BLOCKED = 1,
    PURCHASE_ALLOWED = 2,
    PURCHASE_BANNED = 3,
};
