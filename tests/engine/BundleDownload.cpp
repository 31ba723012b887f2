/*
 * Downloads small zip archives from a server inside the test and checks which files end up on the
 * disk and which code is reported. makeZip() builds an archive, the server offers it next to a
 * text with its version, and download() runs one BundleDownload to its end and returns the result.
 * The fixture's directory and the files in it persist between the downloads of a test, so each
 * result depends on the ones before it. The last test checks the queue of transfers on its own,
 * without a server.
 */
#include "engine/http/BundleDownload.h"
#include "engine/files/Files.h"
#include "engine/http/HttpClient.h"
#include "engine/http/Transfers.h"
#include "tests/engine/SmallServer.h"

#include <gtest/gtest.h>

#include <future>
#include <sys/stat.h>
#include <zip.h>

namespace files = engine::files;
using engine::BundleDownload;

namespace {

// A name that ends with a slash makes a directory. For a link, the content is the path to which it
// points.
struct Entry {
    std::string name;
    std::string content;
    bool link = false;
};

std::string makeZip(const std::vector<Entry>& entries) {
    const std::string path = files::writablePath() + "made.zip";
    zip_t* archive = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    for (const Entry& entry : entries) {
        // libzip doesn't copy the content and reads it only in zip_close(), so the entries have to
        // live until then.
        zip_source_t* source = zip_source_buffer(archive, entry.content.data(), entry.content.size(), 0);
        const auto index = static_cast<zip_uint64_t>(zip_file_add(archive, entry.name.c_str(), source, 0));
        // Unix keeps a file's type and permissions in the upper 16 bits of these attributes. The
        // type is what turns an entry into a symbolic link.
        zip_file_set_external_attributes(archive, index, 0, ZIP_OPSYS_UNIX,
                                         (entry.link ? S_IFLNK | 0777U : S_IFREG | 0644U) << 16);
        // Without compression, the content can be found in the archive's bytes, which the damaged
        // package below needs.
        zip_set_file_compression(archive, index, ZIP_CM_STORE, 0);
    }
    zip_close(archive);
    std::string bytes = files::readText(path);
    files::removeFile(path);
    return bytes;
}

class Bundle : public testing::Test {
protected:
    Bundle() {
        // The process id keeps tests that run at the same time out of each other's files.
        files::setWritablePath(testing::TempDir() + "bundle_" + std::to_string(getpid()));
        directory = files::writablePath() + "pack";
    }
    ~Bundle() override {
        // Transfers must end before the directory is removed, or one of them could still write
        // into it.
        engine::http().stop();
        files::removeDirectory(files::writablePath());
    }

    // Returns 0 for success, otherwise the error code. The test fails unless the download ends with exactly one result.
    int download(bool emptyFirst = false, const std::string& zip = "/pack.zip") {
        std::vector<int> ends;
        {
            // The object is given up at the end of this block while the download is still under
            // way. The callbacks have to arrive nevertheless, but not already during start().
            auto bundle = BundleDownload::create(
                server.address(zip), server.address("/pack.version"), directory,
                [&](int code) { ends.push_back(code); }, [&](float percent) { lastPercent = percent; },
                [&] { ends.push_back(0); });
            bundle->setEmptyFirst(emptyFirst);
            bundle->start();
            EXPECT_TRUE(ends.empty());
        }
        EXPECT_TRUE(waitFor([&] { return !ends.empty(); }));
        // Gives a surplus second result the chance to arrive before the results are counted. The
        // callbacks refer to local variables, so none may come after the return.
        engine::http().stop();
        waitFor([] { return true; });
        EXPECT_EQ(ends.size(), 1U);
        return ends.empty() ? -1000 : ends.front();
    }

    std::vector<std::string> unpacked() {
        std::vector<std::string> names = files::list(directory, true);
        // BundleDownload keeps a file of its own in the directory, which is not part of the
        // package.
        std::erase(names, BundleDownload::contentsFile);
        return names;
    }

    SmallServer server;
    std::string directory;
    float lastPercent = -1;
};

} // namespace

TEST_F(Bundle, DownloadsEachVersionOnce) {
    server.serve("/pack.version", "1");
    server.serve("/pack.zip", makeZip({{"a.txt", "one"}, {"deep/", ""}, {"deep/b.txt", "two"}}));
    EXPECT_EQ(download(), 0);
    EXPECT_EQ(lastPercent, 100);
    EXPECT_EQ(files::readText(directory + "/deep/b.txt"), "two");
    EXPECT_EQ(download(), BundleDownload::sameVersion);
    EXPECT_EQ(server.countOf("GET /pack.zip"), 1U);

    // The same version is downloaded again only after forgetVersion().
    const auto same = BundleDownload::create(server.address("/pack.zip"), "", directory, nullptr, nullptr, nullptr);
    EXPECT_EQ(same->version(), "1");
    same->forgetVersion();
    EXPECT_EQ(download(), 0);

    // New files are added to the old ones and replace those of the same name.
    server.serve("/pack.version", "2");
    server.serve("/pack.zip", makeZip({{"a.txt", "new"}}));
    EXPECT_EQ(download(), 0);
    EXPECT_EQ(unpacked(), (std::vector<std::string>{"a.txt", "deep", "deep/b.txt"}));
    server.serve("/pack.version", "3");
    // Emptying the directory first removes "deep", which the previous package had left in place.
    EXPECT_EQ(download(true), 0);
    EXPECT_EQ(unpacked(), (std::vector<std::string>{"a.txt"}));
}

TEST_F(Bundle, IsDownloadedAgainIfItsFilesAreGone) {
    server.serve("/pack.version", "1");
    server.serve("/pack.zip", makeZip({{"a.txt", "first"}}));
    server.serve("/next.zip", makeZip({{"a.txt", "second"}}));
    // An event that returns has several packages, which replace each other in the same directory.
    for (int turn = 0; turn < 2; ++turn) {
        // Both packages have version "1" and the same directory. Each call must return 0 and not
        // sameVersion, so the version alone doesn't decide: it also matters whose files are there
        // now.
        EXPECT_EQ(download(true), 0);
        EXPECT_EQ(files::readText(directory + "/a.txt"), "first");
        EXPECT_EQ(download(true, "/next.zip"), 0);
        EXPECT_EQ(files::readText(directory + "/a.txt"), "second");
    }
    files::removeDirectory(directory);
    EXPECT_EQ(download(true, "/next.zip"), 0);
}

TEST_F(Bundle, AllPackagesTogetherHaveASizeLimit) {
    server.serve("/pack.version", "1");
    // 40 << 20 bytes are 40 MiB. One such package is accepted, but two together, 80 MiB, are too
    // much.
    server.serve("/pack.zip", makeZip({{"a.txt", std::string(40 << 20, 'x')}}));
    EXPECT_EQ(download(true), 0);
    directory += "_two";
    EXPECT_EQ(download(true), BundleDownload::BAD_PACKAGE);
    EXPECT_TRUE(unpacked().empty());
    // A new version of the first package doesn't exceed the limit, since it replaces the old one.
    directory = files::writablePath() + "pack";
    server.serve("/pack.version", "2");
    EXPECT_EQ(download(true), 0);
}

TEST_F(Bundle, AnInvalidPackageChangesNothing) {
    server.serve("/pack.version", "1");
    server.serve("/pack.zip", makeZip({{"a.txt", "old"}}));
    ASSERT_EQ(download(), 0);
    const std::vector<std::string> before = unpacked();

    std::string damaged = makeZip({{"a.txt", "new"}, {"b.txt", "some longer content"}});
    // Changes one letter and no length, so that only the checksum of the content can reveal the
    // damage.
    damaged[damaged.find("longer")] = 'L';
    // A package whose table of contents claims that the file has 2 GB.
    std::string liar = makeZip({{"a.txt", "new"}});
    // The entry's uncompressed size is at offset 24 of its header in the table of contents, with
    // the lowest byte first. The new bytes are 0x7fffffff.
    liar.replace(liar.rfind("PK\x01\x02") + 24, 4, "\xff\xff\xff\x7f");

    // Most of the packages begin with a valid a.txt. If it were written before the rest is
    // checked, the old content would be lost.
    const std::pair<const char*, std::string> packages[] = {
        {"no zip", "<html>hello</html>"},
        {"empty", ""},
        {"cut", makeZip({{"a.txt", std::string(5000, 'x')}}).substr(0, 3000)},
        {"damaged", damaged},
        {"wrong size", liar},
        {"absolute", makeZip({{"a.txt", "new"}, {"/tmp/escaped.txt", "x"}})},
        {"upwards", makeZip({{"a.txt", "new"}, {"b/../../escaped.txt", "x"}})},
        {"link", makeZip({{"a.txt", "new"}, {"etc", "/etc", true}, {"etc/x", "x"}})},
    };
    server.serve("/pack.version", "2");
    for (const auto& [name, package] : packages) {
        server.serve("/pack.zip", package);
        // Even with the request to empty the directory first, a package that is refused must leave
        // the old files alone.
        EXPECT_EQ(download(true), BundleDownload::BAD_PACKAGE) << name;
        EXPECT_EQ(unpacked(), before) << name;
        EXPECT_EQ(files::readText(directory + "/a.txt"), "old") << name;
    }
    EXPECT_FALSE(files::exists("/tmp/escaped.txt"));
}

TEST_F(Bundle, ReturnsAnErrorCodeForEachFailure) {
    EXPECT_EQ(download(), BundleDownload::NO_VERSION);
    server.serve("/pack.version", "");
    EXPECT_EQ(download(), BundleDownload::NO_VERSION);
    server.serve("/pack.version", "<html>Please sign in to this Wi-Fi.</html>");
    EXPECT_EQ(download(), BundleDownload::NO_ANSWER);
    server.serve("/pack.version", std::string(5000, '1'));
    EXPECT_EQ(download(), BundleDownload::NO_VERSION);
    server.serve("/pack.version", "1");
    EXPECT_EQ(download(), BundleDownload::NO_PACKAGE);
    // The answer promises 100 bytes but ends after 9, so it counts as a broken connection and not
    // as a bad package.
    server.serveRaw("/pack.zip", "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nonly this");
    EXPECT_EQ(download(), BundleDownload::NO_ANSWER);
    server.serveRaw("/pack.zip", "HTTP/1.1 503 Busy\r\nContent-Length: 0\r\n\r\n");
    EXPECT_EQ(download(), BundleDownload::NO_ANSWER);

    server.serve("/pack.zip", makeZip({{"a", "1"}}));
    // A directory is in the place where the package's file "a" has to go, so writing it fails.
    files::makeDirectory(directory + "/a");
    EXPECT_EQ(download(), BundleDownload::NOT_WRITTEN);
    // A relative path, the writable directory itself and a path that climbs out of it are refused.
    // With emptyFirst, accepting one of them could delete files that don't belong to a bundle.
    for (const std::string& outside :
         {std::string("pack"), files::writablePath(), files::writablePath() + "x/../../y"}) {
        directory = outside;
        EXPECT_EQ(download(true), BundleDownload::BAD_DIRECTORY) << outside;
    }
}

// On a slow disk, unpacking takes a minute. Meanwhile, a power cut may take only the last second.
TEST(Transfers, SaveWhileABundleIsUnpacked) {
    // The first task blocks until save() has run its function. If saving had to queue behind it,
    // the wait would end after 10 seconds without success. isInTime is set by that task, so it is
    // read only after stop().
    std::promise<void> saved;
    bool isInTime = false;
    engine::transfers().process(
        [&] { isInTime = saved.get_future().wait_for(std::chrono::seconds(10)) == std::future_status::ready; });
    engine::transfers().save([&] { saved.set_value(); });
    engine::transfers().stop();
    EXPECT_TRUE(isInTime);
}
