#pragma once

#include "engine/core/RefPtr.h"

#include <string>

class InAppItemV2;
namespace zvui {
class GenericTwoButtonPopupV2;
}

// Offers a new player the coins that would take him to tables in a better place, once a day. Main thread only.
class TableLocationPromotionHelper {
public:
    static std::string getInappProductID();

    static bool shouldShowPopup();
    // Null when there is nothing to offer.
    static engine::RefPtr<zvui::GenericTwoButtonPopupV2> showPopup();
    static void onPopupShown();

    // The same for any item, which may be null.
    static bool shouldShowPopup(const InAppItemV2* item);
    static engine::RefPtr<zvui::GenericTwoButtonPopupV2> showPopup(const InAppItemV2* item);
};
