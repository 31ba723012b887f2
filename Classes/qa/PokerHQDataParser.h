#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class RCGamePlayRecord;

// Reads recorded hands of no-limit Hold'em, one per paragraph, and keeps those that can be replayed.
class PokerHQDataParser {
public:
    using Lines = std::vector<std::string_view>;

    static PokerHQDataParser& getInstance();

    // Adds the file's usable hands to gamePlayRecords. Returns the number of all hands in the file.
    size_t parseData(const std::string& path);

    // The following functions get the lines of one hand. Each extract...() function adds to the record what it finds
    // there.
    void extractGameInfo(const Lines& lines, RCGamePlayRecord& record) const;
    void extractPlayerData(const Lines& lines, RCGamePlayRecord& record);
    void extractBettingData(const Lines& lines, RCGamePlayRecord& record);
    void extractWinningData(const Lines& lines, RCGamePlayRecord& record);
    void extractTableCardsInfo(const Lines& lines, RCGamePlayRecord& record) const;
    // Removes players who only sat at the table, joined or left.
    void removeNonPlayingPlayers(const Lines& lines, RCGamePlayRecord& record) const;
    // Returns whether the hand can be replayed. If so, appends some CHECK actions for each player, in case the replay
    // needs more actions than were recorded.
    bool checkValidity(std::string_view hand, RCGamePlayRecord& record) const;
    // Returns the id of a player, which is the same in all hands. Ids start at 1.
    int64_t getPlayerIdFromName(std::string_view name);

    std::shared_ptr<std::vector<std::shared_ptr<RCGamePlayRecord>>> gamePlayRecords =
        std::make_shared<std::vector<std::shared_ptr<RCGamePlayRecord>>>();

private:
    std::map<std::string, int64_t, std::less<>> playerIdsByName;
    int64_t lastPlayerId = 0;
};
