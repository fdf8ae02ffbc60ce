#pragma once

#include "engine/Listeners.h"
#include "engine/scene/Component.h"

#include <string>

class ZCImage;
class ZCText;

/// A hero, bishop or merchant in a list: his portrait, his name in its quality's colour, his level, and a note.
/// `:CommonControl/HeroRow`
///
///     List<HeroRow> F_Hero{this, "F_Hero", &ArmyPanel::ShowHero, &ArmyPanel::ChooseHero};
///     void ShowHero(int32_t index, HeroRow& row) { row.Show(*heroes[index]).SetChosen(index == chosen); }
class HeroRow final : public Component
{
public:
    /// Anybody with a row in the tavern's table.
    template <class Who>
    HeroRow& Show(const Who& who)
    {
        return Show(PortraitOf(who.proId), who.name, who.quality, who.lv);
    }
    /// Begins afresh: without a note, and not chosen.
    HeroRow& Show(const std::string& picture, const std::string& who, int32_t quality, int32_t lv);
    HeroRow& SetNote(std::string text); ///< beside the level: what he does, what he leads
    HeroRow& SetChosen(bool isChosen);

    static std::string PortraitOf(int32_t proId);

    Listeners<> clicked{this};

    MEMBERS(frame, portrait, name, level, note, chosen)

    void OnCreate() override;

private:
    Handle<ZCImage> frame, portrait;
    Handle<ZCText> name, level, note;
    Handle<SceneObject> chosen;
};
