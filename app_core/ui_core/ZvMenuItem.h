#pragma once

#include "engine/widgets/Button.h"

// The game's standard button, which is dimmed while it is disabled. Every "Button" in a scene file becomes one.
class ZvMenuItem : public engine::Button {
public:
    static engine::RefPtr<ZvMenuItem> create(const std::string& image = "", const std::string& pressed = "",
                                             const std::string& disabled = "");

    void setEnabled(bool enabled) override;

protected:
    engine::RefPtr<engine::Widget> createEmpty() const override;
};
