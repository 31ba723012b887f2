#pragma once

#include "engine/widgets/Button.h"

// The button of the game: dimmed while it is disabled. Scene files make this class for every "Button".
class ZvMenuItem : public engine::Button {
public:
    static engine::RefPtr<ZvMenuItem> create(const std::string& image = "", const std::string& pressed = "",
                                             const std::string& disabled = "");

    void setEnabled(bool enabled) override;

protected:
    engine::RefPtr<engine::Widget> createEmpty() const override;
};
