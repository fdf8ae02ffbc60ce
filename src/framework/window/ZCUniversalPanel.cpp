/*
 * Finds objects below a panel by name, and fills placeholder items with content made from
 * templates. The first look-up lists the whole subtree in mValue; later ones scan that list from
 * the front, so of two equal names the first listed wins. An item holds its content in mUnitObject
 * until Clear destroys it or RemoveShell lets it take the item's place.
 */
#include "framework/window/ZCUniversalPanel.h"

#include "framework/ZEngineManager.h"

COMPONENT(ZUnitObject)
COMPONENT(ZUniversalPanel)
COMPONENT(ZUniversalItem)

void ZCUniversalPanel::ApplyData()
{
    mValue.clear();
    const auto list = [this](const auto& self, SceneObject& object) -> void
    {
        mValue.emplace_back(&object);
        for (size_t i = 0; i < object.ChildCount(); ++i) self(self, object.Child(i));
    };
    list(list, Object());
}

void ZCUniversalPanel::ApplyData(std::string key)
{
    mKey = std::move(key);
    ApplyData();
}

SceneObject* ZCUniversalPanel::GetFObject(std::string_view keyName)
{
    if (mValue.empty()) ApplyData();
    // An object added after the listing isn't found until ApplyData runs again.
    for (const Handle<SceneObject>& object : mValue)
        if (object && object->Name() == keyName) return object.Get();
    Log::Error(fmt::format("没有找到物体{}", keyName));
    return nullptr;
}

ZCUniversalItem& ZCUniversalItem::CreateUniversalItem(std::string typeKey, SceneObject& object)
{
    auto& item = object.Add<ZUniversalItem>();
    item.nTypeKey = std::move(typeKey);
    return item;
}

SceneObject* ZCUniversalItem::CreateContent()
{
    SceneObject* content = ZEngineManager::Create(nTypeKey, &Object());
    if (!content) return nullptr;
    if (const RectTransform* rect = content->Rect())
    {
        RectTransform centred = *rect;
        centred.SetAnchoredPosition({});
        content->SetRect(centred);
    }
    else
        content->SetPosition({});
    return content;
}

void ZCUniversalItem::RemoveShell()
{
    if (!mUnitObject) return;
    SceneObject& content = mUnitObject->Object();
    // The content has to leave the shell before the shell is destroyed, or it would go with it.
    content.SetParent(Object().Parent());
    content.SetSiblingIndex(Object().SiblingIndex());
    Object().Destroy();
}

void ZCUniversalItem::Clear()
{
    if (mUnitObject) mUnitObject->Object().Destroy();
    mUnitObject = nullptr;
}
