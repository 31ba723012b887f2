#include "Classes/rewards/SecretGiftData.h"

// The secret gift is missing: nothing is recorded.
void SecretGiftData::setLastGiftIndex(int) {}
