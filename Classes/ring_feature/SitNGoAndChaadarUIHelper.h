#pragma once

#include "engine/core/RefPtr.h"

#include <cstdint>
#include <memory>
#include <string>

class SitNGoEventConfig;
enum class EGameId : int32_t;
namespace engine {
class Node;
class Text;
} // namespace engine
namespace zvui {
class GenericTwoButtonPopupV2;
}

// Pictures and popups of tournament events. Main thread only.
class SitNGoAndChaadarUIHelper {
public:
    using PopupPtr = engine::RefPtr<zvui::GenericTwoButtonPopupV2>;

    static SitNGoAndChaadarUIHelper& getInstance();

    // In the event's package; they may be missing.
    std::string getPathForBasePackage() const;
    std::string getPathForEventBuyInBg() const;
    std::string getPathForEventDashBoardTileBg() const;
    std::string getPathForEventGameRoomTable() const;
    std::string getCSBFilePathForTileAnimMode() const;
    void updateTrophyImage(EGameId game, engine::Node* node, const std::string& nodeName, int ringId);
    void updateTrophyNameImage(EGameId game, engine::Node* node, const std::string& nodeName, int ringId);
    void updateTrophyNameText(EGameId game, engine::Node* node, const std::string& nodeName, int ringId);
    // "num_trophies" with "trophy_text" behind it.
    void updateNumberOfTrophiesInPanel(EGameId game, int ringId, engine::Node* node, int64_t userId);
    // Crowns so far and wins required, as a row and as a bar.
    void updateCollectableProgressHolder(EGameId game, engine::Node* node, int ringId) const;
    void updateCollectableProgressBar(EGameId game, engine::Node* node, int ringId) const;
    // All trophies of a game.
    void showAllRingsPopup(EGameId game);
    // Tells of a new trophy, and leads back to the choice.
    void showTrophyRewardPopup(EGameId game, int ringId, bool fromEvent);
    // Format 0 shows the three largest units, 1 two, any other all. The lobby hears when the time is up.
    void updateEventTimer(engine::Text* label, int64_t seconds, int format);
    // What the event's tile opens: the rules of wins in a row once for each such event, else the way in.
    void showEventBuyInPopupOrHowTo();
    PopupPtr checkAndShowStreakEventHowToPopup(const std::shared_ptr<SitNGoEventConfig>& event);
    PopupPtr showSitngoStreakEventInfoPopup(int ringId, bool openBuyInAfter);
    void showEventBuyInPopup();
    // After the event's package was downloaded anew.
    void removeTextureForSitngoEvent();
};
