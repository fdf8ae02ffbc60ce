/*
 * Lists a class's members by letting it name them on a sample object, then adds up from the back
 * which neighbours touch in memory.
 */
#include "engine/scene/TypeInfo.h"

#include <stdexcept>

namespace type_detail
{
void RefuseSecondKey() { throw std::invalid_argument("a map has the same key twice"); }

std::vector<TypeInfo::Member> MemberList::Of(Walk walk)
{
    MemberList list;
    walk(list);
    const TypeInfo::Member end{};
    // Backwards, since a run builds on the one that begins at the next member: int32_t members at
    // 0, 4 and 8 get, from last to first, plainBytes 4, 8 and 12.
    for (size_t i = list.found.size(); i-- > 0;)
    {
        TypeInfo::Member& member = list.found[i];
        if (!member.type->IsPlain()) continue;
        const TypeInfo::Member& next = i + 1 < list.found.size() ? list.found[i + 1] : end;
        const bool goesOn = next.offset == member.offset + member.type->size;
        member.plainMembers = 1 + (goesOn ? next.plainMembers : 0);
        member.plainBytes = member.type->size + (goesOn ? next.plainBytes : 0);
    }
    return std::move(list.found);
}

void MemberList::Add(std::string_view name, const void* member, const TypeInfo& type)
{
    found.push_back({name, reinterpret_cast<uintptr_t>(member) - start, &type, 0, 0});
}
} // namespace type_detail
