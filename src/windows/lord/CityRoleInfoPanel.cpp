/*
 * Fills a sheet of facts about the lord, two drop-down lists of titles and a switch. LoadData
 * rebuilds all of it from CityManage, on opening and whenever the event with the titles arrives. A
 * choice is kept in ownId or vipId, and SendPro sends both together with the switch, so a change
 * of one repeats the other two. While LoadData sets the controls, isDrawing stops their reports
 * from being sent as choices.
 */
#include "common/CodeNames.h"
#include "common/Requests.h"
#include "config/tables/HeroTables.h"
#include "engine/controls/ZCDropdown.h"
#include "engine/controls/ZCText.h"
#include "engine/controls/ZCToggle.h"
#include "framework/window/HotfixComponent.h"
#include "protocol/C2F_SettingSLGTitle.h"
#include "protocol/W2C_InformSLGTitleList.h"
#include "records/online/CityManage.h"
#include "ui/controls/GreyItem.h"
#include "ui/lists/List.h"
#include "windows/territory/Fact.h"

/// What the lord is and has, and which titles he shows.
class CityRoleInfoPanel final : public HotfixComponent
{
    Children<Fact> F_InfoObj{this, "F_InfoObj", &CityRoleInfoPanel::ShowFact};
    Control<ZCDropdown> F_OwnTitle{this, "F_OwnTitle", &CityRoleInfoPanel::ChooseTitle};
    Control<ZCDropdown> F_VipTitle{this, "F_VipTitle", &CityRoleInfoPanel::ChooseVipTitle};
    Control<ZCToggle> F_AutoToggle{this, "F_AutoToggle", &CityRoleInfoPanel::SendPro};

    bool AddResEvent() override
    {
        On("W2C_InformSLGTitleList", &CityRoleInfoPanel::LoadData);
        return true;
    }
    bool AddAction() override
    {
        LoadData();
        return true;
    }

    void LoadData()
    {
        using std::to_string;
        const CityManage& city = CityManage::Instance();
        const UserData& user = city.mUserData;
        const auto& ranks = Military_Rank_DataAsset::Instance();
        const auto ofThirty = [](const auto& list) { return fmt::format("{}/30", list.size()); };
        // The position decides which child shows the value, so a new fact must go where the layout
        // has its place. The temples are counted less one: none or one shows 0, four show 3, and
        // the max keeps the unsigned size from wrapping below zero. A merit too small for any rank
        // shows the name of rank 1.
        facts = {user.userName,
                 to_string(user.lv),
                 ZCText::translate(ZCommonFunction::GetNationName(user.nationId)),
                 to_string(user.remainingSum),
                 user.unionName,
                 ZCText::translate(ZCommonFunction::GetEraName(user.eraId)),
                 to_string(user.reputation),
                 ofThirty(city.mHeroInfoList),
                 ofThirty(city.mBishopDBInfoList),
                 ofThirty(city.mMerchantInfoList),
                 to_string(user.territory),
                 to_string(city.GetSoldierNumber()),
                 fmt::format("{}/{}", std::max<size_t>(1, city.mTempleInfoList.size()) - 1, user.Ismyzd ? 20 : 10),
                 to_string(user.civilization),
                 ZCText::translate(ranks.GetProperty(std::max(1, ranks.GetLv(user.feats))).name),
                 to_string(user.feats),
                 to_string(user.uid),
                 to_string(user.conch),
                 to_string(user.vip)};
        // Must follow the filling of facts, because ShowFact reads them from there.
        F_InfoObj->ReplaceAll();

        const W2C_InformSLGTitleList& titles = city.mInformSLGTitleList;
        ownTitles = titles.dataList;
        // All zeros go first and a single one is put in front, so the entry for no title stands
        // once and on top: 0, 5, 0, 7 becomes 0, 5, 7. An empty list stays empty, and that is what
        // shows the reason further down.
        std::erase(ownTitles, 0);
        if (!titles.dataList.empty()) ownTitles.insert(ownTitles.begin(), 0);
        std::vector<int32_t> vipTitles;
        // Stops at the first id that the table lacks: at vip 5 with titles 1 to 3 in the table,
        // the list has 1, 2, 3. So the ids have no gaps, and ChooseVipTitle can work with index +
        // 1.
        for (int32_t id = 1; id <= user.vip && TitleDataAsset::Instance().Find(id); ++id) vipTitles.push_back(id);

        // Raised before the first control is set and lowered after the last. Anything that reports
        // in between would send the old values back as if the lord had chosen them.
        isDrawing = true;
        // The ids are stored in the same step, so that a later SendPro has both, even if only the
        // switch is touched.
        Offer(*F_OwnTitle, ownTitles, ownId = titles.ownTitleId);
        Offer(*F_VipTitle, vipTitles, vipId = titles.vipTitleId);
        F_AutoToggle->SetOn(titles.isVip);
        ZCommonFunction::Refuse(F_OwnTitle.Object(), ownTitles.empty() ? "还没有称号。声望高了就有。" : "");
        isDrawing = false;
    }
    void ShowFact(int32_t index, Fact& fact) { fact.S_Val->SetText(facts.at(index)); }
    static void Offer(ZCDropdown& list, const std::vector<int32_t>& titles, int32_t chosen)
    {
        std::vector<std::string> names;
        // Id 0 isn't looked up in the table; it has a fixed text for no title.
        for (const int32_t id : titles)
            names.push_back(ZCText::translate(id == 0 ? "无称号" : TitleDataAsset::Instance().GetProperty(id).name));
        list.SetOptions(std::move(names));
        const auto found = std::ranges::find(titles, chosen);
        // The list wants a position, not an id: for 0, 5, 7 the id 7 gives 2. An id that isn't in
        // the list selects the first entry.
        list.SetValue(found == titles.end() ? 0 : static_cast<int32_t>(found - titles.begin()));
    }

    void ChooseTitle(int32_t index)
    {
        if (isDrawing) return;
        // The options were made from ownTitles in the same order, so the position fits, and the
        // first entry gives id 0.
        ownId = ownTitles.at(index);
        SendPro();
    }
    void ChooseVipTitle(int32_t index)
    {
        if (isDrawing) return;
        // This list has no entry for no title; its first one is id 1.
        vipId = index + 1;
        SendPro();
    }
    void SendPro()
    {
        if (!isDrawing)
            ZCommonFunction::Send(
                C2F_SettingSLGTitle{.vipProId = vipId, .isVip = F_AutoToggle->IsOn(), .ownProId = ownId});
    }

    std::vector<std::string> facts; // in the layout's order
    std::vector<int32_t> ownTitles;
    int32_t ownId = 0, vipId = 0;
    bool isDrawing = false; // the controls report also what the panel sets
};
PANEL(CityRoleInfoPanel)
