/*
 * Fills the title slots of a unit from its user's record. Show goes through the slot table,
 * decides whether the unit may wear the title, hides the slot's old parts and then shows a still
 * title or an animated one, by anicount. Pictures and first frames may come later, so a callback
 * puts in the pictures and a routine places the two stacked animations. These two share one
 * height, which the first writes and the second waits for.
 */
#include "battle/looks/card/UnitTitles.h"

#include "assets/frames/FrameAnimatorModes.h"
#include "assets/remote/SpriteMsg.h"
#include "battle/scene/User.h"
#include "battle/units/Unit.h"
#include "common/Colours.h"
#include "config/tables/ItemTables.h"
#include "config/tables/SkillTables.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/time/Time.h"

namespace
{
// Pointers to members of User let one loop serve the slots: user.*slot.title reads the title that
// belongs to the named child.
struct TitleSlot
{
    const char* name;
    int32_t User::* id;
    PlayerTitle User::* title;
};

// The first two are stacked, and are all that monsters and NPCs have.
constexpr TitleSlot titleSlots[] = {
    {"F_TitleImageObj", &User::titleId, &User::mPlayerTitle},
    {"F_TitleImageObjs", &User::titleIds, &User::mPlayerTitles},
    {"F_SmTitleImageObj", &User::smTitleId, &User::mSmlayerTitle},
    {"F_SmLeftTitleImageObj", &User::smLeftTitleId, &User::mSmLeftlayerTitle},
    {"F_DownTitleImageObj", &User::downTitleId, &User::mDownlayerTitle},
    {"F_DiTitleImageObj", &User::diTitleId, &User::mDilayerTitle},
    {"F_VipTitleImageObj", &User::vipTitleId, &User::mVidlayerTitle},
};
// These are indexes into titleSlots and must follow its order. Slot 5 gets a depth of 0.1 and
// sorting order 0, where the others get 0 and 2.
constexpr size_t stackedSlots = 2, groundSlot = 5;

/// The first title's height in the world, once it is known.
using FirstHeight = std::shared_ptr<std::optional<float>>;

// Adds to the position, so callers must set that anew beforehand, or the offset would grow with
// each showing. Offsets with fewer than three numbers are passed over.
void AddItemOffset(SceneObject& animator, int32_t itemId)
{
    const DB_ITEMDBProperty* item = DB_ITEMDBAsset::Instance().Find(itemId);
    if (!item || item->S255_OFFSET.size() < 3) return;
    const std::vector<float>& offset = item->S255_OFFSET;
    animator.SetPosition(animator.Position() + Vector3{offset[0], offset[1], offset[2]});
}

void LoadTitlePicture(const Unit& unit, const PlayerTitle& title, SceneObject& picture)
{
    SpriteMsg::Instance().LoadTilteImageSprite(title.shape, unit,
                                               [picture = Handle(&picture)](const SpriteDataPtr& loaded)
                                               {
                                                   // The picture's object may be gone when the sprite
                                                   // arrives. It is switched on here and not earlier,
                                                   // so a failed load leaves it hidden.
                                                   if (!picture || !loaded || !loaded->sprite) return;
                                                   picture->SetActive(true);
                                                   picture->Get<SpriteRenderer>()->sprite = loaded->sprite;
                                               });
}

void ShowStillTitle(const Unit& unit, const PlayerTitle& title, SceneObject& slot)
{
    constexpr int32_t onlyText = 0, onlyPicture = 1, both = 2;
    if (title.source == onlyPicture) return LoadTitlePicture(unit, title, *slot.Find("S_SingleImage"));
    if (title.source != onlyText && title.source != both) return;
    // The colour table's rows begin one higher than title.color, so 0 reads row 1.
    const std::string& colour = DB_COLOR_STYLEAsset::Instance().GetProperty(title.color + 1).S255_HEX;
    slot.Find("S_LooksItem")->SetActive(true);
    slot.Find("S_LooksText")->Get<TextRenderer>()->SetText(ZCommonFunction::ToColor(title.titleName, colour));
    slot.Find("S_LookImage")->SetActive(false);
    if (title.source == both) LoadTitlePicture(unit, title, *slot.Find("S_LookImage"));
}

/// Stands an animated title on its slot when its first frame is there, and the second slot on the first title.
Routine RefreshTitleGroupSort(Unit& unit, FrameAnimatorModes& animator, bool isSecond, FirstHeight titleX)
{
    const SpriteRenderer& frame = *animator.GetSpriteRenderer();
    // The first title waits for its own frame, the second for the first one's height as well.
    // After 5 seconds the routine gives up and leaves the title where ShowAnimatedTitle put it.
    for (float waited = 0; !frame.sprite || (isSecond && !*titleX); waited += Time::DeltaSeconds())
    {
        if (waited >= 5) co_return;
        co_await NextFrame();
    }
    const float height = frame.Area().height;
    // Raises the title by half its height and takes off the frame's own shift: a height of 0.6 and
    // a frame at 0.1 give 0.3 - 0.1 = 0.2.
    animator.Object().SetPosition(Vector2{0, height / 2} - frame.Object().Position().Flat());
    if (!isSecond)
    {
        *titleX = height;
        co_return;
    }
    SceneObject& slot = *animator.Object().Parent();
    // With the first slot at 1.5 and its title 0.6 high, the second slot goes to 2.1. The item's
    // offset comes last, since line by line the position above it is set outright.
    slot.SetPosition({slot.Position().x, unit.Obj->Find(titleSlots[0].name)->Position().y + **titleX});
    AddItemOffset(animator.Object(), unit.mUser->titleIds);
}

void ShowAnimatedTitle(Unit& unit, size_t place, SceneObject& object, const FirstHeight& titleX)
{
    const User& user = *unit.mUser;
    auto& animator = *object.Get<FrameAnimatorModes>();
    object.SetActive(true);
    object.SetPosition({0, 0, place == groundSlot ? 0.1f : 0});
    animator.InitSetting((user.*titleSlots[place].title).shape, "animator", -1, 0);
    animator.SetAnimator(0, "animator", 0, -1, 1);
    animator.UseFrameSpeed(0.15f);
    animator.SetSortingOrder(place == groundSlot ? 0 : 2);
    // The routine sets the position of stacked titles later, so the centring and the offset below
    // are left to the other slots.
    if (place < stackedSlots)
    {
        unit.StartCoroutine(RefreshTitleGroupSort(unit, animator, place == 1, titleX));
        return;
    }
    animator.SettingEffectOffsetModel(EffectOffsetModel::Centre);
    AddItemOffset(object, user.*titleSlots[place].id);
}
} // namespace

void UnitTitles::Show(Unit& unit)
{
    constexpr int32_t animated = 2;
    const bool isPlayer = unit.ActorType == EActorType::PLAYER;
    const bool hasTwo = unit.ActorType == EActorType::MONSTER || unit.ActorType == EActorType::NPC;
    // Made anew for each showing, so the second title can't be placed by the height of an earlier
    // first one.
    const auto titleX = std::make_shared<std::optional<float>>();
    for (size_t place = 0; place < std::size(titleSlots); ++place)
    {
        SceneObject* slot = unit.F_Total->Find(titleSlots[place].name);
        if (!slot) return; // troops have none
        const PlayerTitle& title = *unit.mUser.*titleSlots[place].title;
        // A player needs an id of at least 1 for the slot. Monsters and NPCs need none but have
        // just the stacked slots, and other kinds wear nothing.
        const bool mayWear = isPlayer ? *unit.mUser.*titleSlots[place].id >= 1 : hasTwo && place < stackedSlots;
        slot->SetActive(mayWear && (title.shape != 0 || !title.titleName.empty()));
        if (!slot->IsActiveSelf()) continue;

        // The slot may have shown a title of another sort, so its parts are hidden first and the
        // branches below switch on what they need.
        for (SceneObject* part : slot->Children()) part->SetActive(false);
        if (title.anicount == 0 || title.anicount == 1) ShowStillTitle(unit, title, *slot);
        if (title.anicount == animated) ShowAnimatedTitle(unit, place, *slot->Find("S_TitleImageAnim"), titleX);
    }
}
