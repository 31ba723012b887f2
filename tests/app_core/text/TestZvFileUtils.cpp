/*
 * Checks encrypted files that can also be kept in the preferences, so that a text and the settings
 * belonging to it are saved or lost together. A text goes into the preferences first and is copied
 * to a file later, in the background; reading prefers the preferences. The tests imitate a killed
 * game, a slow disk and a missing key to show which text is found afterwards.
 */
#include "app_core/settings/AppConfig.h"
#include "app_core/text/EncryptionUtils.h"
#include "app_core/text/ZvFileUtils.h"
#include "engine/http/Transfers.h"
#include "engine/store/Store.h"
#include "tests/EarlierRun.h"
#include "tests/app_core/account/AccountTest.h"

#include <future>

namespace files = engine::files;

namespace {

class EncryptedFiles : public AccountTest {
protected:
    const ZvFileUtils& store = ZvFileUtils::getInstance();
    const std::string path = "one/two/three/file";
};

} // namespace

TEST_F(EncryptedFiles, ReadAsWrittenButEmptyIfDamaged) {
    // A missing file reads as an empty text, just like a damaged one.
    EXPECT_EQ(store.getDecryptedStringFromEncryptedFile(path), "");
    for (const std::string text : {"old", "", "{\"a\": \"é\"}", "abc"}) {
        store.saveStringToEncryptedFile(path, text);
        EXPECT_EQ(store.getDecryptedStringFromEncryptedFile(path), text);
    }
    const std::string cipher = files::readText(path);
    EXPECT_EQ(cipher.size(), 4U);
    // This is the Base64 form of "abc" itself, which would mean that the text was encoded but not
    // encrypted.
    EXPECT_NE(cipher, "YWJj");
    files::writeText(path, cipher + "\n");
    EXPECT_EQ(store.getDecryptedStringFromEncryptedFile(path), "");
}

TEST_F(EncryptedFiles, SavedWithPreferencesSurviveAKillTogether) {
    ZvFileUtils& utils = ZvFileUtils::getInstance();
    utils.saveStringToEncryptedFile(path, "reward pending");
    inEarlierRun([&] {
        // While the store is held, neither the chips nor the text are kept when the run ends. The
        // old text must then be found, or the reward would be marked as collected without the
        // chips.
        engine::store().hold();
        engine::store().setInt("chips", 500);
        utils.saveWithPreferences(path, "reward collected");
    });
    engine::dropStore();
    EXPECT_FALSE(engine::store().has("chips"));
    EXPECT_EQ(utils.getDecryptedStringFromEncryptedFile(path), "reward pending");
    inEarlierRun([&] { utils.saveWithPreferences(path, "reward collected"); });
    engine::dropStore();
    // The full path leads to the same entry as the relative one.
    EXPECT_EQ(utils.getDecryptedStringFromEncryptedFile(files::writablePath() + path), "reward collected");
}

// People who look after players may read the files.
TEST_F(EncryptedFiles, AreCopiedFromThePreferencesButNotReadAgain) {
    ZvFileUtils& utils = ZvFileUtils::getInstance();
    inEarlierRun([&] {
        utils.saveWithPreferences(path, "when the player left");
        utils.copyToFiles();
        engine::transfers().stop();
        utils.saveWithPreferences(path, "when they returned");
    });
    engine::dropStore();
    // The file is deciphered by hand here, because the store would return the newer text from the
    // preferences.
    EXPECT_EQ(EncryptionUtils::getDecipheredValue(files::readText(path), AppConfig::Ins().fileKey, ""),
              "when the player left");
    EXPECT_EQ(utils.getDecryptedStringFromEncryptedFile(path), "when they returned");
}

// The player leaves, but the disk is slow. They return and delete their account. They had started the game with a path
// such as "--data ../folder".
TEST_F(EncryptedFiles, AreNotCopiedAfterTheirDeletion) {
    files::makeDirectory("folder");
    // The same folder is now spelled with "..", so the deletion has to recognize the waiting copy
    // despite the different path.
    files::setWritablePath(files::writablePath() + "folder/..");
    ZvFileUtils& utils = ZvFileUtils::getInstance();
    std::promise<void> isDiskReady;
    // This task blocks the queue, so the copy is still waiting when the folder is deleted.
    engine::transfers().save([&] { isDiskReady.get_future().wait(); });
    utils.saveWithPreferences(path, "old player");
    utils.copyToFiles();
    utils.deleteDirectory("one");
    // This must come before stop, as the blocked task can't end without it.
    isDiskReady.set_value();
    engine::transfers().stop();
    EXPECT_FALSE(files::exists(path));
    EXPECT_EQ(utils.getDecryptedStringFromEncryptedFile(path), "");
}

TEST_F(EncryptedFiles, AreNotOverwrittenWithoutAKey) {
    store.saveStringToEncryptedFile(path, "kept");
    // Without a key, saving does nothing and reading gives an empty text. The key is put back
    // below, because the configuration is shared and the last check needs it.
    const std::string key = std::exchange(AppConfig::Ins().fileKey, "");
    store.saveStringToEncryptedFile(path, "lost");
    EXPECT_EQ(store.getDecryptedStringFromEncryptedFile(path), "");
    AppConfig::Ins().fileKey = key;
    EXPECT_EQ(store.getDecryptedStringFromEncryptedFile(path), "kept");
}
