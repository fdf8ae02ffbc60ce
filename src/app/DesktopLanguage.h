#pragma once

#include <string>

/// What this user has chosen for his desktop: zh_TW. Empty when he hasn't.
std::string DesktopLanguage();
