/*
 * Converts equipped collectables between records and JSON, using the same member names in both
 * directions so that written text can be read back. Reading goes from the "userSelections" array
 * to single entries, and writing builds the array from single records and then turns the document
 * into text.
 */
#include "app_core/account/UserSelection.h"

#include "app_core/text/JsonText.h"
#include "app_core/text/ZvJsonUtils.h"

std::shared_ptr<UserSelection> UserSelection::createFromJsonObject(const rapidjson::Value& json) {
    RAPIDJSON_ASSERT(json.IsObject());
    auto record = std::make_shared<UserSelection>();
    int32_t type = -1;
    // These three members identify the record, so it is rejected if one can't be read. The -1 in
    // the local type therefore never reaches a record.
    if (!ZvJsonUtils::extractInt64FromJson(json, record->userSelectionId, "userSelectionId") ||
        !ZvJsonUtils::extractInt64FromJson(json, record->userId, "userId") ||
        !ZvJsonUtils::extractInt32FromJson(json, type, "selectionType"))
        return nullptr;
    record->selectionType = static_cast<EUserSelectionType>(type);
    // The collectable's id is optional and stays 0 without the member. UserSelectionDataManager
    // ignores records with such an id.
    int64_t selected = 0;
    ZvJsonUtils::extractInt64FromJson(json, selected, "selectionId");
    record->selectionId = static_cast<int32_t>(selected);
    return record;
}

std::vector<std::shared_ptr<UserSelection>> UserSelection::createVectorFromJsonObject(const rapidjson::Value& json) {
    std::vector<std::shared_ptr<UserSelection>> selections;
    if (!json.IsObject())
        return selections;
    const auto list = json.FindMember("userSelections");
    if (list == json.MemberEnd() || !list->value.IsArray())
        return selections;
    for (const rapidjson::Value& entry : list->value.GetArray())
        selections.push_back(createFromJsonObject(entry));
    return selections;
}

void UserSelection::getJsonObject(rapidjson::Value& object, Allocator& allocator) const {
    object.AddMember("userSelectionId", userSelectionId, allocator);
    object.AddMember("userId", userId, allocator);
    object.AddMember("selectionType", static_cast<int32_t>(selectionType), allocator);
    object.AddMember("selectionId", selectionId, allocator);
}

void UserSelection::getJsonObjectFromVector(const std::vector<std::shared_ptr<UserSelection>>& selections,
                                            rapidjson::Document& document, Allocator& allocator) {
    rapidjson::Value list(rapidjson::kArrayType);
    // The list must not contain null, although createVectorFromJsonObject can return such lists.
    for (const auto& selection : selections) {
        rapidjson::Value entry(rapidjson::kObjectType);
        selection->getJsonObject(entry, allocator);
        // PushBack moves the entry into the array and leaves it null, so each record needs a fresh
        // object. Array and entries must use the document's allocator, because it owns their
        // memory.
        list.PushBack(entry, allocator);
    }
    document.AddMember("userSelections", list, allocator);
}

std::string UserSelection::getJsonStringFromVector(const std::vector<std::shared_ptr<UserSelection>>& selections) {
    // The root must be an object from the start, because AddMember works only on objects.
    rapidjson::Document document(rapidjson::kObjectType);
    getJsonObjectFromVector(selections, document, document.GetAllocator());
    return toJsonText(document);
}
