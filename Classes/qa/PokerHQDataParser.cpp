/*
 * Turns a text file of poker hands into records that can be replayed. parseData() treats each
 * paragraph as one hand and runs the extract steps over its lines, which are split into words and
 * compared with patterns. Players are then dropped if they didn't take part, and checkValidity()
 * decides whether the record joins gamePlayRecords. It counts the remaining players, so it must
 * come last. Amounts are stored in cents, and a name keeps its id across hands.
 */
#include "Classes/qa/PokerHQDataParser.h"

#include "Classes/qa/PokerHQUtils.h"
#include "Classes/rooms/RCGamePlayRecord.h"
#include "app_core/text/Utils.h"

namespace {

using Words = std::vector<std::string_view>;
using ActionType = VadBetActionClass::ActionType;

// Number of spare checks that checkValidity() adds for each player.
constexpr int paddingRounds = 5;

// Splits a text into its lines and leaves out empty ones. The lines are views, so the text must
// outlive them. A last line without a line break counts too, because a failed search ends at the
// size of the text.
PokerHQDataParser::Lines linesOf(std::string_view text) {
    PokerHQDataParser::Lines lines;
    for (size_t at = 0; at < text.size();) {
        const size_t end = std::min(text.find('\n', at), text.size());
        if (end > at)
            lines.push_back(text.substr(at, end - at));
        at = end + 1;
    }
    return lines;
}

// Returns whether a line begins with a pattern. "*" matches any word, and "$*" any word that begins with a dollar sign.
bool matches(const Words& line, std::initializer_list<std::string_view> pattern) {
    if (line.size() < pattern.size())
        return false;
    return std::equal(pattern.begin(), pattern.end(), line.begin(), [](std::string_view wanted, std::string_view word) {
        // The text before the final star is a required prefix: "[$*" accepts "[$20". Therefore
        // "**" doesn't stand for any word, but for one that begins with a star.
        return wanted.ends_with('*') ? word.starts_with(wanted.substr(0, wanted.size() - 1)) : word == wanted;
    });
}

// Counts occurrences that don't overlap. The wanted text must not be empty, because the search
// would then never advance.
size_t count(std::string_view text, std::string_view wanted) {
    size_t found = 0;
    for (size_t at = text.find(wanted); at != std::string_view::npos; at = text.find(wanted, at + wanted.size()))
        ++found;
    return found;
}

// Reads an amount such as "[$20", in cents.
int64_t moneyOf(std::string_view word) {
    const size_t start = word.find('$');
    // Starts after the dollar sign, so "[$20" is read as "20" and gives 2000. A word without a
    // dollar sign gives 0.
    return start == std::string_view::npos ? 0 : PokerHQUtils::stringToMoneyMultipliedBy100(word.substr(start + 1));
}

// Reads the cards after the first "[" of a line, and ignores other words.
template <typename AddFn>
void readCards(const Words& line, size_t most, const AddFn& add) {
    auto word = std::ranges::find(line, "[");
    // The bracket must be a word of its own. The loop steps past it first and then stops at "]",
    // at the end of the line or after `most` words. Words that aren't cards count towards that
    // limit.
    for (size_t i = 0; word != line.end() && i < most && ++word != line.end() && *word != "]"; ++i)
        if (const auto card = PokerHQUtils::strToVADCard(*word))
            add(card->id);
}

// Counts a name in a line. It must be a whole word, with or without a colon: "p1" isn't in "p10".
size_t countName(const Words& line, std::string_view name) {
    return static_cast<size_t>(std::ranges::count_if(line, [name](std::string_view word) {
        return word == name || (word.ends_with(':') && word.substr(0, word.size() - 1) == name);
    }));
}

} // namespace

PokerHQDataParser& PokerHQDataParser::getInstance() {
    static PokerHQDataParser parser;
    return parser;
}

size_t PokerHQDataParser::parseData(const std::string& path) {
    std::printf("parsing file :\n%s", Utils::getFileNameFromPath(path).c_str());
    const std::vector<std::string> hands = PokerHQUtils::readParagraphsFromFile(path);
    for (const std::string& hand : hands) {
        // These are views into `hand`, which stays in `hands` until all steps are done.
        const Lines lines = linesOf(hand);
        const auto record = std::make_shared<RCGamePlayRecord>();
        extractGameInfo(lines, *record);
        extractPlayerData(lines, *record);
        extractBettingData(lines, *record);
        extractWinningData(lines, *record);
        extractTableCardsInfo(lines, *record);
        removeNonPlayingPlayers(lines, *record);
        // Valid records are added to those of earlier calls.
        if (checkValidity(hand, *record))
            gamePlayRecords->push_back(record);
    }
    // This is the number of hands in the file, including rejected ones, so it can exceed the
    // number of new records.
    return hands.size();
}

void PokerHQDataParser::extractGameInfo(const Lines& lines, RCGamePlayRecord& record) const {
    std::string gameId;
    int64_t dealerSeat = 0;
    for (const std::string_view text : lines) {
        const Words line = PokerHQUtils::words(text);
        if (matches(line, {"#Game", "No", ":", "*"})) {
            gameId = line[3];
        } else if (!gameId.empty() && line.size() == 5 && matches(line, {"Seat", "*", "is", "the", "button"})) {
            dealerSeat = PokerHQUtils::leadingNumber(line[1]);
            break;
        }
    }
    record.addGameInfo(gameId, static_cast<int32_t>(dealerSeat));
}

void PokerHQDataParser::extractPlayerData(const Lines& lines, RCGamePlayRecord& record) {
    for (const std::string_view text : lines) {
        // An example of such a line: "Seat 3: asha ( $1,000 USD )"
        const Words line = PokerHQUtils::words(text);
        // The colon tells a player's line from the one about the button. The bracket must be the
        // fourth word, so a name has to be a single word.
        if (!matches(line, {"Seat", "*", "*", "(", "$*"}) || !line[1].ends_with(':'))
            continue;
        const std::string_view name = line[2];
        const int64_t id = getPlayerIdFromName(name);
        // Add the player before the loop below, which assigns cards to this id.
        record.addPlayerInfo(static_cast<int32_t>(PokerHQUtils::leadingNumber(line[1])), std::string(name),
                             moneyOf(line[4]), id);
        for (const std::string_view other : lines) {
            const Words shown = PokerHQUtils::words(other);
            // Both forms reveal the cards. Players who match neither get none here, and draw from
            // the deck in the replay.
            if (matches(shown, {name, "shows", "["}) || matches(shown, {name, "doesn't", "show", "["}))
                readCards(shown, 2, [&](int card) { record.addCardToPlayerHand(id, card); });
        }
    }
}

void PokerHQDataParser::extractBettingData(const Lines& lines, RCGamePlayRecord& record) {
    // The flag tells whether an amount must follow the verb. A first bet and a raise are the same
    // action. Posted blinds aren't listed, because the replay places the initial bets itself.
    static constexpr std::tuple<std::string_view, ActionType, bool> verbs[] = {{"folds", ActionType::FOLD, false},
                                                                               {"checks", ActionType::CHECK, false},
                                                                               {"calls", ActionType::CALL, true},
                                                                               {"raises", ActionType::RAISE, true},
                                                                               {"bets", ActionType::RAISE, true}};
    for (const std::string_view text : lines) {
        const Words line = PokerHQUtils::words(text);
        // This form has its verb in another place, so it isn't in the table. The line "asha is
        // all-In [$20" gives an all-in of 2000.
        if (matches(line, {"*", "is", "all-In", "[$*"}))
            record.addBetInfo(getPlayerIdFromName(line[0]), ActionType::ALLIN, moneyOf(line[3]));
        for (const auto& [verb, action, hasMoney] : verbs)
            if (hasMoney ? matches(line, {"*", verb, "[$*"}) : matches(line, {"*", verb}))
                record.addBetInfo(getPlayerIdFromName(line[0]), action, hasMoney ? moneyOf(line[2]) : 0);
    }
}

void PokerHQDataParser::extractWinningData(const Lines& lines, RCGamePlayRecord& record) {
    for (const std::string_view text : lines) {
        const Words line = PokerHQUtils::words(text);
        // Each such line adds an entry of its own: "asha wins $35" adds 3500.
        if (matches(line, {"*", "wins", "$*"}))
            record.addWinInfo(getPlayerIdFromName(line[0]), moneyOf(line[2]));
    }
}

void PokerHQDataParser::extractTableCardsInfo(const Lines& lines, RCGamePlayRecord& record) const {
    for (const std::string_view text : lines) {
        const Words line = PokerHQUtils::words(text);
        // The cards are added in the order of the lines. The replay takes them by position, so the
        // flop has to come before the turn and the river.
        for (const auto& [street, cards] : {std::pair("Flop", 3), {"Turn", 1}, {"River", 1}})
            if (matches(line, {"**", "Dealing", street, "**", "["}))
                readCards(line, static_cast<size_t>(cards), [&](int card) { record.addCardToTable(card); });
    }
}

void PokerHQDataParser::removeNonPlayingPlayers(const Lines& lines, RCGamePlayRecord& record) const {
    std::vector<int64_t> idle;
    for (const auto& player : *record.getPlayerinfovector()) {
        // A player who took part is named at least twice: with their seat, and in the hand itself. Lines that only say
        // that they are sitting out, left or joined don't count.
        size_t named = 0;
        std::array<bool, 3> only{};
        for (const std::string_view text : lines) {
            const size_t here = countName(PokerHQUtils::words(text), player->getName());
            named += here;
            // Notes for each of the three phrases whether some line contains it once and names the
            // player once.
            for (size_t i = 0; i < only.size(); ++i)
                only[i] |= here == 1 && count(text, std::array{"is sitting out", "has left the table",
                                                               "has joined the table"}[i]) == 1;
        }
        // Someone with a seat line and a fold is named twice and stays. Someone with a seat line
        // and "is sitting out" is also named twice, but now needs three mentions and is dropped.
        if (named < 2 + static_cast<size_t>(std::ranges::count(only, true)))
            idle.push_back(player->getPlayerid());
    }
    // Removed only now, because the loop above is still walking through the list of players.
    for (const int64_t id : idle)
        record.removePlayerInfo(id);
}

bool PokerHQDataParser::checkValidity(std::string_view hand, RCGamePlayRecord& record) const {
    // The replay places the blinds itself, so hands with several posted blinds of one kind are
    // rejected, as are those in which somebody ran out of time.
    if (count(hand, "posts big blind") > 1 || count(hand, "posts small blind") > 1 ||
        count(hand, "could not respond in time.") > 0)
        return false;

    // If two players are left and one of them has hidden their cards, nobody can tell who should win.
    const auto folds = std::ranges::count(*record.getBetinfovector(), ActionType::FOLD, &RCBetInfo::getBetaction);
    const auto players = static_cast<std::ptrdiff_t>(record.getPlayerinfovector()->size());
    // With six players and four folds, two are left, so at least two hands must be revealed. If
    // only one player is left, no cards are needed.
    if (players - folds == 2 && count(hand, "shows [ ") + count(hand, "doesn't show [ ") <= 1) {
        std::printf("\nroom not valid because of mucks gameId:%s\n", record.getGameinfo()->getGameid().c_str());
        return false;
    }
    // A replayed player without a bet left folds. These checks come after the recorded actions, so
    // a player who is asked more often than in the record checks instead.
    for (int round = 0; round < paddingRounds; ++round)
        for (const auto& player : *record.getPlayerinfovector())
            record.addBetInfo(player->getPlayerid(), ActionType::CHECK, 0);
    return true;
}

int64_t PokerHQDataParser::getPlayerIdFromName(std::string_view name) {
    const auto known = playerIdsByName.find(name);
    if (known != playerIdsByName.end())
        return known->second;
    // The id is raised before it is used, so lastPlayerId is always the one given out last.
    playerIdsByName.emplace(name, ++lastPlayerId);
    return lastPlayerId;
}
