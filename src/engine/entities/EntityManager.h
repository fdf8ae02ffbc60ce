#pragma once

#include "engine/TypeName.h"

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <typeinfo>
#include <vector>

/// Names one of the many small things of a simulation. It may outlive it: no later one has the same name.
struct Entity
{
    uint32_t index = 0;
    uint32_t version = 0; // 0: the null entity

    explicit operator bool() const { return version != 0; }
    bool operator==(const Entity&) const = default;
};

/// A component that is a list.
template <class Element>
using DynamicBuffer = std::vector<Element>;

/// Marks an entity that is only there to be copied: queries pass it over.
struct Prefab
{
};

/// What a query asks beside the components that it visits: `With<Worker>() | Without<Dead>()`.
struct EntityFilter
{
    uint64_t all = 0, none = 0;

    EntityFilter operator|(EntityFilter other) const { return {all | other.all, none | other.none}; }
};

/// Keeps entities and their components: any copyable struct, of which an entity has at most one. An empty one is a tag.
///
///     const Entity ball = entities.CreateEntity(Position{}, Speed{2});
///     entities.Each<Position, Speed>(Without<Dead>(), [&](Entity, Position& at, Speed& speed) { at.x += speed.x; });
///
/// Components never move, so a reference holds until its entity is destroyed.
class EntityManager
{
public:
    static constexpr uint32_t most = 1 << 16; // at a time

    template <class... Components>
    Entity CreateEntity(Components... components)
    {
        const Entity entity = NewEntity();
        (Add(entity, std::move(components)), ...);
        return entity;
    }
    /// A copy with all its components but Prefab.
    Entity Instantiate(Entity original);
    /// Nothing happens for one that is gone.
    void DestroyEntity(Entity entity);
    void Clear();

    bool Exists(Entity entity) const
    {
        return entity.index < slots.size() && slots[entity.index].version == entity.version;
    }

    // ---- Components. Has, Find and Remove take an entity that is gone; Get and Add throw.
    template <class T>
    bool Has(Entity entity) const
    {
        return Exists(entity) && (order[slots[entity.index].place].mask & Bit<T>());
    }
    template <class T>
    T* Find(Entity entity)
    {
        return Has<T>(entity) ? &ColumnOf<T>().values[entity.index] : nullptr;
    }
    template <class T>
    T& Get(Entity entity)
    {
        if (T* found = Find<T>(entity)) return *found;
        RefuseMissing(TypeName<T>());
    }
    /// Takes the place of the one that it has.
    template <class T>
    T& Add(Entity entity, T value = {})
    {
        MaskOf(entity) |= Bit<T>();
        return ColumnOf<T>().At(entity.index) = std::move(value);
    }
    template <class T>
    void Remove(Entity entity)
    {
        if (Exists(entity)) MaskOf(entity) &= ~Bit<T>();
    }

    // ---- Queries
    /// Visits those that have all these components, oldest first. The visit may change anything: each entity is tested
    /// when its turn comes, and new ones wait for the next query.
    template <class... Components, class Visit>
    void Each(EntityFilter filter, Visit visit)
    {
        const uint64_t all = ((alive | filter.all) | ... | Bit<Components>());
        const uint64_t tested = all | filter.none | Bit<Prefab>();
        const Query query(*this);
        const auto run = [&](Components*... values)
        {
            for (size_t place = 0, end = order.size(); place < end; ++place)
                if (const Entry entry = order[place]; (entry.mask & tested) == all)
                    visit(entry.entity, values[entry.entity.index]...);
        };
        run(ColumnOf<Components>().values.data()...);
    }
    template <class... Components, class Visit>
    void Each(Visit visit)
    {
        Each<Components...>({}, std::move(visit));
    }
    size_t Count(EntityFilter filter = {});

    template <class T>
    static uint64_t Bit()
    {
        return uint64_t{1} << Number<T>();
    }

private:
    static constexpr uint64_t alive = 1;

    struct Slot
    {
        uint32_t version = 1, place = 0; // in the order
    };
    struct Entry
    {
        Entity entity;
        uint64_t mask = alive; // 0: destroyed
    };
    struct AnyColumn
    {
        virtual ~AnyColumn() = default;
        virtual void Copy(uint32_t from, uint32_t to) = 0;
    };
    template <class T>
    struct Column final : AnyColumn
    {
        Column() { values.reserve(most); } // memory that isn't touched costs nothing
        T& At(uint32_t index)
        {
            if (index >= values.size()) values.resize(index + 1);
            return values[index];
        }
        void Copy(uint32_t from, uint32_t to) override { At(to) = values[from]; }

        std::vector<T> values; // by the entity's index
    };
    /// Keeps everybody at his place in the order.
    struct Query
    {
        explicit Query(EntityManager& entities) : running(++entities.queries) {}
        ~Query() { --running; }
        int32_t& running;
    };

    template <class T>
    static size_t Number()
    {
        static const size_t number = NumberOf(typeid(T));
        return number;
    }
    template <class T>
    Column<T>& ColumnOf()
    {
        std::unique_ptr<AnyColumn>& column = columns[Number<T>()];
        if (!column) column = std::make_unique<Column<T>>();
        return static_cast<Column<T>&>(*column);
    }
    static size_t NumberOf(const std::type_info& component);
    [[noreturn]] static void RefuseMissing(std::string_view component);
    Entity NewEntity();
    uint64_t& MaskOf(Entity entity);

    std::vector<Slot> slots;
    std::vector<uint32_t> unused; // slots
    std::vector<Entry> order;     // of their making
    std::array<std::unique_ptr<AnyColumn>, 64> columns;
    int32_t queries = 0; // that are running
};

template <class... Components>
EntityFilter With()
{
    return {.all = (EntityManager::Bit<Components>() | ...)};
}
template <class... Components>
EntityFilter Without()
{
    return {.none = (EntityManager::Bit<Components>() | ...)};
}

/// Changes that others shall see only later. Those for an entity that is gone by then are dropped.
class EntityCommandBuffer
{
public:
    template <class T>
    void Add(Entity entity, T value = {})
    {
        commands.emplace_back(entity, [=](EntityManager& entities) { entities.Add(entity, value); });
    }
    template <class T>
    void Remove(Entity entity)
    {
        commands.emplace_back(entity, [=](EntityManager& entities) { entities.Remove<T>(entity); });
    }
    void DestroyEntity(Entity entity);

    /// Makes them in their order and forgets them.
    void Playback(EntityManager& entities);

private:
    std::vector<std::pair<Entity, std::function<void(EntityManager&)>>> commands;
};
