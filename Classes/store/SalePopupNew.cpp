#include "Classes/store/SalePopupNew.h"

// The popup is missing: it never opens.

engine::RefPtr<SalePopupNew> SalePopupNew::show(SaleInAppItemV2*) {
    return nullptr;
}
