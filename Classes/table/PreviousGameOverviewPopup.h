#pragma once

#include "Classes/table/PotNames.h"
#include "app_core/ui_core/Popup.h"

#include <memory>
#include <string>

class CardSprite;
class VADClientListClass;
class VADGameStateClass;

namespace engine {
class ImageView;
class ScrollView;
} // namespace engine

// Shows how the last hand of poker ended: the board, and a row for each player with their cards and winnings.
class PreviousGameOverviewPopup : public Popup {
public:
    using EPotName = ::EPotName;
    using StatePtr = std::shared_ptr<VADGameStateClass>;

    // Both return null on failure. create() doesn't open the popup.
    static engine::RefPtr<PreviousGameOverviewPopup> create(const StatePtr& state, const VADClientListClass& clients);
    static engine::RefPtr<PreviousGameOverviewPopup> show(const StatePtr& state, const VADClientListClass& clients);

    static std::string EPotNameToString(EPotName name);
    // Creates a card that can't be touched. Its back is the same as at the table.
    static engine::RefPtr<CardSprite> createCard(int cardId, float scale, bool faceUp);

    using Popup::init;
    virtual bool init(const StatePtr& state, const VADClientListClass& clients);
    void onExit() override;
    bool closesOnOwnTurn() const override { return true; }

private:
    void populateTableCards(const StatePtr& state);
    void populateScrollViewIfNeeded(const StatePtr& state, const VADClientListClass& clients);

    engine::Node* contentNode = nullptr;
    engine::RefPtr<engine::ImageView> tileTemplate;
    engine::ScrollView* playersScrollView = nullptr;
    engine::Node* communityCardsLabel = nullptr;
};
