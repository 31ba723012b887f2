#pragma once

#include "Classes/lobby/EMainMenuCenterButtonType.h"
#include "engine/widgets/Widget.h"

class BuyInSettingsPopup;
class BuyInSettingsPopupV2;
class DiscreteSelectionPopup;
class SagaMapLocationInfo;
class UserSagaMapLocationInfo;
struct InsufficientBalanceError;
enum class EConnectionMode : int32_t;
enum class EGameId : int32_t;
enum class EGameVariation : int32_t;
namespace engine {
class Button;
class ImageView;
} // namespace engine

// A tile of the lobby. A tap on it opens its game or event. The static functions open the popups that the lobby shows
// before a table. Most of them call WayToTable. Main thread only.
class MainMenuScrollTile : public engine::Widget {
public:
    using Type = EMainMenuCenterButtonType::Enum;
    using BuyInFn = std::function<void(BuyInSettingsPopup*)>;

    // Open the popup in which the player chooses the chips for a table. The first function opens the low-money popup
    // instead if the player has too few for any table. `location` and `userLocation` are null, except for tables of the
    // world tour.
    static void checkBalanceAndShowBuyInPopup(EGameId game, EGameVariation variation, EConnectionMode mode,
                                              const std::shared_ptr<SagaMapLocationInfo>& location,
                                              const std::shared_ptr<UserSagaMapLocationInfo>& userLocation, int unused);
    static void showBuyInPopup(EGameId game, EGameVariation variation, EConnectionMode mode,
                               const std::shared_ptr<SagaMapLocationInfo>& location,
                               const std::shared_ptr<UserSagaMapLocationInfo>& userLocation, int unused);
    // Opens the buy-in popup for the table that is selected in BaseSceneManager. `csbPath` is the popup's scene file,
    // or empty for the usual one. `onOk` is called before the table opens, and may be empty.
    static engine::RefPtr<BuyInSettingsPopup> showBuyInV1(const std::string& csbPath, BuyInFn onOk);
    static void startGame(int64_t chips, int64_t gems);
    // Some players may take only a limited amount to an offline poker table. Returns the amount, reduced to this limit.
    static int64_t applyLimitForTrellanoGameMode(int64_t amount);
    // Called when the player closes a DiscreteSelectionPopup or a BuyInSettingsPopupV2. The game uses neither.
    static void onBuyInPokerDescreteClicked(DiscreteSelectionPopup* popup);
    static void onBuyInSettingV2PopupOKClicked(BuyInSettingsPopupV2* popup);
    // Tells the player that they have too few chips, in a popup that leads to the shop.
    static void showLowMoneyPopup(const InsufficientBalanceError& error);
    static void checkAndShowSagamapPopup();

    // Creates a tile from `image`, a copy of the template in the scene file. Returns null if `image` has no button.
    static engine::RefPtr<MainMenuScrollTile> create(const engine::RefPtr<engine::ImageView>& image, Type type);

    void click(engine::Widget* sender, engine::ETouchPhase phase);
    // Shows a larger picture on this tile, if there is one. Call it for the first tile in the lobby.
    void takeTheLead();
    void refreshUI();
    void checkAndShowNotifIcon();
    // Add the panels that events show on their tiles.
    void checkAndUpdateSagaMapUI();
    void checkAndUpdateSitNGoEventUI();
    void checkAndUpdateMiniGameEventUI();

private:
    bool initWithImage(const engine::RefPtr<engine::ImageView>& image, Type type);
    void showPicture(const std::string& path);
    // Adds an event's panel to the tile. Returns null if the tile already has it.
    engine::RefPtr<engine::Node> addEventPanel(const char* name, const char* sceneFile);
    void followPointer();

    Type tileType = EMainMenuCenterButtonType::TRELLANO;
    engine::Button* button = nullptr;
    engine::Node* lockIcon = nullptr;
    engine::Node* notifIcon = nullptr;
    engine::Node* newEventIcon = nullptr;
};
