#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/files/Files.h"
#include "tests/days/Player.h"

#include <gtest/gtest.h>

#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace {

// A Tuesday, 10:00 GMT.
constexpr int64_t firstMorning = 1'798'538'400;

// Reading this file fails after readableBytes. Empty if all files can be read.
std::string brokenFile;
off_t readableBytes = 0;

int64_t chips() {
    return UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
}

void win(Visit& visit, int64_t chips) {
    UserCurrencyManager::getInstance().changeUserBalance(ECurrency::COIN, chips, ECurrencySource::SPIN_WHEEL);
    visit.advance(1);
}

} // namespace

// Replaces the system's read() in the whole program.
extern "C" ssize_t read(int descriptor, void* to, size_t size) {
    struct stat broken {};
    struct stat asked {};
    if (!brokenFile.empty() && ::stat(brokenFile.c_str(), &broken) == 0 && ::fstat(descriptor, &asked) == 0 &&
        asked.st_ino == broken.st_ino) {
        const off_t left = readableBytes - ::lseek(descriptor, 0, SEEK_CUR);
        if (left <= 0) {
            errno = EIO;
            return -1;
        }
        size = std::min(size, static_cast<size_t>(left));
    }
    return syscall(SYS_read, descriptor, to, size);
}

// The player wins twice, and each win is a line at the end of store.json. At the next start, that file can be read only
// up to the first win.
TEST(Disks, AReadErrorLosesNoData) {
    Player player;
    const std::string before = player.comes(firstMorning, [](Visit& visit) {
        visit.clear();
        win(visit, 1'000'000);
        const std::string afterFirstWin = std::to_string(chips());
        win(visit, 7'000'000);
        return afterFirstWin;
    });
    player.beforeStart = [&before](Visit&) {
        const std::string file = engine::files::writablePath() + "store.json";
        const std::string text = engine::files::readText(file);
        readableBytes = static_cast<off_t>(text.find('\n', text.find('"' + before + '"')) + 1);
        brokenFile = file;
    };
    EXPECT_EQ(player.comes(firstMorning + 600,
                           [](Visit& visit) {
                               visit.advance(5);
                               EXPECT_TRUE(engine::files::exists(brokenFile + ".damaged"));
                               return std::to_string(chips() - 7'000'000);
                           }),
              before);
}
