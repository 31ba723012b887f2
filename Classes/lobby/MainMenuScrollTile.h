#pragma once

#include "Classes/lobby/EMainMenuCenterButtonType.h"
#include "engine/widgets/Widget.h"

class BuyInSettingsPopup;
class SagaMapLocationInfo;
class UserSagaMapLocationInfo;
enum class EConnectionMode : int32_t;
enum class EGameId : int32_t;
enum class EGameVariation : int32_t;

// A tile of the lobby, and the way from it to a table: is there enough to play with, how much of it goes along, and
// then the table. Other screens open tables the same way. Main thread only.
class MainMenuScrollTile : public engine::Widget {
public:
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
};
