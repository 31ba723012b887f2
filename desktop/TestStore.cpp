/*
 * Plays the store's part in a purchase. offer() asks the player, onAnswer() turns the button into
 * a saved order, a report to the game, or both, and open() repeats the saved orders at the next
 * start. The orders are in a text file that outlasts the run, while comingLater is only in memory,
 * so a restart lets those products be bought again.
 */
#include "desktop/TestStore.h"

#include "Classes/store/InAppItemsManagerV2.h"
#include "app_core/events/SignalManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/SceneEnum.h"
#include "desktop/PhonePopup.h"
#include "engine/core/Core.h"
#include "engine/device/Java.h"
#include "engine/files/Files.h"

namespace desktop {

namespace {

constexpr const char* javaClass = "PurchaseNativeHelperInJava";
constexpr const char* title = "TEST STORE";
constexpr const char* buy = "Buy";
constexpr const char* payLater = "Pay later";
constexpr const char* cancel = "Cancel";
constexpr size_t repeatedOrders = 50;

enum EPayState : int32_t { BOUGHT = 0, CANCELLED = 1 };

// Returns the path of the file with the latest orders. Each line has an order's id and product.
std::string ordersFile() {
    return engine::files::writablePath() + "test_store_orders.txt";
}

void tell(EPayState state, const std::string& product, const std::string& orderId) {
    engine::java::deliver(javaClass, "nativeOnPayResult2", int32_t{state}, product, "", "", orderId, "");
}

} // namespace

TestStore& TestStore::getInstance() {
    static TestStore instance;
    return instance;
}

void TestStore::open() {
    // Read now and not when the scene opens, so that an order made in between isn't reported
    // twice.
    const auto earlier = orders();
    sceneChanges = SignalManager::onSceneChangeEnd.connect([this, earlier](int, int scene) {
        if (scene != SceneEnum::MAIN_MENU && scene != SceneEnum::IN_GAME)
            return;
        for (const Order& order : earlier)
            tell(BOUGHT, order.product, order.id);
        // Comes last, since dropping the connection may destroy this lambda, and `earlier` with
        // it.
        sceneChanges.disconnect();
    });
}

void TestStore::offer(const std::string& product) {
    engine::onMainThread([this, product] {
        const InAppItemV2* item = InAppItemsManagerV2::getInstance().getItemWithId(product);
        const std::string words = product + (item ? "\n" + item->getPriceStr() : "");
        // The "OK" for a product that comes later also ends in onAnswer(), which reports a
        // cancelled purchase, so that request gets a reply too.
        const auto answer = [this, product](const std::string& button) { onAnswer(product, button); };
        if (comingLater.contains(product))
            PhonePopup::ask(title, words + "\n\nYou pay for this already. It comes at the next start.", {"OK"}, answer);
        else
            PhonePopup::ask(title, words + "\n\nNothing is charged", {cancel, payLater, buy}, answer);
    });
}

void TestStore::onAnswer(const std::string& product, const std::string& button) {
    if (button == payLater) {
        // The game hears nothing yet. open() reports this order at the next start.
        addOrder(product);
        comingLater.insert(product);
    } else if (button == buy) {
        tell(BOUGHT, product, addOrder(product).id);
    } else {
        tell(CANCELLED, product, "");
    }
}

std::vector<TestStore::Order> TestStore::orders() const {
    std::vector<Order> found;
    for (const std::string& line : Utils::split(engine::files::readText(ordersFile()), '\n')) {
        const auto parts = Utils::split(line, ' ');
        // Skips a line that isn't exactly an id and a product, so neither may contain a space.
        if (parts.size() == 2)
            found.push_back({parts[0], parts[1]});
    }
    return found;
}

TestStore::Order TestStore::addOrder(const std::string& product) {
    auto all = orders();
    all.push_back({"TEST." + std::to_string(engine::clock().wallMicros()), product});
    std::string text;
    // Keeps the newest 50 orders. With 51, i starts at 1 and the oldest is dropped.
    for (size_t i = all.size() > repeatedOrders ? all.size() - repeatedOrders : 0; i < all.size(); ++i)
        text += all[i].id + " " + all[i].product + "\n";
    engine::files::writeText(ordersFile(), text);
    return all.back();
}

void TestStore::forgetOrders() {
    engine::files::writeText(ordersFile(), "");
    comingLater.clear();
}

} // namespace desktop
