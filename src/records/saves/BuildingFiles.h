#pragma once

#include "engine/scene/TypeInfo.h"
#include "records/saves/Buildings.h"

#include <stdexcept>

/// Buildings by their object on the map.
using BuildingMap = OrderedMap<int64_t, std::shared_ptr<DataHaveBuildingInfo::Building>>;

/// The same, all of one kind. One map class serves all 55 kinds, so that code for every building is written once.
template <class Kind>
struct BuildingsOf : BuildingMap
{
    std::shared_ptr<Kind> Get(int64_t id) const
    {
        const auto found = find(id);
        return found == end() ? nullptr : std::static_pointer_cast<Kind>(found->second);
    }
    std::shared_ptr<Kind> First() const { return empty() ? nullptr : std::static_pointer_cast<Kind>(begin()->second); }
    template <class Visit>
    void Each(Visit visit) const
    {
        for (const auto& [id, building] : *this) visit(static_cast<Kind&>(*building));
    }
};

/// The buildings of one kind are saved in a file of their own.
struct BuildingFile : Save_File
{
    virtual BuildingMap& Buildings() = 0;
};

template <class Kind>
struct BuildingFileOf : BuildingFile
{
    using Building = Kind;
    BuildingsOf<Kind> mDatas;

    BuildingMap& Buildings() override { return mDatas; }

    MEMBERS(mDatas)
};

/// The dwellings, and whose they are.
struct HouseFile final : BuildingFileOf<DataHaveBuildingInfo::House>
{
    int64_t uid = 0;

    MEMBERS_AND(BuildingFileOf, uid)
};

// clang-format off
#define FILE_OF(KIND) struct KIND##File final : BuildingFileOf<DataHaveBuildingInfo::KIND> {};
// clang-format on
BUILDING_RECORDS(FILE_OF, FILE_OF, FILE_OF)
#undef FILE_OF

/// Packs a building as its kind, not only as a Building.
template <class Kind>
struct type_detail::Describe<BuildingsOf<Kind>>
{
    using Reference = std::shared_ptr<DataHaveBuildingInfo::Building>;

    static TypeInfo::Items Object(const void* value)
    {
        static const Kind fresh{};
        const Reference& reference = *static_cast<const Reference*>(value);
        if (!reference) return {reinterpret_cast<const char*>(&fresh), 0};
        const DataHaveBuildingInfo::Building& building = *reference;
        if (typeid(building) != typeid(Kind)) throw std::logic_error("a building lies in the file of another kind");
        return {reinterpret_cast<const char*>(static_cast<const Kind*>(&building)), 1};
    }
    static char* Renew(void* value, size_t)
    {
        auto building = std::make_shared<Kind>();
        char* object = reinterpret_cast<char*>(building.get());
        *static_cast<Reference*>(value) = std::move(building);
        return object;
    }
    static constexpr TypeInfo reference{.kind = TypeInfo::Kind::Reference,
                                        .size = sizeof(Reference),
                                        .element = &TypeOf<Kind>(),
                                        .items = &Object,
                                        .renew = &Renew};
    static constexpr TypeInfo Make()
    {
        TypeInfo map = TypeOf<BuildingMap>();
        map.element = &reference;
        return map;
    }
};
