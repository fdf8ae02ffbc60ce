#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

/// A tree of objects written as text, ready to be copied. Each line is an object, its indentation says below which;
/// then come what concerns the object itself, its components, and behind each of them the members to set:
///
///     HeroRenamePanel size=640,360 UIPlaneComponent LayerType=LT_Normal ZCImage sprite=panel/paper
///       F_BenameText anchor=top pos=0,-60 size=500,60 ZCText text="A new name" size=28
///       F_Back :CommonControl/CloseButton anchor=top-right pos=-30,-30
///
/// `:PATH` takes over another template first. Naming a component or a child that is there already amends it.
/// Of an object itself: `anchor=` (top, bottom-left, centre, fill, fill-top, …), `pos=`, `size=`, `margin=` (left,
/// bottom, right, top) for filled sides, `pivot=`, `scale=`, `rotation=`, `active=`, `layer=`. `#` begins a comment.
class Template
{
public:
    /// Gives the text of the template of that path.
    using Source = std::function<std::string(std::string_view path)>;

    /// Throws with the line's number and what is wrong with it.
    Template(std::string_view name, std::string_view text, const Source& others);
    Template(Template&&) = default;

    const SceneObject& Prototype() const { return *prototype; }

private:
    std::unique_ptr<SceneObject> prototype;
};
