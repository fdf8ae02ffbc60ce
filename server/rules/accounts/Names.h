#pragma once

#include <string>

namespace Server
{
/// Refuses a name that could pass for another one, or isn't shown as it is written: with blanks beside it, with
/// characters that nobody sees, or with markup.
void RequireName(const std::string& name);
} // namespace Server
