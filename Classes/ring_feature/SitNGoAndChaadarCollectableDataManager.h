#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <memory>
#include <string>

class SitNGoConfig;
enum class ECurrencySource : int32_t;
enum class EGameId : int32_t;

// The player's crowns and trophies. Each first place in a tournament earns a crown, and enough crowns earn the
// tournament's trophy. A trophy is also called a ring: `ringId` is the trophy's collectable id. Main thread only.
class SitNGoAndChaadarCollectableDataManager {
public:
    // The rewards of the last finished tournament, in addition to its chips.
    struct GameOverRewards {
        std::shared_ptr<SitNGoConfig> tournament;
        int64_t crownsBefore = 0;
        int64_t crownsAfter = 0;
        // The number of crowns that the tournament's trophy needed.
        int64_t winsRequired = 0;
        int64_t battlePassPoints = 0;
        int64_t famePoints = 0;
        bool hasWonTrophy = false;
    };

    static SitNGoAndChaadarCollectableDataManager& getInstance();
    virtual ~SitNGoAndChaadarCollectableDataManager() = default;

    // Crowns (the progress towards a trophy)
    int64_t getCollectableProgress(int ringId);
    int getWinsRequiredFor1stTrophy(int ringId) const;
    int getWinsRequiredForNthTrophy(int ringId) const;
    int getWinsRequiredForCollectable(int ringId) const { return getWinsRequiredForNthTrophy(ringId); }
    bool isCollectableProgressComplete(int ringId);
    void incrementCollectableProgress(EGameId game, int ringId, int64_t expiry);
    void resetCollectableProgress(EGameId game, int ringId);

    // Trophies

    // Returns 0 also if the player's profile isn't loaded yet.
    int64_t getNumOfTrophiesWon(int64_t userId, int ringId) const;
    int getNumOfTrophiesWonFromPreferences(int ringId) const;
    void setNumOfTrophiesWonInPreferences(int ringId, int count);
    void addCollectableToUserInventory(int ringId);

    // Return the id of a tournament's trophy, or -1 if there is none. The tournament is identified by its buy-in or by
    // the index of its tile in the selection popup.
    virtual int getCollectableIDForBuyIn(EGameId game, int64_t buyIn) const;
    virtual int getCollectableIDForTileIndex(EGameId game, int index) const;

    // Grants everything that a finished tournament brings in addition to its chips: XP, points and crowns. Called by
    // the table's ledger when it pays the prize, even if no popup shows the result.
    void grantGameOverRewards(EGameId game, int64_t buyIn, int rank, int64_t chipsWon);
    const GameOverRewards& getLastGameOverRewards() const { return lastRewards; }
    void updateProgressOnGameWin(int ringId, int rank);
    void removeNotifRelatedToInCompleteStreakRelatedGame(int ringId);
    // If the player has left a tournament of a streak event before the end, removes the crowns that they have earned in
    // the event and returns true.
    bool checkAndResetSitngoStreakEventProgress();

protected:
    virtual void initSignalConnections();
    virtual std::string getPrefixForNumTrophyWonKey() const;

private:
    std::string getKeyForTrophyWon(int ringId) const;
    int64_t getCollectableProgress_storedInPreferences(int ringId) const;
    int64_t getCollectableProgressFromFutureEvent(EGameId game, int ringId) const;
    void adjustCollectableProgress(int ringId);
    void storeCollectableProgressInFutureEvent(EGameId game, int ringId, int64_t crowns, int64_t expiry);
    void takeCountsFromServer(int64_t userId);

    GameOverRewards lastRewards;
    // True while the rewards of a finished tournament are granted. Its crowns count even if the event has just ended,
    // since the player paid the buy-in in time.
    bool isBooking = false;
    ScopedConnection countsConnection;
};
