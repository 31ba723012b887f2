#pragma once

#include "Classes/table/GameHUDLayer.h"

// What a Chaadar player needs in addition to the cards: the rules, a hint, and what to do in their turn.
class ChaadarHUDLayer : public GameHUDLayer {
public:
    static engine::RefPtr<ChaadarHUDLayer> create() { return engine::makeAndInit<ChaadarHUDLayer>(); }

    bool init() override;
    void onEnter() override;
    void update(float dt) override;
    // Doesn't connect the signals of the base class, which offer a buy-in after a purchase: in this game, nobody can
    // take more chips to the table.
    void initSignalConnections() override;
    // Does nothing: this game has no bets, so players can't run out of chips.
    void onBankruptcyNotice() override {}
    bool isOwnTurn() const override;

    ChaadarHUDLayer();

protected:
    ~ChaadarHUDLayer() override;

    int64_t getGemsForPlace(int rank) const override;

private:
    void checkAndShowInfoPopup();

    engine::Node* turnLine = nullptr;
    ScopedConnection infoClickConnection;
};
