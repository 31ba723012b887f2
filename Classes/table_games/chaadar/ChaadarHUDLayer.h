#pragma once

#include "Classes/table/GameHUDLayer.h"

// What a Chaadar player needs in addition to the cards: the rules, a hint, and what to do in their turn.
class ChaadarHUDLayer : public GameHUDLayer {
public:
    static engine::RefPtr<ChaadarHUDLayer> create() { return engine::makeAndInit<ChaadarHUDLayer>(); }

    bool init() override;
    void onEnter() override;
    void update(float dt) override;
    // Leaves out the connections of the base class, since chips that are bought here change nothing at the table.
    void initSignalConnections() override;
    // There are no bets in this game.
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
