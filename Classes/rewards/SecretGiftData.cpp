#include "Classes/rewards/SecretGiftData.h"

// The secret gift is missing: none is ever ready, and nothing is recorded.

int64_t SecretGiftData::getRemainingTime() {
    return -1;
}

bool SecretGiftData::isSecretGiftReadyToClaim() {
    return false;
}

std::vector<int64_t> SecretGiftData::getTileAmounts() {
    return {};
}

void SecretGiftData::setLastGiftIndex(int) {}
