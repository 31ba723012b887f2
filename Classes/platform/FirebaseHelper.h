#pragma once

#include "app_core/events/Signal.h"
#include "engine/device/Analytics.h"

#include <array>
#include <vector>

enum class ECurrency : int32_t;
enum class EGameId : int32_t;

// Names of the analytics events. Reports rely on them, so don't change them.
namespace ZvAnalytics {

inline constexpr const char* kEventSceneChange = "qv_schene_change";
inline constexpr const char* kEventInAppPurchase = "qv_in_app_purchase";
inline constexpr const char* kEventMinigamePlayed = "qv_mini_game_played";
inline constexpr const char* kEventPopupOpen = "qv_popup_open";
inline constexpr const char* kEventPlayAgeSignalStatusChanged = "qv_play_age_signal_status_changed";
inline constexpr const char* kEventAppRatingButtonClicked = "qv_app_rating_button_clicked";
inline constexpr const char* kEventXPValue30ValueReached = "qv_XP_value_30_reached";
inline constexpr const char* kEventXPValue50ValueReached = "qv_XP_value_50_reached";
inline constexpr const char* kEventXPValue100ValueReached = "qv_XP_value_100_reached";
inline constexpr const char* kEventXPValue200ValueReached = "qv_XP_value_200_reached";
inline constexpr const char* kEventXPValue300ValueReached = "qv_XP_value_300_reached";
inline constexpr const char* kEventXPValue400ValueReached = "qv_XP_value_400_reached";
inline constexpr const char* kEventXPValue500ValueReached = "qv_XP_value_500_reached";

} // namespace ZvAnalytics

// Analytics of what happens in the game. It listens to SignalManager, and sends events together with the current state.
// Reports also rely on the order of the parameters.
class FirebaseHelper {
public:
    // Call it before the rest of the game is created.
    static FirebaseHelper& getInstance();

    void initializeFirebase();
    // Sets the game that is named in all events, except those of the mini-games.
    void setLastGamePlayed(EGameId game);

    void logEventsOnSceneChange() const;
    void logEventOnAppRatingDone() const;
    void logPopupOpen(const std::string& popupId, const std::string& property) const;
    void logEventOnPurchase(const std::string& productId, const std::string& orderId) const;
    void logMiniGamePlayed(EGameId game, const std::string& label, int64_t delta1, int64_t delta2) const;
    // Logs an event if the player's XP have reached certain values. Each value is logged once per player.
    void logXPValueReachedEvent(ECurrency currency, int64_t balance) const;
    void logCurrencyValueReachedEvent(ECurrency currency, int64_t balance) const;
    void logPlayAgeSignalStatusChanged(int previousStatus, int currentStatus, int errorCode) const;
    // Logs the current screen, with its table and topmost popup.
    void setCurrentScreenAndClass() const;

    void setPropertyUserId() const;
    void setPropertyClearData() const;
    void setPropertyFacebookLoggedIn(bool loggedIn) const;
    void setPropertyProfilePicId(int pictureId) const;

private:
    using Parameters = std::vector<engine::analytics::Parameter>;

    FirebaseHelper();
    void initSignalConnections();
    // Return the parameters that describe where in the game the player is and what they own. The extended parameters
    // also contain the game variation.
    Parameters baseParameters() const;
    Parameters extendedParameters() const;

    EGameId lastGame;
    std::array<ScopedConnection, 8> connections;
};
