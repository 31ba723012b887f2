#include "app_core/settings/AppConfig.h"
#include "app_core/text/EncryptionUtils.h"
#include "app_core/text/ZvFileUtils.h"
#include "engine/http/Transfers.h"
#include "engine/store/Store.h"
#include "tests/EarlierRun.h"
#include "tests/app_core/account/AccountTest.h"

#include <csignal>
#include <future>
#include <sys/resource.h>

namespace files = engine::files;

namespace {

class EncryptedFiles : public AccountTest {
protected:
    const ZvFileUtils& store = ZvFileUtils::getInstance();
    const std::string path = "one/two/three/file";
};

} // namespace

TEST_F(EncryptedFiles, ReadAsWrittenButEmptyIfDamaged) {
    EXPECT_EQ(store.getDecryptedStringFromEncryptedFile(path), "");
    for (const std::string text : {"old", "", "{\"a\": \"é\"}", "abc"}) {
        store.saveStringToEncryptedFile(path, text);
        EXPECT_EQ(store.getDecryptedStringFromEncryptedFile(path), text);
    }
    const std::string cipher = files::readText(path);
    EXPECT_EQ(cipher.size(), 4U);
    EXPECT_NE(cipher, "YWJj");
    files::writeText(path, cipher + "\n");
    EXPECT_EQ(store.getDecryptedStringFromEncryptedFile(path), "");
}

TEST_F(EncryptedFiles, SavedQuicklySurviveAKillAndAreWrittenLater) {
    ZvFileUtils& utils = ZvFileUtils::getInstance();
    utils.saveStringToEncryptedFile(path, "old");
    const std::string old = files::readText(path);
    inEarlierRun([&] {
        utils.saveStringQuickly(path, "new");
        // The first version that saved files this way had no such preference.
        engine::store().remove("REPLACED_CONTENTS_" + path);
        engine::store().flush();
        engine::store().setBool("lost", true);
    });
    engine::dropStore();
    EXPECT_FALSE(engine::store().has("lost"));
    EXPECT_EQ(files::readText(path), old);
    EXPECT_EQ(utils.getDecryptedStringFromEncryptedFile(path), "new");
    utils.writeFiles();
    engine::transfers().stop();
    EXPECT_NE(files::readText(path), old);
    engine::dropStore();
    EXPECT_EQ(utils.getDecryptedStringFromEncryptedFile(files::writablePath() + path), "new");
}

// After a kill, the player uses an earlier version of the game for a while. It only knows the file.
TEST_F(EncryptedFiles, KeepWhatAnEarlierVersionHasWritten) {
    ZvFileUtils& utils = ZvFileUtils::getInstance();
    utils.saveStringToEncryptedFile(path, "old");
    for (const std::string isRead : {"read", "not read"}) {
        SCOPED_TRACE(isRead);
        inEarlierRun([&] { utils.saveStringQuickly(path, "before the kill"); });
        engine::dropStore();
        const std::string later = "later, " + isRead;
        files::writeText(path, EncryptionUtils::getCipheredValue(later, AppConfig::Ins().fileKey, ""));
        if (isRead == "read") {
            EXPECT_EQ(utils.getDecryptedStringFromEncryptedFile(path), later);
        }
        inEarlierRun([&] {
            utils.writeFiles();
            engine::transfers().stop();
        });
        engine::dropStore();
        EXPECT_EQ(utils.getDecryptedStringFromEncryptedFile(path), later);
        inEarlierRun([&] { utils.saveStringQuickly(path, "newest"); });
        engine::dropStore();
        EXPECT_EQ(utils.getDecryptedStringFromEncryptedFile(path), "newest");
    }
}

// The player leaves, but the disk is slow. They return and delete their account, and a new player begins.
TEST_F(EncryptedFiles, AreNotReplacedByThoseOfADeletedAccount) {
    ZvFileUtils& utils = ZvFileUtils::getInstance();
    inEarlierRun([&] {
        std::promise<void> isDiskReady;
        engine::transfers().save([&] { isDiskReady.get_future().wait(); });
        utils.saveStringQuickly(path, "old player");
        utils.writeFiles();
        engine::store().wipe();
        utils.deleteDirectory("one");
        utils.saveStringQuickly(path, "new player");
        isDiskReady.set_value();
        engine::transfers().stop();
    });
    engine::dropStore();
    EXPECT_EQ(utils.getDecryptedStringFromEncryptedFile(path), "new player");
}

// The device has room for the small file, but not for the preferences.
TEST_F(EncryptedFiles, AreNotWrittenBeforeThePreferences) {
    ZvFileUtils& utils = ZvFileUtils::getInstance();
    utils.saveStringToEncryptedFile(path, "reward pending");
    inEarlierRun([&] {
        engine::store().setString("much", std::string(5000, 'x'));
        engine::store().flush();
        std::signal(SIGXFSZ, SIG_IGN);
        const rlimit little{1000, 1000};
        setrlimit(RLIMIT_FSIZE, &little);
        engine::store().setInt("chips", 500);
        utils.saveStringQuickly(path, "reward collected");
        utils.writeFiles();
        engine::transfers().stop();
    });
    engine::dropStore();
    EXPECT_FALSE(engine::store().has("chips"));
    EXPECT_EQ(utils.getDecryptedStringFromEncryptedFile(path), "reward pending");
}

TEST_F(EncryptedFiles, AreNotOverwrittenWithoutAKey) {
    store.saveStringToEncryptedFile(path, "kept");
    const std::string key = std::exchange(AppConfig::Ins().fileKey, "");
    store.saveStringToEncryptedFile(path, "lost");
    EXPECT_EQ(store.getDecryptedStringFromEncryptedFile(path), "");
    AppConfig::Ins().fileKey = key;
    EXPECT_EQ(store.getDecryptedStringFromEncryptedFile(path), "kept");
}
