/*
 * Reads the includes of the .h and .cpp files below src and checks them against a table of folder
 * rows. It first collects which folder uses which, then checks each pair twice: the used folder
 * may not lie in a higher row, and following the uses onward from it may not lead back.
 */
#include "engine/files/Files.h"
#include "engine/scene/FieldText.h"
#include "tests/Paths.h"

#include <gtest/gtest.h>
#include <map>
#include <set>

/// Folders use those of lower rows, and within a row none in a circle: the table in docs/architecture.md.
TEST(LayersTest, FoldersUseOnlyWhatLiesBelow)
{
    static const char* const rows[] = {"app",
                                       "windows",
                                       "city battle world heroes items trade social activities tools ai",
                                       "framework common save config net assets audio login ui",
                                       "records",
                                       "protocol",
                                       "engine"};
    // Row 0 is the top, so a larger number lies lower: net in row 3 may use engine in row 6.
    std::map<std::string, size_t> row;
    for (size_t i = 0; i < std::size(rows); ++i)
        for (const std::string_view folder : SplitText(rows[i], ' ')) row[std::string(folder)] = i;

    std::map<std::string, std::map<std::string, std::string>> uses; // by folder: the used one, and where
    const std::filesystem::path source = SOURCE_DIR "/src";
    constexpr std::string_view include = "#include \"";
    for (const auto& entry : std::filesystem::recursive_directory_iterator(source))
    {
        if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
        const std::string file = std::filesystem::relative(entry.path(), source);
        // It lies straight in src, so without a slash its whole name would be taken for a folder
        // that is in no row.
        if (file == "Precompiled.h") continue;
        const std::string folder = file.substr(0, file.find('/'));
        ASSERT_TRUE(row.contains(folder)) << folder << " is in no row";
        const std::string text = Files::Read(entry.path()).value();
        for (size_t at = 0; (at = text.find(include, at)) != text.npos;)
        {
            at += include.size();
            const std::string used = text.substr(at, text.find_first_of("/\"", at) - at);
            // An include without a folder gives the header's own name here, which is in no row and
            // is left out. Of several files with the same use, the last one read is reported.
            if (row.contains(used) && used != folder) uses[folder][used] = file;
        }
    }

    for (const auto& [folder, used] : uses)
        for (const auto& [other, file] : used)
        {
            EXPECT_GE(row[other], row[folder]) << file << " uses " << other;
            // Grows until a round adds nothing. If items used trade and trade used items, both
            // would pass the row check, but from trade the set would reach items again.
            std::set<std::string> reached{other};
            for (bool grown = true; grown;)
            {
                const size_t before = reached.size();
                for (const std::string& one : std::set(reached))
                    for (const auto& [next, where] : uses[one]) reached.insert(next);
                grown = reached.size() > before;
            }
            EXPECT_FALSE(reached.contains(folder)) << file << " closes a circle through " << other;
        }
}
