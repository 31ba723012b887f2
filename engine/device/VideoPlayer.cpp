/*
 * Adds each call to the record of NativeView. The calls that change playback then send their event
 * from within the call itself, after recording it, so a listener that reads calls() already finds
 * it there.
 */
#include "engine/device/VideoPlayer.h"

namespace engine {

RefPtr<VideoPlayer> VideoPlayer::create() {
    return makeAndInit<VideoPlayer>();
}

void VideoPlayer::setFile(const std::string& path) {
    note("setFile", path);
}

void VideoPlayer::setUrl(const std::string& url) {
    note("setUrl", url);
}

void VideoPlayer::setKeepAspectRatio(bool keep) {
    note("setKeepAspectRatio", keep);
}

void VideoPlayer::setFullScreen(bool fullScreen) {
    note("setFullScreen", fullScreen);
}

void VideoPlayer::play() {
    note("play");
    sendEvent(PLAYING);
}

void VideoPlayer::pause() {
    note("pause");
    sendEvent(PAUSED);
}

void VideoPlayer::stop() {
    note("stop");
    sendEvent(STOPPED);
}

} // namespace engine
