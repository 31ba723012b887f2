/*
 * Loads every scene file in every supported language, translates it and checks that each text in a
 * fixed box is no taller than the box.
 */
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "cmake/Places.h"
#include "engine/widgets/Text.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

// A text that wraps in a box isn't shrunk, so a long translation leaves the box, for instance the title bar of a popup.
TEST(TranslatedScenes, HaveRoomForTheirTexts) {
    constexpr float tolerance = 2;
    const ScreenRig rig;
    const std::string assets = inSource("/assets/");
    std::vector<std::string> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(assets + "csd_resources"))
        if (entry.path().extension() == ".csb")
            files.push_back(entry.path().string().substr(assets.size()));
    for (const ELanguage language : AppConfig::Ins().supported_languages) {
        LocalizationManager::getInstance().setCurrentLanguageAndLoadData(language);
        for (const std::string& file : files) {
            // Loads the scene anew for each language, so that no text starts from the previous
            // translation.
            const auto scene = ZvUI::createNodeFromTessel(file);
            ASSERT_TRUE(scene) << file;
            ZvUI::translateAndFit(scene);
            scene->find("//.*", [&](const engine::Node* node) {
                const auto* text = dynamic_cast<const engine::Text*>(node);
                // A text that sizes itself has no fixed box to leave.
                if (text && !text->autoSize()) {
                    EXPECT_LE(text->renderedSize().height, text->size().height + tolerance)
                        << file << ", " << ELanguage_toString(language) << ": " << text->string();
                }
                // Keeps the search going through all nodes.
                return false;
            });
        }
    }
}
