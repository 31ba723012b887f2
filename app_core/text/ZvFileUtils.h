#pragma once

#include <string>
#include <vector>

// Saves small strings below the writable folder in a form that isn't easily read or edited, and deletes downloaded
// folders.
class ZvFileUtils {
public:
    static ZvFileUtils& getInstance();

    // Returns an empty string if the file is missing or wasn't saved by this class.
    std::string getDecryptedStringFromEncryptedFile(const std::string& path) const;
    // Also creates the folder. Returns false if the file couldn't be written; the old file is kept then. The
    // preferences reach the disk first: if the file marks a reward as collected, a power cut doesn't take its chips.
    bool saveStringToEncryptedFile(const std::string& path, const std::string& text) const;

    // Like saveStringToEncryptedFile(), but doesn't wait for the disk, since the game would stand still. The text is
    // first saved as a preference, in order with all others or atomically with those of the same OneWrite.
    // getDecryptedStringFromEncryptedFile() finds it there, also after a restart. Returns false if there is no key.
    // Main thread only.
    bool saveStringQuickly(const std::string& path, const std::string& text);
    // Lets another thread bring the preferences to the disk, so that a power cut can't take them. Main thread only.
    void syncPreferencesSoon();
    // Lets another thread write the files of saveStringQuickly(), also those of an earlier run that was killed. Called
    // when the app enters the background or ends. Main thread only.
    void writeFiles();
    // Lets another thread write the text of this preference to the files. The preference is removed once they are on
    // the disk, unless it has changed meanwhile. Main thread only.
    void moveToFiles(const std::string& key, const std::vector<std::string>& paths);
    // Returns whether everything from writeFiles() and moveToFiles() was written, or has failed.
    static bool areFilesWritten();

    // Deletes a folder and its contents. The path must be below the writable folder, and can be relative to it or
    // absolute. Any other path is refused.
    void deleteDirectory(const std::string& path) const;

    // Checks a path from an external source before it is written to, emptied or deleted. It must be relative and, after
    // all its ".." are resolved, below the writable folder.
    static bool isStoragePathAllowed(const std::string& path);
    // Returns true if the folder contains data of the player: unclaimed rewards, quests or equipped items.
    static bool holdsPlayersFiles(const std::string& path);
    // A stricter check for file names from an external source: the path must be relative and must not contain "..".
    static bool isPlainPath(const std::string& path);

private:
    bool isSyncPosted = false;
};
