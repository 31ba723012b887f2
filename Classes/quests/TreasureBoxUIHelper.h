#pragma once

#include "app_core/wallet/GenericPrize.h"

#include <cstdint>
#include <functional>
#include <map>
#include <string>

enum class ECurrencySource : int32_t;
namespace engine {
class ListView;
class Node;
} // namespace engine

// Opens treasure boxes and shows their possible contents. Main thread only.
class TreasureBoxUIHelper {
public:
    static TreasureBoxUIHelper& getInstance();

    // Opens a treasure box: draws its prizes, pays them and shows them in a popup. They are paid even if the popup
    // can't open. `analytics` is passed on to SignalManager::onTreasureBoxOpen.
    void showTreasureBoxPopup(int boxId, ECurrencySource source, const std::map<std::string, std::string>& analytics);
    void showTreasureBoxInfoPopup(int boxId);

    // Animates the items of the list out of the box, one after another, starting at `index`.
    void runRewardFlyAnimRecursive(engine::Node* box, engine::ListView* list, int index,
                                   const std::function<void()>& onEnd);
    void setRewardImageAndText(engine::Node* item, const std::shared_ptr<GenericPrize>& prize) const;
    std::string getRewardText(const std::shared_ptr<GenericPrize>& prize) const;
    std::string getToastStr(const GenericPrize::Prizes& prizes) const;
    std::string getRewardImagePath(const std::shared_ptr<GenericPrize>& prize) const;
    std::string getCSBPathForRewardType(const std::shared_ptr<GenericPrize>& prize) const;
};
