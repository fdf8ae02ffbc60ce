/*
 * Leafs through the hints and remembers which of them the player ticked as known. OnInit loads the
 * marks and picks the first id, Show draws the hint with that id, and Turn and Mark work on it.
 */
#include "common/Texts.h"
#include "config/tables/ClientTables.h"
#include "engine/Random.h"
#include "framework/window/HotfixComponent.h"
#include "records/saves/Markers.h"
#include "save/RoleManager.h"

/// The game's hints, one at a time. Opened with 1 it begins at the first; with 0, at one that the player doesn't know.
class GameHintPanel final : public HotfixComponent
{
    Control<ZCText> F_DestText{this, "F_DestText"};
    Control<ZCToggle> F_Toggle{this, "F_Toggle", &GameHintPanel::Mark};
    Control<ZCToggle> F_Toggle1{this, "F_Toggle1"};
    Control<ZCommonBt> F_YesButton{this, "F_YesButton", &GameHintPanel::Turn<1>};
    Control<ZCommonBt> F_NoButton{this, "F_NoButton", &GameHintPanel::Turn<-1>};

    static const gamehintAsset& Hints() { return gamehintAsset::Instance(); }
    bool IsMarked(int32_t hint) const { return std::ranges::count(marks.list, hint) > 0; }

    bool OnInit(const Args& args) override
    {
        marks.ReadFile(RoleManager::GetSaveUid());
        // Even with 0 it begins at hint 1 until that one is marked. Only then is one drawn by lot
        // from the unmarked.
        if (args.Get<int32_t>(0, 1) != 0 || !IsMarked(1)) return true;
        std::vector<int32_t> unknown;
        for (const gamehintProperty& row : Hints().ProList)
            if (!IsMarked(row.ID32())) unknown.push_back(row.ID32());
        if (unknown.empty()) return GiveUp();
        // Range has to leave out its upper bound, as unknown[size] would lie past the end.
        id = unknown[Random::Range(0, static_cast<int32_t>(unknown.size()))];
        return true;
    }
    bool AddAction() override
    {
        Show();
        return true;
    }

    void Show()
    {
        using ZCommonFunction::TranslationString;
        F_DestText->SetText(TranslationString("{0}/{1}.{2}", {id, static_cast<int32_t>(Hints().ProList.size()),
                                                              TranslationString(Hints().GetProperty(id).describe)}));
        F_Toggle->SetOn(IsMarked(id));
    }
    template <int32_t step>
    void Turn()
    {
        // Goes one step at least, then on over marked hints while F_Toggle1 is on. Marks are made
        // only for hints shown, so it stops at the latest outside the table.
        do id += step;
        while (F_Toggle1->IsOn() && IsMarked(id));
        // Of 5 hints, 5 + 1 = 6 has no row and becomes 1, while 1 - 1 = 0 becomes the last one's
        // id.
        if (!Hints().Find(id)) id = step > 0 || Hints().ProList.empty() ? 1 : Hints().ProList.back().ID32();
        Show();
    }
    void Mark(bool isKnown)
    {
        // Show sets this toggle too, so a hint already marked is passed over and no id stands
        // twice. Unticking takes no mark away.
        if (!isKnown || IsMarked(id)) return;
        marks.list.push_back(id);
        BataManager::SaveNow(marks);
    }

    GameHintData marks;
    int32_t id = 1;
};
PANEL(GameHintPanel)
