#pragma once

#include "app_core/account/EUserSelectionType.h"
#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// The collectable that fills one place on a player's profile.
struct UserSelection {
    // The server's number of this record, -1 when it was made on the device.
    int64_t userSelectionId = -1;
    int64_t userId = -1;
    EUserSelectionType selectionType = EUserSelectionType::UNKNOWN;
    int32_t selectionId = 0;

    UserSelection() = default;
    UserSelection(int64_t recordId, int64_t ownerId, EUserSelectionType type, int32_t collectable)
        : userSelectionId(recordId), userId(ownerId), selectionType(type), selectionId(collectable) {}

    // Null without the record's number, its owner and its type; throws when the value is no object.
    static std::shared_ptr<UserSelection> createFromJsonObject(const rapidjson::Value& json);
    // The array "userSelections" of an object, with null for an entry that createFromJsonObject refuses.
    static std::vector<std::shared_ptr<UserSelection>> createVectorFromJsonObject(const rapidjson::Value& json);

    using Allocator = rapidjson::MemoryPoolAllocator<rapidjson::CrtAllocator>;
    // Adds the four members to the object.
    void getJsonObject(rapidjson::Value& object, Allocator& allocator) const;
    // Adds the array "userSelections" to the document's root.
    static void getJsonObjectFromVector(const std::vector<std::shared_ptr<UserSelection>>& selections,
                                        rapidjson::Document& document, Allocator& allocator);
    // Compact, with that array as the only member.
    static std::string getJsonStringFromVector(const std::vector<std::shared_ptr<UserSelection>>& selections);
};
