#pragma once

#include <string>

// Sound effects and one track of music. Without a sound device, all functions behave as if the sound played.
namespace engine::sound {

// Decodes the sound on another thread. If it's played before that is done, it starts a moment later.
void preload(const std::string& path);
void unload(const std::string& path);
// Plays a sound effect. `gain` is its own volume from 0 to 1, by which volume() is multiplied. `pitch` and `pan` are
// ignored. Returns a positive id for stop(), or 0 if the file is missing.
int play(const std::string& path, bool loop = false, float pitch = 1, float pan = 0, float gain = 1);
void stop(int id);
void stopAll();
// Stops all effects except loops.
void stopShort();
// For an app in the background. Pauses all sounds until resumeAll(). If music or a loop is started during the pause, it
// begins at resumeAll(). Other new sounds are dropped. isMusicPlaying() doesn't change.
void pauseAll();
void resumeAll();
// The volume of all effects, from 0 to 1.
float volume();
void setVolume(float volume);

// If other music is audible, it fades out first.
void playMusic(const std::string& path, bool loop = true);
// Fades the music out and ends it.
void endMusic();
// Silences the music immediately, until resumeMusic().
void pauseMusic();
void resumeMusic();
// Returns false while the music is paused, and after endMusic().
bool isMusicPlaying();
// The volume of the music that is started next.
void setMusicVolume(float volume);

} // namespace engine::sound
