/*
 * Tests the prizes that fly to the wallet at the top of the screen. fly() hands a list of prizes
 * to the animation handler and reads the labels of the flights that appear, so the tests can
 * compare balances as plain strings. The last test starts a single animation directly and follows
 * its pieces from the start to the wallet.
 */
#include "app_core/ui_core/ZvHUDWalletAnimationHandler.h"

#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrize.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Text.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

using EType = GenericPrize::EType;

class WalletAnimationTest : public testing::Test {
protected:
    // Lets the prizes fly to the wallet. For each one that is visible shortly afterwards, returns the balance before,
    // the balance after and the difference, as its labels show them.
    std::vector<std::string> fly(const std::vector<std::pair<EType, int>>& prizes, size_t delays) {
        // The flights become children of this empty node, so its children are exactly what the
        // call has added.
        const auto parent = engine::Node::create();
        rig.add(parent)->setPosition(0, 0);
        std::vector<std::shared_ptr<GenericPrize>> won;
        for (const auto& [type, id] : prizes)
            won.push_back(std::make_shared<GenericPrize>(type, id, 500));
        const std::vector<engine::Vec2> points(3, {700, 500});
        ZvHUDWalletAnimationHandler::getInstance().showAllRewardsFlyAnim(parent, points, points, 1, 1,
                                                                         std::vector<float>(delays, 0.1f), won);
        // Each delay is 0.1 seconds, so the flights have begun by now.
        rig.advance(0.2);
        std::vector<std::string> labels;
        for (const auto& flight : parent->children()) {
            std::string all;
            // A space follows each label, including the last one, so expected strings end with a
            // space too.
            for (const char* name : {"amount_before_label", "amount_after_label", "delta_amount"})
                all += dynamic_cast<const engine::Text*>(ZvUI::findNodeWithName(flight, name))->string() + " ";
            labels.push_back(all);
        }
        return labels;
    }

    ScreenRig rig;
};

TEST_F(WalletAnimationTest, CountsFromTheOldBalanceToTheNew) {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    // Brings both balances to 2,500 by adding the difference: 1,000 would need 1,500 more. A
    // negative balance is counted as 0.
    for (const int currency : {0, 2})
        wallet.changeUserBalance(ECurrency{currency},
                                 2500 - std::max<int64_t>(wallet.getUserBalance(ECurrency{currency}), 0),
                                 ECurrencySource::UNKOWN);
    using Labels = std::vector<std::string>;
    // The wallet already contains the prize of 500 when the flight starts, so the old balance is
    // worked out backwards: 2,500 - 500 = 2,000.
    const std::string flight = "2,000 2,500 +500 ";
    EXPECT_EQ(fly({{EType::CURRENCY, 0}, {EType::CURRENCY, 2}}, 3), (Labels{flight, flight}));
    // With a collectable in the list, not even the currency prize next to it gets a flight.
    EXPECT_EQ(fly({{EType::COLLECTABLE, 0}, {EType::CURRENCY, 0}}, 3), Labels{});
    // The number of delays limits the flights: three prizes with two delays give two.
    EXPECT_EQ(fly({{EType::CURRENCY, 0}, {EType::CURRENCY, 0}, {EType::CURRENCY, 0}}, 2).size(), 2u);
    EXPECT_EQ(fly({{EType::CURRENCY, 1}}, 3), Labels{}) << "XP must not be animated";
}

TEST_F(WalletAnimationTest, AllPiecesLandOnTheWalletAndDisappear) {
    const auto parent = engine::Node::create();
    rig.add(parent)->setPosition(0, 0);
    const engine::Vec2 wallet{900, 560};
    ZvHUDWalletAnimationHandler::getInstance().createAndAnimateNode(
        parent, {200, 100}, wallet, 1, 1, "csd_resources/ui/hud_walletanim/hud_walletanim_fly_coin_small_0.csb", 1, 2);
    const engine::Node* piece = ZvUI::findNodeWithName(parent, "chip_panel_8");
    rig.advance(0.6);
    // The wallet is about 840 away from the start, so after 0.6 seconds the pieces are still
    // gathered near where they began.
    EXPECT_LT(piece->toWorld({}).distance({200, 100}), 120);
    rig.advance(1.45);
    // The pieces are hidden after landing but remain in the tree, which is why they can still be
    // found and measured here.
    for (const engine::Node* node : ZvUI::findAllNodesWithName(parent, "chip_panel_.")) {
        EXPECT_LT(node->toWorld({}).distance(wallet), 1);
        EXPECT_FALSE(node->visible());
    }
    EXPECT_EQ(ZvUI::findNodeWithName(parent, "end_panel")->opacity(), 0);
}

} // namespace
