#include "net/dispatch/PlainTexts.h"

#include "engine/text/TextMarkup.h"
#include "net/Envelope.h"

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
    return field.masked || field.Number() == Envelope::Message ||
           std::ranges::count(tagged, std::pair(type.name, std::string_view(field.name))) > 0;
}
} // namespace

void MakePlain(const MessageType& type, void* message)
{
    if (type.read) return; // nothing but numbers
    for (const MessageField& field : type.fields)
    {
        if (field.kind < MessageField::Text) continue;
        // Without a tag a text stays as it is, so that the same name is the same in every message.
        const auto strip = [&](std::string& text)
        {
            if (text.find('<') != text.npos && !MayHaveTags(type, field)) text = WithoutTags(text);
        };
        const auto visit = [&](auto& value)
        {
            using Member = std::decay_t<decltype(value)>;
            if constexpr (std::is_same_v<Member, std::string>)
                strip(value);
            else if constexpr (std::is_same_v<Member, std::vector<std::string>>)
                std::ranges::for_each(value, strip);
            else if constexpr (std::is_same_v<Member, RecordsOf>)
                for (size_t i = 0; i < value.size(); ++i) MakePlain(value.Type(), value.Data(i));
        };
        VisitField(field, message, visit);
    }
}
