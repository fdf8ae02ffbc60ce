/*
 * Checks the controls of an open window and describes in words what is wrong with them. Proofread
 * measures each visible label's layout against its box and, for a translated game, compares the
 * Chinese words in it with those of the allowed names. FindSilent looks for controls that are
 * switched off without a tracked reason. Both name an object by its path from the window on.
 */
#include "app/tour/Proofreading.h"

#include "engine/controls/ZCInputField.h"
#include "engine/controls/ZCSlider.h"
#include "engine/controls/ZCText.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Utf8.h"
#include "ui/controls/GreyItem.h"

#include <algorithm>
#include <fmt/format.h>
#include <set>

namespace
{
bool Fits(const ZCText& label)
{
    const Rectangle area = label.Object().Area();
    const TextLayout& layout = label.GetLayout();
    // What ends in "…" is meant to, a field scrolls, and a label without a box is placed by its anchor alone.
    if (label.Style().overflow == TextOverflow::Ellipsis || label.Object().GetInParents<ZCInputField>() ||
        area.width <= 0 || area.height <= 0 || layout.Lines().empty())
        return true;
    // A line is higher than its letters.
    const float slack = layout.Size().y / static_cast<float>(layout.Lines().size()) * 0.4f;
    // Two lines with a height of 60 have a slack of 60 / 2 * 0.4 = 12, so a box of 50 still holds
    // them. A cut layout never fits, whatever its size.
    return !layout.IsCut() && layout.Size().x <= area.width + 2 && layout.Size().y <= area.height + slack;
}

/// Every run of Chinese characters.
std::set<std::string_view> ChineseWords(std::string_view text)
{
    // The words are views into `text`, which must outlive them.
    std::set<std::string_view> words;
    size_t start = 0;
    for (size_t at = 0; at < text.size();)
    {
        const size_t before = at;
        // Moves `at` past the character, so `before` is where it began. A Chinese one only
        // lengthens the run; another ends it, and the next run starts behind it. With C for a
        // Chinese character, "CC 5 C" gives "CC", "C" and some empty runs, which are erased at the
        // end.
        if (const char32_t character = NextCharacter(text, at); character >= 0x4E00 && character <= 0x9FFF) continue;
        words.insert(text.substr(start, before - start));
        start = at;
    }
    words.insert(text.substr(start));
    words.erase("");
    return words;
}
} // namespace

std::vector<std::string> Proofread(const SceneObject& window, bool isTranslated, std::string_view names)
{
    const std::set<std::string_view> allowed = ChineseWords(names);
    std::vector<std::string> faults;
    for (const ZCText* label : window.GetAll<ZCText>())
    {
        const SceneObject& object = label->Object();
        if (!object.IsActive() || label->Text().empty()) continue;
        // Cuts off what stands above the window: for a window "A/B/Win", 7 - 3 = 4 characters go,
        // and "A/B/Win/Label" becomes "Win/Label".
        const std::string path = object.Path().substr(window.Path().size() - window.Name().size());
        if (!Fits(*label))
            faults.push_back(fmt::format("{} has {:.0f}×{:.0f} for \"{}\", which takes {:.0f}×{:.0f}", path,
                                         object.Area().width, object.Area().height, label->Text(),
                                         label->GetLayout().Size().x, label->GetLayout().Size().y));
        // Both sets are sorted, as `includes` needs. A text without Chinese has an empty set,
        // which passes; a mere part of an allowed word doesn't.
        if (isTranslated && !std::ranges::includes(allowed, ChineseWords(label->Text())))
            faults.push_back(fmt::format("{} isn't translated: \"{}\"", path, label->Text()));
    }
    return faults;
}

std::vector<std::string> FindSilent(const SceneObject& window)
{
    std::vector<std::string> faults;
    for (const Pressable* control : window.GetAll<Pressable>())
    {
        const SceneObject& object = control->Object();
        const auto* lock = object.Get<LockReason>();
        const bool isBar = object.Get<ZCSlider>(); // shows how far something is
        // A lock that isn't tracked doesn't count as a reason.
        if (object.IsActive() && !control->IsInteractable() && !(lock && lock->IsTracked()) && !isBar)
            faults.push_back(object.Path().substr(window.Path().size() - window.Name().size()) +
                             " is switched off and doesn't say why");
    }
    return faults;
}
