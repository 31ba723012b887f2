/*
 * Shows the hand ranking and the table's limits in a popup whose nodes are found by name. The
 * popup is returned to the caller, who can then fill in the limits or reverse the ranking.
 */
#include "Classes/table/TeenPattiInfoPopup.h"

#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Text.h"

namespace {

// Number of rows, one for each kind of hand.
constexpr int hands = 6;

} // namespace

engine::RefPtr<TeenPattiInfoPopup> TeenPattiInfoPopup::show() {
    const auto popup = create();
    // Without a manager the popup is still returned, but not added to one.
    if (PopupManager* manager = PopupManager::getInstance())
        manager->addPopup(popup);
    return popup;
}

void TeenPattiInfoPopup::writeAmount(engine::Node* popup, const char* name, int64_t amount) {
    if (auto* text = dynamic_cast<engine::Text*>(ZvUI::findOptional(popup, name)))
        text->setString(shortAmount(amount));
}

bool TeenPattiInfoPopup::init() {
    if (!SlideInPopup::init())
        return false;
    closeOnBackgroundTouch = true;
    return true;
}

std::string TeenPattiInfoPopup::getCSBFilePath() {
    return "csd_resources/TeenPattiInfoPopup.csb";
}

// Call it at most once per popup: the numbers follow from the node names, but the places are
// swapped, so a second call would move the hands back and keep the reversed numbers.
void TeenPattiInfoPopup::turnRanksAround() {
    for (int rank = 1; rank <= hands; ++rank) {
        const int otherRank = hands + 1 - rank;
        engine::Node* hand = ZvUI::findNodeWithName(bgNode, "hand_" + std::to_string(rank));
        engine::Node* other = ZvUI::findNodeWithName(bgNode, "hand_" + std::to_string(otherRank));
        if (!hand || !other)
            continue;
        ZvUI::setuiTextRecursive(hand, "rank", std::to_string(otherRank));
        // Swap each pair once, at ranks 1 to 3. At rank 1, hand_1 trades places with hand_6;
        // swapping again at rank 6 would undo it.
        if (rank < otherRank) {
            const engine::Vec2 better = hand->position();
            hand->setPosition(other->position());
            other->setPosition(better);
        }
    }
}

SlideInPopup::AnimationCSBSpecs TeenPattiInfoPopup::getSlideInOutAnimPaths() {
    return {getCSBFilePath(), "center_pop_in", "center_pop_out"};
}
