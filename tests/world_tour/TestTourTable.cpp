/*
 * Plays at a table during the World Tour and checks the picture of the place, the points that a
 * won pot brings and the hint beside the tour's button. The tests set the player's place through
 * OnTour before sitting down, and then drive the table with states, wins and time. Table and test
 * share one tour, so a pot reported to OnTour::tour() shows up in the texts that TableRig reads. A
 * stored preference decides whether the hint counts as seen.
 */
#include "app_core/text/LocalizationManager.h"
#include "engine/drawing/Sprite.h"
#include "tests/table/TableRig.h"
#include "tests/world_tour/OnTour.h"

namespace {

// Counts the sprites with this image in the whole tree, including the node itself and hidden ones.
// For a node that isn't a sprite, the cast gives null and the count starts at 0.
int picturesOf(const std::string& image, const engine::Node* node) {
    const auto* sprite = dynamic_cast<const engine::Sprite*>(node);
    int count = sprite && sprite->image() == image;
    for (const auto& child : node->children())
        count += picturesOf(image, child.get());
    return count;
}

TEST(WorldTourTable, ShowsThePointsOfAWonPot) {
    TableRig rig;
    OnTour::begin();
    OnTour::be(0, ESagaMapUserLocationState::UNLOCKED, 18);
    OnTour::tour().currentLocationId = 0;
    // A 1 marks the hint as seen. The tests below set 0 where it has to appear again.
    GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::NUM_SAGAMAP_TUTORIAL_POPUP_SEEN, 1);
    rig.sitDown(2, TableRig::state(2));
    EXPECT_EQ(picturesOf(OnTour::tour().getPathForTableBG(0), engine::runningScene()), 1);
    EXPECT_EQ(rig.text("progress_text_after"), "18/30");

    const auto win = [&rig](int64_t pot) {
        // The pot is reported directly to the tour, without playing a hand. The table needs some
        // time to show the result.
        OnTour::tour().onPotWin(pot);
        rig.advance(1);
    };
    win(5000);
    EXPECT_EQ(rig.text("delta_points_text"), "+5");
    EXPECT_EQ(rig.text("pot_win_chip_amount"), "5,000");
    EXPECT_EQ(rig.text("progress_text_after"), "23/30");
    EXPECT_FALSE(rig.shows("check_mark"));
    // After 18 + 5 points, only 7 of 30 are missing, so a bigger pot can't add more than these.
    win(2'000'000);
    EXPECT_EQ(rig.text("delta_points_text"), "+7");
    EXPECT_EQ(rig.text("progress_text_after"), "30/30");
    EXPECT_TRUE(rig.shows("check_mark"));
    // The banner follows the check mark after a short delay and disappears without a tap.
    rig.advance(0.5);
    EXPECT_TRUE(rig.shows("banner"));
    rig.advance(6);
    EXPECT_FALSE(rig.shows("banner"));
    win(5000);
    rig.advance(2);
    EXPECT_FALSE(rig.shows("banner")) << "the completed place must be announced once";
}

// The hint points at the icon of the World Tour. It's hidden during the player's turn.
TEST(WorldTourTable, HintIsHiddenDuringThePlayersTurn) {
    TableRig rig;
    OnTour::begin();
    OnTour::be(0, ESagaMapUserLocationState::UNLOCKED);
    OnTour::tour().currentLocationId = 0;
    const auto turnOf = [](int64_t player) {
        const auto state = TableRig::state(2);
        state->turnHandId = player;
        return state;
    };
    const int64_t me = ScriptedServer::clientSid;
    // With me + 1, it's another player's turn, so the hint may appear.
    rig.sitDown(2, turnOf(me + 1));
    rig.advance(0.5);
    EXPECT_TRUE(rig.shows("hint"));
    rig.receive(turnOf(me));
    rig.advance(0.5);
    EXPECT_FALSE(rig.shows("hint"));
    rig.receive(turnOf(me + 1));
    rig.advance(0.5);
    ASSERT_TRUE(rig.shows("hint"));
    rig.tap("center_button");
    rig.advance(1);
    EXPECT_EQ(rig.text("gems_amount_text"), "1 GEM");
    rig.tap("close_button");
    rig.advance(1);
    EXPECT_EQ(rig.popups(), 0);

    // The first pot that the player wins shows what the hint explains. So the hint closes, and doesn't return after a
    // turn.
    for (const bool isOpen : {true, false}) {
        SCOPED_TRACE(isOpen);
        // The win in the first pass ends the hint for good. So it must be marked as unseen before
        // the player sits down again.
        GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::NUM_SAGAMAP_TUTORIAL_POPUP_SEEN, 0);
        rig.sitDown(2, turnOf(me + 1));
        rig.advance(0.5);
        ASSERT_TRUE(rig.shows("hint"));
        // In the second pass, the hint is already hidden by the player's own turn when the pot is
        // won. The win must cancel it all the same.
        if (!isOpen)
            rig.receive(turnOf(me));
        rig.advance(0.5);
        OnTour::tour().onPotWin(5000);
        // The turn goes to the player and on to the next one, since a hint that was only hidden
        // would come back at that point.
        for (const int64_t player : {me + 1, me, me + 1}) {
            rig.receive(turnOf(player));
            rig.advance(1);
            EXPECT_FALSE(rig.shows("hint"));
        }
    }
}

// In some languages, the button is wider than in English.
TEST(WorldTourTable, HintIsBesideItsButtonInAllLanguages) {
    TableRig rig;
    OnTour::begin();
    OnTour::be(0, ESagaMapUserLocationState::UNLOCKED);
    OnTour::tour().currentLocationId = 0;
    const auto state = TableRig::state(2);
    // It must be another player's turn, since the hint is hidden during the player's own.
    state->turnHandId = ScriptedServer::clientSid + 1;
    for (const ELanguage language : {ELanguage::ENGLISH, ELanguage::HINDI, ELanguage::FRENCH, ELanguage::ITALIAN,
                                     ELanguage::GERMAN, ELanguage::SPANISH, ELanguage::PORTUGUESE}) {
        LocalizationManager::getInstance().setCurrentLanguageAndLoadData(language);
        // Language and preference are set before sitting down, so that the table starts with the
        // new texts and shows the hint again.
        GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::NUM_SAGAMAP_TUTORIAL_POPUP_SEEN, 0);
        rig.sitDown(2, state);
        rig.advance(1);
        const engine::Node* hint = rig.node("hint");
        const engine::Node* button = rig.node("center_button");
        // The right edge of the hint may touch the left edge of the button but not pass it. Both
        // are converted to world coordinates, since positions inside different nodes can't be
        // compared.
        EXPECT_LE(hint->toWorld({hint->size().width, 0}).x, button->toWorld({0, 0}).x)
            << rig.text("hint") << " " << rig.text("center_button");
    }
}

} // namespace
