/*
 * Draws the head of a union building's window and runs its upgrade button, and adds the plain
 * window for buildings without technologies. Only the building's type is kept; its record and
 * table row are looked up again whenever they are needed. Events of the server and of donations
 * lead to SetInfo, directly or through a new request, and SetInfo ends by letting the subclass
 * draw its part in ShowOwn.
 */
#include "windows/union/buildings/UnionHallPanel.h"

#include "config/tables/UnionTables.h"
#include "protocol/C2F_CUpLevelUnionBuildins.h"
#include "protocol/C2F_GetUnionTerritoryData.h"
#include "protocol/F2C_UnionAddEio.h"
#include "records/online/UnionHalls.h"
#include "records/tables/BuildingKinds.h"
#include "ui/hover/HoveringHintManager.h"

namespace UnionWindows
{
bool UnionHallPanel::OnInit(const Args& args)
{
    type = args.Get<int32_t>(0);
    if (!UnionHall(type)) CloseMySelf();
    return UnionHall(type);
}

bool UnionHallPanel::AddResEvent()
{
    On("F2C_GetUnionTerritoryData", &UnionHallPanel::SetInfo);
    On("F2C_UnionDonateResEvent", &UnionHallPanel::SetInfo);
    On("F2C_CUpLevelUnionBuildins", &UnionHallPanel::AskAgain);
    return true;
}

bool UnionHallPanel::AddAction()
{
    // Set before SetInfo, which calls HoverAgain on this button.
    F_UpLvButton->onHovering.Set(this, [this](bool isOver) { ShowNeeds(isOver); });
    SetInfo();
    return true;
}

// The answer arrives as F2C_GetUnionTerritoryData, which runs SetInfo.
void UnionHallPanel::AskAgain() { ZCommonFunction::Send(C2F_GetUnionTerritoryData{}); }

const Union_BuildinsProperty* UnionHallPanel::Level(int32_t above) const
{
    const ZModel::UnionBuildData* hall = UnionHall(type);
    // For a building at level 4, Level(1) is the row of level 5.
    return hall ? Union_BuildinsAsset::Instance().Getpro(type, hall->buildLv + above) : nullptr;
}

bool UnionHallPanel::IsRising() const { return UnionHall(type) && UnionHall(type)->isLving == 1; }

void UnionHallPanel::SetInfo()
{
    const Union_BuildinsProperty *mPro = Level(), *next = Level(1);
    F_NameLvText->SetText(mPro ? Say(mPro->name) + " Lv" + Number(mPro->lv) : "");
    F_DescText->SetText(mPro ? Say(mPro->describe) : "");
    ShowPicture(*F_Image, mPro ? "UI2/Image/" + mPro->image : "");

    F_UpLvButton->setName(Say(IsRising() ? "捐献" : "升级"));
    F_JiangXiangImage.SetActive(IsRising());
    F_resText->SetText(IsRising() ? Say("需要材料") : "");
    // IsRising is true only with a record, so there is one to read the gold from.
    F_NeedText->SetText(IsRising() && next ? OutOf(UnionHall(type)->gold, next->exp) : "");
    // An upgrade may have begun or ended while the pointer rested on the button, and ShowNeeds
    // depends on that.
    F_UpLvButton->HoverAgain();
    // Level gives a row only when there is a record, so mPro covers both arguments.
    if (mPro) ShowOwn(*UnionHall(type), *mPro);
}

void UnionHallPanel::Upgrade()
{
    constexpr int32_t highest = 10;
    // Comes before the test for a next row, which returns without a word, so that a building at
    // level 10 gets an answer.
    if (!IsRising() && Level() && Level()->lv >= highest) return Tip("已经满级。");
    if (!Level(1)) return;
    // A running upgrade takes donations; otherwise the request below asks to begin one.
    if (IsRising()) return Open("UIPanel/QPH/UnionBuildinsAddResPanel", {type});
    ZCommonFunction::Send(C2F_CUpLevelUnionBuildins{.type = type});
}

void UnionHallPanel::ShowNeeds(bool isOver) const
{
    const Union_BuildinsProperty* mPro = Level();
    // The hint is wanted only before an upgrade begins. Passing false covers the pointer leaving,
    // a running upgrade and a missing row.
    HoveringHintManager::Instance().OnHoveringUnionBuildins(isOver && mPro && !IsRising(), mPro ? mPro->ID32() : 0);
}

/// A building without technologies. The store takes ore, the market has the shop.
class UnionBuildinsPanel final : public UnionHallPanel
{
    Control<ZCText> F_NeedText1{this, "F_NeedText1"}, F_NeedText3{this, "F_NeedText3"};
    Control<ZCommonBt> F_JiangXiangButton{this, "F_JiangXiangButton", &UnionBuildinsPanel::Donate};
    Control<ZCommonBt> F_ShopButton{this, "F_ShopButton", &UnionBuildinsPanel::OpenShop};

    bool AddResEvent() override
    {
        On(&UnionBuildinsPanel::OnDonated);
        return UnionHallPanel::AddResEvent();
    }
    void ShowOwn(const ZModel::UnionBuildData& mBuilding, const Union_BuildinsProperty& mPro) override
    {
        F_JiangXiangButton.SetActive(type == UnionHallKind::Store);
        F_ShopButton.SetActive(type == UnionHallKind::Market);
        F_NeedText1->SetText(mBuilding.isLving == 1 ? Say("{0}升级缺少材料", {Say(mPro.name)}) : "");
        F_NeedText3->SetText(type == UnionHallKind::Store ? Say("今天还可捐矿：{0}/20000", {mBuilding.donateNum}) : "");
    }

    void Donate() { DonateOre(this); }
    void OnDonated(const F2C_UnionAddEio& reply)
    {
        // Stored before the redraw, because ShowOwn takes the number for today from the record.
        if (ZModel::UnionBuildData* hall = UnionHall(type)) hall->donateNum = reply.donateNum;
        SetInfo();
    }
    void OpenShop() { Open("UIPanel/QPH/UnionShopPanel"); }
};
PANEL(UnionBuildinsPanel)
} // namespace UnionWindows
