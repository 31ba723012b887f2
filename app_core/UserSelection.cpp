/*
 * Converts user selections between objects and JSON, singly and as a list under the member
 * "userSelections". Reading goes from the list to createFromJsonObject for each entry. Writing
 * goes from the string method through a document to getJsonObject, and uses the same member names,
 * so written text can be parsed and read back.
 */
#include "app_core/UserSelection.h"

#include "engine/core/Json.h"

std::shared_ptr<UserSelection> UserSelection::createFromJsonObject(const rapidjson::Value& json) {
    const auto id = json.FindMember("userSelectionId");
    const auto user = json.FindMember("userId");
    const auto type = json.FindMember("selectionType");
    const auto selected = json.FindMember("selectionId");
    const auto end = json.MemberEnd();
    // The two ids and the type are required, and the result is null without them. The end checks
    // come first because the end iterator can't be dereferenced.
    if (id == end || !id->value.IsInt64() || user == end || !user->value.IsInt64() || type == end ||
        !type->value.IsInt())
        return nullptr;
    // The type's number is cast without checking that the enum has it. An absent or non-integer
    // selectionId becomes 0.
    return std::make_shared<UserSelection>(
        id->value.GetInt64(), user->value.GetInt64(), static_cast<EUserSelectionType>(type->value.GetInt()),
        selected != end && selected->value.IsInt64() ? static_cast<int32_t>(selected->value.GetInt64()) : 0);
}

std::vector<std::shared_ptr<UserSelection>> UserSelection::createVectorFromJsonObject(const rapidjson::Value& json) {
    std::vector<std::shared_ptr<UserSelection>> selections;
    // FindMember needs an object, so anything else gives an empty list here.
    if (!json.IsObject())
        return selections;
    const auto list = json.FindMember("userSelections");
    if (list == json.MemberEnd() || !list->value.IsArray())
        return selections;
    // A refused entry stays in the list as a null pointer, so sizes and positions match the JSON
    // array.
    for (const rapidjson::Value& entry : list->value.GetArray())
        selections.push_back(createFromJsonObject(entry));
    return selections;
}

// The object must be a JSON object already. Members are appended without a search for existing
// ones, so pass a fresh one.
void UserSelection::getJsonObject(rapidjson::Value& object, Allocator& allocator) const {
    object.AddMember("userSelectionId", userSelectionId, allocator);
    object.AddMember("userId", userId, allocator);
    object.AddMember("selectionType", static_cast<int32_t>(selectionType), allocator);
    object.AddMember("selectionId", selectionId, allocator);
}

void UserSelection::getJsonObjectFromVector(const std::vector<std::shared_ptr<UserSelection>>& selections,
                                            rapidjson::Document& document, Allocator& allocator) {
    rapidjson::Value list(rapidjson::kArrayType);
    for (const auto& selection : selections) {
        rapidjson::Value entry(rapidjson::kObjectType);
        // Every pointer in the list must be non-null.
        selection->getJsonObject(entry, allocator);
        // RapidJSON moves the value, which leaves entry null; that is why each round makes a new
        // one.
        list.PushBack(entry, allocator);
    }
    document.AddMember("userSelections", list, allocator);
}

std::string UserSelection::getJsonStringFromVector(const std::vector<std::shared_ptr<UserSelection>>& selections) {
    rapidjson::Document document(rapidjson::kObjectType);
    // The document's own allocator is used, so the values live exactly as long as the document.
    getJsonObjectFromVector(selections, document, document.GetAllocator());
    rapidjson::StringBuffer text;
    rapidjson::Writer<rapidjson::StringBuffer> writer(text);
    document.Accept(writer);
    // Copies the text out before the buffer is destroyed. An empty list gives
    // {"userSelections":[]}.
    return text.GetString();
}
