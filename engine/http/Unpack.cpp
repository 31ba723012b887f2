/*
 * Unpacks a zip archive through a folder aside, so that a damaged archive leaves the destination
 * as it was. unpack() opens the archive and checks the name of each entry before it writes
 * anything. The entries are then written to the folder aside while a shared byte budget counts
 * down, and the finished files are renamed into place. The folder aside has a fixed path that
 * every call empties, so two calls must not overlap.
 */
#include "engine/http/Unpack.h"

#include "engine/core/Core.h"
#include "engine/files/Files.h"

#include <sys/stat.h>
#include <unistd.h>
#include <zip.h>

namespace engine {

namespace {

constexpr zip_int64_t mostEntries = 20'000;

using Archive = std::unique_ptr<zip_t, void (*)(zip_t*)>;

// On success the archive owns the source, which owns the copied file, so zip_discard releases all
// three. It also closes the archive without writing anything back.
Archive openArchive(std::FILE* file) {
    zip_error_t error;
    zip_error_init(&error);
    // The library closes the file that it gets, so give it a copy.
    std::FILE* own = fdopen(dup(fileno(file)), "rb");
    zip_source_t* source = zip_source_filep_create(own, 0, -1, &error);
    zip_t* archive = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
    if (!archive) {
        log("unpack: cannot open the archive: %s", zip_error_strerror(&error));
        // zip_open_from_source() takes over the source only if it succeeds.
        if (source)
            zip_source_free(source);
    }
    zip_error_fini(&error);
    return {archive, zip_discard};
}

// Compares whole path components: "a..b/c" passes, but "a/../b" is refused although it would end
// up inside.
bool staysInside(const std::string& name) {
    const std::filesystem::path path(name);
    return !name.empty() && !path.is_absolute() && std::ranges::find(path, "..") == path.end();
}

bool isLink(zip_t* archive, zip_uint64_t entry) {
    zip_uint8_t system = 0;
    zip_uint32_t attributes = 0;
    zip_file_get_external_attributes(archive, entry, 0, &system, &attributes);
    // Archives made on Unix keep the file mode in the upper 16 bits. For example, 0xA1FF0000 gives
    // 0xA1FF, which is octal 120777, a link.
    return system == ZIP_OPSYS_UNIX && S_ISLNK(attributes >> 16);
}

// Returns the names in the archive, or nothing if it has too many entries or one that is refused.
std::optional<std::vector<std::string>> checkedNames(zip_t* archive) {
    const zip_int64_t count = zip_get_num_entries(archive, 0);
    if (count > mostEntries) {
        log("unpack: the archive has too many entries");
        return std::nullopt;
    }
    std::vector<std::string> names;
    for (zip_uint64_t i = 0; i < static_cast<zip_uint64_t>(count); ++i) {
        const char* name = zip_get_name(archive, i, 0);
        // A name that can't be read becomes empty, which staysInside() refuses.
        names.emplace_back(name ? name : "");
        if (!staysInside(names.back()) || isLink(archive, i)) {
            log("unpack: refused the entry \"%s\", which is a link or leads out of the folder", names.back().c_str());
            return std::nullopt;
        }
    }
    // The position of a name is also the index of its entry, which unpackInto() relies on.
    return names;
}

// Unpacks in small parts, since an entry may be larger than the memory. Counts the unpacked bytes, since the sizes in
// the archive may be wrong.
EUnpackResult unpackEntry(zip_t* archive, zip_uint64_t entry, uint64_t& bytesLeft, const std::string& target) {
    const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> from(zip_fopen_index(archive, entry, 0), zip_fclose);
    if (!from)
        return EUnpackResult::BAD_ARCHIVE;
    // An archive may hold "a/b.txt" without an entry for "a/".
    files::makeDirectory(std::filesystem::path(target).parent_path());
    const std::unique_ptr<std::FILE, int (*)(std::FILE*)> to(std::fopen(target.c_str(), "wbe"), std::fclose);
    if (!to)
        return EUnpackResult::NOT_WRITTEN;
    std::array<char, 1 << 16> part;
    while (true) {
        const zip_int64_t got = zip_fread(from.get(), part.data(), part.size());
        const auto size = static_cast<size_t>(std::max<zip_int64_t>(got, 0));
        // Checked before the subtraction, since bytesLeft is unsigned and would wrap around. With
        // 100 bytes left, a part of 100 is accepted and one of 101 is not.
        if (got < 0 || size > bytesLeft)
            return EUnpackResult::BAD_ARCHIVE;
        if (got == 0)
            break;
        bytesLeft -= size;
        if (std::fwrite(part.data(), 1, size, to.get()) != size)
            return EUnpackResult::NOT_WRITTEN;
    }
    // Closing the file can't report an error here, so write errors that are still pending must
    // show up now, before the file replaces another.
    const bool written = std::fflush(to.get()) == 0 && fsync(fileno(to.get())) == 0;
    return written ? EUnpackResult::DONE : EUnpackResult::NOT_WRITTEN;
}

// The directory must end with a slash. bytesLeft is the budget of the whole archive, and
// unpackEntry() lowers it by reference.
EUnpackResult unpackInto(zip_t* archive, const std::vector<std::string>& names, const std::string& directory,
                         uint64_t bytesLeft, const std::function<bool()>& shouldStop) {
    for (zip_uint64_t i = 0; i < names.size(); ++i) {
        const std::string target = directory + names[i];
        // Zip archives mark a folder by a slash at the end of its name.
        if (target.back() == '/') {
            if (!files::makeDirectory(target))
                return EUnpackResult::NOT_WRITTEN;
            continue;
        }
        const EUnpackResult result = unpackEntry(archive, i, bytesLeft, target);
        if (result == EUnpackResult::BAD_ARCHIVE)
            log("unpack: the entry \"%s\" is damaged or too large", names[i].c_str());
        if (result != EUnpackResult::DONE)
            return result;
        if (shouldStop())
            return EUnpackResult::NOT_WRITTEN;
    }
    return EUnpackResult::DONE;
}

// Renaming works only within one file system, so both folders must be on the same one.
bool moveFiles(const std::string& from, const std::string& to) {
    if (!files::makeDirectory(to))
        return false;
    // Folders are created and only files are renamed, so files in the destination that the archive
    // lacks are kept.
    for (const std::string& name : files::list(from, true)) {
        std::error_code error;
        if (files::isDirectory(from + name))
            std::filesystem::create_directories(to + name, error);
        else
            std::filesystem::rename(from + name, to + name, error);
        if (error) {
            log("unpack: cannot write %s: %s", name.c_str(), error.message().c_str());
            return false;
        }
    }
    return true;
}

} // namespace

EUnpackResult unpack(std::FILE* file, const std::string& directory, bool emptyFirst, uint64_t mostBytes,
                     const std::function<bool()>& shouldStop) {
    const Archive archive = openArchive(file);
    if (!archive)
        return EUnpackResult::BAD_ARCHIVE;
    const auto names = checkedNames(archive.get());
    if (!names)
        return EUnpackResult::BAD_ARCHIVE;

    // Unpack everything into another directory first. The files in use are replaced only if that succeeds.
    const std::string aside = files::writablePath() + "unpacking/";
    // Leftovers of an interrupted run would otherwise be moved along with the new files.
    files::removeDirectory(aside);
    EUnpackResult result = unpackInto(archive.get(), *names, aside, mostBytes, shouldStop);
    if (result == EUnpackResult::DONE) {
        if (emptyFirst)
            files::removeDirectory(directory);
        if (!moveFiles(aside, directory + "/"))
            result = EUnpackResult::NOT_WRITTEN;
    }
    files::removeDirectory(aside);
    return result;
}

} // namespace engine
