/*
 * Fills the generic popup with fixed texts and a picture, and hands it one callback, which
 * requests the configuration each time it runs.
 */
#include "Classes/social/unused/NoInternetForRankingPopup.h"

#include "app_core/http/ServerRestAPI.h"

engine::RefPtr<zvui::GenericTwoButtonPopupV2> NoInternetForRankingPopup::show() {
    return zvui::GenericTwoButtonPopupV2::show(
        {.title = "Internet Error!",
         .text = "Please connect to the \n internet and try again.",
         .picture = "no_connection.png"},
        [](engine::Widget*) { ServerRestAPI::getInstance().getAppConfigDataFromServer(); });
}
