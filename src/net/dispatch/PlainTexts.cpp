#include "net/dispatch/PlainTexts.h"

#include "engine/text/TextMarkup.h"

#include <algorithm>

namespace
{
/// The server's own texts, and those of whose links the windows of chat and mail take care.
constexpr std::pair<std::string_view, std::string_view> tagged[] = {{"G2C_SendShowTips", "content"},
                                                                    {"G2C_ChatData", "msg"},
                                                                    {"SlgMailData", "zhiTi"},
                                                                    {"SlgMailInfo", "zhiTi"},
                                                                    {"SlgMailInfo", "content"}};

bool MayHaveTags(const MessageType& type, const MessageField& field)
{
    constexpr int reason = 92; // why a request was refused
    return field.masked || field.Number() == reason ||
           std::ranges::count(tagged, std::pair(type.name, std::string_view(field.name))) > 0;
}
void Strip(std::string& text)
{
    if (text.find_first_of("<>") != text.npos) text = WithoutTags(text);
}
} // namespace

void MakePlain(const MessageType& type, void* message)
{
    for (const MessageField& field : type.fields)
    {
        if (field.kind < MessageField::Text || MayHaveTags(type, field)) continue;
        const auto visit = [](auto& value)
        {
            using Member = std::decay_t<decltype(value)>;
            if constexpr (std::is_same_v<Member, std::string>)
                Strip(value);
            else if constexpr (std::is_same_v<Member, std::vector<std::string>>)
                std::ranges::for_each(value, Strip);
            else if constexpr (std::is_same_v<Member, RecordsOf>)
                for (size_t i = 0; i < value.size(); ++i) MakePlain(value.Type(), value.Data(i));
        };
        VisitField(field, message, visit);
    }
}
