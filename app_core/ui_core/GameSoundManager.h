#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <set>
#include <string>

namespace engine {
class Node;
}

// Plays all sound effects and music of the game. The extension of an effect's path is always replaced by ".mp3".
// Effects obey the player's sound setting.
class GameSoundManager {
public:
    // Returned by playEffect() for a repetition that it skipped.
    static constexpr uint32_t dropped = UINT32_MAX;

    static GameSoundManager& getInstance();

    static std::string getPathWithCorrectedExt(const std::string& path);
    // Returns the sound's id, 0 if nothing is played, or `dropped` if the same effect started less than 100 ms ago.
    // With stopOnPopupOpen the effect stops when a popup opens.
    uint32_t playEffect(const std::string& path, bool stopOnPopupOpen = false);
    // Like playEffect(), but plays repetitions too. Use stopEffect() to end a loop.
    uint32_t doPlayEffect(const std::string& path, bool loop, bool stopOnPopupOpen);
    // Plays the effect after a delay, unless the node is removed or a popup opens before that. Always returns 0.
    uint32_t playEffectAfterDelay(const std::string& path, engine::Node* node, float delay,
                                  bool stopOnPopupOpen = false);
    void preloadEffect(const std::string& path);
    void reloadAllEffects();
    void stopEffect(uint32_t soundId);
    void stopAllEffects();
    void stopEffectsOnPopupOpen();

    // The caller must check the music setting and set the volume.
    void playBackgroundMusic(const std::string& path);
    void endBackgroundMusic();
    void pauseBackgroundMusic();
    void resumeBackgroundMusic();
    bool isBackgroundMusicPlaying() const;
    void setBackgroundMusicVolume(float volume);
    const std::string& getCurrentBackgroundMusic() const { return currentBackgroundMusic; }

    void vibrateDevice(float seconds);

private:
    struct PlayedSoundInfo {
        uint32_t soundId = dropped;
        bool stopOnPopupOpen = false;
    };

    // A ring buffer of the last ten effects.
    std::array<PlayedSoundInfo, 10> playedSounds;
    size_t playedCount = 0;
    size_t nextPlayed = 0;
    int64_t lastPopupOpenMillis = 0;
    std::string currentBackgroundMusic;
    std::map<std::string, int64_t> lastPlayMillis;
    std::set<std::string> preloaded;
};
