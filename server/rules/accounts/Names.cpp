#include "server/rules/accounts/Names.h"

#include "common/FilterWord.h"
#include "engine/Platform.h"
#include "server/frame/Refusal.h"

namespace Server
{
void RequireName(const std::string& name)
{
    Require(Folded(name).find_first_not_of(' ') != std::u16string::npos, "1293");
    Require(name.find('\n') == std::string::npos, "有非法字符"); // it ends what Filled puts into a text
}

std::string LocalText::Here() const { return Platform::Get().systemLanguage.starts_with("zh") ? chinese : english; }
} // namespace Server
