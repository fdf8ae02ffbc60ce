/*
 * Turns paths of names into scene objects and back into names. Find chooses an open window and
 * goes down the path with FindBelow, and with FindRow where a step has a row in brackets. List
 * goes the other way: ListBelow walks through what is shown, builds such names and has Read give
 * the values. Both number rows by the same rules, so a listed row is the one that Find returns.
 */
#include "app/WindowControls.h"

#include "engine/controls/ZCDropdown.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCInputField.h"
#include "engine/controls/ZCScrollView.h"
#include "engine/controls/ZCSlider.h"
#include "engine/controls/ZCText.h"
#include "engine/controls/ZCToggle.h"
#include "engine/scene/FieldText.h"
#include "framework/window/WindowStack.h"
#include "ui/lists/ZCScrollRect.h"

#include <algorithm>
#include <fmt/format.h>
#include <map>

namespace
{
// "ui/BagPanel" gives "BagPanel". Without a slash rfind returns npos, and npos + 1 is 0, so the
// whole name stays. The result points into the window's HandleID and is valid only as long as that
// is.
std::string_view ShortName(const ZBasePlane& window)
{
    return std::string_view(window.HandleID).substr(window.HandleID.rfind('/') + 1);
}

// Direct children only, in their order, from which the row numbers come. An empty name takes them
// all.
std::vector<SceneObject*> Shown(const SceneObject& parent, std::string_view name = {})
{
    std::vector<SceneObject*> shown;
    for (SceneObject* child : parent.Children())
        if (child->IsActive() && (name.empty() || child->Name() == name)) shown.push_back(child);
    return shown;
}

/// Depth first: the first one that is shown, else the first.
SceneObject* FindBelow(const SceneObject& scope, std::string_view name)
{
    SceneObject* hidden = nullptr;
    for (SceneObject* child : scope.Children())
    {
        // A child of that name ends the search on its branch, even a hidden one; nothing below it
        // is looked at.
        SceneObject* found = child->Name() == name ? child : FindBelow(*child, name);
        if (found && found->IsActive()) return found;
        // The first hidden match is kept, so that Find can tell a hidden control from one that
        // doesn't exist.
        if (!hidden) hidden = found;
    }
    return hidden;
}

/// Whether it is one of several objects with that name: a list's copies beside what they were copied from.
bool IsCopy(const SceneObject& object)
{
    const SceneObject* parent = object.Parent();
    return parent && std::ranges::count(parent->Children(), object.Name(), &SceneObject::Name) > 1;
}

/// What shows of a list, by the rows' numbers: the copies of an object, else the children of one.
std::map<size_t, SceneObject*> RowsOf(const SceneObject& named)
{
    // A map, because a scrolled list's objects carry their own indexes, which needn't start at 0.
    std::map<size_t, SceneObject*> rows;
    if (auto* list = named.Get<ZCScrollRect>())
    {
        for (const ZCScrollRect::ScrollItem& item : list->GetAllItem())
            rows[static_cast<size_t>(item.m_Index)] = item.m_GameObject.Get();
        return rows;
    }
    const auto* view = named.Get<ZCScrollView>();
    const bool isCopy = IsCopy(named);
    // Three cases: a copy stands for all its shown siblings of the same name, a scroll view for
    // the children of its content, and anything else for its own children. These rows are counted
    // from 0.
    const SceneObject& place = isCopy ? *named.Parent() : view && view->Content() ? *view->Content() : named;
    for (SceneObject* row : Shown(place, isCopy ? named.Name() : "")) rows.emplace(rows.size(), row);
    return rows;
}

SceneObject& FindRow(const SceneObject& named, size_t row)
{
    // A long list has objects only for the rows in view.
    auto* list = named.Get<ZCScrollRect>();
    // A row out of view is scrolled to by its group: with three to a group, row 7 is in group 7 /
    // 3 = 2. The rows must be fetched again afterwards. A negative row, cast to size_t, is huge
    // and so ends in the exception below.
    if (list && row < static_cast<size_t>(list->m_MaxNum) && !RowsOf(named).contains(row))
        list->SelectGroup(static_cast<int32_t>(row) / list->m_GroupNum, true);

    const auto rows = RowsOf(named);
    const auto found = rows.find(row);
    if (found == rows.end())
        throw std::invalid_argument(fmt::format("{} has {} rows, counted from 0", named.Name(),
                                                list ? static_cast<size_t>(list->m_MaxNum) : rows.size()));
    return *found->second;
}

// The name alone decides, not the components: F_Close and S_Use are controls, Title is none.
bool IsControl(const SceneObject& object) { return object.Name().starts_with("F_") || object.Name().starts_with("S_"); }

using Values = std::vector<std::pair<std::string, std::string>>;

// Objects that are no controls leave no trace in the names, since FindBelow searches at any depth.
// Only rows add to the prefix, because without their number the controls in them would share one
// name.
void ListBelow(const SceneObject& parent, const std::string& prefix, Values& list)
{
    for (SceneObject* child : Shown(parent))
    {
        const auto alike = Shown(parent, child->Name());
        const auto place = std::find(alike.begin(), alike.end(), child) - alike.begin();
        // IsCopy counts hidden siblings too, while the place counts shown ones: a single visible
        // copy is still called [0].
        const bool isRow = IsControl(*child) && IsCopy(*child);
        const std::string name = prefix + child->Name() + (isRow ? fmt::format("[{}]", place) : "");
        if (IsControl(*child)) list.emplace_back(name, WindowControls::Read(*child));

        // The first child's Row component marks a list whose rows have values of their own. The
        // rows of a plain scroll view only lend their number to what stands in them.
        const bool hasRows = child->ChildCount() > 0 && child->Child(0).Get<Row>();
        if (IsControl(*child) && (hasRows || child->Get<ZCScrollView>()))
            for (const auto& [row, object] : RowsOf(*child))
            {
                const std::string rowName = fmt::format("{}[{}]", name, row);
                if (hasRows) list.emplace_back(rowName, WindowControls::Read(*object));
                ListBelow(*object, rowName + "/", list);
            }
        else
            ListBelow(*child, isRow ? name + "/" : prefix, list);
    }
}
} // namespace

ZBasePlane& WindowControls::FindWindow(std::string_view name)
{
    const std::vector<ZBasePlane*> open = WindowStack::All();
    // From the back of the list, where the front window stands.
    for (auto window = open.rbegin(); window != open.rend(); ++window)
        if ((*window)->HandleID == name || ShortName(**window) == name) return **window;
    throw std::invalid_argument(fmt::format("no window {} is open", name));
}

SceneObject& WindowControls::Find(std::string_view path)
{
    // A window's whole path has slashes of its own.
    ZBasePlane* window = nullptr;
    std::string_view rest;
    // Doesn't stop at a match, so the last one, the window furthest in front, wins. For
    // "BagPanel/F_List[2]/S_Use" the name has 8 characters, and the rest starts at 9:
    // "F_List[2]/S_Use". A path that is only the window's name leaves the rest empty, and the
    // window's own object is the result.
    for (ZBasePlane* open : WindowStack::All())
        for (const std::string_view name : {std::string_view(open->HandleID), ShortName(*open)})
            if (path == name || (path.starts_with(name) && path[name.size()] == '/'))
            {
                window = open;
                rest = path.substr(std::min(path.size(), name.size() + 1));
            }
    // No open window fits here, so this call throws and names the first part of the path.
    if (!window) window = &FindWindow(path.substr(0, path.find('/')));

    SceneObject* object = &window->Object();
    if (!rest.empty())
        for (const std::string_view step : SplitText(rest, '/'))
        {
            // In "F_List[2]" the bracket is at 6 of 9 characters, so one character from 7 on is
            // the number. Without a bracket, npos makes the whole step the name.
            const size_t bracket = step.find('[');
            const std::string_view name = step.substr(0, bracket);
            SceneObject* found = FindBelow(*object, name);
            if (!found) throw std::invalid_argument(fmt::format("{} has no {}", object->Name(), name));
            if (bracket != step.npos)
            {
                int32_t row = 0;
                FromText(step.substr(bracket + 1, step.size() - bracket - 2), row);
                found = &FindRow(*found, static_cast<size_t>(row));
            }
            object = found;
        }
    // FindBelow also returns hidden objects when none is shown; here that becomes an error.
    if (!object->IsActive()) throw std::invalid_argument(fmt::format("{} is hidden", path));
    return *object;
}

// Missing and hidden controls both reach this as invalid_argument; other exceptions pass through.
bool WindowControls::IsShown(std::string_view path)
{
    try
    {
        return Find(path).IsActive();
    }
    catch (const std::invalid_argument&)
    {
        return false;
    }
}

// The kinds are tried in a fixed order, because a field or a dropdown may also hold texts or
// pictures, and its value must win over them. A text that is a control itself is passed over, as
// it has an entry of its own. The sprite's name is the last resort, then the empty string.
std::string WindowControls::Read(const SceneObject& control)
{
    if (const auto* field = control.Get<ZCInputField>()) return field->Text();
    if (const auto* toggle = control.Get<ZCToggle>()) return toggle->IsOn() ? "on" : "off";
    if (const auto* slider = control.Get<ZCSlider>()) return fmt::format("{}", slider->Value());
    if (const auto* dropdown = control.Get<ZCDropdown>())
        return dropdown->Options().empty() ? "" : dropdown->Options().at(static_cast<size_t>(dropdown->Value()));
    if (const auto* text = control.Get<ZCText>()) return text->Text();
    // A button's own text stands below it; a picture has none.
    for (const ZCText* text : control.GetAll<ZCText>())
        if (text->Object().IsActive() && !IsControl(text->Object())) return text->Text();
    if (const auto* image = control.Get<ZCImage>(); image && image->GetSprite()) return image->GetSprite()->name;
    return "";
}

std::vector<std::pair<std::string, std::string>> WindowControls::List(const ZBasePlane& window)
{
    // The names start below the window; for Find, the window's name and a slash go before them.
    Values list;
    ListBelow(window.Object(), "", list);
    return list;
}
