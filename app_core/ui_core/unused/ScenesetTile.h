#pragma once

#include "engine/widgets/Widget.h"

namespace engine {
class ImageView;
}

// A tile created from its own scene file or from an image in another one. It is as large as the node "bg" in that file
// or image. The game never uses it.
class ScenesetTile : public engine::Widget {
public:
    using engine::Widget::init;
    virtual bool init(const std::string& csbPath);
    virtual bool init(const engine::RefPtr<engine::ImageView>& backgroundImage);
    virtual void extractElementsFromBG(engine::ImageView* backgroundImage);
    virtual void refreshUI() {}
    virtual void click(engine::Widget*, engine::ETouchPhase) {}

    ScenesetTile();

protected:
    ~ScenesetTile() override;
    engine::RefPtr<engine::ImageView> background;
    engine::Node* bg2 = nullptr;
};
