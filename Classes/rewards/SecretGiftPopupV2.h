#pragma once

#include "app_core/ui_core/SlideInPopup.h"

#include <cstdint>
#include <vector>

// Lets the player pick one of four cards and pays its chips. The gift counts as taken when the popup opens. The chips
// are paid by the button that appears once all cards are turned over. If the app is killed before that, they are paid
// when the player next enters the lobby.
class SecretGiftPopupV2 : public SlideInPopup {
public:
    static engine::RefPtr<SecretGiftPopupV2> show();
    static engine::RefPtr<SecretGiftPopupV2> create();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    std::string getCSBFilePath() override { return "csd_resources/SecretGiftPopupV2.csb"; }
    void extractElementsFromCSB() override;
    AnimationCSBSpecs getSlideInOutAnimPaths() override;

    bool isThisTheBiggestReward(size_t card) const;

private:
    void showBonusText();
    void deal(size_t card);
    void pick(size_t card);
    // Sets the chips that the player gets even if they never tap the collect button.
    void promise(int64_t chips);
    int64_t extraFor(int64_t chips) const;
    void onCardTurnedOver();
    void collect();

    std::vector<int64_t> amounts;
    int64_t fameExtraPercent = 0;
    int64_t passExtraPercent = 0;
    int64_t promised = 0;
    int pickedCard = -1;
    int cardsDealing = 0;
    size_t cardsTurnedOver = 0;
    std::vector<engine::Node*> cards;
    std::vector<engine::Button*> cardButtons;
    engine::Button* collectButton = nullptr;
};
