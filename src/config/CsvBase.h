#pragma once

#include "config/CsvProvider.h"
#include "config/RowReader.h"
#include "engine/Log.h"
#include "engine/TypeName.h"

#include <deque>
#include <unordered_map>

/// A table that stays the same object while the pack feeds it, from the file that is named like its class:
/// `class Prices : public CsvBase<Prices, PriceRow>`. The game's own tables are simpler: Table.h.
template <class T, class F>
class CsvBase : public IUpdatableData
{
public:
    static T& Instance()
    {
        static T& table = *new T;
        CsvProvider::Instance().Register(table, std::string(TypeName<T>()));
        return table;
    }

    std::deque<F> ProList;

    const F* Find(const std::string& key) const
    {
        const auto found = rows.find(key);
        return found == rows.end() ? nullptr : found->second;
    }
    /// A missing row is logged, and the first one stands in for it.
    const F& GetProperty(const std::string& key) const
    {
        static const F blank;
        if (const F* row = Find(key)) return *row;
        Log::Warning(fmt::format("{}数据表中没有找到: id[{}]", TypeName<T>(), key));
        return ProList.empty() ? blank : ProList.front();
    }

    /// Adds the rows, as far as they can be read. Of two with one key the later one is found.
    void Load(const std::string& csv) override
    {
        std::vector<F> read;
        try
        {
            ReadRows(CsvParser(csv, CsvParser::Source::File), TypeName<T>(), &read, TypeOf<std::vector<F>>());
        }
        catch (const BadRow& bad)
        {
            read.resize(bad.row);
        }
        for (F& row : read)
        {
            const F& kept = ProList.emplace_back(std::move(row));
            rows[kept.Only_id] = &kept;
        }
        OnDataUpdated();
    }
    void Clear() override
    {
        rows.clear();
        ProList.clear();
        OnDataCleared();
    }

protected:
    virtual void OnDataUpdated() {}
    virtual void OnDataCleared() {}

private:
    std::unordered_map<std::string, const F*> rows;
};
