#pragma once

#include "app_core/ui_core/unused/ScenesetTile.h"

namespace engine {
class Text;
}
enum class ECurrency : int32_t;

// A tile with a currency's icon and an amount. It's a copy of an image from a scene file, with the icon and the amount
// filled in. The game never uses it.
class CurrencyIconAndAmountTile : public ScenesetTile {
public:
    static engine::RefPtr<CurrencyIconAndAmountTile> create(engine::ImageView* templateImage, ECurrency currency,
                                                            int64_t amount);
    using ScenesetTile::init;
    virtual bool init(const engine::RefPtr<engine::ImageView>& image, ECurrency currency, int64_t amount);
    void setIconTexture(const std::string& path);

    void extractElementsFromBG(engine::ImageView* backgroundImage) override;
    void refreshUI() override;

    int64_t amount = 0;
    ECurrency currency{};
    bool plusSign = false;
    bool shortFormat = false;
    int32_t shortFormatPrecision = 5;

private:
    engine::ImageView* icon = nullptr;
    engine::Text* amountLabel = nullptr;
};
