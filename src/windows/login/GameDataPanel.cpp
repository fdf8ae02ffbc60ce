#include "audio/ZTAudio.h"
#include "city/buildings/Price.h"
#include "city/economy/SoldierRolls.h"
#include "common/device/FilesAndDevice.h"
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "common/ServerTexts.h"
#include "config/DataManager.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ShopTables.h"
#include "engine/EnumName.h"
#include "engine/input/Input.h"
#include "engine/time/Time.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "framework/window/HotfixComponent.h"
#include "framework/window/SceneManager.h"
#include "framework/window/WindowStack.h"
#include "framework/ZEngine.h"
#include "net/dispatch/MessageManage.h"
#include "net/ErrorCode.h"
#include "protocol/C2F_SendCityWarClearData.h"
#include "protocol/C2F_SendCityWarSoldier.h"
#include "protocol/C2G_LoginGate.h"
#include "protocol/C2R_AddMillItem.h"
#include "protocol/C2R_Heartbeat.h"
#include "protocol/G2C_SendShowTips.h"
#include "records/online/CityManage.h"
#include "records/saves/Buildings.h"
#include "save/HotManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "save/Unanswered.h"

namespace
{
constexpr const char* waiting = "UIPanel/QPH/WaiPayPanel";
constexpr int32_t startsBuilding = 10013; // in the table of prices

bool IsOnline() { return NetworkComponent::Instance().IsOnline; }
const UserData& Lord() { return CityManage::Instance().mUserData; }

void ChangeOwnGold(int32_t num, bool isGain, const Deed& paid = {})
{
    if (isGain)
        HotManage::Instance().Collect(0, num);
    else
        HotManage::Instance().ConsumeGold(0, num, Purpose::Ordinary, paid);
}

/// The server refuses them when the mill is gone, or he isn't in the union any more: he has back what was cooked.
struct UnionMeals
{
    std::vector<BuildingGoods> ingredients;

    MEMBERS(ingredients)
    void operator()() const {}
    void Refused() const
    {
        for (const auto& [id, num] : ingredients) RoleManager::Instance().SetRoleResData(id, num);
    }
};

struct BuildingPaid
{
    int32_t buildId = 0, gold = 0;
    int64_t barrid = 0; // whose gold

    MEMBERS(buildId, gold, barrid)
    static bool MayRepeat() { return true; }
    void Refused() const { Price::Paid{gold, barrid}.Refused(); }
    void operator()() const
    {
        Price::Paid{gold}();
        BataManager::isBuildSave = true;
        PlayerManager::Send("BeginBuilding", {buildId});
    }
};
} // namespace

/// Shows nothing and stays open for the whole run: logs in on every new connection, keeps the connection alive, and
/// carries out what others ask for by events.
class GameDataPanel final : public HotfixComponent
{
    bool AddResEvent() override
    {
        On("SucceedConnectTCP", &GameDataPanel::LogIn);
        On("ReconnectionNetwork", &GameDataPanel::CoverWhileConnecting);
        On("NetworkError", &GameDataPanel::TellOfLostPress);
        On("HeartbeatEventKey", &GameDataPanel::OnHeartbeat);
        On("G2C_LoginGate", &GameDataPanel::OnHeartbeat); // the gate's heartbeats are no events
        On("KickOffEvent", &GameDataPanel::OnKickedOff);
        On("RoleDataSetEvent", &GameDataPanel::ChangeFigure);
        On("GoldChangeEvent", &GameDataPanel::PayPrice);
        On("GoldResChangeEvent", &GameDataPanel::PayBuilding);
        On("G2C_ChangeRoleData", &GameDataPanel::PayDebts);
        On("BarracksCityEnevt", &GameDataPanel::PayDebts);
        On("UseAddGoldChangeEvent", &GameDataPanel::ChangeGold);
        On("MillUnionYeild", &GameDataPanel::GiveToUnion);
        On("request_support_resp", &GameDataPanel::TellOfSupport);
        On(&GameDataPanel::ShowServerTip);
        On(&GameDataPanel::LoseSoldiers);
        On("ActivateMusicEvent", &GameDataPanel::PlayMusic);
        return true;
    }
    bool AddAction() override
    {
        EachFrame(&GameDataPanel::Watch);
        return true;
    }

    // ---- The connection

    /// A new connection leads to the realm, which names the gate, or to the gate.
    void LogIn()
    {
        MessageManage& connection = MessageManage::Instance();
        Debuge::Log(fmt::format("连接上了TCP {}", EnumName(connection.mServerEnum)));
        if (connection.mServerEnum == ServerType::None)
        {
            connection.mServerEnum = ServerType::Login;
            connection.LogIn(ZCommonFunction::DeviceId, ZCommonFunction::DeviceIdForServers());
        }
        else if (connection.mServerEnum == ServerType::Gate && connection.loginKey != 0)
            ZCommonFunction::Send(C2G_LoginGate{.key = connection.loginKey, .isPC = ZEngine::Instance().playerAgency});
    }

    void Watch()
    {
        // Beginners of one store play without a server.
        if (ZEngine::Instance().gamePlatform == GamePlatform::Taptap && Lord().lv < 6) return;
        if (isCovered && IsOnline()) Uncover();
        if (!IsOnline())
        {
            offlineSeconds += Time::DeltaSeconds();
            if (offlineSeconds > 2)
            {
                offlineSeconds = 0;
                MessageManage::Instance().ReconnectionNetwork();
            }
        }

        const double now = PlayerManager::Instance().realtimeSinceStartup;
        if (now - lastHeartbeat < 3) return;
        lastHeartbeat = now;
        ZCommonFunction::Send(C2R_Heartbeat{});
        double& lastReply = DataManager::Instance().reconnectCountTime;
        if (now - lastReply <= 120) return;
        lastReply = now;
        MessageManage::Instance().CloseNetwork(ServerType::None);
    }

    /// The first attempt often succeeds before the player notices.
    void CoverWhileConnecting()
    {
        auto& windows = SceneManager::Instance();
        const bool isFirst = MessageManage::Instance().reconnectionCount <= 1;
        if (isFirst) isDismissed = false;
        if (isFirst || isDismissed || windows.GetActiveWindos(waiting)) return;
        if (ZEngine::Instance().gameOperation != GameOperation::Network) return;
        isCovered = true;
        if (ZBasePlane* cover = windows.ShowWindos(waiting, WT_NoClose))
            cover->nClosePlaneEvent.Set(this, [this](ZBasePlane&) { isDismissed = std::exchange(isCovered, false); });
    }
    void Uncover()
    {
        isCovered = false;
        SceneManager::Instance().CloseWindos(waiting);
    }
    void OnHeartbeat()
    {
        Uncover();
        MessageManage::Instance().reconnectionCount = 0;
    }
    /// What he asks for while the line is cut never leaves. The game's own requests, such as heartbeats, fail in
    /// silence.
    void TellOfLostPress(const Args& args)
    {
        if (!Input::PointerUp() || args.Get<int32_t>(0) != ErrorCode::ERR_SessionDisposed) return;
        const double now = PlayerManager::Instance().realtimeSinceStartup;
        if (std::exchange(lastLostPress, now) != now) DialogManager::ShowTips(HotManage::closed); // for all it asked
    }
    void OnKickedOff(const Args& why)
    {
        SceneManager::Instance().ShowWindos("UIPanel/QPH/RemoteLoginPanel", WT_NoClose, why);
    }

    // ---- What others ask for

    void ChangeFigure(const Args& args)
    {
        if (!args.Count()) return;
        const auto figure = args.Get<int32_t>(0), num = args.Get<int32_t>(1);
        const bool isMissing = (figure == RoleManager::GoldChange && Lord().gold < -num) ||
                               (figure == RoleManager::CrystalChange && Lord().crystal < -num);
        if (isMissing)
        {
            DialogManager::ShowTips("142");
            return;
        }
        RoleManager::Instance().SetAskedRoleData(figure, num, args.Get<bool>(2));
    }
    void PayPrice(const Args& args)
    {
        if (const auto* price = use_goldAsset::Instance().Find(args.Get<int32_t>(0)))
            ChangeOwnGold(price->gold, args.Get<bool>(1), Price::Paid{price->gold});
    }
    void PayBuilding(const Args& args)
    {
        const auto* building = buildingAsset::Instance().Find(args.Get<int32_t>(0));
        const auto* price = use_goldAsset::Instance().Find(startsBuilding);
        if (!building || !price) return;
        const int64_t city = CityManage::oldBarracksId;
        HotManage::Instance().ConsumeGold(city, price->gold, Purpose::Ordinary,
                                          BuildingPaid{building->ID32(), price->gold, city});
    }
    void ChangeGold(const Args& args)
    {
        Log::Info("埃里克森国要");
        ChangeOwnGold(args.Get<int32_t>(0), args.Get<bool>(1));
    }
    void PayDebts() { HotManage::Instance().PayDebts(); }
    void GiveToUnion(const Args& args)
    {
        const UnionMeals cooked{args.Get<std::vector<BuildingGoods>>(2)};
        if (Lord().unionName.empty()) return cooked.Refused(); // he has just been sent away
        const C2R_AddMillItem meals{.itemId = args.Get<int32_t>(0), .num = args.Get<int32_t>(1)};
        Unanswered::Instance().Ask(std::make_shared<C2R_AddMillItem>(meals), cooked, true);
    }

    // ---- What the server tells

    void TellOfSupport() { DialogManager::ShowTips("1669"); }
    /// A scene that loads would cover it, and close it at its end.
    void ShowServerTip(const G2C_SendShowTips& tip)
    {
        const std::string text = ZCommonFunction::ServerText(tip.content);
        WindowStack::IsActiveWindos(UI_SOLID) ? DialogManager::TellLater(text) : void(DialogManager::ShowTips(text));
    }
    void LoseSoldiers(const C2F_SendCityWarSoldier& news)
    {
        // Each login lists them again until the server has heard that they are struck off, which may be on its way.
        std::vector<int64_t> reported;
        Unanswered::Instance().Each<C2F_SendCityWarClearData>([&](const auto& report)
                                                              { reported.push_back(report.number); });
        for (const auto& lost : news.soldiers)
        {
            // A report without a number, as older servers get it, strikes off the first.
            const auto known = std::ranges::find_if(reported, [&lost](int64_t number)
                                                    { return number == 0 || number == lost.number; });
            if (known != reported.end())
            {
                reported.erase(known);
                continue;
            }
            ZCommonFunction::Report(C2F_SendCityWarClearData{.number = lost.number});
            SoldierRolls::Bury(lost.soldierId, lost.num, SoldierRolls::OutCity);
        }
    }
    void PlayMusic() { ZTAudio::Instance().PlayMusic("Music/China", 0.5f); }

    bool isCovered = false;   // by the window that asks to wait
    bool isDismissed = false; // the player has closed it: he may choose another server, or look at his city
    float offlineSeconds = 0;
    double lastHeartbeat = 0, lastLostPress = 0; // seconds since start-up
};
PANEL(GameDataPanel)
