#include "save/Deed.h"

#include "engine/Guarded.h"
#include "engine/Log.h"

#include <map>

static auto& Kinds()
{
    static std::map<std::string, void (*)(const std::string&, bool), std::less<>> kinds;
    return kinds;
}

std::string_view Deed::Know(std::string_view name, Run run)
{
    Kinds().insert_or_assign(std::string(name), run); // a newer module's takes the older one's place
    return name;
}

void Deed::Do(bool isAgreed) const
{
    if (name.empty()) return;
    const auto kind = Kinds().find(name);
    if (kind == Kinds().end()) return Log::Error("nobody knows any more how to do " + name);
    Guarded(name, [&] { kind->second(details, isAgreed); });
}
