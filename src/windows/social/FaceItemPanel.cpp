/*
 * Offers the chat faces of one set at a time, with a tab for each set, and sends the picked one's
 * name as FaceItemEventKey, which ChatView appends to its line.
 */
#include "config/tables/ClientTables.h"
#include "framework/PlayerManager.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/TabRow.h"

/// Faces for the chat's line. It stays open for the next one.
class FaceItemPanel final : public HotfixComponent
{
    Control<TabRow> F_TypeBtn{this, "F_TypeBtn", &FaceItemPanel::ChooseSet};
    List<ItemCell> F_Item{this, "F_Item", &FaceItemPanel::ShowFace, &FaceItemPanel::Pick};

    bool AddAction() override
    {
        std::vector<std::string> names;
        // sets and names grow together, one entry for each new type in the table's order, so a
        // tab's index finds its set. Types 2, 2, 1 give sets 2 and 1, and the tab selected for
        // type 1 is then index 1.
        for (const ChatsDataProperty& face : ChatsDataAsset::Instance().ProList)
        {
            if (std::ranges::count(sets, face.type) > 0) continue;
            sets.push_back(face.type);
            names.emplace_back(face.type == 1 ? "普通表情包" : face.type >= 2 && face.type <= 7 ? "动态表情包" : "");
        }
        F_TypeBtn->SetNames(std::move(names));
        F_TypeBtn->Select(static_cast<int32_t>(std::ranges::find(sets, 1) - sets.begin()));
        LoadChatItem(1);
        return true;
    }

    void ChooseSet(int32_t tab) { LoadChatItem(sets.at(static_cast<size_t>(tab))); }

    void LoadChatItem(int32_t set)
    {
        faces = ChatsDataAsset::Instance().GetList(set);
        // Highest sort first; equal ones keep the order of GetList. ShowFace and Pick both index
        // this result.
        std::ranges::stable_sort(faces, std::greater(), &ChatsDataProperty::sort);
        F_Item->Refurbish(static_cast<int32_t>(faces.size()));
    }

    void ShowFace(int32_t index, ItemCell& cell)
    {
        const ChatsDataProperty& face = *faces[static_cast<size_t>(index)];
        cell.ShowPicture(fmt::format("UI2/Chat/{}/{}", face.type, face.icon));
    }
    void Pick(int32_t index) { PlayerManager::Send("FaceItemEventKey", {faces.at(static_cast<size_t>(index))->name}); }

    std::vector<int32_t> sets;
    ChatsDataAsset::Rows faces;
};
PANEL(FaceItemPanel)
