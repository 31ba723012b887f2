#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <set>
#include <string>

namespace engine {
class Node;
}

// All sound of the game. Any extension of an effect's path becomes ".mp3"; the player's settings are obeyed; the same
// effect does not start twice within 100 ms; flagged effects fall silent when a popup opens.
class GameSoundManager {
public:
    // What playEffect gives for a repeat that was dropped.
    static constexpr uint32_t dropped = UINT32_MAX;

    static GameSoundManager& getInstance();

    static std::string getPathWithCorrectedExt(const std::string& path);
    // The sound's id, 0 when nothing plays, `dropped` for a repeat.
    uint32_t playEffect(const std::string& path, bool stopOnPopupOpen = false);
    // Without the rule for repeats; a loop is ended with stopEffect.
    uint32_t doPlayEffect(const std::string& path, bool loop, bool stopOnPopupOpen);
    // The node carries the wait: removing it cancels the sound, and so does a popup that opens meanwhile.
    uint32_t playEffectAfterDelay(const std::string& path, engine::Node* node, float delay,
                                  bool stopOnPopupOpen = false);
    void preloadEffect(const std::string& path);
    void reloadAllEffects();
    void stopEffect(uint32_t soundId);
    void stopAllEffects();
    void stopEffectsOnPopupOpen();

    // The caller obeys the music setting and sets the volume.
    void playBackgroundMusic(const std::string& path);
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

    // The last ten effects; the oldest is overwritten.
    std::array<PlayedSoundInfo, 10> playedSounds;
    size_t playedCount = 0;
    size_t nextPlayed = 0;
    int64_t lastPopupOpenMillis = 0;
    std::string currentBackgroundMusic;
    std::map<std::string, int64_t> lastPlayMillis;
    std::set<std::string> preloaded;
};
