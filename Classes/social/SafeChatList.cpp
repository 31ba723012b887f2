#include "Classes/social/SafeChatList.h"

#include "app_core/text/LocalizationManager.h"
#include "app_core/text/ZvJsonUtils.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"

namespace {

constexpr const char* packagedFile = "safe_chat_list.json";

std::shared_ptr<SafeChatList>& sharedList() {
    static std::shared_ptr<SafeChatList> list;
    return list;
}

} // namespace

std::shared_ptr<SafeChatList> SafeChatList::getInstance() {
    if (!sharedList())
        reloadFromFile();
    return sharedList();
}

void SafeChatList::reloadFromFile() {
    sharedList() = createFromJsonFile(packagedFile);
}

std::shared_ptr<SafeChatList> SafeChatList::createFromJsonFile(const std::string& file) {
    rapidjson::Document document;
    document.Parse(engine::files::readText(file));
    return document.HasParseError() ? std::make_shared<SafeChatList>() : createFromJsonObject(document);
}

std::shared_ptr<SafeChatList> SafeChatList::createFromJsonObject(const rapidjson::Value& json) {
    auto list = std::make_shared<SafeChatList>();
    list->populateFromJson(json);
    return list;
}

void SafeChatList::populateFromJson(const rapidjson::Value& json) {
    try {
        ZvJsonUtils::extractStringVectorFromJson(json, phrases, "safeChatList");
    } catch (const std::exception&) {
        engine::log("SafeChatList : populateFromJson : Exception while json parsing");
    }
}

bool SafeChatList::isStringFromSafeChatList(const std::string& text) const {
    return std::ranges::find(phrases, text) != phrases.end();
}

std::string SafeChatList::findPhrase(const std::string& text) const {
    if (isStringFromSafeChatList(text))
        return text;
    const std::string phrase = LocalizationManager::getInstance().getInverseTranslationFor(text);
    return isStringFromSafeChatList(phrase) ? phrase : "";
}
