/*
 * Wraps a background image in a widget of the same size. Both ways to initialize end in the
 * overload that takes an image, which moves it out of its old parent and hands it to
 * extractElementsFromBG().
 */
#include "app_core/ui_core/unused/ScenesetTile.h"

#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/ImageView.h"

ScenesetTile::ScenesetTile() = default;
ScenesetTile::~ScenesetTile() = default;

bool ScenesetTile::init(const std::string& csbPath) {
    const auto root = ZvUI::createNodeFromTessel(csbPath);
    // This call is virtual, so a derived class that overrides the image overload also handles
    // tiles loaded from a path. A missing "bg" makes it return false.
    return init(engine::RefPtr<engine::ImageView>(ZvUI::find<engine::ImageView>(root, "bg", false)));
}

bool ScenesetTile::init(const engine::RefPtr<engine::ImageView>& backgroundImage) {
    if (!engine::Widget::init() || !backgroundImage)
        return false;
    // Stored before the image is detached, so the tile already holds a reference when the old
    // parent lets go.
    background = backgroundImage;
    background->removeFromParentAndCleanup(false);
    background->setNormalizedPosition({0.5f, 0.5f});
    addChild(background);
    extractElementsFromBG(background);
    return true;
}

void ScenesetTile::extractElementsFromBG(engine::ImageView* backgroundImage) {
    bg2 = backgroundImage->child("bg2");
    if (bg2) {
        bg2->setNormalizedPosition({0.5f, 0.5f});
        bg2->setZ(-1);
    }
    setSize(backgroundImage->size());
    setAnchor({0.5f, 0.5f});
}
