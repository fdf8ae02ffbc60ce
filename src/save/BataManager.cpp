/*
 * Gathers changed records and writes them out, at once or after a short delay, and tells the
 * player about files in trouble. Records wait in TimingSaves until SaveDataImmediate packs them,
 * and after them the map, inside one Files::Together. The timer that OnInit registers collects
 * what Files and Save_File have to report and turns it into tips, which stay in a list here until
 * a scene has been entered. Batch saves and new entries stop once Save_File::IsQuit() holds.
 */
#include "save/BataManager.h"

#include "common/Questions.h"
#include "common/Texts.h"
#include "engine/files/Files.h"
#include "engine/files/Together.h"
#include "engine/Guarded.h"
#include "engine/Platform.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/SceneManager.h"
#include "framework/window/ZTipsManger.h"
#include "save/archives/Archives.h"
#include "save/Record.h"

#include <algorithm>

namespace
{
constexpr float moment = 0.3f; // seconds

std::vector<std::string> tips; // that wait for a scene
bool hasLost = false;          // a file was damaged; asked about once he is in his city

void OfferArchives()
{
    // The flag stays set until he is in his city. It is then cleared before the search for an
    // archive, so one loss is dealt with once, even when there is nothing to offer.
    if (!hasLost || ZLoadSceneManager::Instance().mCurGameProgress != GP_City) return;
    hasLost = false;
    if (!Archives::Exist()) return;
    HintData::Ask(
        {}, {.describe = ZCommonFunction::TranslationString("存档已损坏，是否读取以前保存的城市"),
             .mConfirm = [] { SceneManager::Instance().ShowWindos("UIPanel/QPH/ArchivePanel", WT_Normal, {true}); }});
}

float TellOfTrouble(Timer_Logic&)
{
    if (Save_File::isReadOnly)
        PlayerManager::Send("KickOffEvent", {ZCommonFunction::TranslationString("存档来自更新的版本")});
    // Returning before the Take calls leaves the reports where they are until a tip can be shown.
    if (!ZLoadSceneManager::Instance().isEnter) return 1;
    if (const std::string reason = Files::TakeFailure(); !reason.empty())
    {
        Debuge::LogError("存档写入失败：" + reason);
        // His saves are complete when only a picture couldn't be stored, which is fetched again.
        if (Files::Holds(Platform::Get().writableFolder / PlayerSlot::GetSaveUid()))
            BataManager::Tell("存档写入失败，请检查磁盘空间和文件夹权限");
    }
    for (const std::filesystem::path& file : Files::TakeSetAside())
    {
        BataManager::Tell("存档已损坏，另存为{0}", {file.filename().string()});
        hasLost = true;
    }
    // Comes after the loop above, so a loss found in this very round can be offered at once.
    OfferArchives();
    for (const std::filesystem::path& file : Save_File::TakeUnreadableFiles())
        BataManager::Tell("存档{0}暂时无法读取，文件没有改动。请重新启动游戏", {file.filename().string()});
    // The list is emptied first: a Tell during the loop fills a new list and doesn't disturb the
    // one being walked.
    for (std::string& tip : std::exchange(tips, {})) ZTipsManger::ShowTips(std::move(tip), true);
    return 1;
}
} // namespace

void BataManager::OnInit()
{
    PlayerSlot::Resume();
    mMsgMesh.RegTimer(TellOfTrouble, 1);
}

void BataManager::Tell(std::string_view key, const Args& values)
{
    // One cause, such as a folder without rights, can hit every file.
    constexpr size_t mostAtOnce = 5;
    // What exceeds the limit is dropped, not postponed: of eight tips told between two rounds, the
    // first five are shown.
    if (tips.size() < mostAtOnce) tips.push_back(ZCommonFunction::TranslationString(key, values));
}

void BataManager::AddSaves(Save_File& save)
{
    auto& records = Instance().TimingSaves;
    if (Save_File::IsQuit() || std::find(records.begin(), records.end(), &save) != records.end()) return;
    records.push_back(&save);
    PlayerManager::Send("HandleSaveBtnEvent", {true});
}

void BataManager::SaveNow(Save_File& save) { Instance().Save(save); }

void BataManager::Save(Save_File& record)
{
    const std::string name = record.GetLocalPath().filename().string();
    if (Guarded(name, [&] { record.SaveFile(); }))
    {
        // Forgetting the name lets a later failure of the same file be told again.
        unpackable.erase(name);
        return;
    }
    // SaveRecords has already swapped TimingSaves for an empty list when it calls this, so the
    // record lands in the next batch and isn't tried again in the same loop.
    AddSaves(record);
    if (unpackable.insert(name).second) Tell("存档{0}无法保存，文件保持上次的内容", {name});
}

void BataManager::BeginSaveData()
{
    if (Save_File::IsQuit()) return;
    Debuge::LogError("保存");
    mMsgMesh.RegTimer(Timer_Logic::Once([this] { SaveDataImmediate(); }), moment);
}

void BataManager::SaveDataImmediate()
{
    if (Save_File::IsQuit()) return;
    Debuge::LogError("保存" + std::to_string(TimingSaves.size()));
    // After a crash the city is as it was at one moment: no building without its price, nothing paid for no building.
    const Files::Together together(Platform::Get().writableFolder);
    SaveRecords();
    SaveMap();
}

void BataManager::SaveAndWait()
{
    SaveDataImmediate();
    // The Files::Together of SaveDataImmediate has ended by now, so the wait covers the whole
    // group.
    Files::Settle(Platform::Get().writableFolder);
}

void BataManager::SaveRecords()
{
    if (Save_File::IsQuit()) return;
    for (const Handle<Save_File>& record : std::exchange(TimingSaves, {}))
        if (Save_File* file = record.Get())
        {
            Debuge::Log("保存Name=" + file->GetLocalPath().filename().string());
            Save(*file);
        }
}

void BataManager::SaveMap()
{
    // Each writer has its own Guarded, so a failure in the buildings doesn't keep the rest of the
    // map from being saved.
    if (std::exchange(isBuildSave, false) && SaveBuilds) Guarded("保存", SaveBuilds);
    if (SaveMapData) Guarded("保存", SaveMapData);
    PlayerManager::Send("HandleSaveBtnEvent", {false});
}
