#pragma once

#include "Classes/table/CardLayer.h"

namespace engine {
class FillSprite;
class ImageView;
class Sprite;
class Touch;
} // namespace engine

// A Chaadar table: four players around a board of 5 x 8 cells, on which they place their cards. The player drags one of
// their four cards onto a free cell. The lines that score light up, and their points are shown.
//
// Cells are numbered row by row, starting with 0 at the upper left.
class ChaadarCardLayer : public CardLayer {
public:
    static engine::RefPtr<ChaadarCardLayer> create() { return engine::makeAndInit<ChaadarCardLayer>(); }

    bool init() override;
    void update(float dt) override;
    void onExit() override;

    // Positions

    engine::Vec2 getPositionForDealerTipBution() override;
    engine::Vec2 getpositionForTableIndex(int seats, int relativeSeat) override;
    // Lines stay beside the board, since players need all its cells.
    engine::Rect getChatArea(const HandPtr& hand) override;
    engine::Vec2 getPositionForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                        int index) override;
    engine::Vec2 getPositionForHand(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand, int set,
                                    int index, int count) override;
    float getRotationForHand(const HandPtr&, int, int) override { return 0; }
    float getScaleForHand(int64_t handId) override;
    float getProfilePicScaleForHand(const HandPtr& hand) override;
    // Returns the middle of a cell.
    engine::Vec2 getPositionForTableCard(int rows, int columns, int row, int column);
    // Returns the cell whose card area contains the point, or -1.
    int8_t getTablePositionContainingPoint(engine::Vec2 point);

    // Updating the table

    void updateMoneyInPreferences() override;
    void checkAndShowRateApp() override {}
    bool isCardMovableByTouch(const HandPtr& hand, int cardId) override;
    void addBG() override;
    void updateCards() override;
    void highlightCards() override;
    void checkAndStartTimer(ProfilePicSprite* seat, const HandPtr& hand) override;
    ProfilePicSprite* updateProfilePicAndUserName(const HandPtr& hand) override;
    void showWinnerAnimations() override;
    void updateSocialUserInfoPopup(SocialUserInfoPopup* popup) override;

    // Shows for a moment which card would score most, and on which cell.
    void showHint();

protected:
    virtual void initSignals();

private:
    std::optional<OwnTurn> getOwnTurn() const override;
    bool isOwnTurn() const;
    engine::Vec2 getCellCenter(int cell);
    engine::Vec2 getCenterPositionForCards(const HandPtr& hand);
    void openPlacedCard();
    // Shows who has won the game.
    void showWinners();
    void showLine(const VADHandClass& line, float delay, bool isOnlyOne, bool isLast);
    void highlightCell(int cell, float delay);
    // Returns the free cell on which the card lands if the player drops it now, or -1.
    int8_t getFreeCellBelow(const CardSprite& card);
    void onCardMoved(CardSprite* card, engine::Touch* touch);
    void onCardDropped(CardSprite* card, bool wasMoved);

    engine::ImageView* boardSprite = nullptr;
    // The lights of the board's cells, indexed by the cell's number.
    std::vector<engine::FillSprite*> cellHighlights;
    // Marks the cell on which the card below the player's finger would land.
    engine::Sprite* landingMark = nullptr;
    // How many cards were on the board after the last move whose lines were announced. The server can repeat a state,
    // but the lines are announced only once.
    int announcedCards = 0;

    ScopedConnection cardTouchStartedConnection;
    ScopedConnection cardMovedConnection;
    ScopedConnection cardTouchEndedConnection;
    ScopedConnection hintConnection;
};
