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

// What the player has sat down to.
struct TableVisit {
    EGameId game;
    // What the signals of won and lost pots name: a Sit-and-Go pot is one of poker.
    EGameId potGame;
    EGameVariation variation;
    EConnectionMode mode;
    int64_t buyIn;
};

// Books what one visit to a table does to the player's wallet. It hears every state and his place as soon as they
// arrive, whatever the screen shows by then, so whoever leaves has what he has won. The layers ask it for news and only
// show. A game derives its own and says what its numbers mean.
//
// Main thread only. The controller owns it and tells it everything.
class TableLedger {
public:
    explicit TableLedger(const TableVisit& table);
    TableLedger(const TableLedger&) = delete;
    TableLedger& operator=(const TableLedger&) = delete;
    virtual ~TableLedger();

    // He brings more chips. They may not be in the states that come next.
    virtual void onBuyIn(int64_t amount);
    // Each state once, in order, as the server sent it.
    void onState(const VADGameStateClass& state, int64_t ownId);
    // The next state is the first one after a lost connection: rounds may have ended in between.
    void onReturn() { isBack = true; }
    // The place in a tournament and what it pays. The server repeats itself: the first one counts.
    virtual void onRank(int rank, int64_t prize);
    // Nobody plays on: leaving costs nothing any more.
    void takeBackStake();
    // At the end. What comes later is not booked.
    void leave();
    // The player has his place.
    bool isOver() const { return hasPlace; }
    // What he would lose by leaving at this moment: of his bets in the running round, or of his entry, what he is not
    // due in any case.
    int64_t getLossOnLeaving() const;

    struct News {
        // Chips that came to the player at the table.
        int64_t gained = 0;
        // Chips that went into the prize pool.
        int64_t entry = 0;
    };
    // Since it was last asked.
    News takeNews();

protected:
    // What a game says. The chips that are his now.
    virtual int64_t chipsAtTable(const VADGameStateClass& state, const VADHandClass& own);
    // Of what he plays for, what he gets also when he leaves at this moment.
    virtual int64_t certainShare(const VADGameStateClass& state, const VADHandClass& own) const;
    // The chips that he has put into the running round and can still win back.
    virtual int64_t chipsAtStake(const VADGameStateClass& state, const VADHandClass& own) const;
    // From this phase on a tournament has begun, and the buy-in is gone. -1: the chips at the table are money.
    virtual int32_t entryPhase() const { return -1; }

    // As what was lost: nobody counts the losses of this game.
    static constexpr int64_t uncountedLoss = -1;
    struct Outcome {
        // Of a win what it paid, else 0.
        int64_t won = 0;
        // Of a loss what was bet.
        int64_t lost = 0;
        int64_t xp = 0;
        ECurrencySource source{};
    };
    // How the round ended for the player, one for each pot or hand. Asked with the first state of each phase.
    virtual std::vector<Outcome> settle(const VADGameStateClass& state, const VADHandClass& own);
    // What a pot brings that was won while the connection was lost. Nothing where there are no pots.
    virtual Outcome winUnseen(int64_t amount) const;

    // While the first state after a lost connection is booked.
    bool isBack = false;
    const TableVisit visit;
    // What the backend learns about each change.
    const std::map<std::string, std::string> occasion;

private:
    void bookChips(int64_t chips);
    void bookOutcomes(const VADGameStateClass& state, const VADHandClass& own, bool isNewPhase, int64_t rise);
    // The lobby pays what is due when it opens, should the app end before the table has paid it.
    void setDueOnLeaving(int64_t amount);
    void bookOutcome(const Outcome& outcome);
    void takeEntry();

    News news;
    int32_t lastPhase = -1;
    // What leaving would change.
    int64_t dueOnLeaving = 0;
    // Of the last state: his chips, with those that he has bought since, and what he had at stake. -1 before the first.
    int64_t lastChips = -1;
    int64_t lastStake = 0;
    bool entryTaken = false;
    int64_t entryGems = 0;
    bool hasPlace = false;
    bool hasLeft = false;
};
