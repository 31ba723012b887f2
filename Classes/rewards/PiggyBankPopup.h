#pragma once

#include "app_core/events/Signal.h"
#include "zvui/GenericTwoButtonPopupV2.h"

#include <cstdint>

class InAppItemV2;

// Shows the chips in the piggy bank and sells them. The popup stays open until the player taps its close button or has
// received the chips.
class PiggyBankPopup : public zvui::GenericTwoButtonPopupV2 {
public:
    static engine::RefPtr<PiggyBankPopup> create(const std::string& csbPath);
    static engine::RefPtr<PiggyBankPopup> showTextOnlyPopup(const std::string& csbPath);

    bool initWithCSBAndText(const std::string& path, const std::string& text, const std::string& title,
                            const std::string& left, const std::string& right) override;
    void extractElementsFromCSB() override;
    void onExit() override;

private:
    void showPack(const InAppItemV2& pack, int64_t saved);
    void onButton(const engine::Widget* button, int64_t saved) const;

    ScopedConnection balanceChanged;
};

// Shows the number of chips, and places the text to the right of it.
void showPiggyBankChips(engine::Node* popup, int64_t chips);
