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

// Opens treasure boxes, and shows what they may hold. Main thread only.
class TreasureBoxUIHelper {
public:
    static TreasureBoxUIHelper& getInstance();

    // What the box gives is the player's at once, also when no popup can open. The texts go on to whoever hears of the
    // opening.
    void showTreasureBoxPopup(int boxId, ECurrencySource source, const std::map<std::string, std::string>& analytics);
    void showTreasureBoxInfoPopup(int boxId);

    // Lets the items of the list come out of the box, one after another.
    void runRewardFlyAnimRecursive(engine::Node* box, engine::ListView* list, int index,
                                   const std::function<void()>& onEnd);
    void setRewardImageAndText(engine::Node* item, const std::shared_ptr<GenericPrize>& prize) const;
    std::string getRewardText(const std::shared_ptr<GenericPrize>& prize) const;
    std::string getToastStr(const GenericPrize::Prizes& prizes) const;
    std::string getRewardImagePath(const std::shared_ptr<GenericPrize>& prize) const;
    std::string getCSBPathForRewardType(const std::shared_ptr<GenericPrize>& prize) const;
};
