#pragma once

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/rooms/PokerGameState.h"
#include "Classes/table/CardLayer.h"
#include "Classes/table/GameHUDLayer.h"
#include "Classes/table/GameManager.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/ActivityIndicator.h"
#include "app_core/ui_core/CardSprite.h"

// A minimal card layer, which only places the bets and runs the turn timer. It counts its other calls.
class SampleCardLayer : public CardLayer {
public:
    static engine::RefPtr<SampleCardLayer> create() { return engine::makeAndInit<SampleCardLayer>(); }

    // Places bets towards the middle of the table, clear of the player's cards and name.
    engine::Vec2 getPositionForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                        int) override {
        static constexpr engine::Vec2 offsets[] = {{-125, 88}, {45, 105},   {125, 52},  {146, -24}, {45, -96},
                                                   {-45, -96}, {-138, -52}, {-140, 62}, {-45, 105}};
        const auto seat = static_cast<size_t>(getRelativeTablePosIndex(manager, state, hand));
        return getSeatPoint(hand) + (seat < std::size(offsets) ? offsets[seat] : engine::Vec2{});
    }
    void checkAndStartTimer(ProfilePicSprite* seat, const HandPtr& hand) override {
        const StatePtr state = currentState();
        const bool isOn = state->phase == PokerPhase::betting && state->turnHandId == hand->id;
        if (isOn)
            tableSeats->startTurnTimer(*seat, state->betTimeout - 1000);
        else if (seat->isTimerRunning)
            seat->stopTimer();
    }
    void checkAndShowRateApp() override { ++rateAppAsked; }
    void playSoundsBasedOnPreviousGameState() override { ++statesShown; }
    void showWinnerAnimations() override {}

    CardSprite& card(int id) const { return *tableCards->find(id); }

    int statesShown = 0;
    int rateAppAsked = 0;
};

// A HUD layer without buttons. It hides the activity indicator once the first state has arrived.
class SampleHUDLayer : public GameHUDLayer {
public:
    static engine::RefPtr<SampleHUDLayer> create() { return engine::makeAndInit<SampleHUDLayer>(); }

    void update(float dt) override {
        if (hasNewGameState)
            ActivityIndicator::hide();
        GameHUDLayer::update(dt);
    }
    void onBankruptcyNotice() override { ++bankruptcies; }
    void onRoomRankingMsgFromServer(int rank, int64_t prize, int) override { rankings.emplace_back(rank, prize); }

    int bankruptcies = 0;
    std::vector<std::pair<int, int64_t>> rankings;
};
