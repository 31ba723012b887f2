#pragma once

#include <cstdint>
#include <string>

// A feature whose configuration comes from the REST server.
enum class EAppFeature : int32_t {
    SAGA_MAP = 0,
    WHATS_NEW = 1,
    REFERRAL = 2,
    FAME_SYSTEM = 3,
    INBOX = 4,
    QUEST = 5,
    BATTLE_PASS = 8,
};

// Returns the server's name for the feature.
std::string EAppFeature_toString(EAppFeature feature);
