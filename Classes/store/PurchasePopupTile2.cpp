#include "Classes/store/PurchasePopupTile2.h"

// The tile is missing, and so is what it tells about the membership.

void PurchasePopupTile2::showVIPInfoPopup() {}
