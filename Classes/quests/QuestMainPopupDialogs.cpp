/*
 * Asks the player to confirm a skip or a purchase, carries it out, and announces a completed
 * batch. The dialogs hold a reference to the QuestMainPopup, so it still exists when a button is
 * pressed. Since quests and balance can change while a dialog is open, skip() and purchase() check
 * them again before paying. Both then pay and change the quests in one block and have the list
 * rebuilt. checkAndShowBatchCompletePopup() chooses the texts at once and opens its popup after a
 * delay; closing that popup unlocks quests that are due.
 */
#include "Classes/quests/Quest.h"
#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/QuestMainPopup.h"
#include "Classes/quests/QuestsConfig.h"
#include "Classes/quests/UserQuestUnlocker.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/Widget.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"

using enum EUserQuestStatus;
using zvui::GenericTwoButtonPopupV2;

namespace {

// Also the layout of the dialog for purchases, since askForGems() shows both.
constexpr const char* skipFile = "csd_resources/feature_quest/csd/quest_popup_skip.csb";
constexpr const char* batchCompleteFile = "csd_resources/feature_quest/csd/quest_popup_batch_complete.csb";
constexpr const char* guideFile = "csd_resources/feature_quest/csd/quest_popup_guide.csb";

constexpr uint8_t batchCompleteDimmer = 100;
// Seconds from when the player skips a quest until a popup may say that the batch is complete. The popup for skipping
// is still closing then.
constexpr float nearlyAtOnce = 0.01f;

// Translates first and fills in the values afterwards, so "%s Gems deducted" is looked up with its
// placeholder and then becomes, for example, "50 Gems deducted".
std::string phrase(const char* text, const std::vector<std::string>& values = {}) {
    return Utils::fillPlaceholders(translated(text), values);
}

// Fills in "Daily" or "Weekly" before it translates the text, since other languages inflect them.
std::string phraseFor(EQuestDurationType duration, const char* text) {
    // Goes through lower case so that only the first letter ends up as a capital: "DAILY" becomes
    // "daily" and then "Daily".
    const std::string name =
        Utils::capitalizeFirstCharactersOffAllWords(Utils::toLowerCase(EQuestDurationType_toString(duration)));
    // The text is complete when it is looked up, so "Daily Challenges" and "Weekly Challenges"
    // each need their own translation.
    return phrase(Utils::fillPlaceholders(text, {name}).c_str());
}

// Checks the whole list of prices, whereas the dialog shows only the first one.
bool canPay(const GenericPrize::Prizes& prices) {
    return GenericPrizeClaimHelper::checkSufficientBalanceMultiple(prices).type == EInsufficientBalanceErrorType::NONE;
}

// Calls onPay only for the right button, which shows the price. Nothing is checked or deducted
// here, so onPay has to do both.
void askForGems(const std::string& text, const char* title, const GenericPrize::Prizes& prices,
                std::function<void()> onPay) {
    GenericTwoButtonPopupV2::show({.title = title,
                                   .text = text,
                                   .left = "Cancel",
                                   .right = std::to_string(prices.empty() ? 0 : prices.front()->amount),
                                   .sceneFile = skipFile},
                                  [onPay = std::move(onPay)](engine::Widget* button) {
                                      if (button && button->tag() == zvui::PopupButton::RIGHT)
                                          onPay();
                                  });
}

void tellDeduction(const GenericPrize::Prizes& prices) {
    BaseSceneManager::notify(phrase("%s Gems deducted", {std::to_string(prices.empty() ? 0 : prices.front()->amount)}));
}

} // namespace

void QuestMainPopup::showSkipQuestPopup(int64_t skipsLeft, int32_t questId, const GenericPrize::Prizes& prices) {
    if (!QuestDataManager::getInstance().getQuestByID(questId) ||
        !UserQuestsDataManager::getInstance().getUserQuest(questId))
        return;
    // The callback holds a reference instead of a plain pointer, since this popup could otherwise
    // be gone before the player answers.
    askForGems(phrase("You can skip %s challenges.", {std::to_string(skipsLeft)}), "Skip Challenge", prices,
               [popup = engine::RefPtr<QuestMainPopup>(this), questId, prices] { popup->skip(questId, prices); });
}

void QuestMainPopup::skip(int32_t questId, const GenericPrize::Prizes& prices) {
    UserQuestsDataManager& player = UserQuestsDataManager::getInstance();
    const auto quest = QuestDataManager::getInstance().getQuestByID(questId);
    const auto userQuest = player.getUserQuest(questId);
    // Ask for the refresh before the checks, so that the list is brought up to date even if the
    // skip is refused.
    refreshSoon();
    // The quest may have been completed or expired while the popup was open.
    if (!quest || !userQuest || userQuest->status != RUNNING || player.isUserQuestExpired(questId))
        return;
    // The balance was checked before the dialog opened, but it may have dropped since then.
    if (!canPay(prices)) {
        BaseSceneManager::notify(phrase("Not enoguh GEMS."));
        return;
    }
    {
        // The block limits the lifetime of this object to the steps that belong together: status,
        // payment and save. A step moved out of the block would no longer be part of the same
        // write.
        const GameUserPreferences::OneWrite together;
        // Set the status before paying, since paying can advance running quests.
        player.setUserQuestStatus(questId, SKIPPED);
        GenericPrizeClaimHelper::deductCostMultiple(prices);
        player.checkAndSaveDataToFile();
    }
    tellDeduction(prices);
    // The skipped quest may have been the last open one of its batch.
    checkAndShowBatchCompletePopup(quest->durationType, nearlyAtOnce);
}

void QuestMainPopup::showPurchaseQuestPopup(const GenericPrize::Prizes& prices, EQuestDurationType duration) {
    // Without a price there is nothing to sell, so no dialog opens.
    if (prices.empty())
        return;
    askForGems(phraseFor(duration, "Purchase next batch of %s Challenges."), "Purchase Challenges", prices,
               [popup = engine::RefPtr<QuestMainPopup>(this), prices, duration] { popup->purchase(prices, duration); });
}

void QuestMainPopup::purchase(const GenericPrize::Prizes& prices, EQuestDurationType duration) {
    UserQuestsDataManager& player = UserQuestsDataManager::getInstance();
    refreshSoon();
    // If midnight has passed since the popup opened, there may be free quests now.
    UserQuestUnlocker::getInstance().unlockUserQuestsIfRequired();
    // Quests that were unlocked just now make this false, so the player doesn't pay for a batch
    // while there are quests to play.
    if (!shouldShowPurchaseQuestTile(duration))
        return;
    // Comes before the payment, so a player who is told to wait keeps the gems.
    if (QuestDataManager::getInstance().isEdgeCasePurchase(duration)) {
        BaseSceneManager::notify(phrase("wait for some time, new challeges will unlock soon!"));
        return;
    }
    if (!canPay(prices)) {
        BaseSceneManager::notify(phrase("Not enoguh GEMS."));
        return;
    }
    {
        const GameUserPreferences::OneWrite together;
        // Pay before unlocking, the opposite order to skip(). Paying can advance running quests,
        // and the new batch isn't running yet at this point.
        GenericPrizeClaimHelper::deductCostMultiple(prices);
        UserQuestUnlocker::getInstance().unlockOneBatchOfQuests(duration);
        player.checkAndSaveDataToFile();
    }
    tellDeduction(prices);
}

void QuestMainPopup::checkAndShowBatchCompletePopup(EQuestDurationType duration, float seconds) {
    const bool isNextFree = UserQuestUnlocker::getInstance().canUnlockNextBatchOfQuestsInFree(duration);
    const bool isNextSold = shouldShowPurchaseQuestTile(duration);
    const bool isAllDone = isAllUserQuestDoneAvailableInOneDuration(duration);
    // If none of the three holds, there is nothing to announce.
    if (!isNextFree && !isNextSold && !isAllDone)
        return;
    // Choose the texts now, since the quests can change before the popup opens.
    std::string title = phrase("You have completed all the");
    std::string text;
    // isAllDone takes precedence, so the text doesn't promise another batch once the total for
    // this duration is reached.
    if (isAllDone) {
        text = phrase("Visit next time for new challenges!");
    } else if (isNextSold) {
        text = phrase("Continue completing tasks\n&\nwin exciting rewards!");
    } else {
        // Batches are counted from 0, so batch 0 is announced with the ordinal of 1.
        const int32_t batch = UserQuestsDataManager::getInstance().getCurrentBatchNumber(duration);
        title = phrase("You have completed %s batch of", {LocalizationManager::getInstance().getOrdinal(batch + 1)});
        text = phraseFor(duration, "Next batch of %s Challenges is\n ready to play.");
    }
    // The delay is an action of this popup, and onSlideOutComplete() stops those. The callback
    // therefore can't run after the popup has closed, and a plain `this` is enough.
    run(engine::sequence(engine::delay(seconds), engine::call([this, duration, title, text] {
                             showBatchCompletePopup(duration, title, text);
                         })));
}

void QuestMainPopup::showBatchCompletePopup(EQuestDurationType duration, const std::string& title,
                                            const std::string& text) {
    const auto popup = GenericTwoButtonPopupV2::show({.title = title, .text = text, .sceneFile = batchCompleteFile});
    if (!popup)
        return;
    ZvUI::setuiTextRecursive(popup, "duration_text", phraseFor(duration, "%s Challenges"));
    popup->setButtonZoomScale(ZvUI::buttonZoom);
    popup->setBGLayerOpacity(batchCompleteDimmer);
    popup->closeOnBack = true;
    popup->setClaimCallbackType2([](engine::Widget* button) {
        if (button && button->tag() == zvui::PopupButton::CENTER)
            GameSoundManager::getInstance().playEffect("csd_resources/sounds_v2/positive2.mp3");
    });
    // Called however the player closes the popup.
    popup->slideOutCompleteCallback = [quests = engine::RefPtr<QuestMainPopup>(this)] {
        // Unlock first and refresh afterwards, so that the rebuilt list includes the new quests.
        UserQuestUnlocker::getInstance().unlockUserQuestsIfRequired();
        quests->refreshSoon();
    };
}

bool QuestMainPopup::isAllUserQuestDoneAvailableInOneDuration(EQuestDurationType duration) {
    const auto config = QuestDataManager::getInstance().getQuestConfig(duration);
    const UserQuestsDataManager& player = UserQuestsDataManager::getInstance();
    // Skipped quests count as much as claimed ones, but a quest whose reward is still waiting
    // doesn't. With a total of 9, 7 claimed and 2 skipped are enough. Without a config the answer
    // is false.
    return config &&
           std::ssize(player.getUserQuests(duration, CLAIMED)) + std::ssize(player.getUserQuests(duration, SKIPPED)) >=
               config->numOfTotalQuestsAvailableInOneDuration;
}

void QuestMainPopup::showQuestInfoPopup(const std::string& text) {
    // A quest without information has an empty text, and then no popup opens.
    if (!text.empty())
        GenericTwoButtonPopupV2::show(
            {.title = phrase("How To Complete the Challenge ?"), .text = text, .sceneFile = guideFile});
}
