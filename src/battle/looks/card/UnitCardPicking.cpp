// How the player picks a unit: by an unseen button on its UnitCard or, by a setting, by the box around its picture.

#include "battle/control/BattleManage.h"
#include "battle/looks/card/Picking.h"
#include "battle/looks/card/UnitCard.h"
#include "battle/maps/BattleMapManage.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/player/MainUint.h"
#include "config/DataManager.h"
#include "engine/Platform.h"
#include "engine/scene/Collider.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "ui/controls/ZCommonBt.h"

namespace
{
/// On the card: the middle of its upper edge, and its size.
struct SelectArea
{
    Vector2 top, size;
};

// The kind goes before the troops: a HERO or WarBeast gets the mounted area whatever its
// mETroopsType, and a BASECAMP is sorted out by Id alone.
SelectArea SelectAreaOf(const Unit& unit)
{
    constexpr SelectArea onFoot{{0, -23.2f}, {52, 57.0854f}}, mounted{{0, -17}, {52, 59.7f}};
    constexpr SelectArea building{{0, 20}, {96, 120}};
    if (unit.ActorType == EActorType::BASECAMP)
    {
        if (unit.Id == 10204) return {{10, 84.7f}, {185.6549f, 157.1064f}};
        return unit.Id == 10201 ? SelectArea{{10, 123.2f}, {52, 134.9759f}} : building;
    }
    if (unit.ActorType == EActorType::HERO || unit.ActorType == EActorType::WarBeast) return mounted;
    switch (unit.mETroopsType)
    {
    case ETroopsType::Cavalryman:
        return mounted;
    case ETroopsType::Crossbowman:
        return {{0, -17}, {57.9f, 73.5f}};
    case ETroopsType::Catapultman:
        return {{0, -30.8f}, {59.8f, 82.65496f}};
    case ETroopsType::Towert:
        return unit.Id == 10205 ? SelectArea{{0, -17}, {96, 142.4375f}} : building;
    default:
        return onFoot;
    }
}

// With mode 0 the card's button picks. With other values its handlers do nothing, and the collider
// from UnitSceletEvent takes over.
bool IsPickedByCard() { return DataManager::Instance().unitCheckMode == 0; }

// Without a chosen skill the click selects the enemy. A chosen group skill makes it do nothing
// here, and a hero's skill is used at once if the hero is of camp E.
void PickEnemy(CombatAIState& battle, Unit& enemy)
{
    ZTInput& input = ZTInput::Instance();
    if (input.selectHeroSkillID < 1)
    {
        if (input.selectGroupHeroSkillID < 1) battle.SelectEnemy(enemy);
        return;
    }
    if (!input.selectHero || input.selectHero->Camp != EBattleCamp::E) return;
    // The command names the skill but no target, so the enemy's GUID is put into ZTInput before
    // the call.
    input.clickSelectUnitId = enemy.GUID;
    input.selectHero->UseSkill(USCommand{.skillId = input.selectHeroSkillID}); // also in the middle of a blow
}

// With the joystick the unit joins the joy selection, and a phone also sends the event. Without it
// a click on a phone selects nothing here.
void PickOwn(CombatAIState& battle, Unit& unit)
{
    const bool isPhone = Platform::Get().isMobile;
    if (BattleMapManage::IsUseJoy())
    {
        battle.AddJoySelect(&unit);
        if (isPhone) PlayerManager::Send("SecletUnitEvent", {unit.GUID});
    }
    else if (!isPhone)
        battle.AddSelect(std::vector{&unit});
}
} // namespace

void UnitCard::ComponentEvent()
{
    // The mode is asked inside the handlers, so a changed setting counts at the next click without
    // hooking up again.
    F_SelectButton->nBtEvent.Set(this,
                                 [this](ZCommonBt*)
                                 {
                                     if (IsPickedByCard()) ClickUnit();
                                 });
    // Handlers of an earlier card on the same object must go even when this unit gets none of its
    // own.
    F_SelectButton->onHovering.Clear();
    if (!mRaycetUnit) return;
    F_SelectButton->onHovering.Add(this,
                                   [this](bool isOver)
                                   {
                                       if (IsPickedByCard()) Hover(isOver);
                                   });
    // This is the collider's way in. It needs no test of the mode, as UnitSceletEvent hands
    // mRaycetUnit over just when the card isn't used for picking.
    mRaycetUnit->SetHovering = WhileAlive(Owner, [this](bool isOver) { Hover(isOver); });
}

void UnitCard::PlaceSelectArea()
{
    const SelectArea area = SelectAreaOf(Owner);
    RectTransform rect = *F_SelectButton->Object().Rect();
    rect.SetSizeDelta(area.size);
    rect.SetAnchoredPosition(area.top);
    F_SelectButton->Object().SetRect(rect);
}

void UnitCard::Hover(bool isOver)
{
    // Leaving is let through for a dead unit, so that a highlight from its lifetime is taken off
    // again; entering is not.
    if (!Owner.Obj || (isOver && Owner.IsDead())) return;
    Material& material = Owner.AnimationSprite->material;
    // BlackMat and GreyMat stay in both directions, or the pointer's leaving would replace them
    // with DefaultMat.
    if (material != DataManager::BlackMat && material != DataManager::GreyMat)
        material = isOver ? DataManager::UnitHighlightMat : DataManager::DefaultMat;
    if (Unit* character = ZTInput::Instance().mainUint()) character->SetMouseTarget(isOver ? &Owner : nullptr);
    SelectUnitShowUi(isOver);
}

void UnitCard::ClickUnit()
{
    // Sent before the checks, so listeners also hear of clicks outside a battle and on the dead.
    PlayerManager::Send("ClickUnitEvent", {Owner.GUID});
    // The shared pointer keeps the battle's state alive to the end of the click, even if
    // BattleManage lets go of it meanwhile.
    const std::shared_ptr<CombatAIState> battle = BattleManage::Instance().mCombatAIState;
    if (ZLoadSceneManager::Instance().mCurGameProgress != GP_Battle || !battle || Owner.IsDead()) return;
    if (Owner.Camp == EBattleCamp::B) PickEnemy(*battle, Owner);
    if (Owner.Camp == EBattleCamp::E && ZTInput::Instance().selectGroupHeroSkillID < 1) PickOwn(*battle, Owner);
}

void UnitCard::UnitSceletEvent()
{
    if (Owner.Camp == EBattleCamp::F || IsPickedByCard()) return;
    SceneObject& body = *Owner.AnimationTrans;
    // A first size, which stays if UpdateBoxBounds finds no frame. As Reset comes through here
    // again, GetOrAdd avoids a second collider.
    body.GetOrAdd<BoxCollider>().size = {0.5f, 0.7f};
    body.GetOrAdd<PlayerCollider2D>().SetInfo(Owner, mRaycetUnit.Get());
    Owner.StartCoroutine(UpdateBoxBounds());
}

// Looks ten times, the first after one second, and ends at the first frame found.
Routine UnitCard::UpdateBoxBounds()
{
    for (int tries = 0; tries < 10; ++tries)
    {
        co_await Seconds(1);
        if (!Owner.AnimationSprite->sprite) continue;
        Owner.AnimationTrans->Get<BoxCollider>()->size = Owner.AnimationSprite->Area().Size();
        co_return;
    }
}
