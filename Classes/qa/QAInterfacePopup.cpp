#include "Classes/qa/QAInterfacePopup.h"

#include "Classes/quests/QuestMainPopup.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/content/FullResourceDownloadManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/PanZoomLayerV2.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvContainer.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/GenericPrize.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/drawing/Sprite.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/TextField.h"
#include "zvui/GenericPopupWithTextField.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using zvui::GenericPopupWithTextField;

namespace {

constexpr const char* greenButton = "csd_resources/ui/poker_bet_button_filled_green.png";

constexpr float slideDistance = 1000;

// Position of the button that simulates the store's report about the player's age, relative to the button that shows
// the files.
constexpr engine::Vec2 besideFiles{280, 0};
constexpr engine::Size ageButtonSize{260, 80};
constexpr float ageButtonFontSize = 24;

constexpr int testPanels = 10;
constexpr float testPanelGap = 35;

constexpr float largestZoom = 3.5f;
constexpr engine::Vec2 zoomedPlace{600, 450};

constexpr const char* usualTestPopup = "csd_resources/GenericPopupTextOnly_TableInfo.csb";
constexpr int longestPath = 1000;
constexpr float pathFontSize = 25;

engine::RefPtr<GenericPopupWithTextField> askFor(const char* what, void (*take)(const std::string& text)) {
    auto popup = GenericPopupWithTextField::show();
    if (!popup)
        return nullptr;
    ZvUI::setuiTextRecursive(popup, "title_label", what);
    ZvUI::findAndAttachTesselButton(popup, "center_button", [own = popup.get(), take](engine::Widget*) {
        take(own->getTextFieldString());
        own->slideOut();
    });
    return popup;
}

} // namespace

engine::RefPtr<QAInterfacePopup> QAInterfacePopup::show() {
    if (!AppConfig::Ins().qaInterfaceEnabled())
        return nullptr;
    auto popup = engine::makeAndInit<QAInterfacePopup>();
    if (popup)
        PopupManager::getInstance()->addPopup(popup);
    return popup;
}

void QAInterfacePopup::extractElementsFromCSB() {
    for (const Action& action : actions())
        if (engine::Button* button = attachButton(action.button))
            actionsByButton[button] = &action;
    ZvUI::setuiTextRecursive(ZvUI::findNodeWithName(bgNode, "setchips10k"), "text", "coin balance 50k");
    addFakeAgeSignalButton();
    arrangeTestPanels();
    showTestRewards();
    ZvUI::setuiTextRecursive(
        this, "XP_value", "XP = " + std::to_string(UserCurrencyManager::getInstance().getUserBalance(ECurrency::XP)));
}

void QAInterfacePopup::addFakeAgeSignalButton() {
    static constexpr Action action{"", [](QAInterfacePopup& panel) { panel.fakeAgeSignal(); }, true};
    const auto button = engine::Button::create(greenButton);
    button->setName("fake_age_signal");
    button->setSlice({20, 20, 20, 20});
    button->setSize(ageButtonSize);
    button->setTitle("Fake AgeSignal");
    button->setTitleSize(ageButtonFontSize);
    const engine::Node* files = ZvUI::findNodeWithName(bgNode, "see_all_text_files");
    button->setPosition(files ? files->position() + besideFiles
                              : engine::Vec2{bgNode->size().width / 2, bgNode->size().height / 2});
    ZvUI::attachTesselButton(button,
                             [this](engine::Widget* sender, engine::ETouchPhase phase) { clickBase(sender, phase); });
    bgNode->addChild(button);
    actionsByButton[button] = &action;
}

void QAInterfacePopup::arrangeTestPanels() {
    for (int i = 0; i < testPanels; ++i)
        if (engine::Node* panel = ZvUI::findOptional(this, "Panel_arrange_testing" + std::to_string(i)))
            ZvUI::arrangeItemsHorizontallyWithPadding(panel, {0, testPanelGap}, 1);
}

void QAInterfacePopup::showTestRewards() {
    engine::Node* panel = ZvUI::findOptional(this, "reward_panel_list");
    if (!panel)
        return;
    const auto column = ZvContainer::create();
    for (const auto& [currency, amount] :
         {std::pair(ECurrency::COIN, 100'000), {ECurrency::GEMS, 10'000}, {ECurrency::XP, 100'000}}) {
        const auto reward = ZvUI::createNodeFromTessel("csd_resources/feature_quest/csd/quest_reward_2.csb");
        if (!reward)
            continue;
        reward->setAnchor({0.5f, 0.5f});
        QuestMainPopup::updateRewardOnTile(
            reward, GenericPrize(GenericPrize::EType::CURRENCY, static_cast<int32_t>(currency), amount));
        column->addChild(reward);
    }
    column->alignItemsVerticallyWithPadding(0);
    column->setAnchor({0.5f, 0.5f});
    column->setPosition(panel->size().width / 2, panel->size().height / 2);
    column->setScale(std::min(1.0f, panel->size().width / std::max(column->size().width, 1.0f)));
    panel->addChild(column);
}

void QAInterfacePopup::refreshUIAndTranslations() {
    ZvUI::setuiTextRecursive(this, "did_clear_data", GameUserPreferences::Inst().didClearData() ? "Yes" : "No");
    ZvUI::setuiTextRecursive(this, "user_id", AppConfig::Ins().env + std::to_string(UserDetailManager::localUserId()));
    SlideInPopup::refreshUIAndTranslations();
}

void QAInterfacePopup::setInAndOutPositions() {
    const float middle = AppConfig::Ins().screenSize.height / 2;
    setInOutPosition({0, middle}, {slideDistance, middle});
}

void QAInterfacePopup::onSlideInComplete() {
    addZoomLayer();
}

// Tries out PanZoomLayerV2: adds a green background behind all buttons, which zooms in on a white square.
void QAInterfacePopup::addZoomLayer() {
    const engine::Size screen = AppConfig::Ins().screenSize;
    const auto holder = engine::Node::create();
    const engine::Vec2 corner = bg2Node->toWorld({0, 0});
    holder->setPosition(-corner.x, -corner.y);
    bg2Node->addChild(holder);

    const auto layer = PanZoomLayerV2::create();
    layer->SetMaxScale(largestZoom);
    layer->setAnchor({0, 0});
    layer->SetPanBoundsRect({0, 0, screen.width, screen.height});
    layer->setScale(1);
    holder->addChild(layer);
    layer->setPosition({0, 0});

    const auto ground = engine::Sprite::create(greenButton);
    ground->setScale(screen.width / ground->size().width, screen.height / ground->size().height);
    ground->setAnchor({0, 0});
    layer->addChild(ground);
    const auto mark = engine::Sprite::create("csd_resources/ui/common/fill_white.png");
    mark->setPosition(zoomedPlace);
    layer->addChild(mark);
    layer->autoZoomAt(zoomedPlace, 2);
}

void QAInterfacePopup::showInputForDownloadIPAddress() {
    askFor("Download server",
           [](const std::string& text) { FullResourceDownloadManager::getInstance().setIpAddressInPreferences(text); });
}

void QAInterfacePopup::showInputForDownloadPort() {
    askFor("Download port",
           [](const std::string& text) { FullResourceDownloadManager::getInstance().setPortInPreferences(text); });
}

void QAInterfacePopup::showInputForTestPopup() {
    const auto popup = askFor("Popup's scene file", [](const std::string& text) {
        if (!text.empty())
            GameUserPreferences::Inst().setStringForKey(GameUserPreferencesKeys::QA_INTERFACE_POPUP_PATH, text);
    });
    if (!popup)
        return;
    popup->setNaximumLengthOfTextField(longestPath);
    if (auto* field = ZvUI::find<engine::TextField>(popup, "textfield_name"))
        field->setFontSize(pathFontSize);
}

void QAInterfacePopup::showTestPopup() {
    zvui::GenericTwoButtonPopupV2::showTextOnlyPopup(
        GameUserPreferences::Inst().getStringForKey(GameUserPreferencesKeys::QA_INTERFACE_POPUP_PATH, usualTestPopup),
        -1);
}
