/*
 * Turns game signals and direct calls into analytics events and user properties. The single
 * instance connects to SignalManager in its constructor, so signals raised before the first
 * getInstance() call aren't logged. Events for scene changes, app ratings, popups and purchases
 * share the list from baseParameters(), which reads the scene, wallet, world tour and preferences
 * at the moment of logging; only the last game is remembered here, in lastGame. Popups and
 * purchases use the longer list of extendedParameters() and add their own values to it. XP events
 * carry no parameters and rely on a stored preference to avoid repeats.
 */
#include "Classes/platform/FirebaseHelper.h"

#include "Classes/platform/FacebookHelper.h"
#include "Classes/ui/popups/GameSpecificPopupIDConverter.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/account/EAgeSignalsVerificationStatus.h"
#include "app_core/account/EPlayAgeSignalErrorCode.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/wallet/UserCurrencyManager.h"

namespace analytics = engine::analytics;
using analytics::Parameter;

namespace {

// XP balances that are logged when a player reaches them, with the names of their events. In ascending order.
constexpr std::pair<int64_t, const char*> thresholds[] = {
    {30, ZvAnalytics::kEventXPValue30ValueReached},   {50, ZvAnalytics::kEventXPValue50ValueReached},
    {100, ZvAnalytics::kEventXPValue100ValueReached}, {200, ZvAnalytics::kEventXPValue200ValueReached},
    {300, ZvAnalytics::kEventXPValue300ValueReached}, {400, ZvAnalytics::kEventXPValue400ValueReached},
    {500, ZvAnalytics::kEventXPValue500ValueReached},
};

std::string nameOfScene(int scene) {
    return ESceneEnum_toAnalyticsString(scene);
}

// Returns the id of the player's place on the world tour, or -1 if they aren't on the tour.
int64_t locationId() {
    return SagaMapManager::getInstance().currentLocationId;
}

// Returns the player's points at their place on the world tour, or -1 if they have no record there.
int64_t locationPoints() {
    const auto info = UserSagaMapLocationManager::getInstance().getUserSagaMapLocationInfo(locationId());
    return info ? info->pointsCollected : -1;
}

Parameter currentScene() {
    return {"qv_current_scene", nameOfScene(BaseSceneManager::getInst()->getCurrentScene())};
}

Parameter gameId(EGameId game) {
    return {"qv_game_id", EGameId_toString(game)};
}

Parameter coinBalance() {
    return {"qv_total_coin_balance", UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN)};
}

Parameter numberOfLaunches() {
    return {"qv_num_of_app_launches", int64_t{GameUserPreferences::Inst().getNumberOfAppLaunch()}};
}

// A status without a name comes back as "ENUM_NOT_DEFINED". Its number is put into the text then,
// so that different unknown statuses stay apart in the reports: an unnamed 42 becomes
// "UNRECOGNIZED_STATUS_42".
std::string nameOfAgeStatus(int status) {
    const std::string name = EAgeSignalsVerificationStatus_toString(EAgeSignalsVerificationStatus{status});
    return name == "ENUM_NOT_DEFINED" ? "UNRECOGNIZED_STATUS_" + std::to_string(status) : name;
}

// Works like nameOfAgeStatus(), but here an unnamed code is recognised by an empty name. The two
// checks can't be swapped, or unknown numbers would miss their fallback.
std::string nameOfAgeError(int code) {
    const std::string name = EPlayAgeSignalErrorCode_toString(EPlayAgeSignalErrorCode{code});
    return name.empty() ? "UNRECOGNIZED_ERROR_" + std::to_string(code) : name;
}

} // namespace

FirebaseHelper& FirebaseHelper::getInstance() {
    static FirebaseHelper instance;
    return instance;
}

// Until the first setLastGamePlayed(), events that name the last game carry the name of INVALID.
FirebaseHelper::FirebaseHelper() : lastGame(EGameId::INVALID) {
    initSignalConnections();
}

void FirebaseHelper::initializeFirebase() {
    analytics::start();
}

void FirebaseHelper::initSignalConnections() {
    // Login and logout share this handler. It asks FacebookHelper for the state instead of
    // deriving it from the signal, so the property follows what the helper reports at that moment.
    const auto tellLogin = [this] { setPropertyFacebookLoggedIn(FacebookHelper::Ins().isLoggedIn()); };
    // The array in the header has exactly eight places, one for each connection here, so another
    // handler needs a larger array.
    connections = {
        SignalManager::onUserCreateOnServer.connect([this](int64_t, int64_t, bool) {
            setPropertyUserId();
            setPropertyClearData();
        }),
        SignalManager::onFacebookLogin.connect(tellLogin),
        SignalManager::onFacebookLogout.connect(tellLogin),
        SignalManager::analytics_logPopupOpen.connect(
            [this](const std::string& popupId, const std::string& property) { logPopupOpen(popupId, property); }),
        SignalManager::analytics_logInAppPurchase.connect(
            [this](const std::string& productId, const std::string& orderId) {
                logEventOnPurchase(productId, orderId);
            }),
        SignalManager::analytics_logCurrentScreenAndClassChange.connect([this] { setCurrentScreenAndClass(); }),
        SignalManager::analytics_logEventOnAppRatingButtonClick.connect([this] { logEventOnAppRatingDone(); }),
        SignalManager::currencyBalanceChangedSignal.connect(
            [this](ECurrency currency, int64_t, int64_t balance, int, int, ECurrencySource, int64_t) {
                // This runs for changes of other currencies too; logXPValueReachedEvent() drops
                // those that aren't XP.
                logXPValueReachedEvent(currency, balance);
            }),
    };
}

void FirebaseHelper::setLastGamePlayed(EGameId game) {
    lastGame = game;
}

FirebaseHelper::Parameters FirebaseHelper::baseParameters() const {
    BaseSceneManager& scenes = *BaseSceneManager::getInst();
    return {
        currentScene(),
        {"qv_prev_scene", nameOfScene(scenes.getPreviousScene())},
        gameId(lastGame),
        {"qv_connection_mode", EConnectionMode_toAnalticsString(scenes.getCurrentConnectionMode())},
        coinBalance(),
        {"qv_ingame_coin_balance", UserCurrencyManager::getInstance().getInGameCurrency(ECurrency::COIN)},
        {"qv_location_id", locationId()},
        {"qv_travel_points", locationPoints()},
        numberOfLaunches(),
    };
}

FirebaseHelper::Parameters FirebaseHelper::extendedParameters() const {
    Parameters parameters = baseParameters();
    // The variation goes directly behind qv_game_id, which moves the later parameters by one
    // place: qv_connection_mode is fourth in the base list and fifth here. The search relies on
    // baseParameters() containing qv_game_id; without it, game + 1 would point past the end.
    const auto game = std::ranges::find(parameters, "qv_game_id", &Parameter::first);
    parameters.insert(game + 1, {"qv_game_variation_id",
                                 EGameVariation_toString(BaseSceneManager::getInst()->getCurrentGameVariation())});
    return parameters;
}

void FirebaseHelper::logEventsOnSceneChange() const {
    analytics::event(ZvAnalytics::kEventSceneChange, baseParameters());
}

void FirebaseHelper::logEventOnAppRatingDone() const {
    analytics::event(ZvAnalytics::kEventAppRatingButtonClicked, baseParameters());
}

// The popup's own values come last, as parameters 11 and 12 behind the ten of
// extendedParameters().
void FirebaseHelper::logPopupOpen(const std::string& popupId, const std::string& property) const {
    Parameters parameters = extendedParameters();
    parameters.emplace_back("qv_popup_id", popupId);
    parameters.emplace_back("qv_popup_prop1", property);
    analytics::event(ZvAnalytics::kEventPopupOpen, parameters);
}

void FirebaseHelper::logEventOnPurchase(const std::string& productId, const std::string& orderId) const {
    // Here the event's own values come first, unlike in logPopupOpen(), so the common parameters
    // are appended behind them. They can be moved because the list is a temporary that lives until
    // the loop ends.
    Parameters parameters{{"qv_inapp_product_id", productId}, {"qv_inapp_order_id", orderId}};
    for (Parameter& parameter : extendedParameters())
        parameters.push_back(std::move(parameter));
    analytics::event(ZvAnalytics::kEventInAppPurchase, parameters);
}

// Names the game that is passed in, not lastGame, and sends a short list of five parameters
// instead of the common one.
void FirebaseHelper::logMiniGamePlayed(EGameId game, const std::string&, int64_t delta1, int64_t delta2) const {
    analytics::event(ZvAnalytics::kEventMinigamePlayed, {{"qv_delta_currency1", delta1},
                                                         {"qv_delta_currency2", delta2},
                                                         gameId(game),
                                                         coinBalance(),
                                                         numberOfLaunches()});
}

// Sends an event for each threshold above the last logged one, up to the balance, so a jump over
// several values logs them all. With 30 stored and a balance of 250, the events for 50, 100 and
// 200 are sent and 200 is stored. If the XP then fall to 90 and rise to 250 again, nothing is
// sent.
void FirebaseHelper::logXPValueReachedEvent(ECurrency currency, int64_t balance) const {
    if (currency != ECurrency::XP)
        return;
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    // Log each value once per player. Players who have cleared their data reach all values again, so log nothing for
    // them.
    if (preferences.didClearData())
        return;
    const int64_t last = preferences.getLastXPValueForWhichFireBaseEventSent();
    int64_t reached = last;
    // This needs the ascending order: `reached` takes the value of the last match, which is then
    // the highest. In another order a lower value could be stored, and higher ones would be logged
    // again.
    for (const auto& [value, event] : thresholds) {
        if (last >= value || value > balance)
            continue;
        analytics::event(event);
        reached = value;
    }
    if (reached != last)
        preferences.setLastXPValueForWhichFireBaseEventSent(reached);
}

void FirebaseHelper::logCurrencyValueReachedEvent(ECurrency currency, int64_t balance) const {
    logXPValueReachedEvent(currency, balance);
}

// Each status and the error are sent twice, as a name and as the raw number in the parameter
// ending in "_id". The names pass through the fallbacks above, so a value that the enums don't
// know still gives a usable text.
void FirebaseHelper::logPlayAgeSignalStatusChanged(int previousStatus, int currentStatus, int errorCode) const {
    analytics::event(ZvAnalytics::kEventPlayAgeSignalStatusChanged,
                     {{"qv_prev_age_status", nameOfAgeStatus(previousStatus)},
                      {"qv_current_age_status", nameOfAgeStatus(currentStatus)},
                      {"qv_age_signal_error", nameOfAgeError(errorCode)},
                      {"qv_prev_age_status_id", int64_t{previousStatus}},
                      {"qv_current_age_status_id", int64_t{currentStatus}},
                      {"qv_age_signal_error_id", int64_t{errorCode}},
                      currentScene(),
                      numberOfLaunches()});
}

// The name is built in steps: the scene, then the game and connection mode, then the world tour.
// The class is the same text plus the topmost popup, so opening a popup changes screen_class but
// not screen_name. With scene S, game G, mode M, a place on the tour and popup P, the name is
// "S_G_M_sagamap" and the class "S_G_M_sagamap_P".
void FirebaseHelper::setCurrentScreenAndClass() const {
    BaseSceneManager& scenes = *BaseSceneManager::getInst();
    std::string screen = nameOfScene(scenes.getCurrentScene());
    const EGameId game = scenes.getCurrentGameId();
    // Ids below 1 don't count as a game here, and the connection mode is left out with them.
    if (static_cast<int32_t>(game) >= 1)
        screen +=
            "_" + EGameId_toString(game) + "_" + EConnectionMode_toAnalticsString(scenes.getCurrentConnectionMode());
    // Location 0 counts as a place on the tour; negative ids, such as -1, don't.
    if (locationId() >= 0)
        screen += "_sagamap";
    std::string screenClass = screen;
    const PopupManager* popups = PopupManager::getInstance();
    if (popups && popups->getTopPopup())
        screenClass += "_" + GameSpecificPopupIDConverter::getInstance()->convertToString(popups->getTopPopupID());
    analytics::event("screen_view", {{"screen_name", screen}, {"screen_class", screenClass}});
}

void FirebaseHelper::setPropertyUserId() const {
    analytics::userProperty("qv_p_user_id", std::to_string(UserDetailManager::localUserId()));
}

void FirebaseHelper::setPropertyClearData() const {
    analytics::userProperty("qv_p_cleardata", GameUserPreferences::Inst().didClearData() ? "1" : "0");
}

// The flag is sent as "true" or "false", while qv_p_cleardata uses "1" and "0". Keep each format,
// or one property would hold two spellings of the same state.
void FirebaseHelper::setPropertyFacebookLoggedIn(bool loggedIn) const {
    analytics::userProperty("qv_p_is_fb_logged_in", loggedIn ? "true" : "false");
}

void FirebaseHelper::setPropertyProfilePicId(int pictureId) const {
    analytics::userProperty("qv_p_profile_pic_id", std::to_string(pictureId));
}
