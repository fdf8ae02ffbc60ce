#pragma once

#include "ui/blocks/HeroRow.h"
#include "windows/world/MapWindows.h"
#include "windows/world/screen/UnitStatus.h"

namespace MapWindows
{
/// A row of the main screen's lists. What it is shown with tells what it says, and what its menu offers.
/// Another kind of unit gets its Show here, and its list in MainUnitLists.cpp.
class UnitRow final : public Row
{
public:
    void Show(const std::shared_ptr<HeroInfo>& hero);
    void Show(const std::shared_ptr<ZModel::BishopData>& bishop);
    void Show(const std::shared_ptr<ZModel::MerchantData>& merchant);
    void Show(const std::shared_ptr<WarBeast>& beast);
    void Show(const ZModel::BarracksCity& city);

private:
    Control<HeroRow> S_Button{this, "S_Button"};
    Control<SceneObject> S_HpImage{this, "S_HpImage"}, S_MpImage{this, "S_MpImage"};
    Control<ZCImage> S_HpSliderImage{this, "S_HpSliderImage"}, S_MpSliderImage{this, "S_MpSliderImage"};
    Control<ZCommonBt> S_PeiBingButton{this, "S_PeiBingButton"};
    List<ZCommonBt> S_BuffBtn{this, "S_BuffBtn", &UnitRow::ShowEffect};

    void Begin(const std::string& picture, const std::string& name, int32_t quality, int32_t lv);
    void ShowPerson(const auto& who);
    void ShowBars(const auto& who);
    void ShowEffects(std::vector<UnitStatus::Effect> next);
    void ShowEffect(int32_t index, ZCommonBt& icon);
    ZCommonBt& Button() const { return *S_Button.Object().Get<ZCommonBt>(); }

    std::vector<UnitStatus::Effect> effects;
};
} // namespace MapWindows
