/*
 * Finds the words for a kind of land in one table of number ranges, from which both functions take
 * their column.
 */
#include "world/grid/LandKinds.h"

namespace
{
struct LandWords
{
    int32_t first = 0, last = 0;
    const char *empty = "", *withTemple = "";
};

// Both ends of a range count. Kind 102 gives an empty key for the empty cell and the desert text
// for the temple; 0 or 250 lies in no range and gives two empty strings, never null.
LandWords WordsFor(int32_t kind)
{
    constexpr LandWords all[] = {{1, 9, "1823", "海洋。"},
                                 {10, 18, "1824", "一片绿油油一望无垠的草原。"},
                                 {19, 65, "1825", "近海域的地带，常有海贼们在此活动。"},
                                 {66, 101, "1826", "一块广阔的平原之地。"},
                                 {102, 136, "", "一片荒芜人烟的沙漠之地。"},
                                 {137, 159, "1827", "一处危机四伏的沼泽洼地。"},
                                 {160, 186, "1828", "一片时常有野物出没的茂密的森林。"},
                                 {187, 209, "", "一片白皑皑的高山雪域。"},
                                 {210, 236, "1829", "一处火山高发的地带。"},
                                 {300, 326, "1830", "一处火山高发的地带。"}};
    for (const LandWords& words : all)
        if (kind >= words.first && kind <= words.last) return words;
    return {};
}
} // namespace

const char* LandKinds::Description(int32_t kind) { return WordsFor(kind).empty; }
const char* LandKinds::GetLangDes(int32_t kind) { return WordsFor(kind).withTemple; }
