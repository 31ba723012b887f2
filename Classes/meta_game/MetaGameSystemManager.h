#pragma once

#include "app_core/events/Signal.h"
#include "app_core/wallet/GenericPrize.h"

class BestFiveCardsMiniGameConfig;
class GenericPrizeValidator;
class InAppItemV2;
class MatchCardsMiniGameConfig;
class MetaGameKeyPurchaseOffer;
class MetaGamePurchaseLevel;
class MetaGameSystemConfig;
class PokerBlitzMiniGameConfig;
enum class ECurrencySource : int32_t;
enum class EGameId : int32_t;

// Trophy points that a game has brought: what the player had before, what came, and what a trophy takes.
struct TrophyPoints {
    int64_t before = 0;
    int64_t earned = 0;
    int64_t perTrophy = 0;
};

// The event with the small games. Pots that the player wins at the tables bring key points, these make keys, a key is
// one game, and its points win trophies. What he has lasts until the event ends. While no event runs, every question is
// answered with 0, false or nothing. Main thread only.
class MetaGameSystemManager {
public:
    static MetaGameSystemManager& getInstance();

    // Reads the downloaded configuration. The next frame brings the free keys of a new event, and the news.
    void parseCDNConfigJsonFile();
    // Whether an event runs for this player.
    bool sanityCheck() const;
    bool isAActiveMiniGameConfig(EGameId game) const;
    // Whether its game is configured so that it can be played.
    bool canPlayActiveGame() const;
    // Null when the configuration lacks them, whether an event runs or not.
    std::shared_ptr<MatchCardsMiniGameConfig> getMatchCardsMiniGameConfig() const;
    std::shared_ptr<BestFiveCardsMiniGameConfig> getBestFiveCardsMiniGameConfig() const;
    std::shared_ptr<PokerBlitzMiniGameConfig> getPokerBlitzMiniGameConfig() const;

    // Keys.
    int64_t getNumOfUserKeys() const;
    // Never leaves fewer than none.
    void addOrDeductUserKeys(int32_t collectableId, int64_t change, int64_t expirySeconds);
    void addFreeKeysAtStart();
    // Shortly before the event's end he could not use them any more: those that are paid then are for the next event.
    bool canTakeBoughtKeys() const;
    // He goes to pay for it: the order brings this, whichever event runs when it comes.
    void noteOffer(const MetaGameKeyPurchaseOffer& offer) const;
    // For a game that begins now, if he has one.
    void takeKeyForGame();
    // The game has brought its result, or was given up: its key is spent. Who never says so gets it back at the next
    // start, since the app was killed.
    void spendKey();
    // For a game that could not begin.
    void returnKey();
    int64_t getSingleKeyUserProgress() const;
    int64_t getPointsRequiredForSingleKey() const;
    void increseSingleKeyProgressOnWinning(ECurrencySource source, int64_t chips);
    int64_t getKeyPointsFromKeyPointsTable(ECurrencySource source, int64_t chips) const;
    void increaseSingleKeyProgress(int32_t collectableId, int64_t points, int64_t expirySeconds);

    // Trophies.
    int64_t getTrophyPointsRequiredForTrophy(int32_t collectableId) const;
    int64_t getUserProgressForTrophy(int32_t collectableId) const;
    // One trophy at most; what the points exceed it by is lost.
    void increaseUserProgressForTrophy(int64_t points);
    // Points and prizes of a game, as one write.
    TrophyPoints creditGame(int64_t points, const GenericPrize::Prizes& prizes, ECurrencySource source);
    // 0 too for a player whose profile is not known yet.
    int64_t getNumOfTrophiesWon(int64_t userId, int32_t collectableId) const;
    int64_t getNumOfTrophiesWonFromPreferences(int32_t collectableId) const;
    void setNumOfTrophiesWonInPreferences(int32_t collectableId, int64_t count);
    void incrementNumOfTrophiesWon(int32_t collectableId);
    static std::string getPreferenceKeyForTrophyWon(int32_t collectableId);

    // Purchases.
    std::vector<std::shared_ptr<MetaGameKeyPurchaseOffer>> getMetaGameKeyPurchaseOffers() const;
    std::shared_ptr<MetaGameKeyPurchaseOffer> getPurchaseOfferFromProductId(const std::string& productId) const;
    std::shared_ptr<MetaGamePurchaseLevel> getPurchaseLevelFromProductId(const std::string& productId) const;
    std::shared_ptr<MetaGamePurchaseLevel> getPurchaseLevelFromId(int32_t id) const;
    // The offer after the one that was bought last, the first after anything else.
    InAppItemV2* getCurrentInAppItem() const;
    // Time for Zeviv Udazo that was bought and not used yet. The game that runs out of time takes one.
    bool hasExtraTime() const;
    bool takeExtraTime();

    // What the player has seen in this event, by the types of FutureEventTypes.
    bool isNewInEvent(int32_t seenType) const;
    void markSeenInEvent(int32_t seenType);

    // Pictures and names of the event.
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

    // Only once all its pictures are there.
    bool shouldShowTileOnDashboard() const;
    // The trophy's picture, when the tile waits for nothing else.
    std::string getAwaitedTrophyImage() const;
    bool doesTrophyFileExists() const;
    void downloadTrophyImage() const;

    // Null before the first event.
    std::shared_ptr<MetaGameSystemConfig> config;
    std::shared_ptr<GenericPrizeValidator> prizeValidator;

private:
    MetaGameSystemManager();
    void initSignalConnections();
    void onPurchase(const std::string& productId);
    // What was offered for it, else what the event's shop offers; null when neither is known.
    std::shared_ptr<MetaGameKeyPurchaseOffer> getPaidOffer(const std::string& productId) const;
    // After the free ones, which come only to a player without a record of keys.
    void addWaitingKeys();
    void returnKeyOfKilledGame();
    void addKeyInPlay(int64_t stateAfter);
    void takeTrophiesFromServer(int64_t userId);
    bool isTileReadyButForTrophy() const;
    std::string textWhileOn(std::string MetaGameSystemConfig::*text) const;

    // Whether a game of an earlier run got its key back, or had none to get.
    bool isKilledGameSettled = false;
    ScopedConnection parseConnection;
    ScopedConnection dataConnection;
    ScopedConnection purchaseConnection;
    ScopedConnection collectablesConnection;
};
