#pragma once

#include "Classes/store/StorePopup.h"

#include <string>

// Shows chips that come out of a box. Doesn't pay them: that is up to the claim callback. The game never uses it.
class GiftPopup : public StorePopup {
public:
    // `title` and `text` have no effect: the popup always shows the same sentence with the number of chips.
    static engine::RefPtr<GiftPopup> show(const std::string& title, const std::string& text, int64_t chips);
    static engine::RefPtr<GiftPopup> create(const std::string& title, const std::string& text, int64_t chips);

    // Called once, when the player takes the chips. `phase` is always ENDED.
    using ClaimFn = std::function<void(Popup* popup, engine::ETouchPhase phase)>;
    void setClaimCallback(ClaimFn callback) { claimCallback = std::move(callback); }
    void claimAndClose();

    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void closeOnBackButton() override;

protected:
    void dropCallbacks() override;

private:
    using StorePopup::init;
    virtual bool init(const std::string& title, const std::string& text, int64_t chips);
    void addBox(int64_t chips);

    ClaimFn claimCallback;
};
