#pragma once

#include "app_core/events/Signal.h"
#include "app_core/ui_core/IPopupManagerEventListener.h"
#include "app_core/ui_core/ZvLayer.h"

#include <string>

class DailyBonusPopup;
class MainMenuScrollView;
class ProfilePicSprite;
class RestAPIDataState;
class SaleInAppItemV2;
class ShopMainPopup;
class ZvTimerControllerNode;
enum class ECurrency : int32_t;
enum class ECurrencySource : int32_t;
namespace engine {
class Button;
class LoadingBar;
class Text;
} // namespace engine

// The lobby: what the player owns, the games on offer, and the way to everything else. It offers popups by itself, one
// at a time, as long as no other is open.
//
// Its look comes from scene files. A node that they lack is null here, and what needs it does nothing.
class MainMenuLayer : public ZvLayer, public IPopupManagerEventListener {
public:
    static engine::RefPtr<MainMenuLayer> create() { return engine::makeAndInit<MainMenuLayer>(); }

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    void onKeyReleased(int key, engine::KeyEvent* event) override;
    bool canAdsBeShown() override { return false; }
    // All buttons but those of the tiles.
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void onPopupOpen(Popup*) override { ++popupsOpened; }
    void onPopupClose(Popup* popup) override;

    // Shows anew what may have changed.
    void updateUIElements();

    // Offers that other screens may make here (MainMenuLayerOffers.cpp).
    void showLowMoneyPopup();
    void checkAndShowFeedbackForm();
    void onEntryBonusPopupClick(engine::Widget* button);
    void gemInfoPopupCallback(engine::Widget* button);
    void onPurchaseSuccess();

    MainMenuLayer();

protected:
    ~MainMenuLayer() override;

private:
    // A place in a bar, and the button on it.
    struct Icon {
        engine::Node* node = nullptr;
        engine::Button* button = nullptr;

        bool shows() const;
        // Both are there.
        explicit operator bool() const { return node && button; }
    };

    // Seconds that run out again and again.
    struct Interval {
        float left;
        float period;

        bool passed(float seconds);
        // This one begins with the first frame.
        bool passedAtStart(float seconds);
    };

    // When a popup that is due opens: over others, as soon as nothing else is open and his chips have arrived, or then
    // only if few others have opened since he came.
    enum class ETurn : int32_t { AT_ONCE, NEXT, IF_ROOM };
    // A popup that the lobby opens by itself (the table in MainMenuLayerOffers.cpp).
    struct Offer {
        // Seconds from his coming to the first look, and from there to the next.
        Interval look;
        ETurn turn;
        // Decides by itself whether the popup is due.
        std::function<void(MainMenuLayer*)> checkAndShow;
    };

    // Building (MainMenuLayer.cpp).
    void addBG();
    void addButtons();
    void addScrollView();
    void standBesideTiles(float room);
    void addStatsBar();
    void addProfileElements();
    void addGlare();
    void addFUEPointer();
    Icon attachIcon(engine::Node* parent, const char* name, bool recursive = false);
    engine::Button* attachButton(engine::Node* parent, const char* name);
    engine::Widget::TouchFn dispatcher();

    // What shows, and where (MainMenuLayerControls.cpp).
    // A text that grows shrinks into its place.
    static void write(engine::Text* label, const std::string& text);
    void updateCoinLabel();
    void updateFameUI();
    void updateFamePointBar();
    void updateGemTimer();
    void updateAvatar();
    void updateAttention();
    void arrangeTopRightIcons();
    void showOrHideBottomRightButtons();
    void arrangeBottomButons();
    void checkAndShowFUEAnimation();
    bool placePointer();
    // The icon behind which some wait now.
    engine::Node* findFreeChips();
    void profilePicClicked(engine::Widget* sender, engine::ETouchPhase phase);
    SaleInAppItemV2* checkAndSetActiveSale();
    void changeSaleIcon(SaleInAppItemV2* sale);
    void extractElementsFromSaleNode();
    void cleanupSaleNode();

    // Taps (MainMenuLayerClicks.cpp).
    void openShopOrSettings(const engine::Widget* sender);
    void countTowardsAdmin(const engine::Widget* sender) const;
    void openFeature(const engine::Widget* sender);
    void openSecretGift();
    void startSocialLogin();
    void openSocial();
    void claimDailyBonus();

    // Icons (MainMenuLayerIcons.cpp).
    void addOrRemoveSecretGiftEmitter();
    void onSecretGiftTimerComplete(ZvTimerControllerNode* timer);
    void setSecretGiftTimer();
    void addOrRemoveDailyBonusEmitter();
    void updateNotificationOnProfilePic();
    void checkAndAskForNotificationPermissionOnEnter();
    void checkAndShowPiggyBankFullAnimation();
    void checkAndShowChipsStoreDiscountAnimation();
    void checkAndShowSpinWheelRotationAnimation();
    void checkAndShowPiggyBankAddCurrenyAnimation();
    void updateQuestIcon();

    // Popups that the lobby offers (MainMenuLayerOffers.cpp).
    static std::vector<Offer> makeOffers();
    void offerPopups(float dt);
    bool hasRoomForOffers() const;
    void checkAndShowUserRestorePopup();
    static void checkAndShowFullDevicePopup();
    void refreshClientRankingInfoForSitngoEvent();
    void showSitngoStreakEventProgressResetPopup();
    void checkAndShowSitngoEventLeaderboardReward();
    void checkAndShowBlackJackPromotionPopup();
    void checkAndAutoShowDailyBonus(bool force);
    void checkAndShowSagaMapIntroPopup();
    void checkAndShowEntryBonusV2();
    void onEntryBonusV2PopupClick(engine::Widget* button);
    void checkAndShowTableLocationPromotion();
    void onTableLocationPromotionPopupClick(engine::Widget* button);

    // Coming, staying and going (MainMenuLayerLife.cpp).
    void refreshFeaturesOnEntry();
    void connectSignals();
    // A lobby that he left open for long is entered anew, as soon as no popup is open.
    void comeBack();
    void onBalanceChanged(ECurrency currency, int64_t before, int64_t after, int level, ECurrencySource source);
    void onChipsChanged(int64_t delta, ECurrencySource source);
    void onXPChanged(int64_t delta, int64_t after, int level);
    void onGemsChanged(int64_t delta, ECurrencySource source);
    void onPackageDownloaded(int status, int downloadType, int64_t configType);
    void handleFacebookLoginResponse(bool ok, const std::string& message);
    void handleFacebookUserInfoResponse(bool ok, const std::string& message);
    void checkAndShowFameSeasonEndOrLevelUp();
    void showQuitPopup();
    void quitButtonCallback(engine::Widget* button);
    void updateInboxCount();
    // Chips fly from a button into the player's chips.
    void flyChipsFrom(const engine::Button* button, engine::Node* on);

    // From time to time (MainMenuLayerChecks.cpp).
    static bool isAnyPopupOpen();
    // Chips that the player has just got are counted: he should see them arrive before anything covers them.
    bool areChipsArriving() const;
    bool isBusy() const { return isAnyPopupOpen() || areChipsArriving() || gemToastTimeLeft > 0; }
    void tellGrownGems(float dt);
    void updateXPBar();
    void updateCoinBar(float dt);
    void checkAndShowGDPRPopupForIOS();
    void checkAndShowReferralRewardPopup();
    void checkAndShowXPLevelUpRewardPopup();
    void checkAndShowPiggyBankFullPopup();
    void checkAndShowCrossPromoRewardPopup();
    void checkAndShowFacebookRewardPopup();
    void checkAndShowSalePopup();
    void checkAndShowPurchaseVIPPopup();
    void checkAndShowStoreDiscount(float dt);
    void checkAndShowWhatsNewPopupV2();
    void goToNews(int destination);
    void checkAndShowDailyBonusPopup();
    void checkAndGiveFestiveBonus();
    void onFestiveBonusPopupClick(engine::Widget* button);
    void refreshData(float dt);
    void checkAndPromptRating();

    // The bottom bar.
    Icon social;
    Icon login;
    Icon leaderboard;
    Icon referral;
    Icon quest;
    Icon wheel;
    Icon secretGift;
    Icon dailyBonus;
    Icon sale;
    Icon rateApp;
    Icon channel;
    engine::Node* rightNode = nullptr;

    // The top bar.
    engine::Node* topLeftPanel = nullptr;
    engine::Node* topRightPanel = nullptr;
    engine::Node* chipsPanel = nullptr;
    engine::Node* piggyPanel = nullptr;
    engine::Node* fameStats = nullptr;
    engine::LoadingBar* xpProgress = nullptr;
    engine::LoadingBar* fameProgress = nullptr;
    engine::Text* nameLabel = nullptr;
    engine::Text* coinLabel = nullptr;
    engine::Text* gemsLabel = nullptr;
    engine::Text* gemTimerLabel = nullptr;
    engine::Text* xpLabel = nullptr;
    engine::Text* xpLevelLabel = nullptr;
    engine::Text* fameLevelLabel = nullptr;
    engine::Button* settingsButton = nullptr;
    engine::Button* buyButton = nullptr;
    engine::Button* shopButton = nullptr;
    engine::Button* getChipsButton = nullptr;
    engine::Button* getChipsSaleButton = nullptr;
    engine::Button* piggyButton = nullptr;
    engine::Button* fameButton = nullptr;
    engine::Button* gemsButton = nullptr;
    engine::Button* inboxButton = nullptr;
    Icon battlePass;
    ProfilePicSprite* profilePicture = nullptr;
    // On the picture; looked for once.
    engine::Node* profileNotifIcon = nullptr;

    MainMenuScrollView* scrollView = nullptr;
    engine::Node* fuePointer = nullptr;
    ZvTimerControllerNode* secretGiftTimer = nullptr;
    ZvTimerControllerNode* saleTimer = nullptr;

    // Fingers on the buttons: a tap counts once the last one is lifted.
    int touchCounter = 0;
    // What the icons play now.
    std::string dailyBonusAnimName;
    std::string secretGiftAnimName;
    bool channelIconShown = false;
    // The sale whose icon shows; the store owns it.
    SaleInAppItemV2* shownSale = nullptr;
    // Another sale has begun and its icon is not there yet.
    bool saleIconStale = false;

    // Gems that grew by themselves and are still to be told: nothing may lie below that message, or cover it.
    int64_t grownGems = 0;
    float gemToastTimeLeft = 0;
    // The chips on the label run after the balance.
    int64_t shownCoins = 0;
    // Seconds; 0 while they stand still.
    float coinCountUpTimeLeft = 0;
    // The leagues may have something to say: when he comes, and after each popup once its chips have arrived.
    bool fameCheckWaits = true;

    engine::RefPtr<DailyBonusPopup> dailyBonusPopup;
    // Whose chips the popup names. The next day may begin while it is open.
    int entryBonusDay = -1;
    // That the news opened.
    engine::RefPtr<ShopMainPopup> shopPopup;

    // Anew each time he comes.
    std::vector<Offer> offers;
    int popupsOpened = 0;
    // When he left the app, by bootMicros; below 0 while he is there.
    int64_t leftAt = -1;
    Interval saleTrigger{5, 10};
    Interval newsDownload{0, 3};
    Interval storeDiscountCheck{0, 5};
    Interval gemTick{0, 1};
    Interval dataTick{0, 10};
    Interval layerTick{2, 3};
    // Seconds since he took an entry bonus, below 0 without one.
    float ratePromptTimer = -1;
    bool dailyBonusShown = false;
    bool festiveBonusChecked = false;
    // What its popup promises, and when the bonus before it was collected.
    int64_t festiveBonusChips = 0;
    int64_t lastFestiveBonusTime = -1;
    bool ratePromptDone = false;

    // Their listeners end when the layer leaves the scene, and when it is gone.
    engine::RefPtr<engine::Node> listenersWhileShown;
    engine::RefPtr<engine::Node> listeners;
};
