#pragma once

#include <cstdint>
#include <string>

enum class EGameId : int32_t;
namespace engine {
class Node;
class Text;
} // namespace engine

// Pictures and popups of tournament events. Main thread only.
class SitNGoAndChaadarUIHelper {
public:
    static SitNGoAndChaadarUIHelper& getInstance();

    std::string getPathForEventDashBoardTileBg() const;
    std::string getPathForEventGameRoomTable() const;
    void updateTrophyImage(EGameId game, engine::Node* node, const std::string& nodeName, int ringId);
    // Format 0 shows the three largest units, 1 two.
    void updateEventTimer(engine::Text* label, int64_t seconds, int format);
    void showEventBuyInPopupOrHowTo();
    // After the event's package was downloaded anew.
    void removeTextureForSitngoEvent();
};
