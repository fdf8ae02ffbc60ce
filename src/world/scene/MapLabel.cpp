/*
 * Writes text and pictures into the named places of a label. SetPicture does the work for badges
 * and flags as well: it shows or hides a place's frame and scales the picture in its first child.
 */
#include "world/scene/MapLabel.h"

#include "config/tables/HeroTables.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/scene/SceneObject.h"

namespace
{
/// Those of the layout are given in world units by their objects' scale.
void Stretch(SceneObject& picture, Vector2 size)
{
    const Rectangle own = picture.Get<SpriteRenderer>()->Area();
    // A sprite without area keeps its scale, since there is nothing to divide by.
    if (own.width > 0 && own.height > 0) picture.SetScale({size.x / own.width, size.y / own.height});
}
} // namespace

void MapLabel::SetText(std::string text) const
{
    auto& label = *object.Find("F_Text")->Get<TextRenderer>();
    label.SetText(std::move(text));
    // The background follows the text: one of 1.2 units gets a plate of 1.5, and the light stands
    // at -0.83, just beyond its left edge.
    const float width = label.Bounds().width + 0.3f;
    Stretch(*object.Find("F_Image"), {width, 0.32f});
    object.Find("F_Active")->SetPosition({-width / 2 - 0.08f, 0, 0});
}

void MapLabel::SetPicture(const char* place, const std::string& path) const
{
    SceneObject& frame = *object.Find(place);
    SceneObject& picture = frame.Child(0);
    const SpritePtr sprite = path.empty() ? nullptr : Sprite::find(path);
    frame.SetActive(sprite != nullptr);
    picture.Get<SpriteRenderer>()->sprite = sprite;
    if (sprite) Stretch(picture, FitInside(sprite->Size(), {0, 0, 1, 1}).Size());
}

void MapLabel::SetBadges(int32_t nobility, int32_t vip, int32_t title) const
{
    for (const auto& [place, id] : {std::pair{"F_GeiZuImage", nobility}, {"F_VIPImage", vip}, {"F_TitleImage", title}})
        SetPicture(place, id > 0 ? "UI2/Image/" + TitleDataAsset::Instance().GetProperty(id).icon : "");
}

void MapLabel::SetFlag(const UnionFlag& flag) const
{
    object.Find("F_FlagRootObje")->SetActive(flag.IsWhole());
    if (!flag.IsWhole()) return;
    // Layers count from 1, so the first picture goes to F_Image1e.
    for (int32_t layer = 0; const std::string& picture : flag.Pictures())
        SetPicture(fmt::format("F_Image{}e", ++layer).c_str(), picture);
}
