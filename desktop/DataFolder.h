#pragma once

#include <string>

namespace desktop {

// The folder with all that the game keeps of its player. One running copy has it at a time, since two would overwrite
// each other's balances.
class DataFolder {
public:
    // Makes the folder when it is missing, for its owner alone, and removes what killed runs left in it.
    explicit DataFolder(const std::string& path);
    ~DataFolder();
    DataFolder(const DataFolder&) = delete;
    DataFolder& operator=(const DataFolder&) = delete;

    // False while another copy has it: then nothing in it may be read or written.
    bool isOurs() const { return ours; }
    // False where nothing can be written: a folder of somebody else, a disk that is read-only or full.
    bool canSave() const { return writable; }

private:
    int lock;
    bool ours;
    bool writable = false;
};

} // namespace desktop
