/*
 * Fills the notice table with sample rows and checks when notices are announced and how the panel
 * pages through them. Opening the panel is what ends the announcing; asking alone leaves it due.
 */
#include "login/Notices.h"
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "config/tables/ClientTables.h"

#include <gtest/gtest.h>

TEST(NoticesTest, AreAnnouncedUntilTheyAreSeen)
{
    Driver driver;
    // The daily row lists all seven weekdays, so the test holds on whichever day it runs. The row
    // of type 3 must get no tab, which the check of F_QiImage[2] covers.
    NoticeDataAsset::ResetTables("notices\nid,name,type,sort,notice,isshow,index,week\n"
                                 "1,news,1,a,older,,4\n"
                                 "2,news,1,b,newer,1\n"
                                 "3,daily,2,a,feast,,4,0#1#2#3#4#5#6\n"
                                 "4,hidden,3,a,none,1,9");
    EXPECT_TRUE(Notices::Announce());
    EXPECT_TRUE(Notices::Announce()) << "that of the weekday is due until the window was open";

    const auto page = []
    {
        return WindowControls::Read("NoticeDataPanel/F_Text") + " " +
               WindowControls::Read("NoticeDataPanel/F_CountText");
    };
    driver.Open("NoticeDataPanel");
    EXPECT_FALSE(Notices::Announce());
    EXPECT_FALSE(WindowControls::IsShown("NoticeDataPanel/F_QiImage[2]"));
    EXPECT_EQ(page(), "newer 1/2");
    driver.Press("NoticeDataPanel/F_XiaButton");
    EXPECT_EQ(page(), "older 2/2");
    driver.Press("NoticeDataPanel/F_QiImage[1]/S_Button");
    EXPECT_EQ(page(), "feast 1/1");
}
