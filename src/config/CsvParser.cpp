#include "config/CsvParser.h"

CsvParser::CsvParser(std::string source, Source from) : text(std::move(source))
{
    char* read = text.data();
    char* const end = read + text.size();
    const auto lineEnd = [&]() -> int { // its length, 0 for another character
        if (*read == '\n') return 1;
        if (*read != '\r') return 0;
        return read + 1 != end && read[1] == '\n' ? 2 : from == Source::File;
    };

    // Cells are cleaned where they stand: they only ever get shorter.
    char* write = read;
    char* cell = read;
    const auto endCell = [&]
    {
        cells.emplace_back(cell, write - cell);
        cell = write;
    };
    bool isQuoted = false;
    while (read != end)
    {
        int skip = lineEnd();
        if (skip && from == Source::Pack)
        {
            read += skip;
            continue;
        }
        if (!isQuoted) starts.push_back(cells.size());
        for (; read != end && !(skip = lineEnd()); ++read)
        {
            if (*read == '"')
                isQuoted = !isQuoted;
            else if (*read == ',' && !isQuoted)
                endCell();
            else
                *write++ = *read;
        }
        if (!isQuoted)
            endCell();
        else if (read != end)
            *write++ = '\n';
        read += skip;
    }
    if (!starts.empty() && starts.back() == cells.size()) starts.pop_back(); // its only cell was never closed
}

CsvParser::Record CsvParser::operator[](size_t i) const
{
    const size_t end = i + 1 < starts.size() ? starts[i + 1] : cells.size();
    return {cells.data() + starts[i], end - starts[i]};
}
