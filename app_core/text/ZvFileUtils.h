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
    // Also creates the folder. Returns false if the file couldn't be written; the old file is kept then.
    bool saveStringToEncryptedFile(const std::string& path, const std::string& text) const;

    // Saves the text as a preference in place of the file, so atomically with the other changes of a OneWrite. From
    // then on, getDecryptedStringFromEncryptedFile() finds it there. Use it for what belongs to the player: if the text
    // marks a reward as collected, its chips are saved with it. Returns false if there is no key. Main thread only.
    bool saveWithPreferences(const std::string& path, const std::string& text);
    // Lets another thread bring the preferences to the disk, so that a power cut can't take them. Main thread only.
    void syncPreferencesSoon();
    // Like syncPreferencesSoon(), but then also copies the texts of saveWithPreferences() to their files, for people
    // who look after players. The game only reads these copies if its preferences are lost.
    void copyToFiles();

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
