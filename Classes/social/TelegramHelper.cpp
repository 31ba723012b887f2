/*
 * Creates the one shared instance on the first call.
 */
#include "Classes/social/TelegramHelper.h"

TelegramHelper& TelegramHelper::getInstance() {
    static TelegramHelper instance;
    return instance;
}
