#pragma once

#include "zvui/GenericTwoButtonPopupV2.h"

// Says that the rankings need the server, and asks for the app's settings again, which come with the connection.
struct NoInternetForRankingPopup {
    static engine::RefPtr<zvui::GenericTwoButtonPopupV2> show();
};
