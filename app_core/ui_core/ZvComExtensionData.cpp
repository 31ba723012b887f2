#include "app_core/ui_core/ZvComExtensionData.h"

#include "engine/core/Json.h"
#include "engine/nodes/Node.h"
#include "engine/scenefile/SceneFile.h"

const std::string ZvComExtensionData::COMPONENT_NAME = "ZvComExtensionData";

engine::RefPtr<ZvComExtensionData> ZvComExtensionData::create() {
    return engine::makeAndInit<ZvComExtensionData>();
}

ZvComExtensionData* ZvComExtensionData::of(const engine::Node* carrier) {
    return carrier ? static_cast<ZvComExtensionData*>(carrier->component(COMPONENT_NAME)) : nullptr;
}

bool ZvComExtensionData::init() {
    setName(COMPONENT_NAME);
    return true;
}

void ZvComExtensionData::onExit() {
    onRemove();
}

bool ZvComExtensionData::parseDataFromScenesetNode(engine::Node* target) {
    const std::string text = engine::SceneFileData::of(target);
    if (text.empty())
        return false;
    try {
        rapidjson::Document json;
        json.Parse(text.c_str());
        if (json.HasParseError() || !json.IsObject())
            return true;
        const auto info = json.FindMember("text_fitting_info");
        if (info == json.MemberEnd() || !info->value.IsObject())
            return true;

        const auto& fields = info->value;
        if (const auto fit = fields.FindMember("should_scale_to_fit"); fit != fields.MemberEnd() && fit->value.IsBool())
            textFittingInfo->shouldScaleToFit = fit->value.GetBool();
        const auto readNumber = [&fields](const char* key, float& number) {
            const auto member = fields.FindMember(key);
            if (member != fields.MemberEnd() && (member->value.IsInt() || member->value.IsFloat()))
                number = member->value.GetFloat();
        };
        readNumber("size_to_fit_width", textFittingInfo->sizeToFitWidth);
        readNumber("max_scale", textFittingInfo->maxScale);
        textFittingInfo->initialScaleX = target->scaleX();
        return true;
    } catch (const std::logic_error&) {
        return false;
    }
}

void ZvComExtensionData::createScaleToFitDataFromNodeTransform(engine::Node* target) {
    if (!target)
        return;
    textFittingInfo->sizeToFitWidth = target->size().width * target->scaleX();
    textFittingInfo->maxScale = target->scaleX();
    textFittingInfo->initialScaleX = target->scaleX();
}
