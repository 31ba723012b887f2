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

// The lobby: the player's balances, the games, and buttons for everything else. It also opens popups automatically, one
// at a time.
//
// Its nodes come from scene files. If one is missing there, its pointer is null, and code that needs it does nothing.
class MainMenuLayer : public ZvLayer, public IPopupManagerEventListener {
public:
    static engine::RefPtr<MainMenuLayer> create() { return engine::makeAndInit<MainMenuLayer>(); }

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    void onKeyReleased(int key, engine::KeyEvent* event) override;
    bool canAdsBeShown() override { return false; }
    // Handles all buttons except those of the tiles.
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void onPopupOpen(Popup*) override { ++popupsOpened; }
    void onPopupClose(Popup* popup) override;

    // Updates the gems, the player's name and picture, the buttons and their notification icons. Call it when any of
    // them may have changed, for example after a login.
    void updateUIElements();

    // Popups that other screens can open here (MainMenuLayerOffers.cpp)
    void showLowMoneyPopup();
    void checkAndShowFeedbackForm();
    void onEntryBonusPopupClick(engine::Widget* button);
    void gemInfoPopupCallback(engine::Widget* button);
    void onPurchaseSuccess();

    MainMenuLayer();

protected:
    ~MainMenuLayer() override;

private:
    // The node of an icon in a bar, and its button.
    struct Icon {
        engine::Node* node = nullptr;
        engine::Button* button = nullptr;

        bool shows() const;
        // True if both exist.
        explicit operator bool() const { return node && button; }
    };

    // A timer that repeats. Times are in seconds.
    struct Interval {
        float left;
        float period;

        // Counts down by `seconds`. Returns true when the time is up, and starts the next period.
        bool passed(float seconds);
        // Does the same, but first checks whether the time is up, and then counts down. So it returns true one call
        // later than passed().
        bool passedAtStart(float seconds);
    };

    // When a popup may open. AT_ONCE: immediately, even over other popups. NEXT: as soon as no other popup is open and
    // the shown balance has counted up to include new chips. IF_ROOM: like NEXT, but only if few popups have opened
    // since the player entered the lobby.
    enum class ETurn : int32_t { AT_ONCE, NEXT, IF_ROOM };
    // A popup that the lobby opens automatically (see makeOffers() in MainMenuLayerOffers.cpp).
    struct Offer {
        // Seconds from entering the lobby to the first check, and between later checks.
        Interval look;
        ETurn turn;
        // Checks whether the popup is needed, and opens it.
        std::function<void(MainMenuLayer*)> checkAndShow;
    };

    // Building the lobby (MainMenuLayer.cpp)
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

    // What is shown, and where (MainMenuLayerControls.cpp)

    // Sets the text of a label, and shrinks it if it's too long.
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
    // Returns the icon that leads to free chips, or null if there are none now.
    engine::Node* findFreeChips();
    void profilePicClicked(engine::Widget* sender, engine::ETouchPhase phase);
    SaleInAppItemV2* checkAndSetActiveSale();
    void changeSaleIcon(SaleInAppItemV2* sale);
    void extractElementsFromSaleNode();
    void cleanupSaleNode();

    // Taps (MainMenuLayerClicks.cpp)
    void openShopOrSettings(const engine::Widget* sender);
    void countTowardsAdmin(const engine::Widget* sender) const;
    void openFeature(const engine::Widget* sender);
    void openSecretGift();
    void startSocialLogin();
    void openSocial();
    void claimDailyBonus();

    // Icons (MainMenuLayerIcons.cpp)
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

    // Popups that open automatically (MainMenuLayerOffers.cpp)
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

    // Entering, leaving and reacting to signals (MainMenuLayerLife.cpp)
    void refreshFeaturesOnEntry();
    void connectSignals();
    // If the app was in the background for an hour, enters the lobby again as soon as no popup is open.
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
    // Animates chips that fly from a button to the player's balance. They are added to the node `on`.
    void flyChipsFrom(const engine::Button* button, engine::Node* on);

    // Regular checks (MainMenuLayerChecks.cpp)
    static bool isAnyPopupOpen();
    // Returns whether new chips are still being counted up. Nothing should cover them until then.
    bool areChipsArriving() const;
    bool isBusy() const { return isAnyPopupOpen() || areChipsArriving() || toastTimeLeft > 0; }
    void tellGrownGems(float dt);
    void tellExpiredQuests();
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

    // The bottom bar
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

    // The top bar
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
    // The notification icon on the profile picture.
    engine::Node* profileNotifIcon = nullptr;

    MainMenuScrollView* scrollView = nullptr;
    engine::Node* fuePointer = nullptr;
    ZvTimerControllerNode* secretGiftTimer = nullptr;
    ZvTimerControllerNode* saleTimer = nullptr;

    // Number of fingers that are on the buttons. A tap counts only when the last finger is lifted.
    int touchCounter = 0;
    // Names of the animations that the two icons are playing. An animation that is already playing isn't restarted.
    std::string dailyBonusAnimName;
    std::string secretGiftAnimName;
    bool channelIconShown = false;
    // The sale whose icon is shown. It's owned by the store.
    SaleInAppItemV2* shownSale = nullptr;
    // True if another sale has started, but its icon isn't shown yet.
    bool saleIconStale = false;

    // Automatically generated gems of which the player hasn't been notified yet.
    int64_t grownGems = 0;
    // True if expired quests have paid something, and the player hasn't been notified yet.
    bool hasExpiredQuests = false;
    // Seconds for which the current message stays on the screen. Automatic popups wait until then.
    float toastTimeLeft = 0;
    // The number of chips on the label, which counts up to the balance.
    int64_t shownCoins = 0;
    // Seconds until `shownCoins` reaches the balance, or 0 if it isn't counting.
    float coinCountUpTimeLeft = 0;
    // True if the lobby must check the fame league for a new level or the end of its season. This is necessary after
    // entering the lobby and after each popup, and waits until new chips have been counted up.
    bool fameCheckWaits = true;

    engine::RefPtr<DailyBonusPopup> dailyBonusPopup;
    // The day whose entry bonus the popup shows, or -1 before it opens. Stored because the next day may begin while the
    // popup is open.
    int entryBonusDay = -1;
    // The shop, if it was opened from the news.
    engine::RefPtr<ShopMainPopup> shopPopup;

    // Created each time the player enters the lobby.
    std::vector<Offer> offers;
    int popupsOpened = 0;
    // When the app went to the background, in microseconds of Clock::bootMicros(), or -1 if it's in the foreground.
    int64_t leftAt = -1;
    Interval saleTrigger{5, 10};
    Interval newsDownload{0, 3};
    Interval storeDiscountCheck{0, 5};
    Interval gemTick{0, 1};
    Interval dataTick{0, 10};
    Interval layerTick{2, 3};
    Interval friendRequestTick{0, 300};
    // Seconds since the player collected an entry bonus, or -1.
    float ratePromptTimer = -1;
    bool dailyBonusShown = false;
    bool festiveBonusChecked = false;
    // The chips that the popup of the festive bonus shows, and the time at which the previous festive bonus was
    // collected.
    int64_t festiveBonusChips = 0;
    int64_t lastFestiveBonusTime = -1;
    bool ratePromptDone = false;

    // Own the connections to signals. Those of the first node end when the layer leaves the scene, those of the second
    // one when the layer is destroyed.
    engine::RefPtr<engine::Node> listenersWhileShown;
    engine::RefPtr<engine::Node> listeners;
};
