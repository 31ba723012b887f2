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

// A tile of the lobby, which leads to its destination, and the lobby's questions before a table; the way itself is
// WayToTable. Main thread only.
class MainMenuScrollTile : public engine::Widget {
public:
    using Type = EMainMenuCenterButtonType::Enum;
    using BuyInFn = std::function<void(BuyInSettingsPopup*)>;

    // The locations are null except for a table of the world tour.
    static void checkBalanceAndShowBuyInPopup(EGameId game, EGameVariation variation, EConnectionMode mode,
                                              const std::shared_ptr<SagaMapLocationInfo>& location,
                                              const std::shared_ptr<UserSagaMapLocationInfo>& userLocation, int unused);
    static void showBuyInPopup(EGameId game, EGameVariation variation, EConnectionMode mode,
                               const std::shared_ptr<SagaMapLocationInfo>& location,
                               const std::shared_ptr<UserSagaMapLocationInfo>& userLocation, int unused);
    // For the table that the scene manager has in mind. An empty path takes the usual layout; the callback comes
    // before the table opens and may be empty.
    static engine::RefPtr<BuyInSettingsPopup> showBuyInV1(const std::string& csbPath, BuyInFn onOk);
    static void startGame(int64_t chips, int64_t gems);
    // Some players may take only so much to an offline poker table.
    static int64_t applyLimitForTrellanoGameMode(int64_t amount);
    // What the other two buy-in popups answer to.
    static void onBuyInPokerDescreteClicked(DiscreteSelectionPopup* popup);
    static void onBuyInSettingV2PopupOKClicked(BuyInSettingsPopupV2* popup);
    // Leads to the shop.
    static void showLowMoneyPopup(const InsufficientBalanceError& error);
    static void checkAndShowSagamapPopup();

    // From a clone of the strip's template; null without its button.
    static engine::RefPtr<MainMenuScrollTile> create(const engine::RefPtr<engine::ImageView>& image, Type type);

    void click(engine::Widget* sender, engine::ETouchPhase phase);
    // The first one of the strip has a larger picture, if its game has one.
    void takeTheLead();
    void refreshUI();
    void checkAndShowNotifIcon();
    // Events fill their tiles with panels of their own.
    void checkAndUpdateSagaMapUI();
    void checkAndUpdateSitNGoEventUI();
    void checkAndUpdateMiniGameEventUI();

private:
    bool initWithImage(const engine::RefPtr<engine::ImageView>& image, Type type);
    void showPicture(const std::string& path);
    // Null when the tile has it already.
    engine::RefPtr<engine::Node> addEventPanel(const char* name, const char* sceneFile);
    void followPointer();

    Type tileType = EMainMenuCenterButtonType::TRELLANO;
    engine::Button* button = nullptr;
    engine::Node* lockIcon = nullptr;
    engine::Node* notifIcon = nullptr;
    engine::Node* newEventIcon = nullptr;
};
