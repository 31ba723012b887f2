#pragma once

#include <string>

namespace desktop {

// The folder in which the game keeps the player's data. Only one running game may use it, since two would overwrite
// each other's balances.
class DataFolder {
public:
    // Creates the folder if it's missing. Makes it accessible only to its owner, and removes unfinished files of runs
    // that were killed. Changes nothing in a folder that the game hasn't used before, unless it's empty.
    explicit DataFolder(const std::string& path);
    ~DataFolder();
    DataFolder(const DataFolder&) = delete;
    DataFolder& operator=(const DataFolder&) = delete;

    // Explains to the player why the game can't use the folder. Empty if it can. Otherwise, nothing in the folder may
    // be read or written.
    const std::string& problem() const { return reason; }

private:
    int lock;
    std::string reason;
};

} // namespace desktop
