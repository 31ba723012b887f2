#pragma once

#include "app_core/ui_core/Lifeline.h"
#include "app_core/ui_core/ZvBaseControllerNode.h"

namespace engine {
class CheckBox;
class Widget;
} // namespace engine

// Makes check boxes of a scene file to tabs, each with a panel of its own.
class ZvTabsControllerNode : public ZvBaseControllerNode {
public:
    static const std::string CONTROLLER_NODE_NAME;

    // From the name of each check box to the name of its panel.
    static engine::RefPtr<ZvTabsControllerNode> create(const std::map<std::string, std::string>& tabNames);

    // After currentTab was set from code.
    void refreshUIOnTabChange();
    void onTabClick(engine::Widget* sender, int event);

    void initUIElements() override;
    std::string getControllerName() const override { return CONTROLLER_NODE_NAME; }

    // The name of the selected check box.
    std::string currentTab;
    // Also when the selected tab is tapped again.
    std::function<void(ZvTabsControllerNode*)> tabChangeCallback;

private:
    std::map<std::string, std::string> tabNames;
    std::vector<std::pair<engine::CheckBox*, engine::Node*>> tabs;
    Lifeline lifeline;
};
