/*
 * Maps the saved name of a deed to the function that rebuilds it from its details. Do, Subject and
 * IsOver all go through With; when the name is empty or unknown, they do nothing or give an empty
 * text or false.
 */
#include "save/Deed.h"

#include "engine/Guarded.h"
#include "engine/Log.h"

Deed::Kinds& Deed::AllKinds()
{
    // Created at the first call, as kinds register while static members are initialised, in no
    // fixed order between source files.
    static Kinds kinds;
    return kinds;
}

std::string_view Deed::Know(std::string_view name, Reader read)
{
    AllKinds().insert_or_assign(std::string(name), read); // a newer module's takes the older one's place
    return name;
}

std::set<std::string> Deed::Names()
{
    std::set<std::string> names;
    for (const auto& [name, read] : AllKinds()) names.insert(name);
    return names;
}

void Deed::With(const std::function<void(const AnyKind&)>& use) const
{
    if (name.empty()) return;
    const auto kind = AllKinds().find(name);
    if (kind == AllKinds().end()) return Log::Error("nobody knows any more how to do " + name);
    Guarded(name, [&] { use(*kind->second(details)); });
}

void Deed::Do(bool isAgreed) const
{
    With([&](const AnyKind& deed) { deed.Do(isAgreed); });
}

std::string Deed::Subject() const
{
    std::string subject;
    With([&](const AnyKind& deed) { subject = deed.Subject(); });
    return subject;
}

bool Deed::IsOver() const
{
    bool isOver = false;
    With([&](const AnyKind& deed) { isOver = deed.IsOver(); });
    return isOver;
}
