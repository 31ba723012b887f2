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

// How the last hand of poker ended: the board, and a row for each player with his cards and what he won.
class PreviousGameOverviewPopup : public Popup {
public:
    using EPotName = ::EPotName;
    using StatePtr = std::shared_ptr<VADGameStateClass>;

    // Null when it cannot be built. Only show opens it.
    static engine::RefPtr<PreviousGameOverviewPopup> create(const StatePtr& state, const VADClientListClass& clients);
    static engine::RefPtr<PreviousGameOverviewPopup> show(const StatePtr& state, const VADClientListClass& clients);

    static std::string EPotNameToString(EPotName name);
    // A card that lies still, with the back that the player sees at the table.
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
