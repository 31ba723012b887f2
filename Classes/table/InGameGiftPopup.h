#pragma once

#include "Classes/store/StorePopup.h"

#include <memory>

class ClientInfo;
class InGameGift;

// Shows the gifts that the player can send to somebody at the table, or to everybody there.
class InGameGiftPopup : public StorePopup {
public:
    static engine::RefPtr<InGameGiftPopup> show(const std::shared_ptr<ClientInfo>& target);
    static engine::RefPtr<InGameGiftPopup> create(const std::shared_ptr<ClientInfo>& target);

    bool closesOnOwnTurn() const override { return true; }
    void giftClicked(engine::Widget* cell);
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

private:
    using StorePopup::init;
    bool init(const std::shared_ptr<ClientInfo>& target);
    void addGifts();
    engine::RefPtr<engine::Widget> makeCell(const engine::Widget& sample, const InGameGift& gift);
    void sendTo(int64_t receiver);

    std::shared_ptr<ClientInfo> targetClient;
    std::shared_ptr<InGameGift> selectedGift;
    engine::Widget* selectedCell = nullptr;
    engine::Node* selectionShine = nullptr;
};
