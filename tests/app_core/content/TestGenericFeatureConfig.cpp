/*
 * Tests how a feature configuration is parsed, when it applies, and how a manager fetches and
 * keeps it. The fixture fixes the server's time, the app ID and the balances, and `configWith`
 * builds JSON that fits them, with at most one member changed, so a failure can be traced to that
 * member. The last test connects the manager to a fake backend and a parser that returns a
 * configuration, returns nothing or throws. It then checks the requests, the configuration that is
 * kept and the signals to listeners.
 */
#include "app_core/content/GenericFeatureConfig.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/testing/Testing.h"
#include "tests/app_core/http/FakeBackend.h"

#include <gtest/gtest.h>

namespace {

// In seconds, like the limits in the configuration. The server's timestamp is in milliseconds,
// hence the factor 1000 below.
constexpr int64_t now = 1'700'000'000;

class FeatureConfig : public testing::Test {
protected:
    FeatureConfig() {
        engine::testing::startTest();
        AppConfig::Ins().app_id = 6;
        AppConfig::Ins().setValueForKey("server_unix_timestamp", Utils::int64ToString(now * 1000));
        // All three balances are the same, and they equal both the minimum and the maximum in
        // `configWith`. This shows that balances may equal their limits.
        for (const auto currency : {ECurrency::COIN, ECurrency::XP, ECurrency::GEMS})
            GameUserPreferences::getInstance().setInt64ForKey(
                UserCurrencyManager::getInstance().getPrefKeyForCurrencyBalance(currency), 500);
    }

    // Creates a configuration with every condition set and met. If a name is given, that member gets another value, or
    // is left out if the value is empty.
    static std::shared_ptr<GenericFeatureConfig> configWith(const std::string& name = "",
                                                            const std::string& value = "") {
        // The values are JSON texts, not plain strings. The times are one second before and after
        // `now`, and the versions 324 and 326 enclose the app's version, 325.
        std::map<std::string, std::string> members = {
            {"isActive", "true"},
            {"startTime", "1699999999"},
            {"endTime", "1700000001"},
            {"minAppVersion", "324"},
            {"maxAppVersion", "326"},
            {"minCurrency0", "500"},
            {"maxCurrency0", "500"},
            {"minCurrency1", "500"},
            {"maxCurrency1", "500"},
            {"minCurrency2", "500"},
            {"maxCurrency2", "500"},
            {"validAppIds", "[6, 8]"},
            {"validOSTypes", "[1]"},
            {"strConfigMap", R"({"assetsZIPURL": "http://host/a.zip"})"},
            {"numberConfigMap", R"({"n": 5})"},
            {"floatConfigMap", R"({"f": 1.0})"},
            {"boolConfigMap", R"({"b": true})"},
            {"numberConfigList1", "[1, 2]"},
            {"numberConfigList2", "[]"},
            {"mapOfInt64Vectors", R"({"v": [5000000000]})"},
        };
        if (!name.empty())
            members[name] = value;
        std::vector<std::string> texts;
        for (const auto& [key, text] : members)
            if (!text.empty())
                texts.push_back("\"" + key + "\": " + text);
        rapidjson::Document document;
        document.Parse("{" + Utils::join(texts, ", ") + "}");
        // A typing error in a case would otherwise look like a rejected configuration.
        EXPECT_FALSE(document.HasParseError()) << name;
        return GenericFeatureConfig::createFromJsonObject(document);
    }
};

} // namespace

TEST_F(FeatureConfig, AppliesOnlyIfAllConditionsAreMet) {
    const auto config = configWith();
    ASSERT_TRUE(config);
    EXPECT_TRUE(config->allConditionsSatisfied());
    EXPECT_EQ(config->getAssetZipURL(), "http://host/a.zip");
    // An address missing from the map is returned as an empty text, not as an error.
    EXPECT_EQ(config->getVersionURL(), "");
    // The number doesn't fit into 32 bits.
    EXPECT_EQ(config->mapOfInt64Vectors.at("v"), std::vector<int64_t>{5'000'000'000});

    // A time or version that equals its limit doesn't meet the condition, but a balance does.
    struct Case {
        const char* name;
        const char* value;
        bool holds;
    };
    // -1 switches a limit off, but 0 doesn't: an `endTime` of 0 is long past. A missing list of
    // app IDs and an empty list of systems allow all of them.
    const Case cases[] = {
        {"isActive", "false", false},     {"startTime", "1700000000", false},
        {"startTime", "-1", true},        {"endTime", "1700000000", false},
        {"endTime", "-1", true},          {"endTime", "0", false},
        {"minAppVersion", "325", false},  {"minAppVersion", "-1", true},
        {"maxAppVersion", "325", false},  {"maxAppVersion", "-1", true},
        {"minCurrency0", "501", false},   {"maxCurrency0", "499", false},
        {"minCurrency1", "501", false},   {"maxCurrency1", "499", false},
        {"minCurrency2", "501", false},   {"maxCurrency2", "-1", true},
        {"validAppIds", "[7, 9]", false}, {"validAppIds", "", true},
        {"validOSTypes", "[2]", false},   {"validOSTypes", "[]", true},
    };
    for (const Case& c : cases)
        EXPECT_EQ(configWith(c.name, c.value)->allConditionsSatisfied(), c.holds) << c.name << " " << c.value;

    // Without the server's time, even the configuration that has just applied is refused. The
    // device's clock doesn't replace it.
    AppConfig::Ins().server_unix_timestamp = -1;
    EXPECT_FALSE(config->allConditionsSatisfied());
}

TEST_F(FeatureConfig, IsRejectedIfARequiredFieldIsMissing) {
    for (const char* name : {"isActive", "endTime", "maxCurrency2", "strConfigMap", "numberConfigList2"}) {
        EXPECT_FALSE(configWith(name, "")) << name;
        // The log shows that the configuration was rejected for the missing field and not for
        // another reason.
        EXPECT_TRUE(engine::testing::logged("JSON: \"" + std::string(name) + "\" is missing in {"));
    }
    // An integer among the floats makes the whole configuration invalid.
    EXPECT_FALSE(configWith("floatConfigMap", R"({"f": 1})"));
    // The field exists but has the wrong type, so it must not be reported as missing.
    EXPECT_FALSE(engine::testing::logged("\"floatConfigMap\" is missing"));
    // This member is optional, unlike those above.
    EXPECT_TRUE(configWith("mapOfInt64Vectors", ""));

    rapidjson::Document document;
    document.Parse(R"({"isActive": true, "validAppIds": [7]})");
    GenericFeatureConfig config;
    EXPECT_FALSE(config.populateFromJson(document));
    // Members read before the failure keep their values. After `false`, the object may therefore
    // be filled in part and must not be used as a complete configuration.
    EXPECT_EQ(config.validAppIds, std::vector<int32_t>{7});
    // A default rapidjson value is null, not an object.
    EXPECT_FALSE(GenericFeatureConfig::createFromJsonObject(rapidjson::Value()));
}

TEST_F(FeatureConfig, IsKeptIfTheNextOneIsInvalid) {
    constexpr auto feature = EAppFeature::SAGA_MAP;
    constexpr const char* path = "/genericfeatureconfig/getconfig?";
    FakeBackend backend;
    std::vector<int> told;
    const ScopedConnection listening =
        SignalManager::onGenericFeatureConfigFetch.connect([&](int fetched) { told.push_back(fetched); });

    // The parser returns whatever the test has stored here.
    std::shared_ptr<GenericFeatureConfig> parsed = configWith();
    bool isDamaged = false;
    GenericFeatureConfigManager& manager = GenericFeatureConfigManager::getInstance();
    // The lambda refers to `parsed` and `isDamaged`, so the test can change the outcome of later
    // fetches without registering another parser.
    manager.registerFeatureConfigParserCallback(feature, [&](const rapidjson::Document&) {
        return isDamaged ? throw std::logic_error("rapidjson exception") : parsed;
    });

    // The second call comes while the first request is still under way and must not send another
    // one.
    for (int i = 0; i < 2; ++i)
        manager.checkAndFetchFeatureConfig(feature);
    const auto calls = backend.callsTo(path, 1);
    ASSERT_EQ(calls.size(), 1);
    EXPECT_NE(calls[0].find("featureName=SAGA_MAP"), std::string::npos);
    EXPECT_EQ(manager.getFeatureConfig(feature), parsed);
    EXPECT_EQ(told, std::vector{0});

    // A configuration is valid for 15 minutes, measured by the device's clock.
    manager.checkAndFetchFeatureConfig(feature);
    EXPECT_EQ(backend.callsTo(path, 0).size(), 0);
    // One second more than 15 minutes: 15 * 60 + 1.
    engine::testing::moveClocks(901);
    // From now on the parser returns nothing, while `kept` still holds the previous configuration
    // for the comparison.
    const auto kept = std::exchange(parsed, nullptr);
    manager.checkAndFetchFeatureConfig(feature);
    EXPECT_EQ(backend.callsTo(path, 1).size(), 1);
    EXPECT_EQ(manager.getFeatureConfig(feature), kept);
    // Listeners are told even though the new configuration was unusable and the old one stays.
    EXPECT_EQ(told.size(), 2);

    isDamaged = true;
    // Allows a new request at once, without waiting for the 15 minutes, and doesn't discard the
    // configuration.
    manager.invalidateFeatureConfig(feature);
    manager.checkAndFetchFeatureConfig(feature);
    EXPECT_EQ(backend.callsTo(path, 1).size(), 1);
    EXPECT_EQ(manager.getFeatureConfig(feature), kept);
    // If the parser throws, the old configuration stays as well, but listeners aren't told.
    EXPECT_EQ(told.size(), 2);

    // No parser is registered for this feature, so it isn't even requested.
    manager.checkAndFetchFeatureConfig(EAppFeature::BATTLE_PASS);
    EXPECT_EQ(backend.callsTo(path, 0).size(), 0);
    EXPECT_FALSE(manager.getFeatureConfig(EAppFeature::BATTLE_PASS));
}
