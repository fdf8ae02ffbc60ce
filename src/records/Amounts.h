#pragma once

#include <cstdint>
#include <initializer_list>
#include <ranges>
#include <vector>

/// The money among the items, and idle people, as they are spent alike.
enum Currency : int32_t
{
    GoldItem = 10035,
    WorkerItem = 10042,
    CrystalItem = 10043,
    ConchItem = 10044,
    AvaItem = 10045
};

/// So many of an item, by its row in the table.
struct Amount
{
    int32_t itemId = 0;
    int32_t num = 0;

    /// From whatever a table or a message calls the two.
    template <class T>
    static Amount Of(const T& one)
    {
        Amount amount;
        if constexpr (requires { one.param_0; })
            amount.itemId = one.param_0;
        else if constexpr (requires { one.itemId; })
            amount.itemId = one.itemId;
        else if constexpr (requires { one.itemid; })
            amount.itemId = one.itemid;
        else if constexpr (requires { one.proId; })
            amount.itemId = one.proId;
        else
            amount.itemId = one.id;

        if constexpr (requires { one.param_1; })
            amount.num = one.param_1;
        else if constexpr (requires { one.number; })
            amount.num = one.number;
        else if constexpr (requires { one.numble; })
            amount.num = one.numble;
        else
            amount.num = one.num;
        return amount;
    }
};

/// Rewards or costs: written out, or any list of a table or a message.
///
///     Amounts(row.need_res).And(GoldItem, row.gold)
struct Amounts : std::vector<Amount>
{
    Amounts() = default;
    Amounts(std::initializer_list<Amount> amounts) : vector(amounts) {}
    template <std::ranges::range List>
    Amounts(const List& list)
    {
        for (const auto& one : list) push_back(Amount::Of(one));
    }

    /// With one more, unless that is nothing.
    Amounts& And(int32_t itemId, int32_t num)
    {
        if (num > 0) push_back({itemId, num});
        return *this;
    }
};
