/*
 * Saves the player's city to the device or to the cloud and brings it back, asking the server
 * before either. A local read goes through ReadLocal and CopyArchiveDir; a cloud read goes through
 * FindInCloud, AskToReplace and Download, whose outcome arrives as events in OnCloudArchive and
 * OnRestored. Success ends in Quit, which ends the game; failure ends in Uncover, which gives the
 * window back with a message. The window also sends the records as a report, for crystals.
 */
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "engine/Failures.h"
#include "engine/Guarded.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/time/Time.h"
#include "framework/PlayerManager.h"
#include "framework/window/HotfixComponent.h"
#include "protocol/C2F_OpenCloudsArchive.h"
#include "protocol/C2F_ReadData.h"
#include "protocol/C2F_SaveData.h"
#include "records/Amounts.h"
#include "records/online/CityManage.h"
#include "records/saves/SavedFiles.h"
#include "save/archives/Archives.h"
#include "save/archives/CosManager.h"
#include "save/HotManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "save/Unanswered.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/feedback/EffectManager.h"
#include "ui/lists/List.h"
#include "ui/tween/ZTween.h"
#include "windows/Words.h"

namespace
{
// A slot's number is its index in the group plus 1. The server's requests, the folders and
// ArchiveDict go by this number.
constexpr int32_t local = 1, cloud = 2; // the slots
constexpr int32_t reportPrice = 300;    // crystals

UserData& User() { return CityManage::Instance().mUserData; }

// What follows once the crystals for a report are paid. It holds no pointer to the window, which
// may be closed by then.
struct ReportPaid
{
    MEMBERS()
    void operator()() const
    {
        EffectManager::Instance().AddUIFlyQueue(CrystalItem, reportPrice, true);
        // Written out before the upload, so that the report holds the records as they are now.
        BataManager::Instance().SaveDataImmediate();
        const std::string uid = RoleManager::GetSaveUid();
        // For uid 57 the key is "bug/57/2", which AccountLoginPanel fetches when its F_BugToggle
        // is on.
        CosManager::Instance().UploadArchive(uid, {"bug/" + uid + "/2"});
    }
};
} // namespace

/// Keeps a copy of the player's city on the device and one in the cloud, and brings them back. Afterwards the game
/// ends, and the next start finds the other records. May take whether his records were damaged: see Archives::Return.
class ArchivePanel final : public HotfixComponent
{
    struct Slot final : Row
    {
        Control<SceneObject> S_HaveObj{this, "S_HaveObj"};
        Control<ZCText> S_Name{this, "S_Name"};
        Control<ZCText> S_Time{this, "S_Time"};
        Control<ZCText> S_Leve{this, "S_Leve"};
        Control<ZCommonBt> S_NewButton{this, "S_NewButton", &ArchivePanel::AskToUnlock};
        Control<ZCommonBt> S_SaveButton{this, "S_SaveButton", &ArchivePanel::Save};
        Control<ZCommonBt> S_ReadButton{this, "S_ReadButton", &ArchivePanel::AskToRead};
    };
    Children<Slot> mGroup{this, "F_Content", &ArchivePanel::LoadArchiveItems};
    Control<ZCommonBt> mBugZCommonBt{this, "F_BugButton", &ArchivePanel::AskToReport};
    Control<SceneObject> F_DoTypeText{this, "F_DoTypeText"}; // warns that the game will end
    Control<SceneObject> F_HintImage{this, "F_HintImage"};   // covers the window while an archive is read
    Control<ZCommonBt> F_CloButton{this, "F_CloButton", &ArchivePanel::Close};
    Control<ZCommonBt> mBack{this, "F_Back", &ArchivePanel::Close};
    Control<ZCommonBt> mBackBtn{this, "F_BackBtn", &ArchivePanel::Close};

    bool OnInit(const Args& args) override
    {
        // Opened without an argument, the window takes the records to be undamaged.
        wasDamaged = args.Get<bool>(0, false);
        return true;
    }
    bool AddResEvent() override
    {
        On("F2C_OpenCloudsArchive", &ArchivePanel::OnUnlocked);
        On("CosReadDataState", &ArchivePanel::OnCloudArchive);
        On("ReadCloudEvent", &ArchivePanel::OnRestored);
        On("SaveCloudEvent", &ArchivePanel::LoadData);
        return true;
    }
    bool AddAction() override
    {
        ZTween::ZOScale(*F_DoTypeText, {1.2f, 1.2f}).SetDuration(0.5f).SetEaseMode(PM_EaseOutBack).SetMode(TM_YoYo, 2);
        BataManager::Instance().SaveDataImmediate();
        LoadData();
        return true;
    }
    /// Without this window nobody would end the game, which would go on without saving.
    void Clear() override
    {
        // The routine in Download uses this window, so it must not go on after it.
        download.Stop();
        if (hasRestored) Platform::Get().quitAsked = true;
    }

    // ---- The slots

    void LoadData() { mGroup->Refurbish(2); }
    void LoadArchiveItems(int32_t index, Slot& slot)
    {
        slot.S_SaveButton->setName(Words::Say("1242"));
        slot.S_ReadButton->setName(Words::Say("1241"));
        const int32_t pos = index + 1;
        // The local slot is open to everyone; the cloud slot has to be unlocked first.
        const bool isOpen = pos == local || User().IsCloudsArchive;
        slot.S_NewButton.SetActive(!isOpen);
        slot.S_HaveObj.SetActive(isOpen);
        ArchiveRecord& archives = RoleManager::Instance().mArchiveDataList;
        // Mind the sense of IsNew: New runs when it answers false.
        if (isOpen && !archives.IsNew(pos)) archives.New(pos);
        // The cloud slot shows fixed words. Whether it holds a copy is found out in FindInCloud,
        // when the player asks to read it.
        if (pos == cloud)
        {
            slot.S_NewButton->setName(Words::Say("1380"));
            slot.S_Name->SetText(Words::Say("1380"));
            slot.S_Leve->SetText(Words::Say("将数据保存在线上平台"));
            slot.S_Time->SetText(Words::Say("可将游戏数据存储在云端，避免误删游戏找不回"));
            return;
        }
        const ArchiveDataList::Archive archive = Archives::ListIn(Archives::Folder(pos)).ArchiveDict[pos];
        // A time below 1 means that no copy was saved here, so there is nothing to describe or to
        // read.
        const bool isUsed = archive.time >= 1;
        slot.S_Time.SetActive(isUsed);
        slot.S_Leve.SetActive(isUsed);
        slot.S_ReadButton.SetActive(isUsed);
        slot.S_Name->SetText(Words::Say("1171") + std::to_string(pos));
        slot.S_Time->SetText(Words::Labelled("1244", ZCommonFunction::StampToTimesFormats(archive.time)));
        slot.S_Leve->SetText(fmt::format("Lv.{}  {}", archive.lv, Words::Say("1958")));
    }
    void AskToUnlock(int32_t)
    {
        // Level 4 gets the tip, level 5 the question. The slot opens later, when the server's
        // answer brings OnUnlocked.
        if (User().lv < 5)
            DialogManager::ShowTips("5级后开放");
        else
            HintData::Ask(this, {.hint = Words::Say("云端存档"),
                                 .describe = Words::Say("解锁云端存档需要花费30点数，确定吗?解锁后永久有效"),
                                 .mConfirm = [] { ZCommonFunction::Send(C2F_OpenCloudsArchive{}); }});
    }
    void OnUnlocked()
    {
        Log::Info("解锁成功");
        LoadData();
    }

    // ---- Saving: the server is asked first

    void Save(int32_t index)
    {
        const int32_t pos = index + 1;
        // Holds pos but not this window, and Send gets no owner below, so a save goes ahead even
        // if the window closes before the answer. That is why SaveHere and Upload are static.
        const auto save = [pos](const F2C_SaveData& reply)
        {
            Log::Info("请求保存");
            if (reply.error != 0) return;
            pos == cloud ? Upload(reply) : SaveHere();
        };
        ZCommonFunction::Send(C2F_SaveData{.pos = pos}, {}, save);
    }
    static void SaveHere()
    {
        // Tested before Store, which would put this city in place of the other player's.
        if (Archives::IsForeign(local))
        {
            DialogManager::ShowTips("另一位玩家的城市在这个位置，不能存档");
            return;
        }
        // A failure in Store comes back as false, so the player gets a tip and the layout below
        // isn't sent.
        const bool isDone = Guarded("the archive", [] { Archives::Store(local); });
        DialogManager::ShowTips(isDone ? "1170" : "存档失败");
        if (isDone) ShowToVisitors();
        PlayerManager::Send("SaveCloudEvent"); // he may have opened the window again
    }
    static void Upload(const F2C_SaveData& reply)
    {
        // The entry for the cloud slot is renewed and written out before the upload, so that the
        // copy carries its own time. AskToReplace shows that time when the copy is to be read.
        RoleManager::Instance().mArchiveDataList.Save(cloud);
        BataManager::Instance().SaveDataImmediate();
        const std::string uid = RoleManager::GetSaveUid();
        CosManager::Instance().UploadArchive(uid, {uid + "/2", reply.secretId, reply.secretKey});
        ShowToVisitors();
    }
    // Sends the layout of the buildings as an object of its own, apart from the archive. A missing
    // file is logged and doesn't undo the save.
    static void ShowToVisitors()
    {
        const auto layout = Archives::SaveFolder() / "MapData/City/BuildsFile.map";
        if (std::filesystem::exists(layout))
            CosManager::Instance().CosUpload({"sys/" + RoleManager::GetSaveUid() + "/BuildsFile.map"}, layout);
        else
            Log::Info("没找到BuildsFile.map");
    }

    // ---- Bringing back

    void AskToRead(int32_t index)
    {
        // The two slots ask in opposite orders. The cloud can't be searched without the keys in
        // the server's reply, so the request comes before the question. The local copy is at hand,
        // so the player is asked first and the server afterwards, in ReadLocal.
        if (index + 1 == cloud)
            RequestRead(cloud, [this](const F2C_ReadData& reply) { StartCoroutine(FindInCloud(reply)); });
        else if (!std::filesystem::exists(Archives::Folder(local)))
            DialogManager::ShowTips("1248");
        else
            AskToReplace(Words::Say("1171") + std::to_string(local), local, Archives::ListIn(Archives::Folder(local)),
                         [this] { ReadLocal(); });
    }
    // The reply is taken by value: a coroutine goes on after its caller has returned, when a
    // reference would point to nothing.
    Routine FindInCloud(F2C_ReadData reply)
    {
        const std::string uid = RoleManager::GetSaveUid();
        const CloudObject archive{uid + "/2", reply.secretId, reply.secretKey};
        ArchiveDataList saved;
        F_HintImage.SetActive(true);
        try
        {
            co_await CosManager::Instance().ReadList(uid, archive, saved);
        }
        catch (const CloudStore::Failure&)
        {
            co_return Uncover("没有存档");
        }
        // The cover comes off so that the player can answer, and goes on again when he confirms.
        F_HintImage.SetActive(false);
        AskToReplace(Words::Say("1380"), cloud, std::move(saved),
                     [this, uid, archive]
                     {
                         F_HintImage.SetActive(true);
                         StartCoroutine(Download(uid, archive));
                     });
    }
    void AskToReplace(const std::string& name, int32_t pos, ArchiveDataList archive, std::function<void()> read)
    {
        const std::string time = ZCommonFunction::StampToTimesFormats(archive.ArchiveDict[pos].time);
        std::string question = Words::Say("1246", {name, time});
        question += "\n" + Words::Say("之后交出的货物和花掉的金币不会回来，之后得到的金币不会再付一次。");
        HintData::Ask(this, {.hint = Words::Say("1245"), .describe = question, .mConfirm = std::move(read)});
    }
    /// What is on its way would come to the older city, which hasn't asked for it.
    static Routine AwaitAnswers()
    {
        // Waits for at most 30 seconds.
        const double limit = Time::RealSeconds() + 30;
        co_await Until([&] { return !Unanswered::Instance().Awaits() || Time::RealSeconds() > limit; });
        // The wait ends for either reason, so this second look tells an answer from a timeout. The
        // exception keeps the callers from reaching Restore or Return, and the present city stays.
        if (Unanswered::Instance().Awaits()) throw std::runtime_error("the server doesn't answer");
    }
    void ReadLocal()
    {
        RequestRead(local,
                    [this](const F2C_ReadData&)
                    {
                        F_HintImage.SetActive(true);
                        StartCoroutine(CopyArchiveDir());
                    });
    }
    void RequestRead(int32_t pos, std::function<void(const F2C_ReadData&)> read)
    {
        // Bound to this window, unlike the request in Save, because read uses it. After a refusal
        // nothing more happens; both callers put up the cover inside read, so the window is still
        // free.
        const auto hear = [read = std::move(read)](const F2C_ReadData& reply)
        {
            Log::Info("请求读取");
            if (reply.error == 0) read(reply);
        };
        ZCommonFunction::Send(C2F_ReadData{.pos = pos}, this, hear);
    }
    Routine CopyArchiveDir()
    {
        co_await Seconds(1);
        try
        {
            // Both checks stand before Restore, so a failure in either leaves the city as it was.
            // Thrown inside the try, this one is reported and uncovers the window like the others.
            if (Archives::IsForeign(local)) throw std::runtime_error("it is another player's");
            co_await AwaitAnswers();
            Archives::Restore(local, wasDamaged);
            Quit();
        }
        catch (const std::exception& failure)
        {
            Failures::Report(fmt::format("the archive: {}", failure.what()));
            Uncover("读档失败，城市没有改变");
        }
    }
    Routine Download(std::string uid, CloudObject archive)
    {
        constexpr double patience = 120; // seconds
        // Receives the downloaded copy. Return comes after the wait, so no answer meant for the
        // present city is still due when the older one takes its place.
        const auto take = [this](std::filesystem::path copy) -> Routine
        {
            co_await AwaitAnswers();
            Archives::Return(copy, cloud, wasDamaged);
        };
        download = CosManager::Instance().DownloadFile(uid, archive, take);
        const double limit = Time::RealSeconds() + patience;
        // Waits for the end of the download or for 120 seconds. Success and failure are told by
        // the events, so just the timeout is left to handle here.
        co_await Until([this, limit] { return !download.IsRunning() || Time::RealSeconds() > limit; });
        // Uncover also stops the download; otherwise a late copy could replace the city after the
        // player was told there is none.
        if (download.IsRunning()) Uncover("没有存档");
    }
    void OnCloudArchive(const Args& isThere)
    {
        if (isThere.Get<int32_t>(0) == 0) Uncover("没有存档");
    }
    void OnRestored(const Args& failure)
    {
        // An argument means failure; an event without arguments means that the city has been
        // replaced.
        if (failure.Count())
            Uncover("读档失败，城市没有改变");
        else
            Quit();
    }
    // The way back from a failed read. The local read comes here too, though it starts no
    // download.
    void Uncover(const char* why)
    {
        download.Stop();
        F_HintImage.SetActive(false);
        DialogManager::ShowTips(why);
    }
    void Quit()
    {
        Log::Info("退出");
        // Remembered so that Clear asks for the end of the game as well when this window closes.
        hasRestored = true;
        Platform::Get().quitAsked = true;
    }

    // ---- Sending the records to the makers of the game

    void AskToReport()
    {
        HintData::Ask(this, {.hint = Words::Say("上传BUG"),
                             .describe = Words::Say("此为bug数据上传，没有事先与作者沟通不要上传"),
                             .mConfirm = PayForReport,
                             .crystal = reportPrice});
    }
    // Runs after the player has confirmed, so the crystals are counted as they stand then: 299
    // gets the tip, 300 pays. ReportPaid does the sending.
    static void PayForReport()
    {
        if (User().crystal >= reportPrice)
            HotManage::Instance().ConsumeCrystal(reportPrice, Purpose::Report, ReportPaid{});
        else
            DialogManager::ShowTips("水晶不足");
    }

    void Close() { CloseMySelf(); }

    RunningRoutine download;
    // wasDamaged is handed on to Restore and Return; hasRestored is set in Quit and read in Clear.
    bool wasDamaged = false, hasRestored = false;
};
PANEL(ArchivePanel)
