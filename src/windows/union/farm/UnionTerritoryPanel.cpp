/*
 * Runs the screen over the union's land and routes its events. AddAction opens the shared blocks
 * and draws the first figures; after that a new union record redraws the flag and texts, and the
 * people resource redraws the head count. Harvest events are unpacked here and passed on to the
 * harvests member, while the event for a union hall opens one of two windows. Losing the union
 * takes the player back to his city. Clear closes the blocks again and stops the routines of
 * harvests.
 */
#include "city/economy/Harvests.h"
#include "city/grid/GridPoint.h"
#include "protocol/F2C_UnionInfo.h"
#include "records/tables/Buildings.h"
#include "save/BataManager.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "ui/Layouts.h"
#include "windows/main/Hud.h"
#include "windows/union/UnionWindows.h"
#include "world/Journeys.h"

namespace UnionWindows
{
/// What surrounds the player on the union's farm. As the main screen, it has blocks: those for building and for
/// migrants are the city's own.
class UnionTerritoryPanel final : public HotfixComponent
{
    Control<ZCText> F_NameText{this, "F_NameText"}, F_NumPeople{this, "F_NumPeople"};
    Control<ZCText> F_ResText1{this, "F_ResText1"}, F_ResText2{this, "F_ResText2"}, F_ResText3{this, "F_ResText3"};
    Control<SceneObject> F_FlagRootObje{this, "F_FlagRootObje"};
    Control<ZCommonBt> F_WTButton{this, "F_WTButton", &UnionTerritoryPanel::ExplainLand};
    Control<ZCommonBt> F_CloseButton{this, "F_CloseButton", &UnionTerritoryPanel::GoHome};

    bool AddResEvent() override
    {
        On("HarvestTaxesEvent", &UnionTerritoryPanel::InitTaxes);
        On("HarvestCropsEvent", &UnionTerritoryPanel::InitCrops);
        On("HarvestProductEvent", &UnionTerritoryPanel::InitProduct);
        On("OpenUnionBuildinsEvent", &UnionTerritoryPanel::OpenHall);
        On("F2C_UnionData", &UnionTerritoryPanel::SetValue);
        // The land can't be stayed on without the union, so each of these endings does what the
        // close button does.
        for (const char* event : {"F2C_DissolveUnion", "F2C_InformDissolveUnion", "F2C_InfRemoveUnionMember"})
            On(event, &UnionTerritoryPanel::GoHome);
        // SetValue doesn't touch the head count, so the people resource gets a listener of its
        // own.
        AddMessageEvent(ResourceType::People,
                        &ZCommonFunction::ResMeshAddAction(mUiPlane->mResMesh, "mPeopleButton", ResourceType::People,
                                                           [this] { ShowPeople(); }));
        return true;
    }
    bool AddAction() override
    {
        for (UIPlaneComponent* block : Hud::BlocksOf(*mUiPlane)) block->openInit(ZBasePlane::OT_Normal, {});
        SetValue();
        ShowPeople();
        StartCoroutine(Hud::CheckSpeed());
        return true;
    }
    void Clear() override
    {
        for (UIPlaneComponent* block : Hud::BlocksOf(*mUiPlane)) block->CloseClear();
        // harvests is a plain member and dies with the panel, so routines registered under its
        // address must not run on after it.
        Routines::StopAll(&harvests);
    }

    void SetValue()
    {
        const F2C_UnionInfo own = Union();
        DrawFlag(*F_FlagRootObje, UnionFlag::Of(own));
        F_NameText->SetText(own.name + " " + Say("等级{0}", {own.lv}));
        F_ResText1->SetText(Say("公会矿石:") + ZCommonFunction::ToCommaNumber(own.gold));
        F_ResText2->SetText(Say("公会币:") + Number(own.ownMoney));
        F_ResText3->SetText(Say("贡献值:") + Number(own.ownContribution));
    }
    void ShowPeople()
    {
        auto& role = RoleManager::Instance().mRoleInfo;
        // Neither figure goes below zero: -3 people with room for 20 are shown as 0 and 20.
        F_NumPeople->SetText(OutOf(std::max(role->people, 0), std::max(role->max_people, 0)));
    }

    void ExplainLand()
    {
        Explain(this, Say("温馨提示"),
                Say("当您退出公会后你地皮建筑的建筑将在48小时后清除，当你加入其他公会或自己创建公会时也会被即时清除，这"
                    "里生产的产品收获后会放进商店，商店里的材料可在集市进行售卖给其他玩家，换取金币。"));
    }
    void GoHome() { Journeys::ReturnToCity(); }

    void OpenHall(const Args& args)
    {
        const buildingProperty* row = BuildingRow(*args.Get<GridPointPtr>(0));
        // A building without a row, or of another type, is ignored, so the event may come for more
        // than halls.
        if (!row || row->type != BuildingType::UnionHall) return;
        const bool teaches = row->Is(UnionHallKind::Academy, UnionHallKind::TrainingGround);
        // The child type goes along because both windows serve several kinds of hall.
        Open(teaches ? "UIPanel/QPH/UnionBuildinsSkillPanel" : "UIPanel/QPH/UnionBuildinsPanel", {row->child_type});
    }

    void InitTaxes(const Args& args)
    {
        harvests.InitTaxes(*args.Get<std::shared_ptr<Yields::House>>(0), args.Get<Vector3>(1));
    }
    void InitCrops(const Args& args)
    {
        harvests.InitCrops(args.Get<int64_t>(0), args.Get<int32_t>(1), args.Get<Vector3>(2));
    }
    void InitProduct(const Args& args)
    {
        // The handle can be empty, and then the product is skipped, as its position is read from
        // the sign.
        if (const auto sign = args.Get<Handle<SceneObject>>(1))
            harvests.InitProduct(*args.Get<std::shared_ptr<Yields::Building>>(0), sign->WorldPosition());
    }

    Harvests harvests;
};
PANEL(UnionTerritoryPanel)
} // namespace UnionWindows
