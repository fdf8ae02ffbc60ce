/*
 * Packs files into an archive in memory and reads them back, with and without a password, and
 * checks that damage or a wrong password throws.
 */
#include "engine/files/Zip.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::FieldsAre;

TEST(ZipTest, GivesBackWhatWasPacked)
{
    std::string large;
    for (int i = 0; i < 10'000; ++i) large += std::to_string(i);
    for (const char* password : {"", "密码"})
    {
        std::string archive = Zip::Write({{"a/b.csv", large}, {"名.csv", ""}}, password);
        EXPECT_LT(archive.size(), large.size());
        EXPECT_THAT(Zip::Read(archive, password), ElementsAre(FieldsAre("a/b.csv", large), FieldsAre("名.csv", "")));

        archive[60] ^= 1; // inside the first entry
        EXPECT_ANY_THROW(Zip::Read(archive, password));
        // A ZIP keeps the list of its entries at the end, so the first half lacks it.
        EXPECT_ANY_THROW(Zip::Read(archive.substr(0, archive.size() / 2), password));
    }
    EXPECT_ANY_THROW(Zip::Read(Zip::Write({{"a", large}}, "one"), "other"));
    EXPECT_THAT(Zip::Read(Zip::Write({})), testing::IsEmpty());
}
