#pragma once

#include "common/Colours.h"
#include "config/tables/HeroTables.h"
#include "records/online/Heroes.h"
#include "ui/blocks/PanelPage.h"

/// A general's experience with each kind of troops, and which of its tactics he knows.
class CardTacticsPage final : public PanelPage
{
public:
    void Show(const CardItem& card)
    {
        const Swipe_CardProperty& row = Swipe_CardAsset::Instance().GetProperty(card.proid);
        arts = {
            {"步兵", card.buBingExp, {{"奋战", row.bfz}, {"奋斗", row.bfd}, {"奋迅", row.bfx}}},
            {"骑兵", card.qiBingExp, {{"突破", row.qtp}, {"突进", row.qtj}, {"突击", row.btj}}},
            {"弓骑", card.gongQiExp, {{"骑射", row.gqs}, {"奔射", row.gps}, {"飞射", row.gfs}}},
            {"弓兵", card.gongBingExp, {{"齐射", row.lqs}, {"连射", row.lls}, {"连弩", row.lll}}},
            {"水军", card.xiuJunExp, {{"蒙冲", row.smc}, {"楼船", row.slc}, {"斗舰", row.sdj}}},
            {"器械", card.gongChengExp, {{"井阑", row.gjl}, {"冲车", row.gcc}, {"发石", row.gcfs}, {"象兵", row.gxb}}},
            {"筑垒", card.zuLeiExp, {{"立寨", row.zlz}, {"石兵", row.zsb}, {"布陷", row.zbx}, {"箭橹", row.zjl}}},
            {"谋略", card.mouLeiExp, {{"扰乱", row.mhl}, {"诱陷", row.mxj}, {"攻心", row.mgx}, {"幻术", row.mhs}}},
            {"策略", card.ceLeiExp, {{"骂阵", row.crm}, {"鼓舞", row.ckw}, {"疗伤", row.czl}, {"妖术", row.cys}}}};
        F_WarGameObject->Refurbish(static_cast<int32_t>(arts.size()));
    }

private:
    struct Art
    {
        const char* name;
        int32_t exp;
        std::vector<std::pair<const char*, int>> tactics; // 1: he knows it
    };
    struct Line final : Row
    {
        Control<ZCText> S_Name{this, "S_Name"}, S_AttText1{this, "S_AttText1"};
        Control<ZCText> S_Text1{this, "S_Text1"}, S_Text2{this, "S_Text2"};
        Control<ZCText> S_Text3{this, "S_Text3"}, S_Text4{this, "S_Text4"};
    };
    List<Line> F_WarGameObject{this, "F_WarGameObject", &CardTacticsPage::ShowLine};

    void ShowLine(int32_t index, Line& line)
    {
        const Art& art = arts[static_cast<size_t>(index)];
        line.S_Name->SetKey(art.name);
        line.S_AttText1->SetText(std::to_string(art.exp));
        const std::array texts{&*line.S_Text1, &*line.S_Text2, &*line.S_Text3, &*line.S_Text4};
        for (size_t i = 0; i < art.tactics.size(); ++i)
        {
            const auto [name, flag] = art.tactics[i];
            const std::string text = (flag == 1 ? "●" : "○") + ZCText::translate(name);
            texts[i]->SetText(ZCommonFunction::SetStrColor(text, flag == 1 ? "FFFFFF" : "A9A9A9"));
        }
    }

    std::vector<Art> arts;
};
