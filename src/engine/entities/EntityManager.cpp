/*
 * Hands out entities as a slot index with a version, and keeps for each a mask in `order` whose
 * bit 0 means alive, while every other bit stands for one kind of component. The slot leads to the
 * entry with the mask. Destroying only clears the mask; NewEntity sweeps such entries out later,
 * when no query runs. EntityCommandBuffer puts changes off until Playback.
 */
#include "engine/entities/EntityManager.h"

#include <fmt/format.h>
#include <map>
#include <stdexcept>
#include <typeindex>

size_t EntityManager::NumberOf(const std::type_info& component)
{
    // Numbers start at 1, as bit 0 is `alive`; with 64 columns the last one that fits is 63.
    static std::map<std::type_index, size_t> numbers;
    const size_t number = numbers.try_emplace(component, numbers.size() + 1).first->second;
    if (number >= std::tuple_size_v<decltype(columns)>) throw std::length_error("too many kinds of components");
    return number;
}

void EntityManager::RefuseMissing(std::string_view component)
{
    throw std::invalid_argument(fmt::format("the entity is gone or has no {}", component));
}

uint64_t& EntityManager::MaskOf(Entity entity)
{
    if (!Exists(entity)) throw std::invalid_argument("the entity is gone");
    return order[slots[entity.index].place].mask;
}

Entity EntityManager::NewEntity()
{
    const size_t living = slots.size() - unused.size();
    if (living == most) throw std::length_error("too many entities");
    // With 100 living, the sweep begins at 126 entries. A running query counts through the places,
    // and would miss entities if they moved up under it.
    if (queries == 0 && order.size() > living + living / 4)
    {
        std::erase_if(order, [](const Entry& entry) { return entry.mask == 0; });
        for (uint32_t place = 0; const Entry& entry : order) slots[entry.entity.index].place = place++;
    }
    if (unused.empty())
    {
        unused.push_back(static_cast<uint32_t>(slots.size()));
        slots.emplace_back();
    }
    const Entity entity{unused.back(), slots[unused.back()].version};
    unused.pop_back();
    slots[entity.index].place = static_cast<uint32_t>(order.size());
    order.push_back({entity});
    return entity;
}

Entity EntityManager::Instantiate(Entity original)
{
    // Taken by value: NewEntity may reallocate `order`, and a reference from MaskOf would dangle.
    const uint64_t mask = MaskOf(original) & ~Bit<Prefab>();
    const Entity copy = NewEntity();
    MaskOf(copy) = mask;
    for (size_t number = 1; number < columns.size(); ++number)
        if (mask >> number & 1) columns[number]->Copy(original.index, copy.index);
    return copy;
}

void EntityManager::DestroyEntity(Entity entity)
{
    if (!Exists(entity)) return;
    // Before the version goes up, as MaskOf throws for an entity that is gone.
    MaskOf(entity) = 0;
    ++slots[entity.index].version;
    unused.push_back(entity.index);
}

void EntityManager::Clear()
{
    for (const Entry& entry : order) DestroyEntity(entry.entity);
}

size_t EntityManager::Count(EntityFilter filter)
{
    size_t count = 0;
    Each<>(filter, [&](Entity) { ++count; });
    return count;
}

void EntityCommandBuffer::DestroyEntity(Entity entity)
{
    commands.emplace_back(entity, [=](EntityManager& entities) { entities.DestroyEntity(entity); });
}

void EntityCommandBuffer::Playback(EntityManager& entities)
{
    // Tested at each turn, so an Add recorded after a DestroyEntity of the same entity is dropped.
    for (const auto& [entity, command] : commands)
        if (entities.Exists(entity)) command(entities);
    commands.clear();
}
