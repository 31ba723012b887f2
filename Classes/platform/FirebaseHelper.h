#pragma once

#include "app_core/events/Signal.h"
#include "engine/device/Analytics.h"

#include <array>
#include <vector>

enum class ECurrency : int32_t;
enum class EGameId : int32_t;

// The names of the events. What reads them knows these texts.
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

// Tells the analytics service what happens in the game: it listens to the event bus, and turns what it hears into
// events with the state of the moment. Whoever reads them relies on the order of the parameters, too.
class FirebaseHelper {
public:
    // Before anything else of the game exists.
    static FirebaseHelper& getInstance();

    void initializeFirebase();
    // Named by all events but the mini games' own.
    void setLastGamePlayed(EGameId game);

    void logEventsOnSceneChange() const;
    void logEventOnAppRatingDone() const;
    void logPopupOpen(const std::string& popupId, const std::string& property) const;
    void logEventOnPurchase(const std::string& productId, const std::string& orderId) const;
    void logMiniGamePlayed(EGameId game, const std::string& label, int64_t delta1, int64_t delta2) const;
    // Each of some balances of XP once in a player's life.
    void logXPValueReachedEvent(ECurrency currency, int64_t balance) const;
    void logCurrencyValueReachedEvent(ECurrency currency, int64_t balance) const;
    void logPlayAgeSignalStatusChanged(int previousStatus, int currentStatus, int errorCode) const;
    // The screen, with its table and its topmost popup.
    void setCurrentScreenAndClass() const;

    void setPropertyUserId() const;
    void setPropertyClearData() const;
    void setPropertyFacebookLoggedIn(bool loggedIn) const;
    void setPropertyProfilePicId(int pictureId) const;

private:
    using Parameters = std::vector<engine::analytics::Parameter>;

    FirebaseHelper();
    void initSignalConnections();
    // Where the player is and what he has; with the variation that he plays.
    Parameters baseParameters() const;
    Parameters extendedParameters() const;

    EGameId lastGame;
    std::array<ScopedConnection, 8> connections;
};
