#include "app_core/wallet/UserCurrencyManager.h"
#include "tests/table/TableRig.h"

namespace {

// Saves a picture for people to check. It must be clear who plays, with how many chips and which bet, how large the pot
// is, and whose turn it is.
void showMiddleOfAHand(engine::Size screen, const std::string& name) {
    TableRig rig({.screen = screen, .draws = true});
    const auto state = TableRig::state(9);
    const int64_t bets[] = {400, 400, 0, 1200, 0, 1200, 25000, 0, 1200};
    const int64_t chips[] = {18250, 4900, 250000, 7300, 1500000, 12400, 98000, 0, 64100};
    int card = 1;
    for (size_t i = 0; i < 9; ++i) {
        const auto& hand = state->hands[i];
        hand->balance = chips[i];
        hand->betAmounts[0] = bets[i];
        const bool folded = i == 2 || i == 4;
        hand->betStates[0] = folded ? VadBetActionClass::ActionType::FOLD : VadBetActionClass::ActionType::CALL;
        if (!folded)
            for (int k = 0; k < 2; ++k, card += 5)
                hand->addCard(card, 0);
    }
    state->hands[3]->betStates[0] = VadBetActionClass::ActionType::RAISE;
    state->hands[7]->betStates[0] = VadBetActionClass::ActionType::ALLIN;
    state->turnHandId = state->hands[0]->id;
    const auto board = state->getHandById(VADHandClass::boardId);
    for (const int id : {13, 24, 38})
        board->addCard(id, 0)->setFaceUpPublic(true);
    state->getHandById(VADHandClass::potId)->balance = 37450;

    UserCurrencyManager::getInstance().setUserBalance(ECurrency::FAMEPOINTS, 640, ECurrencySource::UNKOWN);
    rig.join();
    EXPECT_TRUE(rig.server.send(TableRig::clients(9)));
    rig.show(state);
    // Use long steps, since each one is drawn.
    for (int i = 0; i < 24; ++i)
        engine::testing::step(0.25);
    rig.savePicture(name);
}

} // namespace

TEST(TablePictures, ShowATableOnASmallScreen) {
    showMiddleOfAHand({1040, 608}, "table_1040x608");
}

TEST(TablePictures, ShowATableOnAWidePhone) {
    showMiddleOfAHand({2400, 1080}, "table_2400x1080");
}
