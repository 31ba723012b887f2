#include "Classes/rewards/InGameGift.h"

#include "engine/core/Core.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"

namespace {

constexpr const char* listFile = "gifts_config.json";
constexpr const char* folder = "csd_resources/ui/ingame_gifts/";

InGameGift::Gifts& gifts() {
    static InGameGift::Gifts all;
    return all;
}

void reportMistake() {
    engine::log("ERROR: Parsing error in gifts file");
}

} // namespace

void InGameGift::initGiftList() {
    if (!engine::files::exists(listFile))
        return;
    rapidjson::Document document;
    document.Parse(engine::files::readText(listFile));
    const bool isList =
        !document.HasParseError() && document.IsObject() && document.HasMember("gifts") && document["gifts"].IsArray();
    if (!isList) {
        reportMistake();
        return;
    }
    for (const rapidjson::Value& entry : document["gifts"].GetArray()) {
        try {
            const auto gift = std::make_shared<InGameGift>();
            gift->name = entry["name"].GetString();
            gift->id = entry["id"].GetInt();
            gift->numOfFrames = entry["numOfFrames"].GetInt();
            gift->price = entry["price"].GetInt64();
            gifts()[gift->id] = gift;
        } catch (const std::exception&) {
            reportMistake();
        }
    }
}

std::shared_ptr<InGameGift> InGameGift::getGift(int id) {
    initGiftList();
    const auto found = gifts().find(id);
    return found == gifts().end() ? nullptr : found->second;
}

InGameGift::Gifts InGameGift::getGiftMap() {
    if (gifts().empty())
        initGiftList();
    return gifts();
}

std::string InGameGift::getImagePath() const {
    return folder + std::to_string(id) + ".png";
}
