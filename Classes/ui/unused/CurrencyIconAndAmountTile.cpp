/*
 * Builds a tile from a clone of a template image, which itself stays unchanged. Creation stores
 * the currency and amount, then hands the clone to the base tile, and refreshUI turns the stored
 * values into an icon and a label text. Both widgets are found by name, and one that is missing is
 * simply not filled.
 */
#include "Classes/ui/unused/CurrencyIconAndAmountTile.h"

#include "app_core/content/AssetPathHelper.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"

engine::RefPtr<CurrencyIconAndAmountTile> CurrencyIconAndAmountTile::create(engine::ImageView* templateImage,
                                                                            ECurrency currency, int64_t amount) {
    const auto image = templateImage ? engine::as<engine::ImageView>(templateImage->clone()) : nullptr;
    if (!image)
        return nullptr;
    // Makes the tile show even if it was cloned from a hidden template.
    image->setVisible(true);
    const auto tile = engine::make<CurrencyIconAndAmountTile>();
    return tile->init(image, currency, amount) ? tile : nullptr;
}

bool CurrencyIconAndAmountTile::init(const engine::RefPtr<engine::ImageView>& image, ECurrency newCurrency,
                                     int64_t newAmount) {
    // Set before the base init, so that the values are ready for anything it calls.
    currency = newCurrency;
    amount = newAmount;
    plusSign = false;
    shortFormat = false;
    shortFormatPrecision = 5;
    return ScenesetTile::init(image);
}

void CurrencyIconAndAmountTile::setIconTexture(const std::string& path) {
    if (icon)
        icon->setImage(path);
}

void CurrencyIconAndAmountTile::extractElementsFromBG(engine::ImageView* backgroundImage) {
    ScenesetTile::extractElementsFromBG(backgroundImage);
    icon = ZvUI::find<engine::ImageView>(backgroundImage, "icon", false);
    amountLabel = ZvUI::find<engine::Text>(backgroundImage, "amount_label", false);
}

void CurrencyIconAndAmountTile::refreshUI() {
    setIconTexture(AssetPathHelper::getIconPathForCurrency(currency, amount));
    // A change to the public fields shows only after the next call of this method.
    if (amountLabel)
        amountLabel->setString(
            (plusSign ? "+" : "") +
            (shortFormat ? Utils::getShortStringFromInt64(amount, shortFormatPrecision, ENumericSystem::INTERNATIONAL)
                         : Utils::int64ToString(amount)));
}
