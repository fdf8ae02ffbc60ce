/*
 * Sets up the card over a unit, fills it from the unit's record and fits it to the body's picture.
 * The constructor finds the parts, hooks up the button, registers for events and then shows the
 * unit's state; Start repeats the name and adds the select area and the face. Reset runs the last
 * two stages again for a reborn unit, without registering its events twice. SetRectHigth links the
 * stages: once set, the measured size and place take precedence over the fixed ones.
 */
#include "battle/looks/card/UnitCard.h"

#include "battle/control/BattleManage.h"
#include "battle/looks/card/Picking.h"
#include "battle/looks/card/SaDiaoFace.h"
#include "battle/scene/User.h"
#include "battle/units/Unit.h"
#include "common/Sprites.h"
#include "config/tables/HeroTables.h"
#include "config/tables/UnitTables.h"
#include "engine/controls/Canvas.h"
#include "engine/controls/ZCSlider.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "ui/controls/ZCommonBt.h"

namespace
{
constexpr float usualHeight = 80; // of a card over its unit's feet
constexpr float cardUnits = 100;  // to one of the world

GameProgress SceneNow() { return ZLoadSceneManager::Instance().mCurGameProgress; }

// Throws with the child's name when the card lacks it, so a template that doesn't fit fails here
// and not at a later use.
template <class T>
T* CardPart(const SceneObject& card, std::string_view name)
{
    const SceneObject* object = card.Find(name);
    if (!object) throw std::runtime_error(fmt::format("没有找到物体：{}", name));
    return object->Get<T>();
}

// Empty for kinds without an icon, such as PLAYER or NPC; LoadMapIcon then turns the image off, as
// it might still show an earlier unit's.
std::string HeadIconOf(const Unit& unit)
{
    using enum EActorType;
    const EActorType kind = unit.ActorType;
    if (kind == HERO) return "UI2/Hero/" + TavernAsset::Instance().GetProperty(unit.Id).image;
    if (kind == WarBeast) return fmt::format("UI2/Item/{}", Battle_BeastAsset::Instance().GetProperty(unit.Id).icon);
    if (kind != SOLDIER && kind != BASECAMP && kind != SLGMon && kind != Tower) return {};
    return "UI2/Image/" + DB_MONSTERDBAsset::Instance().GetProperty(unit.Id).icon;
}
} // namespace

UnitCard::UnitCard(Unit& owner) : Owner(owner)
{
    // The order counts: ComponentEvent needs the button and mRaycetUnit from FindObject, and
    // AddAction hands mRaycetUnit on to the collider.
    FindObject();
    ComponentEvent();
    AddResEvent();
    AddAction();
}

void UnitCard::FindObject()
{
    SceneObject& card = *Owner.UIRoleInfoObj;
    card.Get<Canvas>()->camera = Camera::Main();
    F_HpMpObj = card.Find("F_HpMpObj");
    F_Typesetting = card.Find("F_Typesetting");
    F_TextName = CardPart<ZCText>(card, "F_TextName");
    F_BigTextHp = CardPart<ZCText>(card, "F_BigTextHp");
    F_HpSlider = CardPart<ZCSlider>(card, "F_HpSlider");
    F_MHpSlider = CardPart<ZCSlider>(card, "F_MHpSlider");
    F_SelectButton = CardPart<ZCommonBt>(card, "F_SelectButton");
    // For camp F the handle stays empty, by which ComponentEvent leaves out hovering.
    if (Owner.Camp != EBattleCamp::F) mRaycetUnit = F_SelectButton->Object().Get<RaycetUnit>();
    damageText.label = CardPart<ZCText>(card, "F_FlyText");
    skillText.label = CardPart<ZCText>(card, "F_SkillText");

    // The object may have been another unit's.
    F_MHpSlider->Object().SetActive(false);
    card.Find("F_BattleCampImage")->SetActive(false);
    F_HpMpObj->SetPosition({0, usualHeight});
    damageText.label->SetText("");
    skillText.label->SetText("");
}

void UnitCard::AddResEvent()
{
    MsgMesh& events = Owner.mMsgMesh;
    events.RegEvent("BattleShowUiEvent", [this](const Args&) { SettingUnitUiShow(); });
    events.RegEvent("TeamPlayerUpdateEvent",
                    [this](const Args&)
                    {
                        if (Owner.Camp != EBattleCamp::F) SetttingHpStyle(true);
                    });
    events.RegEvent("SetttingHpStyle",
                    [this](const Args& args)
                    {
                        // The second argument is a number: 0 gives the enemy's bar picture, 1 or
                        // more the teammate's.
                        if (args.Get<int64_t>(0) == Owner.GUID) SetttingHpStyle(args.Get<int32_t>(1) < 1);
                    });
}

void UnitCard::AddAction()
{
    // Clear hides this object and stops the button from taking the pointer; these two lines set
    // both anew for the next life.
    F_HpMpObj->SetActive(SceneNow() != GP_City);
    F_SelectButton->Object().Get<ZCImage>()->takesPointer = Owner.Camp != EBattleCamp::F;
    SettingUnitUiShow();
    SetInfo();
    // Starts the first-hurt state over, so a reborn monster's bar is full again until its health
    // falls.
    isFirstHp = true;
    lastHp = Owner.mUser->hp;
    SetTilte();
    UnitSceletEvent();
    LoadMapIcon();
    PlayerManager::Send("UnitCardEvent", {Owner.GUID});
}

/// By now the unit knows its name and its kind of troops.
void UnitCard::Start()
{
    SetInfo();
    // After SetHpHight has begun its placing, the fixed size must not overwrite the one taken from
    // the picture.
    if (!SetRectHigth) PlaceSelectArea();
    LoadFace();
}

void UnitCard::Reset()
{
    AddAction();
    Start();
}

void UnitCard::Clear()
{
    F_HpMpObj->SetActive(false);
    F_SelectButton->Object().Get<ZCImage>()->takesPointer = false;
    F_TextName->SetColour({});
    if (SaDiaoFaceObj) SaDiaoFaceObj->Object().Destroy();
}

void UnitCard::SettingUnitUiShow() { ShowNameAndBars(BattleManage::Instance().IsShowHp); }

void UnitCard::SelectUnitShowUi(bool isShown)
{
    // When the setting shows the names and bars anyway, the pointer must not hide them on leaving.
    if (!BattleManage::Instance().IsShowHp) ShowNameAndBars(isShown);
}

void UnitCard::ShowNameAndBars(bool isShown)
{
    // An NPC with a u16Showhp of 0 keeps its name but has no bars.
    const bool hasBars = Owner.ActorType != EActorType::NPC || Owner.mUser->u16Showhp != 0;
    F_TextName->Object().SetActive(isShown);
    F_Typesetting->SetActive(isShown && hasBars);
}

void UnitCard::LoadMapIcon()
{
    ZCImage& image = *CardPart<ZCImage>(*F_HpMpObj, "F_HeadImage");
    const std::string icon = HeadIconOf(Owner);
    image.SetEnabled(!icon.empty());
    if (!icon.empty()) ZCommonFunction::SwitchSprite(image, icon);
}

// ---- Its height

void UnitCard::SetHpHight()
{
    // The exchange lets the routine start once. In GP_Battle it isn't reached, so the flag stays
    // false and the fixed places hold.
    if (SceneNow() != GP_Battle && !std::exchange(SetRectHigth, true)) Owner.StartCoroutine(DelayUpdateHpBarHight());
}

// Looks five times, half a second apart, and so waits 2 seconds at most for a living unit with a
// frame. After that the card keeps its place, since the flag bars another start.
Routine UnitCard::DelayUpdateHpBarHight()
{
    for (int tries = 0; Owner.IsDead() || !Owner.AnimationSprite->sprite; ++tries)
    {
        if (tries == 4) co_return;
        co_await Seconds(0.5f);
    }
    PlaceAboveBody();
}

// Heights are counted from the unit's feet in card units. With the middle 0.48 up, a picture 120
// high and a scale of 0.8, top is 48 + 48 = 96, which is kept; a top of 60 becomes 80, and one of
// 130 becomes 90.
void UnitCard::PlaceAboveBody()
{
    const float scale = Owner.F_AnimRootNode->Scale().x, bodyHeight = Owner.AnimationSprite->sprite->Size().y;
    const float middle = (Owner.AnimationTrans->WorldPosition().y - Owner.Pos().y) * cardUnits;
    const float top = middle + bodyHeight * scale / 2;
    Vector2 place{0, top > 100 ? 90 : std::max(top, usualHeight)};
    F_TextName->Object().SetPosition({0, -place.y / 2});

    SceneObject& area = F_SelectButton->Object();
    RectTransform rect = *area.Rect();
    // The 136 caps the height after scaling, the 80 is a floor before it: a body of 100 at scale
    // 0.8 gives 118 * 0.8 = 94.4.
    rect.SetSizeDelta({rect.SizeDelta().x, std::min(std::max(usualHeight, bodyHeight + 18) * scale, 136.0f)});
    area.SetRect(rect);

    if (Owner.ActorType == EActorType::NPC)
    {
        const User& user = *Owner.mUser;
        // The table's shift comes first; the record's own counts when there is no row or its
        // N1_NAME_Y is 0. A u16Showhp of 1 asks for a bar without a shift.
        const DB_NPCDBProperty* row = DB_NPCDBAsset::Instance().Find(user.npcId);
        if (row && row->N1_NAME_Y != 0)
            place.y += static_cast<float>(row->N1_NAME_Y);
        else if (user.u16Showhp > 1)
            place += {static_cast<float>(user.xShowhp), static_cast<float>(user.u16Showhp)};
    }
    F_HpMpObj->SetPosition(place);
}
