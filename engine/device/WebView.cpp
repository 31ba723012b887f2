/*
 * Adds each call to the record of NativeView and does nothing else: no page loads, no event is
 * sent.
 */
#include "engine/device/WebView.h"

namespace engine {

RefPtr<WebView> WebView::create() {
    return makeAndInit<WebView>();
}

void WebView::setScalesPageToFit(bool scales) {
    note("setScalesPageToFit", scales);
}

void WebView::loadUrl(const std::string& url) {
    note("loadUrl", url);
}

void WebView::reload() {
    note("reload");
}

} // namespace engine
