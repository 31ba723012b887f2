#pragma once

#include "Classes/table/PreviousGameOverviewPopup.h"
#include "engine/widgets/Widget.h"

class ClientInfo;

namespace engine {
class Text;
}

// A player's row in the overview of the last hand.
class HandExplainationTile : public engine::Widget {
public:
    using EPotName = PreviousGameOverviewPopup::EPotName;

    struct Content {
        std::shared_ptr<VADGameStateClass> state;
        std::shared_ptr<VADHandClass> hand;
        // Null for a player who took no part in the result.
        std::shared_ptr<VADHandClass> scoreHand;
        bool othersFolded = false;
        int place = 0;
        std::shared_ptr<ClientInfo> client;
        EPotName pot = EPotName::NONE;
    };

    // The view is a clone of the row in the scene file.
    static engine::RefPtr<HandExplainationTile> create(const engine::RefPtr<engine::Widget>& view,
                                                       const Content& content);
    bool init(const engine::RefPtr<engine::Widget>& view, const Content& content);

private:
    void fillTexts(const Content& content);
    void addHoleCards(const Content& content);
    void addBestFive(const Content& content);

    engine::RefPtr<engine::Widget> tileView;
    engine::Text* totalBettingLabel = nullptr;
    engine::Node* kickerStamp = nullptr;
};
