/*
 * Shows the notices grouped by type, one page at a time. AddAction goes through the table once to
 * renew the stored end time for notices that are due, to collect the types in table order and to
 * pick the tab that opens. Choosing a tab or turning a page changes typeindex or indexnum and then
 * calls LoadItem, which rebuilds the pages and fills in the text, time, counter and turning
 * buttons from those two values.
 */
#include "common/Texts.h"
#include "config/tables/ClientTables.h"
#include "engine/time/TimeUilt.h"
#include "framework/window/HotfixComponent.h"
#include "login/Notices.h"
#include "records/saves/Markers.h"
#include "ui/blocks/Ends.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"

#include <algorithm>

/// The notices: a tab for each type, whose pages can be turned.
class NoticeDataPanel final : public HotfixComponent
{
    struct Tab final : Row
    {
        Control<ZCText> S_Text{this, "S_Text"};
        Control<SceneObject> S_Image{this, "S_Image"}; // it is open
        Control<ZCommonBt> S_Button{this, "S_Button", &NoticeDataPanel::ChooseTab};
    };
    List<Tab> F_QiImage{this, "F_QiImage", &NoticeDataPanel::ShowTab};
    Control<ZCText> F_Text{this, "F_Text"};
    Control<ZCText> F_TimeText{this, "F_TimeText"};
    Control<ZCText> F_CountText{this, "F_CountText"};
    Control<ZCommonBt> F_XiaButton{this, "F_XiaButton", &NoticeDataPanel::TurnOn};
    Control<ZCommonBt> F_ShangButton{this, "F_ShangButton", &NoticeDataPanel::TurnBack};
    Control<ZCommonBt> F_CloseButton{this, "F_CloseButton", &NoticeDataPanel::Close};
    Control<ZCommonBt> mBack{this, "F_Back", &NoticeDataPanel::Close};

    bool AddAction() override
    {
        constexpr int64_t threeDays = 3 * 24 * 60 * 60;
        NoticeShowFile seen;
        seen.ReadFile();
        for (const NoticeDataProperty& notice : NoticeDataAsset::Instance().ProList)
        {
            // A value of 1 keeps the notice from making a tab or renewing the end time.
            if (notice.isshow == 1) continue;
            if (Notices::IsDue(notice, seen))
            {
                // Counted from Today0DianTime and not from the present moment, so opening the
                // window again on the same day gives the same end. The notices after this one are
                // tested against the new value.
                seen.endtime = TimeUilt::Today0DianTime() + threeDays;
                seen.SaveFile();
            }
            if (std::ranges::count(types, notice.type)) continue;
            types.push_back(notice.type);
            // Only the first notice of a type gets this far, and a later match replaces an earlier
            // one: if types 2 and 5 both pass, 5 opens.
            if (notice.index >= 1 && !Notices::IsToday(notice)) typeindex = notice.type;
        }
        // Zero stands for no tab picked yet. This must be settled before the list is refreshed,
        // because ShowTab compares each type with it.
        if (typeindex == 0 && !types.empty()) typeindex = types.front();
        F_QiImage->Refurbish(static_cast<int32_t>(types.size()));
        LoadItem();
        return true;
    }

    void ShowTab(int32_t index, Tab& tab)
    {
        const auto& notices = NoticeDataAsset::Instance().ProList;
        const int type = types[static_cast<size_t>(index)];
        // The search finds a notice each time, as types was collected from this same list; the
        // first notice of the type names the tab.
        tab.S_Text->SetKey(std::ranges::find(notices, type, &NoticeDataProperty::type)->name);
        tab.S_Image.SetActive(type == typeindex);
    }
    void ChooseTab(int32_t index)
    {
        typeindex = types[static_cast<size_t>(index)];
        // The new type may have fewer pages than the old one, so the page goes back to the first.
        indexnum = 0;
        F_QiImage->ReplaceAll();
        LoadItem();
    }

    void LoadItem()
    {
        pages.clear();
        for (const NoticeDataProperty& notice : NoticeDataAsset::Instance().ProList)
            if (notice.type == typeindex) pages.push_back(&notice);
        // Highest sort first; equal values keep the order of the table.
        std::ranges::stable_sort(pages, std::greater{}, &NoticeDataProperty::sort);

        const bool isEmpty = pages.empty();
        F_CountText->SetText(isEmpty ? "0/0" : fmt::format("{}/{}", indexnum + 1, pages.size()));
        // Adding one avoids size() - 1, which would wrap round when there are no pages. With three
        // pages, indexnum 2 shows "3/3" and 3 >= 3 marks the last; with none, both ends are
        // reported.
        ShowEnds(*F_ShangButton, *F_XiaButton, indexnum == 0, indexnum + 1 >= pages.size());
        F_Text->SetText(isEmpty ? "" : ZCommonFunction::TranslationChamgeString(pages[indexnum]->notice));
        F_TimeText->SetText(isEmpty ? "" : pages[indexnum]->strtime);
    }
    void TurnOn()
    {
        ++indexnum;
        LoadItem();
    }
    void TurnBack()
    {
        --indexnum;
        LoadItem();
    }
    void Close() { CloseMySelf(); }

    std::vector<int> types; // of the tabs
    int typeindex = 0;      // that is open
    std::vector<const NoticeDataProperty*> pages;
    size_t indexnum = 0;
};
PANEL(NoticeDataPanel)
