/*
 * Drawing and dialog helpers that the union's windows share. Flag layers and numbered pictures all
 * end in ShowPicture, where an empty path means a hidden image.
 */
#include "windows/union/UnionWindows.h"
#include "items/Bag.h"
#include "protocol/C2F_UnionAddEio.h"

namespace UnionWindows
{
void DrawFlag(SceneObject& root, const UnionFlag& flag)
{
    // Pictures go to children by position: the first to child 0, the second to child 1. An empty
    // path hides its own layer and doesn't shift the others.
    for (int32_t layer = 0; const std::string& picture : flag.Pictures())
        ShowPicture(*root.Child(layer++).Get<ZCImage>(), picture);
}

void DrawWholeFlag(SceneObject& root, const UnionFlag& flag)
{
    root.SetActive(flag.IsWhole());
    DrawFlag(root, flag);
}

void ShowPicture(ZCImage& image, const std::string& path)
{
    image.Object().SetActive(!path.empty());
    if (!path.empty()) ZCommonFunction::SwitchSprite(image, path);
}

void ShowNumbered(ZCImage& image, const char* series, int32_t number)
{
    // Number 3 of series "a" gives the path "a3".
    ShowPicture(image, number == 0 ? "" : series + Number(number));
}

void Explain(Owner owner, std::string title, std::string text)
{
    HintData::Ask(std::move(owner), {.hint = std::move(title), .describe = std::move(text), .mConfirm = [] {}});
}

void DonateOre(Owner owner)
{
    // Captures nothing, so it doesn't depend on the window that asked.
    const auto give = [](int32_t itemId, int32_t count)
    { ZCommonFunction::Send(C2F_UnionAddEio{.itemid = itemId, .num = count}); };
    TempBagNeedData::Ask(std::move(owner), {.bagDatas = {ItemKind::UnionBadge, ItemKind::UnionToken},
                                            .shopDatas = {ItemKind::UnionToken},
                                            .isBar = true,
                                            .mAction = give});
}
} // namespace UnionWindows
