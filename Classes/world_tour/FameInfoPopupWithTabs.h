#pragma once

#include "app_core/ui_core/Popup.h"

class SimpleScrollViewWithCallbacks;
namespace engine {
class CheckBox;
}

// Explains the leagues in three tabs: how they work, the points of each level, and the benefits of each league.
class FameInfoPopupWithTabs : public Popup {
public:
    enum ETab : int32_t { BENEFITS = 0, HOW_TO = 1, POINTS_TABLE = 2 };

    static engine::RefPtr<FameInfoPopupWithTabs> show();
    static engine::RefPtr<FameInfoPopupWithTabs> create();

    bool init() override;
    void onTabClick(engine::CheckBox* sender);
    void refreshUIOnTabChange();

private:
    void fillLeftPanel();
    void createAllBenefitsScrollView();
    void createPointsTableScrollView();
    SimpleScrollViewWithCallbacks* wrapList(ETab tab, const char* listName, int rows,
                                            std::function<void(engine::Widget* row, int index)> fill);

    engine::RefPtr<engine::Node> rootNode;
    engine::Node* bgNode = nullptr;
    std::vector<engine::CheckBox*> tabCheckBoxes;
    int32_t currentTab = HOW_TO;
    std::map<int32_t, engine::Node*> tabPanels;
    std::map<int32_t, SimpleScrollViewWithCallbacks*> tabScrollViews;
};
