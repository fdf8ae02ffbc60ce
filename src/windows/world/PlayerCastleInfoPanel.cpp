/*
 * Shows one castle or barracks from the map and offers what the player may do with it. The window
 * keeps its own copy of the map's record, taken in ShowCity, and the buttons, marches and requests
 * read from that copy. Reputation, gifts and the other figures are not in the record; AskFigures
 * requests them and ShowFigures fills them in. Server events later renew the record, the figures
 * or the friend button separately.
 */
#include "common/CodeNames.h"
#include "config/tables/ItemTables.h"
#include "protocol/C2F_GiveInCharity.h"
#include "protocol/C2F_ReconnoitreCityInfo.h"
#include "protocol/C2S_SlgPlayerCastleInfo.h"
#include "ui/blocks/ItemCell.h"
#include "windows/world/MapWindows.h"

namespace MapWindows
{
/// A lord's castle or barracks on the map. Takes its key, and where it stands in world units.
class PlayerCastleInfoPanel final : public HotfixComponent
{
    struct Gift final : Row
    {
        Control<ItemCell> S_HeadImage{this, "S_HeadImage"};
        Control<ZCText> S_NameText{this, "S_NameText"}, S_ItemNameText{this, "S_ItemNameText"};
        Control<ZCText> S_TimeText{this, "S_TimeText"};
    };
    Control<ZCRawImage> F_MonImage{this, "F_MonImage"};
    Control<ZCText> F_NameText{this, "F_NameText"}, F_SeShuText{this, "F_SeShuText"},
        F_GengHuiText{this, "F_GengHuiText"};
    Control<ZCText> F_ShiDaiText{this, "F_ShiDaiText"}, F_GuoJiaText{this, "F_GuoJiaText"},
        F_ZeBiaoText{this, "F_ZeBiaoText"};
    Control<ZCText> F_ShangWangText{this, "F_ShangWangText"}, F_MingXingText{this, "F_MingXingText"};
    Control<ZCText> F_WengMingText{this, "F_WengMingText"}, F_LingDiText{this, "F_LingDiText"};
    Control<ZCommonBt> F_ShiSeButton{this, "F_ShiSeButton", &PlayerCastleInfoPanel::GiveAlms};
    Control<ZCommonBt> F_XiouJianButton{this, "F_XiouJianButton", &PlayerCastleInfoPanel::Rename};
    Control<ZCommonBt> F_BaiFangButton{this, "F_BaiFangButton", &PlayerCastleInfoPanel::Visit};
    Control<ZCommonBt> F_SuSoButton{this, "F_SuSoButton", &PlayerCastleInfoPanel::Befriend};
    List<Gift> F_LiWuItem{this, "F_LiWuItem", &PlayerCastleInfoPanel::ShowGift};
    ActionList F_BtyeBtn{this, "F_BtyeBtn"};

    bool OnInit(const Args& args) override
    {
        key = args.Get<int64_t>(0);
        // Without a record there would be no owner or cell to work with, so the window gives up.
        // It also means that the first ShowCity has a record to copy.
        if (!CityManage::Instance().GetMapCity(key)) return GiveUp();
        place = {args.Get<float>(1), args.Get<float>(2)};
        return true;
    }

    bool AddResEvent() override
    {
        // Alms change the figures of the castle, so they are requested again instead of being
        // worked out here.
        On("F2C_GiveInCharity", &PlayerCastleInfoPanel::AskFigures);
        On("F2C_InformWorldBuildins", &PlayerCastleInfoPanel::ShowCity);
        for (const char* change : {"F2C_AddFriendDatable", "F2C_DelFriend"})
            On(change, &PlayerCastleInfoPanel::ShowFriendship);
        return true;
    }

    bool AddAction() override
    {
        using enum MarchType;
        // ShowCity must run first: the request, IsOwn, the friend button and the menu all read
        // city, which is unfilled until then.
        ShowCity();
        AskFigures();
        ShowSnapshot(*F_MonImage, place);
        F_XiouJianButton.SetActive(IsOwn());
        F_BaiFangButton.SetActive(!IsOwn());
        ShowFriendship();

        const bool isCountryman = city.nationId == Me().nationId;
        // Ownership, nation and barracksId decide the entries. The player's own castle, with
        // barracksId 0, gets the defence posts and entry; his own barracks get the summons and
        // entry. A countryman's castle gets plunder and help, a foreign one plunder with the hint
        // about scouts, and scouting.
        F_BtyeBtn.Offer({
            {.text = "1851",
             .run = [this] { SendTo(Plunder); },
             .isShown = !IsOwn(),
             .hint = isCountryman ? "" : "先派斥候侦察，就知道有多少守军。"},
            {"1849", [this] { SendTo(HelpCityDefence); }, !IsOwn() && isCountryman},
            {"城防", [] { Open("UIPanel/QPH/CityDefensePostPanel"); }, IsOwn() && city.barracksId == 0},
            {"召集", [this] { March(SummonBarracks, city.barracksId, city.x, city.y); },
             IsOwn() && city.barracksId != 0},
            {"1850", [this] { AskForItem(this, ItemKind::Scouting, [this] { Scout(); }); }, !isCountryman},
            {"进入", [this] { GoToCity(city.barracksId); }, IsOwn()},
        });
        return true;
    }

    /// It stays as it was once it is out of view.
    void ShowCity()
    {
        // The record is copied, not pointed to, so when the map no longer knows the key the texts
        // and orders go on using the last one.
        if (const auto known = CityManage::Instance().GetMapCity(key)) city = *known;
        F_NameText->SetText(city.cityName);
        F_SeShuText->SetText(city.name);
        F_GengHuiText->SetText(city.unionName);
        F_ShiDaiText->SetText(ZCommonFunction::GetEraName(city.eraId));
        F_GuoJiaText->SetText(ZCommonFunction::GetNationName(city.nationId));
        F_ZeBiaoText->SetText(CellText(city.x, city.y));
    }

    // The owner is compared, not the place, so the player's barracks count as his own just like
    // his castle.
    bool IsOwn() const { return city.uid == Me().uid; }

    void AskFigures()
    {
        // Both ids are needed: one lord can have a castle and several barracks under the same uid.
        ZCommonFunction::Send(C2S_SlgPlayerCastleInfo{.uid = city.uid, .barracksId = city.barracksId}, this,
                              &PlayerCastleInfoPanel::ShowFigures);
    }
    void ShowFigures(const S2C_SlgPlayerCastleInfo& figures)
    {
        F_ShangWangText->SetText(Number(figures.reputation));
        F_MingXingText->SetText(Number(figures.popular) + "/100");
        F_WengMingText->SetText(Number(figures.wengMing));
        F_LingDiText->SetText(Number(figures.lingDi));
        // The gifts must be stored before the list is refreshed, because ShowGift reads them by
        // row index.
        gifts = figures.giftItems;
        F_LiWuItem->Refurbish(static_cast<int32_t>(gifts.size()));
    }

    void ShowGift(int32_t index, Gift& row)
    {
        row.S_HeadImage->Show(gifts[index].proId, gifts[index].num);
        row.S_NameText->SetText(gifts[index].giveName);
        row.S_ItemNameText->SetKey(DB_ITEMDBAsset::Instance().GetProperty(gifts[index].proId).S16_NAME);
        row.S_TimeText->SetText(ZCommonFunction::StampToTimesFormats(gifts[index].giveTime));
    }

    void Scout() const
    {
        // No reply handler is given here. The answer arrives as an event, and MainMiniMap opens
        // the report from it.
        ZCommonFunction::Send(C2F_ReconnoitreCityInfo{.uid = city.uid, .barracksId = city.barracksId});
    }

    void GiveAlms()
    {
        // Nothing is sent until the question is confirmed, and the screen is not changed here.
        // When F2C_GiveInCharity arrives, AskFigures renews the figures and MainMiniMap shows the
        // success tip.
        HintData::Ask(
            this, {.describe = Say("每次施舍需花费10000黄金，提升一点民心，一天为他人施舍只能施舍1次，确定施舍吗？"),
                   .mConfirm = [this] { ZCommonFunction::Send(C2F_GiveInCharity{.uid = city.uid}); }});
    }

    void Rename() { AskForName(this, ItemKind::CityName, Renamed::City, city.barracksId); }

    // MarchPanel takes these values by position, so their order matters. Plunder, help and visits
    // all pass through here; a summons goes through March instead, with the barracks as its
    // target.
    void SendTo(MarchType type) const
    {
        Open("UIPanel/QPH/MarchPanel", {type, city.uid, city.x, city.y, city.barracksId});
    }
    void Visit() { SendTo(MarchType::PayAVisit); }

    // Runs at opening and again whenever a friend is added or removed, so the button goes away
    // once the lord is a friend.
    void ShowFriendship() { F_SuSoButton.SetActive(!IsOwn() && !IsFriend()); }
    bool IsFriend() const { return CityManage::Instance().IsFriend(city.uid); }
    void Befriend() { Open("UIPanel/QPH/AddFriendCallPanel", {city.uid, "", 0}); }

    int64_t key = 0; // by which the map knows it
    ZModel::WorldBuildins city;
    Vector2 place;
    std::vector<ZModel::SLGGiftItem> gifts;
};
PANEL(PlayerCastleInfoPanel)
} // namespace MapWindows
