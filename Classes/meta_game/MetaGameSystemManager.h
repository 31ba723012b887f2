#pragma once

#include "app_core/events/Signal.h"
#include "app_core/wallet/GenericPrize.h"

class BestFiveCardsMiniGameConfig;
class FutureEvent;
class GenericPrizeValidator;
class InAppItemV2;
class MatchCardsMiniGameConfig;
class MetaGameKeyPurchaseOffer;
class MetaGamePurchaseLevel;
class MetaGameSystemConfig;
class PokerBlitzMiniGameConfig;
enum class ECurrencySource : int32_t;
enum class EGameId : int32_t;

// Trophy points earned in a game, with the player's points before it, the number needed for a trophy, and the end of
// their event.
struct TrophyPoints {
    int64_t before = 0;
    int64_t earned = 0;
    int64_t perTrophy = 0;
    int64_t eventEnd = 0;
};

// The mini-game event. Pots won at the tables earn key points, which add up to keys. A key pays for one game, and games
// earn trophy points, which add up to trophies. Keys and points expire when the event ends. While no event is running,
// most getters return 0, false or nothing. Main thread only.
class MetaGameSystemManager {
public:
    static MetaGameSystemManager& getInstance();

    // Reads the downloaded configuration. In the next frame, adds free keys and other pending ones, and emits
    // SignalManager::onParsingCDNConfigJsonFile.
    void parseCDNConfigJsonFile();
    // Returns whether an event is running for this player.
    bool sanityCheck() const;
    bool isAActiveMiniGameConfig(EGameId game) const;
    // Returns whether an event is running and its game is configured correctly.
    bool canPlayActiveGame() const;
    // Return null if the configuration lacks the game. They also work while no event is running.
    std::shared_ptr<MatchCardsMiniGameConfig> getMatchCardsMiniGameConfig() const;
    std::shared_ptr<BestFiveCardsMiniGameConfig> getBestFiveCardsMiniGameConfig() const;
    std::shared_ptr<PokerBlitzMiniGameConfig> getPokerBlitzMiniGameConfig() const;

    // Keys
    int64_t getNumOfUserKeys() const;
    // Adds `change` to the keys of the trophy's event. The number of keys never becomes negative.
    void addOrDeductUserKeys(int32_t collectableId, int64_t change, int64_t expirySeconds);
    void addFreeKeysAtStart();
    // Returns false shortly before the event ends, when there is no time left to use new keys. Keys that are paid for
    // then are kept for the next event.
    bool canTakeBoughtKeys() const;
    // Stores what an offer contains. Call it before the player pays for it. They will get exactly this offer, even if
    // another event is running when the order arrives.
    void noteOffer(const MetaGameKeyPurchaseOffer& offer) const;
    // Takes a key for the game that starts now, if the player has one.
    void takeKeyForGame();
    // Uses up the key that was taken for the running game. Call it when the game ends or the player quits it. If it's
    // never called, the app was killed during the game, so the next start returns the key, but not twice in a row.
    void spendKey();
    // Gives back the key that was taken for a game, because the game couldn't start.
    void returnKey();
    int64_t getSingleKeyUserProgress() const;
    int64_t getPointsRequiredForSingleKey() const;
    void increseSingleKeyProgressOnWinning(ECurrencySource source, int64_t chips);
    int64_t getKeyPointsFromKeyPointsTable(ECurrencySource source, int64_t chips) const;
    void increaseSingleKeyProgress(int32_t collectableId, int64_t points, int64_t expirySeconds);

    // Trophies
    int64_t getTrophyPointsRequiredForTrophy(int32_t collectableId) const;
    int64_t getUserProgressForTrophy(int32_t collectableId) const;
    // Adds the points of a game. They win one trophy at most, and any points beyond it are lost.
    void increaseUserProgressForTrophy(int64_t points);
    // Credits the trophy points and prizes of a game and spends its key, atomically.
    TrophyPoints creditGame(int64_t points, const GenericPrize::Prizes& prizes, ECurrencySource source);
    // Returns how many trophies the player has won. Also returns 0 if it's another player whose profile hasn't been
    // fetched yet.
    int64_t getNumOfTrophiesWon(int64_t userId, int32_t collectableId) const;
    int64_t getNumOfTrophiesWonFromPreferences(int32_t collectableId) const;
    void setNumOfTrophiesWonInPreferences(int32_t collectableId, int64_t count);
    void incrementNumOfTrophiesWon(int32_t collectableId);
    static std::string getPreferenceKeyForTrophyWon(int32_t collectableId);

    // Purchases
    std::vector<std::shared_ptr<MetaGameKeyPurchaseOffer>> getMetaGameKeyPurchaseOffers() const;
    std::shared_ptr<MetaGameKeyPurchaseOffer> getPurchaseOfferFromProductId(const std::string& productId) const;
    std::shared_ptr<MetaGamePurchaseLevel> getPurchaseLevelFromProductId(const std::string& productId) const;
    std::shared_ptr<MetaGamePurchaseLevel> getPurchaseLevelFromId(int32_t id) const;
    // Returns the store's product for the next level in the series of offers. That's the level after the one that was
    // bought last, or the highest level again. If the last purchase wasn't a level, it's the first one.
    InAppItemV2* getCurrentInAppItem() const;
    // Extra time for the mini-game Zeviv Udazo that was bought but not used yet. A game takes it when its time runs
    // out.
    bool hasExtraTime() const;
    bool takeExtraTime();

    // isNewInEvent() returns true if the player hasn't seen something in this event yet, such as a tutorial.
    // markSeenInEvent() stores that they have. `seenType` says what it is, and is one of FutureEventTypes.
    bool isNewInEvent(int32_t seenType) const;
    void markSeenInEvent(int32_t seenType);

    // Pictures and names of the event
    std::string getTileImagePath() const;
    std::string getTrophyPointIconImagePath() const;
    std::string getKeyIconImagePath() const;
    std::string getCardBgImagePath() const;
    std::string getBuyInBgAImagePath() const;
    std::string getBuyInBgBImagePath() const;
    std::string getPodiumImagePath() const;
    std::string getTrophyGlowImagePath() const;
    std::string getMainHolderImagePath() const;
    std::string getKeyHolderImagePath() const;
    std::string getCloseBtnImagePath() const;
    std::string getMainHolderBlurrImagePath() const;
    std::string getGameNameImagePath() const;
    std::string getEventTitle() const;
    std::string getEventSubTitle() const;
    std::string getTrophyPointsSingularLabel() const;
    std::string getTrophyPointsPluralLabel() const;
    std::string getActiveMiniGameName() const;

    // Returns true once all pictures of the event are downloaded. Starts the download of the trophy's picture if
    // necessary.
    bool shouldShowTileOnDashboard() const;
    // If the tile can't be shown only because the trophy's picture is missing, returns the path of that picture.
    // Otherwise returns an empty string.
    std::string getAwaitedTrophyImage() const;
    bool doesTrophyFileExists() const;
    void downloadTrophyImage() const;

    // Null until a configuration has been read. Not reset when the event ends.
    std::shared_ptr<MetaGameSystemConfig> config;
    std::shared_ptr<GenericPrizeValidator> prizeValidator;

private:
    MetaGameSystemManager();
    void initSignalConnections();
    void onPurchase(const std::string& productId);
    // Returns the offer passed to noteOffer(), otherwise the one in the event's shop, or null if there is neither.
    std::shared_ptr<MetaGameKeyPurchaseOffer> getPaidOffer(const std::string& productId) const;
    // Adds the keys that were bought for this event before it started. Call it after addFreeKeysAtStart(), which gives
    // nothing to players who have a record of keys.
    void addWaitingKeys();
    // Returns how many of the record's keys can be used in the event that ends at `eventEnd`. If the record is for a
    // later event, those are the keys that the player bought or won while the clock was ahead, but not the free ones.
    int64_t getUsableKeys(const FutureEvent& record, int64_t eventEnd) const;
    void returnKeyOfKilledGame();
    void addKeyInPlay(int64_t stateAfter);
    void takeTrophiesFromServer(int64_t userId);
    bool isTileReadyButForTrophy() const;
    std::string textWhileOn(std::string MetaGameSystemConfig::* text) const;

    // True once the key of a game that was killed with the app has been returned, or if there was none.
    bool isKilledGameSettled = false;
    ScopedConnection parseConnection;
    ScopedConnection dataConnection;
    ScopedConnection purchaseConnection;
    ScopedConnection collectablesConnection;
};
