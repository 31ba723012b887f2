#pragma once

#include "app_core/ui_core/Lifeline.h"
#include "app_core/ui_core/ZvBaseControllerNode.h"

namespace engine {
class CheckBox;
class Widget;
} // namespace engine

// Turns check boxes of a scene file into tabs, each with its own panel.
class ZvTabsControllerNode : public ZvBaseControllerNode {
public:
    static const std::string CONTROLLER_NODE_NAME;

    // Maps the name of each check box to the name of its panel.
    static engine::RefPtr<ZvTabsControllerNode> create(const std::map<std::string, std::string>& tabNames);

    // Call it after changing currentTab.
    void refreshUIOnTabChange();
    void onTabClick(engine::Widget* sender, int event);

    void initUIElements() override;
    std::string getControllerName() const override { return CONTROLLER_NODE_NAME; }

    // The name of the selected check box.
    std::string currentTab;
    // Also called if the player taps the selected tab again.
    std::function<void(ZvTabsControllerNode*)> tabChangeCallback;

private:
    std::map<std::string, std::string> tabNames;
    std::vector<std::pair<engine::CheckBox*, engine::Node*>> tabs;
    Lifeline lifeline;
};
