/*
 * Reads and writes zip archives in memory with libzip. Each libzip object is held by a unique_ptr
 * with its freeing function, and failures become a std::runtime_error with libzip's message. An
 * archive has its own reference to its source, and some calls take over what they are given when
 * they succeed; the pointer is then released.
 */
#include "engine/Zip.h"

#include <fmt/format.h>
#include <memory>
#include <stdexcept>
#include <zip.h>

namespace Zip
{
namespace
{
using Source = std::unique_ptr<zip_source_t, decltype(&zip_source_free)>;
using Archive = std::unique_ptr<zip_t, decltype(&zip_discard)>;
using File = std::unique_ptr<zip_file_t, decltype(&zip_fclose)>;

[[noreturn]] void Fail(std::string_view what, zip_error_t* error)
{
    throw std::runtime_error(fmt::format("{}: {}", what, zip_error_strerror(error)));
}

Source Bytes(std::string_view bytes)
{
    zip_error_t error;
    zip_error_init(&error);
    // The 0 means that libzip doesn't free the bytes. They aren't copied either, so they must
    // outlive the source.
    Source source(zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error), zip_source_free);
    if (!source) Fail("no memory for an archive", &error);
    return source;
}

/// The archive takes part in owning the source.
Archive Open(const Source& source, int flags)
{
    zip_error_t error;
    zip_error_init(&error);
    // A successful opening takes over one reference. This additional one is for the archive, so
    // that the caller's Source stays valid after the archive is closed; when opening fails, it is
    // given back below.
    zip_source_keep(source.get());
    Archive archive(zip_open_from_source(source.get(), flags, &error), zip_discard);
    if (archive) return archive;
    zip_source_free(source.get());
    Fail("no zip archive", &error);
}
} // namespace

std::vector<Entry> Read(std::string_view bytes, const std::string& password)
{
    const Source source = Bytes(bytes);
    const Archive archive = Open(source, ZIP_RDONLY | ZIP_CHECKCONS);
    if (!password.empty()) zip_set_default_password(archive.get(), password.c_str());

    std::vector<Entry> entries(zip_get_num_entries(archive.get(), 0));
    for (size_t i = 0; i < entries.size(); ++i)
    {
        Entry& entry = entries[i];
        entry.name = zip_get_name(archive.get(), i, ZIP_FL_ENC_UTF_8);
        const File file(zip_fopen_index(archive.get(), i, 0), zip_fclose);
        if (!file) Fail(entry.name, zip_get_error(archive.get()));

        // The recorded size is only believed once that many bytes came.
        char part[1 << 15];
        zip_int64_t count;
        while ((count = zip_fread(file.get(), part, sizeof part)) > 0) entry.content.append(part, count);
        if (count < 0) Fail(entry.name, zip_file_get_error(file.get()));
    }
    return entries;
}

std::string Write(const std::vector<Entry>& entries, const std::string& password)
{
    // The closing record alone: 4 bytes of signature and 18 zero bytes.
    if (entries.empty()) return "PK\5\6" + std::string(18, '\0'); // the library writes no archive without entries
    const Source target = Bytes({});
    Archive archive = Open(target, ZIP_TRUNCATE);
    for (const Entry& entry : entries)
    {
        // libzip reads the content only in zip_close(), so `entries` must stay unchanged until
        // then.
        Source content = Bytes(entry.content);
        const zip_int64_t i = zip_file_add(archive.get(), entry.name.c_str(), content.get(), ZIP_FL_ENC_UTF_8);
        if (i < 0) Fail(entry.name, zip_get_error(archive.get()));
        // Only a successful zip_file_add() takes over the source; before that, a failure must
        // still free it here.
        content.release();
        if (!password.empty() && zip_file_set_encryption(archive.get(), i, ZIP_EM_TRAD_PKWARE, password.c_str()) != 0)
            Fail(entry.name, zip_get_error(archive.get()));
    }
    if (zip_close(archive.get()) != 0) Fail("can't write an archive", zip_get_error(archive.get()));
    // A successful zip_close() has freed the archive, and zip_discard() would do so again. After a
    // failure it is still open and is discarded.
    archive.release();

    zip_stat_t status;
    // `target` now holds the finished archive, which is read back from it.
    if (zip_source_stat(target.get(), &status) != 0 || zip_source_open(target.get()) != 0)
        Fail("can't write an archive", zip_source_error(target.get()));
    std::string bytes(status.size, '\0');
    const zip_int64_t count = zip_source_read(target.get(), bytes.data(), bytes.size());
    zip_source_close(target.get());
    if (count != static_cast<zip_int64_t>(bytes.size())) Fail("can't write an archive", zip_source_error(target.get()));
    return bytes;
}
} // namespace Zip
