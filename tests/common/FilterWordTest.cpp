/*
 * Checks that listed words are starred out, one star per character, whatever their width or case.
 */
#include "common/FilterWord.h"

#include <gtest/gtest.h>

TEST(FilterWordTest, FindsWordsInAnyWidthAndCase)
{
    FilterWord filter("abc\r\n甲乙丙\n甲乙\n\nabc\nq\n敌\nяд");
    // Where 甲乙 and 甲乙丙 both fit, the shorter one is starred.
    const std::pair<const char*, const char*> cases[] = {
        {"", ""},           {"abc", "***"},          {"xABC1", "x***1"}, {"abcd", "abcd"},     {"ＡＢｃ。", "***。"},
        {"甲乙丙", "**丙"}, {"大敌当前", "大*当前"}, {"Ｑq", "**"},      {"甲😀乙", "甲😀乙"}, {"甲", "甲"},
        {"ЯД!", "**!"},
    };
    for (const auto& [text, filtered] : cases) EXPECT_EQ(filter.Filter(text), filtered);
    // Finds add up over the calls: abc, ABC, then this.
    EXPECT_EQ(filter.IllegalWords().at(2), "ＡＢｃ") << "as it was written";
}
