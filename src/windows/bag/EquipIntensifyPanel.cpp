/*
 * Two panels enhance a piece of equipment together. The first shows the next level's bonus, chance
 * and gem cost, and collects up to three materials; any change goes through SetData, which redraws
 * it all. Start opens the second with the piece's id and the materials, in a fixed order. That one
 * turns them into a request, plays a sound and leaves the progress to WorkBar, which it supplies
 * with Send and Clear.
 */
#include "audio/ZTAudio.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "framework/window/SceneManager.h"
#include "items/Bag.h"
#include "protocol/C2F_EquipIntensify.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/controls/GreyItem.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/bag/WorkBar.h"

/// Enhances a piece of equipment, in the bag or worn. Takes a shared_ptr<BagItem>.
class EquipIntensifyPanel final : public HotfixComponent
{
    // These values index materials, the cells of F_BtnGameObject and the lists in PickMaterial, so
    // all three must keep this order.
    enum Material : size_t
    {
        Gem,
        Aid,
        Protection
    };

    Control<ItemCell> F_HeadImage{this, "F_HeadImage"};
    Control<ZCText> F_NameText{this, "F_NameText"};
    Control<ZCText> F_AttChunGongJLText{this, "F_AttChunGongJLText"};
    Control<ZCText> F_ChunGongJLText{this, "F_ChunGongJLText"};
    Control<ZCText> F_BaoshiNumLText{this, "F_BaoshiNumLText"};
    Control<ItemGrid> F_BtnGameObject{this, "F_BtnGameObject", &EquipIntensifyPanel::PickMaterial};
    Control<ZCommonBt> F_GetButton{this, "F_GetButton", &EquipIntensifyPanel::Start};

    bool OnInit(const Args& args) override
    {
        // A copy, not the shared record, so SetData has to fetch the piece again to see a new
        // level.
        mBagItem = *args.Get<std::shared_ptr<BagItem>>(0);
        return true;
    }
    bool AddResEvent() override
    {
        On("F2C_GetMoveRefugee", &EquipIntensifyPanel::BeginAnew);
        return true;
    }
    bool AddAction() override
    {
        SetData();
        return true;
    }

    /// None at the top.
    const EquipIntensifyDataProperty* NextStep() const
    {
        // Rows are looked up by the level they lead to: a piece at level 4 uses row 5.
        return EquipIntensifyDataAsset::Instance().Find(mBagItem.lv + 1);
    }

    void BeginAnew()
    {
        // Empties all three slots before redrawing, so the next attempt starts with its materials
        // chosen afresh.
        materials = {};
        SetData();
    }
    void SetData()
    {
        // Takes over the current state of the piece, such as its new level. If it is no longer
        // found, the last copy stays on display.
        if (const auto now = Bag::FindPiece(mBagItem.id)) mBagItem = *now;
        F_HeadImage->Show(mBagItem);
        F_NameText->SetKey(Bag::RowOf(mBagItem.itemId).S16_NAME);

        const EquipIntensifyDataProperty* step = NextStep();
        // The bonus is stored as a fraction and shown as a percentage with at most two decimals:
        // 0.0525 becomes 525, then 5.25.
        F_AttChunGongJLText->SetText(
            step ? ZCommonFunction::TranslationString("下一级属性+{0}%", {std::round(step->att * 10000) / 100})
                 : ZCText::translate("满级"));
        // The chance depends on the aid in its slot, which is why choosing a material redraws the
        // whole panel.
        F_ChunGongJLText->SetText(step ? fmt::format("{}%", Bag::EnhanceChance(*step, materials[Aid])) : "");
        F_BaoshiNumLText->SetText(step ? std::to_string(step->need_num) : "");
        ZCommonFunction::Refuse(F_GetButton.Object(), step ? "" : "已经满级。");

        F_BtnGameObject->SetCount(materials.size());
        // At the top level there is no step to read costs from, so the cells are left without
        // offers.
        if (!step) return;
        for (size_t i = 0; i < materials.size(); ++i) F_BtnGameObject->Cell(i).Offer(materials[i]);
        // After the loop, because the gem's cell shows how many the step takes. An empty gem slot
        // gets no number.
        if (materials[Gem]) F_BtnGameObject->Cell(Gem).SetCount(std::to_string(step->need_num));
    }

    void PickMaterial(int32_t index)
    {
        // What each slot accepts, by Material: either of two gems, either of two aids, or the one
        // protection.
        static const std::vector<int32_t> kinds[] = {
            {ItemKind::Gem, ItemKind::FineGem}, {ItemKind::Aid, ItemKind::GreatAid}, {ItemKind::Protection}};
        // Captured by value below, since the answer comes through a callback that needs to know
        // which slot was asked for.
        const auto slot = static_cast<size_t>(index);
        const auto put = [this, slot](int32_t itemId, int32_t)
        {
            materials[slot] = itemId;
            SetData();
        };
        // The gem is needed in the amount of the next step, the aid and the protection once each.
        // The same kinds are passed for the bag and for the shop.
        TempBagNeedData::Ask(this, {.bagDatas = kinds[slot],
                                    .shopDatas = kinds[slot],
                                    .needNum = slot == Gem ? NextStep()->need_num : 1,
                                    .mAction = put});
    }
    void Start()
    {
        // Just the gem is compulsory; an aid or protection left out is passed on as 0.
        if (materials[Gem] == 0)
            DialogManager::ShowTips("1786");
        else
            SceneManager::Instance().ShowWindos("UIPanel/QPH/EquipIntensifyBarPanel", WT_NoClose,
                                                {mBagItem.id, materials[Gem], materials[Aid], materials[Protection]});
    }

    BagItem mBagItem;
    std::array<int32_t, 3> materials{}; // items by their rows
};
PANEL(EquipIntensifyPanel)

/// The smith at work. Takes the piece's id, then the gem, the aid and the protection.
class EquipIntensifyBarPanel final : public WorkBar
{
public:
    EquipIntensifyBarPanel() : WorkBar(3, 3.3f) {}

private:
    bool OnInit(const Args& args) override
    {
        // The positions and types must match the list in Start: a 64-bit id, then three 32-bit
        // item ids for gem, aid and protection.
        request = {.id = args.Get<int64_t>(0),
                   .baoshiId = args.Get<int32_t>(1),
                   .intensifyId = args.Get<int32_t>(2),
                   .losslessId = args.Get<int32_t>(3)};
        return true;
    }
    bool AddAction() override
    {
        // Without an audio instance the work goes on in silence, and mAudio stays empty.
        if (auto* audio = ZTAudio::FindInstance())
            mAudio = audio->PlayEffectAudio("Music/StrengthenProgress", true, 1, 1);
        return WorkBar::AddAction();
    }
    int32_t Send() override { return ZCommonFunction::Send(request); }
    void Clear() override
    {
        // The handle is tested because no sound may have been started.
        if (mAudio) mAudio->Stop();
    }

    C2F_EquipIntensify request;
    Handle<AudioSource> mAudio;
};
PANEL(EquipIntensifyBarPanel)
