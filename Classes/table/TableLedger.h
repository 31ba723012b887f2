#pragma once

#include "app_core/wallet/ECurrencySource.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

class VADGameStateClass;
class VADHandClass;
enum class EConnectionMode : int32_t;
enum class EGameId : int32_t;
enum class EGameVariation : int32_t;

// The table that the player has joined.
struct TableVisit {
    EGameId game;
    // The game that the signals for won and lost pots report. For Sit-and-Go it's POKER.
    EGameId potGame;
    EGameVariation variation;
    EConnectionMode mode;
    int64_t buyIn;
};

// Records how a visit to a table changes the player's wallet. It processes a state when the table shows it, or earlier
// if the player leaves or switches apps, so that they keep what they have won. The layers only display the changes (see
// takeNews). Each game derives its own ledger, which interprets its states.
//
// Main thread only. GameManager owns it and calls it.
class TableLedger {
public:
    explicit TableLedger(const TableVisit& table);
    TableLedger(const TableLedger&) = delete;
    TableLedger& operator=(const TableLedger&) = delete;
    virtual ~TableLedger();

    // Call it when the player takes more chips to the table. The next states may not contain them yet.
    virtual void onBuyIn(int64_t amount);
    // Processes a state as the server has sent it. Call it once for each, in order.
    void onState(const VADGameStateClass& state, int64_t ownId);
    // Call it before the first state after a lost connection. Rounds may have ended in between.
    void onReturn() { isBack = true; }
    // Pays the prize for the player's place in a tournament. The server repeats its message, so only the first call
    // counts.
    virtual void onRank(int rank, int64_t prize);
    // Called if the server ends the game. The player then gets their stake back when they leave.
    void takeBackStake();
    bool hasServerEnded() const { return serverEnded; }
    // Credits what the player is owed when they leave. Later calls are ignored.
    void leave();
    // Returns whether the player's place in the tournament is known.
    bool isOver() const { return hasPlace; }
    // Returns what the player would lose by leaving now: their bets in the current round or their entry fee, minus what
    // they are owed in any case.
    int64_t getLossOnLeaving() const;

    struct News {
        // Chips that the player has gained at the table.
        int64_t gained = 0;
        // Entry fee that was paid into the prize pool.
        int64_t entry = 0;
    };
    // Returns the changes since the last call and resets them.
    News takeNews();

protected:
    // Overridden by the games

    // Returns the player's chips at the table, without bets that they can't take back.
    virtual int64_t chipsAtTable(const VADGameStateClass& state, const VADHandClass& own);
    // Returns the part of the stakes that the player gets even if they leave now.
    virtual int64_t certainShare(const VADGameStateClass& state, const VADHandClass& own) const;
    // Returns the chips that the player has bet in the current round and can still win back.
    virtual int64_t chipsAtStake(const VADGameStateClass& state, const VADHandClass& own) const;
    // Returns the phase in which a tournament begins and takes the buy-in. For other games, returns -1: there, the
    // chips at the table are part of the wallet.
    virtual int32_t entryPhase() const { return -1; }

    // The value of Outcome::lost in games that don't report losses.
    static constexpr int64_t uncountedLoss = -1;
    struct Outcome {
        // Chips paid out for a win, or 0.
        int64_t won = 0;
        // Chips bet on a loss, or uncountedLoss.
        int64_t lost = 0;
        int64_t xp = 0;
        ECurrencySource source{};
    };
    // Called with the first state of each phase. Returns an outcome for each pot or hand that the player has won, lost
    // or got back in this phase, or an empty list if there is none.
    virtual std::vector<Outcome> settle(const VADGameStateClass& state, const VADHandClass& own);
    // Returns the outcome for a pot of this amount that was won while the connection was lost, or an empty one if the
    // game has no pots.
    virtual Outcome winUnseen(int64_t amount) const;

    // True while the first state after a lost connection is processed.
    bool isBack = false;
    const TableVisit visit;
    // Details about the table, which the backend receives with each change of the gems.
    const std::map<std::string, std::string> occasion;

private:
    void bookChips(int64_t chips);
    void bookOutcomes(const VADGameStateClass& state, const VADHandClass& own, bool isNewPhase, int64_t rise);
    // Stores what the player would be owed if they left now. If the app ends before the table has paid it, the lobby
    // does so when it opens.
    void setDueOnLeaving(int64_t amount);
    void bookOutcome(const Outcome& outcome);
    void takeEntry();

    News news;
    int32_t lastPhase = -1;
    // What the player would be owed if they left now.
    int64_t dueOnLeaving = 0;
    // The player's chips in the last state, plus what they have bought since, or -1 before the first state. `lastStake`
    // is what they had at stake in that state.
    int64_t lastChips = -1;
    int64_t lastStake = 0;
    bool entryTaken = false;
    int64_t entryGems = 0;
    bool hasPlace = false;
    bool serverEnded = false;
    bool hasLeft = false;
};
