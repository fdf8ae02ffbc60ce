#include "save/BataManager.h"

#include "engine/files/Files.h"
#include "engine/Guarded.h"
#include "engine/Platform.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/ZTipsManger.h"
#include "save/CosManager.h"

#include <algorithm>

namespace
{
constexpr float moment = 0.3f; // seconds

std::vector<std::string> tips; // that wait for a scene

float TellOfTrouble(Timer_Logic&)
{
    if (!ZLoadSceneManager::Instance().isEnter) return 1;
    if (const std::string reason = Files::TakeFailure(); !reason.empty())
    {
        Debuge::LogError("存档写入失败：" + reason);
        tips.push_back("存档写入失败，请检查磁盘空间和文件夹权限");
    }
    for (const std::filesystem::path& file : Save_File::TakeDamagedFiles())
        tips.push_back("存档已损坏，另存为" + file.filename().string());
    for (std::string& tip : std::exchange(tips, {})) ZTipsManger::ShowTips(std::move(tip), true);
    return 1;
}
} // namespace

void BataManager::OnInit()
{
    CosManager::isquit = false;
    mMsgMesh.RegTimer(TellOfTrouble, 1);
}

void BataManager::Tell(std::string tip) { tips.push_back(std::move(tip)); }

void BataManager::AddSaves(Save_File& save)
{
    auto& records = Instance().TimingSaves;
    if (CosManager::isquit || std::find(records.begin(), records.end(), &save) != records.end()) return;
    records.push_back(&save);
    PlayerManager::Send("HandleSaveBtnEvent", {true});
}

void BataManager::SaveNow(Save_File& save)
{
    if (!CosManager::isquit) save.SaveFile();
}

void BataManager::BeginSaveData()
{
    if (CosManager::isquit) return;
    Debuge::LogError("保存");
    mMsgMesh.RegTimer(
        [this](Timer_Logic&)
        {
            SaveRecords();
            return -1.0f;
        },
        moment);
    SaveMap();
}

void BataManager::SaveDataImmediate()
{
    if (CosManager::isquit) return;
    Debuge::LogError("保存" + std::to_string(TimingSaves.size()));
    SaveRecords();
    SaveMap();
}

void BataManager::SaveAndWait()
{
    SaveDataImmediate();
    Files::Settle(Platform::Get().writableFolder);
}

void BataManager::SaveRecords()
{
    if (CosManager::isquit) return;
    for (const Handle<Save_File>& record : std::exchange(TimingSaves, {}))
        if (Save_File* file = record.Get())
        {
            const std::string name = file->GetLocalPath().filename().string();
            Debuge::LogError("保存Name=" + name);
            Guarded(name, [&] { file->SaveFile(); });
        }
}

void BataManager::SaveMap()
{
    if (std::exchange(isBuildSave, false) && SaveBuilds) Guarded("保存", SaveBuilds);
    if (SaveMapData) Guarded("保存", SaveMapData);
    PlayerManager::Send("HandleSaveBtnEvent", {false});
}
