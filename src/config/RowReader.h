#pragma once

#include "config/CsvParser.h"
#include "engine/scene/TypeInfo.h"
#include <stdexcept>

/// A cell that can't be read.
struct BadRow : std::runtime_error
{
    BadRow(const std::string& what, size_t row) : std::runtime_error(what), row(row) {}
    size_t row; // so many before it were read
};

/// Fills a vector of rows from the records of a CSV text:
///
///     record 0       for people
///     record 1       the names of the columns; each fills the row's member of its name
///     key N1_IDX     or the first column; it fills Only_id, and rows without a key are left out
///     //note,…       a record whose first cell holds // is left out
///
/// In a cell of numbers `1#2#3` is a list, and `1#100|2#50` a list of records. Texts are taken as they stand.
/// What is no number reads as 0. A cell that can't be taken apart is logged with its line and throws BadRow.
///
/// Columns without a member don't count, unless the row has a list of texts called `others`: that gets their cells, and
/// their names are returned in the same order.
std::vector<std::string> ReadRows(const CsvParser& records, std::string_view table, void* rows, const TypeInfo& type);
