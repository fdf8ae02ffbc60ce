/*
 * Reads and writes zip archives with libzip, from a file or from memory. Owning pointers release
 * its handles when an exception passes, and Fail makes exceptions of its errors. Read goes through
 * a Reader and gathers its pieces; Write lets the library build the archive in a memory source and
 * then copies the bytes out. Several libzip calls take over a handle only when they succeed, which
 * decides where ownership is given up.
 */
#include "engine/files/Zip.h"

#include <fmt/format.h>
#include <memory>
#include <stdexcept>
#include <zip.h>

namespace Zip
{
namespace
{
using Source = std::unique_ptr<zip_source_t, decltype(&zip_source_free)>;
using Archive = std::unique_ptr<zip_t, void (*)(zip_t*)>;
using File = std::unique_ptr<zip_file_t, decltype(&zip_fclose)>;

[[noreturn]] void Fail(std::string_view what, zip_error_t* error)
{
    throw std::runtime_error(fmt::format("{}: {}", what, zip_error_strerror(error)));
}

Source Bytes(std::string_view bytes)
{
    zip_error_t error;
    zip_error_init(&error);
    // The 0 means that libzip neither copies nor frees the bytes, so they must outlive the source.
    Source source(zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error), zip_source_free);
    if (!source) Fail("no memory for an archive", &error);
    return source;
}

/// The archive takes part in owning the source.
Archive Open(const Source& source, int flags)
{
    zip_error_t error;
    zip_error_init(&error);
    // Opening takes over one reference, but only on success. The extra one is for the archive, and
    // is given back by hand on failure; the caller's own stays valid in both cases.
    zip_source_keep(source.get());
    Archive archive(zip_open_from_source(source.get(), flags, &error), zip_discard);
    if (archive) return archive;
    zip_source_free(source.get());
    Fail("no zip archive", &error);
}
} // namespace

Reader::Reader(const std::filesystem::path& file, const std::string& password) : archive(nullptr, zip_discard)
{
    zip_error_t error;
    zip_error_init(&error);
    // From the start of the file, 0, to its end, -1.
    const Source source(zip_source_file_create(file.c_str(), 0, -1, &error), zip_source_free);
    if (!source) Fail(file.string(), &error);
    archive = Open(source, ZIP_RDONLY | ZIP_CHECKCONS);
    zip_set_default_password(archive.get(), password.empty() ? nullptr : password.c_str());
}

Reader::Reader(std::string_view bytes, const std::string& password)
    : archive(Open(Bytes(bytes), ZIP_RDONLY | ZIP_CHECKCONS))
{
    // Null means no password, which an empty text would not.
    zip_set_default_password(archive.get(), password.empty() ? nullptr : password.c_str());
}

size_t Reader::Count() const { return static_cast<size_t>(zip_get_num_entries(archive.get(), 0)); }
std::string Reader::Name(size_t i) const { return zip_get_name(archive.get(), i, ZIP_FL_ENC_UTF_8); }

uint64_t Reader::PackedSize(size_t i) const
{
    zip_stat_t status;
    return zip_stat_index(archive.get(), i, 0, &status) == 0 ? status.comp_size : 0;
}

// Pieces have at most 32768 bytes and lie in a buffer that is used again, so `take` must copy what
// it wants to keep. An empty entry never calls it. A count of 0 is the end, a negative one an
// error, which may come after pieces have been handed over.
void Reader::Read(size_t i, const std::function<void(std::string_view piece)>& take) const
{
    const File file(zip_fopen_index(archive.get(), i, 0), zip_fclose);
    if (!file) Fail(Name(i), zip_get_error(archive.get()));
    char piece[1 << 15];
    zip_int64_t count;
    while ((count = zip_fread(file.get(), piece, sizeof piece)) > 0) take({piece, static_cast<size_t>(count)});
    if (count < 0) Fail(Name(i), zip_file_get_error(file.get()));
}

std::vector<Entry> Read(std::string_view bytes, const std::string& password)
{
    const Reader archive(bytes, password);
    std::vector<Entry> entries(archive.Count());
    for (size_t i = 0; i < entries.size(); ++i)
    {
        entries[i].name = archive.Name(i);
        archive.Read(i, [&](std::string_view piece) { entries[i].content += piece; });
    }
    return entries;
}

std::string Write(const std::vector<Entry>& entries, const std::string& password, bool isStored)
{
    // An end record alone is a valid empty archive: 4 bytes and 18 zeros, 22 in all.
    if (entries.empty()) return "PK\5\6" + std::string(18, '\0'); // the library writes no archive without entries
    const Source target = Bytes({});
    Archive archive = Open(target, ZIP_TRUNCATE);
    for (const Entry& entry : entries)
    {
        Source content = Bytes(entry.content);
        const zip_int64_t i = zip_file_add(archive.get(), entry.name.c_str(), content.get(), ZIP_FL_ENC_UTF_8);
        if (i < 0) Fail(entry.name, zip_get_error(archive.get()));
        // Once added, the source belongs to the archive, and freeing it here too would be once too
        // often. Had adding failed, it would still be ours.
        content.release();
        if (isStored) zip_set_file_compression(archive.get(), i, ZIP_CM_STORE, 0);
        if (!password.empty() && zip_file_set_encryption(archive.get(), i, ZIP_EM_TRAD_PKWARE, password.c_str()) != 0)
            Fail(entry.name, zip_get_error(archive.get()));
    }
    // Only now are the contents read and packed, so the entries must live until here. Success also
    // frees the archive, hence the release; after a failure it still exists, gives the error and
    // is discarded.
    if (zip_close(archive.get()) != 0) Fail("can't write an archive", zip_get_error(archive.get()));
    archive.release();

    zip_stat_t status;
    // The target outlives the archive thanks to the reference kept in Open, and now holds the
    // finished bytes.
    if (zip_source_stat(target.get(), &status) != 0 || zip_source_open(target.get()) != 0)
        Fail("can't write an archive", zip_source_error(target.get()));
    std::string bytes(status.size, '\0');
    const zip_int64_t count = zip_source_read(target.get(), bytes.data(), bytes.size());
    zip_source_close(target.get());
    if (count != static_cast<zip_int64_t>(bytes.size())) Fail("can't write an archive", zip_source_error(target.get()));
    return bytes;
}
} // namespace Zip
