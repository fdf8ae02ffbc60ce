/*
 * Splits a CSV text into cells inside its own buffer. The constructor makes one pass that writes
 * each closed cell back with a zero after it and notes where each record starts; Read later cuts a
 * record into views at those zeros. The views point into the parser's text, so they last no longer
 * than it does.
 */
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
    char* nextCell = read;
    const auto endCell = [&]
    {
        *write++ = '\0';
        nextCell = write;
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
        if (!isQuoted) starts.push_back(write - text.data());
        for (; read != end; ++read)
        {
            // Quote, comma and both line ends lie at or below ','. The cast lets the bytes of
            // UTF-8 characters, negative in a signed char, take this short way too.
            if (static_cast<unsigned char>(*read) > ',') // most are
                *write++ = *read;
            else if ((skip = lineEnd()))
                break;
            else if (*read == '"')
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
    text.resize(nextCell - text.data()); // without a cell that was never closed
    // A last record whose only cell was never closed has nothing left: its start is the end.
    if (!starts.empty() && starts.back() == text.size()) starts.pop_back();
}

void CsvParser::Read(size_t i, Record& cells, size_t most) const
{
    const size_t end = i + 1 < starts.size() ? starts[i + 1] : text.size();
    std::string_view rest(text.data() + starts[i], end - starts[i]);
    cells.clear();
    while (!rest.empty() && cells.size() < most)
    {
        cells.push_back(rest.substr(0, rest.find('\0')));
        rest.remove_prefix(cells.back().size() + 1);
    }
}
