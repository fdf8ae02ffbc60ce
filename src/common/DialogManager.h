#pragma once

#include "engine/Args.h"

#include <string>
#include <string_view>

class ZBasePlane;

/// Tells the player something short:
///
///     DialogManager::ShowTips("1876");             // by the text's key
///     DialogManager::ShowTips("2101", {missing});  // with a value in it
class DialogManager
{
public:
    /// A text that is no key shows as it is. Between two scenes tips are lost; then there is no window.
    static ZBasePlane* ShowTips(const std::string& key, const Args& values = {});
    /// The same in a colour, and always.
    static ZBasePlane* ShowTipsAndColor(const std::string& key, std::string_view colour, const Args& values = {});
};
