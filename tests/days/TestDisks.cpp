#include "Classes/quests/BattlePassDataManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/files/Files.h"
#include "engine/store/Store.h"
#include "tests/days/Player.h"
#include "tests/quests/QuestTest.h"

#include <gtest/gtest.h>

#include <fstream>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace {

using EMishap = backend::LocalBackend::EMishap;

// A Tuesday, 10:00 GMT.
constexpr int64_t firstMorning = 1'798'538'400;

// Reading this file fails after readableBytes. Empty if all files can be read.
std::string brokenFile;
off_t readableBytes = 0;

// The number of bytes that still fit on the disk. Negative if there is enough room.
int64_t roomOnDisk = -1;

// The size that each file had when it was last synced, by inode. A power cut takes what was appended since.
std::map<ino_t, off_t> sizesOnDisk;
// The old content of store.json if it was replaced since its directory was last synced. The file systems of phones
// bring it back after a power cut, even if other files were synced later.
std::map<std::string, std::string> replacedFiles;
std::mutex syncMutex;

// How often the main thread has synced or replaced a file. Both can wait for the disk.
int waitsForDisk = 0;
// The sync after this many others fails. Negative if none does.
std::atomic<int> syncsUntilError{-1};

int sync(int call, int descriptor) {
    if (engine::isMainThread())
        ++waitsForDisk;
    if (syncsUntilError >= 0 && syncsUntilError-- == 0) {
        // Another thread syncs at the same time, and succeeds.
        engine::store().sync();
        errno = EIO;
        return -1;
    }
    struct stat file{};
    if (::fstat(descriptor, &file) == 0) {
        std::lock_guard lock(syncMutex);
        sizesOnDisk[file.st_ino] = file.st_size;
        std::erase_if(replacedFiles, [&](const auto& replaced) {
            struct stat directory{};
            ::stat(std::filesystem::path(replaced.first).parent_path().c_str(), &directory);
            return directory.st_ino == file.st_ino;
        });
    }
    return static_cast<int>(syscall(call, descriptor));
}

// Ends the visit with this result, and takes from the files of the game and its server what a power cut would take now.
std::string cutPower(const std::string& result = "") {
    syncMutex.lock();
    for (const char* name : {"store.json", "players.db-wal"}) {
        const std::string path = engine::files::writablePath() + name;
        struct stat file{};
        EXPECT_EQ(::stat(path.c_str(), &file), 0) << path;
        std::filesystem::resize_file(path, sizesOnDisk[file.st_ino]);
    }
    for (const auto& [path, content] : replacedFiles)
        std::ofstream(path) << content;
    std::ofstream(engine::files::writablePath() + "told.txt") << result << std::flush;
    std::fflush(nullptr);
    _exit(testing::Test::HasFailure() ? 1 : 0);
}

int64_t chips() {
    return UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
}

void win(Visit& visit, int64_t chips) {
    UserCurrencyManager::getInstance().changeUserBalance(ECurrency::COIN, chips, ECurrencySource::SPIN_WHEEL);
    visit.advance(1);
}

} // namespace

// These replace the system's functions in the whole program, also for the database's library. So they must be visible.
#pragma GCC visibility push(default)
extern "C" int fsync(int descriptor) {
    return sync(SYS_fsync, descriptor);
}
extern "C" int fdatasync(int descriptor) {
    return sync(SYS_fdatasync, descriptor);
}
extern "C" int rename(const char* from, const char* to) {
    if (engine::isMainThread() && std::filesystem::exists(to))
        ++waitsForDisk;
    std::lock_guard lock(syncMutex);
    if (std::filesystem::path(to).filename() == "store.json") {
        std::ifstream old(to);
        replacedFiles.try_emplace(to, std::istreambuf_iterator(old), std::istreambuf_iterator<char>());
    }
    return static_cast<int>(syscall(SYS_rename, from, to));
}
extern "C" ssize_t write(int descriptor, const void* from, size_t size) {
    struct stat file{};
    if (roomOnDisk < 0 || ::fstat(descriptor, &file) != 0 || !S_ISREG(file.st_mode))
        return syscall(SYS_write, descriptor, from, size);
    if (static_cast<int64_t>(size) > roomOnDisk) {
        errno = ENOSPC;
        return -1;
    }
    roomOnDisk -= static_cast<int64_t>(size);
    return syscall(SYS_write, descriptor, from, size);
}
extern "C" ssize_t read(int descriptor, void* to, size_t size) {
    struct stat broken{};
    struct stat asked{};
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
#pragma GCC visibility pop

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

// The player collects a reward without a network, and the battery is empty before or after that is on the disk.
TEST(Disks, APowerCutTakesNoReward) {
    const auto collectQuest = [] { EXPECT_TRUE(quests::claim(1001)); };
    // The pass pays a random amount.
    const auto collectFromPass = [] {
        BattlePassDataManager& pass = BattlePassDataManager::getInstance();
        EXPECT_FALSE(pass.collectMileStoneRewards(5, 0).empty());
    };
    const struct {
        std::function<void()> collect;
        bool isOnDisk;
    } cases[] = {{collectQuest, false}, {collectQuest, true}, {collectFromPass, false}, {collectFromPass, true}};
    for (const auto& reward : cases) {
        Player player;
        player.beforeStart = [](Visit& visit) {
            visit.server().setMishaps([](const std::string&, const std::string& path) {
                return path.find("userCurrency") == std::string::npos ? EMishap::NONE : EMishap::NEVER_ARRIVES;
            });
        };
        player.comes(firstMorning, [](Visit& visit) {
            quests::setBalance(ECurrency::XP, 60);
            quests::setBalance(ECurrency::BATTLE_PASS_POINTS, 900);
            visit.clear();
            quests::progress(1001, 1);
            return "";
        });
        const std::string collected = player.comes(firstMorning + 600, [&](Visit& visit) {
            visit.clear();
            engine::store().sync();
            const int64_t before = chips();
            reward.collect();
            EXPECT_GT(chips(), before);
            if (reward.isOnDisk)
                engine::store().sync();
            return cutPower(std::to_string(chips()));
        });
        EXPECT_EQ(player.comes(firstMorning + 1200,
                               [&](Visit& visit) {
                                   visit.advance(5);
                                   if (reward.isOnDisk || std::to_string(chips()) == collected)
                                       return std::to_string(chips());
                                   // The reward was lost together with its mark, so it can be collected again.
                                   reward.collect();
                                   return collected;
                               }),
                  collected);
    }
}

TEST(Disks, APowerCutPaysNoRewardAgain) {
    Player player;
    player.comes(firstMorning, [](Visit& visit) {
        quests::setBalance(ECurrency::XP, 60);
        visit.clear();
        quests::progress(1001, 1);
        return "";
    });
    player.comes(firstMorning + 600, [](Visit& visit) {
        visit.clear();
        EXPECT_TRUE(quests::claim(1001));
        engine::store().sync();
        return cutPower();
    });
    player.comes(firstMorning + 1200, [](Visit& visit) {
        visit.clear();
        EXPECT_FALSE(quests::claim(1001));
        return "";
    });
}

// The player wins at a table, but makes no progress in quests. The balance is reported later.
TEST(Disks, APowerCutTakesOnlyTheLastSecondAtATable) {
    Player player;
    const std::string won = player.comes(firstMorning, [](Visit& visit) {
        visit.clear();
        UserCurrencyManager::getInstance().changeUserBalance(ECurrency::COIN, 1'000'000, ECurrencySource::POKER_GAME);
        visit.advance(1);
        return cutPower(std::to_string(chips()));
    });
    EXPECT_EQ(player.comes(firstMorning + 600, [](Visit&) { return std::to_string(chips()); }), won);
}

// Many changes are appended to store.json before it's replaced.
TEST(Disks, APowerCutTakesNoPreferenceFromAReplacedFile) {
    Player player;
    player.comes(firstMorning, [](Visit&) { return ""; });
    player.comes(firstMorning + 600, [](Visit&) {
        for (const std::string& value : {std::string(2'000'000, 'x'), std::string("last")}) {
            engine::store().setString("value", value);
            engine::store().flush();
        }
        engine::store().sync();
        return cutPower();
    });
    player.comes(firstMorning + 1200, [](Visit&) {
        EXPECT_EQ(engine::store().getString("value"), "last");
        return "";
    });
}

// After a restart, the game rewrites store.json to make it smaller. There is no room for that, but for small changes.
TEST(Disks, SmallChangesAreSavedOnANearlyFullDevice) {
    engine::testing::startTest();
    engine::Store& store = engine::store();
    const auto save = [&](const std::string& key, const std::string& value) {
        store.setString(key, value);
        store.flush();
    };
    for (int i = 0; i < 20; ++i)
        save("long", std::string(5000, static_cast<char>('a' + i)));
    engine::dropStore();
    roomOnDisk = 1000;
    save("chips", "500");
    EXPECT_FALSE(store.wasRefused());
    engine::dropStore();
    EXPECT_EQ(store.getString("chips"), "500");
    EXPECT_EQ(store.getString("long").front(), 't');
}

// The system drops a change that it couldn't write, and reports that only once, for the file or for its directory. No
// other change follows.
TEST(Disks, AChangeIsWrittenAgainAfterAnError) {
    for (const int syncsBefore : {0, 1}) {
        engine::testing::startTest();
        engine::Store& store = engine::store();
        const std::string file = engine::files::writablePath() + "store.json";
        const auto save = [&](const std::string& chips) {
            store.setString("chips", chips);
            store.flush();
        };
        save("100");
        const auto sizeOnDisk = std::filesystem::file_size(file);
        save("500");
        syncsUntilError = syncsBefore;
        EXPECT_FALSE(store.sync()) << syncsBefore;
        std::filesystem::resize_file(file, sizeOnDisk);
        EXPECT_TRUE(store.sync()) << syncsBefore;
        engine::dropStore();
        EXPECT_EQ(store.getString("chips"), "500") << syncsBefore;
    }
}

// A slow disk takes long to sync or replace a file. If the main thread waited for it, the game would stand still after
// the player's moves at a table, and whenever they leave the app.
TEST(Disks, AreNotAwaitedByTheGame) {
    Player player;
    player.comes(firstMorning, [](Visit& visit) {
        quests::setBalance(ECurrency::XP, 60);
        visit.clear();
        waitsForDisk = 0;
        quests::progress(1001, 1);
        visit.advance(1);
        EXPECT_TRUE(quests::claim(1001));
        visit.advance(1);
        engine::testing::toBackground();
        EXPECT_EQ(waitsForDisk, 0);
        return "";
    });
}

// After the first win, some file is saved before the server has confirmed the new balance. The server then knows more
// than the device, but a balance that still had to be reported would override it.
TEST(Disks, APowerCutTakesNoWinThatTheServerKnows) {
    Player player;
    const std::string won = player.comes(firstMorning, [](Visit& visit) {
        visit.clear();
        UserCurrencyManager::getInstance().changeUserBalance(ECurrency::COIN, 1'000'000, ECurrencySource::SPIN_WHEEL);
        engine::store().sync();
        win(visit, 7'000'000);
        return cutPower(std::to_string(chips()));
    });
    EXPECT_EQ(player.comes(firstMorning + 600,
                           [](Visit& visit) {
                               visit.advance(5);
                               return std::to_string(chips());
                           }),
              won);
}

// Only the server stores which trophies the player has. Once it has confirmed one, the game doesn't report it again.
TEST(Disks, APowerCutTakesNoTrophy) {
    constexpr int32_t trophy = 4002;
    Player player;
    player.comes(firstMorning, [](Visit& visit) {
        visit.clear();
        UserCollectableManagerV2::getInstance().addMyUserCollectable(trophy, true, false);
        visit.advance(1);
        engine::store().sync();
        return cutPower();
    });
    player.comes(firstMorning + 600, [](Visit& visit) {
        visit.clear();
        const auto owned =
            UserCollectableManagerV2::getInstance().getUserCollectableById(UserDetailManager::localUserId(), trophy);
        EXPECT_TRUE(owned && owned->count == 1);
        return "";
    });
}
