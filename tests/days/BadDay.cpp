#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/shell/SceneManager.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserSelectionDataManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/collectables/dep_collectables/UserCollectableManager.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/files/Files.h"
#include "tests/days/ManyDays.h"
#include "tests/days/Player.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include <regex>
#include <sys/wait.h>
#include <unistd.h>

// Plays a new player's first day and their next start, again and again, each time with one thing that goes wrong. In
// the end, the player must have the same as after a good day. ./test plays the days that once revealed a bug. The
// variable BAD_DAYS selects all days, or those whose name contains its text:
//
//   BAD_DAYS=all ./test -R BadDay
namespace {

using EMishap = backend::LocalBackend::EMishap;

constexpr int64_t minute = 60;
constexpr int64_t hour = 60 * minute;
constexpr int64_t wholeDay = 24 * hour;
// The last day of the battle pass's season, of the league's season and of the week's events, at 0:00 GMT.
constexpr int64_t lastOfSeason = 20'831 * wholeDay;

// The days that ./test plays.
constexpr std::string_view usual[] = {
    "GET /user/createOrUpdateV# loses its answer",
    "GET /userSelection/#/addOrUpdate never arrives",
    "GET /userCollectables/#/userCollectable/add is refused",
    "GET /userCollectablesV#/#/userCollectable/getByType stays refused",
    "GET /userCollectables/#/userCollectable/add gets a sign-in page",
    "midnight under DAILY_BONUS_POPUP",
    "the season's end under Golden Pass",
    "another date under SPIN_WHEEL_POPUP",
};

// The lists of the items that the player owns and wears. If the server keeps refusing one of them, the game goes on
// without it, and requests it again only now and then: mostTries times at most.
constexpr const char* ownList = "/getByType";
constexpr const char* staysRefused = " stays refused";
constexpr int mostTries = 15;

// Everything that the player has according to the device: a value for each name.
using Belongings = std::map<std::string, std::string>;

Belongings whatHeHas() {
    const int64_t id = UserDetailManager::localUserId();
    Belongings all{
        {"player", std::to_string(id)},
        {"name", UserDetailManager::inst()->getName()},
        {"picture", std::to_string(UserDetailManager::inst()->getProfilePicId())},
        {"statistics", AppSettings::getInstance().areStatsPublic() ? "public" : "hidden"},
        {"keys", std::to_string(MetaGameSystemManager::getInstance().getNumOfUserKeys())},
    };
    for (const ECurrency currency : {ECurrency::COIN, ECurrency::GEMS, ECurrency::XP, ECurrency::FAMEPOINTS,
                                     ECurrency::LINEAR_COLLECTABLE_POINTS1, ECurrency::BATTLE_PASS_POINTS})
        all[ECurrency_toString(currency)] = std::to_string(UserCurrencyManager::getInstance().getUserBalance(currency));
    if (const auto owned = UserCollectableManagerV2::getInstance().getUserCollectables(id))
        for (const auto& one : *owned)
            if (one->count > 0)
                all[fmt::format("item {}", one->collectableId)] = std::to_string(one->count);
    if (const auto owned = dep_collectables::UserCollectableManager::getInstance().getUserCollectables(id))
        for (const auto& one : *owned)
            all["item " + one->collectableId] = std::to_string(one->count);
    for (const auto& worn : UserSelectionDataManager::getInstance().getAllUserSelectionsFromMemory(id))
        all[fmt::format("worn in place {}", static_cast<int>(worn->selectionType))] = std::to_string(worn->selectionId);
    for (const auto& place : UserSagaMapLocationManager::getInstance().getAllUserLocations())
        all[fmt::format("city {}", place->locationId)] =
            fmt::format("{} {}", place->pointsCollected, ESagaMapUserLocationState_toString(place->progressState));
    return all;
}

std::string toText(const Belongings& all) {
    std::string text;
    for (const auto& [name, value] : all)
        text += name + ": " + value + "\n";
    return text;
}

Belongings fromText(const std::string& text) {
    Belongings all;
    for (const std::string& line : Utils::split(text, '\n'))
        if (const size_t colon = line.find(": "); colon != std::string::npos)
            all[line.substr(0, colon)] = line.substr(colon + 2);
    return all;
}

// Gives the player what they could win at a table, without playing hands.
void winAtTable() {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    wallet.initializeInGameCurrency(ECurrency::COIN, 20'000);
    wallet.saveOnInGameAmountChange(ECurrency::COIN, 70'000);
    wallet.changeUserBalance(ECurrency::XP, 120, ECurrencySource::INGAME_EARNING);
    wallet.changeUserBalance(ECurrency::BATTLE_PASS_POINTS, 150, ECurrencySource::INGAME_EARNING);
    SagaMapManager& tour = SagaMapManager::getInstance();
    for (const auto& place : UserSagaMapLocationManager::getInstance().getAllUserLocations()) {
        tour.currentLocationId = place->locationId;
        for (int pots = 0; pots < 100; ++pots)
            tour.onPotWin(1'000'000);
    }
    SceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
}

// Something that the player wants to do in the lobby, as the buttons to tap.
struct Plan {
    std::vector<const char*> taps;
    void (*before)(Visit& visit) = nullptr;
};

const std::vector<Plan>& plans() {
    static const std::vector<Plan> all{
        {{"inbox_button", "~Collect"}},
        {{"wheel_node/button", "button_spin"}},
        {{"get_chips_button", "buy_button_starter_pack", "~Buy"}},
        {{"get_chips_button", "tab_itemshop", "~Spring Garden", "bg/tile_button"}},
        {{"profile_panel_button", "change_pic_button", "tab_banners", "tile_button"},
         [](Visit&) { AppSettings::getInstance().setStatsPublic(false); }},
        {{}, [](Visit&) { winAtTable(); }},
        {{"FileNode_battle_pass/button", "lower_part/collect_button"}},
        {{"secret_gift_node/button", "layer_secretgift_card1/card_button"},
         [](Visit& visit) {
             // Wait for the first gift, which comes after two minutes. The player must open it before they buy the
             // Golden Pass, which makes gifts larger. Otherwise the gift would depend on how soon the purchase
             // succeeds.
             for (int waits = 0; waits < 30 && visit.waitFor("secret_gift_node/timer_label", 0.3); ++waits)
                 visit.advance(5);
         }},
        {{"FileNode_battle_pass/button", "purchase_button_on_tile", "purchase_button", "center_button", "~Buy"}},
        {{"FileNode_battle_pass/button", "upper_part/collect_button"}},
        {{"SAGAMAP", "ok_button", "ok_button", "ok_button", "ok_button"}},
        {{"SAGAMAP", "COMPLETE_REWARD_NOT_COLLECTED/button", "collect_btn"}},
        {{"SAGAMAP", "location/button", "collect_btn"}},
    };
    return all;
}

bool carryOut(const Plan& plan, Visit& visit) {
    if (plan.before)
        plan.before(visit);
    return std::ranges::all_of(plan.taps, [&](const char* name) {
        const bool came = visit.tapIfItComes(name);
        // Wait until lists have scrolled to the player's place, and purchases have been delivered.
        visit.advance(2);
        return came;
    });
}

// Carries out the plans with these numbers. Returns those that didn't succeed, for another day.
std::vector<size_t> carryOut(const std::vector<size_t>& wanted, Visit& visit) {
    visit.clear();
    std::vector<size_t> left;
    for (const size_t i : wanted) {
        if (!carryOut(plans()[i], visit))
            left.push_back(i);
        visit.clear();
    }
    return left;
}

// A case to test: the player's first day and their next start, with one thing that goes wrong.
struct Day {
    std::string name;
    // Called before the first start. It sets hasGoneWrong at the moment when something goes wrong.
    std::function<void(Visit&)> mishap;
    int64_t start = lastOfSeason - wholeDay + 10 * hour;
    int64_t nextStart = start + 20 * minute;
};

// True once the day's planned mishap has happened. Each day runs in its own process, so it has its own copy.
std::atomic<bool> hasGoneWrong{false};

struct Result {
    // What the player has after the next start.
    Belongings found;
    // The number of requests of each kind (see kindOf).
    std::map<std::string, int> calls;
    std::vector<Visit::Opening> popups;
    // Numbers of the plans that didn't succeed on the first day.
    std::string left;
    // Other test failures, such as a popup that can't be closed.
    std::string complaint;
};

// Returns the request without its query, with # for each number, such as "GET /user/#/userCurrency/COIN".
std::string kindOf(const std::string& method, const std::string& path) {
    static const std::regex numbers("[0-9]+");
    return method + " " + std::regex_replace(path.substr(0, path.find('?')), numbers, "#");
}

void play(const Day& day, const std::string& folder) {
    const auto tell = [&](const char* what, const std::string& text) {
        EXPECT_TRUE(engine::files::writeText(folder + what, text));
    };
    Player player;
    player.beforeStart = day.mishap;
    const std::string left = player.comes(day.start, [&](Visit& visit) {
        std::vector<size_t> all(plans().size());
        std::iota(all.begin(), all.end(), size_t{0});
        const auto undone = carryOut(all, visit);
        EXPECT_TRUE(hasGoneWrong || !day.mishap) << "the planned mishap never happened";
        std::string text;
        for (const auto& call : visit.server().calls())
            text += kindOf(call.method, call.address) + "\n";
        tell("calls", text);
        text.clear();
        for (const auto& [popup, from, to] : visit.opened())
            text += fmt::format("{}\t{}\t{}\n", popup, from, to);
        tell("popups", text);
        return fmt::format("{}", fmt::join(undone, " "));
    });
    player.beforeStart = nullptr;
    tell("left", left);
    tell("found", player.comes(day.nextStart, [&](Visit& visit) {
        std::istringstream numbers(left);
        carryOut({std::istream_iterator<size_t>(numbers), {}}, visit);
        return toText(whatHeHas());
    }));
    player.forget();
}

Result readResult(const std::string& folder) {
    const auto lines = [&](const char* what) { return Utils::split(engine::files::readText(folder + what), '\n'); };
    Result result;
    result.found = fromText(engine::files::readText(folder + "found"));
    for (const std::string& call : lines("calls"))
        if (!call.empty())
            ++result.calls[call];
    for (const std::string& line : lines("popups"))
        if (const auto parts = Utils::split(line, '\t'); parts.size() == 3)
            result.popups.push_back({parts[0], std::atoi(parts[1].c_str()), std::atoi(parts[2].c_str())});
    result.left = engine::files::readText(folder + "left");
    result.complaint = engine::files::readText(folder + "printed");
    return result;
}

std::vector<Result> playAll(const std::vector<Day>& days) {
    const ManyDays all;
    all.play(days.size(), [&](size_t i) { play(days[i], all.folderOf(i)); });
    std::vector<Result> results;
    for (size_t i = 0; i < days.size(); ++i)
        results.push_back(readResult(all.folderOf(i)));
    return results;
}

// Lists the values in `found` that aren't between those of the two other days, one per line.
std::string difference(const Belongings& found, const Belongings& one, const Belongings& other) {
    std::set<std::string> names;
    for (const Belongings* all : {&found, &one, &other})
        for (const auto& [name, value] : *all)
            names.insert(name);
    std::string lines;
    for (const std::string& name : names) {
        const auto in = [&](const Belongings& all) {
            const auto entry = all.find(name);
            return entry == all.end() ? std::string("0") : entry->second;
        };
        const auto [low, high] = std::minmax({std::atoll(in(one).c_str()), std::atoll(in(other).c_str())});
        const int64_t number = std::atoll(in(found).c_str());
        if (in(found) != in(one) && in(found) != in(other) && (number <= low || number >= high))
            lines += fmt::format("  {}: {} instead of {}{}\n", name, in(found), in(one),
                                 in(one) == in(other) ? "" : " or " + in(other));
    }
    return lines;
}

void expectSame(const Day& day, const Result& result, const Result& one, const Result& other) {
    const std::string lines = difference(result.found, one.found, other.found);
    if (!lines.empty() || !result.complaint.empty())
        ADD_FAILURE() << day.name << "\n" << lines << result.complaint.substr(0, 600);
}

std::vector<Day> chosen(std::vector<Day> days) {
    std::erase_if(days, [](const Day& day) { return !isChosen(day.name, usual); });
    return days;
}

Result playGoodDay(const Day& day) {
    const Result good = playAll({day}).front();
    EXPECT_EQ(good.complaint, "");
    EXPECT_FALSE(good.found.empty());
    return good;
}

// Returns only the first opening of each popup, since some open several times.
std::vector<Visit::Opening> firstOf(const std::vector<Visit::Opening>& popups) {
    std::vector<Visit::Opening> first;
    for (const Visit::Opening& one : popups)
        if (std::ranges::find(first, one.popup, &Visit::Opening::popup) == first.end())
            first.push_back(one);
    return first;
}

// Returns a function for Day::mishap that changes the clocks in that frame.
std::function<void(Visit&)> changeAt(int frame, void (*change)(Visit& visit)) {
    return [=](Visit& visit) {
        visit.at(frame, [&visit, change] {
            hasGoneWrong = true;
            change(visit);
        });
    };
}

void letMidnightPass(Visit&) {
    engine::testing::moveClocks(static_cast<double>(wholeDay - Visit::now() % wholeDay + 5));
}

} // namespace

// The first request of each kind fails in each possible way. Those for the player's lists also fail permanently.
TEST(BadDay, LosesNothingIfARequestFails) {
    const Result good = playGoodDay({"a good day", nullptr});
    EXPECT_EQ(good.left, "") << "on a good day, every plan must succeed";
    std::vector<Day> days;
    for (const auto& [kind, count] : good.calls) {
        for (const auto& [mishap, what] : {std::pair(EMishap::NEVER_ARRIVES, " never arrives"),
                                           {EMishap::ANSWER_IS_LOST, " loses its answer"},
                                           {EMishap::REFUSED, " is refused"},
                                           {EMishap::SIGN_IN_PAGE, " gets a sign-in page"},
                                           {EMishap::FIVE_SECONDS_LATE, " is five seconds late"}})
            days.push_back({kind + what, [kind = kind, mishap = mishap](Visit& visit) {
                                visit.server().setMishaps(
                                    [kind, mishap](const std::string& method, const std::string& path) {
                                        const bool isHit = kindOf(method, path) == kind && !hasGoneWrong.exchange(true);
                                        return isHit ? mishap : EMishap::NONE;
                                    });
                            }});
        if (!kind.ends_with(ownList))
            continue;
        days.push_back({kind + staysRefused, [kind = kind](Visit& visit) {
                            visit.server().setMishaps([kind](const std::string& method, const std::string& path) {
                                const bool isHit = kindOf(method, path) == kind;
                                hasGoneWrong = hasGoneWrong || isHit;
                                return isHit ? EMishap::REFUSED : EMishap::NONE;
                            });
                        }});
    }
    days = chosen(days);
    const auto results = playAll(days);
    for (size_t i = 0; i < days.size(); ++i) {
        expectSame(days[i], results[i], good, good);
        for (const auto& [kind, count] : results[i].calls)
            if (days[i].name == kind + staysRefused) {
                EXPECT_LE(count, mostTries) << kind;
            }
    }
}

// Midnight, or the end of all seasons, passes while a popup is open, once for each popup. Afterwards the player must
// have the same as if it had passed before the popup opened or after it was closed.
TEST(BadDay, LosesNothingIfMidnightPassesInAPopup) {
    for (const auto& [midnight, what] :
         {std::pair(lastOfSeason, "midnight under "), {lastOfSeason + wholeDay, "the season's end under "}}) {
        const Day evening{"a good evening", nullptr, midnight - 20 * minute, midnight + 10 * hour};
        std::vector<Day> days;
        for (const auto& [popup, from, to] : firstOf(playGoodDay(evening).popups))
            for (const int frame : {std::min(from + 60, (from + to) / 2), from - 10, to + 2}) {
                days.push_back(evening);
                days.back().name = what + popup;
                days.back().mishap = changeAt(frame, letMidnightPass);
            }
        days = chosen(days);
        const auto results = playAll(days);
        for (size_t i = 0; i < days.size(); i += 3)
            expectSame(days[i], results[i], results[i + 1], results[i + 2]);
    }
}

TEST(BadDay, LosesNothingIfTheDateJumpsDuringAPopup) {
    const Day plain{"a good day", nullptr};
    const Result good = playGoodDay(plain);
    std::vector<Day> days;
    for (const auto& [popup, from, to] : firstOf(good.popups)) {
        days.push_back(plain);
        days.back().name = "another date under " + popup;
        days.back().mishap = changeAt(from + 1, [](Visit& visit) {
            const int64_t before = Visit::now();
            Visit::setNow(before + wholeDay);
            visit.at(visit.frame() + 300, [before] { Visit::setNow(before + 5); });
        });
    }
    days = chosen(days);
    const auto results = playAll(days);
    for (size_t i = 0; i < days.size(); ++i)
        expectSame(days[i], results[i], good, good);
}
