/*
 * Keeps the tabs' highlight and the pages in step with one index. New names rebuild the tabs and
 * end in Select. A press goes through Select too, then rewinds and only then reports, so that
 * listeners already find the new index and page.
 */
#include "ui/blocks/TabRow.h"

#include "config/LanguageText.h"
#include "engine/controls/ZCScrollView.h"
#include "ui/blocks/Copies.h"
#include "ui/controls/ZCommonBt.h"

COMPONENT(TabRow)

namespace
{
/// The one of that name that is most closely related.
SceneObject& FindNear(const SceneObject& from, const std::string& name)
{
    // Climbs from the parent upwards, so a page close by wins over one of the same name further
    // out.
    for (const SceneObject* above = from.Parent(); above; above = above->Parent())
        if (SceneObject* found = above->Find(name)) return *found;
    throw std::runtime_error("the window lacks the page " + name);
}

/// Another tab's list doesn't begin where the last one was left.
void Rewind(const SceneObject& tabs)
{
    bool found = false;
    // Ends at the first ancestor with a list that the tabs don't stand in themselves, once its
    // other such lists are rewound too.
    for (const SceneObject* above = tabs.Parent(); above && !found; above = above->Parent())
        for (ZCScrollView* list : above->GetAll<ZCScrollView>())
            if (!tabs.IsBelow(list->Object()))
            {
                list->SetPosition({0, 1});
                found = true;
            }
}
} // namespace

void TabRow::SetNames(std::vector<std::string> keys)
{
    names = std::move(keys);
    ShowCopies(Object(), names.size());
    for (int32_t i = 0; i < std::ssize(names); ++i)
    {
        auto& label = Tab(i).Find("Label")->GetOrAdd<LanguageText>();
        label.lang = names[static_cast<size_t>(i)];
        label.Translate();
        Tab(i).Get<ZCommonBt>()->nBtEvent.Set(this,
                                              [this, i](ZCommonBt*)
                                              {
                                                  if (i == index) return;
                                                  Select(i);
                                                  Rewind(Object());
                                                  changed(i);
                                              });
    }
    // The index outlives the old names: with index 3, five new names keep it, while two turn it to
    // 0.
    Select(index);
}

void TabRow::Select(int32_t next)
{
    index = next >= 0 && next < std::ssize(names) ? next : 0;
    for (int32_t i = 0; i < std::ssize(names); ++i) Tab(i).Find("bgImage")->SetActive(i == index);
    // Several tabs may share a page.
    const std::string shown = index < std::ssize(pages) ? pages[static_cast<size_t>(index)] : "";
    // Compared by name: with pages A,A,B and index 1, both entries for A switch it on, whereas by
    // position the first would differ from the second.
    for (const std::string& page : pages) FindNear(Object(), page).SetActive(page == shown);
}

SceneObject& TabRow::Tab(int32_t which) const { return Object().Child(static_cast<size_t>(which)); }
