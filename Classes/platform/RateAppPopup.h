#pragma once

#include "zvui/GenericTwoButtonPopupV2.h"

// A popup that leads to the store's page for ratings.
class RateAppPopup : public zvui::GenericTwoButtonPopupV2 {
public:
    static engine::RefPtr<RateAppPopup> show();
    static engine::RefPtr<RateAppPopup> create(const std::string& text, const std::string& title,
                                               const std::string& left, const std::string& right);

    // Opens the store's page for ratings. After this, the player is never asked again.
    static void goToStore();
    // Shows an indicator while the phone opens the store.
    static void showActivityIndicationPopup();
};
