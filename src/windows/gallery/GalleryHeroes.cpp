/*
 * Shows heroes on a circular wheel and lets their portraits be dropped on posts. When a portrait
 * reaches the centre, ShowHero fills the name and the figures; a drop goes to Station, which
 * changes `stationed` and has ShowPosts redraw the posts, the total strength and the march button.
 * Both halves speak of a hero by his index in the `heroes` table. Fan runs in each frame, apart
 * from these events, and only changes sizes.
 */
#include "common/Questions.h"
#include "common/Texts.h"
#include "ui/controls/GreyItem.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/drag/ZDragUI.h"
#include "ui/lists/List.h"

#include <array>
#include <cmath>

namespace
{
struct Hero
{
    const char* name;
    const char* picture;
    std::array<int32_t, 4> figures; // of 100
};
constexpr Hero heroes[] = {
    {"赵云", "hero/15", {92, 81, 88, 74}},   {"花木兰", "hero/14", {84, 78, 80, 79}},
    {"诸葛亮", "hero/4", {38, 95, 52, 99}},  {"关羽", "hero/9", {97, 90, 93, 70}},
    {"穆桂英", "hero/10", {86, 92, 82, 83}}, {"岳飞", "hero/8", {93, 97, 90, 85}},
    {"狄仁杰", "hero/7", {45, 82, 60, 96}},  {"梁红玉", "hero/18", {80, 88, 78, 82}},
    {"郑和", "hero/16", {70, 93, 84, 90}},
};
constexpr const char* posts[] = {"先锋", "左翼", "中军", "右翼", "后卫"};
// Hero indices begin at 0, so an empty post needs a value outside the table.
constexpr int32_t nobody = -1;
} // namespace

/// The gallery's wheel, where the list goes round and comes to rest, and its drag and drop: a portrait that is pulled
/// down takes a post.
class GalleryHeroes final : public HotfixComponent
{
    struct Portrait final : Row
    {
        Control<ZDragUI> S_Face{this, "S_Face"};
        Control<ZCImage> S_Picture{this, "S_Picture"};
        Control<ZCText> S_Name{this, "S_Name"};
    };
    struct Figure final : Row
    {
        Control<ZCText> S_Name{this, "S_Name"};
        Control<ZCImage> S_Bar{this, "S_Bar"};
        Control<ZCText> S_Value{this, "S_Value"};
    };
    struct Post final : Row
    {
        Control<ZDropUI> S_Place{this, "S_Place", &GalleryHeroes::Station};
        Control<ZCImage> S_Picture{this, "S_Picture"};
        Control<ZCText> S_Name{this, "S_Name"};
    };

    ScrollList<Portrait> F_Wheel{this, "F_Wheel", &GalleryHeroes::ShowPortrait};
    Control<ZCommonBt> F_Left{this, "F_Left", &GalleryHeroes::TurnLeft};
    Control<ZCommonBt> F_Right{this, "F_Right", &GalleryHeroes::TurnRight};
    Control<ZCText> F_Name{this, "F_Name"};
    List<Figure> F_Figures{this, "F_Figures", &GalleryHeroes::ShowFigure};
    Children<Post> F_Posts{this, "F_Posts", &GalleryHeroes::ShowPost};
    Control<ZCText> F_Strength{this, "F_Strength"};
    Control<ZCommonBt> F_March{this, "F_March", &GalleryHeroes::March};

    bool AddAction() override
    {
        // The array starts out as zeros, which would put hero 0 on each post, so this has to come
        // before ShowPosts.
        stationed.fill(nobody);
        F_Wheel->CenterEvent.Set(this, [this](const ZCScrollRect::ScrollItem& item) { ShowHero(item.m_Index); });
        F_Wheel->SetMode(ZCScrollRect::Circle).SetCount(std::size(heroes));
        ShowHero(0);
        ShowPosts();
        EachFrame(&GalleryHeroes::Fan);
        return true;
    }

    // ---- The wheel

    void ShowPortrait(int32_t index, Portrait& row)
    {
        row.S_Picture->SetSprite(Sprite::find(heroes[index].picture));
        row.S_Name->SetText(ZCText::translate(heroes[index].name));
        // The drag carries the index as an int32_t; Station reads it back as the same type.
        row.S_Face->mObject = index;
    }
    /// The nearer to the middle, the larger.
    void Fan()
    {
        const SceneObject& content = *F_Wheel->Object().Get<ZCScrollView>()->Content();
        // The view's centre in the content's own coordinates. With the centre at 400 and the
        // content scrolled to -200, the middle lies at 600.
        const float middle = content.Parent()->Area().Centre().x - content.Position().x;
        for (const ZCScrollRect::ScrollItem& item : F_Wheel->GetAllItem())
        {
            const SceneObject& object = *item.m_GameObject;
            const float away = std::fabs(object.Position().x + object.Area().Centre().x - middle);
            // Full size in the middle, 0.8 at a distance of 160, and 0.6 from 320 on, where the
            // min stops the shrinking.
            const float size = 1 - 0.4f * std::min(1.0f, away / 320);
            item.GetComponent<Portrait>()->S_Face.Object().SetScale({size, size});
        }
    }
    // Turning does not touch `shown`; the name and figures follow when the centre event arrives.
    void TurnLeft() { F_Wheel->MoveToNext(-1); }
    void TurnRight() { F_Wheel->MoveToNext(1); }

    void ShowHero(int32_t index)
    {
        // ShowFigure reads this while the list is refilled, so it is set first.
        shown = index;
        F_Name->SetText(ZCText::translate(heroes[index].name));
        F_Figures->Refurbish(static_cast<int32_t>(heroes[index].figures.size()));
    }
    void ShowFigure(int32_t index, Figure& row)
    {
        const int32_t value = heroes[shown].figures[static_cast<size_t>(index)];
        // The attribute names count from 1, the figures from 0.
        row.S_Name->SetText(ZCText::translate(ZCommonFunction::HeroHeroAttName(index + 1)));
        row.S_Value->SetText(std::to_string(value));
        row.S_Bar->SetFillAmount(static_cast<float>(value) / 100);
    }

    // ---- The posts

    void Station(int32_t post, const Arg& hero)
    {
        const int32_t index = *hero.As<int32_t>();
        // Clearing comes before placing, or the new post would be wiped as well. Hero 2 moved from
        // post 0 to post 3 leaves post 0 empty. A hero who already held the target post is simply
        // replaced and has none afterwards.
        std::ranges::replace(stationed, index, nobody); // nobody stands in two places
        stationed[static_cast<size_t>(post)] = index;
        ShowPosts();
    }
    void ShowPosts()
    {
        F_Posts->ReplaceAll();
        // Only the first two of the four figures count: hero 0 alone gives 92 + 81 = 173.
        int32_t strength = 0;
        for (const int32_t hero : stationed)
            if (hero != nobody) strength += heroes[hero].figures[0] + heroes[hero].figures[1];
        F_Strength->SetText(std::to_string(strength));
        // With no hero posted the sum is 0 and the button refuses with the reason; the empty text
        // lifts that.
        ZCommonFunction::Refuse(F_March.Object(), strength > 0 ? "" : "先派将领驻守。");
    }
    void ShowPost(int32_t index, Post& row)
    {
        const int32_t hero = stationed[static_cast<size_t>(index)];
        row.S_Picture.SetActive(hero != nobody);
        // The check also keeps -1 from being used as an index into the table.
        if (hero != nobody) row.S_Picture->SetSprite(Sprite::find(heroes[hero].picture));
        row.S_Name->SetText(ZCText::translate(posts[index]));
    }
    void March()
    {
        // The posts are emptied only on confirmation; closing the question leaves them as they
        // are.
        HintData::Ask(this, {.describe = ZCText::translate("点齐将领，即刻出征？"),
                             .mConfirm =
                                 [this]
                             {
                                 stationed.fill(nobody);
                                 ShowPosts();
                             },
                             .mCloseAction = [](int32_t) {}});
    }

    int32_t shown = 0;
    // Its size follows `posts`. A row's index goes straight into both, so the layout may hold at
    // most five rows.
    std::array<int32_t, std::size(posts)> stationed{};
};
PANEL(GalleryHeroes)
