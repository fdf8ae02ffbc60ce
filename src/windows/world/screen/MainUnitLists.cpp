#include "config/tables/ItemTables.h"
#include "config/tables/UnitTables.h"
#include "framework/PlayerManager.h"
#include "framework/ZEngine.h"
#include "protocol/C2F_CityDefenseSetting.h"
#include "protocol/C2F_HeroInSituRemain.h"
#include "protocol/C2F_MerchantDepart.h"
#include "protocol/C2F_MomentBackCity.h"
#include "protocol/C2F_OrientationHeroPos.h"
#include "protocol/C2F_RecallHero.h"
#include "protocol/C2G_RequestEnterBattleground.h"
#include "ui/blocks/HeroRow.h"
#include "ui/blocks/TabRow.h"
#include "windows/world/MapWindows.h"
#include "windows/world/screen/UnitStatus.h"

namespace MapWindows
{
/// The block of the main screen that lists the player's cities, heroes, bishops, merchants and war beasts,
/// each with a menu of orders.
class MainUnitLists final : public HotfixComponent
{
    Control<SceneObject> F_RoleObjImage{this, "F_RoleObjImage"};
    Control<ZCommonBt> F_RoleOpenButton{this, "F_RoleOpenButton", &MainUnitLists::Unfold};
    Control<ZCommonBt> F_RoleCloseButton{this, "F_RoleCloseButton", &MainUnitLists::Fold};
    Control<TabRow> F_HeroTypeBtnObj{this, "F_HeroTypeBtnObj", &MainUnitLists::LoadRoleItem};
    List<HeroRow> F_RoleItem{this, "F_RoleItem", &MainUnitLists::ShowUnit, &MainUnitLists::OpenMenu};

    struct Unit
    {
        std::string picture, name;
        int32_t quality = 1, lv = 0;
        std::function<std::string()> status;
        std::function<std::vector<Action>()> orders;
        int64_t id = 0; // for the medicines that work on him
    };

    bool AddResEvent() override
    {
        for (const char* event :
             {" S2C_SLGAddHeroHpMp", "F2C_WarBeastFangSeng", "W2C_InformMerchantData", " UpdateRoleItemEvent",
              "W2C_InformBishopData", "ChangeHeadIconUIEvent", "F2C_InformWarBeastData", "UpdatePlayerHeroState",
              "F2C_DismissalMerchant", "F2C_DismissalBishop", " F2C_DismissalHero"})
            On(event, &MainUnitLists::LoadRoleItem);
        On("ShowHeroListEvent", &MainUnitLists::ShowHeroes);
        return true;
    }

    bool AddAction() override { return F_HeroTypeBtnObj->Select(1), true; }

    void Fold()
    {
        F_RoleObjImage.SetActive(false);
        F_RoleOpenButton.SetActive(true);
    }
    void Unfold()
    {
        F_RoleObjImage.SetActive(true);
        F_RoleOpenButton.SetActive(false);
        LoadRoleItem();
    }
    void ShowHeroes()
    {
        F_HeroTypeBtnObj->Select(1);
        Unfold();
    }

    void LoadRoleItem()
    {
        if (!F_RoleObjImage->IsActiveSelf()) return;
        const CityManage& city = CityManage::Instance();
        units.clear();
        switch (F_HeroTypeBtnObj->Index())
        {
        case 0:
            AddCity({.x = Me().x, .y = Me().y, .cityName = Me().cityName});
            for (const auto& camp : city.mInformBarracksList.cityList) AddCity(camp);
            break;
        case 1:
            return ListPeople(city.mHeroInfoList);
        case 2:
            return ListPeople(city.mBishopDBInfoList);
        case 3:
            return ListPeople(city.mMerchantInfoList);
        default:
            for (const auto& beast : ByQuality(city.mWarBeastList)) AddBeast(*beast);
        }
        F_RoleItem->Refurbish(static_cast<int32_t>(units.size()));
    }

    void ListPeople(const auto& records)
    {
        for (const auto& who : ByQuality(records))
            units.push_back({HeroRow::PortraitOf(who->proId), who->name, who->quality, who->lv, [who]
                             { return UnitStatus::Of(*who); }, [this, who] { return this->OrdersFor(who); }, who->id});
        F_RoleItem->Refurbish(static_cast<int32_t>(units.size()));
    }

    void ShowUnit(int32_t index, HeroRow& row)
    {
        const Unit& unit = units[index];
        const std::string status = unit.status();
        row.Show(unit.picture, unit.name, unit.quality, unit.lv).SetNote(status.substr(0, status.find('\n')));
        row.Object().Find("Level")->SetActive(unit.lv > 0);
        SetHint(this, *row.Object().Get<ZCommonBt>(),
                [unit] { return Say("状态：") + unit.status() + EffectsOn(unit.id); });
    }

    static std::string EffectsOn(int64_t id)
    {
        static constexpr const char* kinds[] = {"拦截保护", "逃脱遁书", "调兵"};
        std::string lines;
        for (const auto& effect : CityManage::Instance().GetHeroMedicineList(id))
            if (const int64_t left = effect->endTime - ZCommonFunction::GetNetworkMillisecond(); id != 0 && left > 0)
                lines += "\n" +
                         Say(effect->type >= 1 && effect->type <= 3
                                 ? kinds[effect->type - 1]
                                 : DB_ITEMDBAsset::Instance().GetProperty(effect->itemId).att_desc) +
                         " " + Duration(left / 1000);
        return lines;
    }

    void OpenMenu(int32_t index)
    {
        const ZEngine& game = ZEngine::Instance();
        const int32_t kind = F_HeroTypeBtnObj->Index();
        const bool isNovice = game.gameOperation == GameOperation::Alone && Me().lv < 10;
        if (isNovice && (kind == 0 || (kind == 1 && static_cast<int32_t>(game.gamePlatform) == 2))) return;
        ShowMenu(this, units[index].orders());
    }

    template <class Request>
    static std::function<void()> Sending(Request request)
    {
        return [request] { ZCommonFunction::Send(request); };
    }

    std::vector<Action> OrdersFor(const std::shared_ptr<HeroInfo>& hero)
    {
        using enum HeroState;
        const int64_t id = hero->id;
        const auto is = [&](std::initializer_list<HeroState> states)
        { return std::ranges::count(states, HeroState{hero->state}) > 0; };
        const std::function<void()> leaveBarracks = [id] { March(MarchType::BarracksMoveCity, id, Me().x, Me().y); };
        return {
            {"查看英雄", [id] { SceneManager::Instance().ShowWindos("UIPanel/QPH/HeroAttInfoPanel", {id}); }},
            {"定位英雄", Sending(C2F_OrientationHeroPos{.heroId = id}), true, !is({ArenaQueueUp, Arena})},
            {"就地驻扎", Sending(C2F_HeroInSituRemain{.heroId = id}), true, is({Moveing})},
            {"召回英雄", is({AtBarracks}) ? leaveBarracks : Sending(C2F_RecallHero{.heroId = id}), true,
             is({OutCityIdle, MassNestBoss, HelpCityDefence, AtBarracks})},
            {"重新编队", [hero] { SceneManager::Instance().ShowWindos("UIPanel/QPH/AssignedSoldierPanel", {hero}); }},
            {is({CityDefence}) ? "解除驻防" : "设置驻防",
             Sending(C2F_CityDefenseSetting{.heroId = id, .state = is({CityDefence})}), true,
             is({InCityIdle, CityDefence})},
            {"立即回城",
             [this, id]
             {
                 WithItem(this, kHomecoming,
                          [id] { ZCommonFunction::Send(C2F_MomentBackCity{.heroId = id}), CloseAll(); });
             },
             true,
             is({OutCityIdle, MassAttackMiracle, MassDefenseMiracle, MassAttackMiracleTower, MassDefenseMiracleTower,
                 MassNestBoss, HelpCityDefence})},
            {"进入战斗", Sending(C2G_RequestEnterBattleground{.heroId = id}), true,
             is({Arena, AttMon, AttackMiracle, DefenseMiracle, AttackMiracleTower, DefenseMiracleTower, NestBoss,
                 Intercept, Plunder, DePlunder, Battlegroundwaring, Challenge, GloryDoorWaring})},
        };
    }

    static std::vector<Action> OrdersFor(const std::shared_ptr<ZModel::BishopData>& bishop)
    {
        return {{"查看主教", [bishop] { Open("UIPanel/QPH/BishopInfoPanel", {bishop}); }},
                {"定位主教",
                 [bishop] { bishop->curY != 0 ? GoToCell(bishop->curX, bishop->curY) : GoToCell(Me().x, Me().y); }},
                {"召回主教", Sending(C2F_MerchantDepart{.mid = bishop->id, .type = 1})}};
    }

    static std::vector<Action> OrdersFor(const std::shared_ptr<ZModel::MerchantData>& merchant)
    {
        return {{"查看商人", [merchant] { Open("UIPanel/QPH/MerchantInfoPanel", {merchant}); }},
                {"定位商人", Sending(C2F_OrientationHeroPos{.heroId = merchant->id, .state = 1})},
                {"召回商人", Sending(C2F_MerchantDepart{.mid = merchant->id})}};
    }

    /// The main one has id 0.
    void AddCity(const ZModel::BarracksCity& city)
    {
        const int64_t id = city.id;
        const std::vector<Action> orders = {
            {"查看",
             [id] { CityManage::currBarracksId = id, PlayerManager::MoveToScene(id != 0 ? GP_Barracks : GP_City); }},
            {"定位", [city] { GoToCell(city.x, city.y); }},
            {"改名",
             [this, id] { WithItem(this, kCityRenaming, [id] { Open("UIPanel/QPH/HeroRenamePanel", {5, id}); }); }}};
        units.push_back({id != 0 ? "building/camp-infantry" : "town/3", city.cityName, 1, 0,
                         [city] { return CellText(city.x, city.y); }, [orders] { return orders; }});
    }

    void AddBeast(const WarBeast& beast)
    {
        const Action inspect{"查看战兽", [id = beast.id]
                             { SceneManager::Instance().ShowWindos("UIPanel/QPH/WarBeastInfoPanel", {id}); }};
        units.push_back({"UI2/Item/" + Number(Battle_BeastAsset::Instance().GetProperty(beast.proId).icon), beast.name,
                         beast.quality, beast.lv, [health = fmt::format("HP:{}/{}", beast.curHp, beast.totalHp)]
                         { return health; }, [inspect] { return std::vector{inspect}; }, beast.id});
    }

    std::vector<Unit> units;
};
PANEL(MainUnitLists)
} // namespace MapWindows
