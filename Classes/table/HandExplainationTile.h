#pragma once

#include "Classes/table/PreviousGameOverviewPopup.h"
#include "engine/widgets/Widget.h"

class VADHandClass;

namespace engine {
class Text;
}

// A player's row in the overview of the last hand.
class HandExplainationTile : public engine::Widget {
public:
    struct Content {
        std::shared_ptr<VADGameStateClass> state;
        std::shared_ptr<VADHandClass> hand;
        // The player's result: their best five cards, and the chips that they have won. Null if there is none.
        std::shared_ptr<VADHandClass> scoreHand;
        // True if the player has won because everybody else folded.
        bool othersFolded = false;
        int place = 0;
        std::string name;
        PreviousGameOverviewPopup::EPotName pot{};
    };

    // Creates the row from `view`, a copy of the sample row in the scene file.
    static engine::RefPtr<HandExplainationTile> create(const engine::RefPtr<engine::Widget>& view,
                                                       const Content& content);

private:
    void fillTexts(const Content& content);
    void addHoleCards(const Content& content);
    void addBestFive(const Content& content);

    engine::RefPtr<engine::Widget> tileView;
    engine::Text* totalBettingLabel = nullptr;
    engine::RefPtr<engine::Node> kickerStamp;
};
