#pragma once

#include "engine/OrderedMap.h"
#include "records/tables/BaseAssetProperty.h"

#include <algorithm>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

struct TypeInfo;

/// What a table does whatever its rows are.
class TableBase
{
public:
    virtual ~TableBase() = default;
    TableBase() = default;
    TableBase(const TableBase&) = delete;

protected:
    /// Fills `list`, a vector of rows, and the keys; then lets the table build its indexes.
    void Fill(std::string_view table, const std::string* csv, void* list, const TypeInfo& listType);
    virtual void InitData() {}

    /// The names of the columns whose cells a row has in its `others`.
    std::vector<std::string> otherColumns;

    const BaseAssetProperty* FindRow(std::string_view key) const;
    const BaseAssetProperty* FindRow(int key) const;
    void LogMissing(std::string_view table, std::string_view key) const;
    void LogMissing(std::string_view table, int key) const;

private:
    std::unordered_map<std::string_view, const BaseAssetProperty*> rows;
};

/// A configuration table: `class horeAsset : public Table<horeAsset, horeProperty>`. It is read on first use and lives
/// for the whole run, and so do its rows. It also needs its line in a .cpp file: see TableList.h.
template <class T, class F>
class Table : public TableBase
{
public:
    using Row = F;
    using Rows = std::vector<const F*>;

    /// Throws when a cell can't be read: there is no table then, and the next use tries again.
    static T& Instance();

    std::vector<F> ProList; // the rows in their order

    /// The row of a key, a number or a text; none when there is none. For whatever grants, charges, places or writes.
    template <class Key>
    const F* Find(const Key& key) const
    {
        return static_cast<const F*>(FindRow(key));
    }
    /// The same for what only shows: a missing row is logged, and the first one stands in for it.
    template <class Key>
    const F& GetProperty(const Key& key) const
    {
        if (const F* row = Find(key)) return *row;
        LogMissing(Name(), key);
        return ProList.empty() ? Blank() : ProList.front();
    }

    /// Reads the table anew at its next use, or at once from a text. Rows that were handed out stay as they are.
    static void ResetTable();
    static void ResetTables(const std::string& csv);

protected:
    template <class Match>
    const F* First(Match match) const
    {
        for (const F& row : ProList)
            if (match(row)) return &row;
        return nullptr;
    }
    template <class Match>
    Rows All(Match match) const
    {
        Rows found;
        for (const F& row : ProList)
            if (match(row)) found.push_back(&row);
        return found;
    }

    /// Of the matching rows the first with each value of a member.
    template <class Match>
    Rows FirstOfEach(int F::* member, Match match) const
    {
        Rows found;
        for (const F& row : ProList)
            if (match(row) &&
                std::ranges::none_of(found, [&](const F* other) { return other->*member == row.*member; }))
                found.push_back(&row);
        return found;
    }

    /// Rows by a number that they share.
    using Groups = OrderedMap<int, Rows>;
    static const Rows& GroupOf(const Groups& groups, int number)
    {
        static const Rows none;
        const auto found = groups.find(number);
        return found == groups.end() ? none : found->second;
    }

private:
    static std::string_view Name();
    static const F& Blank();
    static std::unique_ptr<T> Make(const std::string* csv);
    static std::vector<std::unique_ptr<T>>& Made(); // the last one counts; it may be none
};
