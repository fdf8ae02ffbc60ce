/*
 * Turns the learned books of the selected unit into up to eight skill slots and carries out what
 * is pressed. LoadSkillObj builds the list that drawing, cooldowns and presses then share by slot
 * index. A press either uses the skill at once or stores its id in ZTInput as an aim. The attack
 * button only sets a deadline in BattleManage, within which UpdateUseSkill tries to strike in each
 * frame.
 */
#include "windows/battle/screen/SkillBar.h"

#include "battle/looks/UnitAnimation.h"
#include "battle/maps/BattleMapManage.h"
#include "battle/units/skills/UnitSkill.h"
#include "common/DialogManager.h"
#include "config/tables/ItemTables.h"
#include "config/tables/SkillTables.h"
#include "framework/Resources.h"
#include "records/online/CityManage.h"

namespace BattleScreen
{
namespace
{
constexpr size_t slots = 8;

/// The books that the player's hero or beast has learned; none for anybody else.
const std::vector<int32_t>* BooksOf(int64_t id)
{
    if (const auto hero = CityManage::Instance().GetHeroble(id)) return &hero->skillIds;
    if (const auto beast = CityManage::Instance().GetWarBeastNull(id)) return &beast->skillIds;
    return nullptr;
}

const USkillTree* SkillOf(const Unit* unit, int32_t skillId)
{
    // A missing unit, a unit without skills and an unknown skill all give null, so callers need a
    // single test.
    return unit && unit->GetActorSkill() ? unit->GetActorSkill()->GetSkill(skillId) : nullptr;
}
} // namespace

void SkillBar::LoadSkillObj(const Unit* unit)
{
    const std::vector<int32_t>* books = unit ? BooksOf(unit->mUser->heroLongId) : nullptr;
    // The marker hangs on a slot of the former unit, so the aim ends before the slots change, even
    // when the bar is about to be hidden.
    DestoryEffectObj();
    scelectSkillList.clear();
    bar.SetActive(books != nullptr);
    if (!books) return;
    for (const int32_t id : *books)
        if (const auto* book = DB_ITEMDBAsset::Instance().Find(id); book && SkillOf(unit, book->skill_id))
            scelectSkillList.push_back({id, book->skill_id});
    // Cuts ten skills to eight but leaves three at three, as a plain resize to eight would add
    // blank entries. Eight slots are drawn either way, and ShowSlot empties those from index 3 on.
    scelectSkillList.resize(std::min(scelectSkillList.size(), slots));
    F_SkillObj->Refurbish(slots);
}

void SkillBar::ShowSlot(int32_t index, Slot& slot)
{
    if (index >= std::ssize(scelectSkillList)) return slot.ShowNothing(FightSlot::ofSkills);
    slot.ShowSkill(scelectSkillList[index].itemId);
}

void SkillBar::UpdateSkill()
{
    // Asks the unit selected now, which for two seconds after a hero's fall may not be the one the
    // bar was loaded for. A skill it lacks is passed over.
    for (int32_t index = 0; index < std::ssize(scelectSkillList); ++index)
        if (const USkillTree* skill = SkillOf(SelectedHero(), scelectSkillList[index].skillId))
            F_SkillObj->GetValue(index)->ShowCooldown(
                {skill->GetCDTime(), skill->GetSkillCD() > 0 ? skill->CD() : skill->delayCd}, 0);
}

void SkillBar::Use(int32_t index)
{
    constexpr int32_t atUnit = 6, atPlace = 9; // launch modes
    Unit* hero = SelectedHero();
    const int32_t skillId = scelectSkillList.at(index).skillId;
    const USkillTree* skill = SkillOf(hero, skillId);
    // SkillOf gives null for a null hero, so the first test also guards the camp test. The overlay
    // must be empty, meaning that no cooldown shows.
    if (!skill || hero->Camp != EBattleCamp::E || F_SkillObj->GetValue(index)->overlay->FillAmount() != 0) return;

    const int32_t mode = DB_MAGICDBAsset::Instance().GetProperty(skillId).N1_LAUNCH_MODE;
    if (mode == atUnit) return Aim(index, ZTInput::Instance().selectHeroSkillID);
    if (mode == atPlace) return Aim(index, ZTInput::Instance().selectGroupHeroSkillID);
    DestoryEffectObj();
    if (hero->UseMP(skill->CostNum()))
        hero->UseSkill(USCommand{.skillId = skillId});
    else
        DialogManager::ShowTips("精力不足");
}

/// The next tap on the field casts it; a second one on the slot takes the aim back.
void SkillBar::Aim(int32_t index, int32_t& aimedSkill)
{
    const int32_t skillId = scelectSkillList[index].skillId;
    // Compared before DestoryEffectObj ends the aim, since aimedSkill refers to the field in
    // ZTInput itself. With skill 7, the first press stores 7; the second finds it there, clears it
    // and returns.
    const bool wasAimed = aimedSkill == skillId;
    DestoryEffectObj();
    if (wasAimed) return;
    aimedSkill = skillId;
    effectObj =
        &Resources::Template("Model/Effect/skill_effect")->Clone(&F_SkillObj->GetValue(index)->S_Button.Object());
    effectObj->SetScale({0.55f, 0.55f});
}

void SkillBar::DestoryEffectObj()
{
    ZTInput::Instance().SetClickSelectUnit();
    if (effectObj) effectObj->Destroy();
}

void SkillBar::Attack()
{
    Unit* hero = SelectedHero();
    if (!hero) return;
    const Unit* target = hero->GetTarget();
    // In range, a press opens half a second for the blow: at 10.0 the deadline becomes 10.5, and
    // another press at 10.2 moves it to 10.7.
    if (target &&
        static_cast<float>(MapManage::Distance(hero->mUser->pos.Flat(), target->Pos())) <= hero->AttackDistance(target))
        BattleManage::Instance().mUseSkillTime = Time::RealSeconds() + 0.5;
    else
        DialogManager::ShowTips("1943");
}

void SkillBar::UpdateUseSkill()
{
    constexpr int32_t herosBlow = 20000;
    double& until = BattleManage::Instance().mUseSkillTime;
    if (Time::RealSeconds() >= until || !BattleMapManage::IsUseJoy()) return;
    Unit* hero = SelectedHero();
    const Unit* target = hero ? hero->GetTarget() : nullptr;
    if (!target || !hero->IsMoveFinish || !hero->GetUnitAnimation() || !hero->GetUnitAnimation()->IsPlaySkillFinish())
        return;

    USCommand blow{.skillId = herosBlow,
                   .orientation = MapManage::GetUnitPointOri(hero->Pos(), target->Pos()),
                   .isOwnChoice = true};
    // A hero keeps the fixed blow. Others take the skill that suits the distance, and wait for a
    // later frame if there is none or it is still cooling down.
    if (hero->ActorType != EActorType::HERO)
    {
        const USkillTree* next =
            hero->GetActorSkill()->FindNextSkillByDist(hero->AttackDistance(nullptr), target->RangeUnitDistance());
        if (!next || next->GetCDTime() > 0) return;
        blow.skillId = next->Id;
    }
    // This reply sets the shared deadline to 0, so one press gives one blow. After any other, the
    // next frame tries again until the time is up.
    if (hero->Command(blow) == ECommandReply::N) until = 0;
}
} // namespace BattleScreen
