#pragma once

#include "engine/core/RefPtr.h"

#include <string>

class InAppItemV2;
namespace zvui {
class GenericTwoButtonPopupV2;
}

// Offers new players a pack of chips for sale, once a day, if it lets them afford the tables of a better location. Main
// thread only.
class TableLocationPromotionHelper {
public:
    // Makes the offer if it suits the player. Only for the Teen Patti edition.
    static void checkAndShowTableLocationPromotion();

    static std::string getInappProductID();
    static bool shouldShowPopup();
    // Returns null if there is nothing to offer.
    static engine::RefPtr<zvui::GenericTwoButtonPopupV2> showPopup();
    static void onPopupShown();

    // Like the functions without a parameter, but for a given store item, which may be null.
    static bool shouldShowPopup(const InAppItemV2* item);
    static engine::RefPtr<zvui::GenericTwoButtonPopupV2> showPopup(const InAppItemV2* item);
};
