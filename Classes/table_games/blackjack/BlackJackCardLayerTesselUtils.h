#pragma once

#include "Classes/cards/VadBetActionClass.h"
#include "engine/core/RefPtr.h"
#include "engine/core/Vec2.h"

#include <string>

namespace engine {
class Node;
}

// The paths of the Blackjack table's scene files, and effects that consist of one file each. Effects are centred on
// their position and remove themselves at their end.
class BlackJackCardLayerTesselUtils {
public:
    using ActionType = VadBetActionClass::ActionType;

    // The text that addWinLoseTagAnimation() shows over a hand. Any other number shows a bust.
    enum ETag : int { WIN = 1, LOSE = 2, PUSH = 3, BUST = 4 };

    static const BlackJackCardLayerTesselUtils& getInstance();

    std::string getPathCSBForChipGainAnimGreen() const { return folder + "/Layer_ChipGainTossUp.csb"; }
    std::string getPathCSBForChipGainAnimRed() const { return folder + "/Layer_ChipLoseTossUp.csb"; }
    std::string getPathCSBForBlackjackAnim() const { return folder + "/Layer_BlackJack.csb"; }
    std::string getPathCSBForAllInAnim() const { return folder + "/Layer_AllIn.csb"; }
    std::string getPathCSBForLoseTagAnim() const { return folder + "/Layer_Tag_Loose.csb"; }
    std::string getPathCSBForDealerBustAnim() const { return folder + "/Layer_DealerBuster.csb"; }
    std::string getPathCSBForWinTagAnim() const { return folder + "/Layer_Win.csb"; }
    std::string getPathCSBForBustTagAnim() const { return folder + "/Layer_Tag_Burst.csb"; }
    std::string getPathCSBForChipIncreaseOnBetAnim() const { return folder + "/Layer_Chip_Anim_On_Bet.csb"; }
    std::string getPathCSBForPushTagAnim() const { return folder + "/Layer_Tag_Push.csb"; }
    std::string getPathCSBForPlaceYourBets() const { return folder + "/Layer_PlaceYourBet.csb"; }
    std::string getPathCSBForCardCounter() const { return folder + "/Layer_CardCounter_All.csb"; }
    std::string getPathCSBForInsuranceYesNoPopup() const { return folder + "/Layer_PopupInsurance.csb"; }
    std::string getPathCSBForCallouts() const { return folder + "/Layer_Callouts.csb"; }

    // For the arrow that points at the hand on this seat, counted clockwise from the player's own (0): the name of its
    // node, and the path of its scene file.
    std::string getNodeNameForHandPointer(int relativeSeat) const;
    std::string getPathCSBForHandPointer(int relativeSeat) const;
    // Returns the middle of the place that the table's scene keeps for the player's picture, or (0, 0) if there is
    // none.
    engine::Vec2 getPositionForProfilePic(engine::Node* root, int relativeSeat) const;

    // For the callout that announces an action: the name of its animation, and the path of its picture. Empty if the
    // action isn't announced.
    std::string getAnimationNameForBetAction(ActionType action) const;
    std::string getImagePathForCallout(ActionType action) const;

    // These play an effect immediately. They return null if the scene file can't be loaded.
    engine::Node* addDealerBustAnimation(engine::Node* parent, engine::Vec2 at, float scale, int z) const;
    engine::Node* addChipAddOnBetIncreaseAnimation(engine::Node* parent, engine::Vec2 at, float scale, int z) const;
    engine::Node* addAllInAnimation(engine::Node* parent, engine::Vec2 at, float scale, int z) const;
    // These play an effect after a delay in seconds.
    void addWinLoseTagAnimation(int tag, engine::Node* parent, engine::Vec2 at, float scale, int z, float delay) const;
    void addBlackjackAnimation(engine::Node* parent, engine::Vec2 at, float scale, int z, float delay,
                               bool celebrate) const;
    void addChipGainTossUpAnimation(engine::Node* parent, engine::Vec2 at, float scale, int z, float delay,
                                    int64_t amount) const;

private:
    BlackJackCardLayerTesselUtils() = default;

    static engine::RefPtr<engine::Node> load(const std::string& path);
    static engine::Node* place(const engine::RefPtr<engine::Node>& node, engine::Node* parent, engine::Vec2 at,
                               float scale, int z);

    const std::string folder = "csd_resources/ui/blackjack_v2";
};
