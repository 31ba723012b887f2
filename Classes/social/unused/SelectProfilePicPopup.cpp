/*
 * Shows the built-in pictures in a table and stores the one that is tapped. The popup is both
 * source and delegate of its table: tableCellAtIndex() supplies the cells, and tableCellTouched()
 * moves the tick and saves the picture's number. Cells are reused, so `selectedIndex` and not the
 * cell decides where the tick belongs. Table indexes start at 0 and picture numbers at 1, so index
 * 0 shows picture 1.
 */
#include "Classes/social/unused/SelectProfilePicPopup.h"

#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/ZvMenuItem.h"
#include "app_core/ui_core/ZvSprite.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/drawing/Shapes.h"

namespace {

// While a cell is pressed, its picture grows and its frame shrinks.
constexpr float pressedPicture = 1.1f;
constexpr float pressedBoundary = 0.9f;
constexpr engine::Color boundaryFill{0, 0, 0, 77};
constexpr engine::Color boundaryLine{0, 0, 0, 255};

} // namespace

// Cells must be made here, because the other methods use the picture, tick and frame without
// checking them. The children are added from back to front: frame, picture, tick.
engine::RefPtr<ProfilePicCell> ProfilePicCell::create(engine::Size size, int number) {
    const auto cell = engine::makeAndInit<ProfilePicCell>();
    cell->setSize(size);
    const engine::Vec2 middle{size.width / 2, size.height / 2};

    const auto frame = engine::Shapes::create();
    frame->setSize(size);
    // Leaves 1 free on each side, so that the outline stays within the cell. A cell of 100 by 120
    // gets a rectangle of 98 by 118.
    frame->rectangle({1, 1, size.width - 2, size.height - 2}, boundaryFill, 1, boundaryLine);
    frame->setAnchor({0.5f, 0.5f});
    frame->setPosition(middle);
    cell->addChild(frame);
    cell->boundary = frame.get();

    const auto image = ZvSprite::create(ProfilePicSprite::getPathForBundlePic(number));
    image->setPosition(middle);
    cell->addChild(image);
    cell->picture = image.get();
    cell->picId = number;
    cell->scalePicture(1);

    const auto mark = ZvSprite::create("misc/tick_mark.png");
    // Puts the tick into the upper right corner, half its own size away from both edges. A mark 20
    // wide in a cell 100 wide is placed at x = 90.
    mark->setPosition(size.width - mark->size().width / 2, size.height - mark->size().height / 2);
    cell->addChild(mark);
    cell->tick = mark.get();
    cell->setTickVisible(false);
    return cell;
}

void ProfilePicCell::setProfilePicId(int number) {
    picId = number;
    picture->setImage(ProfilePicSprite::getPathForBundlePic(number));
    // The new image may have another size, so the old scale can't be kept.
    scalePicture(1);
}

void ProfilePicCell::setTickVisible(bool visible) {
    tick->setVisible(visible);
}

// Stretches the picture to the cell's size times `factor`, separately for width and height, so its
// proportions can change. An image of 60 by 50 in a cell of 120 by 150 is scaled by 2 and 3. This
// relies on the picture's size() being the one before scaling.
void ProfilePicCell::scalePicture(float factor) {
    picture->setScale(factor * size().width / picture->size().width, factor * size().height / picture->size().height);
}

void ProfilePicCell::tableCellHighlight() {
    scalePicture(pressedPicture);
    boundary->setScale(pressedBoundary);
}

void ProfilePicCell::tableCellUnhighlight() {
    scalePicture(1);
    boundary->setScale(1);
}

engine::RefPtr<SelectProfilePicPopup> SelectProfilePicPopup::create() {
    return engine::makeAndInit<SelectProfilePicPopup>();
}

bool SelectProfilePicPopup::init() {
    LocalizationManager& words = LocalizationManager::getInstance();
    if (!initWithBG("csd_resources/ui/popup/background_small.png", true, translated("Select profile picture")))
        return false;
    const engine::Size size = getPopUpSize();
    // The table leaves a margin of 5 % on the left and right. It reaches from 23 % to 78 % of the
    // popup's height, which keeps the space below it free for the button.
    const auto table = engine::TableView::create(this, {0.9f * size.width, 0.55f * size.height});
    table->setAnchor({0, 0});
    table->setPosition(0.05f * size.width, 0.23f * size.height);
    table->setDelegate(this);
    table->setName("pictures");
    addChildToBg(table);

    const auto button = ZvUI::getButtonWithText(
        translated("OK"), words.getLocalizedFontFile("csd_resources/fonts/Arimo-Bold.ttf"), FontSize::LARGE);
    // The popup still works without the button, so this isn't a failure.
    if (!button)
        return true;
    button->setPosition(size.width / 2, 0.125f * size.height);
    // The button only closes the popup, since the choice is already saved.
    button->onClick([this](engine::Widget*) { close(true); });
    addChildToBg(button);
    return true;
}

// Three cells fit side by side, taking 99 % of the table's width.
engine::Size SelectProfilePicPopup::tableCellSizeForIndex(engine::TableView* table, int) {
    return {0.33f * table->size().width, 0.95f * table->size().height};
}

int SelectProfilePicPopup::numberOfCellsInTableView(engine::TableView*) {
    return AppConfig::Ins().getNumberOfProfilePics();
}

engine::RefPtr<engine::TableCell> SelectProfilePicPopup::tableCellAtIndex(engine::TableView* table, int index) {
    if (index >= numberOfCellsInTableView(table))
        return nullptr;
    // The table may have no cell to reuse. The cast then gives null, and a new cell is made below.
    const engine::RefPtr<engine::TableCell> used = table->dequeueCell();
    engine::RefPtr<ProfilePicCell> cell = dynamic_cast<ProfilePicCell*>(used.get());
    if (cell)
        cell->setProfilePicId(index + 1);
    else
        cell = ProfilePicCell::create(tableCellSizeForIndex(table, index), index + 1);
    // Needed for reused cells too, because they may still carry the tick of the picture they
    // showed before.
    cell->setTickVisible(index == selectedIndex);
    return cell;
}

void SelectProfilePicPopup::tableCellTouched(engine::TableView* table, engine::TableCell* touched) {
    // If the table has no cell for the old choice, nothing needs clearing, as tableCellAtIndex()
    // sets the tick anew when it supplies that cell again.
    if (auto* old = dynamic_cast<ProfilePicCell*>(table->cellAtIndex(selectedIndex)))
        old->setTickVisible(false);
    auto* cell = dynamic_cast<ProfilePicCell*>(touched);
    if (!cell)
        return;
    selectedIndex = cell->index();
    cell->setTickVisible(true);
    // UserProfileUIHelper::createUserProfilePic() reads the same key. The number saved is the
    // index plus 1, so a tap on index 4 stores 5.
    GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::KEY_PROFILE_PIC_ID, cell->getProfilePicId());
}
