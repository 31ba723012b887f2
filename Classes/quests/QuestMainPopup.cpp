#include "Classes/quests/QuestMainPopup.h"

// The popup is missing: it never opens.

engine::RefPtr<QuestMainPopup> QuestMainPopup::show(EQuestMainPopupTab) {
    return nullptr;
}
