#include "Classes/rewards/InGameGift.h"

// Gifts are missing: there are none.

std::shared_ptr<InGameGift> InGameGift::getGift(int) {
    return nullptr;
}

std::map<int, std::shared_ptr<InGameGift>> InGameGift::getGiftMap() {
    return {};
}

std::string InGameGift::getImagePath() const {
    return "";
}
