/*
 * Reads a text database of poker hands into two maps with the timestamp of the hand as their
 * common key, so that a hand and its players can be brought together. The two parse methods read
 * whole files and pass each line to a reader that takes its values from fixed word positions.
 * Lines that are too short are counted and skipped. Nothing empties the maps, so repeated calls
 * add to them. The folder must end with a slash, because file names are appended directly.
 */
#include "Classes/qa/IRCDataParser.h"

#include "Classes/qa/PokerHQUtils.h"
#include "app_core/text/Utils.h"
#include "engine/files/Files.h"

namespace {

using Words = std::vector<std::string_view>;

// Must be at least 4, because readHDBDataFromLine() reads the fields up to index 3 without
// checking the size.
constexpr size_t leastHandFields = 6;
// The fields up to index 10 are read without a further check. Hole cards follow from index 11 and
// may be missing.
constexpr size_t leastPlayerFields = 11;

// Reads the fields from first up to, but not including, last. With 8, 13 and a line of 11 fields,
// these are 8, 9 and 10. Words that aren't cards are left out, so the result can be shorter than
// the range.
void readCards(const Words& fields, size_t first, size_t last, VADHandClass::CardSet& cards) {
    for (size_t i = first; i < std::min(last, fields.size()); ++i)
        if (const auto card = PokerHQUtils::strToVADCard(fields[i]))
            cards.push_back(card);
}

// Returns one number per letter. Unknown letters give 0 instead of being dropped, so positions
// still match the text.
std::vector<int32_t> actionsOf(std::string_view letters) {
    std::vector<int32_t> actions;
    std::ranges::transform(letters, std::back_inserter(actions), &IRCUtils::charToPlayerAction);
    return actions;
}

} // namespace

// Upper and lower case differ: "k" is a check but "K" is 8, and "b" is a raise but "B" is 6. Other
// letters give 0.
int32_t IRCUtils::charToPlayerAction(char letter) {
    using ActionType = VadBetActionClass::ActionType;
    // The last three letters mean blind, quit and kicked. ActionType has no values for them, so they have numbers of
    // their own.
    static constexpr std::pair<char, int32_t> codes[] = {{'f', static_cast<int32_t>(ActionType::FOLD)},
                                                         {'k', static_cast<int32_t>(ActionType::CHECK)},
                                                         {'c', static_cast<int32_t>(ActionType::CALL)},
                                                         {'b', static_cast<int32_t>(ActionType::RAISE)},
                                                         {'r', static_cast<int32_t>(ActionType::RAISE)},
                                                         {'A', static_cast<int32_t>(ActionType::ALLIN)},
                                                         {'B', 6},
                                                         {'Q', 7},
                                                         {'K', 8}};
    const auto* found = std::ranges::find(codes, letter, &std::pair<char, int32_t>::first);
    return found == std::end(codes) ? 0 : found->second;
}

IRCDataParser& IRCDataParser::getInstance() {
    static IRCDataParser parser;
    return parser;
}

std::vector<std::string> IRCDataParser::readLinesFromFile(const std::string& path) {
    return Utils::split(engine::files::readText(path), '\n');
}

void IRCDataParser::parseHDBFile(const std::string& folder) {
    for (const std::string& line : readLinesFromFile(folder + "hdb")) {
        // If two lines have the same timestamp, the later one replaces the earlier one.
        if (const auto hand = readHDBDataFromLine(line))
            hdbDataByTimestamp[hand->timestamp] = hand;
        else
            ++skippedLines;
    }
}

void IRCDataParser::parsePDBFiles(const std::string& folder) {
    for (const std::string& name : engine::files::list(folder + "pdb"))
        for (const std::string& line : readLinesFromFile(folder + "pdb/" + name)) {
            if (const auto player = readPDBDataFromLine(line)) {
                pdbDataByTimestamp[player->timestamp].push_back(player);
                ++playerLines;
            } else {
                ++skippedLines;
            }
        }
    // Sort only after all files are read, since the players of one hand come from different files.
    // Players with equal positions keep the order in which they were read.
    for (auto& [timestamp, players] : pdbDataByTimestamp)
        std::ranges::stable_sort(players, {}, &IRCPDBData::position);
}

std::shared_ptr<IRCHDBData> IRCDataParser::readHDBDataFromLine(std::string_view line) {
    const Words fields = PokerHQUtils::words(line);
    if (fields.size() < leastHandFields)
        return nullptr;
    auto hand = std::make_shared<IRCHDBData>();
    hand->timestamp = PokerHQUtils::leadingNumber(fields[0]);
    hand->handNumber = PokerHQUtils::leadingNumber(fields[2]);
    hand->playerCount = PokerHQUtils::leadingNumber(fields[3]);
    // "3/450" means 3 players and a pot of 450.
    for (size_t i = 4; i < std::min<size_t>(8, fields.size()); ++i) {
        // A field without a slash adds nothing to either list, so both lists have the same length,
        // but it can be less than four.
        const size_t slash = fields[i].find('/');
        if (slash == std::string_view::npos)
            continue;
        hand->roundPlayerCounts.push_back(PokerHQUtils::leadingNumber(fields[i]));
        hand->roundPotSizes.push_back(PokerHQUtils::leadingNumber(fields[i].substr(slash + 1)));
    }
    // Up to five board cards, at indexes 8 to 12. A hand that ended early simply has fewer.
    readCards(fields, 8, 13, hand->boardCards);
    return hand;
}

std::shared_ptr<IRCPDBData> IRCDataParser::readPDBDataFromLine(std::string_view line) {
    const Words fields = PokerHQUtils::words(line);
    if (fields.size() < leastPlayerFields)
        return nullptr;
    auto player = std::make_shared<IRCPDBData>();
    // This copies the name. The fields are only views into the line, which doesn't outlive the
    // parsing.
    player->playerName = fields[0];
    player->timestamp = PokerHQUtils::leadingNumber(fields[1]);
    player->playerCount = PokerHQUtils::leadingNumber(fields[2]);
    player->position = PokerHQUtils::leadingNumber(fields[3]);
    player->preflopActions = actionsOf(fields[4]);
    player->flopActions = actionsOf(fields[5]);
    player->turnActions = actionsOf(fields[6]);
    player->riverActions = actionsOf(fields[7]);
    player->bankroll = PokerHQUtils::leadingNumber(fields[8]);
    player->amountBet = PokerHQUtils::leadingNumber(fields[9]);
    player->winnings = PokerHQUtils::leadingNumber(fields[10]);
    readCards(fields, 11, 13, player->holeCards);
    return player;
}
