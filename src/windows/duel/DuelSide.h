#pragma once

#include "battle/scene/User.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "protocol/BuffData.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"

namespace ZModel
{
struct BuffData;
}

/// What the duel's screen says of one of the two: names, strength, HP, MP and buffs.
class DuelSide final : public PanelPage
{
public:
    /// The enemy's two names trade places.
    void Begin(bool isEnemy, const std::string& lord, const std::string& hero, int32_t quality, int32_t proId);
    void Bind(UserPtr hero);
    bool Is(int64_t entityId) const { return user && user->entityId == entityId; }
    bool IsDown() const { return user && user->hp < 1; }
    /// Shows his record as it is now. The bars glide there.
    void InitHeroData();
    void TakeBuff(const ZModel::BuffData& buff);
    /// In each frame.
    void Update();

    UserPtr user; // none until he is announced

private:
    struct BuffInfo
    {
        int32_t proid = 0, count = 0;
        double endtime = 0; // real time
    };
    struct BuffRow final : Row
    {
        Control<ZCommonBt> S_Button{this, "S_Button"};
        Control<ZCText> S_NumText{this, "S_NumText"}, S_TimeText{this, "S_TimeText"};
    };

    void ShowBuff(int32_t index, BuffRow& row);
    void UpdateBuff();

    Control<ZCText> S_NameText{this, "S_NameText"}, S_HeroNameText{this, "S_HeroNameText"}, S_Text{this, "S_Text"},
        S_HpText{this, "S_HpText"}, S_MpText{this, "S_MpText"};
    Control<ZCImage> S_HeadImage{this, "S_HeadImage"}, S_HpImage{this, "S_HpImage"}, S_MpImage{this, "S_MpImage"};
    List<BuffRow> F_BuffItem{this, "F_BuffItem", &DuelSide::ShowBuff};

    bool isOwn = false;
    float hpShare = 1, mpShare = 1; // where the bars go
    std::vector<BuffInfo> buffs;
    double nextBuffTime = 0;
};
