#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Handle.h"

#include <map>

struct noviceProperty;

/// Makes a control known to the guide by an id: its object's name, unless it is given another.
class NoviceMark : public Component
{
public:
    std::string mMarkID;
    MEMBERS(mMarkID)

    static std::map<std::string, Handle<NoviceMark>> mNoviceMarks;

    /// An empty one only takes it off the list.
    void SetMarkID(const std::string& id);
    /// The first that is free of id, id#1, id#2 …
    void SetMarkIDAdd(const std::string& id);

    virtual void OpenInit(const noviceProperty&) { Init(); }
    virtual std::string GetNoviceType() const { return {}; }
    virtual void Play() {}
    virtual void Init() {}
    void Click() { Play(); }

    void OnStart() override { SetMarkID(std::string(mMarkID.empty() ? Object().Name() : mMarkID)); }
    void OnDestroy() override { SetMarkID({}); }
};
