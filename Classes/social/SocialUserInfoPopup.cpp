#include "Classes/social/SocialUserInfoPopup.h"

// The popup is missing: it has nothing to hide.

void SocialUserInfoPopup::hideAllBottomStats() {}
