#pragma once

#include "engine/Args.h"
#include "engine/Log.h"
#include "engine/TypeName.h"
#include "framework/events/MsgMesh.h"

#include <map>
#include <memory>
#include <set>
#include <string_view>

/// A part of a manager that lives with it. There is one of each class in the whole game.
class IMoudle
{
public:
    virtual ~IMoudle() = default;
    virtual void OnInit(const Args&) {}
    virtual void OnDispose() {}

protected:
    friend class Moudles;
    MsgMesh* mMsgMesh = nullptr; ///< the manager's
};

/// The parts that a manager has:
///
///     class ShopManager final : public ZManagerTemplate<ShopManager>
///     {
///         void OnInit() override { moudles.RegisterMoudle<Prices>(); }
///         void OnDispose() override { moudles.Dispose(); }
///         Moudles moudles{mMsgMesh};
///     };
class Moudles
{
public:
    explicit Moudles(MsgMesh& mesh) : mesh(mesh) {}
    Moudles(const Moudles&) = delete;
    ~Moudles() { Dispose(); }

    /// A second one of its class is refused, with a line in the log.
    template <class Moudle>
    void RegisterMoudle(const Args& args = {})
    {
        constexpr std::string_view name = TypeName<Moudle>();
        if (all.contains(name)) return Log::Error(fmt::format("{}已经注册过,无法重复注册", name));
        if (!valid.insert(name).second) return Log::Error(fmt::format("{}模块无法重复注册", name));
        IMoudle& added = *(all[name] = std::make_unique<Moudle>());
        added.mMsgMesh = &mesh;
        added.OnInit(args);
    }
    /// When it isn't there, this call gives none, which is logged, and registers it for the next one.
    template <class Moudle>
    Moudle* GetMoudle()
    {
        constexpr std::string_view name = TypeName<Moudle>();
        if (const auto found = all.find(name); found != all.end()) return static_cast<Moudle*>(found->second.get());
        Log::Error(fmt::format("模块{}没有找到", name));
        RegisterMoudle<Moudle>();
        return nullptr;
    }
    void Dispose()
    {
        for (const auto& [name, moudle] : std::exchange(all, {}))
        {
            valid.erase(name);
            moudle->OnDispose();
        }
    }

private:
    MsgMesh& mesh;
    std::map<std::string_view, std::unique_ptr<IMoudle>> all;     // by class
    [[gnu::used]] static inline std::set<std::string_view> valid; // those that some manager has
};
