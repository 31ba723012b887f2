#include "Classes/table_games/poker/HandStrengthMeter.h"

#include "Classes/cards/GameText.h"
#include "Classes/rooms/PokerBot.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/LocalizedPicture.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/drawing/FillSprite.h"
#include "engine/files/Files.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"

namespace {

using StatusText = VADHandClass::StatusText;

// The meter's position, relative to the middle of the screen.
constexpr engine::Vec2 meterPlace{200, 75};
constexpr float appearDelay = 2;
constexpr float appearSeconds = 1;
constexpr float moveSeconds = 2;

// The meter doesn't move for changes up to this many percent.
constexpr float leastChange = 1;
// A hand is strong above this percentage.
constexpr float strongHand = 75;

constexpr const char* meterFile = "csd_resources/poker_hud_hand_strength.csb";
const std::string pictureFolder = "csd_resources/ui/poker/hand_ranking/";

// Hands for which a sound is played when the player gets one.
constexpr StatusText celebrated[] = {StatusText::RoyalFlush, StatusText::fourOfAKind, StatusText::Flush,
                                     StatusText::Straight, StatusText::ThreeOfAKind};
constexpr float celebrationDelay = 1.5f;

} // namespace

HandStrengthMeter::HandStrengthMeter(engine::Node* hud, std::function<void()> showInfo) {
    handStrengthNode = ZvUI::findNodeWithName(hud, "hand_strength_node");
    if (!handStrengthNode)
        return;
    handStrengthNode->setVisible(false);
    strengthProgress = ZvUI::find<engine::FillSprite>(handStrengthNode, "slider");
    strengthLabel = ZvUI::find<engine::Text>(handStrengthNode, "label");
    handNameImage = ZvUI::find<engine::ImageView>(handStrengthNode, "hand_name");
    ZvUI::findAndAttachTesselButtonV2(handStrengthNode, "hand_strength_info_button",
                                      [show = std::move(showInfo)](engine::Widget*, engine::ETouchPhase phase) {
                                          if (phase == engine::ETouchPhase::ENDED)
                                              show();
                                      });
}

void HandStrengthMeter::hide() {
    if (handStrengthNode)
        handStrengthNode->setVisible(false);
}

bool HandStrengthMeter::refreshHandStrength(const std::shared_ptr<VADGameStateClass>& state, const VADHandClass& own) {
    if (!handStrengthNode || own.getNumCards(0) == 0)
        return false;
    const bool wasShown = handStrengthNode->visible();
    handStrengthNode->setVisible(true);

    handStrengthNode->setPosition(AppConfig::Ins().screenSize.width / 2 + meterPlace.x, meterPlace.y);
    if (!wasShown) {
        handStrengthNode->setOpacity(0);
        handStrengthNode->run(engine::sequence(engine::delay(appearDelay), engine::fadeIn(appearSeconds)));
    }
    const float percent = 100 * PokerBot::getHandStrengthToShow(state, own.id);
    if (strengthProgress && std::abs(percent - lastStrengthPercent) > leastChange) {
        strengthProgress->run(engine::easeOut(engine::progressTo(moveSeconds, percent), 2));
        lastStrengthPercent = percent;
    }
    setHandStrengthText(state, own);
    return !wasShown && percent > strongHand;
}

void HandStrengthMeter::setHandStrengthText(const std::shared_ptr<VADGameStateClass>& state, const VADHandClass& own) {
    const bool plays = !own.hasFolded();
    if (handNameImage)
        handNameImage->setVisible(plays);
    const auto best = plays ? PokerBot::getScoreHandForHandID(state, own.id) : nullptr;
    if (strengthLabel)
        strengthLabel->setVisible(false);
    if (!best || !handNameImage)
        return;
    const std::string name = GameText::getNameForResult(*best);
    if (std::exchange(lastShownHandName, name) == name)
        return;

    if (strengthLabel)
        strengthLabel->setString(Utils::toUpperCase(translated(GameText::getTextForResult(*best))));
    const std::string picture = pictureFolder + Utils::toLowerCase(name) + ".png";
    if (engine::files::exists(picture))
        handNameImage->setImage(getLocalizedPicture(picture));
    ZvUI::runRepeatOrNonRepeatAnim(handStrengthNode, meterFile, true, false, "highlight", "");
    if (std::ranges::count(celebrated, best->statusText))
        GameSoundManager::getInstance().playEffectAfterDelay("sounds/positive6.mp3", handNameImage, celebrationDelay);
}
