/*
 * Keeps the player's preferences in the engine's store, with one cache per type in front of it. A
 * getter looks in its cache first and then in the store. The setters for booleans, integers and
 * strings return early if the cache already holds the value; otherwise they update the cache,
 * write to the store and flush it. Integers and strings, including 64-bit numbers, which are saved
 * as text, also go through the security manager, and a OneWrite holds the store meanwhile. The
 * methods further down are shortcuts for single keys, and several of those for times rely on
 * GameClock.
 */
#include "app_core/settings/GameUserPreferences.h"

#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameSpecificUserPrefences.h"
#include "app_core/settings/PreferenceSecurityManager.h"
#include "app_core/text/Utils.h"
#include "engine/store/Store.h"

using namespace GameUserPreferencesKeys;

namespace {

// Returns a reference to the pointer itself, so setInstance() can replace the object. The static
// is created on first use, so the order in which other statics are initialized doesn't matter.
std::unique_ptr<GameUserPreferences>& installed() {
    static std::unique_ptr<GameUserPreferences> instance;
    return instance;
}

// The number of existing OneWrites.
int writesHeld = 0;
// Tasks that wait until the last OneWrite is destroyed.
std::vector<std::function<void()>> waitingForWrite;

// A value that isn't cached doesn't count as held, even if it equals the stored one. Setting a
// preference to its default therefore still writes it when readThrough() has left it out of the
// cache.
template <typename Cache, typename T>
bool holds(const Cache& cache, std::string_view key, const T& value) {
    const auto found = cache.find(key);
    return found != cache.end() && found->second == value;
}

// Returns the cached value, or reads and caches it. A value that equals the default isn't cached, because other callers
// may use another default.
template <typename Cache, typename T, typename Read>
T readThrough(Cache& cache, std::string_view key, const T& defaultValue, Read read) {
    // A cached value takes precedence over whatever default this caller passes.
    const auto found = cache.find(key);
    if (found != cache.end())
        return found->second;
    T value = read(std::string(key), defaultValue);
    // With 5 stored, a caller whose default is 5 leaves the cache empty, while a caller whose
    // default is 0 caches the 5.
    if (value != defaultValue)
        cache.emplace(key, value);
    return value;
}

} // namespace

GameUserPreferences::GameUserPreferences() : securityManager(std::make_unique<PreferenceSecurityManager>(*this)) {}

// Defined here, where PreferenceSecurityManager is a complete type, which the unique_ptr needs to
// delete it.
GameUserPreferences::~GameUserPreferences() = default;

// Creates the preferences if none are installed, so the first call from anywhere is enough to set
// them up.
GameUserPreferences& GameUserPreferences::getInstance() {
    return installed() ? *installed() : GameSpecificUserPrefences::getInstance();
}

bool GameUserPreferences::isInstalled() {
    return installed() != nullptr;
}

// Destroys the object installed before, so references obtained from getInstance() earlier become
// invalid.
void GameUserPreferences::setInstance(std::unique_ptr<GameUserPreferences> instance) {
    installed() = std::move(instance);
}

// OneWrites can be nested. Each one holds the store, and the count tells when the outermost one
// ends.
GameUserPreferences::OneWrite::OneWrite() {
    ++writesHeld;
    engine::store().hold();
}

GameUserPreferences::OneWrite::~OneWrite() {
    // Releases the store before the tasks run, because they are meant to run after the write.
    engine::store().release();
    if (--writesHeld > 0)
        return;
    // Empties the list before running the tasks. A task may set a preference, which creates and
    // destroys another OneWrite; if the list were still full, that destructor would run the same
    // tasks again.
    for (const auto& task : std::exchange(waitingForWrite, {}))
        task();
}

// Runs the task at once if no OneWrite exists. Otherwise the task waits for the outermost one, not
// just for the innermost.
void GameUserPreferences::OneWrite::whenWritten(std::function<void()> task) {
    if (writesHeld > 0)
        waitingForWrite.push_back(std::move(task));
    else
        task();
}

bool GameUserPreferences::getBoolForKey(std::string_view key, bool defaultValue) {
    return readThrough(boolCache, key, defaultValue,
                       [](const std::string& name, bool value) { return engine::store().getBool(name, value); });
}

// Booleans have no shadow value, so a single write is enough and no OneWrite is needed.
void GameUserPreferences::setBoolForKey(std::string_view key, bool value) {
    if (holds(boolCache, key, value))
        return;
    // Needed before the emplace, which would keep an old entry rather than replace it. It also
    // removes the key from the caches of the other types, where it would be out of date.
    forget(key);
    boolCache.emplace(key, value);
    engine::store().setBool(std::string(key), value);
    engine::store().flush();
}

int GameUserPreferences::getIntegerForKey(std::string_view key, int defaultValue) {
    return readThrough(integerCache, key, defaultValue,
                       [](const std::string& name, int value) { return engine::store().getInt(name, value); });
}

// If the cache already holds the value, the shadow value isn't touched either, unlike in
// setInt64ForKey().
void GameUserPreferences::setIntegerForKey(std::string_view key, int value) {
    if (holds(integerCache, key, value))
        return;
    // Holds the store until the shadow value and the preference have both been set, so that they
    // are written together.
    const OneWrite withShadow;
    securityManager->checkAndSetSecureCiphersForInt(key, value);
    forget(key);
    integerCache.emplace(key, value);
    engine::store().setInt(std::string(key), value);
    engine::store().flush();
}

// Counts on from the default if nothing is stored: a default of 0 makes the first call store 1.
// Use the same default as the getter for this key, or the two disagree about the start.
void GameUserPreferences::incrementIntegerForKey(std::string_view key, int defaultValue) {
    setIntegerForKey(key, getIntegerForKey(key, defaultValue) + 1);
}

// 64-bit numbers are saved as decimal text and share the string cache, so 42 is stored as "42".
// The default makes the same trip through text and back.
int64_t GameUserPreferences::getInt64ForKey(std::string_view key, int64_t defaultValue) {
    return Utils::stringToInt64(getStringForKey(key, Utils::int64ToString(defaultValue)));
}

void GameUserPreferences::setInt64ForKey(std::string_view key, int64_t value) {
    // setStringForKey() below creates a nested OneWrite. This outer one keeps the store held until
    // both calls are done.
    const OneWrite withShadow;
    // Also save the shadow value, which reveals if the player edits the stored preference. Do this even if the
    // preference hasn't changed, because its shadow value may be missing.
    securityManager->checkAndSetSecureCiphersForInt64(key, value);
    setStringForKey(key, Utils::int64ToString(value));
}

std::string GameUserPreferences::getStringForKey(std::string_view key, const std::string& defaultValue) {
    return readThrough(stringCache, key, defaultValue, [](const std::string& name, const std::string& value) {
        return engine::store().getString(name, value);
    });
}

// Also does the writing for setInt64ForKey(), so an unchanged 64-bit number stops at the check
// below, after its shadow value has been saved.
void GameUserPreferences::setStringForKey(std::string_view key, const std::string& value) {
    if (holds(stringCache, key, value))
        return;
    const OneWrite withShadow;
    securityManager->checkAndSetSecureCiphersForString(key, value);
    forget(key);
    stringCache.emplace(key, value);
    engine::store().setString(std::string(key), value);
    engine::store().flush();
}

// The list is saved as text with commas, such as "3,5,8", and the parsed numbers are cached so
// that the text is split only once.
std::vector<int64_t> GameUserPreferences::getint64VectorForKey(std::string_view key,
                                                               const std::vector<int64_t>& defaultValue) {
    const auto found = int64VectorCache.find(key);
    if (found != int64VectorCache.end())
        return found->second;
    const std::string text = engine::store().getString(std::string(key));
    // Empty text counts as no stored list. The default isn't cached, so the next caller can pass
    // another one.
    if (text.empty())
        return defaultValue;
    std::vector<int64_t> values;
    for (const std::string& part : Utils::split(text, ','))
        values.push_back(Utils::stringToInt64(part));
    int64VectorCache.emplace(key, values);
    return values;
}

// Lists have no shadow value and aren't compared with the cache, so each call writes to the store.
void GameUserPreferences::setint64VectorForKey(std::string_view key, const std::vector<int64_t>& value) {
    // Sized in advance, because transform assigns to existing elements and doesn't add any.
    std::vector<std::string> texts(value.size());
    std::ranges::transform(value, texts.begin(), Utils::int64ToString);
    forget(key);
    int64VectorCache.emplace(key, value);
    engine::store().setString(std::string(key), Utils::join(texts, ","));
    engine::store().flush();
}

// Leaves the store alone. Call this after the store has been changed by other means than the
// setters, or the getters go on returning the old values.
void GameUserPreferences::clearAllCache() {
    boolCache.clear();
    integerCache.clear();
    stringCache.clear();
    int64VectorCache.clear();
}

// The key must not point into one of the caches, because the setters still use it after the entry
// is gone.
void GameUserPreferences::forget(std::string_view key) {
    // Finds the entry first and erases it by iterator, because erasing directly by string_view
    // needs C++23.
    const auto drop = [&](auto& cache) {
        if (const auto found = cache.find(key); found != cache.end())
            cache.erase(found);
    };
    drop(boolCache);
    drop(integerCache);
    drop(stringCache);
    drop(int64VectorCache);
}

// Works on the store directly, because this object isn't installed yet and the other methods would
// involve the security manager. On the very first launch, both fields stay at -1 while the store
// receives the current version. If that is 120, the next launch reads 120 for both.
void GameUserPreferences::initFromUserDefaults() {
    engine::Store& store = engine::store();
    const int32_t current = AppConfig::Ins().appVersionCode;
    firstLaunchAppVersion = store.getInt(FIRST_APPVERSION, -1);
    if (firstLaunchAppVersion == -1)
        store.setInt(FIRST_APPVERSION, current);
    // Read before the next line overwrites it. In the other order, isFirstLaunchAfterUpgrade()
    // would compare the current version with itself.
    previousLaunchAppVersion = store.getInt(PREV_LAUNCH_APPVERSION, -1);
    store.setInt(PREV_LAUNCH_APPVERSION, current);
    store.flush();
}

// Also true on the very first launch, when the previous version is -1. The answer stays the same
// for the whole run, because the field keeps the value read at the start.
bool GameUserPreferences::isFirstLaunchAfterUpgrade() const {
    return previousLaunchAppVersion < AppConfig::Ins().appVersionCode;
}

int GameUserPreferences::getNumberOfAppLaunch() {
    return getIntegerForKey(NUM_TIMES_APP_LAUNCH, 0);
}

void GameUserPreferences::incrementAppLaunch() {
    incrementIntegerForKey(NUM_TIMES_APP_LAUNCH, 0);
}

int GameUserPreferences::getNumberOfMainMenuVisits() {
    return getIntegerForKey(NUM_MAIN_MENU_VISITS, 0);
}

void GameUserPreferences::incrementNumberOfMainMenuVisits() {
    incrementIntegerForKey(NUM_MAIN_MENU_VISITS, 0);
}

int GameUserPreferences::getNumberOfFriends() {
    return getIntegerForKey(NUM_FRIENDS, 0);
}

// Setting the same number again costs no write once it's cached.
void GameUserPreferences::setNumberOfFriends(int count) {
    setIntegerForKey(NUM_FRIENDS, count);
}

int64_t GameUserPreferences::getFirstLaunchServerTimeStamp() {
    return GameClock::getMoment(FIRST_LAUNCH_SERVER_TIMESTAMP);
}

void GameUserPreferences::setFirstLaunchServerTimeStamp(int64_t seconds) {
    setInt64ForKey(FIRST_LAUNCH_SERVER_TIMESTAMP, seconds);
}

// Keeps the earliest known time: once a time is stored, later calls change nothing. Values below 1
// are ignored, which covers the -1 that AppConfig returns while the server's time is unknown.
void GameUserPreferences::checkAndSetFirstLaunchServerTimeStamp(int64_t seconds) {
    if (seconds >= 1 && getFirstLaunchServerTimeStamp() < 0)
        setFirstLaunchServerTimeStamp(seconds);
}

bool GameUserPreferences::getIsUserPayer() {
    return getBoolForKey(IS_USER_PAYER, false);
}

void GameUserPreferences::setIsUserPayer(bool payer) {
    setBoolForKey(IS_USER_PAYER, payer);
}

int64_t GameUserPreferences::getLifeTimeMaxCoinBalance() {
    return getInt64ForKey(LF_MAX_COIN_BALANCE, 0);
}

// The stored maximum only rises: balances of 500, 300 and 800 leave 500, 500 and 800. With the
// default of 0, a balance of 0 or less isn't stored.
void GameUserPreferences::checkAndSetLifeTimeMaxCoinBalance(int64_t balance) {
    if (getLifeTimeMaxCoinBalance() < balance)
        setInt64ForKey(LF_MAX_COIN_BALANCE, balance);
}

// The default of 0 makes a player who hasn't been prompted look like one who was prompted very
// long ago.
int64_t GameUserPreferences::getLastRatingPromptTime() {
    return GameClock::getMoment(LAST_RATING_PROMPT_TIME, 0);
}

void GameUserPreferences::setLastRatingPromptTime() {
    GameClock::setMomentToNow(LAST_RATING_PROMPT_TIME);
}

// The shift is in seconds. AppConfig::getCurrentServerTimeMs() adds it only while the QA interface
// is enabled, so a stored shift has no effect on that clock otherwise.
int64_t GameUserPreferences::getDebuggingServerTimeShift() {
    return getInt64ForKey(CLIENT_DEBUGGING_TRICKS_SERVER_TIME_SHIFT_SECONDS, 0);
}

// Shifts add up: two calls with 3600 move the clock by 7200 seconds. A negative number moves it
// back.
void GameUserPreferences::incrementDebuggingServerTimeShift(int64_t seconds) {
    setInt64ForKey(CLIENT_DEBUGGING_TRICKS_SERVER_TIME_SHIFT_SECONDS, getDebuggingServerTimeShift() + seconds);
}

int64_t GameUserPreferences::getPreviousMainMenuVisitTimeStamp() {
    return GameClock::getMoment(PREV_MAINMENU_VISIT_TIME);
}

// Call getTimeFromLastMainMenuVisit() before this if the time since the previous visit is needed,
// because this starts the measurement anew.
void GameUserPreferences::setPreviousMainMenuVisitTimeToNow() {
    GameClock::setMomentToNow(PREV_MAINMENU_VISIT_TIME);
}

int64_t GameUserPreferences::getTimeFromLastMainMenuVisit() {
    return GameClock::secondsSince(PREV_MAINMENU_VISIT_TIME);
}

int64_t GameUserPreferences::getPreviousSaleDownloadInitTimeStamp() {
    return GameClock::getMoment(ALL_SALE_ASSET_DOWNLOAD_INIT_TIMESTAMP);
}

void GameUserPreferences::setPreviousSaleDownloadInitTimeToNow() {
    GameClock::setMomentToNow(ALL_SALE_ASSET_DOWNLOAD_INIT_TIMESTAMP);
}

// Measures from the last setPreviousSaleDownloadInitTimeToNow(), so ask before calling that again.
int64_t GameUserPreferences::getTimeFromLastSaleDownloadInit() {
    return GameClock::secondsSince(ALL_SALE_ASSET_DOWNLOAD_INIT_TIMESTAMP);
}

bool GameUserPreferences::isFriendRequestSectionNotificationPending() {
    return getBoolForKey(FRIEND_REQUEST_NOTIF_PENDING, false);
}

void GameUserPreferences::setFriendRequestSectionNotificationPending(bool pending) {
    setBoolForKey(FRIEND_REQUEST_NOTIF_PENDING, pending);
}

bool GameUserPreferences::isFriendSectionNotificationPending() {
    return getBoolForKey(FRIEND_SECTION_NOTIF_PENDING, false);
}

void GameUserPreferences::setFriendSectionNotificationPending(bool pending) {
    setBoolForKey(FRIEND_SECTION_NOTIF_PENDING, pending);
}

bool GameUserPreferences::didClearData() {
    return getBoolForKey(DID_CLEAR_DATA, false);
}

// The flag can only be switched on here. Passing false leaves it as it is, and a flag that is
// already set isn't written again.
void GameUserPreferences::checkAndSetClearDataFlag(bool cleared) {
    if (cleared && !didClearData())
        setBoolForKey(DID_CLEAR_DATA, true);
}

int GameUserPreferences::getNumberOfTimesSagamapPopupSeen() {
    return getIntegerForKey(NUM_SAGAMAP_MAIN_POPUP_SEEN, 0);
}

void GameUserPreferences::incrementNumOfTimesSagamapPopupSeen() {
    incrementIntegerForKey(NUM_SAGAMAP_MAIN_POPUP_SEEN, 0);
}

bool GameUserPreferences::getHasSeenSagaMapIntro() {
    return getBoolForKey(HAS_SEEN_SAGAMAP_INTRO, false);
}

void GameUserPreferences::setHasSeenSagaMapIntro() {
    setBoolForKey(HAS_SEEN_SAGAMAP_INTRO, true);
}

bool GameUserPreferences::getIsFacebookLoginRewardCollected() {
    return getBoolForKey(KEY_FACEBOOK_LOGIN_PRIZE_RECEIVED, false);
}

void GameUserPreferences::setIsFacebookLoginRewardCollected(bool collected) {
    setBoolForKey(KEY_FACEBOOK_LOGIN_PRIZE_RECEIVED, collected);
}

// Returns -1 until a value has been stored, which keeps that case distinct from a stored 0.
int64_t GameUserPreferences::getLastXPFacebookPromoShown() {
    return getInt64ForKey(KEY_LAST_XP_FACEBOOK_LOGIN_PROMOTION_POPUP_SHOWN, -1);
}

void GameUserPreferences::setLastXPFacebookPromoShown(int64_t value) {
    setInt64ForKey(KEY_LAST_XP_FACEBOOK_LOGIN_PROMOTION_POPUP_SHOWN, value);
}

int64_t GameUserPreferences::getLastXPValueForWhichFireBaseEventSent() {
    return getInt64ForKey(KEY_LAST_XP_VALUE_FOR_WHICH_FIRE_BASE_EVENT_SENT, -1);
}

void GameUserPreferences::setLastXPValueForWhichFireBaseEventSent(int64_t value) {
    setInt64ForKey(KEY_LAST_XP_VALUE_FOR_WHICH_FIRE_BASE_EVENT_SENT, value);
}

// Reads the plain number without going through GameClock, and returns -1 if no fetch has been
// recorded.
int64_t GameUserPreferences::getLastFacebookFriendFetchTime() {
    return getInt64ForKey(KEY_LAST_FACEBOOK_FRIEND_FETCH_TIME, -1);
}

void GameUserPreferences::setLastFacebookFriendFetchTime(int64_t value) {
    setInt64ForKey(KEY_LAST_FACEBOOK_FRIEND_FETCH_TIME, value);
}

// -1 means that no ID has been stored, so test for it before comparing user IDs.
int64_t GameUserPreferences::getMinUserIdForLimitingOfflineModeBuyin() {
    return getInt64ForKey(MIN_USER_ID_FOR_LIMITING_OFFLINE_MODE_BUYIN, -1);
}

void GameUserPreferences::setMinUserIdForLimitingOfflineModeBuyin(int64_t userId) {
    setInt64ForKey(MIN_USER_ID_FOR_LIMITING_OFFLINE_MODE_BUYIN, userId);
}

// -1 means that no maximum has been stored. Compared directly with an amount, it would look like a
// limit below every buy-in.
int64_t GameUserPreferences::getOfflineModeMaxBuyin() {
    return getInt64ForKey(OFFLINE_MODE_MAX_BUYIN, -1);
}

void GameUserPreferences::setOfflineModeMaxBuyin(int64_t amount) {
    setInt64ForKey(OFFLINE_MODE_MAX_BUYIN, amount);
}
