#pragma once

#include "engine/device/NativeView.h"

namespace engine {

// A video on the screen. On the desktop nothing plays, so COMPLETED is never sent.
class VideoPlayer : public NativeView {
public:
    enum EEvent : int { PLAYING = 0, PAUSED = 1, STOPPED = 2, COMPLETED = 3 };

    static RefPtr<VideoPlayer> create();

    void setFile(const std::string& path);
    void setUrl(const std::string& url);
    void setKeepAspectRatio(bool keep);
    void setFullScreen(bool fullScreen);
    void play();
    void pause();
    void stop();
};

} // namespace engine
