/*
 * Lets the player pick one of several face-down cards, and records the chips before they are
 * shown. show() uses up the gift and makes the smallest amount pending, pick() raises that to the
 * chosen card's amount with its bonuses, and collect() pays it. Taps on cards count only after all
 * of them are dealt and until one is picked. The other cards then turn over, and the last of them
 * brings up the collect button. The lists of amounts, cards and buttons share their indexes, which
 * ties a tap to its chips.
 */
#include "Classes/rewards/SecretGiftPopupV2.h"

#include "Classes/platform/FirebaseHelper.h"
#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/quests/BattlePassUIHelper.h"
#include "Classes/rewards/PendingChips.h"
#include "Classes/rewards/SecretGiftData.h"
#include "Classes/world_tour/FameSystemController.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/EGameId.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/EBattlePassLevelBenefits.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/actions/Actions.h"
#include "engine/core/Core.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

namespace {

constexpr const char* cardFile = "csd_resources/layer_secretgift_card.csb";

constexpr int64_t xpForAGift = 5;

// Seconds between dealing two cards.
constexpr float dealPause = 0.4f;
// Seconds after the player has picked a card until the other cards turn over.
constexpr float othersDelay = 2;
// Seconds after the player has picked a card until the sound for the other cards.
constexpr float othersSoundDelay = 2.5f;

// The same two keys select the percentages for the payout and the bonus holders on display, so
// both refer to the same benefit.
constexpr auto fameBenefit = FameSystemController::ECurrencyLevelBenefits::EXTRA_PERCENT_SECRET_GIFT;
constexpr auto passBenefit = EBattlePassLevelBenefits::secretGiftExtraPercent;

// Gifts after which the player may be asked to allow notifications. After the last of these, they may be asked after
// every tenth gift.
constexpr int notificationGifts[] = {2, 4, 8, 17, 30, 40};

std::string shortChips(int64_t chips) {
    return shortAmount(chips, isTeenPattiEdition() ? 5 : 3);
}

std::string say(const char* phrase, const std::vector<std::string>& values) {
    // The phrase is translated with its placeholders still in it, so the values don't become part
    // of the text that is looked up.
    return Utils::fillPlaceholders(translated(phrase), values);
}

// Plays a card's animation and then calls `onEnd`. If the card has no such animation, calls it immediately.
void play(engine::Node* card, const char* animation, const std::function<void()>& onEnd) {
    // Dealing and turning over are counted in these callbacks. If a missing animation skipped one,
    // the cards would stay locked or the collect button hidden. pick() passes no callback, hence
    // the second test.
    if (!ZvUI::runRepeatOrNonRepeatAnim(card, cardFile, true, false, animation, "", onEnd) && onEnd)
        onEnd();
}

void askForNotifications() {
    // show() has already advanced the index, so this is the index of the gift being collected.
    const int gift = SecretGiftData::getLastGiftIndex();
    engine::log("AskNotificationPermission: number of secretGift Collected: %d", gift);
    const bool listed = std::ranges::find(notificationGifts, gift) != std::end(notificationGifts);
    // Above 40, multiples of ten qualify: 50 and 60 do, 45 doesn't. Up to 40 the list alone
    // decides, so 20 doesn't qualify although it is a multiple of ten.
    if (!listed && (gift <= std::end(notificationGifts)[-1] || gift % 10 != 0))
        return;
    engine::log(
        "AskNotificationPermission: OnAskNotificationPermissionOpportunity signal activated in secret gift popup");
    SignalManager::OnAskNotificationPermissionOpportunity();
}

} // namespace

engine::RefPtr<SecretGiftPopupV2> SecretGiftPopupV2::show() {
    const auto popup = PopupManager::open(create(), PopupIDs::SECRET_GIFT_POPUP);
    // Without a parent, the popup isn't on display. It returns before anything is recorded, so the
    // gift isn't used up.
    if (!popup || !popup->parent())
        return nullptr;
    // The used gift and its pending chips go into one write, so that the game can't stop with the
    // gift gone and nothing recorded for it.
    const GameUserPreferences::OneWrite together;
    SecretGiftData::onGiftGiven();
    // A player who never picks a card gets the smallest amount.
    if (!popup->amounts.empty())
        popup->promise(*std::ranges::min_element(popup->amounts));
    return popup;
}

void SecretGiftPopupV2::promise(int64_t chips) {
    // Adds the difference to the previous promise, so that repeated calls don't add up. After
    // 5,000, a promise of 55,000 adds 50,000, and 55,000 are pending in total.
    PendingChips::add(chips - std::exchange(promised, chips));
}

int64_t SecretGiftPopupV2::extraFor(int64_t chips) const {
    // Both bonuses are taken from the card's amount and not from each other, and each is rounded
    // down by itself. For 10,000 chips with 10 and 5 percent, the result is 1,000 + 500 = 1,500.
    return chips * fameExtraPercent / 100 + chips * passExtraPercent / 100;
}

engine::RefPtr<SecretGiftPopupV2> SecretGiftPopupV2::create() {
    return engine::makeAndInit<SecretGiftPopupV2>();
}

bool SecretGiftPopupV2::init() {
    // The amounts and percentages are set before the base class is initialized, because
    // extractElementsFromCSB() needs them for the cards and the bonus text. They stay fixed while
    // the popup is open, so pick() and collect() get the same extra chips even if the player's
    // level changes in between.
    amounts = SecretGiftData::getTileAmounts();
    fameExtraPercent = FameSystemController::getInstance().getExtraPercentForFameLevel(fameBenefit);
    passExtraPercent = BattlePassDataManager::getInstance().getBattlePassExtraPercenetForUser(passBenefit, 0);
    if (!SlideInPopup::init())
        return false;
    setBGLayerOpacity(255);
    playOpenSound = false;
    // Neither the back key nor a touch on the background closes the popup, so the player isn't
    // taken out of the round before picking a card.
    closeOnBack = false;
    closeOnBackgroundTouch = false;
    FameSystemController::getInstance().updateFameBonusHolder(
        ZvUI::findNodeWithName(rootNode, "FileNode_fame_bonus_holder"), fameBenefit);
    BattlePassUIHelper::getInstance().updateBattlePassBonusHolder(
        ZvUI::findNodeWithName(rootNode, "FileNode_battle_pass_bonus_holder"), passBenefit);
    return true;
}

void SecretGiftPopupV2::extractElementsFromCSB() {
    collectButton = attachButton("center_button");
    const int64_t jackpot = amounts.empty() ? 0 : *std::ranges::max_element(amounts);
    ZvUI::setuiTextRecursive(rootNode, "title_chip_amount", say("%s Chips Jackpot", {shortChips(jackpot)}));
    showBonusText();

    for (size_t i = 0; i < amounts.size(); ++i)
        if (engine::Node* card = ZvUI::findNodeWithName(rootNode, "layer_secretgift_card" + std::to_string(i)))
            cards.push_back(card);
    // Set before the first deal, since each card lowers the number when its animation ends.
    cardsDealing = static_cast<int>(cards.size());
    for (size_t i = 0; i < cards.size(); ++i) {
        ZvUI::setuiTextRecursive(cards[i], "text_chip_amount", shortChips(amounts[i]));
        // An entry is added for each card whatever the search returns, because click() uses a
        // button's position as the index of its card.
        cardButtons.push_back(ZvUI::findAndAttachTesselButtonV2(
            cards[i], "card_button",
            [this](engine::Widget* sender, engine::ETouchPhase phase) { clickBase(sender, phase); }));
        deal(i);
    }
    // Stays hidden until onCardTurnedOver() has counted the other cards, so the player sees what
    // they held.
    if (collectButton)
        collectButton->setVisible(false);
}

void SecretGiftPopupV2::showBonusText() {
    auto* label = ZvUI::find<engine::Text>(rootNode, "bonus_text");
    if (!label)
        return;
    const std::string league = std::to_string(fameExtraPercent);
    const std::string pass = std::to_string(passExtraPercent);
    std::string text;
    if (fameExtraPercent != 0 && passExtraPercent != 0)
        text = say("Get %s%% extra chips as league bonus & %s%% extra chips for Golden Pass.", {league, pass});
    else if (fameExtraPercent != 0)
        text = say("Get %s%% extra chips as league bonus.", {league});
    else if (passExtraPercent != 0)
        text = say("Get %s%% extra chips for Golden Pass.", {pass});
    // Without a bonus the text is empty, and the label is hidden.
    label->setVisible(!text.empty());
    LocalizationManager::getInstance().setFontAndStringForUIText(label, text);
}

SlideInPopup::AnimationCSBSpecs SecretGiftPopupV2::getSlideInOutAnimPaths() {
    return {getCSBFilePath(), "center_pop_in", "center_pop_out"};
}

bool SecretGiftPopupV2::isThisTheBiggestReward(size_t card) const {
    // Compares the amounts without bonuses. The percentages are the same for every card, so they
    // don't change which one is the biggest.
    return amounts.empty() || amounts[card] == *std::ranges::max_element(amounts);
}

void SecretGiftPopupV2::deal(size_t card) {
    // Card 0 starts at once, card 1 after 0.4 seconds and card 3 after 1.2 seconds. The sound gets
    // the same delay as the animation.
    const float wait = static_cast<float>(card) * dealPause;
    GameSoundManager::getInstance().playEffectAfterDelay("sounds/card_take_out.mp3", this, wait);
    run(engine::sequence(engine::delay(wait), engine::call([this, card] {
                             play(cards[card], "animation_Intro", [this] { --cardsDealing; });
                         })));
}

void SecretGiftPopupV2::click(engine::Widget* sender, engine::ETouchPhase phase) {
    SlideInPopup::click(sender, phase);
    if (phase != engine::ETouchPhase::ENDED || !sender)
        return;
    if (sender == collectButton) {
        // Chips are paid only for a picked card, as collect() uses pickedCard as an index and -1
        // would be out of range.
        if (pickedCard != -1)
            collect();
        setPopupCloseSound("");
        slideOut();
        return;
    }
    const auto found = std::ranges::find(cardButtons, sender);
    // A tap during the dealing is ignored. Once pickedCard is set, further taps on cards are too,
    // so one popup gives one card's chips.
    if (found != cardButtons.end() && cardsDealing < 1 && pickedCard == -1)
        pick(static_cast<size_t>(found - cardButtons.begin()));
}

void SecretGiftPopupV2::pick(size_t card) {
    GameSoundManager& sounds = GameSoundManager::getInstance();
    sounds.playEffect(isThisTheBiggestReward(card) ? "sounds/secret_gift_open_sound_with_shouts.mp3"
                                                   : "sounds/secret_gift_open_sound.mp3");
    pickedCard = static_cast<int>(card);
    // The promise is raised before the card is revealed. If the game is closed during the
    // animation, the chosen amount with its bonuses is already pending.
    promise(amounts[card] + extraFor(amounts[card]));
    play(cards[card], "animation_Reveal", nullptr);
    sounds.playEffectAfterDelay("sounds/card_take_out.mp3", this, othersSoundDelay);
    // The callback needs its own copy of the index, as it runs two seconds after pick() has
    // returned. The chosen card is skipped because it is already open.
    run(engine::sequence(engine::delay(othersDelay), engine::call([this, card] {
                             for (size_t i = 0; i < cards.size(); ++i)
                                 if (i != card)
                                     play(cards[i], "animation_Reveal_Others", [this] { onCardTurnedOver(); });
                         })));
}

void SecretGiftPopupV2::onCardTurnedOver() {
    // The chosen card isn't counted, so with four cards the button appears after the third call.
    if (++cardsTurnedOver == cards.size() - 1 && collectButton)
        collectButton->setVisible(true);
}

void SecretGiftPopupV2::collect() {
    const int64_t chips = amounts[static_cast<size_t>(pickedCard)];
    const int64_t extra = extraFor(chips);
    FirebaseHelper::getInstance().logMiniGamePlayed(EGameId::SECRET_GIFT, "secret_gift_card_open", chips + extra, 0);
    {
        const GameUserPreferences::OneWrite together;
        // promised already contains the extra chips, which are passed separately as a part of it:
        // a card of 50,000 with 10 percent gives 55,000 and 5,000. The XP is added within the same
        // write, so chips and XP are stored together.
        PendingChips::pay(promised, ECurrencySource::SECRET_GIFT, extra);
        UserCurrencyManager::getInstance().changeUserBalance(ECurrency::XP, xpForAGift, ECurrencySource::SECRET_GIFT);
    }
    askForNotifications();
    GameSoundManager::getInstance().playEffect("sounds/positive2.mp3");
}
