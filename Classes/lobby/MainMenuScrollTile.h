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

// A tile of the lobby, which opens its destination. The static functions open the lobby's popups before a table. Most
// of them call WayToTable. Main thread only.
class MainMenuScrollTile : public engine::Widget {
public:
    using Type = EMainMenuCenterButtonType::Enum;
    using BuyInFn = std::function<void(BuyInSettingsPopup*)>;

    // The locations are null, except for tables of the world tour.
    static void checkBalanceAndShowBuyInPopup(EGameId game, EGameVariation variation, EConnectionMode mode,
                                              const std::shared_ptr<SagaMapLocationInfo>& location,
                                              const std::shared_ptr<UserSagaMapLocationInfo>& userLocation, int unused);
    static void showBuyInPopup(EGameId game, EGameVariation variation, EConnectionMode mode,
                               const std::shared_ptr<SagaMapLocationInfo>& location,
                               const std::shared_ptr<UserSagaMapLocationInfo>& userLocation, int unused);
    // Asks for the buy-in to the table that is set in BaseSceneManager. If the path is empty, uses the default layout.
    // `onOk` is called before the table opens, and may be empty.
    static engine::RefPtr<BuyInSettingsPopup> showBuyInV1(const std::string& csbPath, BuyInFn onOk);
    static void startGame(int64_t chips, int64_t gems);
    // Limits what some players may take to an offline poker table.
    static int64_t applyLimitForTrellanoGameMode(int64_t amount);
    // Callbacks for the other two buy-in popups.
    static void onBuyInPokerDescreteClicked(DiscreteSelectionPopup* popup);
    static void onBuyInSettingV2PopupOKClicked(BuyInSettingsPopupV2* popup);
    // Opens a popup that leads to the shop.
    static void showLowMoneyPopup(const InsufficientBalanceError& error);
    static void checkAndShowSagamapPopup();

    // `image` is a clone of the strip's template. Returns null if it has no button.
    static engine::RefPtr<MainMenuScrollTile> create(const engine::RefPtr<engine::ImageView>& image, Type type);

    void click(engine::Widget* sender, engine::ETouchPhase phase);
    // Shows a larger picture, if there is one. Call it for the first tile in the strip.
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
    // Returns null if the tile already has the panel.
    engine::RefPtr<engine::Node> addEventPanel(const char* name, const char* sceneFile);
    void followPointer();

    Type tileType = EMainMenuCenterButtonType::TRELLANO;
    engine::Button* button = nullptr;
    engine::Node* lockIcon = nullptr;
    engine::Node* notifIcon = nullptr;
    engine::Node* newEventIcon = nullptr;
};
