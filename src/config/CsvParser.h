#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

/// The records of a CSV text. A cell in quotes may hold commas and go on over several lines. The quote characters
/// themselves never reach a cell.
class CsvParser
{
public:
    enum class Source
    {
        Pack, // blank lines don't count, not even inside quotes
        File  // they do, and a lone carriage return ends a line
    };
    CsvParser(std::string text, Source source);

    size_t Count() const { return starts.size(); }
    using Record = std::vector<std::string_view>;
    /// Gives the cells of a record, or its first ones: views into this parser.
    void Read(size_t i, Record& cells, size_t most = SIZE_MAX) const;

private:
    std::string text;             // the cells one after the other, each ended by a zero
    std::vector<uint32_t> starts; // of the records
};
