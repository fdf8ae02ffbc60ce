#include "server/frame/Keeper.h"

#include "engine/files/Files.h"
#include "engine/Log.h"
#include "server/frame/Realm.h"

namespace Server
{
namespace
{
std::string FileOf(const std::string& folder, const RecordType& type)
{
    return fmt::format("{}/{}.json", folder, type.name);
}

/// Under a name that no earlier one has.
std::string SetAside(const std::string& file)
{
    std::string aside = file + ".damaged";
    for (int number = 2; std::filesystem::exists(aside); ++number) aside = fmt::format("{}.damaged{}", file, number);
    std::filesystem::rename(file, aside);
    return aside;
}
} // namespace

void* Keeper::Use(const RecordType& type)
{
    auto found = records.find(&type);
    if (found == records.end())
    {
        for (const auto& [other, record] : records)
            if (other->name == type.name) throw std::logic_error(fmt::format("two records are named {}", type.name));
        found = records.emplace(&type, Load(type)).first;
    }
    realm.Note(*this, found->second);
    return found->second.value.get();
}

Keeper::Record Keeper::Load(const RecordType& type) const
{
    Record record{.type = &type, .value = type.copy(nullptr)};
    if (folder.empty()) return record;
    const std::string file = FileOf(folder, type);
    if (const auto text = Files::Read(file); text || std::filesystem::exists(file))
    {
        try
        {
            record.value = type.Read(text.value());
        }
        catch (const std::exception& failure)
        {
            Log::Error(fmt::format("{} is damaged and was set aside as {}: {}", file, SetAside(file), failure.what()));
        }
    }
    record.saved = type.Write(record.value.get());
    return record;
}

void Keeper::Save(Record& record) const
{
    if (folder.empty()) return;
    std::string text = record.type->Write(record.value.get());
    if (text == record.saved) return;
    record.saved = text;
    Files::WriteLater(FileOf(folder, *record.type), std::move(text));
}
} // namespace Server
