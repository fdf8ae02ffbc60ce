#pragma once

#include <iterator>

/// Whom a fighter takes on by himself: the nearest, of equals the first. His lord's device and the referee both ask
/// here, or a fight would end otherwise when he looks on. `distanceTo` gives a negative number for whom it leaves out.
template <class List, class Measure>
auto Nearest(List& list, Measure distanceTo)
{
    auto nearest = std::end(list);
    decltype(distanceTo(*nearest)) least{};
    for (auto each = std::begin(list); each != std::end(list); ++each)
    {
        const auto distance = distanceTo(*each);
        if (distance < 0 || (nearest != std::end(list) && distance >= least)) continue;
        nearest = each;
        least = distance;
    }
    return nearest;
}
