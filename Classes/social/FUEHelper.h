#pragma once

// Tutorial hints: whether a hand points at something to guide new players. Main thread only.
class FUEHelper {
public:
    static FUEHelper& getInstance();

    bool shouldShowForPokerOnlineTile() const;
    bool shouldShowForSecretGift() const;
    bool shouldShowForFameSystemPanel() const;
    bool shouldShowOnDashboardForProfileEditing() const;
    bool shouldShowForSagaMapTile() const;
    bool shouldShowPointerOnQuestIcon() const;
    bool shouldShowOnEditButtonForProfileEditing() const;
    bool shouldShowOnBannerTabForProfileEditing() const;

    // The tutorial for the player's own profile.
    void checkAndActivateEditProfileTutorial();
    void onDashboardProfilePicClicked();
    void onEditProfileButtonClicked();
    void onProfileBannerTabClicked();
    void onMySocialInfoPopupClosed();
    void onEditProfilePopupClosed();

    void onQuestPopupOpen();
};
