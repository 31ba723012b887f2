#pragma once

#include "zvui/GenericTwoButtonPopupV2.h"

// Leads the player to the store's page for ratings.
class RateAppPopup : public zvui::GenericTwoButtonPopupV2 {
public:
    static engine::RefPtr<RateAppPopup> show();
    static engine::RefPtr<RateAppPopup> create(const std::string& title, const std::string& text,
                                               const std::string& left, const std::string& right);
    // Unlike the base's, it takes the title first.
    bool initWithText(const std::string& title, const std::string& text, const std::string& left,
                      const std::string& right) override;

    // He is never asked again after that.
    static void goToStore();
    // While the phone opens its store.
    static void showActivityIndicationPopup();
};
