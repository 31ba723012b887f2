#include "Classes/world_tour/SagamapAlbumPopup.h"

#include "Classes/world_tour/SagaMapConfig.h"
#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/dep_collectables/UserCollectableManager.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvContainer.h"
#include "app_core/ui_core/ZvDownloadableImageController.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"

#include <set>

namespace {

constexpr int mostSlots = 10;
constexpr const char* spinnerName = "download_anim_node";

// When the player turns a page, its pictures are exchanged after this many seconds. By then, the animation hides them.
constexpr float refillDelay = 0.1f;

constexpr uint8_t dimmedArrow = 100;
constexpr float chosenShortcut = 1;
constexpr float otherShortcut = 0.7f;

constexpr float markPadding = 5;
constexpr engine::Size markMargin{100, 20};
constexpr float chosenMark = 0.9f;
constexpr float otherMark = 0.8f;

int pagesFor(size_t pictures, size_t slots) {
    return static_cast<int>((pictures + slots - 1) / slots);
}

std::string pictureOf(const SagaMapLocationInfo& location) {
    return GenericPrize::getCollectableIDFromVector(location.completionRewards);
}

void showParts(engine::Node* slot, bool picture, bool lock) {
    for (const auto& [name, visible] : {std::pair{"unlock_pic", picture}, {"lock_pic", lock}})
        if (engine::Node* node = slot->child(name))
            node->setVisible(visible);
}

} // namespace

engine::RefPtr<SagamapAlbumPopup> SagamapAlbumPopup::show() {
    const auto popup = engine::make<SagamapAlbumPopup>();
    return popup->init() ? PopupManager::open(popup, PopupIDs::SAGA_MAP_ALBUM_POPUP) : nullptr;
}

bool SagamapAlbumPopup::init() {
    if (!SlideInPopup::init())
        return false;
    closeOnBackgroundTouch = false;
    closeOnBack = true;
    centerHorizonallyOnScreen();
    return true;
}

std::string SagamapAlbumPopup::getCSBFilePath() {
    return SagaMapManager::getInstance().getPathForAlbumPopupCSB();
}

SlideInPopup::AnimationCSBSpecs SagamapAlbumPopup::getSlideInOutAnimPaths() {
    return {getCSBFilePath(), "center_pop_in", "center_pop_out"};
}

void SagamapAlbumPopup::extractElementsFromCSB() {
    if (engine::Node* pictures = bgNode->child("pics"))
        for (int i = 0; i < mostSlots; ++i)
            if (engine::Node* slot = pictures->child("album_pic_node_" + std::to_string(i)))
                picSlots.push_back(slot);
    rightArrow = attachButton("right_arrow");
    leftArrow = attachButton("left_arrow");
    shortcutLocations = attachButton("shortcut1");
    shortcutExtras = attachButton("shortcut2");
}

void SagamapAlbumPopup::refreshUIAndTranslations() {
    refreshCollectableVectors();
    refreshTiles();
    refreshPageIndicators();
    refreshLeftRightButons();
    refreshShortcutUI();
    SlideInPopup::refreshUIAndTranslations();
}

void SagamapAlbumPopup::refreshCollectableVectors() {
    const auto config = SagaMapManager::getInstance().getConfig();
    if (!config || picSlots.empty())
        return;
    completedLocations.clear();
    lockedLocations.clear();
    extraPictureIds.clear();
    std::set<std::string> pathPictures;
    for (const int64_t id : config->mapPathLocationIDs) {
        const auto location = config->getLocationInfoForID(id);
        if (!location || pictureOf(*location).empty())
            continue;
        const bool complete = UserSagaMapLocationManager::getInstance().isUserLocationComplete(id);
        (complete ? completedLocations : lockedLocations).push_back(location);
        pathPictures.insert(pictureOf(*location));
    }
    const auto& collectables = dep_collectables::UserCollectableManager::getInstance();
    for (const auto& owned : collectables.getUserCollectablesOfType(
             UserDetailManager::localUserId(), dep_collectables::ECollectableType::SAGA_MAP_ALBUM_PIC))
        if (!pathPictures.contains(owned->collectableId))
            extraPictureIds.push_back(owned->collectableId);

    locationPageCount = pagesFor(completedLocations.size() + lockedLocations.size(), picSlots.size());
    lastPageIndex = std::max(0, locationPageCount + pagesFor(extraPictureIds.size(), picSlots.size()) - 1);
}

// Pictures

void SagamapAlbumPopup::refreshTiles() {
    for (size_t i = 0; i < picSlots.size(); ++i) {
        const bool showsLocations = currentPage < locationPageCount;
        const int page = showsLocations ? currentPage : currentPage - locationPageCount;
        const size_t index = static_cast<size_t>(page) * picSlots.size() + i;
        engine::Node* slot = picSlots[i];
        const size_t count =
            showsLocations ? completedLocations.size() + lockedLocations.size() : extraPictureIds.size();
        slot->setVisible(index < count);
        if (index >= count)
            showParts(slot, false, true);
        else if (showsLocations)
            showLocation(slot, index);
        else
            showExtra(slot, extraPictureIds[index]);
    }
}

void SagamapAlbumPopup::showLocation(engine::Node* slot, size_t index) {
    const bool isComplete = index < completedLocations.size();
    const auto& location = isComplete ? completedLocations[index] : lockedLocations[index - completedLocations.size()];
    if (isComplete)
        showPicture(slot, pictureOf(*location));
    else
        showParts(slot, false, true);
    writeName(slot, location.get());
}

void SagamapAlbumPopup::showExtra(engine::Node* slot, const std::string& id) {
    showPicture(slot, id);
    const auto config = SagaMapManager::getInstance().getConfig();
    const auto locations = config ? config->getLocationInfos() : std::vector<std::shared_ptr<SagaMapLocationInfo>>{};
    const auto from = std::find_if(locations.begin(), locations.end(),
                                   [&id](const auto& location) { return pictureOf(*location) == id; });
    writeName(slot, from == locations.end() ? nullptr : from->get());
}

void SagamapAlbumPopup::writeName(engine::Node* slot, const SagaMapLocationInfo* location) {
    auto* text = dynamic_cast<engine::Text*>(slot->child("text"));
    if (!text)
        return;
    text->setVisible(location != nullptr);
    if (!location)
        return;
    if (textBoxSize == engine::Size{})
        textBoxSize = text->size();
    LocalizationManager::getInstance().setFontAndStringForUIText(text, location->getVisibleName());
    ZvAnimationUtils::changeFontSizeToFitRecursive(text, textBoxSize);
}

void SagamapAlbumPopup::showPicture(engine::Node* slot, const std::string& id) {
    showParts(slot, true, false);
    auto* picture = dynamic_cast<engine::ImageView*>(slot->child("unlock_pic"));
    if (!picture)
        return;
    if (!picture->child(spinnerName)) {
        const auto spinner = ZvUI::getAnimatedNodeFromTessel(
            SagaMapManager::getInstance().getPathForDownloadAnimation(), "animation0", true);
        if (spinner) {
            spinner->setName(spinnerName);
            spinner->setNormalizedPosition({0.5f, 0.5f});
            picture->addChild(spinner);
        }
    }
    const auto* lock = dynamic_cast<engine::ImageView*>(slot->child("lock_pic"));
    ZvDownloadableImageController::createAndAddChildToImage(
        picture, AssetPathHelper::getPathForCollectableImageForAlbum(id), lock ? lock->image() : "");
}

// Pages

void SagamapAlbumPopup::buildPageIndicators(engine::Node* parent) {
    auto* mark = dynamic_cast<engine::CheckBox*>(parent->child("checkbox"));
    if (!mark)
        return;
    pageIndicatorContainer = ZvContainer::create();
    for (int page = 0; page <= lastPageIndex; ++page) {
        const auto copy = mark->clone();
        copy->setTag(page);
        copy->setTouchEnabled(false);
        pageIndicatorContainer->addChild(copy);
    }
    pageIndicatorContainer->alignItemsHorizontallyWithPadding(markPadding);
    parent->addChild(pageIndicatorContainer);
    if (engine::Node* plate = parent->child("slider_bg")) {
        const engine::Size marks = pageIndicatorContainer->size();
        plate->setSize({marks.width + markMargin.width, marks.height + markMargin.height});
        pageIndicatorContainer->setPosition(0, plate->size().height / 2);
    }
    mark->setVisible(false);
}

void SagamapAlbumPopup::refreshPageIndicators() {
    engine::Node* parent = bgNode->child("page_indicator");
    if (!parent)
        return;
    if (!pageIndicatorContainer)
        buildPageIndicators(parent);
    if (!pageIndicatorContainer)
        return;
    for (const auto& child : pageIndicatorContainer->children()) {
        auto* mark = dynamic_cast<engine::CheckBox*>(child.get());
        if (!mark)
            continue;
        const bool chosen = mark->tag() == currentPage;
        mark->setSelected(chosen);
        mark->setScale(chosen ? chosenMark : otherMark);
    }
}

void SagamapAlbumPopup::refreshLeftRightButons() {
    if (rightArrow)
        rightArrow->setOpacity(currentPage == lastPageIndex ? dimmedArrow : 255);
    if (leftArrow)
        leftArrow->setOpacity(currentPage == 0 ? dimmedArrow : 255);
}

void SagamapAlbumPopup::refreshShortcutUI() {
    const bool atLocations = currentPage < locationPageCount;
    for (const auto& [shortcut, chosen] :
         {std::pair{shortcutLocations, atLocations}, std::pair{shortcutExtras, !atLocations}})
        if (shortcut) {
            shortcut->setVisible(!extraPictureIds.empty());
            shortcut->setScale(chosen ? chosenShortcut : otherShortcut);
        }
}

void SagamapAlbumPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (markedToClose())
        return;
    if (phase == engine::ETouchPhase::ENDED && sender) {
        if (sender == rightArrow)
            goToPage(currentPage + 1);
        else if (sender == leftArrow)
            goToPage(currentPage - 1);
        else if (sender == shortcutLocations)
            goToPage(0);
        else if (sender == shortcutExtras)
            goToPage(locationPageCount);
    }
    SlideInPopup::click(sender, phase);
}

void SagamapAlbumPopup::goToPage(int page) {
    page = std::clamp(page, 0, lastPageIndex);
    if (page == currentPage)
        return;
    const char* animation = page > currentPage ? "page_turn_Nextanimation" : "page_turn_Backanimation";
    currentPage = page;
    ZvUI::runRepeatOrNonRepeatAnim(bgNode, getCSBFilePath(), true, false, animation, "", nullptr, nullptr, true);
    once(refillDelay, "refill", [this](float) { refreshTiles(); });
    refreshPageIndicators();
    refreshLeftRightButons();
    refreshShortcutUI();
}
