/*
 * Shows a map effect of the registry as one object or, for the ring style, as several on the cells
 * around it. Both ways place their objects through ShowAt. A single object is noted in its entity,
 * while a ring is kept in SkillEffectTagData under the entity's id until RemoveSkillEffectData
 * gives it back. PlayEffectLocal stands apart: it hangs an effect on the player's character and
 * arranges its return at once.
 */
#include "battle/effects/EffectMsg.h"

#include "battle/effects/EffectManage.h"
#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/player/MainUint.h"
#include "common/Sprites.h"
#include "framework/Debuge.h"

#include <fmt/format.h>

namespace
{
constexpr int ringStyle = 2659;
constexpr float beforeUnits = -0.05f; // a floor height

bool Does(const EffectEntity& effect, UnitAnimationEnum action) { return effect.action == static_cast<int>(action); }

void LayOnGround(SceneObject& effect, float floorHeight)
{
    // Relies on an animator being there, so only effects of frames may come here; ShowAt loads no
    // others.
    effect.Get<FrameAnimatorModes>()->SetSortingOrder(0);
    ZCommonFunction::SetSpriteLayerSize(effect, floorHeight, 0);
}

SceneObject* ShowAt(const EffectEntity& effect, const Vector3& place, int playCount)
{
    SceneObject* object = EffectManage::LoadEffect(EffectManage::frames, effect.effectEntityId, effect.dir,
                                                   effect.action, TypePlayModel::SCENE, playCount);
    if (!object) return nullptr;
    object->SetWorldPosition(place);
    ZCommonFunction::SetSpriteLayerSize(*object, beforeUnits, 0);
    // After the line above, whose floor height it replaces.
    if (Does(effect, UnitAnimationEnum::hole)) LayOnGround(*object, 0.2f);
    return object;
}
} // namespace

void EffectMsg::CreateEffectEnitity(int64_t entityId)
{
    using enum UnitAnimationEnum;
    const std::shared_ptr<EffectEntity> effect = Users::Instance().GetEffect(entityId);
    const int style = effect->effectEntityId;
    if (style == ringStyle) return CreateSkillEffect(entityId, *effect);

    // Attacks and holes run through once; the rest get -1 and play without end.
    const bool playsOnce = Does(*effect, pattack) || Does(*effect, mattack) || Does(*effect, hole);
    SceneObject* object = ShowAt(*effect, effect->pos, playsOnce ? 1 : -1);
    if (!object) return;
    effect->effectObj = object;
    const bool isFlat = style == 24406 || (style >= 24408 && style <= 24411);
    // ShowAt has already laid a hole at 0.2, which this would overwrite with -0.01. Style 24407
    // isn't among the flat ones.
    if (isFlat && !Does(*effect, hole)) LayOnGround(*object, -0.01f);
}

void EffectMsg::CreateSkillEffect(int64_t entityId, EffectEntity& effect)
{
    Group ring;
    const std::vector<Vector2> cells = MapManage::GetBorderCellPoints(effect.pos.Flat(), 2);
    for (size_t i = 0; i < cells.size(); ++i)
    {
        // Leaves out every second cell up to index 14: of 16 cells 1, 3, 5 and so on to 15 remain,
        // less those that are obstacles. From 15 on each index counts.
        if ((i % 2 == 0 && i < 15) || Pathfinder::Instance().IsObstacle(cells[i])) continue;
        SceneObject* object = ShowAt(effect, MapManage::CellToWorld(cells[i]), -1);
        if (!object) continue;
        // The ring belongs to SkillEffectTagData, so the entity points to no single object.
        effect.effectObj = nullptr;
        ring.emplace_back(object);
    }
    // Also with an empty ring, when all cells are blocked: the id then has an entry, and
    // GetSkillEffectData gives an empty group instead of null.
    AddSkillEffectData(entityId, std::move(ring));
}

void EffectMsg::PlayEffectLocal(int effectEntityId, int loop, float y, float time)
{
    const Unit* character = ZTInput::Instance().mainUint();
    if (!character) return;
    SceneObject* object = EffectManage::LoadEffect(EffectManage::frames, effectEntityId, TypePlayModel::SCENE, loop, 0);
    if (!object) return;
    object->SetParent(&*character->F_Effect);
    object->SetPosition({0, y, 0});
    ZCommonFunction::SetSpriteLayerSize(*object, beforeUnits, 0);

    LentEffect effect(object);
    // With 3 passes the clip ends and gives the effect back. With -1 it has no end, so the timer
    // does it after `time` seconds; if the effect has gone back before that, the captured copy
    // reads as none and Release does nothing.
    if (loop < 1)
        Timer_Logic::SetTimer(Timer_Logic::Once([effect]() mutable { effect.Release(); }), time);
    else
        effect.ReleaseAtEnd();
}

void EffectMsg::AddSkillEffectData(int64_t id, Group efs)
{
    // The map gets a copy, so `efs` can still be released when the id is taken; the ring that was
    // there first stays.
    if (SkillEffectTagData.try_emplace(id, efs).second) return;
    for (LentEffect& effect : efs) effect.Release();
}

const EffectMsg::Group* EffectMsg::GetSkillEffectData(int64_t id) const
{
    const auto found = SkillEffectTagData.find(id);
    return found == SkillEffectTagData.end() ? nullptr : &found->second;
}

void EffectMsg::RemoveSkillEffectData(int64_t id)
{
    // Taken out of the map before anything is released, so a second call for the id finds nothing.
    auto removed = SkillEffectTagData.extract(id);
    if (!removed) return;
    for (LentEffect& effect : removed.mapped())
    {
        Debuge::LogError(fmt::format("特效{}组移除！！！！", id));
        effect.Release();
    }
}
