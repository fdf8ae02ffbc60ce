/*
 * Runs the windows for bishops: one to train a bishop, one to send an idle bishop out, one to
 * appoint him to a temple, and one to look at another lord's. They work from CityManage's records
 * or from the arguments they are opened with, and send requests whose answers return as events
 * that redraw them. List rows act by index, so each panel's own list must match the rows drawn
 * from it. The last window leads into the second, passing its arguments in the order that OnInit
 * there reads them.
 */
#include "config/tables/UnionTables.h"
#include "protocol/C2F_BishopDrive.h"
#include "protocol/C2F_BishopPropagate.h"
#include "protocol/C2F_BishopSlander.h"
#include "protocol/C2F_BuildTemple.h"
#include "protocol/C2F_DismissalBishop.h"
#include "protocol/C2F_MerchantAddAttPoint.h"
#include "protocol/C2F_MerchantDepart.h"
#include "protocol/C2F_MerchantWashAttPoint.h"
#include "protocol/C2F_SettimgBishop.h"
#include "ui/blocks/HeroRow.h"
#include "windows/heroes/HeroWindows.h"
#include "windows/NumberIn.h"
#include "windows/world/MapWindows.h"
#include "world/roles/RoleData.h"
#include "world/WorldManage.h"

namespace MapWindows
{
namespace
{
/// Strength, command, corporeity, intelligence.
std::array<int32_t, 4> GiftsOf(const ZModel::BishopData& bishop)
{
    // This order is a rule for the training window: the row index picks the gift, its label, its
    // hint and its unsent points, and SendPoints names the request's fields in the same order.
    return {GetNeedAtt(bishop, Strength), GetNeedAtt(bishop, Command), GetNeedAtt(bishop, Corporeity),
            GetNeedAtt(bishop, Intelligence)};
}
} // namespace

/// One of the player's bishops, whose record it takes. He shares most requests with the merchants.
class BishopInfoPanel final : public HotfixComponent
{
    // One gift's row. Its field and button report back to the panel with the row's index, which is
    // also the index into assigned.
    struct Gift final : Row
    {
        Control<ZCommonBt> S_Name{this, "S_Name"};
        Control<ZCText> S_Value{this, "S_Value"};
        Control<ZCInputField> S_InputField{this, "S_InputField", &BishopInfoPanel::Typed};
        Control<ZCommonBt> S_Button{this, "S_Button", &BishopInfoPanel::AddOne};
    };
    Control<HeroRow> F_Icon{this, "F_Icon"};
    Control<ZCText> F_ExpText{this, "F_ExpText"}, F_AttText5{this, "F_AttText5"}, F_AttText6{this, "F_AttText6"};
    Control<ZCommonBt> F_AddButton{this, "F_AddButton", &BishopInfoPanel::SendPoints};
    List<Gift> F_AddPointNumber{this, "F_AddPointNumber", &BishopInfoPanel::ShowGift};
    ActionList F_MainTypeBtn{this, "F_MainTypeBtn"};

    bool OnInit(const Args& args) override
    {
        // The panel shares the record with whoever opened it, so Refresh can read it again without
        // fetching it.
        bishop = args.Get<std::shared_ptr<ZModel::BishopData>>(0);
        return true;
    }

    bool AddResEvent() override
    {
        // Experience has a handler of its own because it also gives a tip; the other events just
        // redraw.
        On("F2C_BRoleAddExpball", &BishopInfoPanel::HasLearned);
        for (const char* event : {"F2C_MerchantWashAttPoint", "F2C_MerchantAddAttPoint", "F2C_RenameName",
                                  "W2C_InformBishopData", "F2C_DismissalMerchant", "F2C_DismissalBishop"})
            On(event, &BishopInfoPanel::Refresh);
        return true;
    }

    bool AddAction() override
    {
        using ZCommonFunction::Send;
        const int64_t id = bishop->id;
        Refresh();
        F_MainTypeBtn.Offer({
            {"召回主教", [=] { Send(C2F_MerchantDepart{.mid = id, .type = 1}); }},
            {"加经验", [=, this] { AskForExperience(this, Taught::Bishop, id); }},
            {"洗点",
             [=, this] { AskForItem(this, ItemKind::PointWash, C2F_MerchantWashAttPoint{.mId = id, .state = 1}); }},
            {"改名", [=, this] { AskForName(this, ItemKind::HeroName, Renamed::Bishop, id); }},
            {"解雇", [this] { Dismiss(); }},
        });
        return true;
    }

    void HasLearned()
    {
        Tip("加经验成功");
        Refresh();
    }

    // Redraws from the record and throws away points that haven't been sent. That matters after an
    // accepted request: points the bishop now has must not stay assigned and be sent a second
    // time. The reset comes first, since what follows draws from it.
    void Refresh()
    {
        assigned = {};
        const auto gifts = GiftsOf(*bishop);
        F_Icon->Show(*bishop);
        F_ExpText->SetText(Number(bishop->exp) + "/" +
                           Number(MerchantLvDataAsset::Instance().GetProperty(bishop->lv).exp));
        F_AttText5->SetText(Number(gifts[0] + gifts[1] + gifts[2] + gifts[3]));
        F_AddButton.SetActive(Free() > 0);
        // Changes nothing, as the first gift already stands at 0; it is called because Assign
        // writes the points left and redraws the four rows.
        Assign(0, 0);
    }

    // Never below 0, so a negative count from the record reads as no free points and hides the
    // controls for assigning.
    int32_t Free() const { return std::max(0, GetNoUseAttCount(*bishop)); }
    // With 5 free and 2, 1, 0, 0 assigned, 2 are left.
    int32_t Left() const { return Free() - assigned[0] - assigned[1] - assigned[2] - assigned[3]; }

    // The value shows what the record holds and the input field what is still unsent, so the two
    // are never added up on screen.
    void ShowGift(int32_t index, Gift& row)
    {
        static constexpr const char* hints[] = {"影响供奉获得文明值高低的参数", "影响其最大扩张文明参数",
                                                "影响降低庙宇文明值的与主教驱赶对方成功几率能力",
                                                "主教对抗中抵抗对方驱赶的参数"};
        static constexpr const char* names[] = {"祈祷", "传教", "诋毁", "虔诚"};
        row.S_Name->setName(Say(names[index]));
        SetHint(this, *row.S_Name, [index] { return Say(hints[index]); });
        row.S_Value->SetText(Number(GiftsOf(*bishop)[index]));
        row.S_InputField->SetText(Number(assigned[index]));
        row.S_InputField.SetActive(Free() > 0);
        row.S_Button.SetActive(Free() > 0);
    }

    void Assign(int32_t index, int32_t points)
    {
        // The most a gift can take is what is left plus what it already holds. With 5 free and 2,
        // 1, 0, 0 assigned, asking for 9 on the first gives 2 + 2 = 4, and none are left. The
        // inner max keeps the upper bound from dropping below 0, which std::clamp doesn't allow.
        assigned[index] = std::clamp(points, 0, std::max(0, Left() + assigned[index]));
        F_AttText6->SetText(Number(Left()));
        F_AddPointNumber->Refurbish(4);
    }

    void AddOne(int32_t index) { Assign(index, assigned[index] + 1); }

    void Typed(int32_t index, std::string text)
    {
        // Text equal to the stored number is passed over. ShowGift writes that number into the
        // field, so if this sets off the callback, it ends here instead of redrawing the rows
        // again and again. Text that isn't a number counts as 0.
        if (text != Number(assigned[index])) Assign(index, NumberIn(text).value_or(0));
    }

    void SendPoints()
    {
        // Left equals Free just when no points are assigned, and then there is nothing to send.
        if (Left() == Free()) return Tip("请先分配属性点。");
        // The assigned points stay as they are here; the answering event clears them through
        // Refresh.
        ZCommonFunction::Send(C2F_MerchantAddAttPoint{.mId = bishop->id,
                                                      .addStrength = assigned[0],
                                                      .addCommand = assigned[1],
                                                      .addCorporeity = assigned[2],
                                                      .addIntelligence = assigned[3],
                                                      .state = 1});
    }

    void Dismiss()
    {
        // Quality 4 and above is turned away before the question is asked. For the rest, the
        // request goes out only once the player confirms.
        if (bishop->quality > 3) return Tip("紫色主教不可解雇");
        HintData::Ask(this, {.describe = Say("您确定要解雇主教“{0}”吗？", {bishop->name}),
                             .mConfirm = [this]
                             { CloseOnceAgreed(ZCommonFunction::Send(C2F_DismissalBishop{.mid = bishop->id})); }});
    }

    std::shared_ptr<ZModel::BishopData> bishop;
    std::array<int32_t, 4> assigned{}; // points that haven't been sent yet
};
PANEL(BishopInfoPanel)

/// Sends an idle bishop to a cell. Takes the task, the target's lord (for Assistant the temple), x, y, and the temple
/// to slander or the bishop to drive away.
class BishopWorkPanel final : public HotfixComponent
{
    using enum EBishopState;

    Control<ZCText> F_TargetText{this, "F_TargetText"}, F_TargetWhoText{this, "F_TargetWhoText"};
    Control<ZCText> F_PointText{this, "F_PointText"}, F_PurposeText{this, "F_PurposeText"};
    Control<ZCText> F_UseTimeText{this, "F_UseTimeText"}, F_GoTimeText{this, "F_GoTimeText"};
    Control<ZCText> F_Gifts{this, "F_Gifts"}, F_NoHero{this, "F_NoHero"};
    Control<ZCommonBt> F_SafariBtn{this, "F_SafariBtn", &BishopWorkPanel::Walk};
    Control<ZCommonBt> F_JingQeiDaoDaBtn{this, "F_JingQeiDaoDaBtn", &BishopWorkPanel::ArriveAtOnce};
    List<HeroRow> F_Hero{this, "F_Hero", &BishopWorkPanel::ShowBishop, &BishopWorkPanel::Choose};

    bool OnInit(const Args& args) override
    {
        // A missing task becomes None, for which Task gives null, so the window neither describes
        // a task nor sends anyone out.
        mtype = args.Get<EBishopState>(0, None);
        uid = args.Get<int64_t>(1, 0);
        x = args.Get<int32_t>(2, 0);
        y = args.Get<int32_t>(3, 0);
        targetId = args.Get<int64_t>(4, 0);
        Debuge::LogError(fmt::format("{} x={} y={}", static_cast<int32_t>(mtype), x, y));
        return true;
    }

    bool AddResEvent() override
    {
        On("W2C_InformBishopData", &BishopWorkPanel::ListBishops); // one has set out, or is back
        return true;
    }
    bool AddAction() override
    {
        // ShowTask hands Task's text on without checking it, so it must not run for a state that
        // has none.
        if (Task()) ShowTask();
        ListBishops();
        return true;
    }

    void ListBishops()
    {
        // The choice is remembered by id and must be read before the list is replaced. Bishops who
        // leave or return shift the places, and the old index could then point at someone else or
        // past the end.
        const int64_t chosen = bishops.empty() ? 0 : bishops[index]->id;
        bishops = ByQuality(CityManage::Instance().mBishopDBInfoList);
        // Works on the panel's own vector, so busy bishops vanish from this choice but stay in
        // CityManage's list.
        std::erase_if(bishops, [](const auto& one)
                      { return EBishopState{one->state} != None && EBishopState{one->state} != Idle; });
        F_NoHero.SetActive(bishops.empty());
        Choose(PlaceOf(bishops, chosen));
    }

    /// None for a state in which no bishop is sent out.
    const char* Task() const
    {
        // Also decides what may be sent: SetOut and ArriveAtOnce do nothing for a state that isn't
        // listed. A task added here needs its own request in Order, or it would go out as a Drive.
        static const std::map<EBishopState, const char*> names = {
            {Create, "建造庙宇"}, {Slander, "诋毁"}, {Assistant, "派遣"}, {Propagate, "传播"}, {Drive, "驱赶"}};
        return names.contains(mtype) ? names.at(mtype) : nullptr;
    }

    void ShowTask()
    {
        const auto territory = CityManage::Instance().GetMapTerritory(x, y);
        // Slander has two kinds of target: with a targetId it is aimed at a temple, with 0 at the
        // city. Assistant always means a temple, and the other tasks are shown as open land.
        const bool isToTemple = mtype == Assistant || (mtype == Slander && targetId != 0);
        F_TargetText->SetKey(isToTemple ? "庙宇" : mtype == Slander ? "城池" : "野地");
        F_TargetWhoText->SetText(territory && !territory->userName.empty() ? territory->userName : Say("无"));
        F_PointText->SetText(CellText(x, y));
        F_PurposeText->SetKey(Task());
        F_SafariBtn->setName(Say(Task()));
    }

    /// In seconds.
    int64_t WayOf(const ZModel::BishopData& bishop) const
    {
        // As on the map, a curY of 0 means he has no cell of his own, and the way is measured from
        // the player's city.
        const Vector2 from = bishop.curY != 0 ? WorldManage::CellToWorld(bishop.curX, bishop.curY)
                                              : WorldManage::CellToWorld(Me().x, Me().y);
        // Distance, at least 1, times 2 times moveSpeed, cut to whole seconds. A distance of 15 at
        // moveSpeed 3 takes 90 seconds, and the bishop's own cell still takes 6. A larger
        // moveSpeed therefore makes him slower.
        return static_cast<int64_t>(std::max((WorldManage::CellToWorld(x, y) - from).Length(), 1.0f) * 2 *
                                    bishop.moveSpeed);
    }

    void ShowBishop(int32_t row, HeroRow& item)
    {
        item.Show(*bishops[row]).SetNote(Duration(WayOf(*bishops[row]))).SetChosen(row == index);
    }

    void Choose(int32_t row)
    {
        // Set before the list is redrawn, since ShowBishop marks the row that equals index. With
        // no bishops the function stops before it reads one.
        index = row;
        F_Hero->Refurbish(static_cast<int32_t>(bishops.size()));
        if (bishops.empty()) return;
        const auto gifts = GiftsOf(*bishops[row]);
        const int64_t moveTime = WayOf(*bishops[row]);
        F_UseTimeText->SetText(Duration(moveTime));
        // The arrival is reckoned from the moment of choosing, so the clock time shown stands
        // until someone is chosen again or the list is rebuilt.
        F_GoTimeText->SetText(ZCommonFunction::StampToTimesFormats(ZCommonFunction::GetNetworkTime() + moveTime));
        F_Gifts->SetText(Say("祈祷 {0}  传教 {1}  诋毁 {2}  虔诚 {3}", {gifts[0], gifts[1], gifts[2], gifts[3]}));
    }

    int64_t Chosen() const { return bishops.empty() ? 0 : bishops[index]->id; }
    void Walk() { SetOut(Chosen(), false); }
    void ArriveAtOnce()
    {
        if (bishops.empty()) return Tip("没有空闲的主教"); // before he buys a scroll
        // The id is taken now and not when the item has been settled. The list may be rebuilt in
        // between, and the bishop chosen at the press is still the one who goes.
        if (Task()) AskForItem(this, ItemKind::Swiftness, [this, id = Chosen()] { SetOut(id, true); });
    }

    void SetOut(int64_t id, bool isWink)
    {
        // The window closes by way of the request's result, so Order has to return what Send gave
        // it.
        if (Task()) CloseAllOnceAgreed(Order(id, isWink));
    }
    int32_t Order(int64_t id, bool isWink) const
    {
        using ZCommonFunction::Send;
        if (mtype == Create) return Send(C2F_BuildTemple{.x = x, .y = y, .bId = id, .isWink = isWink});
        if (mtype == Propagate) return Send(C2F_BishopPropagate{.x = x, .y = y, .bId = id, .isWink = isWink});
        // For this task uid holds the temple's id, not a lord's, and the cell isn't sent at all.
        if (mtype == Assistant) return Send(C2F_SettimgBishop{.bishopId = id, .templeId = uid, .isWink = isWink});
        if (mtype == Slander)
            return Send(
                C2F_BishopSlander{.x = x, .y = y, .bId = id, .isWink = isWink, .uid = uid, .templeId = targetId});
        // Drive is what remains, because SetOut has let through only the tasks that Task knows.
        return Send(
            C2F_BishopDrive{.x = x, .y = y, .bId = id, .isWink = isWink, .uid = uid, .targetBishopId = targetId});
    }

    EBishopState mtype = None;
    int64_t uid = 0, targetId = 0;
    int32_t x = 0, y = 0, index = 0;
    std::vector<std::shared_ptr<ZModel::BishopData>> bishops;
};
PANEL(BishopWorkPanel)

/// Who serves one of the player's temples, whose id it takes.
class BishopSettingPanel final : public HotfixComponent
{
    struct Candidate final : Row
    {
        Control<HeroRow> S_Button{this, "S_Button", &BishopSettingPanel::Inspect};
        Control<ZCommonBt> S_Button1{this, "S_Button1", &BishopSettingPanel::Appoint};
    };
    List<Candidate> F_UnionListObj{this, "F_UnionListObj", &BishopSettingPanel::ShowBishop};

    bool OnInit(const Args& args) override
    {
        templeId = args.Get<int64_t>(0);
        return true;
    }

    bool AddResEvent() override
    {
        for (const char* event :
             {"F2C_SettimgBishop", "F2C_DismissalMerchant", "F2C_DismissalBishop", "W2C_InformTempleData"})
            On(event, &BishopSettingPanel::Refresh);
        return true;
    }

    bool AddAction() override
    {
        Refresh();
        return true;
    }

    void Refresh()
    {
        const auto& all = CityManage::Instance().mBishopDBInfoList;
        // Takes every bishop, busy or not, in CityManage's order. The copy keeps the rows' indexes
        // valid for the buttons until the next Refresh, even if the manager's list changes.
        bishops.assign(all.begin(), all.end());
        F_UnionListObj->Refurbish(static_cast<int32_t>(bishops.size()));
    }

    bool Serves(int32_t index) const
    {
        // The temple is looked up at each call, so a change of bishop shows on the next redraw. If
        // it isn't found, nobody serves and each row offers to appoint.
        const auto temple = CityManage::Instance().GetTempleNull(templeId);
        return temple && temple->bishopId == bishops[index]->id;
    }

    void ShowBishop(int32_t index, Candidate& row)
    {
        row.S_Button->Show(*bishops[index]).SetChosen(Serves(index));
        row.S_Button1->setName(Say(Serves(index) ? "解除主教" : "设置主教"));
    }

    void Inspect(int32_t index) { Open("UIPanel/QPH/BishopInfoPanel", {bishops[index]}); }
    void Appoint(int32_t index)
    {
        // One request for both directions: state is true if he serves now, which relieves him, and
        // false to appoint him. This is asked again at the press, not taken from the label. The
        // rows change when the answering event arrives.
        ZCommonFunction::Send(
            C2F_SettimgBishop{.bishopId = bishops[index]->id, .templeId = templeId, .state = Serves(index)});
    }

    int64_t templeId = 0;
    std::vector<std::shared_ptr<ZModel::BishopData>> bishops;
};
PANEL(BishopSettingPanel)

/// Another lord's bishop, as he was when he was tapped.
class BishopWorldInfoPanel final : public HotfixComponent
{
    Control<HeroRow> F_Head{this, "F_Head"};
    Control<ZCommonBt> F_SafariBtn{this, "F_SafariBtn", &BishopWorldInfoPanel::DriveAway};

    bool OnInit(const Args& args) override
    {
        // Kept as a value of the panel's own, so the window doesn't look the bishop up again while
        // it is open.
        mRoleData = args.Get<RoleData>(0);
        return true;
    }

    bool AddAction() override
    {
        F_Head->Show(mRoleData).SetNote(mRoleData.userName);
        return true;
    }

    void DriveAway()
    {
        const Vector2Int cell = mRoleData.cell;
        // The order must match BishopWorkPanel::OnInit: task, lord, x, y, target. With Drive,
        // entityId ends up as the request's targetBishopId.
        Open("UIPanel/QPH/BishopWorkPanel", {EBishopState::Drive, mRoleData.uid, cell.x, cell.y, mRoleData.entityId});
    }

    RoleData mRoleData;
};
PANEL(BishopWorldInfoPanel)
} // namespace MapWindows
