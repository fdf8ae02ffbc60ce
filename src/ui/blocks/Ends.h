#pragma once

#include "ui/controls/GreyItem.h"
#include "ui/controls/ZCommonBt.h"

/// Two buttons that lead back and on, through pages, numbers or sizes: at either end one of them is off.
inline void ShowEnds(ZCommonBt& back, ZCommonBt& on, bool isFirst, bool isLast)
{
    for (const auto& [button, isEnd] : {std::pair{&back, isFirst}, {&on, isLast}})
        ZCommonFunction::Refuse(button->Object(), isEnd ? "已经到头了。" : "");
}
