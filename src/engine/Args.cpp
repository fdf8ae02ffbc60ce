/*
 * Puts a held value into words, for logs and for the exception that a failed Get throws.
 */
#include "engine/Args.h"

#include <fmt/format.h>

std::string Arg::Text() const
{
    return std::visit(
        [](const auto& held) -> std::string
        {
            using T = std::decay_t<decltype(held)>;
            if constexpr (std::is_same_v<T, std::monostate>)
                return "none";
            else if constexpr (std::is_same_v<T, std::any>)
                return "object";
            else
                return fmt::format("{}", held);
        },
        value);
}

std::string Args::Refusal(size_t i) const
{
    // Get comes here both for a missing value and for one of another kind. The index is tested
    // first, since values[i] exists only below the count.
    if (i >= values.size()) return fmt::format("argument {} is missing: there are {}", i, values.size());
    return fmt::format("argument {} is of another type: {}", i, values[i].Text());
}
