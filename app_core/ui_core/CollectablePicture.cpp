#include "app_core/ui_core/CollectablePicture.h"

#include "app_core/collectables/CollectableV2.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/text/LocalizationManager.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"

namespace {

constexpr const char* wordsName = "title_words";
constexpr const char* wordsFont = "csd_resources/fonts/Oswald-Heavy.ttf";
constexpr engine::Color wordsColor{255, 246, 224, 255};
constexpr engine::Outline wordsOutline{{27, 21, 48, 255}, 1};
// Layout of a player's title, such as "Night Owl", on its ribbon. Fractions of the ribbon's size: the text's centre,
// the height of the letters and the maximum width.
constexpr engine::Vec2 frontMiddle{0.5f, 0.55f};
constexpr float letterHeight = 0.42f;
constexpr float frontWidth = 0.74f;

// Returns an empty string if the collectable isn't a title or has no translation.
std::string translatedTitle(int32_t collectableId) {
    const auto title = UserCollectableManagerV2::getInstance().getCollectableById(collectableId);
    if (!title || title->type != ECollectableTypeV2::PROFILE_TAG)
        return "";
    const std::string words = translated(title->name);
    return words == title->name ? "" : words;
}

std::string ribbonOf(std::string titlePicture) {
    const std::string kind = "_main_";
    const size_t at = titlePicture.rfind(kind);
    return at == std::string::npos ? titlePicture : titlePicture.replace(at, kind.size(), "_ribbon_");
}

void write(engine::ImageView* ribbon, const std::string& text) {
    const auto words = engine::Text::create("", wordsFont, ribbon->size().height * letterHeight);
    LocalizationManager::getInstance().setFontAndStringForUIText(words, text);
    words->setName(wordsName);
    words->setColor(wordsColor);
    words->setOutline(wordsOutline);
    words->setNormalizedPosition(frontMiddle);
    words->setScale(std::min(1.0f, ribbon->size().width * frontWidth / std::max(words->size().width, 1.0f)));
    ribbon->addChild(words);
}

} // namespace

engine::RefPtr<ZvDownloadableImageController> CollectablePicture::show(engine::ImageView* image, int32_t collectableId,
                                                                       const std::string& fallback) {
    if (!image)
        return nullptr;
    if (engine::Node* earlier = image->child(wordsName))
        image->removeChild(earlier);
    const std::string picture = AssetPathHelper::getPathForCollectableV2Main(collectableId);
    const std::string title = translatedTitle(collectableId);
    if (!title.empty())
        write(image, title);
    return ZvDownloadableImageController::createAndAddChildToImage(image, title.empty() ? picture : ribbonOf(picture),
                                                                   fallback);
}
