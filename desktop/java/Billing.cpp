#include "desktop/TestStore.h"
#include "desktop/java/Answers.h"

namespace desktop {

namespace {

using engine::java::Arguments;
using engine::java::Value;

constexpr const char* className = "PurchaseNativeHelperInJava";

Value purchase(const Arguments& given) {
    const std::string product = std::get<std::string>(given.at(0));
    TestStore::offer(product, [product](bool bought) {
        engine::java::deliver(className, "nativeOnPayResult2", int32_t{bought ? 0 : 1}, product, "", "", "desktop", "");
    });
    return true;
}

constexpr Answer answers[] = {
    {"initIAP", [](const Arguments&) -> Value { return true; }},
    {"purchase", purchase},
};

} // namespace

void answerForBilling() {
    answerAll(className, answers);
}

} // namespace desktop
