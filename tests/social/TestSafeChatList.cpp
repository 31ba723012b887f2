/*
 * Checks the list of phrases that are allowed in chat: it has to contain what the game offers,
 * recognize the phrases in the supported languages and survive malformed JSON. The first two tests
 * use the shared list with the game's real texts, and the last one builds small lists of its own.
 */
#include "Classes/social/SafeChatList.h"
#include "Classes/table/ChatListPopup.h"
#include "Classes/table/unused/ChatSuggestionsDataManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

// The list filters all messages, including the player's own, so it must contain every phrase that can be sent with a
// tap.
TEST(SafeChatList, HasEachPhraseThatTheGameOffers) {
    const ScreenRig rig;
    std::vector<std::string> offered;
    for (const EGameId game : {EGameId::POKER, EGameId::TEENPATTI, EGameId::CHAADAR}) {
        BaseSceneManager::getInst()->setCurrentGameId(game);
        std::ranges::copy(ChatListPopup::getPredefinedChatTexts(), std::back_inserter(offered));
    }
    const ChatSuggestionsDataManager& suggestions = ChatSuggestionsDataManager::getInstance();
    // The scenarios are addressed by number, so one above 7 is not covered until this limit is
    // raised.
    for (int moment = 1; moment <= 7; ++moment)
        for (const auto& item : suggestions.getChatSuggestions(ChatSuggestionItem::EChatScenario{moment}))
            if (!item->text.empty())
                offered.push_back(item->text);
    // With few or no phrases collected, the loop below would succeed without checking much.
    EXPECT_GT(offered.size(), 40U);
    for (const std::string& phrase : offered)
        EXPECT_TRUE(SafeChatList::getInstance()->isStringFromSafeChatList(phrase)) << phrase;
}

// Another text with the same translation could hide a phrase.
TEST(SafeChatList, FindsEachPhraseInEachLanguage) {
    const ScreenRig rig;
    LocalizationManager& texts = LocalizationManager::getInstance();
    texts.loadInverseTranslations();
    rapidjson::Document list;
    list.Parse(engine::files::readText("safe_chat_list.json"));
    for (const ELanguage language : AppConfig::Ins().supported_languages) {
        texts.setCurrentLanguageAndLoadData(language);
        for (const auto& phrase : list["safeChatList"].GetArray()) {
            // The phrase is looked up as a player of this language would type it, and any phrase
            // but an empty one counts as found.
            const std::string typed = translated(phrase.GetString());
            EXPECT_NE(SafeChatList::getInstance()->findPhrase(typed), "") << typed;
        }
    }
    // A translated text that is not a chat phrase gives an empty string.
    EXPECT_EQ(SafeChatList::getInstance()->findPhrase("Schließen"), "");
    // It also means "Bye", so it must not be shown as "Hi" in other languages. The list has such words as they are.
    EXPECT_EQ(SafeChatList::getInstance()->findPhrase("Ciao"), "Ciao");
}

TEST(SafeChatList, SkipsInvalidEntries) {
    const ScreenRig rig;
    // A wrong entry such as 7 is skipped and its neighbours stay, while a wrong structure gives an
    // empty list.
    const std::pair<const char*, bool> cases[] = {{R"({"safeChatList":["Hello", 7]})", true},
                                                  {R"({"safeChatList":"Hello"})", false},
                                                  {R"({"others":["Hello"]})", false},
                                                  {R"(["Hello"])", false}};
    for (const auto& [text, known] : cases) {
        rapidjson::Document document;
        document.Parse(text);
        const auto list = SafeChatList::createFromJsonObject(document);
        EXPECT_EQ(list->isStringFromSafeChatList("Hello"), known) << text;
        // Upper and lower case matter.
        EXPECT_FALSE(list->isStringFromSafeChatList("hello")) << text;
    }
    // A missing file still gives a list that can be asked, not null.
    EXPECT_FALSE(SafeChatList::createFromJsonFile("nowhere.json")->isStringFromSafeChatList(""));
}
