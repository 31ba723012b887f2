#include "app_core/settings/AppConfig.h"
#include "app_core/text/ZvFileUtils.h"
#include "tests/app_core/account/AccountTest.h"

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

TEST_F(EncryptedFiles, AreNotOverwrittenWithoutAKey) {
    store.saveStringToEncryptedFile(path, "kept");
    const std::string key = std::exchange(AppConfig::Ins().fileKey, "");
    store.saveStringToEncryptedFile(path, "lost");
    EXPECT_EQ(store.getDecryptedStringFromEncryptedFile(path), "");
    AppConfig::Ins().fileKey = key;
    EXPECT_EQ(store.getDecryptedStringFromEncryptedFile(path), "kept");
}
