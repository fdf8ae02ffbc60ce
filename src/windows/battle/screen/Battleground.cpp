/*
 * Runs the flags of a battleground and the box with the player's own figures. SetMapData places
 * the flags and fills FlagDataList, whose being empty tells UpdateOwnReviveTime that there is
 * nothing to do. A tap on a flag either sends units to it or starts a capture in mFlagBar, which
 * UpdateFlag carries on until it is done or broken off. Finishing just sends a request: a flag's
 * camp changes when the server's news reaches UpdateFlagData.
 */
#include "windows/battle/screen/Battleground.h"

#include "assets/PoolManager.h"
#include "battle/entry/Opponents.h"
#include "battle/maps/MapManage.h"
#include "battle/scene/Users.h"
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "engine/controls/Canvas.h"
#include "engine/drawing/Camera.h"
#include "protocol/C2W_BattlegroundOccupyFlag.h"
#include "protocol/C2W_OwnBattlegroundInfo.h"
#include "protocol/W2C_OccupyFlagData.h"
#include "ui/tween/ZTween.h"
#include "windows/battle/screen/BattleMiniMap.h"
#include "windows/battle/Teams.h"
#include "windows/main/Hud.h"

namespace BattleScreen
{
namespace
{
constexpr int32_t figureRows = 6;

template <class T>
T& PartNamed(const SceneObject& flag, const char* name)
{
    return *Handle<T>(PartOf<T>(*Handle<SceneObject>(flag.Find(name))));
}
} // namespace

void Battleground::SetMapData(BattleMiniMap& map)
{
    // The check for an empty list makes a second call harmless; without it the flags would be
    // placed twice.
    if (Battle().State != WarState::Battlegroundwaring || !FlagDataList.empty()) return;
    LoadBattleDamage();
    for (const Vector2Int cell : battlegroundFlags) MapFlagCom(cell, map);
}

void Battleground::LoadBattleDamage()
{
    F_BattleRight.SetActive(true);
    Unfold();
    // One row fewer than there are figures: rows 0 to 4 appear now, and the last, the deaths,
    // comes with the first answer in UpateBattleDamage.
    F_BattleDataHint->Refurbish(figureRows - 1);
}

void Battleground::ShowBody(bool isShown)
{
    F_FunBg1.SetActive(isShown);
    F_FunLiButton1.SetActive(!isShown);
}

void Battleground::OpenTeams() { Hud::Open("CombatResultDataPanel", WT_NoClose); }

// ---- Flags

void Battleground::MapFlagCom(Vector2Int cell, BattleMiniMap& map)
{
    const Handle<SceneObject> flag = PoolManager::Instance().GetPool("Model/Prefab/BattlegroundUnit");
    const Vector2 place = MapManage::CellToWorld(cell.x, cell.y);
    flag->SetWorldPosition({place.x, place.y, 0});
    ZCommonFunction::SetSpriteLayerSize(*flag, 0, 0);
    PartNamed<Canvas>(*flag, "Card").camera = Camera::Main();
    // The index is taken before the push below, so it is that of the new entry. An index stays
    // right when the vector grows and moves its entries, which a reference would not.
    PartNamed<ZCommonBt>(*flag, "F_SelectButton")
        .nBtEvent.Set(this, [this, index = FlagDataList.size()](ZCommonBt*) { TapFlag(index); });
    FlagDataList.push_back({cell, flag, &map.AddFlag(MapManage::WorldToCell(place))});
}

void Battleground::TapFlag(size_t index)
{
    const FlagData& flag = FlagDataList[index];
    const Vector2 place = MapManage::CellToWorld(flag.cell.x, flag.cell.y);
    const bool isOwn = flag.camp == Battle().MyCamp;
    ZTween::ZOFade(PartNamed<SpriteRenderer>(*flag.mainpanel, "F_AnimationSprite"), 1, 0.7f)
        .SetDuration(0.1f)
        .SetMode(TM_YoYo, 2);
    for (const auto& [id, user] : Users::Instance().players)
    {
        if (user->uid != Users::UID()) continue;
        // Distance is in world units: a unit 0.4 away from a flag of another camp can start a
        // capture, one exactly 1 away is sent there first. At an own flag a tap just gives the
        // move order.
        if ((user->pos.Flat() - place).Length() >= 1 || isOwn)
        {
            Orders().Move(MapManage::WorldToCell(place), false);
            if (!isOwn) DialogManager::ShowTips("到了旗边再点一次旗帜，站八秒就能占领。");
        }
        else if (!mFlagBar)
            mFlagBar = {index, user, user->cell, Time::RealSeconds()};
    }
}

void Battleground::UpdateFlag()
{
    constexpr double captureSeconds = 8;
    if (!mFlagBar) return;
    const FlagData& flag = FlagDataList[mFlagBar->flag];
    const User& unit = *mFlagBar->unit;
    // The bar grows with real time: after 2 of the 8 seconds it is a quarter full.
    const float fill = Share(Time::RealSeconds() - mFlagBar->starttime, captureSeconds);
    PartNamed<ZCImage>(*flag.mainpanel, "F_FillImage").SetFillAmount(fill);
    if (fill >= 1)
        ZCommonFunction::Send(
            C2W_BattlegroundOccupyFlag{.x = flag.cell.x, .y = flag.cell.y, .entityId = unit.entityId});
    // A full bar ends the capture in the same frame that sent the request, so it goes out once.
    // Leaving the starting cell, dying, or the flag turning to the player's camp ends it as well.
    // After the reset `unit` must not be used, as it was reached through mFlagBar; `flag` lies in
    // FlagDataList and stays valid.
    if (fill >= 1 || unit.cell != mFlagBar->currcell || unit.IsStateDead() || flag.camp == Battle().MyCamp)
        mFlagBar.reset();
    PartNamed<SceneObject>(*flag.mainpanel, "F_BarImage").SetActive(mFlagBar.has_value());
}

void Battleground::UpdateFlagData(const W2C_OccupyFlagData& news)
{
    for (FlagData& flag : FlagDataList)
    {
        const auto told =
            std::ranges::find(news.datas, flag.cell, [](const auto& one) { return Vector2Int{one.x, one.y}; });
        // A flag that the news doesn't mention keeps its camp, and its pictures are simply set
        // again.
        if (told != news.datas.end()) flag.camp = told->camp;
        const std::string picture = fmt::format("UI2/Common/BattleFlag{}", flag.camp);
        SwitchSprite(PartNamed<SpriteRenderer>(*flag.mainpanel, "F_AnimationSprite"), picture);
        SwitchSprite(*flag.uiflag, picture);
    }
}

int32_t Battleground::FlagsOf(int32_t camp) const
{
    return static_cast<int32_t>(std::ranges::count(FlagDataList, camp, &FlagData::camp));
}

// ---- The player's own figures

void Battleground::UpdateOwnReviveTime()
{
    if (FlagDataList.empty()) return;
    ZCommonFunction::Send(C2W_OwnBattlegroundInfo{});
    // Redraws without waiting for the answer, so that the time to rise goes on falling: with
    // ReviveTime 105 it is 5 seconds at 100, and empty from 105 on.
    F_BattleDataHint->ReplaceAll();
}

void Battleground::UpateBattleDamage(const W2C_OwnBattlegroundInfo& figures)
{
    kills = figures.dillNum;
    captures = figures.flagNum;
    deaths = figures.deadNum;
    ReviveTime = figures.reviveTime;
    F_BattleDataHint->Refurbish(figureRows);
}

void Battleground::ShowFigure(int32_t index, ZCText& text)
{
    // The order here is the order of the rows on screen, and `index` has to stay below figureRows.
    // Deaths must remain last, since LoadBattleDamage leaves out the last row.
    const std::string rows[figureRows] = {TranslationString(Battle().MyCamp == 1 ? "银龙队" : "黑龙队"),
                                          Teams::NameOf(Hud::Lord().userName, Hud::Lord().uid),
                                          std::to_string(kills),
                                          Teams::TimeToRise(ReviveTime),
                                          std::to_string(captures),
                                          std::to_string(deaths)};
    text.SetText(rows[index]);
}

void Battleground::LoadUnitCard(int64_t guid)
{
    const Unit* unit = ZTInput::FindUnit(guid);
    if (Battle().State != WarState::Battlegroundwaring || !unit || !unit->Obj) return;
    ZCImage& mark = PartNamed<ZCImage>(*unit->Obj, "F_BattleCampImage");
    mark.Object().SetActive(true);
    // A warCamp other than 1 or 2 leaves the mark switched on with the picture it had.
    if (unit->mUser->warCamp == 1) SwitchSprite(mark, "UI2/Common/3_Red");
    if (unit->mUser->warCamp == 2) SwitchSprite(mark, "UI2/Common/4_Yellow");
}
} // namespace BattleScreen
