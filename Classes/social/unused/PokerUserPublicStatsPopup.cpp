/*
 * Shows six poker statistics as rows in the scroll view of the base class. addStatsRows() clones
 * the sample widgets for each row and remembers the value labels, updateRowValues() writes the
 * numbers into them, and removeAllRows() dims the rows. `names`, `values` and the texts in
 * updateRowValues() share one index, so a new statistic needs the same position in all three.
 */
#include "Classes/social/unused/PokerUserPublicStatsPopup.h"

#include "Classes/social/unused/PokerUserPublicStatsHelper.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

namespace {

using Helper = PokerUserPublicStatsHelper;

// Names of the rows from top to bottom, in the same order as the values in updateRowValues().
constexpr const char* names[] = {
    "Hands Played:", "Win %:", "Fold %:", "Biggest Pot Won:", "Sit-N-Go Games:", "Sit-N-Go Trophies:"};
constexpr float rowGap = 3;
constexpr uint8_t hiddenOpacity = 35;
constexpr int digitsOfPots = 8;

} // namespace

// Returns null if init() fails.
engine::RefPtr<PokerUserPublicStatsPopup> PokerUserPublicStatsPopup::create(int64_t userId,
                                                                            const std::string& playerName) {
    const auto popup = engine::make<PokerUserPublicStatsPopup>();
    return popup->init(userId, playerName) ? popup : nullptr;
}

engine::RefPtr<PokerUserPublicStatsPopup> PokerUserPublicStatsPopup::show(int64_t userId,
                                                                          const std::string& playerName) {
    return PopupManager::open(create(userId, playerName), PopupIDs::UNKNOWN);
}

// If a sample is missing, no rows are made and the labels in `values` stay null, which
// updateRowValues() tolerates.
void PokerUserPublicStatsPopup::addStatsRows() {
    if (!rows || !rowGround || !rowName || !rowValue)
        return;
    // How far the current row lies below the samples. With a background 40 high, the rows are
    // shifted by 0, 43 and 86, and so on.
    float below = 0;
    for (size_t i = 0; i < values.size(); ++i) {
        const auto add = [&](const engine::RefPtr<engine::Widget>& sample) {
            const engine::RefPtr<engine::Widget> copy = sample->clone();
            copy->setPositionY(sample->position().y - below);
            rows->addChild(copy);
            return copy.get();
        };
        // The background is added first, so that the name and the value are drawn over it.
        add(rowGround);
        static_cast<engine::Text*>(add(rowName))->setString(names[i]);
        values[i] = static_cast<engine::Text*>(add(rowValue));
        values[i]->setString("-");
        below += rowGround->size().height + rowGap;
    }
}

void PokerUserPublicStatsPopup::updateRowValues() {
    const int64_t hands = Helper::getNumberOfRoundsCompleted(stats);
    const int64_t wins = Helper::getNumberOfRoundWins(stats);
    const int64_t pot = Helper::getBiggestPotWon(stats);
    // A negative number gives an empty text, which the loop at the end takes as "leave the label
    // alone".
    const auto count = [](int64_t number) { return number >= 0 ? std::to_string(number) : ""; };
    // The percentage is rounded down by the integer division: 2 wins in 3 hands give 200 / 3,
    // shown as "66 %". Without any hands it is "0 %", which also avoids dividing by zero.
    const auto share = [&](int64_t number) {
        return std::to_string(hands < 1 || wins < 0 ? 0 : number * 100 / hands) + " %";
    };
    const std::string texts[] = {
        count(hands),
        share(wins),
        share(Helper::getNumFolds(stats)),
        pot >= 0 ? shortAmount(pot, digitsOfPots) : "",
        count(Helper::getSitNGoGamesPlayed(stats)),
        count(Helper::getNumberOfSitNGoTrophies(stats)),
    };
    for (size_t i = 0; i < values.size(); ++i)
        if (values[i] && !texts[i].empty())
            values[i]->setString(texts[i]);
}

// The rows stay in the scroll view and only become faint: an opacity of 35 out of 255 is about 14
// %.
void PokerUserPublicStatsPopup::removeAllRows() {
    for (const auto& child : rows->children())
        child->setOpacity(hiddenOpacity);
}
