/*
 * Shows the built-in profile pictures in a scrolling grid and lets the player choose one. The
 * choice lives in selectedPicId, which starts as the saved picture and changes with each tap,
 * while refreshUI() redraws frames and ticks from it. Only the OK button writes it to the
 * preferences and signals the change. Picture IDs start at 1 and double as node tags, which links
 * a tapped picture to its ID.
 */
#include "Classes/social/ProfilePicSelectionPopup.h"

#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvSprite.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"

namespace {

using GameUserPreferencesKeys::KEY_PROFILE_PIC_ID;

constexpr const char* chosenFrame = "profile_pics/profilepic_bg_yellow_v3.png";
constexpr const char* plainFrame = "profile_pics/profilepic_bg_v3.png";
constexpr const char* tickName = "tick_mark";
constexpr engine::Vec2 tickPosition{0.8f, 0.25f};
constexpr int tickZ = 110;

constexpr int columns = 4;
// Space for a picture, without the gap between two.
constexpr float cellSize = 70;
constexpr float pictureScale = 0.5f;

} // namespace

engine::RefPtr<ProfilePicSelectionPopup> ProfilePicSelectionPopup::create() {
    return engine::makeAndInit<ProfilePicSelectionPopup>();
}

engine::RefPtr<ProfilePicSelectionPopup> ProfilePicSelectionPopup::show() {
    return PopupManager::open(create(), PopupIDs::PROFILE_PIC_SELECTION_POPUP);
}

bool ProfilePicSelectionPopup::init() {
    // Read before the base class is initialised, so the choice is known whenever the layout's
    // elements are extracted and refreshUI() marks it.
    selectedPicId = GameUserPreferences::Inst().getIntegerForKey(KEY_PROFILE_PIC_ID, 1);
    return SlideInPopup::init();
}

SlideInPopup::AnimationCSBSpecs ProfilePicSelectionPopup::getSlideInOutAnimPaths() {
    return {getCSBFilePath(), "center_pop_in", "center_pop_out"};
}

void ProfilePicSelectionPopup::extractElementsFromCSB() {
    okButton = attachButton("center_button");
    scrollView = ZvUI::find<engine::ScrollView>(bgNode, "scroll_view");
    if (scrollView)
        addPictures();
    refreshUI();
}

void ProfilePicSelectionPopup::addPictures() {
    const int count = AppConfig::Ins().getNumberOfProfilePics();
    // Rounds up, so a partly filled last row counts: 10 pictures in 4 columns give 13 / 4 = 3
    // rows.
    const int rows = (count + columns - 1) / columns;
    const float width = scrollView->size().width;
    // One cell more than the columns need is taken off, which leaves half a cell as a margin on
    // each side. A width of 430 gives a gap of (430 - 280 - 70) / 4 = 20 and a pitch of 90, so the
    // x positions are 80, 170, 260 and 350.
    const float gap = (width - columns * cellSize - cellSize) / columns;
    const float pitch = gap + cellSize;
    const float height = pitch * static_cast<float>(rows);
    scrollView->removeAllChildren();
    scrollView->setInnerSize({width, height});

    for (int i = 0; i < count; ++i) {
        const auto picture = ProfilePicSprite::create(1);
        picture->setMoneyInHandVisible(false);
        picture->setNameVisible(false);
        picture->setGiftButtonVisible(false);
        const int row = i / columns;
        // y grows upwards, so rows are counted down from the top: with a gap of 20 and 3 rows, the
        // height is 270 and the rows are at 225, 135 and 45.
        picture->setPosition({gap / 2 + cellSize + pitch * static_cast<float>(i % columns),
                              height - gap / 2 - cellSize / 2 - pitch * static_cast<float>(row)});
        picture->setScale(pictureScale);
        picture->addClickListener([this](engine::Widget* sender) { profilepicClicked(sender); });
        picture->setBundledProfilePicID(i + 1);
        picture->setTag(i + 1);
        if (const auto tick = ZvSprite::create("misc/tick_mark2.png")) {
            tick->setName(tickName);
            tick->setNormalizedPosition(tickPosition);
            picture->addChild(tick, tickZ);
        }
        scrollView->addChild(picture);
        pictures.push_back(picture.get());
    }

    // Scroll to the current picture.
    const int row = (selectedPicId - 1) / columns;
    // The position is a percentage of the way down. With 5 rows, picture 10 is in row 2, which
    // gives 100 * 2 / 4 = 50. A single row would divide by zero, and row 0 is already in view.
    if (rows > 1 && row > 0)
        scrollView->scrollTo(100 * static_cast<float>(row) / static_cast<float>(rows - 1));
}

void ProfilePicSelectionPopup::profilepicClicked(engine::Widget* sender) {
    selectedPicId = sender->parent()->tag();
    GameSoundManager::getInstance().playEffect("sounds/tap3.mp3");
    refreshUI();
}

void ProfilePicSelectionPopup::refreshUI() {
    // Goes through all pictures, so the one chosen before loses its frame and tick.
    for (ProfilePicSprite* picture : pictures) {
        const bool isChosen = picture->tag() == selectedPicId;
        picture->setOverlayTexture(isChosen ? chosenFrame : plainFrame);
        if (engine::Node* tick = picture->child(tickName))
            tick->setVisible(isChosen);
    }
}

void ProfilePicSelectionPopup::commitProfilePicChange() const {
    // Saved before the signal, so listeners that read the preference get the new picture.
    GameUserPreferences::Inst().setIntegerForKey(KEY_PROFILE_PIC_ID, selectedPicId);
    SignalManager::onProfilePicChanged();
}

void ProfilePicSelectionPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // The check for null matters if the layout has no OK button: a null sender would then equal
    // okButton and save the choice.
    if (sender && sender == okButton) {
        commitProfilePicChange();
        slideOut();
    }
    SlideInPopup::click(sender, phase);
}
