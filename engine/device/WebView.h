#pragma once

#include "engine/widgets/Widget.h"

namespace engine {

// A web page on the screen. On the desktop it shows a plain box and records its calls.
class WebView : public Widget {
public:
    static RefPtr<WebView> create();

    void loadUrl(const std::string& url);
    void reload();
    void goBack();
    const std::vector<std::string>& calls() const { return record; }

private:
    std::vector<std::string> record;
};

} // namespace engine
