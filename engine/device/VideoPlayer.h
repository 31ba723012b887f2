#pragma once

#include "engine/widgets/Widget.h"

namespace engine {

// A film on the screen. On the desktop it shows a plain box and records its calls.
class VideoPlayer : public Widget {
public:
    enum EEvent : int { PLAYING = 0, PAUSED = 1, STOPPED = 2, COMPLETED = 3 };

    static RefPtr<VideoPlayer> create();

    void setFile(const std::string& path);
    void setUrl(const std::string& url);
    void play();
    void pause();
    void stop();
    void setFullScreen(bool fullScreen);
    const std::vector<std::string>& calls() const { return record; }

private:
    std::vector<std::string> record;
};

} // namespace engine
