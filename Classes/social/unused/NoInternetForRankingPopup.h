#pragma once

#include "zvui/GenericTwoButtonPopupV2.h"

// An error popup for rankings, which need an internet connection. Its button requests the app's configuration from the
// server again. The game never uses it.
struct NoInternetForRankingPopup {
    static engine::RefPtr<zvui::GenericTwoButtonPopupV2> show();
};
