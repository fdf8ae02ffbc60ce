/*
 * Shows who holds a miracle or one of its towers, lets the player share it or declare war on it,
 * and lists the heroes of his own side there. MiraclePanel asks the server for the holder and
 * builds its menu from the answer; the troop entry opens MiracleMassPanel with 1 or 0 for defence
 * and the table row. That second window asks for the holder again before it requests heroes,
 * because its side may no longer be right. Replies come back through the handler passed to Send,
 * so the holder's names and the first menu appear after the reply.
 */
#include "battle/entry/FightScreen.h"
#include "common/CodeNames.h"
#include "config/tables/WorldTables.h"
#include "engine/time/Time.h"
#include "framework/ZEngine.h"
#include "protocol/C2F_MassAttackMiracleHeros.h"
#include "protocol/C2F_MassDefenseMiracleHeros.h"
#include "protocol/C2F_MiracleInfo.h"
#include "protocol/C2S_SLGMiracleBrackNation.h"
#include "records/TempChat.h"
#include "ui/blocks/Countdown.h"
#include "ui/blocks/ItemGrid.h"
#include "windows/world/MapWindows.h"

namespace MapWindows
{
/// A miracle or its tower: who holds it, who wants it. Takes its row.
class MiraclePanel final : public HotfixComponent
{
    Control<ZCText> F_NameText{this, "F_NameText"}, F_VectorText{this, "F_VectorText"},
        F_GuoJiaText{this, "F_GuoJiaText"};
    Control<ZCText> F_UnionText{this, "F_UnionText"}, F_XiangZhangUnionText{this, "F_XiangZhangUnionText"},
        F_HObjText{this, "F_HObjText"};
    Control<ZCImage> F_BgImage{this, "F_BgImage"};
    // Ask is the countdown's callback: through it the holder is requested anew, and ShowHolder
    // then sets the next deadline or clears it.
    Control<Countdown> F_TimeText{this, "F_TimeText", &MiraclePanel::Ask};
    Control<ItemGrid> F_ItemObj{this, "F_ItemObj"};
    ActionList F_BtnType{this, "F_BtnType"};

    bool OnInit(const Args& args) override
    {
        if (ZEngine::Instance().gameOperation == GameOperation::Alone) return GiveUp();
        proId = args.Get<int32_t>(0);
        return true;
    }

    bool AddAction() override
    {
        Ask();
        F_NameText->SetKey(Site().name);
        F_VectorText->SetText(fmt::format("x:{},y:{}", Site().x, Site().y));
        ZCommonFunction::SwitchSprite(*F_BgImage, "Texture/Tile/City/" + Site().image);
        Amounts goods;
        // The row lists item ids without amounts, so 0 fills the second field of each pair.
        for (const int32_t item : Site().goods) goods.push_back({item, 0});
        F_ItemObj->Show(goods);
        if (Site().type == kMiracleTower) F_HObjText->SetKey("箭塔不计入每周的奖励，守军也比奇迹少，适合练兵。");
        return true;
    }

    const City_TradeProperty& Site() const { return City_TradeAsset::Instance().GetProperty(proId); }
    void Ask() { ZCommonFunction::Send(C2F_MiracleInfo{.cityId = proId}, this, &MiraclePanel::ShowHolder); }

    void ShowHolder(const F2C_MiracleInfo& temp)
    {
        // Nation 0 is a neutral miracle. The line then gives the strength of the garrison from the
        // table row, and the union line below is left blank.
        F_GuoJiaText->SetText(temp.nation != 0 ? ZCommonFunction::GetNationName(temp.nation)
                                               : Say("中立，守军{0}", {StrengthOf(Site().mon_ids)}));
        F_UnionText->SetText(temp.nation != 0 ? temp.uniionName : "");
        // A challenger without a union name is shown by his nation. So dNation, not the name,
        // tells whether there is a challenger, and the menu below tests that.
        F_XiangZhangUnionText->SetText(temp.dUniionName.empty() ? ZCommonFunction::GetNationName(temp.dNation)
                                                                : temp.dUniionName);
        // The reply gives the time that is left, while Until takes a moment. With 90 left at
        // network time 1000 the countdown runs to 1090; 0 or less clears it.
        temp.time > 0 ? F_TimeText->Until(ZCommonFunction::GetNetworkTime() + temp.time) : F_TimeText->Clear();

        const bool isOwn = temp.nation == Me().nationId;
        // The third value of an entry decides whether it is shown. War can be declared on a
        // miracle of another holder that has no challenger yet, but not on a tower. The troop
        // entry copies isOwn, a local that is gone by the time of the tap, and passes it as the 1
        // or 0 that MiracleMassPanel reads.
        F_BtnType.Offer({
            {"分享", [this] { Share(); }},
            {"宣战", [this] { DeclareWar(); }, !isOwn && temp.dNation == 0 && Site().type == kMiracle},
            {isOwn ? "驻扎部队" : "攻击部队",
             [=, this] { Open("UIPanel/QPH/MiracleMassPanel", {int32_t{isOwn}, proId}); }},
        });
    }

    // Membership is checked before rank. mUnion can be empty, so it is tested before its officer
    // is read.
    void DeclareWar() const
    {
        const auto& own = CityManage::Instance().mUnion;
        if (Me().unionName.empty()) return Tip("加入公会后才能向奇迹宣战。");
        if (own && UnionOfficer{own->officer} == UnionOfficer::None) return Tip("会长、副会长和精英才能向奇迹宣战。");
        Open("UIPanel/QPH/DeclareWarPanel", {proId});
    }

    void Share() const
    {
        // The table holds a text key for the name, so it goes through Say before it is put into
        // the pattern. The chat window gets shared ownership of a copy, which outlives this call.
        const TempChat line{.content = Say("奇迹 {0}({1},{2})", {Say(Site().name), Site().x, Site().y}), .type = 4};
        Open("UIPanel/QPH/FriendChatPanel", {std::make_shared<const TempChat>(line)});
    }

    int32_t proId = 0;
};
PANEL(MiraclePanel)

/// The heroes who hold a miracle or have gathered against it. Takes 1 for those who hold it or 0, and its row.
class MiracleMassPanel final : public HotfixComponent
{
    struct Fighter final : Row
    {
        Control<ZCText> S_NameText{this, "S_NameText"}, S_PlayerNameText{this, "S_PlayerNameText"};
        Control<ZCText> S_UnionText{this, "S_UnionText"}, S_StateText{this, "S_StateText"};
        Control<SceneObject> S_ObjImage{this, "S_ObjImage"};
        Control<ZCommonBt> S_Button{this, "S_Button", &MiracleMassPanel::Choose};
    };
    Control<ZCText> F_TitleText{this, "F_TitleText"};
    Control<Countdown> F_TimeText{this, "F_TimeText"};
    Control<SceneObject> F_NoText{this, "F_NoText"};
    List<Fighter> F_HeroObj{this, "F_HeroObj", &MiracleMassPanel::ShowFighter};
    ActionList F_BtnType{this, "F_BtnType"};

    bool OnInit(const Args& args) override
    {
        isDefence = args.Get<int32_t>(0) == 1;
        cityPro = &City_TradeAsset::Instance().GetProperty(args.Get<int32_t>(1));
        return true;
    }

    bool AddAction() override
    {
        using enum MarchType;
        ZCommonFunction::Send(C2F_MiracleInfo{.cityId = cityPro->ID32()}, this, &MiracleMassPanel::Ask);
        F_TitleText->SetKey(isDefence ? "驻扎部队" : "攻击部队");
        const bool isTower = cityPro->type == kMiracleTower;
        // Side and kind of place together pick one of four marches: a defended tower gives
        // MassDefenseMiracleTower, an attacked miracle MassAttackMiracle. The order below keeps
        // its own copy of the choice.
        const MarchType march = isTower ? (isDefence ? MassDefenseMiracleTower : MassAttackMiracleTower)
                                        : (isDefence ? MassDefenseMiracle : MassAttackMiracle);
        F_BtnType.Offer({
            {"派遣", [=, this] { March(march, cityPro->ID32(), cityPro->x, cityPro->y); }},
            {isTower ? "退出" : "回国", [this] { Withdraw(); }, isDefence},
            {"观战", [this] { Watch(); }},
        });
        return true;
    }

    /// For his own side's heroes. The server tells again when it changes hands: then this list is another side's.
    void Ask(const F2C_MiracleInfo& miracle)
    {
        // A defence window needs the player's nation as holder, an attack window needs another
        // one. If a miracle he defends falls, true meets false and the window closes.
        if (isDefence != (miracle.nation == Me().nationId)) return CloseMySelf();
        // Attackers are requested only when the player's nation is the declared challenger. For
        // another nation no request goes out and the list is not filled.
        if (isDefence)
            ZCommonFunction::Send(C2F_MassDefenseMiracleHeros{.cityId = cityPro->ID32()}, this,
                                  &MiracleMassPanel::ShowDefenders);
        else if (miracle.dNation == Me().nationId)
            ZCommonFunction::Send(C2F_MassAttackMiracleHeros{.cityId = cityPro->ID32()}, this,
                                  &MiracleMassPanel::ShowAttackers);
    }

    void ShowAttackers(const F2C_MassAttackMiracleHeros& told)
    {
        // endTime is already a moment, unlike the time in F2C_MiracleInfo, so no network time is
        // added.
        F_TimeText->Until(told.endTime);
        ShowFighters(told.heros);
    }

    void ShowDefenders(const F2C_MassDefenseMiracleHeros& reply)
    {
        isUnguarded = reply.heros.empty();
        ShowFighters(reply.heros);
    }

    /// The chosen one stays so while others come and go. If he goes, the next one takes his place.
    void ShowFighters(const std::vector<ZModel::MassAttackMiracleHero>& now)
    {
        constexpr auto id = &ZModel::MassAttackMiracleHero::heroId;
        // The old position must be taken before the list is replaced; it equals the old size if
        // the chosen one was not in it. With B chosen in A, B, C and A, C arriving, place 1 now
        // selects C. With C chosen and A, B arriving, place 2 is cut to 1 and selects B. The first
        // list selects its first hero, and an empty one leaves the choice as it was.
        const auto place = std::ranges::find(heroes, chosen, id) - heroes.begin();
        heroes = now;
        if (!heroes.empty() && std::ranges::count(heroes, chosen, id) == 0)
            chosen = heroes[std::min(place, std::ssize(heroes) - 1)].heroId;
        F_NoText.SetActive(heroes.empty());
        F_HeroObj->Refurbish(static_cast<int32_t>(heroes.size()));
    }

    void Choose(int32_t index)
    {
        chosen = heroes[index].heroId;
        // Nobody came or went; the rows are filled again so that the mark set in ShowFighter moves
        // to the new choice.
        F_HeroObj->ReplaceAll();
    }

    void ShowFighter(int32_t index, Fighter& row)
    {
        row.S_NameText->SetText(Number(index + 1) + "  " + heroes[index].heroName);
        row.S_PlayerNameText->SetText(heroes[index].playerName);
        row.S_UnionText->SetText(heroes[index].unionName);
        row.S_StateText->SetKey(heroes[index].state == 0 ? "准备中" : "战斗中");
        row.S_ObjImage.SetActive(heroes[index].heroId == chosen);
    }

    void Withdraw() const
    {
        const auto hero = std::ranges::find(heroes, chosen, &ZModel::MassAttackMiracleHero::heroId);
        // The search ends without a hero when the list is empty. One whose state is not 0 is
        // already fighting and cannot be withdrawn, so nothing is sent.
        if (hero == heroes.end() || hero->state != 0) return;
        ZCommonFunction::Send(
            C2S_SLGMiracleBrackNation{.heroId = chosen, .cityId = cityPro->ID32(), .type = cityPro->type});
    }

    void Watch()
    {
        if (isUnguarded) return Tip("1900");
        // More than two seconds must pass between entries: after one at 10.0, a tap at 12.0 is
        // refused and one at 12.5 goes through. A refused tap does not move lookTime, so it does
        // not lengthen the wait.
        if (Time::RealSeconds() - lookTime <= 2) return Tip("1901");
        lookTime = Time::RealSeconds();
        FightScreen::Enter({.miracle = cityPro->ID32()});
    }

    const City_TradeProperty* cityPro = nullptr;
    // isUnguarded is set by ShowDefenders alone; in an attack window it stays false and does not
    // stop Watch.
    bool isDefence = false, isUnguarded = false;
    std::vector<ZModel::MassAttackMiracleHero> heroes;
    // A hero id rather than a row index, so the choice survives a list in another order.
    int64_t chosen = 0;
    double lookTime = 0;
};
PANEL(MiracleMassPanel)
} // namespace MapWindows
