/*
 * Gives fields, paddies and deposits their placing rule, and fields and paddies also a picture
 * that follows the crop's growth. A display draws itself in Init and again when "CropResYield"
 * names its crop: UpdateIcon runs at once, InitSprite after a random wait. SceneCrop swaps one
 * picture per stage in InitSprite, while SceneRice splits the work, with the ground in UpdateIcon
 * and the plants in InitSprite. The outfit at the end puts these together, and must fill CropIco
 * before a look is shown.
 */
#include "city/buildings/FieldCover.h"
#include "city/buildings/Plots.h"
#include "city/Crops.h"
#include "city/grid/GridDataHandler.h"
#include "city/scene/Models.h"
#include "city/tiling/AutoTiler.h"
#include "city/tiling/pieces/CropType.h"
#include "city/tiling/pieces/PlacingRule.h"
#include "city/tiling/pieces/ScenePiece.h"
#include "city/tiling/TileFamily.h"
#include "common/Sprites.h"
#include "engine/Random.h"
#include "engine/scene/SceneObject.h"

#include <fmt/format.h>

/// A field shows how far its crop has grown; all of a kind grow together.
class SceneField : public ScenePiece
{
public:
    /// The pictures of one look; any of them will do.
    struct SpriteData
    {
        std::vector<std::string> Icons;
    };
    std::vector<SpriteData> CropIco;
    CropType CropState = CropType::None;

    void Init() override
    {
        ScenePiece::Init();
        mMsgMesh.RegEvent("CropResYield",
                          [this](const Args& args)
                          {
                              // The event reaches fields of other crops too, so each compares the
                              // first argument with its own crop; an event without arguments is
                              // ignored.
                              if (args.Count() > 0 && args.Get<CropType>(0) == CropState)
                                  StartRoutine(DelayInitSprite());
                          });
        UpdateIcon();
        InitSprite();
    }
    void ShowLook(size_t look)
    {
        // `at` throws for a look that was never pushed, and below for a look without pictures, so
        // each look needs at least one.
        const std::vector<std::string>& icons = CropIco.at(look).Icons;
        SwitchSprite(icons.at(static_cast<size_t>(Random::Range(0, static_cast<int32_t>(icons.size())))));
    }

protected:
    /// What changes at once with the stage, and what a little later: so the fields don't all turn in one frame.
    virtual void UpdateIcon() {}
    virtual void InitSprite() = 0;

    int32_t Stage() const { return Crops::Instance().GetCropIndex(buildId); }

private:
    Routine DelayInitSprite()
    {
        // Each field draws its own wait, so fields of one crop that hear the same event change
        // their pictures at different moments.
        const int32_t wait = Random::Range(0, 4);
        UpdateIcon();
        co_await Seconds(static_cast<float>(wait));
        InitSprite();
    }
};

/// Has a look for each stage.
class SceneCrop final : public SceneField
{
    void InitSprite() override
    {
        const buildingProperty* row = Cells::RowOf(buildId);
        // Without a crop entry for this field the old picture stays. The same stage is skipped
        // too, as drawing again could pick another picture of the same look.
        if (!row || !Cells::Store().mDataCrop.GetCropItem(row->child_type, id) || Stage() == index) return;
        // A negative stage counts as 0, because the stage is used directly as the place in
        // CropIco.
        index = std::max(Stage(), 0);
        ShowLook(static_cast<size_t>(index));
    }

    int32_t index = 0; // the stage that it shows
};

/// Flooded or planted; the grown plants are two children of it.
class SceneRice final : public SceneField
{
    void UpdateIcon() override
    {
        if (Stage() == index) return;
        // Set before any waiting, because DelayUpdate and InitSprite both read the stage from
        // here. With -1 as the start, stage 0 already counts as a change.
        index = Stage();
        index < 1 ? void(StartRoutine(DelayUpdate())) : ShowLook(1);
    }
    Routine DelayUpdate()
    {
        co_await Seconds(5);
        // The stage may have reached 1 during the five seconds; the planted look is then up and
        // must not be flooded again.
        if (index < 1) ShowLook(0);
    }
    void InitSprite() override
    {
        // Stage 1 leaves the plants as they are. Stages 2 to 4 show the green ones, 5 the ripe
        // ones, and 0 or less hides both, which clears a paddy that goes from 5 back to 0.
        if (index == 1 || index > 5) return;
        if (SceneObject* green = Object().Find("objects1")) green->SetActive(index >= 2 && index <= 4);
        if (SceneObject* ripe = Object().Find("objects2")) ripe->SetActive(index == 5);
    }

    int32_t index = -1;
};

/// A plot lies within the reach of its kind of farm.
class CropTile final : public PlacingRule
{
public:
    std::vector<int32_t> CentreList{1, 2}; // what it places, by places among the rows of the type

    MEMBERS(CentreList)

private:
    bool Test(const buildingProperty& row) override
    {
        return Show(1, 1, IsCellFree(row) && FieldCover::GetCropParent(world(), Plots::FarmOf(row)));
    }
    void Place(const buildingProperty& row) override { PlaceAny(row.type, CentreList, world()); }
};

class RiceTile final : public PlacingRule
{
    bool Test(const buildingProperty& row) override
    {
        return Show(1, 1, IsCellFree(row) && FieldCover::GetCropParent(world(), Plots::FarmOf(row)));
    }
    void Place(const buildingProperty& row) override
    {
        // A place among the rows of the type, counted from 1. The new paddy starts with this
        // shape, and the retiling after it fits it to its neighbours.
        constexpr int32_t kAlone = 18;
        PlaceAny(row.type, {kAlone}, world());
        AutoTiler::RetileAround(TileUseState::Crop, world(), {});
    }
};

static void EquipRice(SceneObject& object, const buildingProperty& row)
{
    SceneRice& rice = object.Add<SceneRice>();
    rice.CropState = CropType::Rice;
    // Shapes count from 1: a `brothers_type` two above Numble0 gives shape 3, with the pictures
    // "Paddy/3/0" and "Paddy/3/1".
    const int32_t shape = row.brothers_type - static_cast<int32_t>(TileNeighbour::Numble0) + 1;
    for (const int look : {0, 1}) rice.CropIco.push_back({{fmt::format("Paddy/{}/{}", shape, look)}});
    for (const auto& [name, picture] :
         {std::pair("objects1", "crop/rice-green"), std::pair("objects2", "crop/rice-ripe")})
    {
        // The names must match those that SceneRice::InitSprite looks for. Both children start
        // hidden, until a stage calls for one.
        SceneObject& plants = SceneObject::Create(name, &object);
        plants.SetPosition({0, 0, -0.001f});
        plants.Add<SpriteRenderer>().sprite = Sprite::find(picture);
        plants.SetActive(false);
    }
    object.Add<RiceTile>();
}

const Outfit kFieldOutfit(
    [](SceneObject& object, const buildingProperty& row)
    {
        if (row.type != BuildingType::Field && row.type != BuildingType::Deposit) return;
        // Must come before the general case: a row with a tile family gets the rice parts only,
        // not CropTile or SceneCrop.
        if (TileFamily::Of(row)) return EquipRice(object, row);
        object.Add<CropTile>().CentreList = PlacesLike(row, &buildingProperty::child_type);
        if (row.type != BuildingType::Field) return;
        SceneCrop& crop = object.Add<SceneCrop>();
        // Not a cast, since the two numberings differ: `child_type` 4 is LacquerTree, whose value
        // in the enum is 5.
        crop.CropState = CropOfField(row.child_type);
        for (int stage = 0; stage <= 5; ++stage)
            crop.CropIco.push_back({{fmt::format("Field/{}/{}", row.child_type, stage)}});
        // SceneCrop starts with index 0 and skips a stage equal to it, so look 0 has to be on show
        // already.
        crop.ShowLook(0);
    });
