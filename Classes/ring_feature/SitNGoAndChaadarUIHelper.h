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

// Pictures and popups of tournaments and their events. In a streak event, players lose their crowns if they finish a
// tournament in third place or worse. Main thread only.
class SitNGoAndChaadarUIHelper {
public:
    using PopupPtr = engine::RefPtr<zvui::GenericTwoButtonPopupV2>;

    static SitNGoAndChaadarUIHelper& getInstance();

    // Paths in the event's package, which may not be downloaded yet.
    std::string getPathForBasePackage() const;
    std::string getPathForEventBuyInBg() const;
    std::string getPathForEventDashBoardTileBg() const;
    std::string getPathForEventGameRoomTable() const;
    std::string getCSBFilePathForTileAnimMode() const;
    void updateTrophyImage(EGameId game, engine::Node* node, const std::string& nodeName, int ringId);
    void updateTrophyNameImage(EGameId game, engine::Node* node, const std::string& nodeName, int ringId);
    void updateTrophyNameText(EGameId game, engine::Node* node, const std::string& nodeName, int ringId);
    // Writes the player's number of trophies to "num_trophies". If it's 1, changes "trophy_text" to the singular.
    void updateNumberOfTrophiesInPanel(EGameId game, int ringId, engine::Node* node, int64_t userId);
    // Show how close the player is to the tournament's trophy: the wins so far, and those required.
    // updateCollectableProgressHolder() writes texts, updateCollectableProgressBar() fills a bar.
    void updateCollectableProgressHolder(EGameId game, engine::Node* node, int ringId) const;
    void updateCollectableProgressBar(EGameId game, engine::Node* node, int ringId) const;
    // Shows all trophies of a game.
    void showAllRingsPopup(EGameId game);
    // Shows a new trophy, and then leads back to the selection of tournaments.
    void showTrophyRewardPopup(EGameId game, int ringId, bool fromEvent);
    // Shows a countdown in the label. Format 0 shows days, hours and minutes, 1 shows hours and minutes, and any other
    // also shows seconds. SignalManager::onTimeOverSignal is emitted when the time is up.
    void updateEventTimer(engine::Text* label, int64_t seconds, int format);
    // Called when the event's tile is tapped. Shows the rules of a streak event the first time, and otherwise the popup
    // for joining.
    void showEventBuyInPopupOrHowTo();
    PopupPtr checkAndShowStreakEventHowToPopup(const std::shared_ptr<SitNGoEventConfig>& event);
    PopupPtr showSitngoStreakEventInfoPopup(int ringId, bool openBuyInAfter);
    void showEventBuyInPopup();
    // Tells players who have left a tournament of a streak event early that they have lost their crowns.
    static void showSitngoStreakEventProgressResetPopup();
    // Drops the cached pictures. Call it after the event's package was downloaded again.
    void removeTextureForSitngoEvent();
};
