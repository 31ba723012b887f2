#pragma once

#include "Classes/cards/VADHandClass.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// One hand of the IRC poker database.
struct IRCHDBData {
    int64_t timestamp = 0;
    int64_t handNumber = 0;
    int64_t playerCount = 0;
    // Number of players and size of the pot at the flop, turn, river and showdown.
    std::vector<int64_t> roundPlayerCounts;
    std::vector<int64_t> roundPotSizes;
    VADHandClass::CardSet boardCards;
};

// A player's actions in a hand.
struct IRCPDBData {
    int64_t timestamp = 0;
    std::string playerName;
    int64_t playerCount = 0;
    int64_t position = 0;
    // Values of VadBetActionClass::ActionType, and other numbers for actions that it doesn't have.
    std::vector<int32_t> preflopActions;
    std::vector<int32_t> flopActions;
    std::vector<int32_t> turnActions;
    std::vector<int32_t> riverActions;
    int64_t bankroll = 0;
    int64_t amountBet = 0;
    int64_t winnings = 0;
    VADHandClass::CardSet holeCards;
};

class IRCUtils {
public:
    static int32_t charToPlayerAction(char letter);
};

// Reads the IRC poker database: a file "hdb" with a line for each hand, and a folder "pdb" with a file for each player.
class IRCDataParser {
public:
    static IRCDataParser& getInstance();

    void parseHDBFile(const std::string& folder);
    void parsePDBFiles(const std::string& folder);

    // Read a line of the file "hdb", or of a player's file in "pdb". They return null if the line is too short.
    static std::shared_ptr<IRCHDBData> readHDBDataFromLine(std::string_view line);
    static std::shared_ptr<IRCPDBData> readPDBDataFromLine(std::string_view line);
    static std::vector<std::string> readLinesFromFile(const std::string& path);

    std::map<int64_t, std::shared_ptr<IRCHDBData>> hdbDataByTimestamp;
    // The players of each hand, sorted by position. The key is the timestamp of the hand.
    std::map<int64_t, std::vector<std::shared_ptr<IRCPDBData>>> pdbDataByTimestamp;
    size_t playerLines = 0;
    size_t skippedLines = 0;
};
