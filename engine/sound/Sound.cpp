#include "engine/sound/Sound.h"

#include "engine/core/Core.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/testing/Records.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <future>
#include <thread>

namespace engine::sound {

namespace {

constexpr int voices = 32;

// The format of the packaged sounds: mono at 32 kHz. The mixer uses it too, so that only the mix must be converted for
// the device.
constexpr int rate = 32000;
constexpr int channels = 1;
constexpr int bufferedSamples = 1024;

constexpr int musicFadeMillis = 300;

int toMixerVolume(float volume) {
    return static_cast<int>(std::lround(std::clamp(volume, 0.0f, 1.0f) * float{MIX_MAX_VOLUME}));
}

// A request to play a clip.
struct Wanted {
    int id = 0;
    bool loop = false;
    float gain = 1;
};

struct Clip {
    Mix_Chunk* chunk = nullptr;
    bool decoded = false;
    // Requests from before the clip was decoded.
    std::vector<Wanted> waiting;
};

struct Music {
    std::string file;
    bool loop = false;
    float volume = 1;
};

// The state that the functions below return. It's the same with and without a sound device. Main thread only.
int lastId = 0;
bool musicOn = false;
bool musicPaused = false;
float musicLoudness = 1;
std::set<std::string> missing;

class Mixer;
Mixer& mixer();

// The sound device and its clips. Clips are decoded on a separate thread, so that loading never delays a frame.
class Mixer {
public:
    Mixer() {
        open = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
               Mix_OpenAudioDevice(rate, MIX_DEFAULT_FORMAT, channels, bufferedSamples, nullptr, 0) == 0;
        if (!open) {
            warn("sound: cannot open a device: %s", SDL_GetError());
            return;
        }
        Mix_AllocateChannels(voices);
        // Load the MP3 decoder now. Otherwise the mixer loads it with the first MP3 file, which isn't thread-safe: the
        // main thread opens music, and the thread below opens clips.
        Mix_Init(MIX_INIT_MP3);
        Mix_HookMusicFinished([] { onMainThread([] { mixer().playNextMusic(); }); });
        decoder = std::thread([this] {
            decode();
            // SDL frees its thread-local data automatically only on threads that it started.
            SDL_TLSCleanup();
        });
    }

    ~Mixer() {
        if (!open)
            return;
        {
            std::lock_guard lock(mutex);
            isOver = true;
        }
        wake.notify_one();
        decoder.join();
        Mix_HaltChannel(-1);
        Mix_HookMusicFinished(nullptr);
        Mix_HaltMusic();
        if (track)
            Mix_FreeMusic(track);
        for (auto& [path, clip] : clips)
            Mix_FreeChunk(clip.chunk);
        // A device that no longer plays, such as one without a working output, would block the end of the program.
        std::promise<void> closed;
        std::future<void> end = closed.get_future();
        std::thread([closed = std::move(closed)]() mutable {
            Mix_CloseAudio();
            SDL_QuitSubSystem(SDL_INIT_AUDIO);
            SDL_TLSCleanup();
            closed.set_value();
        }).detach();
        end.wait_for(std::chrono::seconds(1));
    }

    void preload(const std::string& path) {
        std::lock_guard lock(mutex);
        request(path);
    }

    void unload(const std::string& path) {
        Mix_Chunk* chunk = nullptr;
        {
            std::lock_guard lock(mutex);
            const auto found = clips.find(path);
            if (found == clips.end() || !found->second.decoded)
                return;
            chunk = found->second.chunk;
            clips.erase(found);
        }
        // Freeing the clip also stops it wherever it plays.
        Mix_FreeChunk(chunk);
    }

    void play(const std::string& path, const Wanted& wanted) {
        std::lock_guard lock(mutex);
        if (!open)
            return;
        Clip& clip = request(path);
        if (clip.decoded)
            start(clip, wanted);
        else if (!silent || wanted.loop)
            clip.waiting.push_back(wanted);
    }

    // Stops each effect for which `isMeant` returns true.
    template <typename Fn>
    void stopIf(Fn isMeant) {
        std::lock_guard lock(mutex);
        for (auto& [path, clip] : clips)
            std::erase_if(clip.waiting, isMeant);
        for (int voice = 0; open && voice < voices; ++voice) {
            if (isMeant(playing[static_cast<size_t>(voice)]))
                Mix_HaltChannel(voice);
        }
    }

    void stopAll() {
        std::lock_guard lock(mutex);
        for (auto& [path, clip] : clips)
            clip.waiting.clear();
        if (open)
            Mix_HaltChannel(-1);
    }

    void setVolume(float volume) {
        std::lock_guard lock(mutex);
        effects = volume;
        for (int voice = 0; open && voice < voices; ++voice)
            Mix_Volume(voice, toMixerVolume(volume));
    }

    // Starts this music as soon as the present one has faded out. Without a file, only ends the present one.
    void changeMusic(const Music& music) {
        if (!open)
            return;
        next = music;
        if (!Mix_PlayingMusic() || Mix_PausedMusic() || !Mix_FadeOutMusic(musicFadeMillis)) {
            Mix_HaltMusic();
            playNextMusic();
        }
    }

    void playNextMusic() {
        // While music fades out, SDL would wait for its end here and delay the frame.
        if (next.file.empty() || Mix_PlayingMusic())
            return;
        const Music music = std::exchange(next, {});
        if (track)
            Mix_FreeMusic(track);
        track = Mix_LoadMUS(music.file.c_str());
        Mix_VolumeMusic(toMixerVolume(music.volume));
        if (!track || Mix_PlayMusic(track, music.loop ? -1 : 0) != 0)
            warn("sound: cannot play %s: %s", music.file.c_str(), Mix_GetError());
        if (silent || musicPaused)
            Mix_PauseMusic();
    }

    void pauseMusic() {
        if (!open)
            return;
        // Otherwise the rest of the fade would be heard after the pause.
        if (Mix_FadingMusic() == MIX_FADING_OUT)
            Mix_HaltMusic();
        Mix_PauseMusic();
    }

    void setSilent(bool isSilent) {
        std::lock_guard lock(mutex);
        silent = isSilent;
        if (!open)
            return;
        if (silent) {
            Mix_Pause(-1);
            pauseMusic();
        } else {
            Mix_Resume(-1);
        }
    }

    bool isOpen() const { return open; }

    float effects = 1;
    bool silent = false;

private:
    Clip& request(const std::string& path) {
        const auto [entry, added] = clips.try_emplace(path);
        if (added && open) {
            toDecode.push_back(path);
            wake.notify_one();
        }
        return entry->second;
    }

    void start(const Clip& clip, const Wanted& wanted) {
        // While the app is in the background, a loop is started but paused. Other sounds are dropped.
        if (!clip.chunk || (silent && !wanted.loop))
            return;
        const int voice = Mix_PlayChannel(-1, clip.chunk, wanted.loop ? -1 : 0);
        if (voice < 0)
            return;
        playing[static_cast<size_t>(voice)] = wanted;
        if (silent)
            Mix_Pause(voice);
        Mix_Volume(voice, toMixerVolume(effects * wanted.gain));
    }

    void decode() {
        std::unique_lock lock(mutex);
        while (true) {
            wake.wait(lock, [this] { return isOver || !toDecode.empty(); });
            if (toDecode.empty())
                return;
            const std::string path = std::move(toDecode.front());
            toDecode.pop_front();
            lock.unlock();
            Mix_Chunk* chunk = Mix_LoadWAV(files::fullPath(path).c_str());
            if (!chunk)
                warn("sound: cannot read %s: %s", path.c_str(), Mix_GetError());
            lock.lock();
            Clip& clip = clips[path];
            clip.chunk = chunk;
            clip.decoded = true;
            for (const Wanted& wanted : std::exchange(clip.waiting, {}))
                start(clip, wanted);
        }
    }

    std::mutex mutex;
    std::condition_variable wake;
    std::map<std::string, Clip> clips;
    std::deque<std::string> toDecode;
    std::array<Wanted, voices> playing{};
    Mix_Music* track = nullptr;
    Music next;
    bool open = false;
    bool isOver = false;
    std::thread decoder;
};

Mixer& mixer() {
    static Mixer device;
    return device;
}

bool isThere(const std::string& path) {
    if (files::exists(path))
        return true;
    if (missing.insert(path).second)
        warn("sound: missing %s", path.c_str());
    return false;
}

} // namespace

void preload(const std::string& path) {
    if (isThere(path))
        mixer().preload(path);
}

void unload(const std::string& path) {
    mixer().unload(path);
}

int play(const std::string& path, bool loop, float, float, float gain) {
    if (!isThere(path))
        return 0;
    ++lastId;
    testing::records::add(testing::PlayedSound{path, loop, gain, false, lastId});
    mixer().play(path, {lastId, loop, gain});
    return lastId;
}

void stop(int id) {
    testing::records::soundStopped(id);
    mixer().stopIf([id](const Wanted& wanted) { return wanted.id == id; });
}
void stopAll() {
    testing::records::allSoundsStopped();
    mixer().stopAll();
}
void stopShort() {
    testing::records::shortSoundsStopped();
    mixer().stopIf([](const Wanted& wanted) { return !wanted.loop; });
}
void pauseAll() {
    mixer().setSilent(true);
}
void resumeAll() {
    mixer().setSilent(false);
    if (!musicPaused)
        resumeMusic();
}
float volume() {
    return mixer().effects;
}
void setVolume(float volume) {
    mixer().setVolume(volume);
}

void playMusic(const std::string& path, bool loop) {
    if (!isThere(path))
        return;
    testing::records::add(testing::PlayedSound{path, loop, musicLoudness, true});
    musicOn = true;
    musicPaused = false;
    mixer().changeMusic({files::fullPath(path), loop, musicLoudness});
}

void endMusic() {
    musicOn = false;
    mixer().changeMusic({});
}

void pauseMusic() {
    musicPaused = true;
    mixer().pauseMusic();
}

void resumeMusic() {
    musicPaused = false;
    if (mixer().isOpen() && !mixer().silent)
        Mix_ResumeMusic();
}

bool isMusicPlaying() {
    return musicOn && !musicPaused;
}

void setMusicVolume(float volume) {
    musicLoudness = volume;
}

} // namespace engine::sound
