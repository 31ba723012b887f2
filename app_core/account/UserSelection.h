#pragma once

#include "app_core/account/EUserSelectionType.h"
#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// The collectable that a player has equipped in one place on their profile, such as the banner.
struct UserSelection {
    // The server's id for this record, or -1 if it was created on the device.
    int64_t userSelectionId = -1;
    int64_t userId = -1;
    EUserSelectionType selectionType = EUserSelectionType::UNKNOWN;
    int32_t selectionId = 0;

    UserSelection() = default;
    UserSelection(int64_t recordId, int64_t ownerId, EUserSelectionType type, int32_t collectable)
        : userSelectionId(recordId), userId(ownerId), selectionType(type), selectionId(collectable) {}

    // Returns null if the record's id, owner or type is missing. Throws if the value isn't an object.
    static std::shared_ptr<UserSelection> createFromJsonObject(const rapidjson::Value& json);
    // Reads the array "userSelections" of an object. The result contains null for each entry that createFromJsonObject
    // rejects.
    static std::vector<std::shared_ptr<UserSelection>> createVectorFromJsonObject(const rapidjson::Value& json);

    using Allocator = rapidjson::MemoryPoolAllocator<rapidjson::CrtAllocator>;
    // Adds this record's four fields to the JSON object.
    void getJsonObject(rapidjson::Value& object, Allocator& allocator) const;
    // Adds the array "userSelections" to the document's root.
    static void getJsonObjectFromVector(const std::vector<std::shared_ptr<UserSelection>>& selections,
                                        rapidjson::Document& document, Allocator& allocator);
    // Returns compact JSON with the array "userSelections" as its only member.
    static std::string getJsonStringFromVector(const std::vector<std::shared_ptr<UserSelection>>& selections);
};
