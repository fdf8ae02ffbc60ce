/*
 * Draws the summary of one beast: portrait, type, experience, facts and worn pieces. Show stores
 * the beast and then runs the drawing steps, which read it from the member. The rows of facts
 * carry handlers for renaming, teaching and raising the star, and a press on a worn piece looks it
 * up in the beast again. Nothing is refreshed on its own, so Show has to be called again after the
 * beast changes.
 */
#pragma once

#include "common/Colours.h"
#include "common/Sprites.h"
#include "config/tables/HeroTables.h"
#include "config/tables/UnitTables.h"
#include "protocol/C2F_WarBeastUpStar.h"
#include "windows/heroes/FactList.h"
#include "windows/heroes/HeroFigure.h"
#include "windows/heroes/Outfitting.h"

#include <fmt/format.h>

/// Who a beast is, how it is doing and what it wears: what shows beside both pages.
class BeastHeader final : public PanelPage
{
public:
    void Show(const std::shared_ptr<WarBeast>& shown)
    {
        // Must come first, as the steps below take the beast from here and not as an argument.
        beast = shown;
        ShowPicture();
        ShowExperience();
        ShowFacts();
        Outfitting::ShowWorn(*F_HeroEquipItemObj, *beast, places);
        F_AttGameObject->SetText(ZCommonFunction::TranslationString("暴击 +{0}  暴击效果 +{1}  爆抗 +{2}",
                                                                    {beast->criti, beast->critiValue, beast->deCriti}));
    }

private:
    // Cell 0 holds position 1032 and cell 5 holds 1031. Drawing and pressing both go by this
    // array, so a cell and its piece stay matched only while they share it.
    static constexpr std::array places{1032, 1033, 1034, 1035, 1036, 1031};

    Control<FrameAnimatorModes> F_HeroImagej{this, "F_HeroImagej"};
    Control<ZCImage> F_TypeImage{this, "F_TypeImage"}, F_ExpImage{this, "F_ExpImage"};
    Control<ZCommonBt> F_ExpButton{this, "F_ExpButton"};
    Control<ItemGrid> F_HeroEquipItemObj{this, "F_HeroEquipItemObj", &BeastHeader::PressWorn};
    PageOf<FactList> F_Facts{this, "F_Facts"};
    Control<ZCText> F_AttGameObject{this, "F_AttGameObject"};

    void ShowPicture()
    {
        static const std::map<int32_t, std::string> typeimagedict = {
            {1, "486_petPower"}, {2, "495_petDeceit"}, {3, "482_petStrength"}, {4, "493_petIntellect"}};
        constexpr int32_t portraits = 51060; // before that of the first beast
        const auto& row = Battle_BeastAsset::Instance().GetProperty(beast->proId);
        // A beast whose row id is 7 gets figure 51067.
        ShowFigure(*F_HeroImagej, portraits + row.ID32());
        const auto type = typeimagedict.find(row.job);
        // A job outside 1 to 4 has no picture, so the image is hidden and does not keep that of
        // the beast shown before.
        F_TypeImage.SetActive(type != typeimagedict.end());
        if (type != typeimagedict.end()) ZCommonFunction::SwitchSprite(*F_TypeImage, "UI2/Image/" + type->second);
    }
    void ShowExperience()
    {
        const auto needed = HeroLvDataAsset::Instance().GetProperty(beast->lv).exp;
        // The casts keep the fraction: 150 of 600 fills 0.25, where whole-number division would
        // give 0. A level that needs no experience gives an empty bar instead of a division by
        // zero.
        F_ExpImage->SetFillAmount(needed > 0 ? static_cast<float>(beast->exp) / static_cast<float>(needed) : 0);
        TellOnHover(*F_ExpButton, this, "经验值：{0}/{1}", {beast->exp, needed});
    }
    void ShowFacts()
    {
        using std::to_string;
        // Copied into the handlers, so each goes on asking about the beast it was made for when
        // Show brings another. They hold this as well, so the page must outlive them.
        const int64_t id = beast->id;
        // The later rows name their fields because they leave out the label and the handler; in
        // the first three the order of the values counts.
        F_Facts->Show(
            {{"名字",
              ZCommonFunction::HeroQualityColor(ZCommonFunction::GetBeastName(beast->proId, beast->name),
                                                beast->quality),
              "改名", [=, this] { AskForName(this, ItemKind::LordName, Renamed::WarBeast, id); },
              Battle_BeastAsset::Instance().GetProperty(beast->proId).describe},
             {"83", to_string(beast->lv), "经验", [=, this] { AskForExperience(this, Taught::WarBeast, id); }, "",
              "经验球：可以使用经验球来增加战兽的经验。"},
             {"星级", Starred(beast->star), "升星",
              [=, this] { AskForItem(this, ItemKind::Star, C2F_WarBeastUpStar{.heroId = id}); },
              "决定战兽各项资质和成长率能够达到的上限。",
              "战兽升星：综合评分达到需求标准被即可升星。满足条件如下：2星806分，3星1052分，4星1654分，5星2253分。"},
             {.name = "忠诚度",
              .value = to_string(beast->fidelity),
              .hint = "与战兽玩要会增加忠诚度，忠诚度低于50战兽不会随英雄出战。战兽死亡会降低忠诚度。"},
             {.name = "饱食度",
              .value = to_string(beast->satiation),
              .hint = "喂养战兽会增加饱食度。饱食度随时间自然衰减。"},
             {.name = "成长率",
              .value = to_string(beast->growUp),
              .hint = "决定战兽升级时可获得的属性点数。成长率可以通过玩要提高。"},
             {.name = "觉醒",
              .value = to_string(beast->awakening),
              .hint = "战兽觉醒值通过战兽训练提升，战兽觉醒值的提升能够提高战兽属性。"},
             {.name = "评分", .value = to_string(beast->score), .hint = scoreHint}});
    }
    void PressWorn(int32_t index)
    {
        // An empty place yields no piece and the press does nothing. An index beyond the six
        // places makes at() throw.
        if (const auto piece = beast->GetPosEquip(places.at(static_cast<size_t>(index))))
            Outfitting::OfferWorn(this, *piece, 1);
    }

    // clang-format off
    static constexpr const char* scoreHint = "对战兽各项品质的评分，分数越高，战兽的品质越好，影响评分的具体属性有:狂野、狡诈、体魄、智慧属性点、 资质、成长率、技能。最终的评分将会影响战兽的星级提升。";
    // clang-format on

    std::shared_ptr<WarBeast> beast;
};
