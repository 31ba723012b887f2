#pragma once

#include "engine/device/NativeView.h"

namespace engine {

// A web page on the screen. The game never shows one.
class WebView : public NativeView {
public:
    static RefPtr<WebView> create();

    void setScalesPageToFit(bool scales);
    void loadUrl(const std::string& url);
    void reload();
};

} // namespace engine
