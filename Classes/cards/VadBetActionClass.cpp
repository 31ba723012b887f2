#include "Classes/cards/VadBetActionClass.h"

namespace {

using ActionType = VadBetActionClass::ActionType;

constexpr std::string_view tagDirectory = "csd_resources/ui/betaction_tags/";

struct ActionTexts {
    ActionType type;
    std::string_view name;
    std::string_view display;
    std::string_view tag;
};

constexpr ActionTexts actionTexts[] = {
    {ActionType::NONE, "NONE", "None", ""},
    {ActionType::FOLD, "FOLD", "Fold", "bet_action_tag_fold.png"},
    {ActionType::CHECK, "CHECK", "Check", "bet_action_tag_check.png"},
    {ActionType::CALL, "CALL", "Call", "bet_action_tag_call.png"},
    {ActionType::RAISE, "RAISE", "Raise", "bet_action_tag_raise_v2.png"},
    {ActionType::ALLIN, "ALLIN", "All-In", "bet_action_tag_allin_v2.png"},
    {ActionType::BLINED_BET_SMALL, "BLINED_BET_SMALL", "BLINED_BET_SMALL", ""},
    {ActionType::BLINED_BET_BIG, "BLINED_BET_BIG", "BLINED_BET_BIG", ""},
    {ActionType::DEAL, "DEAL", "Deal", ""},
    {ActionType::STAND, "STAND", "Stand", ""},
    {ActionType::HIT, "HIT", "Hit", ""},
    {ActionType::SPLIT, "SPLIT", "Split", ""},
    {ActionType::DOUBLEDOWN, "DOUBLEDOWN", "Double", ""},
    {ActionType::BUST, "BUST", "Bust", ""},
    {ActionType::INSURE, "INSURE", "Insure", ""},
    {ActionType::CHANGE_BET_AMOUNT, "CHANGE_BET_AMOUNT", "", ""},
    {ActionType::DONT_INSURE, "DONT_INSURE", "No-Insurance", ""},
    {ActionType::SEE, "SEE", "SEE", ""},
    {ActionType::PACK, "PACK", "PACK", "bet_action_tag_pack.png"},
    {ActionType::BLIND, "BLIND", "BLIND", "bet_action_tag_blind.png"},
    {ActionType::BLIND_DOUBLE, "BLIND_DOUBLE", "DOUBLE", "bet_action_tag_double.png"},
    {ActionType::CHAAL, "CHAAL", "CHAAL", "bet_action_tag_chaal.png"},
    {ActionType::CHAAL_DOUBLE, "CHAAL_DOUBLE", "DOUBLE", "bet_action_tag_double.png"},
    {ActionType::SIDE_SHOW, "SIDE SHOW", "SIDE SHOW", "bet_action_tag_sideshow.png"},
    {ActionType::SIDE_SHOW_ACCEPT, "SIDE_SHOW_ACCEPT", "ACCEPT", "bet_action_tag_sideshowaccept.png"},
    {ActionType::SIDE_SHOW_DECLINE, "SIDE_SHOW_DECLINE", "DECLINE", "bet_action_tag_sideshowdecline.png"},
    {ActionType::SHOW, "SHOW", "SHOW", "bet_action_tag_show.png"},
    {ActionType::SIDESHOW_PACK, "SIDESHOW_PACK", "", ""},
    {ActionType::SIDESHOW_WON, "SIDESHOW_WON", "", ""},
    {ActionType::QUIT_GAME, "QUIT_GAME", "QUIT_GAME", ""},
    {ActionType::KICKED, "KICKED", "KICKED", ""},
};

ActionTexts textsOf(ActionType type) {
    const auto* found = std::ranges::find(actionTexts, type, &ActionTexts::type);
    return found == std::end(actionTexts) ? ActionTexts{type, "", "", ""} : *found;
}

} // namespace

std::string VadBetActionClass::getStringForActionType(ActionType type) {
    return std::string(textsOf(type).name);
}

std::string VadBetActionClass::getDisplayStringForActionType(ActionType type) {
    return std::string(textsOf(type).display);
}

std::string VadBetActionClass::getImagePathForActionType(ActionType type) {
    const std::string_view tag = textsOf(type).tag;
    return tag.empty() ? std::string() : std::string(tagDirectory).append(tag);
}
