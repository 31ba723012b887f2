#pragma once

#include "Classes/table/ChipFlights.h"
#include "Classes/table/TableView.h"
#include "engine/core/RefPtr.h"

#include <map>

class ProfilePicSprite;
class TableSeats;
class ZvLabelWithBackground;
class ZvLayer;
namespace engine {
class Node;
}

// The chips on a table: the pot, the players' bets and their own chips, and chips that fly between them.
//
// The game state moves chips immediately. The amounts shown here change only once the chips have landed.
class TableChips {
public:
    using StatePtr = TableView::StatePtr;
    using HandPtr = TableView::HandPtr;

    TableChips(ZvLayer& tableLayer, TableView& tableView, TableSeats& seats);

    // Updates the amounts if chips have started to fly or have landed. Call it in each frame.
    void update();
    // Forgets all chips that are flying, so that each amount is that of the state.
    void landAll() { flights = {}; }

    void addPotHolder();
    void updatePot();
    // Shows or hides the pot if the state's phase requires it.
    void checkAndSetPotVisible();
    void setPotVisible(bool visible);

    // Shows the bet in front of each player.
    void updateBetLabels();
    // Returns the key of a bet's label in `betLabels`, or -1 if the hand isn't at the table. `index` is the card set.
    int getBetLabelKey(int64_t handId, int index) const;
    ZvLabelWithBackground* getBetLabelFromMap(int64_t handId, int index) const;
    // Shows the player's own chips.
    void updateStack(ProfilePicSprite& seat);

    // Shows chips flying between two places, after the game state has moved them.
    void moveChips(int64_t amount, ChipPlace from, ChipPlace to, float delay = 0);
    // Keeps the shown amounts correct while the caller animates chips that the game state has already moved. The caller
    // updates the returned flight.
    ChipFlightPtr addFlight(int64_t amount, ChipPlace from, ChipPlace to) { return flights.add(amount, from, to); }
    // Keeps a winner's part of the pot in the displayed pot until it starts to fly. Pass the returned object to
    // showMoneyMoveAnimationV2().
    ChipFlightPtr keepShareInPot(int64_t amount, int64_t winnerId);
    // Flies an amount from one point to another. `delay` is the seconds before the start, `hold` the seconds before it
    // fades at the end. `chips` is updated on the way.
    void showMoneyMoveAnimation(int64_t amount, engine::Vec2 from, engine::Vec2 to, float delay, engine::Color color,
                                float hold, const ChipFlightPtr& chips = nullptr);
    // Flies one winner's part of the pot to their seat, and returns it. Call it for each index in `winners`. First all
    // parts line up, then they fly one after the other.
    engine::Node* showMoneyMoveAnimationV2(int64_t amount, const std::vector<HandPtr>& winners, int index,
                                           const ProfilePicSprite* winnerSeat, const ChipFlightPtr& chips = nullptr);
    void doShowAllInAnimation(engine::Vec2 at);

private:
    engine::RefPtr<engine::Node> createPotHolder(int64_t amount, bool showTravelPoints);
    // Add and update a heap of chips next to an amount. The larger the amount, the higher the heap.
    static engine::Node* addChipHeap(engine::Node& holder);
    void updateChipHeap(engine::Node* heap, int64_t amount);
    engine::Vec2 getChipPoint(ChipPlace where);

    ZvLayer& layer;
    TableView& view;
    TableSeats& tableSeats;
    ChipFlights flights;
    engine::Node* potHolder = nullptr;
    engine::Node* potChipsStack = nullptr;
    // Labels of the bets, by getBetLabelKey().
    std::map<int, ZvLabelWithBackground*> betLabels;
};
