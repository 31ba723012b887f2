#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <memory>
#include <string>

class SitNGoConfig;
enum class ECurrencySource : int32_t;
enum class EGameId : int32_t;

// The crowns and trophies that tournaments earn. A ring is the trophy that a tournament counts towards; a crown is one
// first place, and enough crowns win the trophy. Main thread only.
class SitNGoAndChaadarCollectableDataManager {
public:
    // What the last finished tournament brought on top of its chips.
    struct GameOverRewards {
        std::shared_ptr<SitNGoConfig> tournament;
        int64_t crownsBefore = 0;
        int64_t crownsAfter = 0;
        // Of the trophy that the player was after in this game.
        int64_t winsRequired = 0;
        int64_t battlePassPoints = 0;
        int64_t famePoints = 0;
        bool hasWonTrophy = false;
    };

    static SitNGoAndChaadarCollectableDataManager& getInstance();
    virtual ~SitNGoAndChaadarCollectableDataManager() = default;

    // Crowns.
    int64_t getCollectableProgress(int ringId);
    int getWinsRequiredFor1stTrophy(int ringId) const;
    int getWinsRequiredForNthTrophy(int ringId) const;
    int getWinsRequiredForCollectable(int ringId) const { return getWinsRequiredForNthTrophy(ringId); }
    bool isCollectableProgressComplete(int ringId);
    void incrementCollectableProgress(EGameId game, int ringId, int64_t expiry);
    void resetCollectableProgress(EGameId game, int ringId);

    // Trophies. 0 too for a player whose profile is not known yet.
    int64_t getNumOfTrophiesWon(int64_t userId, int ringId) const;
    int getNumOfTrophiesWonFromPreferences(int ringId) const;
    void setNumOfTrophiesWonInPreferences(int ringId, int count);
    void addCollectableToUserInventory(int ringId);

    // The ring of a tournament: by its entry, or by its place in the choice. -1 without one.
    virtual int getCollectableIDForBuyIn(EGameId game, int64_t buyIn) const;
    virtual int getCollectableIDForTileIndex(EGameId game, int index) const;

    // Everything that a finished tournament brings on top of its chips: experience, points and crowns. The table's
    // ledger calls it with the prize, whether or not a popup ever tells of it.
    void grantGameOverRewards(EGameId game, int64_t buyIn, int rank, int64_t chipsWon);
    const GameOverRewards& getLastGameOverRewards() const { return lastRewards; }
    void updateProgressOnGameWin(int ringId, int rank);
    void removeNotifRelatedToInCompleteStreakRelatedGame(int ringId);
    // True when a game that was left cost the player his streak.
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
    // While a finished tournament is booked. It was paid in time, so its event's end is not too late for it.
    bool isBooking = false;
    ScopedConnection countsConnection;
    ScopedConnection eventConnection;
};
