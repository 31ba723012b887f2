#pragma once

#include <string>

// Short sounds and one looping track of music. Without a sound device everything answers as if it played.
namespace engine::sound {

// Decoding happens on a thread of its own; a sound that is played before it is ready is heard a moment later.
void preload(const std::string& path);
void unload(const std::string& path);
// An id from 1 up, 0 when the file is missing. Pitch and pan are kept, but always sound as 1 and 0.
int play(const std::string& path, bool loop = false, float pitch = 1, float pan = 0, float gain = 1);
void stop(int id);
void stopAll();
// While the app lies in the background: what plays waits until resumeAll, and what is played meanwhile stays silent.
// isMusicPlaying answers as before.
void pauseAll();
void resumeAll();
// Of all effects, 0 to 1.
float volume();
void setVolume(float volume);

void playMusic(const std::string& path, bool loop = true);
void pauseMusic();
void resumeMusic();
// False while paused.
bool isMusicPlaying();
float musicVolume();
void setMusicVolume(float volume);

} // namespace engine::sound
