/*
 * Inserts a folder with the current language's lower-case name between a picture's folder and its
 * file name, and falls back to the given path if no file exists there.
 */
#include "app_core/text/LocalizedPicture.h"

#include "app_core/text/ELanguage.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "engine/files/Files.h"

std::string getLocalizedPicture(const std::string& path) {
    const ELanguage language = LocalizationManager::getInstance().getCurrentLanguage();
    if (language == ELanguage::ENGLISH)
        return path;
    const std::string own = Utils::getDirectoryPathFromFilePath(path) + "/" +
                            Utils::toLowerCase(ELanguage_toString(language)) + "/" + Utils::getFileNameFromPath(path);
    return engine::files::exists(own) ? own : path;
}
