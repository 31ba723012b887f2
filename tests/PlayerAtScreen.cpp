/*
 * Finds nodes on the game's current screen by name, reads or taps them, and reports at the end
 * which missing nodes the game looked for. node() and shows() search through look(), and tap() and
 * text() build on node(), so they agree on what counts as visible. Failed lookups collect in a
 * list that outlives a single test, so the constructor excuses the names already in it and the
 * destructor reports the others.
 */
#include "tests/PlayerAtScreen.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/input/KeyEvent.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

#include <gtest/gtest.h>

namespace {

// A visible node under a hidden parent can't be seen, so the check walks up to the root.
bool isShown(const engine::Node* node) {
    for (; node; node = node->parent())
        if (!node->visible())
            return false;
    return true;
}

engine::Node* findShown(engine::Node* root, const std::string& name) {
    engine::Node* found = nullptr;
    // The root is null if there is no popup. Nothing is found then, and look() goes on to the
    // scene.
    if (root)
        root->find("//" + name, [&found](engine::Node* match) {
            // The result stays false for a hidden match, so that a visible node with the same name
            // can still be found after it.
            if (isShown(match))
                found = match;
            return found != nullptr;
        });
    return found;
}

// Searches the popup first, then the scene.
engine::Node* look(Popup* popup, const std::string& name) {
    engine::Node* found = findShown(popup, name);
    return found ? found : findShown(BaseSceneManager::getInst()->getScene(), name);
}

} // namespace

PlayerAtScreen::PlayerAtScreen() {
    // Ignore missing nodes for which earlier tests in the same process have looked.
    for (const ZvUI::MissedLookup& lookup : ZvUI::missedLookups())
        mayMiss(lookup.name);
}

PlayerAtScreen::~PlayerAtScreen() {
    // The names are compared only here, so a test may call mayMiss() at any time before it ends.
    for (const ZvUI::MissedLookup& lookup : ZvUI::missedLookups())
        if (!optional.contains(lookup.name))
            ADD_FAILURE() << "the game looked for a missing node \"" << lookup.name << "\" in "
                          << (lookup.sceneFile.empty() ? "a tree without a scene file" : lookup.sceneFile);
    // This searches the log for the words of a message, so both must change together.
    EXPECT_FALSE(engine::testing::logged("must be called before start()")) << "see ServerReports::setTell()";
}

engine::Node* PlayerAtScreen::node(const std::string& name) const {
    engine::Node* found = look(topPopup(), name);
    // EXPECT_TRUE doesn't end the test, so the caller gets null after the failure.
    EXPECT_TRUE(found) << "there is no visible node \"" << name << "\"";
    return found;
}

bool PlayerAtScreen::shows(const std::string& name) const {
    return look(topPopup(), name) != nullptr;
}

void PlayerAtScreen::tap(const std::string& name) const {
    engine::testing::tap(node(name));
}

// If node() returns null, all three casts give null too. The test then gets a second failure and
// an empty text.
std::string PlayerAtScreen::text(const std::string& name) const {
    const engine::Node* found = node(name);
    if (const auto* text = dynamic_cast<const engine::Text*>(found))
        return text->string();
    if (const auto* label = dynamic_cast<const engine::Label*>(found))
        return label->string();
    if (const auto* button = dynamic_cast<const engine::Button*>(found)) {
        const auto texts = textsOn(button);
        // A button with the labels "Play" and "5" gives "Play". Its own title counts only if no
        // visible text lies on it.
        return texts.empty() ? button->title() : texts.front();
    }
    ADD_FAILURE() << "\"" << name << "\" has no text";
    return "";
}

void PlayerAtScreen::back() const {
    engine::testing::key(engine::backKey);
    engine::testing::step();
}

void PlayerAtScreen::setServerTime(int64_t seconds) {
    // The setting is a string in milliseconds, so 5 seconds become "5000".
    AppConfig::Ins().setValueForKey("server_unix_timestamp", std::to_string(seconds * 1000));
}

Popup* PlayerAtScreen::topPopup() const {
    return PopupManager::getInstance()->getTopPopup();
}

int PlayerAtScreen::popups() const {
    return PopupManager::getInstance()->getNumOfActivePopups();
}

std::string PlayerAtScreen::textOn(const engine::Node* node) {
    if (const auto* text = dynamic_cast<const engine::Text*>(node))
        return text->string();
    const auto* label = dynamic_cast<const engine::Label*>(node);
    return label ? label->string() : "";
}

std::vector<std::string> PlayerAtScreen::textsOn(const engine::Node* node) {
    std::vector<std::string> texts;
    // A hidden node hides its whole subtree. Its ancestors are not checked here, unlike in
    // isShown().
    if (!node || !node->visible())
        return texts;
    texts.push_back(textOn(node));
    for (const auto& child : node->children())
        for (std::string& text : textsOn(child))
            texts.push_back(std::move(text));
    // textOn() returns "" for a node that has no text. A panel with the label "Coins" first gives
    // "" and "Coins", and only "Coins" remains.
    std::erase(texts, "");
    return texts;
}

void PlayerAtScreen::savePictureTo(const std::string& directory, const std::string& name) const {
    std::filesystem::create_directories(directory);
    EXPECT_TRUE(engine::testing::readPixels().savePng(directory + "/" + name + ".png"));
}
