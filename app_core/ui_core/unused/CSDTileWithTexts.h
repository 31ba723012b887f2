#pragma once

#include "app_core/ui_core/unused/ScenesetTile.h"

namespace engine {
class Button;
class Text;
} // namespace engine

// A tile with a button, up to three texts and two overlays, laid out by its scene file. The game never uses it.
class CSDTileWithTexts : public ScenesetTile {
public:
    static engine::RefPtr<CSDTileWithTexts> create(const engine::RefPtr<engine::ImageView>& backgroundImage);

    using ScenesetTile::init;
    bool init(const engine::RefPtr<engine::ImageView>& backgroundImage) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

    void setText1(const std::string& text);
    void setText2(const std::string& text);
    void setText3(const std::string& text);
    void enableOverlay1(bool shown);
    void enableOverlay2(bool shown);
    void setEnableClick(bool enabled);

    std::function<void(CSDTileWithTexts*)> clickCallback;

private:
    engine::Button* tileButton = nullptr;
    std::array<engine::Text*, 3> texts{};
    std::array<engine::Node*, 2> overlays{};
};
