/*
 * Draws every row of the city table as a marker and joins neighbouring cities with lines. Markers,
 * table rows and the ends of lines share one index, the position in the table, while ties and
 * marches are looked up by the city's id. LoadItem has to run before InitTradeLine, which takes
 * its count and its positions from the placed markers. Events redraw all the markers and CountDown
 * only their marches; the lines and their colours are set once, when the window is set up.
 */
#include "city/neighbours/Neighbour.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "config/tables/ItemTables.h"
#include "config/tables/WorldTables.h"
#include "framework/window/SceneManager.h"
#include "records/online/CityManage.h"
#include "save/Marches.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "windows/shops/Offers.h"

#include <numbers>

/// The land around the city: its neighbours with their ties to the player, and the roads between them. A city stands on
/// the child of F_Points that is named by its id.
class CityMapPanel final : public HotfixComponent
{
    struct Marker final : Row
    {
        Control<ZCText> S_Text{this, "S_Text"}, S_TimeText{this, "S_TimeText"};
        Control<ZCImage> S_Image{this, "S_Image"}, S_ResImage{this, "S_ResImage"};
        Control<SceneObject> S_Own{this, "S_Own"}, S_Trade{this, "S_Trade"}, S_Ally{this, "S_Ally"},
            S_Conquer{this, "S_Conquer"}, S_HConquer{this, "S_HConquer"}, S_WarImage{this, "S_WarImage"};
        Control<ZCommonBt> S_Button{this, "S_Button", &CityMapPanel::OpenCity};
        Control<ZCommonBt> S_TributaryBtn{this, "S_TributaryBtn", &CityMapPanel::CollectTribute};
    };
    /// Between two markers.
    struct TradeLine
    {
        // Positions in the table, not ids of cities; start is the smaller one.
        int32_t start, end;
    };

    Control<SceneObject> F_Points{this, "F_Points"};
    List<Marker> F_Item{this, "F_Item", &CityMapPanel::ShowCity};
    List<ZCImage> F_TradeLineImage{this, "F_TradeLineImage", &CityMapPanel::SetTransformInfo};

    static const auto& Rows() { return city_mapAsset::Instance().ProList; }
    // Empty when the player has no record of the city in that row, so callers have to check.
    static std::optional<Neighbour> CityAt(int32_t index) { return Neighbour::Find(Rows()[index].ID32()); }

    bool AddResEvent() override
    {
        for (const char* event : {"MarchUpdateEvent", "OtherCityRelation", "UpdateOtherCityInfoEvent"})
            On(event, &CityMapPanel::LoadItem);
        return true;
    }
    bool AddAction() override
    {
        LoadItem();
        InitTradeLine();
        StartCoroutine(CountDown());
        return true;
    }

    void LoadItem()
    {
        // Fills the records only when there are none at all, so that known ties aren't written
        // over.
        if (CitysRecord& cities = RoleManager::Instance().mCitys; cities->Citys.empty()) cities.InitCityData();
        F_Item->Refurbish(static_cast<int32_t>(Rows().size()));
    }
    void ShowCity(int32_t index, Marker& marker)
    {
        const city_mapProperty& row = Rows()[index];
        marker.S_Text->SetText(Offers::Say(row.name));
        ZCommonFunction::SwitchSprite(*marker.S_Image, fmt::format("UI2/Item/city/{}", row.image));
        // A city without a point of its own keeps the position its marker already has.
        if (const SceneObject* point = F_Points->Find(std::to_string(row.ID32())))
            marker.Object().SetWorldPosition(point->WorldPosition());

        const bool isOwn = row.ID32() == CityManage::Instance().mUserData.cityId;
        const auto city = CityAt(index);
        marker.S_Own.SetActive(isOwn);
        // The player's own city and one without a record are shown from a default record, so that
        // their signs are set as well and not left over from an earlier draw.
        ShowTies(marker, city && !isOwn ? city->data : DataCitys::City());
        ShowMarch(index, marker);
    }
    static void ShowTies(Marker& marker, const DataCitys::City& city)
    {
        marker.S_Conquer.SetActive(city.relation == Neighbour::Vassal);
        marker.S_Ally.SetActive(city.relation == Neighbour::Ally);
        marker.S_Trade.SetActive(city.isTrade == 1);
        marker.S_HConquer.SetActive(city.isConquer == 1);
        // The item is looked up too, since the button shows its picture and would have none for an
        // unknown one.
        const bool owesTribute =
            city.relation == Neighbour::Vassal && !city.isTributary && itemAsset::Instance().Find(city.tributaryRes);
        marker.S_TributaryBtn.SetActive(owesTribute);
        if (owesTribute) ZCommonFunction::SwitchSprite(*marker.S_ResImage, Offers::PictureOfGoods(city.tributaryRes));
    }
    static void ShowMarch(int32_t index, Marker& marker)
    {
        const auto march = RoleManager::Instance().mDataMarch.GetMarch(Rows()[index].ID32());
        marker.S_WarImage.SetActive(march != nullptr);
        // The text has to be cleared, or the time of a march that is over would stay on the
        // marker.
        if (!march) return marker.S_TimeText->SetText("");
        // A start of 1000, a length of 300 and a present time of 1250 leave 50. At 1310 the result
        // is -10, which shows as fighting even before isArrive is set; exactly 0 still shows as a
        // time.
        const int64_t left = march->startTime + march->totalTime - ZCommonFunction::GetNetworkTime();
        // The start of one that has arrived is that of its stay.
        const bool isThere = march->isArrive || left < 0;
        marker.S_TimeText->SetText(isThere ? Offers::Say("战斗中") : ZCommonFunction::GetTimeString(left, 2));
    }
    Routine CountDown()
    {
        while (true)
        {
            // Shorter than a second, so that the shown times don't skip one. Only the marches are
            // redone, not the pictures and ties.
            co_await Seconds(0.4f);
            for (int32_t index = 0; index < F_Item->Count(); ++index) ShowMarch(index, *F_Item->GetValue(index));
        }
    }

    /// One for each pair, whether both name the other or only one does.
    void InitTradeLine()
    {
        const auto names = [](int32_t one, int32_t other)
        { return std::ranges::count(Rows()[one].neighbor, Rows()[other].ID32()) > 0; };
        // The inner loop begins after the outer index, so a city is never paired with itself and
        // no pair comes twice: 4 markers give 6 pairs to look at.
        for (int32_t start = 0; start < F_Item->Count(); ++start)
            for (int32_t end = start + 1; end < F_Item->Count(); ++end)
                if (names(start, end) || names(end, start)) TradeLineList.push_back({start, end});
        // Comes after the list is complete, because SetTransformInfo reads the entry for each
        // image.
        F_TradeLineImage->Refurbish(static_cast<int32_t>(TradeLineList.size()));
    }
    void SetTransformInfo(int32_t index, ZCImage& image)
    {
        const TradeLine line = TradeLineList[index];
        const Vector3 start = F_Item->GetValue(line.start)->Object().Position();
        const Vector2 way = (F_Item->GetValue(line.end)->Object().Position() - start).Flat();
        // Two markers in nearly the same place give no useful direction, so the image keeps its
        // size, place and colour.
        if (way.Length() <= 1) return;
        RectTransform rect = *image.Object().Rect();
        // From (10, 10) to (40, 50) the way is (30, 40): the image becomes 50 long and 5 thick and
        // is turned by about 53 degrees. It is then put at the start, so it meets the other marker
        // only if its pivot is at that end.
        rect.SetSizeDelta({way.Length(), 5});
        image.Object().SetRect(rect);
        image.Object().SetRotation(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
        image.Object().SetPosition(start);

        // A road is open only when both ends are friendly; a city without a record counts as not
        // friendly.
        const auto isFriendly = [](int32_t at) { return CityAt(at) && CityAt(at)->IsFriendly(); };
        const Colour open{1, 1, 1}, closed{0.176f, 0.216f, 0.184f};
        image.SetColour((isFriendly(line.start) && isFriendly(line.end) ? open : closed).WithAlpha(0.56f));
    }

    void OpenCity(int32_t index)
    {
        // A press on a city without a record does nothing.
        if (const auto city = CityAt(index))
            SceneManager::Instance().ShowWindos("UIPanel/QPH/CityMapInfoPanel", WT_NoClose, {city->data.cityId});
    }
    void CollectTribute(int32_t index)
    {
        // Throws for a city without a record. The button is meant for a vassal whose record shows
        // tribute still to be collected.
        CityAt(index).value().TributarySucceed();
        // Redraws this one marker, which takes the button away once the tribute is marked as
        // collected.
        F_Item->Replace(index);
    }

    // Entry i belongs to line image i.
    std::vector<TradeLine> TradeLineList;
};
PANEL(CityMapPanel)
