#include "desktop/JavaSide.h"
#include "engine/device/Java.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

// However the player leaves the store, the game hears once what came of it.
TEST(TestStore, AnswersEachPurchaseOnce) {
    constexpr const char* store = "PurchaseNativeHelperInJava";
    ScreenRig rig({.draws = true});
    desktop::answerForJava();
    std::vector<std::string> results;
    engine::java::receive(store, "nativeOnPayResult2",
                          "(ILjava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;"
                          "Ljava/lang/String;)V",
                          [&](const engine::java::Arguments& given) {
                              results.push_back(std::get<std::string>(given.at(1)) + " " +
                                                std::to_string(std::get<int32_t>(given.at(0))));
                          });

    const std::pair<const char*, std::function<void()>> cases[] = {
        {"bought 0", [&] { rig.tap("right_button"); }},
        {"cancelled 1", [&] { rig.tap("left_button"); }},
        {"back 1", [&] { rig.back(); }},
        {"elsewhere 1", [&] { rig.changeScene(); }},
    };
    for (const auto& [result, leave] : cases) {
        SCOPED_TRACE(result);
        const std::string product = std::string(result).substr(0, std::strlen(result) - 2);
        EXPECT_TRUE(engine::java::call(store, "purchase", "(Ljava/lang/String;)Z", false, product));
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
    EXPECT_EQ(results.size(), std::size(cases));
}
