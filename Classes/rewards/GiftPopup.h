#pragma once

#include "Classes/store/StorePopup.h"

#include <string>

// Chips out of a box that opens. It pays nothing itself: whoever shows it is told when the player takes them.
class GiftPopup : public StorePopup {
public:
    // The texts are not shown.
    static engine::RefPtr<GiftPopup> show(const std::string& title, const std::string& text, int64_t chips);
    static engine::RefPtr<GiftPopup> create(const std::string& title, const std::string& text, int64_t chips);

    // Called with the popup and the end of a touch.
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
