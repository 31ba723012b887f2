/*
 * Plays effects and music through engine::sound. playEffect() drops quick repetitions and hands
 * the rest to doPlayEffect(), which checks the sound setting, preloads the file and records the id
 * in a ring buffer. When a popup opens, stopEffectsOnPopupOpen() stops the marked sounds in that
 * buffer and notes the time, which delayed effects check before they play.
 */
#include "app_core/ui_core/GameSoundManager.h"

#include "app_core/settings/AppSettings.h"
#include "app_core/text/Utils.h"
#include "engine/actions/Actions.h"
#include "engine/app/CatchUp.h"
#include "engine/core/Core.h"
#include "engine/device/Device.h"
#include "engine/nodes/Node.h"
#include "engine/sound/Sound.h"

namespace {

// If the same effect is requested again within this time, the repetition is skipped.
constexpr int64_t shortestRepeatMillis = 100;
// A popup that opens within this time after a delayed effect was requested doesn't cancel it.
constexpr float popupSlackMillis = 30;

int64_t awakeMillis() {
    return engine::clock().awakeMicros() / 1000;
}

} // namespace

GameSoundManager& GameSoundManager::getInstance() {
    static GameSoundManager manager;
    return manager;
}

std::string GameSoundManager::getPathWithCorrectedExt(const std::string& path) {
    return Utils::removeFileExtension(path) + ".mp3";
}

uint32_t GameSoundManager::playEffect(const std::string& path, bool stopOnPopupOpen) {
    // Skip effects while the game catches up with missed time. Don't remember them as played, since the player may have
    // to hear them right after.
    if (engine::CatchUp::isRunning())
        return 0;
    const std::string corrected = getPathWithCorrectedExt(path);
    const int64_t now = awakeMillis();
    // Inserts the current time only if the path is new. Otherwise `last` still holds the earlier
    // time.
    const auto [last, isFirst] = lastPlayMillis.try_emplace(corrected, now);
    if (!isFirst && now - last->second < shortestRepeatMillis)
        return dropped;
    // A dropped request doesn't renew the time. Of requests at 0, 60 and 120 ms, the second is
    // dropped, but the third passes because it is measured from 0.
    last->second = now;
    // Checks the original path, since the corrected one contains at least the extension.
    return path.empty() ? 0 : doPlayEffect(corrected, false, stopOnPopupOpen);
}

uint32_t GameSoundManager::doPlayEffect(const std::string& path, bool loop, bool stopOnPopupOpen) {
    if (path.empty() || !AppSettings::getInstance().isGameSoundOn())
        return 0;
    preloadEffect(path);
    const auto id = static_cast<uint32_t>(engine::sound::play(getPathWithCorrectedExt(path), loop));
    // Once ten entries exist, this replaces the oldest. A popup can therefore only stop effects
    // among the last ten.
    playedSounds[nextPlayed] = {id, stopOnPopupOpen};
    nextPlayed = (nextPlayed + 1) % playedSounds.size();
    playedCount = std::min(playedCount + 1, playedSounds.size());
    return id;
}

uint32_t GameSoundManager::playEffectAfterDelay(const std::string& path, engine::Node* node, float delay,
                                                bool stopOnPopupOpen) {
    if (!node)
        return 0;
    node->run(engine::sequence(engine::delay(delay), engine::call([this, path, delay, stopOnPopupOpen] {
                                   const int64_t now = awakeMillis();
                                   const auto sincePopup = static_cast<float>(now - lastPopupOpenMillis);
                                   // The request was made about `delay` seconds ago, so the effect
                                   // is cancelled if the popup opened more than 30 ms after it.
                                   // With a delay of 0.5 s, a popup 300 ms ago cancels it (500 >
                                   // 330), but one 480 ms ago doesn't (500 < 510).
                                   if (delay * 1000 > sincePopup + popupSlackMillis) {
                                       engine::log("GameSoundManager :: sound-cancelled before delay complete "
                                                   "%lld, %lld",
                                                   static_cast<long long>(now),
                                                   static_cast<long long>(lastPopupOpenMillis));
                                       return;
                                   }
                                   playEffect(path, stopOnPopupOpen);
                               })));
    // The sound starts later, so there is no id to return yet.
    return 0;
}

void GameSoundManager::preloadEffect(const std::string& path) {
    // insert() reports whether the path is new, so repeated calls don't load the file again.
    if (const std::string corrected = getPathWithCorrectedExt(path); preloaded.insert(corrected).second)
        engine::sound::preload(corrected);
}

void GameSoundManager::reloadAllEffects() {
    for (const std::string& path : preloaded) {
        engine::sound::unload(path);
        engine::sound::preload(path);
    }
}

void GameSoundManager::stopEffect(uint32_t soundId) {
    engine::sound::stop(static_cast<int>(soundId));
}

void GameSoundManager::stopAllEffects() {
    engine::sound::stopAll();
}

void GameSoundManager::stopEffectsOnPopupOpen() {
    lastPopupOpenMillis = awakeMillis();
    engine::log("GameSoundManager :: _lastPopupOpenTriggerTime : %lld", static_cast<long long>(lastPopupOpenMillis));
    // Entries fill the array from index 0, so the first `playedCount` are valid both before and
    // after the buffer has wrapped around.
    for (size_t i = 0; i < playedCount; ++i)
        if (playedSounds[i].stopOnPopupOpen)
            stopEffect(playedSounds[i].soundId);
    // Forgets unmarked sounds too. Both values must be reset together, or new entries would lie
    // outside the range that the loop above visits.
    playedCount = 0;
    nextPlayed = 0;
}

void GameSoundManager::playBackgroundMusic(const std::string& path) {
    // Stays set after the music ends or pauses.
    currentBackgroundMusic = path;
    engine::sound::playMusic(path);
}

void GameSoundManager::endBackgroundMusic() {
    engine::sound::endMusic();
}

void GameSoundManager::pauseBackgroundMusic() {
    engine::sound::pauseMusic();
}

void GameSoundManager::resumeBackgroundMusic() {
    engine::sound::resumeMusic();
}

bool GameSoundManager::isBackgroundMusicPlaying() const {
    return engine::sound::isMusicPlaying();
}

void GameSoundManager::setBackgroundMusicVolume(float volume) {
    engine::sound::setMusicVolume(volume);
}

void GameSoundManager::vibrateDevice(float seconds) {
    // Like effects, vibrations are skipped during a catch-up.
    if (AppSettings::getInstance().isVibrationOn() && !engine::CatchUp::isRunning())
        engine::vibrate(seconds);
}
