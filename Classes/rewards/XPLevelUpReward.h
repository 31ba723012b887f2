#pragma once

// Pays the chips for new XP levels, if there are any, and shows them. Main thread only.
void checkAndShowXPLevelUpRewardPopup();
