// Packs the sample tables: pack_tables FROM ASSETS SERVED
//
// FROM has a CSV file for each table. Those that come with the program go to ASSETS, as assets; the others into the
// table pack in SERVED, beside the digest that tells the client whether it is new.

#include "config/CsvPacker.h"
#include "config/CsvProvider.h"
#include "config/TableList.h"
#include "engine/files/Files.h"
#include "framework/ZEngineManager.h"

#include <cstdio>

namespace
{
void Pack(const std::filesystem::path& from, const std::filesystem::path& assets, const std::filesystem::path& served)
{
    std::vector<CsvPacker::CsvData> pack;
    for (const TableEntry& table : TableList())
    {
        const std::string file = CsvPath::FileName(table.name);
        const auto csv = Files::Read(from / file);
        if (!csv) throw std::runtime_error("there is no " + (from / file).string());
        if (table.kind == TableKind::Csv)
            pack.push_back({CsvPath::CsvUiStylePath + "/" + file, CsvPacker::AsUtf8(*csv)});
        else
            Files::Write(assets / (std::string(table.name) + ".asset"), *csv);
    }
    const std::string bytes = CsvPacker::ToFile(CsvPacker::Write(pack, true, CsvProvider::Password()));
    Files::Write(served / "CsvPacked.file", bytes);
    Files::Write(served / "CsvPacked_Md5.txt", ZEngineManager::GetMD5HashFromFile(served / "CsvPacked.file"));
}
} // namespace

int main(int count, char** arguments)
try
{
    if (count != 4) throw std::runtime_error("pack_tables FROM ASSETS SERVED");
    Pack(arguments[1], arguments[2], arguments[3]);
    return 0;
}
catch (const std::exception& error)
{
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
