#include "records/saves/SavedFiles.h"

#include "engine/Failures.h"
#include "engine/files/Files.h"
#include "engine/packs/ZSaveHandle.h"
#include "engine/Platform.h"
#include "engine/TypeName.h"
#include "records/saves/Army.h"
#include "records/saves/BuildingFiles.h"
#include "records/saves/Bundles.h"
#include "records/saves/CityLife.h"
#include "records/saves/Coverage.h"
#include "records/saves/Garrisons.h"
#include "records/saves/Gifts.h"
#include "records/saves/Map.h"
#include "records/saves/Markers.h"
#include "records/saves/Neighbours.h"
#include "records/saves/Player.h"
#include "records/saves/Roads.h"
#include "records/saves/Settings.h"

#include <algorithm>
#include <stdexcept>

namespace
{
template <class Record>
constexpr std::string_view name = TypeName<Record>();

template <class... Records>
void List(std::vector<SavedFile>& files, std::string_view folder)
{
    (files.push_back({name<Records>, folder, &typeid(Records), &TypeOf<Records>(),
                      [](Save_File& record) -> void* { return static_cast<Records*>(&record); },
                      []() -> std::unique_ptr<Save_File> { return std::make_unique<Records>(); }}),
     ...);
}

std::vector<SavedFile> ListAll()
{
    std::vector<SavedFile> files;
    List<ConfigInfo, NoticeShowFile, UseNoviceFile, SettingObject, GameTestTime, TempMobilePhone, TempSvae1, TempSvae2,
         TempSvae3, TempSvae4, TempSvae5, TempSvae6, TempSvae7, TempSvae8, ServerDataFile, GameHintData, DatuyQQData,
         SystemSaveData, AccountLoginId, DataDrillSlodierInfo, shopCommodityList, TaxesLog, CityInvade, OptionStatus,
         entry_notes::Log, entry_notes::ResouresFile, entry_notes::TakenFile, DecompressionZip, VersionZip, FEngineApp>(
        files, "ZEngine");
    List<DownloadedZipData>(files, "ZGlobal");
    List<common_type_list, DataAdvertisingCount, FirstGame, SettingLibertybuild, SignIneFile, ImageQuality, FriendTop,
         GoldDue, SaveDeviceId, GamePlayerHintData, DataRoleInfo, DataPeopleInfo, DataResearchSkills, DataTask,
         DataNovice, DataMarch, ArchiveDataList, DataBag, ChatPlayerData, DataBuildId, HouseFile>(files, {});
#define LIST(KIND) List<KIND##File>(files, {});
    BUILDING_RECORDS(LIST, LIST, LIST)
#undef LIST
    List<DataWheat, DataRamie, DataCabbage, DataSoya, DataLacquerTree, DataTea, DataSilkworm, DataMillet, DataRice,
         DataCrop, DataPlantInfo, DataSceneRes, DataCityBuildDebuff, DataSeason, DataWonders, DataBeginTodayService,
         DataRegionInfo>(files, {});
#define LIST(KIND, ...) List<Data##KIND##Service>(files, {});
    SERVICES(LIST)
#undef LIST
    List<DataEnvironmentalIndex, DataRegionEnvironment, DataRaceline, DataWaterWay, DataBridge, DataBridgeWay, DataWay,
         DataHillWall, DataCityWall, DataCitys, DataTrade, DataAlliance, DataAid, DataGiveCityGift, CityInvData,
         soldier_list_resp, StrongholdInfo, DataChapter, DataGarrisons, UnansweredRequests, GiftsInBag, EnvoyAnswers>(
        files, {});
    return files;
}

/// In a player's folder: the names of the records that were written there, a line each.
constexpr auto written = "written";

bool WasWritten(const std::filesystem::path& record)
{
    const std::string names = Files::Read(record.parent_path() / written).value_or("");
    return ("\n" + names).find("\n" + record.filename().string() + "\n") != std::string::npos;
}

/// What is gone is put there empty, and so is damaged like any other.
void PutLostBack(const std::filesystem::path& folder)
{
    const auto putBack = [](const std::filesystem::path& file)
    {
        if (Files::IsMissing(file) && !Files::WasSetAside(file)) Files::Write(file, {});
    };
    for (const SavedFile& file : SavedFiles())
        if (file.folder.empty() && WasWritten(folder / file.name)) putBack(folder / file.name);
    if (!Files::IsMissing(folder / "DataSeason")) putBack(folder / "MapData/City/BuildsFile.map"); // saved together
}

/// Whether the folder has that record of a player. Throws when it is damaged.
bool IsIn(const std::filesystem::path& folder, const SavedFile& file)
{
    const auto content = file.folder.empty() ? ZSaveHandle::Open(folder / file.name) : std::nullopt;
    if (content && !content->Unpack(file.name, file.object(*file.create()), *file.type))
        throw std::runtime_error((folder / file.name).string() + " holds something else");
    return content.has_value();
}
} // namespace

std::span<const SavedFile> SavedFiles()
{
    static const std::vector<SavedFile> files = ListAll();
    return files;
}

const SavedFile& SavedFileOf(const Save_File& record)
{
    for (const SavedFile& file : SavedFiles())
        if (*file.cls == typeid(record)) return file;
    throw std::logic_error(std::string(typeid(record).name()) + " is not listed among the saved files");
}

void NoteWritten(const std::filesystem::path& record)
{
    if (WasWritten(record)) return;
    const std::filesystem::path names = record.parent_path() / written;
    Files::WriteLater(names, Files::Read(names).value_or("") + record.filename().string() + "\n");
}

void LookThrough(const std::string& player)
{
    const std::filesystem::path folder = Platform::Get().writableFolder / player;
    PutLostBack(folder);
    std::vector<const SavedFile*> damaged;
    for (const SavedFile& file : SavedFiles()) try
        {
            if (IsIn(folder, file)) NoteWritten(folder / file.name); // an older version may have written it
        }
        catch (const BytesSerialize::NewerData& failure)
        {
            Failures::Report(fmt::format("{} is a newer version's: {}", file.name, failure.what()));
            Save_File::isReadOnly = true;
            return;
        }
        catch (const std::exception&)
        {
            damaged.push_back(&file);
        }
    for (const SavedFile* file : damaged) file->create()->ReadFile(player);
}

void CheckPlayerFolder(const std::filesystem::path& folder)
{
    bool hasRecords = false;
    for (const SavedFile& file : SavedFiles())
        if (IsIn(folder, file))
            hasRecords = true;
        else if (file.folder.empty() && !Files::IsMissing(folder / file.name))
            throw std::runtime_error((folder / file.name).string() + " can't be read");
    if (!hasRecords) throw std::runtime_error(folder.string() + " holds no records");
    if (checkMapFolder) checkMapFolder(folder / "MapData");
}
