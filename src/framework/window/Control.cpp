/*
 * Binds, hooks and releases the controls an owner has as members, and checks a template for those
 * it lacks. Each control adds itself to its owner's list when constructed, so the list follows the
 * order of declaration. Binding comes before hooking, as a hook needs the control found.
 */
#include "framework/window/Control.h"

void ControlOwner::BindControls(ZCUniversalPanel& place) const
{
    for (ControlBase* control : controls) control->Bind(place);
}

void ControlOwner::HookControls() const
{
    for (ControlBase* control : controls) control->Hook();
}

void ControlOwner::ReleaseControls() const
{
    for (ControlBase* control : controls) control->Release();
}

ControlBase::ControlBase(ControlOwner* owner, std::string name) : name(std::move(name))
{
    owner->controls.push_back(this);
}

void ControlBase::Missing() const { throw std::runtime_error(fmt::format("the window lacks {} ({})", name, Kind())); }

std::string ControlBase::MissingIn(const SceneObject& place) const
{
    const SceneObject* object = place.Name() == name ? &place : place.Find(name);
    if (!object || !IsOne(*object)) return fmt::format("{} {}\n", name, Kind());
    // For a list whose rows have controls, a sample row tells which ones to look for.
    const std::unique_ptr<ControlOwner> sample = SampleRow();
    if (!sample) return "";
    std::string missing;
    const std::vector<const SceneObject*> rows = RowsOf(*object);
    if (rows.empty()) missing += fmt::format("{}'s rows\n", name);
    // If a row of Items lacks an Icon of class Image, the line is "Items/Icon Image", once for
    // each such row.
    for (const SceneObject* row : rows)
        for (const ControlBase* control : sample->Controls())
            if (const std::string lacks = control->MissingIn(*row); !lacks.empty()) missing += name + "/" + lacks;
    return missing;
}
