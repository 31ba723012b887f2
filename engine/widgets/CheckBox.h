/*
 * Declares a widget that draws a box sprite and a cross sprite and switches its state on a tap.
 * The path of each picture is kept beside its sprite, so that it can be read back.
 */
#pragma once

#include "engine/drawing/Sprite.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Box that the player selects or deselects with a tap.
class CheckBox : public Widget {
public:
    // The enum is unscoped, so a value converts to int without a cast.
    enum EEvent : int { SELECTED = 0, UNSELECTED = 1 };

    static RefPtr<CheckBox> create(const std::string& image = "", const std::string& crossImage = "");
    bool init() override;

    bool selected() const { return ticked; }
    void setSelected(bool selected);
    // Returns a reference to the member, so copy the string if it must outlive the box or a later
    // setImage().
    const std::string& image() const { return boxPath; }
    void setImage(const std::string& path);
    const std::string& crossImage() const { return crossPath; }
    void setCrossImage(const std::string& path);

    void setSize(Size size) override;
    void copyProperties(const Widget& from) override;

    CheckBox();

protected:
    RefPtr<Widget> createEmpty() const override;
    void onTapped() override;
    void draw() override;

private:
    std::string boxPath;
    std::string crossPath;
    RefPtr<Sprite> box;
    RefPtr<Sprite> cross;
    bool ticked = false;
    bool fitsImage = true;
};

} // namespace engine
