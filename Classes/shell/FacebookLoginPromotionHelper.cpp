#include "Classes/shell/FacebookLoginPromotionHelper.h"

// The invitation is missing: nobody is invited.

FacebookLoginPromotionHelper& FacebookLoginPromotionHelper::getInstance() {
    static FacebookLoginPromotionHelper instance;
    return instance;
}

void FacebookLoginPromotionHelper::checkAndShowLoginPopup() {}

void FacebookLoginPromotionHelper::checkAndShowRewardPopup() {}
