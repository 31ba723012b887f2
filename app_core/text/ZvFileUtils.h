#pragma once

#include <string>

// Keeps small texts on the device in a form that nobody reads or edits by accident, below the writable directory, and
// removes downloaded folders.
class ZvFileUtils {
public:
    static ZvFileUtils& getInstance();

    // Empty when the file is missing or not one of ours.
    std::string getDecryptedStringFromEncryptedFile(const std::string& path) const;
    // Makes the file's directory too. False when it was not written; the old file stays.
    bool saveStringToEncryptedFile(const std::string& path, const std::string& text) const;

    // With all its content. Takes a path relative to the writable directory, or an absolute one below it; refuses any
    // other.
    void deleteDirectory(const std::string& path) const;

    // Whether a path that came from outside may be written to, emptied or deleted: relative, and after all its ".."
    // still below the writable directory.
    static bool isStoragePathAllowed(const std::string& path);
    // Whether emptying that folder would take what belongs to the player: rewards that wait, quests, equipped items.
    static bool holdsPlayersFiles(const std::string& path);
    // Stricter, for a file that outsiders name: relative, and without any "..".
    static bool isPlainPath(const std::string& path);
};
