/*
 * Converts inbox records to JSON text and back. Writing nests three steps: each record becomes an
 * object, the objects become an array under one key, and the document becomes a string. Reading
 * goes the same way in reverse and answers unusable input with an empty list, so callers get no
 * error to handle.
 */
#include "Classes/rewards/UserInboxFeatureTileInfo.h"

#include "app_core/text/ZvJsonUtils.h"

#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

namespace {

// Shared by writer and reader. With another key, lists in text written earlier would no longer be
// found.
constexpr const char* listKey = "userInboxFeatureTileInfos";

} // namespace

std::shared_ptr<UserInboxFeatureTileInfo> UserInboxFeatureTileInfo::create(const std::string& id, bool seen,
                                                                           bool collected, int64_t time) {
    const auto info = std::make_shared<UserInboxFeatureTileInfo>();
    info->tileSpecUniqueID = id;
    info->isSeen = seen;
    info->isRewardCollectd = collected;
    info->tileGenerationTime = time;
    return info;
}

void UserInboxFeatureTileInfo::setDefaultValues() {
    *this = {};
}

void UserInboxFeatureTileInfo::getJsonObject(rapidjson::Value& json,
                                             rapidjson::Document::AllocatorType& allocator) const {
    // The member names must match those in createFromJsonObject(), including their spelling.
    json.AddMember("isSeen", isSeen, allocator);
    json.AddMember("isRewardCollectd", isRewardCollectd, allocator);
    // Passing the allocator copies the text, so the JSON stays valid after this record changes or
    // goes away.
    json.AddMember("tileSpecUniqueID", rapidjson::Value(tileSpecUniqueID.c_str(), allocator), allocator);
    json.AddMember("tileGenerationTime", tileGenerationTime, allocator);
}

// The allocator must be the document's own, because the document takes over the values made with
// it.
void UserInboxFeatureTileInfo::getJsonObjectFromVector(const Infos& infos, rapidjson::Document& document,
                                                       rapidjson::Document::AllocatorType& allocator) {
    rapidjson::Value list(rapidjson::kArrayType);
    for (const auto& info : infos) {
        rapidjson::Value entry(rapidjson::kObjectType);
        info->getJsonObject(entry, allocator);
        // PushBack moves the entry and leaves it null, so each record needs a new one.
        list.PushBack(entry, allocator);
    }
    // The key is only referenced, not copied, which is fine for a constant that outlives the
    // document.
    document.AddMember(rapidjson::StringRef(listKey), list, allocator);
}

// An empty list still gives an object, with an empty array under the key.
std::string UserInboxFeatureTileInfo::getJsonStringFromVector(const Infos& infos) {
    rapidjson::Document document(rapidjson::kObjectType);
    getJsonObjectFromVector(infos, document, document.GetAllocator());
    rapidjson::StringBuffer buffer;
    rapidjson::Writer<rapidjson::StringBuffer> writer(buffer);
    document.Accept(writer);
    return buffer.GetString();
}

std::shared_ptr<UserInboxFeatureTileInfo> UserInboxFeatureTileInfo::createFromJsonObject(const rapidjson::Value& json) {
    const auto info = std::make_shared<UserInboxFeatureTileInfo>();
    // The order matters, since each read depends on the one before. An entry with only isSeen
    // keeps that value, but has an empty ID, counts as collected and has the time -1. It is
    // returned all the same.
    ZvJsonUtils::extractBoolFromJson(json, info->isSeen, "isSeen") &&
        ZvJsonUtils::extractBoolFromJson(json, info->isRewardCollectd, "isRewardCollectd") &&
        ZvJsonUtils::extractStringFromJson(json, info->tileSpecUniqueID, "tileSpecUniqueID") &&
        ZvJsonUtils::extractInt64FromJson(json, info->tileGenerationTime, "tileGenerationTime");
    return info;
}

UserInboxFeatureTileInfo::Infos UserInboxFeatureTileInfo::createVectorFromJsonObject(const rapidjson::Value& json) {
    Infos infos;
    // FindMember may only be called on an object, and a document that failed to parse is null.
    if (!json.IsObject())
        return infos;
    const auto list = json.FindMember(listKey);
    if (list != json.MemberEnd() && list->value.IsArray())
        for (const rapidjson::Value& entry : list->value.GetArray())
            infos.push_back(createFromJsonObject(entry));
    return infos;
}

UserInboxFeatureTileInfo::Infos UserInboxFeatureTileInfo::createVectorFromJsonString(const std::string& text) {
    try {
        rapidjson::Document document;
        document.Parse(text.c_str());
        return createVectorFromJsonObject(document);
    } catch (const std::logic_error&) {
        // One such exception discards the whole list, including the entries already read.
        return {};
    }
}
