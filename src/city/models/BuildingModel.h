#pragma once

#include "city/scene/CityObject.h"
#include "engine/entities/EntityManager.h"
#include "records/saves/Buildings.h"

class MountObject;
class OwnedBuildings;

/// Shows what a building's record says: by the named parts of its model, by a sign over its roof, by a thief in its
/// street. The parts of each kind stand in templates/Scene/Model/Parts.
class BuildingModel : public CityObject
{
public:
    void ReleaseMount() override;

protected:
    using Kinds = DataHaveBuildingInfo;
    static OwnedBuildings& Owned();

    /// Calls back when that event comes with this building's id.
    void OnOwnEvent(const std::string& name, AnyCallEvent call);
    /// The same, and once now.
    void Follow(const std::string& name, std::function<void()> call);
    /// Shows fire, thief and plague from now on, and what it lacks.
    void FollowDisasters();
    /// What keeps it from working, in a few words over its roof; none when it works.
    virtual const char* Lack() const;
    void ShowLack();

    /// A part that the model lacks is passed over.
    void ShowPart(std::string_view name, bool isShown);
    /// A new sign in the place of the old one; none without its template.
    MountObject* HangSign();
    /// To the pool, unless it waits there already.
    static void GiveBack(Handle<SceneObject>& lent);

private:
    void ShowThief(bool isShown) override;

    Entity entity; // the thief
};

/// For an Outfit: gives the object the parts of that template.
void AddParts(SceneObject& object, const std::string& kind);
/// Adds these components first, then the parts of that template.
template <class... Components>
void AddWithParts(SceneObject& object, const std::string& kind)
{
    (object.Add<Components>(), ...);
    AddParts(object, kind);
}
