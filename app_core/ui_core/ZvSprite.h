#pragma once

#include "engine/drawing/Sprite.h"

// A picture that may still be downloading. Until then it shows a fallback and, after two seconds, a spinner.
class ZvSprite : public engine::Sprite {
public:
    // These return null if neither the picture nor the fallback can be loaded. A size of zero means the picture's own
    // size. The flag is ignored.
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

    // Shows the picture cropped to a circle. Returns false if it can't be read.
    bool updateCircularTexture(const std::string& path);
    bool isHighResAvailableOnCDN(const std::string&) const { return true; }
    // Shortens the left edge (negative values) or the right edge (positive values) to this fraction of its height. 1
    // changes nothing.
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
