/*
 * Translates between the Java side of the store and a ZvIAPListener. The constructor registers the
 * functions that Java calls, and init() starts the store and fills `products` from a local file,
 * to which the store's details are added later. Results from Java are copied and moved to the main
 * thread, where the product is looked up by id and passed to the listener. Purchase results that
 * arrive before there is a listener wait in `early`.
 */
#include "Classes/store/PurchaseNativeHelper.h"

#include "Classes/store/ZvIAPListener.h"
#include "engine/core/Core.h"
#include "engine/core/Json.h"
#include "engine/device/Java.h"
#include "engine/files/Files.h"

namespace {

namespace java = engine::java;

constexpr const char* javaClass = "PurchaseNativeHelperInJava";
// Read twice: initializeNativeData() passes the whole text to Java, and parseStoreProductList()
// takes the ids and names from it.
constexpr const char* productList = "store_products.json";
constexpr const char* damagedJson = "PurchaseNativeHelper:: addProductDetails: catch!!!!!!!";

// The result of a purchase, as the store reports it.
enum EPayState : int32_t { BOUGHT = 0, CANCELLED = 1, FAILED = 2 };

// Returns the string that Java has passed as this argument, or null if there is none.
const std::string* text(const java::Arguments& given, size_t i) {
    // Also returns null if the argument has another type, so callers need just one check. The
    // pointer refers to the arguments and is valid only as long as they are.
    return i < given.size() ? std::get_if<std::string>(&given[i]) : nullptr;
}

std::string textOr(const java::Arguments& given, size_t i) {
    const std::string* found = text(given, i);
    return found ? *found : "";
}

// Returns the end of the id, which is enough to tell orders apart in the log, but not to use one.
std::string lastOf(const std::string& orderId) {
    // "ORDER-98765" becomes "8765". An id of up to four characters is returned whole, since
    // substr() would throw if the start wrapped around.
    return orderId.size() <= 4 ? orderId : orderId.substr(orderId.size() - 4);
}

// The arguments follow the signature in listenToJava(): 0 is the state, 1 the product's id, 2 the
// receipt and 4 the order's id. Without a state or product, the result can't be assigned and is
// dropped, while a missing receipt or order id becomes an empty string.
void onPayResult(const java::Arguments& given) {
    const std::string* product = text(given, 1);
    const int32_t* state = given.empty() ? nullptr : std::get_if<int32_t>(&given[0]);
    if (!product || !state)
        return;
    // Copies the strings, since `given` belongs to Java's call, which may be over when the main
    // thread runs this.
    engine::onMainThread([id = *product, state = *state, receipt = textOr(given, 2), orderId = textOr(given, 4)] {
        engine::log("PurchaseNativeHlper::_nativeOnPayResult2 : %s, paramInt : %d, orderId : %s", id.c_str(), state,
                    lastOf(orderId).c_str());
        PurchaseNativeHelper& helper = PurchaseNativeHelper::getInstance();
        // Copies the values once more, because the task may be stored in `early` and outlive this
        // function. The helper is a singleton, so a reference is enough. A state other than the
        // three known ones is ignored.
        helper.whenListenerIsSet([=, &helper] {
            if (state == BOUGHT)
                helper.onSuccess(id, receipt, orderId);
            else if (state == CANCELLED)
                helper.onCancel(id);
            else if (state == FAILED)
                helper.onFailure(id);
        });
    });
}

void onRequestResult(const java::Arguments& given) {
    // Only the last argument is used, the products in JSON. It's copied for the same reason as in
    // onPayResult().
    if (const std::string* details = text(given, 2))
        engine::onMainThread([copy = *details] { PurchaseNativeHelper::getInstance().addProductDetails(copy); });
}

} // namespace

PurchaseNativeHelper& PurchaseNativeHelper::getInstance() {
    static PurchaseNativeHelper instance;
    return instance;
}

PurchaseNativeHelper::PurchaseNativeHelper() {
    // The receivers are registered before init() can start the store, so that its first answers
    // already find them.
    listenToJava();
}

// The store is started before the local list is read. This works because its answers are handled
// in a later frame, when the local products are already there.
void PurchaseNativeHelper::init() {
    initializeNativeData();
    fetchPlayStoreBillingLocale();
    parseStoreProductList();
}

void PurchaseNativeHelper::setListener(ZvIAPListener* value) {
    listener = value;
    // The waiting tasks are scheduled, not run here. PurchaseHelper calls this while its
    // getInstance() is still connecting, and a task that led back there would enter the unfinished
    // initialisation of a static variable. The exchange empties `early`, so no task runs twice.
    for (auto& task : std::exchange(early, {}))
        engine::onMainThread(std::move(task));
}

void PurchaseNativeHelper::whenListenerIsSet(std::function<void()> task) {
    if (listener)
        task();
    else
        early.push_back(std::move(task));
}

void PurchaseNativeHelper::listenToJava() {
// Adjacent string literals are joined, so "(I" TEXT ")V" becomes "(ILjava/lang/String;)V": a
// method that takes an int and a string and returns nothing.
#define TEXT "Ljava/lang/String;"
    // Names and signatures must match the native methods of the Java class exactly. If a signature
    // changes, the indexes in onPayResult() and onRequestResult() have to change with it.
    java::receive(javaClass, "nativeOnPayResult2", "(I" TEXT TEXT TEXT TEXT TEXT ")V", onPayResult);
    java::receive(javaClass, "nativeOnRequestResult", "(I" TEXT TEXT TEXT ")V", onRequestResult);
    // For calls from Java that the game only logs. `shown` is the index of the argument to log.
    const auto onlyLog = [](const char* method, const char* signature, size_t shown) {
        // `method` is captured as a pointer, which is fine for the string literals below, as they
        // exist as long as the program.
        java::receive(javaClass, method, signature, [method, shown](const java::Arguments& given) {
            if (const std::string* told = text(given, shown))
                engine::log("PurchaseNativeHlper::_%s : %s", method, told->c_str());
        });
    };
    // Only nativeOnPayResult2 leads to a grant. This call is just logged. Index 1 skips the
    // leading number, as it skips the boolean of nativeOnRestoreComplete. nativeOnConsumed begins
    // with a string, hence its 0.
    onlyLog("nativeOnPayResult", "(I" TEXT TEXT TEXT ")V", 1);
    onlyLog("nativeOnConsumed", "(" TEXT TEXT TEXT TEXT TEXT ")V", 0);
    onlyLog("nativeOnRestoreComplete", "(Z" TEXT ")V", 1);
#undef TEXT
    // The arguments contain receipts, so they aren't logged.
    java::receive(javaClass, "nativeOnPurchaseHistory", "(Ljava/lang/String;)V",
                  [](const java::Arguments&) { engine::log("PurchaseNativeHlper::_nativeOnPurchaseHistory"); });
}

void PurchaseNativeHelper::initializeNativeData() {
    java::call<bool>(javaClass, "initIAP", "(Ljava/lang/String;)Z", false, engine::files::readText(productList));
}

void PurchaseNativeHelper::fetchPlayStoreBillingLocale() {
    engine::log("PurchaseNativeHelper:: fetchPlayStoreBillingLocale");
    java::callVoid(javaClass, "fetchPlayStoreBillingLocale", "()V");
}

void PurchaseNativeHelper::purchase(const std::string& productId) {
    // The returned value isn't used. The outcome arrives later through nativeOnPayResult2.
    java::call<bool>(javaClass, "purchase", "(Ljava/lang/String;)Z", false, productId);
}

void PurchaseNativeHelper::parseStoreProductList() {
    try {
        rapidjson::Document document;
        document.Parse(engine::files::readText(productList).c_str());
        const rapidjson::Value* level = &document;
        // Goes down one level per name. If one is missing, there are no local products, and the
        // method ends without a message.
        for (const char* name : {"android", "iap", "items"}) {
            const auto member = level->FindMember(name);
            if (member == level->MemberEnd())
                return;
            level = &member->value;
        }
        for (const auto& item : level->GetObject()) {
            // For "pack": {"id": "p1"}, this adds a product with the id "p1" and the name "pack".
            // The texts and the price stay empty until the store sends them. The listener isn't
            // informed here.
            if (item.value.IsObject() && item.value.HasMember("id"))
                addProductDetails(item.value["id"].GetString(), item.name.GetString(), "", "", "", "");
        }
    } catch (const std::logic_error&) {
        engine::log("%s", damagedJson);
    }
}

void PurchaseNativeHelper::addProductDetails(const std::string& details) {
    engine::log("PurchaseNativeHelper:: addProductDetails: %s", details.c_str());
    try {
        rapidjson::Document document;
        document.Parse(details.c_str());
        // If the text isn't a list, the products stay as they are and the listener isn't called.
        if (!document.IsArray())
            return;
        for (const rapidjson::Value& product : document.GetArray()) {
            if (!product.HasMember("id") || !product.HasMember("title") || !product.HasMember("price"))
                continue;
            const auto read = [&product](const char* member) { return std::string(product[member].GetString()); };
            // The id is passed as the name too, so it replaces the name from the local file.
            // PurchaseHelper looks up the catalogue's item by this name.
            addProductDetails(read("id"), read("id"), read("title"), read("desc"), read("currencyCode"), read("price"));
        }
    } catch (const std::logic_error&) {
        // Products that were read before the error keep their new details, but the listener isn't
        // told of them until a later list is read completely.
        return engine::log("%s", damagedJson);
    }
    // Called once, after the whole list, so that the listener gets all changes together.
    onProductRequestSuccess();
}

void PurchaseNativeHelper::addProductDetails(const std::string& id, const std::string& name, const std::string& title,
                                             const std::string& description, const std::string& currencyCode,
                                             const std::string& price) {
    // Looks for the id first, so that there is one entry for each id. An existing product is
    // changed in place, and everyone who holds its pointer sees the new details.
    auto product = getProductDetails(id);
    if (!product) {
        product = std::make_shared<ZvPurchaseProduct>();
        products.push_back(product);
    }
    product->id = id;
    if (!name.empty())
        product->name = name;
    // Unlike the name, these are overwritten even by empty strings. The receipt and the order's id
    // aren't touched.
    product->title = title;
    product->description = description;
    product->currencyCode = currencyCode;
    product->priceStr = price;
}

void PurchaseNativeHelper::onProductRequestSuccess() {
    if (!listener)
        return;
    // Contains all known products, not just those of the latest answer. The listener gets copies,
    // so later changes to the products don't affect them.
    std::vector<ZvPurchaseProduct> copies;
    for (const auto& product : products)
        copies.push_back(*product);
    listener->zvonProductRequestSuccess(copies);
}

std::shared_ptr<ZvPurchaseProduct> PurchaseNativeHelper::getProductDetails(const std::string& id) const {
    const auto found = std::ranges::find_if(products, [&](const auto& product) { return product->id == id; });
    return found == products.end() ? nullptr : *found;
}

std::shared_ptr<ZvPurchaseProduct> PurchaseNativeHelper::getProductDetailByName(const std::string& name) const {
    // Returns the first match. Unlike ids, names aren't checked for duplicates when a product is
    // added.
    const auto found = std::ranges::find_if(products, [&](const auto& product) { return product->name == name; });
    return found == products.end() ? nullptr : *found;
}

void PurchaseNativeHelper::onPurchaseFlowStarted(const std::string& id) {
    if (const auto product = getProductDetails(id); product && listener)
        listener->zvonPurchaseFlowStarted(*product);
}

void PurchaseNativeHelper::onSuccess(const std::string& id, const std::string& receipt, const std::string& orderId) {
    const auto product = getProductDetails(id);
    if (!product || !listener)
        return;
    // The receipt and the order's id are written into the shared product, so the next purchase of
    // it overwrites them. A listener that needs them later must copy the product, as
    // PurchaseHelper does for waiting orders.
    product->receipt = receipt;
    product->transactionID = orderId;
    listener->zvonSuccess(*product);
}

void PurchaseNativeHelper::onFailure(const std::string& id) {
    // The product may still carry the receipt and the order's id of an earlier purchase. Only its
    // details, such as the name, apply to this failure. The same is true of onCancel().
    if (const auto product = getProductDetails(id); product && listener)
        listener->zvonFailure(*product, "");
}

void PurchaseNativeHelper::onCancel(const std::string& id) {
    if (const auto product = getProductDetails(id); product && listener)
        listener->zvonCanceled(*product);
}
