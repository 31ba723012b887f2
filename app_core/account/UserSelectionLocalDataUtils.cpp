/*
 * Stores the selections' JSON text in one file under the writable path and parses it on reading.
 * The file isn't divided by player, so the records' own user ids tell whose they are.
 */
#include "app_core/account/UserSelectionLocalDataUtils.h"

#include "app_core/text/ZvFileUtils.h"
#include "engine/core/Core.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"

std::string UserSelectionLocalDataUtils::getUserselectionFileDirectoryPath() {
    return engine::files::writablePath() + "cdn_others/user_selections";
}

std::string UserSelectionLocalDataUtils::getUserselectionFilePath() {
    return getUserselectionFileDirectoryPath() + "/user_selections.json";
}

rapidjson::Document UserSelectionLocalDataUtils::extractFromFile() {
    // Starts as JSON null and stays so if the file yields no text or can't be parsed.
    // UserSelection::createVectorFromJsonObject turns that into an empty list, so callers need no
    // error check.
    rapidjson::Document document;
    try {
        const std::string text =
            ZvFileUtils::getInstance().getDecryptedStringFromEncryptedFile(getUserselectionFilePath());
        if (!text.empty())
            document.Parse(text.c_str());
    } catch (const std::exception&) {
        engine::log("UserSelectionLocalDataUtils : Exception while json parsing");
    }
    return document;
}

void UserSelectionLocalDataUtils::saveToFile(const std::string& json) {
    ZvFileUtils::getInstance().saveWithPreferences(getUserselectionFilePath(), json);
}
