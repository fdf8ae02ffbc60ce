#pragma once

#include "engine/Log.h"
#include "engine/scene/SceneObject.h"
#include "framework/ZUnitObject.h"

#include <vector>

/// Finds the objects below it by their names, hidden ones too. Window controls are named "F_…", those of list rows
/// "S_…".
class ZCUniversalPanel : public ZUnitObject
{
public:
    std::vector<Handle<SceneObject>> mValue;
    std::string mKey = "F_";
    MEMBERS(mKey)

    /// Lists the objects anew: the own one first, then all below it, depth first. The first look-up does it by itself.
    void ApplyData();
    void ApplyData(std::string key);

    SceneObject* GetFObject(std::string_view keyName);

    /// The named object's T. When it has none it gets one, but this call still gives none.
    template <class T>
    T* GetFObject(std::string_view key)
    {
        SceneObject* object = GetFObject(key);
        if (!object)
        {
            Log::Error(fmt::format("没有找到物体：{}", key));
            return nullptr;
        }
        if (T* found = object->Get<T>()) return found;
        Log::Error(fmt::format("没有在{}物体上找到相应脚本:{}", key, TypeName<T>()));
        object->Add<T>();
        return nullptr;
    }

    /// The content of the universal item of that name; with `isRemoveShell` it takes the item's place.
    template <class T>
    T* GetItem(std::string_view key, bool isRemoveShell);
};

/// The class that templates name.
class ZUniversalPanel : public ZCUniversalPanel
{
};

/// A placeholder in a template whose content is made from another template when it is first needed.
class ZCUniversalItem : public ZUnitObject
{
public:
    std::string nTypeKey; // path of the content's template
    bool StartInit = false;
    MEMBERS(nTypeKey, StartInit)

    static ZCUniversalItem& CreateUniversalItem(std::string typeKey, SceneObject& object);

    /// The content, made and shown.
    ZUnitObject* Instance() { return GetInstance<ZUnitObject>(); }
    template <class T>
    T* GetInstance()
    {
        SetActive<T>(true);
        return dynamic_cast<T*>(mUnitObject.Get());
    }
    template <class T = ZUnitObject>
    void SetActive(bool isTrue)
    {
        if (!mUnitObject && isTrue)
            if (SceneObject* content = CreateContent()) mUnitObject = &content->GetOrAdd<T>();
        if (mUnitObject) mUnitObject->Object().SetActive(isTrue);
    }
    /// Empties it for another template; with `isCreate` its content is made at once.
    template <class T = ZUnitObject>
    T* ChangeItem(std::string typeKey, bool isCreate)
    {
        Clear();
        nTypeKey = std::move(typeKey);
        return isCreate ? GetInstance<T>() : nullptr;
    }
    /// Leaves only the content, in the own place.
    void RemoveShell();
    void Clear() override;

    void OnStart() override
    {
        if (StartInit) SetActive(true);
    }

private:
    SceneObject* CreateContent();
    Handle<ZUnitObject> mUnitObject;
};

class ZUniversalItem : public ZCUniversalItem
{
};

template <class T>
T* ZCUniversalPanel::GetItem(std::string_view key, bool isRemoveShell)
{
    ZCUniversalItem* item = GetFObject<ZCUniversalItem>(key);
    if (!item) return nullptr;
    T* content = item->GetInstance<T>();
    if (isRemoveShell)
    {
        std::erase(mValue, Handle<SceneObject>(&item->Object()));
        item->RemoveShell();
    }
    return content;
}
