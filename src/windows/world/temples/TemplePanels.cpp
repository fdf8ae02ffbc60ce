/*
 * Draws two windows: one for a single temple, opened from the map or from a list, and one for the
 * city's temple building with its own temple and a list of the others. Both share a block of
 * figures and the questions for consecrating and hastening. A confirmed question sends a request;
 * the messages that follow make the open window refresh. The single-temple window asks the server
 * and fills its figures and buttons from the answer, while the building reads what CityManage
 * already holds. In both, a temple at x 0 or id 0 stands for the city's own.
 */
#include "audio/ZTAudio.h"
#include "common/CodeNames.h"
#include "config/tables/UnitTables.h"
#include "protocol/C2F_ConsecrateTemple.h"
#include "protocol/C2F_DestroyTemple.h"
#include "protocol/C2F_SettimgBishop.h"
#include "protocol/C2F_TempleDBInfo.h"
#include "ui/blocks/Countdown.h"
#include "ui/blocks/PanelPage.h"
#include "windows/territory/HallPanel.h"
#include "windows/world/MapWindows.h"
#include "world/Temples.h"
#include "world/WorldManage.h"

namespace MapWindows
{
namespace
{
/// `most` is how far its bishop and the studies allow it to reach.
void AskToConsecrate(Owner owner, const ZModel::TempleData& temple, int32_t most, const char* question)
{
    // The city's own temple goes to the server as id 0, the same id that the building window
    // passes to AskToHasten.
    const int64_t templeId = temple.x == 0 ? 0 : temple.templeId;
    // INT32_MAX lifts the cap, so ReachOf tells how far the civilization alone would carry. With
    // 900 civilization away from home that is 1 + 900 / 300 = 4: if `most` is 4, more civilization
    // can't widen the land and the note is added; if it is 5, the note stays out.
    const bool isWidest = Temples::ReachOf(temple, INT32_MAX) >= most;
    // The confirmation copies the id and not the temple, which is a reference and may be gone by
    // the time the player answers.
    HintData::Ask(std::move(owner),
                  {.describe = Say(question, {Temples::WorshipOf().price}) +
                               (isWidest ? "\n" + Say("领地已到最远：主教的传教和弘法研究能让它更远。") : ""),
                   .mConfirm = [=] { ZCommonFunction::Send(C2F_ConsecrateTemple{.templeId = templeId}); }});
}

// An end equal to the present counts as over, as it does in TempleFigures::ShowTime. The request
// is the bishop message with state 2; state 1 of the same message releases a bishop.
void AskToHasten(Owner owner, int64_t templeId, int64_t consecratedUntil)
{
    if (consecratedUntil <= ZCommonFunction::GetNetworkTime()) return Tip("现在没有供奉。先点“供奉”。");
    HintData::Ask(
        std::move(owner),
        {.describe = Say("确定要花费1贝壳进行加速供奉吗，加速成功后可立即增加100文明值?（领地数需在整点时才刷新）"),
         .mConfirm = [=] { ZCommonFunction::Send(C2F_SettimgBishop{.templeId = templeId, .state = 2}); }});
}

/// A temple's figures and its bishop: `:World/TempleFigures`.
struct TempleFigures
{
    // The controls are bound by name to whichever panel owns the block, so both windows need
    // children with these names.
    explicit TempleFigures(HotfixComponent* panel)
        : F_Territory(panel, "F_Territory"), F_Civilization(panel, "F_Civilization"), F_Yield(panel, "F_Yield"),
          F_Range(panel, "F_Range"), F_Worship(panel, "F_Worship"), F_MainNameText(panel, "F_MainNameText"),
          F_Time(panel, "F_Time"), F_Over(panel, "F_Over"), F_HeadImage(panel, "F_HeadImage")
    {
    }

    // Each of the five figures needs a child S_Button with a ZCommonBt on it, for the result is
    // used without a test. The hint copies just the pointer to the literal, which outlives the
    // window, and calls Say when it is asked for its text.
    void Explain(Owner panel) const
    {
        const std::pair<const Control<ZCText>&, const char*> hints[] = {
            {F_Territory, "当前文明值所覆盖的地块数"},
            {F_Civilization, "影响土地归属的数值，越高影响的范围越大"},
            {F_Yield, "决定供奉之后的文明值收益的数据"},
            {F_Range, "该奇迹或庙宇当前文明值最大可影响的半径范围"},
            {F_Worship, "影响其他玩家请教进行参拜获得文明值的数值"}};
        for (const auto& [figure, hint] : hints)
            SetHint(panel, *figure.Object().Find("S_Button")->Get<ZCommonBt>(), [text = hint] { return Say(text); });
    }

    // Takes the server's answer, or one that the building window puts together itself. The
    // territory comes from the player's own record instead. Yield and range show the temple's
    // share and then the bishop's: a range of 3 with 2 from the bishop reads "3+2".
    void Show(const F2C_TempleDBInfo& temple) const
    {
        F_Territory->SetText(Number(Me().territory));
        F_Civilization->SetText(Number(temple.curCivilization) + "/9999");
        F_Yield->SetText(Number(temple.gengFeng) + "+" + Number(temple.bishopGengFeng));
        F_Range->SetText(Number(temple.range) + "+" + Number(temple.bishopRange));
        F_MainNameText->SetText(temple.bishopProId != 0 ? temple.name : "");
        ShowPortrait(*F_HeadImage, temple.bishopProId);
        // The callback passes 0, which lies before the present, so ShowTime takes its expired
        // branch: F_Over appears and the countdown is cleared.
        F_Time->CallBack.Set(&*F_Time, [this] { ShowTime(0); });
        ShowTime(temple.endTime);
    }

    void ShowTime(int64_t endTime) const
    {
        // F_Over is set first because the next line reads it back to choose between clearing the
        // countdown and starting it.
        F_Over.SetActive(endTime <= ZCommonFunction::GetNetworkTime());
        F_Over->IsActiveSelf() ? F_Time->Clear() : F_Time->Until(endTime);
    }

    Control<ZCText> F_Territory, F_Civilization, F_Yield, F_Range, F_Worship, F_MainNameText;
    Control<Countdown> F_Time;
    Control<SceneObject> F_Over;
    Control<ZCImage> F_HeadImage;
};
} // namespace

/// A temple. Takes true and its cell's data, or false and its id; then x and y.
class TempleInfoPanel final : public HotfixComponent
{
    Control<ZCRawImage> F_MonImage{this, "F_MonImage"};
    Control<SceneObject> F_Picture{this, "F_Picture"};
    Control<ZCText> F_NameText{this, "F_NameText"}, F_PosiontText{this, "F_PosiontText"};
    Control<ZCommonBt> F_DingWeiButton{this, "F_DingWeiButton", &TempleInfoPanel::GoThere};
    TempleFigures figures{this};
    ActionList F_TypeBtn{this, "F_TypeBtn"};

    bool OnInit(const Args& args) override
    {
        // The first argument decides the type of the second: cell data after true, a bare id after
        // false. The cell data is a copy from the moment of opening, and whether it is there later
        // tells a window opened on the map from one opened from the list.
        if (args.Get<bool>(0, false)) info = args.Get<WorldCellData>(1);
        templeId = info ? info->templeId : args.Get<int64_t>(1, 0);
        x = args.Get<int32_t>(2, 0);
        y = args.Get<int32_t>(3, 0);
        return true;
    }

    bool AddResEvent() override
    {
        for (const char* event :
             {"F2C_ConsecrateTemple", "F2C_SettimgBishop", "W2C_InformTempleData", "W2C_InformTempleDatas"})
            On(event, &TempleInfoPanel::Follow);
        return true;
    }

    bool AddAction() override
    {
        // Settled once and before asking, since ShowTemple chooses its buttons by it. Follow
        // compares it with the present records: a temple that was the player's and is no longer
        // among his closes the window, while a stranger's temple is just asked about again.
        isOwn = Own().templeId != 0;
        figures.Explain(this);
        Ask();
        // A temple that belongs to a barracks city goes by that city's name; without one the
        // general word for a temple is used.
        const auto camp = CityManage::Instance().GetBarracksCity(Own().barracksId);
        F_NameText->SetText(info ? Words::Labelled("2050", ZCommonFunction::GetLangName(info->land.Kind()))
                                 : Say("名称: ") + (camp ? camp->cityName : Say("庙宇")));
        F_PosiontText->SetText(Say("坐标：") + CellText(x, y));
        F_MonImage.SetActive(info.has_value());
        F_Picture.SetActive(!info);
        if (info) ShowSnapshot(*F_MonImage, WorldManage::CellToWorld(x, y));
        return true;
    }

    /// An empty one when it isn't the player's.
    ZModel::TempleData Own() const
    {
        const auto own = CityManage::Instance().GetTempleNull(templeId);
        return own ? *own : ZModel::TempleData{};
    }

    /// Somebody may have destroyed it.
    void Follow() { isOwn&& Own().templeId == 0 ? CloseMySelf() : Ask(); }
    // Looks among the map's temples or among the player's own, depending on how the window was
    // opened. If the temple isn't known there, nothing is sent and the window keeps what it shows.
    void Ask()
    {
        const CityManage& city = CityManage::Instance();
        if (info ? city.GetMapTemple(templeId) != nullptr : city.GetTempleNull(templeId) != nullptr)
            ZCommonFunction::Send(C2F_TempleDBInfo{.uid = Me().uid, .templeId = templeId}, this,
                                  &TempleInfoPanel::ShowTemple);
    }

    void ShowTemple(const F2C_TempleDBInfo& temple)
    {
        const int64_t lord = temple.uid;
        const bool isServed = temple.bishopProId != 0;
        // The reason against destroying goes with the button when the temple is another's and the
        // land beneath it isn't the player's. His own temple, or any on his own land, goes without
        // it.
        const char* const shield = isOwn || IsOnOwnLand() ? "" : Temples::kOthersLand;
        figures.Show(temple);
        // The limit for consecrating is copied from this answer, but the actions call Own() when
        // tapped, so they work with the bishop and the end time known at that moment.
        F_TypeBtn.Offer({
            {"供奉", [this, most = temple.range + temple.bishopRange]
             { AskToConsecrate(this, Own(), most, "花费 {0}金币进行供奉，持续12小时。确定吗?"); }, isOwn},
            {"主教调遣", [this] { Appoint(); }, isOwn && !isServed},
            {"解除主教",
             [this]
             {
                 ZCommonFunction::Send(C2F_SettimgBishop{.bishopId = Own().bishopId, .templeId = templeId, .state = 1});
             },
             isOwn && isServed},
            {"加速供奉", [this] { AskToHasten(this, templeId, Own().endTime); }, isOwn && info},
            {"诋毁", [=, this] { Open("UIPanel/QPH/BishopWorkPanel", {EBishopState::Slander, lord, x, y, templeId}); },
             !isOwn},
            {"摧毁庙宇", [=, this] { Destroy(lord); }, true, Say(shield)},
        });
    }

    bool IsOnOwnLand() const
    {
        // Land without a territory record counts as not his.
        const auto territory = CityManage::Instance().GetMapTerritory(x, y);
        return territory && territory->userName == Me().userName;
    }

    void Appoint() const
    {
        // From the map a bishop is sent on his way to serve, so that window also needs the cell;
        // from the list the temple's id is enough.
        info ? Open("UIPanel/QPH/BishopWorkPanel", {EBishopState::Assistant, templeId, x, y})
             : Open("UIPanel/QPH/BishopSettingPanel", {templeId});
    }

    void Destroy(int64_t lord)
    {
        // Built before the question is put, so that confirming sends the lord and the temple that
        // were on show then.
        const C2F_DestroyTemple request{.uid = lord, .templeId = templeId};
        HintData::Ask(this, {.describe = Say("确定要摧毁这座庙宇吗?"),
                             .mConfirm = [=, this] { CloseOnceAgreed(ZCommonFunction::Send(request)); }});
    }

    void GoThere()
    {
        GoToCell(x, y);
        CloseAll();
    }

    std::optional<WorldCellData> info; // none: it was opened from the list
    int64_t templeId = 0;
    int32_t x = 0, y = 0;
    bool isOwn = false;
};
PANEL(TempleInfoPanel)

/// The building with the city's own temple, which is the one at (0, 0), and the list of the others.
class BishopBuildinsInfoPanel final : public HallPanel
{
    TempleFigures figures{this};
    ActionList F_MainTypeBtn{this, "F_MainTypeBtn"};
    Control<SceneObject> F_NoText{this, "F_NoText"};
    List<ZCommonBt> F_MiaoYiItem{this, "F_MiaoYiItem", &BishopBuildinsInfoPanel::ShowTemple,
                                 &BishopBuildinsInfoPanel::OpenTemple};

    bool AddResEvent() override
    {
        // Each of these messages leads to a full Refresh, which reads everything anew from
        // CityManage and so doesn't depend on the order in which they come.
        for (const char* event : {"F2C_DismissalBishop", "F2C_SettimgBishop", "W2C_InformTempleData",
                                  "F2C_TempleDBInfo", "F2C_DestroyTemple"})
            On(event, &BishopBuildinsInfoPanel::Refresh);
        return HallPanel::AddResEvent();
    }

    bool AddAction() override
    {
        ZTAudio::Instance().PlayEffectAudio("Music/BGS03");
        figures.Explain(this);
        Refresh();
        return HallPanel::AddAction();
    }

    // Rebuilds the list first and then the city's own temple. The rows look up `temples` by index,
    // so it must be filled before Refurbish is called.
    void Refresh()
    {
        const CityManage& city = CityManage::Instance();
        temples.clear();
        for (const auto& temple : city.mTempleInfoList)
        {
            // Both coordinates must be 0 for the city's own temple, which is shown above the list
            // and not in it.
            if (temple->x == 0 && temple->y == 0) continue;
            temples.push_back(*temple);
            // A temple in a barracks city takes that city's present place. The change is made to
            // the copy, and the record in CityManage keeps its own coordinates.
            if (const auto camp = city.GetBarracksCity(temple->barracksId))
            {
                temples.back().x = camp->x;
                temples.back().y = camp->y;
            }
        }
        F_NoText.SetActive(temples.empty());
        F_MiaoYiItem->Refurbish(static_cast<int32_t>(temples.size()));

        const auto home = city.GetTempleNull(0, 0);
        // Without a home temple the figures and buttons stay as they were; the list above has been
        // renewed already.
        if (!home) return;
        const auto server = city.GetBishopNull(home->bishopId);
        // Without a bishop an empty record stands in, so the lines below need no case of their
        // own.
        const ZModel::BishopData bishop = server ? *server : ZModel::BishopData{};
        // Put together in the form of the server's answer so that Show serves both windows. The
        // named fields must keep the order in which the message declares them, or it won't
        // compile.
        figures.Show({.curCivilization = Me().civilization,
                      .endTime = home->endTime,
                      .bishopProId = bishop.proId,
                      .name = bishop.name,
                      .bishopGengFeng = GetPray(bishop),
                      .bishopRange = GetMissionary(bishop),
                      .gengFeng = Temples::WorshipOf().yield,
                      .range = Temples::WorshipOf().range});
        // The limit is the studied range plus the bishop's share: 3 and 2 give 5. Hastening passes
        // id 0 for the city's own temple.
        F_MainTypeBtn.Offer({
            {"供奉",
             [this, home, most = Temples::WorshipOf().range + GetMissionary(bishop)]
             {
                 AskToConsecrate(this, *home, most,
                                 "花费 {0}金币进行供奉，持续12小时，可多次供奉,最高只能侍奉48小时。确定吗?");
             }},
            {"主教调遣", [id = home->templeId] { Open("UIPanel/QPH/BishopSettingPanel", {id}); }},
            {"加速供奉", [this, end = home->endTime] { AskToHasten(this, 0, end); }},
        });
    }

    void ShowTemple(int32_t index, ZCommonBt& button)
    {
        button.setName(Say(temples[index].barracksId != 0 ? "营寨({0},{1})" : "庙宇({0},{1})",
                           {temples[index].x, temples[index].y}));
    }

    void OpenTemple(int32_t index)
    {
        // The order matches what TempleInfoPanel::OnInit reads: false, the id, x, y.
        Open("UIPanel/QPH/TempleInfoPanel", {false, temples[index].templeId, temples[index].x, temples[index].y});
    }

    // Entry i belongs to row i of F_MiaoYiItem.
    std::vector<ZModel::TempleData> temples; // those on the map
};
PANEL(BishopBuildinsInfoPanel)
} // namespace MapWindows
