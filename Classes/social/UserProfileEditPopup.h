#pragma once

#include "app_core/collectables/ECollectableTypeV2.h"
#include "app_core/ui_core/SlideInPopup.h"

class ZvScrollViewControllerNode;
class ZvSelectOneCheckboxController;
class ZvTabsControllerNode;
enum class EUserSelectionType : int32_t;

// The profile editor, where players choose their picture, and the banner, title and character of their profile. The
// panel at the top shows each choice immediately.
class UserProfileEditPopup : public SlideInPopup {
public:
    static engine::RefPtr<UserProfileEditPopup> create();
    static engine::RefPtr<UserProfileEditPopup> show();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    std::string getCSBFilePath() override { return "csd_resources/SocialUserInfoEditPopup.csb"; }
    AnimationCSBSpecs getSlideInOutAnimPaths() override;
    void extractElementsFromCSB() override;

    // Returns UNKNOWN for the tab with the pictures.
    static ECollectableTypeV2 getCollectableTypeForTabName(const std::string& tab);

private:
    void populateProfilePicScrollView(engine::Node* panel);
    void choosePicture(ZvSelectOneCheckboxController* ticks, int number) const;
    void populateCollectableScrollView(engine::Node* panel, ECollectableTypeV2 type);
    void fillCollectableTile(engine::Node* tile, ZvSelectOneCheckboxController* ticks, ECollectableTypeV2 type,
                             int32_t item) const;
    static void checkDataAndRefreshCollectableScrollView(ZvScrollViewControllerNode* list);
    void onTabChange();
    void updateNotificationIconsOnTabs();
    void checkAndAddFUEPointer();

    ZvTabsControllerNode* tabs = nullptr;
    engine::Node* fuePointer = nullptr;
};
