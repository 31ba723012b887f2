#pragma once

#include "Classes/store/StorePopup.h"
#include "app_core/events/Signal.h"

// Tells players that they have too few chips to join, and leads to the shop, which closes once they have bought some.
class InsufficientFundToJoinPopup : public StorePopup {
public:
    // `minimumChips` is what the table requires. `secondAmount` has no effect.
    static engine::RefPtr<InsufficientFundToJoinPopup> show(int64_t minimumChips, int64_t secondAmount);
    static engine::RefPtr<InsufficientFundToJoinPopup> create(int64_t minimumChips, int64_t secondAmount);
    // These show the text as it is, without a translation.
    void setTitle(const std::string& title) override;
    void setDescription(const std::string& text);
    // Returns a text in the player's language that says how many chips the table requires.
    static std::string describe(int64_t minimumChips);

    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

protected:
    void dropCallbacks() override;

private:
    using StorePopup::init;
    bool init(int64_t minimumChips, int64_t secondAmount);

    int64_t minimum = 0;
    int64_t otherAmount = 0;
    ScopedConnection membership;
};
