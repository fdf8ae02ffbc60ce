/*
 * Lists the tables for texts, notices, chats, settings and window set-up, and prepares some of
 * their rows. The settings are narrowed to the running platform, and the window set-up has its
 * packed text split into fields, so that readers needn't do either.
 */
#include "config/tables/ClientTables.h"

#include "config/TableList.h"
#include "engine/Platform.h"
#include "engine/scene/FieldText.h"

#include <algorithm>

ASSET_TABLE(languageAsset)
CSV_TABLE(gamehintAsset)
ASSET_TABLE(server_hintAsset)
CSV_TABLE(NoticeDataAsset)
CSV_TABLE(ChatsDataAsset)
CSV_TABLE(ServerDataAsset)
ASSET_TABLE(settingAsset)
CSV_TABLE(DB_UISETUPAsset)
CSV_TABLE(QQDataAsset)

const languageProperty* languageAsset::GetLanguagePro(int order) const
{
    return First([&](const auto& row) { return row.order == order; });
}

const NoticeDataProperty* NoticeDataAsset::GetHaveNewPro() const
{
    // Passes over rows whose index is 0 or less.
    return First([](const auto& row) { return row.index >= 1; });
}

ChatsDataAsset::Rows ChatsDataAsset::GetList(int type) const
{
    return All([&](const auto& row) { return row.type == type; });
}

void settingAsset::InitData()
{
    // The is_model value of rows meant for the other platform: a mobile device leaves out 1,
    // others leave out 2. Rows with a different value appear on both.
    const int elsewhere = Platform::Get().isMobile ? 1 : 2;
    for (const settingProperty& row : ProList)
        if (row.is_model != elsewhere) TypeDict[row.main_type].push_back(&row);
}

void DB_UISETUPAsset::InitData()
{
    const auto pieces = [](std::string_view text)
    {
        const auto split = SplitText(text, '#');
        return std::vector<std::string>(split.begin(), split.end());
    };
    for (DB_UISTEUPProperty& row : ProList)
    {
        // Without '|' the text is one list, "a#b" giving a and b in Contents. With it, each group
        // becomes a record in contentDatas.
        if (row.S255_CONTENT.find('|') == std::string::npos)
        {
            if (!row.S255_CONTENT.empty()) row.Contents = pieces(row.S255_CONTENT);
            continue;
        }
        for (const std::string_view group : SplitText(row.S255_CONTENT, '|'))
        {
            // Drops groups without '#', such as c in "a#b|c".
            if (group.find('#') == group.npos) continue;
            std::vector<std::string> params = pieces(group);
            // Makes the six indexes below valid: missing pieces become empty, and those past the
            // sixth survive only in the whole group, kept as the last field.
            params.resize(6);
            row.contentDatas.push_back(
                {params[0], params[1], params[2], params[3], params[4], params[5], std::string(group)});
        }
    }
}

const DB_UISTEUPProperty& DB_UISETUPAsset::GetEffect(int kind) const
{
    // Kind 3 looks for row 1014; a kind without a row gets 1012, the row of kind 1.
    const DB_UISTEUPProperty* row = Find(1011 + kind);
    return row ? *row : GetProperty(1012);
}

int QQDataAsset::GetQQ(std::string_view number) const
{
    const QQDataProperty* row = First([&](const auto& group) { return std::ranges::count(group.qqlist, number) > 0; });
    // 0 stands for a number that is in no group.
    return row ? row->ID32() : 0;
}
