/*
 * Cuts a price text at each ">" and mends the braces that the cut leaves open, so that every piece
 * can be read as a list of goods.
 */
#include "config/tables/StageCosts.h"

#include "engine/packs/StringSerialize.h"

std::vector<need_resData> StageCosts(std::string_view text)
{
    std::vector<need_resData> stages;
    while (!text.empty())
    {
        const size_t end = text.find('>');
        std::string goods(text.substr(0, end));
        // The cut turns {2,50>3,7} into {2,50 and 3,7}, so this piece lacks its opening brace and
        // the one before its closing brace. The test must come before emplace_back adds the new
        // stage.
        if (!stages.empty()) goods.insert(0, "{");
        if (end != text.npos) goods += '}';
        StringSerialize::ReadValue(goods, &stages.emplace_back().datas, TypeOf<std::vector<IdNum>>());
        text.remove_prefix(end == text.npos ? text.size() : end + 1);
    }
    return stages;
}
