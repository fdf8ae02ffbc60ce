#include "world/scene/MapLabel.h"

#include "config/tables/HeroTables.h"
#include "config/tables/UnionTables.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/scene/SceneObject.h"

namespace
{
/// Those of the layout are given in world units by their objects' scale.
void Stretch(SceneObject& picture, Vector2 size)
{
    const Rectangle own = picture.Get<SpriteRenderer>()->Area();
    if (own.width > 0 && own.height > 0) picture.SetScale({size.x / own.width, size.y / own.height});
}
} // namespace

void MapLabel::SetText(std::string text) const
{
    auto& label = *object.Find("F_Text")->Get<TextRenderer>();
    label.SetText(std::move(text));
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
    const bool isWhole = flag.flagId >= 1 || (flag.yiangsiId >= 1 && flag.weiZhangId >= 1 && flag.qiGangId >= 1);
    object.Find("F_FlagRootObje")->SetActive(isWhole);
    if (!isWhole) return;

    const Kingdom_FlagAsset& flags = Kingdom_FlagAsset::Instance();
    const auto path = [](const std::string& name) { return name.empty() ? name : "UI2/KingdomFlag/" + name; };
    const bool isComposed = flag.yiangsiId >= 1;
    const Kingdom_FlagProperty& cloth = flags.GetProperty(isComposed ? flag.yiangsiId : flag.flagId);
    const Kingdom_FlagProperty* dyed =
        isComposed && flag.yuangSheGangId > 0
            ? flags.GetColorPro(flags.GetProperty(flag.yuangSheGangId).stype - 10, cloth.stype)
            : nullptr;
    const auto part = [&](int32_t id) { return isComposed && id >= 1 ? path(flags.GetProperty(id).look) : ""; };
    SetPicture("F_Image1e", path((dyed ? *dyed : cloth).look));
    SetPicture("F_Image2e", isComposed ? path(cloth.icon) : "");
    SetPicture("F_Image3e", part(flag.weiZhangId));
    SetPicture("F_Image4e", part(flag.qiGangId));
}
