#include "save/archives/CityMark.h"

#include "common/device/PathHelper.h"
#include "engine/files/Files.h"
#include "engine/Platform.h"
#include "save/archives/Archives.h"
#include "save/Record.h"

#include <cstdlib>

namespace fs = std::filesystem;

namespace
{
fs::path FileIn(const fs::path& city) { return city / "mark"; }
int64_t MarkIn(const fs::path& city) { return std::atoll(Files::Read(FileIn(city)).value_or("").c_str()); }
fs::path FolderOf(int64_t lord) { return Platform::Get().writableFolder / std::to_string(lord); }
fs::path Away(const fs::path& city, int64_t mark) { return city.string() + ".of" + std::to_string(mark); }

/// From before there were marks: then the account, in which its server counts what it gives, tells whose it is.
bool MayBeOf(const fs::path& unmarked, int64_t mark)
{
    const int64_t account = Archives::ListIn(unmarked).account;
    return account <= 0 || account == mark;
}

/// What he has put away for that server; or none.
fs::path FindAway(const fs::path& city, int64_t mark)
{
    const fs::path own = Away(city, mark), unmarked = Away(city, 0);
    if (fs::exists(own)) return own;
    return MarkIn(city) != 0 && fs::exists(unmarked) && MayBeOf(unmarked, mark) ? unmarked : fs::path();
}

void Exchange(const fs::path& city, int64_t mark, bool isOnItsWay)
{
    Files::Settle(city);
    Files::Forget(city);
    const fs::path own = FindAway(city, mark), away = Away(city, MarkIn(city));
    const bool isAnothers = fs::exists(city) && (MarkIn(city) != 0 || !MayBeOf(city, mark));
    if (fs::exists(city) && (!own.empty() || (isAnothers && isOnItsWay)))
        Files::ReplaceFolder(away, city);
    else if (isAnothers)
        FileHelper::ReplaceDir(city, away);
    if (!own.empty()) fs::rename(own, city);
}
} // namespace

int64_t CityMark::Of(int64_t lord) { return MarkIn(FolderOf(lord)); }

bool CityMark::IsAnothers(int64_t lord, int64_t mark)
{
    const int64_t own = Of(lord);
    return own != 0 && own != mark;
}

void CityMark::Open(int64_t lord, int64_t mark, bool isOnItsWay)
{
    const fs::path city = FolderOf(lord), archive = city.string() + "1"; // which may be the city of another number
    if (Save_File::isReadOnly || (MarkIn(city) == mark && (!fs::exists(archive) || MarkIn(archive) == mark))) return;
    PlayerSlot::Leave();
    for (const fs::path& folder : {archive, city}) // the city last: it tells that all is done
    {
        if (MarkIn(folder) != mark) Exchange(folder, mark, isOnItsWay);
        if (folder == city || fs::exists(folder)) Files::Write(FileIn(folder), std::to_string(mark));
    }
}

void CityMark::Keep(const fs::path& records, const fs::path& copy)
{
    Files::Write(FileIn(copy), std::to_string(MarkIn(records)));
}
