/*
 * Plays a calendar of visits to the game, each in its own process, and checks what the player sees
 * and earns. A Visitor goes through one visit and fills an Account, which returns to the test as
 * text. The test turns it back into an Account and adds it to a running total, on which it checks
 * chips, league prizes and quests. So the visits must run in order of time. A second test takes
 * all chips away at each visit and checks that the next one brings enough to play.
 */
#include "Classes/lobby/EMainMenuCenterButtonType.h"
#include "Classes/quests/Quest.h"
#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "Classes/ui/Destinations.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/EConnectionMode.h"
#include "app_core/settings/EGameId.h"
#include "app_core/settings/Editions.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/Popup.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/app/Scene.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ScrollView.h"
#include "tests/days/Player.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include <regex>

// A player who buys nothing visits the game again and again for sixty days. They collect what they are offered, do the
// quests that can be done in a few hands, and check that every screen is in order.
//
// ./test plays the first visits. SIXTY_DAYS=all plays all of them, and prints which popups opened automatically and
// where the chips came from:
//
//   SIXTY_DAYS=all ./test -V -R SixtyDays
namespace {

constexpr int64_t hour = 3600;
constexpr int64_t wholeDay = 24 * hour;
// A Monday, 0:00 GMT. There is a holiday in the eighth week.
constexpr int64_t firstDay = 20'850 * wholeDay;
// League seasons are counted from 1970, without gaps.
constexpr int64_t leagueSeason = 14 * wholeDay;

// Days count from 1 and hours are in GMT, so {2, 8} is 32 hours after firstDay.
struct Moment {
    int day;
    int hour;
};
// Must be in ascending order, since the server's data carries over from visit to visit. Each
// league season in these sixty days needs at least one visit, or its prize isn't checked.
constexpr Moment visits[] = {{1, 10},  {1, 13},  {1, 20},  {2, 8},   {2, 19},  {3, 9},   {3, 21},  {4, 18}, {6, 12},
                             {8, 10},  {9, 10},  {12, 20}, {15, 10}, {15, 21}, {16, 10}, {20, 19}, {22, 9}, {28, 20},
                             {30, 10}, {31, 10}, {37, 18}, {44, 12}, {45, 9},  {53, 20}, {59, 10}, {60, 10}};
constexpr size_t firstVisits = 2;
// Maximum number of popups that may open automatically at the start of a visit.
constexpr size_t mostPopups = 4;

// Limits for the chips from gifts in the first three days. Income listed in givenByTheGame doesn't count.
constexpr int64_t largestGift = 1'000'000;
// These two limits apply to the chips that remain after the incomes in givenByTheGame are taken
// off. Winnings and losses at tables are still in them.
constexpr int64_t leastAfterThreeDays = 1'000'000;
constexpr int64_t mostAfterThreeDays = 10'000'000;
// The names must be spelled as ECurrencySource_toString() returns them, since they are compared
// with the keys of Account::incomes.
const std::set<std::string> givenByTheGame = {"ENTRY_BONUS",          "ENTRY_BONUS_V2",        "XP_LEVEL_UP_REWARD",
                                              "FAME_SYSTEM_LEVEL_UP", "RANKING_REWARD_SITNGO", "RANKING_REWARD_CHAADAR",
                                              "INIT_USER_BALANCE"};

// The screens that the player visits in addition to those behind the lobby's tiles.
constexpr EDestination places[] = {EDestination::DAILY_BONUS,      EDestination::LEAGUES, EDestination::SHOP,
                                   EDestination::SHOP_ITEMS,       EDestination::FRIENDS, EDestination::OWN_TROPHIES,
                                   EDestination::PROFILE_PICTURES, EDestination::REFERRAL};
constexpr const char* buttons[] = {"quest_node/button", "FileNode_battle_pass/button", "inbox_button"};

// The tables to which quests lead, by their questGoButtonDestination.
constexpr struct {
    int32_t destination;
    EGameId game;
    EConnectionMode mode;
} tables[] = {{0, EGameId::POKER, EConnectionMode::ONLINE},
              {1, EGameId::POKER, EConnectionMode::OFFLINE},
              {2, EGameId::BLACKJACK, EConnectionMode::ONLINE},
              {13, EGameId::TEENPATTI, EConnectionMode::ONLINE}};
constexpr int handsInARow = 12;
// The player takes a tenth of their chips to a table.
constexpr int64_t shareForTable = 10;
// For quests that need luck, the player returns to the table up to this many times. Some of these quests need an
// all-in. So every other time, the player takes only the fraction 1 / smallShare of their chips.
constexpr int moreTries = 6;
// With 50,000,000 chips the player takes 5,000,000 or 5,000, but never less than a table needs.
constexpr int64_t smallShare = 10'000;

int64_t chips() {
    return UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
}

// Visits the node and then its children, depth first. A hidden node ends the search in its branch,
// since its children don't show either. Null is allowed and does nothing, so callers can pass the
// result of a search directly.
template <typename Fn>
void forEachShown(engine::Node* node, const Fn& look) {
    if (!node || !node->visible())
        return;
    look(node);
    for (const auto& child : node->children())
        forEachShown(child.get(), look);
}

// Only the middle of the node counts, so a node that is partly cut off at the edge can still be on
// the screen.
bool isOnScreen(const engine::Node* node) {
    const engine::Size screen = engine::visibleSize();
    return engine::Rect{0, 0, screen.width, screen.height}.contains(
        node->toWorld({node->size().width / 2, node->size().height / 2}));
}

// The chip changes from one source. Losses count too, so sum can be negative, while largest starts
// at 0 and stays there if the source only takes chips.
struct Income {
    int64_t sum = 0;
    int64_t largest = 0;
    int times = 0;
};

// The results of one or more visits.
struct Account {
    // Popups in the order in which they opened. add() doesn't merge them, since their number is
    // checked for each visit.
    std::vector<std::string> opened;
    // By the name of the source, as ECurrencySource_toString() returns it.
    std::map<std::string, Income> incomes;
    // The ids of quests that are done at a table, and whether each has made progress.
    std::map<int32_t, bool> quests;
    // The balance at the end of the latest visit.
    int64_t chips = 0;
    // Set by the test and not part of the text.
    int lastDay = 0;

    // Writes one record per line, with tabs between the words. fromText() tells the records apart
    // by their number of words, so a new kind of record needs a number of its own or a check of
    // its first word. Names must not contain tabs or line breaks. lastDay is left out.
    std::string toText() const {
        std::string text;
        for (const std::string& popup : opened)
            text += "opened\t" + popup + "\n";
        for (const auto& [source, income] : incomes)
            text += fmt::format("income\t{}\t{}\t{}\t{}\n", source, income.sum, income.largest, income.times);
        for (const auto& [quest, hasMoved] : quests)
            text += fmt::format("quest\t{}\t{}\n", quest, hasMoved ? 1 : 0);
        return text + fmt::format("chips\t{}\n", chips);
    }
    static Account fromText(const std::string& text) {
        Account account;
        for (const std::string& line : Utils::split(text, '\n')) {
            const auto words = Utils::split(line, '\t');
            // A line such as "income, ENTRY_BONUS, 500, 300, 2", with tabs for the commas, gives
            // the sum 500, the largest change 300 and 2 changes. Lines with two words are either
            // the chips or a popup, and the first word decides. Lines with any other number of
            // words are skipped.
            if (words.size() == 5)
                account.incomes[words[1]] = {std::stoll(words[2]), std::stoll(words[3]), std::stoi(words[4])};
            else if (words.size() == 3)
                account.quests[std::stoi(words[1])] = words[2] == "1";
            else if (words.size() == 2 && words[0] == "chips")
                account.chips = std::stoll(words[1]);
            else if (words.size() == 2)
                account.opened.push_back(words[1]);
        }
        return account;
    }

    // Adds a later visit. The chips are a balance, so the new value replaces the old one, while
    // incomes add up.
    void add(const Account& visit) {
        chips = visit.chips;
        for (const auto& [source, income] : visit.incomes) {
            incomes[source].sum += income.sum;
            incomes[source].largest = std::max(incomes[source].largest, income.largest);
            incomes[source].times += income.times;
        }
        // A quest that has made progress in one visit keeps its true, even if a later visit
        // reports false.
        for (const auto& [quest, hasMoved] : visit.quests)
            quests[quest] |= hasMoved;
    }
    // Checks the chips after the first three days.
    void expectGoodStart() const {
        // If the player has 5,000,000 chips and 2,000,000 of them came from INIT_USER_BALANCE,
        // 3,000,000 remain, which is within the limits.
        int64_t own = chips;
        for (const auto& [source, income] : incomes) {
            // Winnings at a table may be larger than any gift, so largestGift doesn't apply to
            // them.
            const bool isGift = source != ECurrencySource_toString(ECurrencySource::INGAME_EARNING);
            if (givenByTheGame.contains(source))
                own -= income.sum;
            else
                EXPECT_TRUE(!isGift || income.largest <= largestGift) << source << " brings " << income.largest;
        }
        EXPECT_GE(own, leastAfterThreeDays);
        EXPECT_LE(own, mostAfterThreeDays);
    }
    void print() const {
        for (const auto& [source, income] : incomes)
            std::printf("  %-32s %12lld, at most %lld\n", source.c_str(), static_cast<long long>(income.sum),
                        static_cast<long long>(income.largest));
        std::printf("  the player has %lld chips\n", static_cast<long long>(chips));
    }
};

// Plays one visit and records it in its account. The chips are recorded by a signal from
// construction on, so changes before that are not among the incomes. The app must have been
// started, and the Visit must outlive this object.
class Visitor {
public:
    Visitor(Visit& lobby, int appEdition) : visit(lobby), edition(appEdition) {}

    // The popups are noted right after the first clear(), before the player opens any screen, so
    // that only those that came by themselves are counted. The quests are noted before the hands
    // are played, because questsFor() finds only running ones and a quest may be finished by then.
    Account play() {
        visit.clear();
        for (const Visit::Opening& one : visit.opened())
            account.opened.push_back(one.popup);
        lookAround();
        collect();
        noteQuests();
        playSomeHands();
        // This is the progress since the quest began, so progress from an earlier visit counts
        // too. It's read before the second collect(), which claims finished quests.
        for (auto& [id, hasMoved] : account.quests)
            hasMoved = UserQuestsDataManager::getInstance().getUserQuest(id)->numTasksCompleted > 0;
        collect();
        for (const std::string& line : engine::testing::logLines())
            EXPECT_EQ(line.find("damaged picture '"), std::string::npos) << line;
        account.chips = chips();
        return account;
    }

    // Checks that the gifts alone are enough for a table, then sets the balance to 0 for the next
    // visit. The loss is booked as INGAME_EARNING, like one at a table.
    void loseAllThatHeCollects() {
        visit.clear();
        collect();
        EXPECT_GT(chips(), AppConfig::Ins().minCoinBalanceToPlay) << "the player has too few chips for any table";
        UserCurrencyManager::getInstance().changeUserBalance(ECurrency::COIN, -chips(),
                                                             ECurrencySource::INGAME_EARNING);
    }

private:
    // Opens a screen, taps the given buttons as long as one of them shows, and returns to the lobby.
    void take(const std::function<void()>& open, std::initializer_list<const char*> taps) {
        // Ends the loop if a button stays on the screen after each tap.
        constexpr int most = 15;
        open();
        visit.advance(2);
        // Tries the buttons in the given order and taps the first that shows, waiting up to half a
        // second for each.
        const auto tapAny = [&] {
            return std::ranges::any_of(taps, [&](const char* name) { return visit.tapIfItComes(name, 0.5); });
        };
        // The popup is checked first, so that nothing in the lobby is tapped once it has closed.
        // If the screen never opened, nothing is tapped at all.
        for (int tapped = 0; visit.topPopup() && tapped < most && tapAny(); ++tapped)
            visit.advance(3);
        leave();
    }
    // Closes the screen and then whatever opens after it. clear() also waits until no popup has
    // been open for a while, so each call costs several seconds of game time.
    void leave() {
        visit.tapIfItComes("close_button", 0.3);
        visit.clear();
    }
    // Keeps only the pointer, so the name must outlive the function, as a string literal does. A
    // missing button is no error: nothing opens, and take() has nothing to tap.
    std::function<void()> button(const char* name) {
        return [this, name] { visit.tapIfItComes(name, 0.5); };
    }

    void collect() {
        take(button("inbox_button"), {"~Collect"});
        take(button("quest_node/button"), {"claim_button"});
        take(button("FileNode_battle_pass/button"), {"lower_part/collect_button"});
        // While the timer shows, the gift isn't ready.
        if (!visit.waitFor("secret_gift_node/timer_label", 0.3))
            take(button("secret_gift_node/button"), {"layer_secretgift_card1/card_button", "center_button"});
        if (hasTile("SAGAMAP"))
            take([] { Destinations::open(EDestination::WORLD_TOUR); },
                 {"collect_btn", "ok_button", "COMPLETE_REWARD_NOT_COLLECTED/button"});
        if (hasTile("SAGAMAP") && SagaMapManager::getInstance().isDashboardTileNotifVisible()) {
            // Collect the prizes of an event that has ended.
            take([] { Destinations::open(EDestination::WORLD_TOUR); }, {"collect_btn", "location/button"});
            EXPECT_FALSE(SagaMapManager::getInstance().isDashboardTileNotifVisible())
                << "the player can't collect the prize";
        }
        // Read once before the loop, so that all spins of this visit use the same wheel even if
        // the tile disappears after the first.
        const bool hasFirstWheel = hasTile("SPIN_WHEEL");
        // Spins until no gems are left or a round leaves their number unchanged. If the gems go
        // from 2 to 1 to 0, there are two rounds. If the button never comes, the number stays at 2
        // and the loop ends after one round, so it can't hang.
        for (int64_t gems = 0; gems != gemsLeft() && gemsLeft() > 0;) {
            gems = gemsLeft();
            Destinations::open(hasFirstWheel ? EDestination::FIRST_SPIN_WHEEL : EDestination::SPIN_WHEEL);
            if (visit.tapIfItComes("button_spin", 3))
                visit.advance(9);
            leave();
        }
    }
    static int64_t gemsLeft() { return UserCurrencyManager::getInstance().getUserBalance(ECurrency::GEMS); }

    // Looks through everything that shows inside the scroll view. A tile counts even if the player
    // would have to scroll to it, since isOnScreen() isn't asked.
    bool hasTile(const char* name) const {
        bool found = false;
        forEachShown(visit.node("scroll_view"), [&](const engine::Node* tile) { found |= tile->name() == name; });
        return found;
    }

    // Plays in three steps: the edition's own game, then the other tables to which running quests
    // lead, then more rounds where a quest hasn't moved. Finally it plays for each unlocked place
    // on the saga map.
    void playSomeHands() {
        const EGameId game = edition == Editions::blackjack   ? EGameId::BLACKJACK
                             : edition == Editions::teenPatti ? EGameId::TEENPATTI
                                                              : EGameId::POKER;
        playSomeHands(game, EConnectionMode::ONLINE);
        // The edition's own online table was played just above, so it's left out here. The retries
        // below include it again.
        for (const auto& [destination, other, mode] : tables)
            if ((other != game || mode != EConnectionMode::ONLINE) && !questsFor(destination).empty())
                playSomeHands(other, mode);
        // The quests are looked up again before each try, so the player stops as soon as all of
        // them have moved. Tries 0, 2 and 4 use a tenth of the chips, and tries 1, 3 and 5 the
        // small share.
        for (const auto& [destination, other, mode] : tables)
            for (int tries = 0; tries < moreTries && hasQuestThatRests(destination); ++tries)
                playSomeHands(other, mode, tries % 2 == 0 ? shareForTable : smallShare);
        for (const auto& place : UserSagaMapLocationManager::getInstance().getAllUserLocations())
            if (hasTile("SAGAMAP") && place->progressState == ESagaMapUserLocationState::UNLOCKED) {
                // Set only while these hands are played, so that they belong to this place. The -1
                // afterwards keeps later hands apart from it.
                SagaMapManager::getInstance().currentLocationId = place->locationId;
                playSomeHands(game, EConnectionMode::ONLINE);
                SagaMapManager::getInstance().currentLocationId = -1;
            }
    }
    void playSomeHands(EGameId game, EConnectionMode mode, int64_t share = shareForTable) {
        // The balance must be above the minimum, not equal to it. If the minimum is 1,000, least
        // is 1,001. A player with 50,000 chips then takes 5,000 as a tenth, but 1,001 for the
        // small share, since 5 chips would be too few.
        const int64_t least = AppConfig::Ins().minCoinBalanceToPlay + 1;
        if (chips() >= least)
            visit.playHands(game, mode, handsInARow, std::max(least, chips() / share));
        // Runs even if no hand was played, so that the lobby is clear for the next step.
        visit.clear();
    }
    // Any progress is enough. A quest that has begun to move isn't played for again, even if it
    // isn't finished.
    static bool hasQuestThatRests(int32_t destination) {
        return std::ranges::any_of(questsFor(destination), [](int32_t id) {
            return UserQuestsDataManager::getInstance().getUserQuest(id)->numTasksCompleted == 0;
        });
    }
    // Returns the running quests whose buttons lead to this table.
    static std::vector<int32_t> questsFor(int32_t destination) {
        // A record whose quest isn't in the quest data gives null and is skipped.
        std::vector<int32_t> found;
        for (const auto& [id, record] : UserQuestsDataManager::getInstance().getUserQuestMap())
            if (const auto quest = QuestDataManager::getInstance().getQuestByID(id);
                quest && quest->questGoButtonDestination == destination && record->status == EUserQuestStatus::RUNNING)
                found.push_back(id);
        return found;
    }
    // The false is only a start value. play() replaces it after the hands.
    void noteQuests() {
        for (const auto& table : tables)
            for (const int32_t id : questsFor(table.destination))
                account.quests[id] = false;
    }

    void lookAround() {
        // An hour passes here, in which popups may open, so the lobby is cleared again before the
        // tiles are looked at.
        lookAtCountdowns("the lobby", hour + 1);
        visit.clear();
        // Relies on the types being numbered from 0 without gaps, with MINI_GAME as the last. A
        // type after it wouldn't be looked at.
        for (int32_t type = 0; type <= EMainMenuCenterButtonType::MINI_GAME; ++type)
            lookAtTile(static_cast<EMainMenuCenterButtonType::Enum>(type));
        for (const EDestination place : places)
            if (Destinations::isThere(place))
                lookAt(fmt::format("destination {}", static_cast<int>(place)), [place] { Destinations::open(place); });
        for (const char* name : buttons)
            if (visit.waitFor(name, 0.5))
                lookAt(name, button(name));
    }

    void lookAtTile(EMainMenuCenterButtonType::Enum type) {
        const std::string name = EMainMenuCenterButtonType::getString(type);
        // Which tiles show depends on the edition and the player's progress, so a missing one is
        // no failure.
        if (!hasTile(name.c_str()))
            return;
        const EDestination place = EMainMenuCenterButtonType::getDestination(type);
        EXPECT_TRUE(Destinations::isThere(place)) << name << " has no destination";
        bool hasPicture = false;
        // The picture may be on the tile itself or on any node that shows inside it, either as an
        // image or as a button's image. One is enough. Paths that contain "transperant" don't
        // count, and the spelling must match the file names.
        forEachShown(visit.node(name), [&](const engine::Node* node) {
            const auto* picture = dynamic_cast<const engine::ImageView*>(node);
            const auto* image = dynamic_cast<const engine::Button*>(node);
            const std::string path = picture ? picture->image() : image ? image->image() : "";
            hasPicture |= !path.empty() && path.find("transperant") == std::string::npos;
        });
        EXPECT_TRUE(hasPicture) << name << " has no picture";
        lookAt(name, [place] { Destinations::open(place); });
    }

    // Opens a screen, checks it and returns to the lobby. The lists are checked first, because the
    // check of the countdowns lets a minute pass, which can change the screen.
    void lookAt(const std::string& name, const std::function<void()>& open) {
        open();
        visit.advance(2);
        if (!visit.topPopup())
            return complain(name + " opens nothing");
        lookAtLists(name);
        lookAtCountdowns(name, 61);
        leave();
    }

    void lookAtLists(const std::string& name) const {
        Popup* popup = visit.topPopup();
        // A list with at least one visible child is in order. An empty one needs some text whose
        // middle lies within the list's area. The text is searched in the whole popup, since it
        // may lie over the list without being its child.
        forEachShown(popup, [&](engine::Node* node) {
            const auto* list = dynamic_cast<engine::ScrollView*>(node);
            if (!list || std::ranges::any_of(list->children(), &engine::Node::visible))
                return;
            bool hasWord = false;
            forEachShown(popup, [&](const engine::Node* text) {
                // In the list's own coordinates, so that it can be compared with a rectangle that
                // starts at 0, 0.
                const engine::Vec2 middle =
                    node->toLocal(text->toWorld({text->size().width / 2, text->size().height / 2}));
                hasWord |= !Visit::textOn(text).empty() &&
                           engine::Rect{0, 0, node->size().width, node->size().height}.contains(middle);
            });
            if (!hasWord)
                complain(fmt::format("{}: {} is empty without an explanation", name, node->name()));
        });
    }

    // Lets this many seconds pass and checks that all countdowns on the screen have changed. In the lobby, pass more
    // than an hour, since some countdowns there show only hours. In popups, pass about a minute, since an event could
    // end within an hour.
    void lookAtCountdowns(const std::string& name, double seconds) {
        // Matches "2d:05h", "12h:30" and "1:30". After an hour and a second, each of them must
        // have changed.
        static const std::regex hours("[0-9][dh]?:[0-9]{2}");
        // Matches "03h:20m" and "1:30", but not "2d:05h", which may rightly stay the same for a
        // minute.
        static const std::regex minutes("[0-9]{2}m|[0-9]:[0-9]{2}");
        // The references keep the nodes alive. Otherwise a new node could get the address of a
        // deleted one and be taken for it below.
        std::vector<std::pair<engine::RefPtr<engine::Node>, std::string>> countdowns;
        engine::Node* screen = visit.topPopup();
        if (!screen)
            screen = engine::runningScene();
        forEachShown(screen, [&](engine::Node* node) {
            if (const std::string text = Visit::textOn(node);
                isOnScreen(node) && std::regex_search(text, seconds < hour ? minutes : hours))
                countdowns.emplace_back(engine::RefPtr<engine::Node>(node), text);
        });
        if (countdowns.empty())
            return;
        // The clocks jump without any frames in between. The 1.1 seconds after that give
        // countdowns that are updated once a second the time to show the new value.
        engine::testing::moveClocks(seconds);
        visit.advance(1.1);
        // Walks the screen again instead of the saved list, so that a countdown that is gone or
        // hidden by now isn't reported.
        forEachShown(screen, [&](engine::Node* node) {
            for (const auto& [countdown, text] : countdowns)
                if (countdown.get() == node && Visit::textOn(node) == text)
                    complain(fmt::format("{}: {} has stopped at {}", name, node->name(), text));
        });
    }

    // Adds a failure without ending the visit, so that one run can report several screens.
    void complain(const std::string& what) const {
        visit.savePicture(fmt::format("sixty_days_{}", edition));
        ADD_FAILURE() << what;
    }

    Visit& visit;
    int edition;
    Account account;
    // Declared last, so that it's disconnected before the account that it writes to is destroyed.
    // The function holds this, so a Visitor must not be copied or moved.
    ScopedConnection balance = SignalManager::currencyBalanceChangedSignal.connect(
        [this](ECurrency currency, int64_t before, int64_t now, int, int, ECurrencySource source, int64_t) {
            if (currency != ECurrency::COIN)
                return;
            Income& income = account.incomes[ECurrencySource_toString(source)];
            income.sum += now - before;
            income.largest = std::max(income.largest, now - before);
            ++income.times;
        });
};

} // namespace

class SixtyDays : public testing::TestWithParam<int> {
protected:
    // Any value turns it on, even an empty one, since only the variable's presence is checked.
    static bool playsAll() { return std::getenv("SIXTY_DAYS") != nullptr; }
};

INSTANTIATE_TEST_SUITE_P(Editions, SixtyDays,
                         testing::Values(Editions::poker, Editions::blackjack, Editions::teenPatti),
                         testing::PrintToStringParamName());

// Failures within a visit are reported where they occur, while the checks here concern what the
// visits add up to.
TEST_P(SixtyDays, FindNoFaultOnAnyScreen) {
    Player player(GetParam());
    Account all;
    // How often the player got prizes for the previous league season, by the season in which they were paid.
    std::map<int64_t, int> seasons;
    for (const auto& [day, oclock] : std::span(visits).first(playsAll() ? std::size(visits) : firstVisits)) {
        const std::string name = fmt::format("day {}, {}:00", day, oclock);
        SCOPED_TRACE(name);
        // True once, at the first visit after day 3. At that point the total holds exactly the
        // visits of the first three days. The short run never gets there.
        if (day > 3 && all.lastDay <= 3)
            all.expectGoodStart();
        // Day 2 at 8:00 is one whole day and 8 hours after firstDay, since days count from 1.
        const int64_t now = firstDay + (day - 1) * wholeDay + oclock * hour;
        Account one = Account::fromText(
            player.comes(now, [](Visit& visit) { return Visitor(visit, GetParam()).play().toText(); }));
        // Day 1 is the fifth day of season 1489, so that season lasts until day 10, and the visit
        // on day 12 is the first in season 1490. Adding 0 also creates the entry, so a season
        // without a prize is noticed below.
        seasons[now / leagueSeason] +=
            one.incomes[ECurrencySource_toString(ECurrencySource::FAME_SYSTEM_SEASON_END_REWARD)].times;
        EXPECT_LE(one.opened.size(), mostPopups) << fmt::format("{}", fmt::join(one.opened, ", "));
        all.add(one);
        all.lastDay = day;
        std::printf("%s: %lld chips; %s\n", name.c_str(), static_cast<long long>(one.chips),
                    fmt::format("{}", fmt::join(one.opened, ", ")).c_str());
        // The next visit forks. Text that was still in the buffer would be copied into the new
        // process and could be printed twice.
        std::fflush(stdout);
    }
    // The player wasn't there before the first season, so it pays nothing. Each later one must pay
    // exactly once, however many visits fall into it.
    for (const auto& [season, paid] : seasons)
        EXPECT_EQ(paid, season == seasons.begin()->first ? 0 : 1) << "season " << season;
    // In the short run, there are too few visits to expect progress in each quest.
    for (const auto& [quest, hasMoved] : all.quests)
        EXPECT_TRUE(hasMoved || !playsAll()) << "quest " << quest << " never makes progress";
    all.print();
    player.forget();
}

// The player loses all chips at each visit.
TEST_P(SixtyDays, BringNewChipsWithinTwoHours) {
    Player player(GetParam());
    // All 14 visits reach from 10:00 to 12:00 on the next day, so that gifts that come once a day
    // can't carry the player through.
    for (int visit = 0; visit < (playsAll() ? 14 : 2); ++visit) {
        SCOPED_TRACE(fmt::format("after {} hours", 2 * visit));
        player.comes(firstDay + (10 + 2 * visit) * hour, [](Visit& lobby) {
            Visitor(lobby, GetParam()).loseAllThatHeCollects();
            return std::string();
        });
    }
    player.forget();
}
