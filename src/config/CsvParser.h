#pragma once

#include <cstdint>
#include <span>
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

    /// Views into this parser.
    using Record = std::span<const std::string_view>;
    size_t Count() const { return starts.size(); }
    Record operator[](size_t i) const;

private:
    std::string text;
    std::vector<std::string_view> cells;
    std::vector<uint32_t> starts; // the first cell of each record
};
