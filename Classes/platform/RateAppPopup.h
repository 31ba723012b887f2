#pragma once

// A popup that leads to the store's page for ratings.
class RateAppPopup {
public:
    static void show();

    // After this, the player is never asked again.
    static void goToStore();
    // Shows an indicator while the phone opens the store.
    static void showActivityIndicationPopup();
};
