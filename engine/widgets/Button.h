#pragma once

#include "engine/drawing/Label.h"
#include "engine/drawing/SliceSprite.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Button with a title and up to three pictures. It has the size of its picture until a size is set, and again after
// setAutoSize(true). If pressAction is on, it's drawn larger by the factor 1 + pressZoom while it's pressed.
class Button : public Widget {
public:
    static RefPtr<Button> create(const std::string& image = "", const std::string& pressed = "",
                                 const std::string& disabled = "");
    bool init() override;

    const std::string& image() const { return normalPath; }
    void setImage(const std::string& path);
    const std::string& pressedImage() const { return pressedPath; }
    void setPressedImage(const std::string& path);
    const std::string& disabledImage() const { return disabledPath; }
    void setDisabledImage(const std::string& path);
    Rect slice() const { return middle; }
    void setSlice(const Rect& slice);
    // Tint of the picture while the button is pressed.
    Color pressedColor() const { return heldColor; }
    void setPressedColor(Color color);

    std::string title() const;
    void setTitle(const std::string& title);
    void setTitleFont(const std::string& path);
    std::string titleFont() const;
    void setTitleSize(float size);
    float titleSize() const;
    void setTitleColor(Color color);
    Color titleColor() const;
    // Created on first use, in the middle of the button.
    Label* titleLabel() const;

    bool pressAction() const { return zooms; }
    void setPressAction(bool enabled) { zooms = enabled; }
    float pressZoom() const { return zoom; }
    void setPressZoom(float zoomBy) { zoom = zoomBy; }

    bool autoSize() const { return fitsImage; }
    void setAutoSize(bool autoSize);
    void setSize(Size size) override;

    void setEnabled(bool enabled) override;
    void setBright(bool bright) override;
    void releaseUpEvent() override;
    void copyProperties(const Widget& from) override;
    void visit() override;

    Button();

protected:
    RefPtr<Widget> createEmpty() const override;
    void onHeldChanged(bool held) override;
    void draw() override;

private:
    void refresh();
    void fitImage();

    std::string normalPath;
    std::string pressedPath;
    std::string disabledPath;
    RefPtr<SliceSprite> picture;
    mutable RefPtr<Label> titleText;
    Rect middle;
    Color heldColor;
    float zoom = 0.1f;
    float zoomNow = 0; // current zoom, animated towards pressZoom or 0
    bool zooms = false;
    bool fitsImage = true;
};

} // namespace engine
