/*
 * Pairs check boxes with panels below the parent node and shows only the panel of the current tab.
 * initUIElements() finds the pairs by name and connects the taps. A tap stores the box's name in
 * currentTab, refreshes all pairs and then reports the change.
 */
#include "app_core/ui_core/ZvTabsControllerNode.h"

#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/CheckBox.h"

const std::string ZvTabsControllerNode::CONTROLLER_NODE_NAME = "tabs_controller_node";

engine::RefPtr<ZvTabsControllerNode> ZvTabsControllerNode::create(const std::map<std::string, std::string>& tabNames) {
    const auto controller = engine::makeAndInit<ZvTabsControllerNode>();
    controller->tabNames = tabNames;
    return controller;
}

void ZvTabsControllerNode::initUIElements() {
    // The list holds plain pointers into the parent's tree, so empty it even if there is no parent
    // now.
    tabs.clear();
    if (!parent())
        return;
    ZvUI::findAndSetNodeVisible(parent(), "profile_tab", false);
    for (const auto& [boxName, panelName] : tabNames) {
        auto* box = ZvUI::find<engine::CheckBox>(parent(), boxName);
        engine::Node* panel = ZvUI::findNodeWithName(parent(), panelName);
        if (!box || !panel)
            continue;
        tabs.emplace_back(box, panel);
        box->onEvent(lifeline.guard([this](engine::Widget* sender, int event) { onTabClick(sender, event); }));
    }
    refreshUIOnTabChange();
}

void ZvTabsControllerNode::refreshUIOnTabChange() {
    for (const auto& [box, panel] : tabs) {
        const bool selected = box->name() == currentTab;
        box->setSelected(selected);
        panel->setVisible(selected);
    }
}

void ZvTabsControllerNode::onTabClick(engine::Widget* sender, int event) {
    // UNSELECTED counts as well: tapping the current tab clears its box, and the refresh below
    // selects it again.
    if (event != engine::CheckBox::SELECTED && event != engine::CheckBox::UNSELECTED)
        return;
    GameSoundManager::getInstance().playEffect("sounds/tap3.mp3", false);
    currentTab = sender->name();
    refreshUIOnTabChange();
    // Call a copy, so that the function survives if it replaces tabChangeCallback while it runs.
    if (const auto callback = tabChangeCallback)
        callback(this);
}
