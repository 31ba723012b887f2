#pragma once

// Invites players who haven't played Blackjack for a few days. Main thread only.
void checkAndShowBlackJackPromotionPopup();
