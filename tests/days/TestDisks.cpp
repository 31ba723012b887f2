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

// The last part of this file can't be read.
std::string brokenFile;
constexpr off_t brokenPart = 1024;

int64_t chips() {
    return UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
}

void setChips(int64_t chips) {
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, chips, ECurrencySource::SPIN_WHEEL);
}

} // namespace

// In place of the system's, for the whole program.
extern "C" ssize_t read(int descriptor, void* to, size_t size) {
    struct stat broken {};
    struct stat asked {};
    if (!brokenFile.empty() && ::stat(brokenFile.c_str(), &broken) == 0 && ::fstat(descriptor, &asked) == 0 &&
        asked.st_ino == broken.st_ino) {
        const off_t left = asked.st_size - brokenPart - ::lseek(descriptor, 0, SEEK_CUR);
        if (left <= 0) {
            errno = EIO;
            return -1;
        }
        size = std::min(size, static_cast<size_t>(left));
    }
    return syscall(SYS_read, descriptor, to, size);
}

TEST(Disks, AReadErrorCostsNothing) {
    Player player;
    player.comes(firstMorning, [](Visit& visit) {
        setChips(1'352'600);
        visit.clear();
        setChips(8'352'600);
        visit.advance(1);
        return std::string();
    });
    player.beforeStart = [](Visit&) { brokenFile = engine::files::writablePath() + "store.json"; };
    EXPECT_EQ(player.comes(firstMorning + 600,
                           [](Visit& visit) {
                               visit.advance(5);
                               EXPECT_TRUE(engine::files::exists(brokenFile + ".damaged"));
                               return std::to_string(chips());
                           }),
              "8352600");
}
