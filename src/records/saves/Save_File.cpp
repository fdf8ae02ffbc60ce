#include "records/saves/Save_File.h"

#include "engine/files/Files.h"
#include "engine/Log.h"
#include "engine/packs/ZSaveHandle.h"
#include "engine/Platform.h"
#include "records/saves/SavedFiles.h"

#include <stdexcept>

namespace fs = std::filesystem;

namespace
{
std::vector<fs::path> damagedFiles;

/// Moves a damaged file out of the way of the next save.
void SetAside(const fs::path& file, const char* reason)
{
    Log::Error(file.string() + ": " + reason);
    fs::path aside = file;
    for (int number = 1; fs::exists(aside); ++number) aside = file.string() + ".damaged" + std::to_string(number);
    Files::Forget(file);
    std::error_code ignored; // where nothing can be renamed, no save will overwrite it either
    fs::rename(file, aside, ignored);
    damagedFiles.push_back(aside);
}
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
    void* object = saved.object(*this);
    const std::string before = BytesSerialize::Pack(object, *saved.type, BytesSerialize::kNoLimit);
    try
    {
        const auto known = fetched.extract(file);
        const auto content = known && !known.mapped().empty() ? ZSaveHandle(known.mapped()) : ZSaveHandle::Open(file);
        if (!content && fs::exists(file)) throw std::runtime_error("the file can't be read");
        if (content) content->Unpack(saved.name, object, *saved.type);
        return content.has_value();
    }
    catch (const std::exception& failure)
    {
        SetAside(file, failure.what());
        BytesSerialize::Unpack(before, object, *saved.type);
        return false;
    }
}

void Save_File::SaveFile()
{
    const SavedFile& saved = SavedFileOf(*this);
    ZSaveHandle content;
    content.Pack(saved.name, saved.object(*this), *saved.type);
    fetched.erase(GetLocalPath());
    content.Save(GetLocalPath());
}

std::vector<fs::path> Save_File::TakeDamagedFiles() { return std::exchange(damagedFiles, {}); }

std::string Save_File::FileName() const { return std::string(SavedFileOf(*this).name); }
std::string Save_Object::FileName() const { return "_" + Save_File::FileName(); }
