/*
 * Looks up the city whose id it is given and shows its name above a fixed threat, or closes itself
 * when the table has no such city.
 */
#include "common/Texts.h"
#include "config/tables/WorldTables.h"
#include "engine/controls/ZCText.h"

/// A neighbour says that his army has come.
class CityInvaderHintPanel final : public HotfixComponent
{
    Control<ZCText> F_NameLvText{this, "F_NameLvText"}, F_DestText{this, "F_DestText"};

    bool OnInit(const Args& args) override
    {
        city = city_mapAsset::Instance().Find(args.Get<int32_t>(0));
        // AddAction uses city without a check, so an unknown id has to be turned away here.
        if (!city) CloseMySelf(false);
        return city != nullptr;
    }
    bool AddAction() override
    {
        using ZCommonFunction::TranslationString;
        F_NameLvText->SetText(TranslationString(city->name) + " " + TranslationString("进攻你的城市"));
        F_DestText->SetText(TranslationString(
            "我早已对你的统治不满，我的军队已进入你的领地，洗好脖子受死吧。(建议:提高该城市的亲密度)"));
        return true;
    }

    const city_mapProperty* city = nullptr;
};
PANEL(CityInvaderHintPanel)
