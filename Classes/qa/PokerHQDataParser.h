#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class RCGamePlayRecord;

// Reads recorded hands of no-limit Hold'em, one hand in a paragraph, and keeps those that can be replayed.
class PokerHQDataParser {
public:
    using Lines = std::vector<std::string_view>;

    static PokerHQDataParser& getInstance();

    // Adds the file's usable hands to the records. Says how many hands it holds.
    size_t parseData(const std::string& path);

    // Each fills the record from the lines that it knows.
    void extractGameInfo(const Lines& lines, RCGamePlayRecord& record) const;
    void extractPlayerData(const Lines& lines, RCGamePlayRecord& record);
    void extractBettingData(const Lines& lines, RCGamePlayRecord& record);
    void extractWinningData(const Lines& lines, RCGamePlayRecord& record);
    void extractTableCardsInfo(const Lines& lines, RCGamePlayRecord& record) const;
    // Who only sat there, came or left.
    void removeNonPlayingPlayers(const Lines& lines, RCGamePlayRecord& record) const;
    // A usable hand gets checks behind its last bet, for a replay that goes on longer.
    bool checkValidity(std::string_view hand, RCGamePlayRecord& record) const;
    // The same name keeps its id through all hands; the first gets 1.
    int64_t getPlayerIdFromName(std::string_view name);

    std::shared_ptr<std::vector<std::shared_ptr<RCGamePlayRecord>>> gamePlayRecords =
        std::make_shared<std::vector<std::shared_ptr<RCGamePlayRecord>>>();

private:
    std::map<std::string, int64_t, std::less<>> playerIdsByName;
    int64_t lastPlayerId = 0;
};
