/*
 * Shows what mills, warehouses and trading posts hold. Each model follows events of its own
 * record, and FollowRecord fetches that record and passes it on, now and at later events. ShowBays
 * turns the slots into pictures of piles, while the mill also shows its work and a shortage of
 * meals. The outfit at the end picks the model by the building's row and adds the parts.
 */
#include "city/buildings/Site.h"
#include "city/models/BuildingModel.h"
#include "city/scene/Models.h"
#include "common/Sprites.h"
#include "config/tables/ItemTables.h"
#include "records/tables/Buildings.h"
#include "save/Holdings.h"
#include "save/OwnedBuildings.h"

/// Shows its stock as piles in the bays "1", "2", … of its model.
class Storehouse : public BuildingModel
{
protected:
    /// Of the two sets of pictures.
    enum Piles : int32_t
    {
        Stacked = 3,
        Heaped = 4
    };

    void ShowBays(const std::vector<Kinds::Item>& slots, Piles piles, bool byIcon = false)
    {
        for (int32_t bay = 0; const Kinds::Item& slot : slots)
        {
            // The count rises even if the model lacks a bay, so slot and bay stay paired: the
            // third slot belongs to "3" whether or not "2" exists.
            const SceneObject* part = Object().Find(std::to_string(++bay));
            auto* picture = part ? part->Get<SpriteRenderer>() : nullptr;
            if (!picture) continue;
            // An empty slot gets the bare bay of its set. A slot whose item has no row keeps the
            // picture it had.
            if (slot.num < 1)
                ZCommonFunction::SwitchSprite(*picture, piles == Heaped ? "UI2/Scene/Atlas2/21_China_Stor-bays_00218"
                                                                        : "UI2/Scene/Atlas2/21_China_Stor-bays_00217");
            else if (const itemProperty* item = itemAsset::Instance().Find(slot.id))
                ZCommonFunction::SwitchSprite(
                    *picture, fmt::format("UI2/Objects/{}_{}_{}", byIcon ? item->icon : std::to_string(item->sub_type),
                                          static_cast<int32_t>(piles), std::min((slot.num + 99) / 100, 4)));
        }
    }
    /// Calls with its record, now and at each such event.
    template <class Kind>
    void FollowRecord(const std::string& event, std::function<void(const Kind&)> show)
    {
        // The record is looked up at each event and not held; if it is gone, nothing is drawn.
        // `show` is copied, since it is called long after this method has returned.
        Follow(event,
               [this, show]
               {
                   if (const auto record = Site::RecordOf<Kind>(id)) show(*record);
               });
    }
};

class SceneMill final : public Storehouse
{
public:
    void Init() override
    {
        CityObject::Init();
        FollowRecord<Kinds::Mill>("PutInMill", [this](const auto& mill) { ShowBays(mill.Items, Heaped); });
        FollowRecord<Kinds::Mill>("MillYeildFoodQueue", [this](const auto& mill) { ShowQueue(mill.ItemInfos); });
        FollowDisasters();
        // Lack depends on the player's stock of meals, which can change without an event of this
        // mill, so this one isn't bound to an id.
        mMsgMesh.RegEvent("SendBagItemEvent", [this](const Args&) { ShowLack(); });
    }

private:
    /// Without meals, houses pay nothing and camps don't train.
    const char* Lack() const override
    {
        constexpr int32_t plainMeal = 10009;
        const char* lack = BuildingModel::Lack();
        const auto mill = Site::RecordOf<Kinds::Mill>(id);
        // What the base reports comes first. On a union farm, or without a record, meals aren't
        // asked about.
        if (lack || !mill || Site::IsUnionFarm()) return lack;
        // Either a batch in the queue or a single meal in stock is enough to keep the sign away.
        return mill->ItemInfos.empty() && Holdings::Of(plainMeal) == 0 ? "缺饭食" : nullptr;
    }
    void ShowQueue(const std::vector<Kinds::Mill::ItemInfo>& batches)
    {
        ShowPart("China_StorNDist_00038", !batches.empty());
        // The old bar goes first, so a new queue can't leave two, and an empty one leaves none.
        if (bar) bar->Destroy();
        // Here startTime closes the batch: with 1000 and a one_time of 60 the bar runs from 940 to
        // 1000. Just the first batch has a bar.
        if (!batches.empty()) bar = &CreateBar(batches[0].startTime - batches[0].one_time, batches[0].startTime);
        // The queue is part of what Lack looks at, so the sign is renewed with it.
        ShowLack();
    }

    Handle<SceneObject> bar; // for the batch that is being made
};

class SceneWarehouse final : public Storehouse
{
public:
    void Init() override
    {
        CityObject::Init();
        // Piles are chosen by the item's own icon here; the other storehouses go by its sub_type,
        // so kindred items look alike there.
        FollowRecord<Kinds::Warehouse>("PutInWarehouse",
                                       [this](const auto& store) { ShowBays(store.Items, Stacked, true); });
        FollowDisasters();
    }
};

class SceneTradingPost final : public Storehouse
{
public:
    void Init() override
    {
        CityObject::Init();
        FollowRecord<Kinds::TradingPost>("PutInTradingPost",
                                         [this](const auto& post) { ShowBays(post.Items, Stacked); });
        // A second event for the same record: stock changes the bays, status changes the moving
        // part.
        FollowRecord<Kinds::TradingPost>("BuildingStatusEvent", [this](const auto& post)
                                         { ShowPart("SprAmbient", OwnedBuildings::IsAllMeet(post)); });
        FollowDisasters();
    }
};

class SceneWaterTradingPost final : public Storehouse
{
public:
    void Init() override
    {
        CityObject::Init();
        FollowRecord<Kinds::TradingPost>("PutInTradingPost",
                                         [this](const auto& post) { ShowBays(post.Items, Heaped); });
        FollowDisasters();
    }
};

const Outfit kStorehouseOutfit(
    [](SceneObject& object, const buildingProperty& row)
    {
        if (row.Is(BuildingKind::Warehouse)) AddWithParts<SceneWarehouse>(object, "Warehouse");
        if (row.Is(BuildingKind::Mill)) AddWithParts<SceneMill>(object, "Mill");
        // From here on the row is a trading post. Both sorts get the same parts, after their model
        // component.
        if (row.type != BuildingType::TradingPost) return;
        if (row.Is(TradingPostKind::AtWater))
            object.Add<SceneWaterTradingPost>();
        else
            object.Add<SceneTradingPost>();
        AddParts(object, "TradingPost");
    });
