#include "records/saves/Save_File.h"

#include "engine/Failures.h"
#include "engine/files/Files.h"
#include "engine/files/Together.h"
#include "engine/Log.h"
#include "engine/packs/ZSaveHandle.h"
#include "engine/Platform.h"
#include "records/saves/SavedFiles.h"

#include <fmt/format.h>
#include <stdexcept>

namespace fs = std::filesystem;

namespace
{
std::vector<fs::path> unreadableFiles;
} // namespace

const fs::path& Save_File::GetLocalPath(const std::string& folder) const
{
    if (mLocalPath.empty())
        mLocalPath = Platform::Get().writableFolder / (folder.empty() ? "ZEngine" : folder) / FileName();
    return mLocalPath;
}

bool Save_File::ReadFile(const std::string& folder)
{
    const fs::path& file = GetLocalPath(folder);
    const SavedFile& saved = SavedFileOf(*this);
    auto known = fetched.extract(file);
    const auto bytes = known && !known.mapped().empty() ? std::optional(std::move(known.mapped())) : Files::Read(file);
    isDamaged = !bytes && Files::WasSetAside(file);
    isUnreadable = !bytes && !Files::IsMissing(file);
    if (isUnreadable)
    {
        Log::Error(file.string() + " can't be read");
        unreadableFiles.push_back(file);
    }
    if (!bytes) return false;

    void* object = saved.object(*this);
    const std::string before = BytesSerialize::Pack(object, *saved.type, BytesSerialize::kNoLimit);
    try
    {
        const auto content = std::make_shared<ZSaveHandle>(*bytes);
        if (!content->Unpack(saved.name, object, *saved.type)) throw std::runtime_error("it holds something else");
        content->Blank(saved.name);
        mFileHandle = content;
        return true;
    }
    catch (const BytesSerialize::NewerData& failure)
    {
        Failures::Report(fmt::format("{} is a newer version's: {}", file.string(), failure.what()));
        isUnreadable = isReadOnly = true;
    }
    catch (const std::exception& failure)
    {
        isDamaged = true;
        Files::SetAside(file, failure.what());
    }
    BytesSerialize::Unpack(before, object, *saved.type);
    return false;
}

void Save_File::SaveFile()
{
    const SavedFile& saved = SavedFileOf(*this);
    if (isUnreadable || isReadOnly || (isquit && saved.folder.empty())) return;
    ZSaveHandle content = mFileHandle ? *mFileHandle : ZSaveHandle();
    content.Pack(saved.name, saved.object(*this), *saved.type);
    fetched.erase(GetLocalPath());
    if (!saved.folder.empty()) return content.Save(GetLocalPath());
    const Files::Together together(Platform::Get().writableFolder);
    content.Save(GetLocalPath());
    NoteWritten(GetLocalPath());
}

std::vector<fs::path> Save_File::TakeUnreadableFiles() { return std::exchange(unreadableFiles, {}); }

std::string Save_File::FileName() const { return std::string(SavedFileOf(*this).name); }
std::string Save_Object::FileName() const { return "_" + Save_File::FileName(); }
