#pragma once

#include "app_core/ui_core/SlideInPopup.h"

#include <cstdint>

// The player's quests, and the season's pass.
class QuestMainPopup : public SlideInPopup {
public:
    enum class EQuestMainPopupTab : int32_t { QUESTS = 0, BATTLE_PASS = 1 };

    static engine::RefPtr<QuestMainPopup> show(EQuestMainPopupTab tab);
};
