#include "Classes/shell/SceneManager.h"
#include "Classes/ui/Destinations.h"
#include "app_core/settings/Editions.h"
#include "app_core/ui_core/Popup.h"
#include "app_core/ui_core/SceneEnum.h"
#include "engine/widgets/Button.h"
#include "tests/days/Player.h"

#include <gtest/gtest.h>

#include <random>

// A player taps buttons at random in each popup of the lobby, while time passes. There must always be a way back to the
// lobby.
//
// ./test plays the same few minutes each time. WAYS_OUT=100 plays a hundred different runs.
namespace {

// A Tuesday, 10:00 GMT.
constexpr int64_t morning = 1'798'538'400;
// With this seed the player opens a mini game whose event ends while they read its rules.
constexpr uint32_t firstSeed = 8;
constexpr int editions[] = {Editions::poker, Editions::poker2, Editions::blackjack, Editions::teenPatti};
constexpr int tapsInEachPlace = 12;
constexpr int tapsForTheWayOut = 60;
// In seconds. Times that can pass while a popup is open, long enough for the end of an event, a day or a season.
constexpr double absences[] = {0, 20 * 60, 86'400, 7 * 86'400, 28 * 86'400};

constexpr EDestination places[] = {
    EDestination::CHAADAR,      EDestination::SITNGO,           EDestination::SITNGO_EVENT, EDestination::WORLD_TOUR,
    EDestination::MINI_GAME,    EDestination::SPIN_WHEEL,       EDestination::DAILY_BONUS,  EDestination::LEAGUES,
    EDestination::SHOP,         EDestination::SHOP_ITEMS,       EDestination::FRIENDS,      EDestination::EDIT_NAME,
    EDestination::OWN_TROPHIES, EDestination::PROFILE_PICTURES, EDestination::REFERRAL};
constexpr const char* buttons[] = {"quest_node/button", "FileNode_battle_pass/button", "inbox_button",
                                   "secret_gift_node/button"};

class Fidget {
public:
    Fidget(Visit& lobby, uint32_t seed) : visit(lobby), random(seed) {}

    void play(const std::function<void()>& open) {
        open();
        visit.advance(1.5);
        for (int tap = 0; tap < tapsInEachPlace; ++tap) {
            letTimePassUnderNewPopup();
            tapSomething();
        }
        for (int tap = 0; visit.topPopup(); ++tap) {
            if (tap == tapsForTheWayOut) {
                visit.savePicture("no_way_out");
                FAIL() << "no way out of " << firstText();
            }
            if (tap % 4 == 3)
                visit.back();
            tapSomething("close_button");
        }
    }

private:
    std::string firstText() const {
        const auto texts = Visit::textsOn(visit.topPopup());
        return texts.empty() ? "" : texts.front();
    }

    void letTimePassUnderNewPopup() {
        if (seen.insert(firstText()).second)
            engine::testing::moveClocks(absences[pick(std::size(absences))]);
    }

    int pick(size_t count) { return static_cast<int>(random() % count); }

    // Taps a random button, usually the one with this name if there is one.
    void tapSomething(const std::string& name = "") {
        std::vector<engine::Button*> found;
        findButtons(visit.topPopup(), found);
        const auto named = std::ranges::find(found, name, [](const engine::Button* button) { return button->name(); });
        if (named != found.end() && pick(4) > 0)
            engine::testing::tap(*named);
        else if (!found.empty())
            engine::testing::tap(found[static_cast<size_t>(pick(found.size()))]);
        visit.advance(0.6);
        // Leave the table, since tables have their own tests.
        if (SceneManager::getInst()->getCurrentScene() != SceneEnum::MAIN_MENU) {
            SceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
            visit.advance(2);
        }
    }

    static void findButtons(engine::Node* node, std::vector<engine::Button*>& found) {
        if (!node || !node->visible())
            return;
        if (auto* button = dynamic_cast<engine::Button*>(node); button && button->enabled())
            found.push_back(button);
        for (const auto& child : node->children())
            findButtons(child, found);
    }

    Visit& visit;
    std::mt19937 random;
    // The first texts of the popups seen so far.
    std::set<std::string> seen;
};

} // namespace

TEST(WaysOut, LeadFromEveryPopupBackToTheLobby) {
    const char* count = std::getenv("WAYS_OUT");
    for (uint32_t seed = firstSeed; seed < firstSeed + (count ? std::stoul(count) : 1); ++seed) {
        SCOPED_TRACE(seed);
        Player player(editions[seed % std::size(editions)]);
        player.comes(morning, [seed](Visit& visit) {
            visit.clear();
            Fidget fidget(visit, seed);
            for (const EDestination place : places)
                fidget.play([place] { Destinations::open(place); });
            for (const char* button : buttons)
                fidget.play([&] {
                    if (visit.waitFor(button, 1))
                        visit.tap(button);
                });
            return std::string();
        });
    }
}
