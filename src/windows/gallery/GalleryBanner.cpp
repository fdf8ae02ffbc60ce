/*
 * Composes a banner from image layers whose sprite names are built out of the chosen cut, sign and
 * colour. Changes of the look end in ShowBanner, which reads the controls' present values, redraws
 * every layer and finishes with ShowOrder. The amount field does not alter the banner, so it calls
 * ShowOrder alone.
 */
#include "engine/controls/ZCDropdown.h"
#include "engine/controls/ZCToggle.h"
#include "ui/controls/InputData.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"

#include <optional>

/// The gallery's inputs: a banner is made of cloth, sign, colours and a motto.
class GalleryBanner final : public HotfixComponent
{
    Control<ZCImage> F_Cloth{this, "F_Cloth"};
    Control<ZCImage> F_Sign{this, "F_Sign"};
    Control<ZCImage> F_Pole{this, "F_Pole"};
    Control<ZCImage> F_Tassels{this, "F_Tassels"};
    Control<ZCText> F_Motto{this, "F_Motto"};
    Control<ZCText> F_Order{this, "F_Order"};

    Children<ZCToggle> F_Cuts{this, "F_Cuts", &GalleryBanner::ShowCut, &GalleryBanner::ChooseCut};
    List<ZCommonBt> F_Colours{this, "F_Colours", &GalleryBanner::ShowColour, &GalleryBanner::ChooseColour};
    Control<ZCDropdown> F_Signs{this, "F_Signs", &GalleryBanner::ShowBanner};
    Control<ZCSlider> F_Size{this, "F_Size", &GalleryBanner::ShowBanner};
    Control<ZCToggle> F_HasTassels{this, "F_HasTassels", &GalleryBanner::ShowBanner};
    Control<ZCInputField> F_Words{this, "F_Words", &GalleryBanner::ShowBanner};
    Control<ZCInputField> F_Count{this, "F_Count"};

    static constexpr const char* signs[] = {"龙", "虎", "凤"};
    static constexpr int32_t colourCount = 8, mostBanners = 500;

    bool AddAction() override
    {
        std::vector<std::string> names;
        for (const char* sign : signs) names.push_back(ZCText::translate(sign));
        F_Signs->SetOptions(std::move(names));
        // Must be filled before ChooseColour below, which runs through ShowBanner to ShowOrder,
        // where the optional is dereferenced.
        count.emplace(&*F_Count);
        count->SetData(1, mostBanners, 12);
        F_Count->changed.Add(this, [this](const std::string&) { ShowOrder(); });
        F_Cuts->ReplaceAll();
        ChooseColour(0);
        return true;
    }

    void ShowCut(int32_t index, ZCToggle& toggle) { toggle.SetOn(index == cut); }
    // Only a toggle that turns on changes the cut; one that turns off leaves the index alone and
    // merely redraws.
    void ChooseCut(int32_t index, bool isOn)
    {
        if (isOn) cut = index;
        ShowBanner();
    }
    void ShowColour(int32_t index, ZCommonBt& button)
    {
        button.setSpriteName(fmt::format("banner/colour-{}", index + 1));
        button.Object().SetScale(index == colour ? Vector2{1.2f, 1.2f} : Vector2{1, 1});
    }
    void ChooseColour(int32_t index)
    {
        // Set before the refill, because ShowColour compares with it: the old button shrinks back
        // to 1 and the new one grows to 1.2.
        colour = index;
        F_Colours->Refurbish(colourCount);
        ShowBanner();
    }

    void ShowBanner()
    {
        const auto show = [](const Control<ZCImage>& part, int32_t kind, int32_t design, int32_t colour)
        { part->SetSprite(Sprite::find(fmt::format("banner/{}-{}-{}", kind, design + 1, colour + 1))); };
        // Indices count from 0 but sprite names from 1, so cut 0 in colour 0 is banner/1-1-1.
        show(F_Cloth, 1, cut, colour);
        // The sign is two colours further on, to stand out from the cloth. Colour 7 wraps to (7 +
        // 2) % 8 = 1, which is the name's 2.
        show(F_Sign, 2, F_Signs->Value(), (colour + 2) % colourCount);
        show(F_Pole, 3, cut, colour);
        show(F_Tassels, 4, cut, colour);
        F_Sign.Object().SetScale({F_Size->Value(), F_Size->Value()});
        F_Tassels.SetActive(F_HasTassels->IsOn());
        F_Motto->SetText(F_Words->Text());
        ShowOrder();
    }
    void ShowOrder()
    {
        constexpr int32_t price = 25;
        // An amount of 12 reads 12 × 25 = 300.
        F_Order->SetText(fmt::format("{} × {} = {}", count->scelcetNum, price, count->scelcetNum * price));
    }

    int32_t cut = 0, colour = 0;
    std::optional<InputData> count;
};
PANEL(GalleryBanner)
