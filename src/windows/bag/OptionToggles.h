#pragma once

#include "common/Texts.h"
#include "engine/controls/ZCText.h"
#include "engine/controls/ZCToggle.h"
#include "ui/controls/GreyItem.h"

/// The options that are ticked for getting rid of items (see Bag::IsScrap), in the order of their ticking. The toggle
/// at index 0 stands for option 1.
struct OptionToggles
{
    static constexpr int32_t ofEquipment = 12, ofRunes = 3;

    std::vector<int64_t> ticked;

    /// `named` is the option of equipment that it reads like.
    void Fill(int32_t index, ZCToggle& toggle, int32_t named) const
    {
        constexpr const char* qualities[] = {"白色", "绿色", "蓝色", "紫色"};
        const int32_t tens = named - 5;
        toggle.Object().Find("Label")->Get<ZCText>()->SetText(
            tens < 0 ? ZCText::translate(qualities[named - 1])
                     : ZCommonFunction::TranslationString("{0}-{1}级", {10 * tens + 1, 10 * tens + 10}));
        const bool isWhite = named == 1;
        toggle.SetOn(!isWhite && std::ranges::count(ticked, index + 1) > 0);
        ZCommonFunction::Refuse(toggle.Object(), isWhite ? "白色装备不会自动处理，要一件件来。" : "");
    }
    void Tick(int32_t index, bool isOn)
    {
        std::erase(ticked, index + 1);
        if (isOn) ticked.push_back(index + 1);
    }
};
