#pragma once

#include "engine/drawing/Sprite.h"

// A picture whose file may still be downloading: until it is there a fallback shows, and after two seconds a spinner.
class ZvSprite : public engine::Sprite {
public:
    // Null when neither picture can be loaded. A size of zero is the picture's own.
    static engine::RefPtr<ZvSprite> create(const std::string& path);
    static engine::RefPtr<ZvSprite> create(const std::string& path, const std::string& fallback, bool flag);
    static engine::RefPtr<ZvSprite> create(const std::string& path, const std::string& fallback, engine::Size size,
                                           bool flag);
    static engine::RefPtr<ZvSprite> create(const std::string& path, const std::string& fallback, engine::Size size,
                                           bool flag, bool circular, float circleScale);
    bool initWithFile(const std::string& path) override;
    bool initWithFile(const std::string& path, const std::string& fallback, bool flag);
    bool initWithFile(const std::string& path, const std::string& fallback, engine::Size size, bool flag);
    bool initWithFile(const std::string& path, const std::string& fallback, engine::Size size, bool flag, bool circular,
                      float circleScale);

    void setShowSpinnerIfDownloading(bool show);
    void setDownloadSpinnerSize(float size);
    void setDownloadSpinnerColor(engine::Color color);
    void refreshSpinnerSize();
    void refreshSpinnerColor();
    void checkAndShowSpinner();
    bool isDownloading() const { return downloading; }

    // Shows the picture cut to a circle; false when it cannot be read.
    bool updateCircularTexture(const std::string& path);
    bool isHighResAvailableOnCDN(const std::string&) const { return true; }
    // -1..1: shortens the left edge (below 0) or the right one to that share.
    void setXShrink(float shrink);
    void addBoundary();

    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    void setVertexRect(const engine::Rect& rect) override;
    void setBatchNode(engine::Node* batch) override;

private:
    bool showPicture(const std::string& path);

    bool highRes = false;
    float xShrink = 1;
    std::string picturePath;
    std::string fallbackPath;
    engine::Size requestedSize;
    int64_t lastCheckMicros = 0;
    engine::RefPtr<engine::Sprite> spinner;
    bool showSpinner = true;
    float spinnerSize = 100;
    engine::Color spinnerColor;
    bool circular = false;
    float circleScale = 1;
    bool downloading = false;
};
