#include "Classes/qa/QAInterfacePopup.h"
#include "Classes/quests/EQuestDurationType.h"
#include "app_core/account/UserSelectionLocalDataUtils.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/core/Core.h"
#include "engine/drawing/Label.h"
#include "engine/files/Files.h"
#include "engine/widgets/ScrollView.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using zvui::GenericTwoButtonPopupV2;

namespace {

constexpr size_t pageLength = 10'000;
constexpr const char* font = "csd_resources/fonts/Roboto-Regular.ttf";
constexpr float fontSize = 15;
constexpr float textWidth = 500;
constexpr float nextPageZoom = -0.5f;

constexpr EQuestDurationType durations[] = {EQuestDurationType::DAILY,         EQuestDurationType::WEEKLY,
                                            EQuestDurationType::EVENT_BASED_1, EQuestDurationType::EVENT_BASED_2,
                                            EQuestDurationType::EVENT_BASED_3, EQuestDurationType::EVENT_BASED_4};

std::string plainText(const std::string& path) {
    return ZvFileUtils::getInstance().getDecryptedStringFromEncryptedFile(path);
}

std::string pathOf(ECDNConfigType type, const std::string& suffix = "") {
    return CDNCentralConfigManager::getInstance().getLocalPathForJsonEncryptedFile(type, suffix);
}

std::string pathOfQuests(EQuestDurationType duration) {
    return pathOf(ECDNConfigType::QUEST_CONFIG, "_" + Utils::toLowerCase(EQuestDurationType_toString(duration)));
}

std::string listOfFiles() {
    const std::string folder = engine::files::writablePath() + "cdn_others/";
    std::string lines;
    for (const std::string& name : engine::files::list(folder, true))
        if (!engine::files::isDirectory(folder + name))
            lines += folder + name + "\n";
    return lines;
}

// Returns the contents of the files that the game keeps on this device, by path, and a list of all files.
std::map<std::string, std::string> collectTexts() {
    using enum ECDNConfigType;
    std::vector<std::string> paths = {pathOf(CENTRAL_CONFIG), pathOf(COLLECTABLEV2_CONFIG)};
    for (const EQuestDurationType duration : durations)
        paths.push_back(pathOfQuests(duration));
    paths.insert(paths.end(),
                 {engine::files::writablePath() + "cdn_others/user_quests/user_quests.json",
                  "cdn_others/cdn_configs/quest_config/quest_config_WEEKLY.json.encrypted", pathOf(SHOP_ITEM_CONFIG),
                  pathOf(PIGGY_BANK_CONFIG), UserSelectionLocalDataUtils::getUserselectionFilePath(),
                  FutureEventsManager::getInstance().getDataFilePath(), pathOf(INBOX_CONFIG),
                  pathOf(SITNGO_EVENT_CONFIG), pathOf(BATTLE_PASS_CONFIG)});

    std::map<std::string, std::string> texts{
        {"all file list", listOfFiles()},
        {"UserInboxTileInfo", GameUserPreferences::Inst().getStringForKey("USER_INBOX_TILE_INFOS", "")}};
    for (const std::string& path : paths)
        texts[path] = plainText(path);
    return texts;
}

} // namespace

std::string QAInterfacePopup::getPageContent(const std::string& text, int32_t page) {
    const size_t start = page >= 1 ? static_cast<size_t>(page) * pageLength : 0;
    return text.substr(start < text.size() ? start : 0, pageLength);
}

void QAInterfacePopup::showTextPopup() {
    const auto popup = GenericTwoButtonPopupV2::showSceneFile("csd_resources/QAInterface_textpopup.csb", "Next file");
    auto* view = ZvUI::find<engine::ScrollView>(popup, "scroll_view");
    if (!view)
        return;
    popup->setCloseOnButtonClick(false);

    const auto label =
        engine::Label::create("", LocalizationManager::getInstance().getLocalizedFontFile(font), fontSize);
    label->setDimensions({textWidth, 0});
    label->setGrowHeight(true);
    label->setAnchor({0, 0});
    view->addChild(label);
    view->setInnerSize(label->size());

    // The panel can be closed before its viewer, so the callbacks must not use it.
    const auto texts = std::make_shared<const std::map<std::string, std::string>>(collectTexts());
    const auto show = [own = popup.get(), shown = label.get(), texts, place = viewerPlace](int32_t nextPage) {
        const auto& [title, text] = *std::next(texts->begin(), place->file);
        place->page = static_cast<size_t>(nextPage) * pageLength < text.size() ? nextPage : 0;
        shown->setString(getPageContent(text, place->page));
        ZvUI::setuiTextRecursive(own, "filepath", title);
    };
    popup->setClaimCallbackType2([=, shown = label.get(), place = viewerPlace](engine::Widget* button) {
        if (button && button->tag() == zvui::PopupButton::CENTER) {
            place->file = (place->file + 1) % static_cast<int32_t>(texts->size());
            show(0);
        }
        view->setInnerSize(shown->size());
    });
    ZvUI::findAndAttachTesselButton(
        popup, "next_button", [show, place = viewerPlace](engine::Widget*) { show(place->page + 1); }, nextPageZoom);
}

void QAInterfacePopup::printCDNConfigFilesToLogs() {
    using enum ECDNConfigType;
    const auto print = [](const std::string& name, const std::string& path) {
        engine::log("printCDNConfigFilesToLogs : %s, FileContent : %s", name.c_str(), plainText(path).c_str());
    };
    for (const ECDNConfigType type : {CENTRAL_CONFIG, SHOP_ITEM_CONFIG, COLLECTABLEV2_CONFIG})
        print(ECDNConfigType_toString(type), pathOf(type));
    for (const EQuestDurationType duration : durations)
        print(ECDNConfigType_toString(QUEST_CONFIG), pathOfQuests(duration));
    print("FutureEvents", FutureEventsManager::getInstance().getDataFilePath());
}
