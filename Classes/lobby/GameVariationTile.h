#pragma once

#include "app_core/settings/EGameVariation.h"
#include "engine/widgets/Widget.h"

namespace engine {
class ImageView;
} // namespace engine

// The tile of a Teen Patti variation. A tap on it opens the buy-in popup, even if the player has too few chips for any
// table. Therefore check their balance before you show the tile.
class GameVariationTile : public engine::Widget {
public:
    static engine::RefPtr<GameVariationTile> create(const engine::RefPtr<engine::ImageView>& look,
                                                    EGameVariation variation);
    static std::string getIconFileName(EGameVariation variation);

    using engine::Widget::init;
    bool init(const engine::RefPtr<engine::ImageView>& look, EGameVariation own);
    void refreshUI();

private:
    void play(EGameVariation variation, bool online);

    EGameVariation variation = EGameVariation::NONE;
};
