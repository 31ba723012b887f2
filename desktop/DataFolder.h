#pragma once

#include <string>

namespace desktop {

// The folder in which the game keeps the player's data. Only one running game may use it, since two would overwrite
// each other's balances.
class DataFolder {
public:
    // Creates the folder if it's missing, accessible only to its owner, and removes unfinished files of runs that were
    // killed.
    explicit DataFolder(const std::string& path);
    ~DataFolder();
    DataFolder(const DataFolder&) = delete;
    DataFolder& operator=(const DataFolder&) = delete;

    // Returns false if another running game uses the folder. Nothing in it may be read or written then.
    bool isOurs() const { return ours; }
    // Returns false if the folder can't be written: it belongs to another user, or the disk is read-only or full.
    bool canSave() const { return writable; }

private:
    int lock;
    bool ours;
    bool writable = false;
};

} // namespace desktop
