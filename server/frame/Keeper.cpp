/*
 * Records are read from their JSON files when they are first asked for, and then kept in the map.
 * Reading goes straight to Find, while a use that may change the record also notes it with the
 * realm; Save compares the record's text with the last one and hands on only real differences. A
 * file that can't be opened stops the work by an exception, whereas a damaged one is set aside and
 * its record starts anew.
 */
#include "server/frame/Keeper.h"

#include "engine/Failures.h"
#include "engine/files/Files.h"
#include "engine/time/Time.h"
#include "server/frame/Realm.h"

namespace Server
{
namespace
{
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
    Record& record = Find(type);
    realm.Note(*this, record);
    return record.value.get();
}

Keeper::Record& Keeper::Find(const RecordType& type) const
{
    auto found = records.find(&type);
    if (found == records.end())
    {
        // The file is named after the type, so two types of one name would overwrite each other.
        for (const auto& [other, record] : records)
            if (other->name == type.name) throw std::logic_error(fmt::format("two records are named {}", type.name));
        found = records.emplace(&type, Load(type)).first;
    }
    // A map's nodes stay where they are, so this address holds while other records are added.
    if (realm.reads) realm.reads->insert(&found->second);
    return found->second;
}

Keeper::Record Keeper::Load(const RecordType& type) const
{
    Record record{.type = &type, .value = type.copy(nullptr)};
    if (realm.root.empty()) return record;
    if (const std::filesystem::path file = realm.root / FileOf(record); !Files::IsMissing(file))
    {
        // A good one may be out of reach for now, as when too many are open: whoever needs it has to come again.
        const std::optional<std::string> text = Files::Read(file);
        if (!text)
        {
            // Only the first failure counts as a new miss, as the path is set just below.
            realm.hasMissed |= outOfReach.empty();
            throw std::runtime_error((outOfReach = file).string() + " can't be read now");
        }
        try
        {
            record.value = type.Read(*text);
        }
        catch (const std::exception& failure)
        {
            Failures::Report(fmt::format("{} is damaged and was set aside as {}: {}", file.string(), SetAside(file),
                                         failure.what()));
        }
    }
    // Written anew rather than taken from the file, so that a file with other spacing doesn't look
    // changed to Save.
    record.saved = type.Write(record.value.get());
    return record;
}

bool Keeper::IsInReach() const
{
    constexpr double pause = 10;
    if (!outOfReach.empty() && Time::RealSeconds() >= triedAgainAt + pause)
    {
        triedAgainAt = Time::RealSeconds();
        if (Files::Read(outOfReach)) outOfReach.clear();
    }
    return outOfReach.empty();
}

std::string Keeper::FileOf(const Record& record) const { return fmt::format("{}/{}.json", folder, record.type->name); }

void Keeper::Save(Record& record, Journal::Changes& changes) const
{
    if (realm.root.empty()) return;
    std::string text = record.type->Write(record.value.get());
    if (text == record.saved) return;
    changes[FileOf(record)] = record.saved = std::move(text);
}
} // namespace Server
