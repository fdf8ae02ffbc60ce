/*
 * Keeps a particle effect's table row and play mode, and shifts the positions set through it by
 * the row's offset. OnStart listens for the setting message first and then stops the systems of a
 * panel effect, which OnSetting may start later.
 */
#include "battle/effects/CarryEffectData.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "records/tables/Skills.h"

COMPONENT(CarryEffectData)

void CarryEffectData::SetData(TypePlayModel model, const DB_FX_EFFECTProperty* row)
{
    mPlayModel = model;
    data = row;
}

// Without a row nothing is shifted; z is left alone in either case.
Vector3 CarryEffectData::Offset() const { return data ? Vector3(data->F4_POSX, data->F4_POSY) : Vector3(); }
void CarryEffectData::SetPos(const Vector3& pos) { Object().SetWorldPosition(pos + Offset()); }
void CarryEffectData::SetLocalPos(const Vector3& pos) { Object().SetPosition(pos + Offset()); }

void CarryEffectData::OnStart()
{
    mMsgMesh.RegAction<int32_t>("EffectSystemSettingEvent", [this](int32_t setting) { OnSetting(setting); });
    InitData();
}

void CarryEffectData::InitData()
{
    if (playAnimEnum != PlayAnimModel::Panel) return;
    for (ParticleSystem* system : Object().GetAll<ParticleSystem>()) system->Stop();
}

void CarryEffectData::OnSetting(int32_t setting)
{
    constexpr int32_t effectsInPanels = 27;
    if (playAnimEnum != PlayAnimModel::Panel || setting != effectsInPanels) return;
    const auto systems = Object().GetAll<ParticleSystem>();
    // One looping system is enough to start them all, those that don't loop too. With none
    // looping, the effect stays still.
    if (std::ranges::none_of(systems, &ParticleSystem::loop)) return;
    for (ParticleSystem* system : systems) system->Play();
}
