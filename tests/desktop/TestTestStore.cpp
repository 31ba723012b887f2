/*
 * Follows a purchase from the call that goes to Java up to the result that the game receives. buy
 * opens the store's popup, the way in which the player leaves it decides the result, and listen
 * passes this result to the test. The tests install the answers for Java and call listen before
 * they buy, and they advance the rig to let the popup open and close.
 */
#include "app_core/events/SignalManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "desktop/JavaSide.h"
#include "desktop/TestStore.h"
#include "engine/device/Java.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* store = "PurchaseNativeHelperInJava";

// Joins the product and the status into one text, such as "now 0" for a completed purchase or
// "later 1" for one that failed, and passes the order separately. The positions and types must
// match the signature, an int followed by five strings, since std::get throws for a different
// type.
void listen(std::function<void(const std::string& result, const std::string& order)> heard) {
    engine::java::receive(store, "nativeOnPayResult2",
                          "(ILjava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;"
                          "Ljava/lang/String;)V",
                          [heard = std::move(heard)](const engine::java::Arguments& given) {
                              heard(std::get<std::string>(given.at(1)) + " " +
                                        std::to_string(std::get<int32_t>(given.at(0))),
                                    std::get<std::string>(given.at(4)));
                          });
}

// The returned true only means that the request was accepted. A second order for "later" gets it
// as well, although its result is 1.
void buy(const std::string& product) {
    EXPECT_TRUE(engine::java::call(store, "purchase", "(Ljava/lang/String;)Z", false, product));
}

} // namespace

// However the player leaves the store, the game gets exactly one result.
TEST(TestStore, ReportsEachPurchaseExactlyOnce) {
    ScreenRig rig({.draws = true});
    desktop::answerForJava();
    std::vector<std::string> results;
    listen([&](const std::string& result, const std::string&) { results.push_back(result); });

    const std::pair<const char*, std::function<void()>> cases[] = {
        {"bought 0", [&] { rig.tap("right_button"); }},
        {"cancelled 1", [&] { rig.tap("left_button"); }},
        {"back 1", [&] { rig.back(); }},
        {"elsewhere 1", [&] { rig.changeScene(); }},
    };
    for (const auto& [result, leave] : cases) {
        SCOPED_TRACE(result);
        // Cuts off the space and the status: "bought 0" has eight characters, and the first six
        // are the product.
        const std::string product = std::string(result).substr(0, std::strlen(result) - 2);
        buy(product);
        rig.advance(1);
        EXPECT_EQ(rig.text("title_label"), "TEST STORE");
        EXPECT_NE(rig.text("center_label").find(product), std::string::npos);
        if (results.empty())
            rig.savePicture("test_store");
        leave();
        rig.advance(1);
        ASSERT_FALSE(results.empty());
        EXPECT_EQ(results.back(), result);
        EXPECT_EQ(rig.popups(), 0);
    }
    // results.back() alone wouldn't notice a result that was reported twice, so the total must
    // match too.
    EXPECT_EQ(results.size(), std::size(cases));
}

TEST(TestStore, ReportsItsOrdersAgainAtTheNextStart) {
    ScreenRig rig;
    desktop::answerForJava();
    std::map<std::string, std::string> orders;
    listen([&](const std::string& result, const std::string& order) { orders[result] = order; });
    const auto answer = [&](const std::string& product, const char* button) {
        buy(product);
        rig.advance(1);
        rig.tap(button);
        rig.advance(1);
    };
    answer("now", "right_button");
    // The center button leaves the order unpaid. It gives no result yet, so orders still has only
    // the entry for "now".
    answer("later", "center_button");
    EXPECT_EQ(orders.size(), 1u);
    // A second order is refused while the first isn't paid. Otherwise the player would pay for two items and get one.
    answer("later", "center_button");
    EXPECT_TRUE(orders.contains("later 1"));
    const std::string first = orders.at("now 0");

    desktop::TestStore& phone = desktop::TestStore::getInstance();
    // Opening the store again stands for the next start of the game. Both orders must be reported,
    // but only when the main menu appears, not on the way to the login. The order for "later"
    // counts as paid by then.
    phone.open();
    orders.clear();
    SignalManager::onSceneChangeEnd(SceneEnum::LOADING, SceneEnum::LOGIN);
    EXPECT_TRUE(orders.empty());
    SignalManager::onSceneChangeEnd(SceneEnum::LOGIN, SceneEnum::MAIN_MENU);
    ASSERT_EQ(orders.size(), 2u);
    EXPECT_EQ(orders.at("now 0"), first);
    EXPECT_NE(orders.at("later 0"), first);

    // After this, the same start must report nothing.
    phone.forgetOrders();
    phone.open();
    orders.clear();
    SignalManager::onSceneChangeEnd(SceneEnum::LOGIN, SceneEnum::MAIN_MENU);
    EXPECT_TRUE(orders.empty());
}
