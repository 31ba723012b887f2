#include "desktop/TestStore.h"
#include "desktop/java/Answers.h"

namespace desktop {

namespace {

using engine::java::Arguments;
using engine::java::Value;

constexpr const char* className = "PurchaseNativeHelperInJava";

constexpr Answer answers[] = {
    // Reports an empty list of product details. The game then sells all products, at the prices that it knows.
    {"initIAP",
     [](const Arguments&) -> Value {
         TestStore::getInstance().open();
         engine::java::deliver(className, "nativeOnRequestResult", int32_t{0}, "", "[]", "");
         return true;
     }},
    {"purchase",
     [](const Arguments& given) -> Value {
         TestStore::getInstance().offer(std::get<std::string>(given.at(0)));
         return true;
     }},
    // Does nothing, since the game gets the country from PlatformUtilities instead.
    {"fetchPlayStoreBillingLocale", [](const Arguments&) -> Value { return {}; }},
};

} // namespace

void answerForBilling() {
    answerAll(className, answers);
}

} // namespace desktop
