#pragma once

class MainMenuScrollView;

// Popups that want something from the player: to buy something, or to try a feature. Each function opens its popup only
// if it suits the player and wasn't shown for a while. Main thread only.
class LobbyOffers {
public:
    static void checkAndShowSalePopup();
    static void checkAndShowPurchaseVIPPopup();
    static void checkAndShowPiggyBankFullPopup();
    // Offers chips for the tables in a better location.
    static void checkAndShowTableLocationPromotion();
    static void checkAndShowBlackJackPromotionPopup();
    // Shows the tile of the world tour, so that players recognise it in the lobby. `strip` may be null.
    static void checkAndShowSagaMapIntroPopup(MainMenuScrollView* strip);
    static void checkAndShowWhatsNewPopupV2();
};
